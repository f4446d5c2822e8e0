using System.Numerics;
using System.Text;
using Orvo.Runtime;
using static Orvo.Game.ChatHelper;

namespace Orvo.Game;

/// <summary>
/// One box of a chat: the player's own messages are at the right, those of others at the left below their name, and notices use
/// the whole width. The box computes its own size and places its parts relative to its middle.
/// </summary>
public sealed class UIPS_ChatBox : UIBase
{
    const int OtherText = 0, MyText = 1, SystemText = 2;

    [Setting] Vector2 _margin, _arrowMargin, _messageMargin;
    [Setting] float _nickMargin, _timeMargin;
    [Wired] Text _nickname = null!, _message = null!, _time = null!;
    [Wired] Image _box = null!, _arrow = null!;
    [Wired] ColorSet _boxColor = null!, _colorSetMsg = null!;
    readonly StringBuilder mAge = new();
    float mParentWidth;
    long mShownMinutes;

    public ChatMessage ChatMsg { get; private set; } = null!;

    /// <summary>The card of a shared battle, if the line has one.</summary>
    public UIPS_ChatButton_BattleLog? bl { get; private set; }

    bool IsSystem => ChatMsg.msgType == MsgType.SYSTEM;
    bool IsMine => ChatMsg.ownerType == OwnerType.MY;

    /// <summary>Fills the box with a message.</summary>
    /// <param name="cm">The message to show.</param>
    /// <param name="parentWidth">The width of the column.</param>
    /// <param name="blPrefab">The template of the card for a shared battle, which has a pool.</param>
    public void SetData(ChatMessage cm, float parentWidth, UIPS_ChatButton_BattleLog blPrefab)
    {
        (ChatMsg, mParentWidth, mShownMinutes) = (cm, parentWidth, -1);
        ReleaseCard();
        if (!IsSystem && cm.battleLog is { } log)
        {
            bl = blPrefab.MiniPoolSpawn(_box.Object);
            bl.Initialize();
            bl.SetData(log);
            bl.Show();
        }
        _nickname.Object.SetActive(!IsSystem && !IsMine);
        _arrow.Object.SetActive(!IsSystem);
        _time.Object.SetActive(!IsSystem);
        _nickname.Value = cm.nickname;
        _message.Value = IsSystem ? ParseMsg(cm.message) : (GetChatHeader() + cm.message).TrimEnd('\n');
        _message.Colour = _colorSetMsg[IsSystem ? SystemText : IsMine ? MyText : OtherText];
        _box.Colour = _boxColor[(int)cm.ownerType];
        if (IsSystem)
            GenSystemMessageBox();
        else
            ShowAge();
    }

    /// <summary>Returns the box to its pool, and its card too.</summary>
    public void Despawn()
    {
        ReleaseCard();
        this.MiniPoolDespawn();
    }

    void ReleaseCard()
    {
        bl?.MiniPoolDespawn();
        bl = null;
    }

    string GetChatHeader() => ChatMsg.battleLog?.att switch
    {
        PK.BATTLE_RECORD_TYPE_ATTACK => LocalHelper.GetText("UI_CHAT_REAPLAY_TITLE_ATTACK"),
        PK.BATTLE_RECORD_TYPE_DEFENSE => LocalHelper.GetText("UI_CHAT_REAPLAY_TITLE_DEFENSE"),
        PK.BATTLE_RECORD_TYPE_FRIENDLY => LocalHelper.GetText("UI_CHAT_REAPLAY_TITLE_FRIENDLY_BATTLE"),
        _ => "",
    };

    /// <summary>
    /// Shows the age of the message. The space for the text depends on that label, so the box is laid out with it.
    /// </summary>
    public void ShowAge()
    {
        long minutes = (NetTimer.Now - long.Clamp(ChatMsg.time, 0, NetTimer.Now)) / 60;
        if (IsSystem || minutes == mShownMinutes)
            return;
        mShownMinutes = minutes;
        if (minutes == 0)
            mAge.Clear().Append(LocalHelper.GetText("COMMON_JUST_NOW"));
        else
            TextHelper.WriteMinuteTime(mAge, minutes * 60, hideMinute: false).Append(' ')
                .Append(LocalHelper.GetText("UI_INVADED_AGO"));
        _time.Write(mAge);
        GenTalkBox(side: IsMine ? 1 : -1);
    }

    void GenSystemMessageBox()
    {
        float width = mParentWidth - 2 * (_margin.X + _messageMargin.X);
        var message = new Vector2(width, _message.PreferredHeight(width));
        Place(_message, message, 0, 0);
        Place(_box, message + 2 * _messageMargin, 0, 0);
        Resize(_box.Rect.Size.Y + 2 * _margin.Y);
    }

    /// <summary>Lays out a message. The player's own boxes mirror those of others, except that they have no name.</summary>
    /// <param name="side">1 for the right, -1 for the left.</param>
    void GenTalkBox(int side)
    {
        Vector2 arrow = _arrow.Rect.Size, card = bl?.RTM.Size ?? default;
        var time = new Vector2(MathF.Ceiling(_time.PreferredWidth), _time.LineHeight);
        float room = mParentWidth - _margin.X - arrow.X - 2 * _arrowMargin.X - time.X - _timeMargin - 2 * _messageMargin.X;
        float width = float.Max(card.X, float.Min(room, MathF.Ceiling(_message.PreferredWidth)));
        var message = new Vector2(width, _message.PreferredHeight(width));
        var bubble = message + 2 * _messageMargin + new Vector2(0, card.Y);
        float name = IsMine ? 0 : _nickname.LineHeight + _nickMargin;
        float height = bubble.Y + 2 * _margin.Y + name;

        float edge = mParentWidth / 2 - _margin.X, top = height / 2 - _margin.Y;
        float x = edge - _arrowMargin.X - arrow.X - bubble.X / 2, y = top - name - bubble.Y / 2;
        Place(_nickname, new Vector2(2 * edge, _nickname.LineHeight), 0, top - arrow.Y / 2);
        Place(_arrow, arrow, side * (edge - _arrowMargin.X - arrow.X / 2), top - name - _arrowMargin.Y - arrow.Y / 2);
        Place(_box, bubble, side * x, y);
        Place(_time, time, side * (x - (bubble.X + time.X) / 2 - _timeMargin), y - (bubble.Y - time.Y) / 2);
        Place(_message, message, 0, card.Y / 2);
        bl?.RTM.AnchoredPosition = new Vector2(side * (width - card.X) / 2, -message.Y / 2);
        Resize(height);
    }

    void Resize(float height)
    {
        RTM.SetSize(new Vector2(mParentWidth, height));
        RTM.NoteWantedSize();
    }

    static void Place(Graphic part, Vector2 size, float x, float y)
    {
        part.Rect.SetSize(size);
        part.Rect.AnchoredPosition = new Vector2(x, y);
    }
}
