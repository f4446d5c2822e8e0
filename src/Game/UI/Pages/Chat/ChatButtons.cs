using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The card of a battle that was shared in the guild's chat, with the button that plays its replay.</summary>
public sealed class UIPS_ChatButton_BattleLog : UIBase
{
    /// <summary>Seconds for which the server keeps a shared replay.</summary>
    public const int ReplayLife = 7 * 24 * 60 * 60;

    [Wired] Text _nickname = null!, _guildName = null!;
    [Wired] IconSet _guildMark = null!;
    [Wired] Image[] _star = null!;
    [Wired] Button _btnView = null!;
    [Wired] UIColorGroup _bgColorGroup = null!;
    ChatBattleLog mBattleLog = null!;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnView, OnButtonBattleView);
    }

    public void SetData(ChatBattleLog cbl)
    {
        mBattleLog = cbl;
        _nickname.Value = cbl.nickname;
        var mark = DataHelper.GetGuildMarkData(cbl.guildMark);
        _guildMark.Object.SetActive(mark is not null);
        _guildName.Object.SetActive(mark is not null);
        if (mark is not null)
            _guildMark.Apply(mark.sid);
        _guildName.Value = cbl.guildName;
        for (int i = 0; i < _star.Length; i++)
            _star[i].Object.SetActive(i < cbl.star);
        _btnView.IsInteractable = IsReplayable(cbl);
        _bgColorGroup.Apply(GetColorIndex(cbl));
    }

    public static bool IsReplayable(ChatBattleLog cbl) =>
        cbl.rep_ver != -1 && cbl.rep_ver == Kernel.version.replayVersion && NetTimer.Now - ReplayLife < cbl.time;

    static int GetColorIndex(ChatBattleLog log) =>
        log.att switch { PK.BATTLE_RECORD_TYPE_DEFENSE => 1, PK.BATTLE_RECORD_TYPE_FRIENDLY => 2, _ => 0 };

    /// <summary>Opens the replay, unless it has expired since the card was drawn.</summary>
    void OnButtonBattleView()
    {
        _btnView.IsInteractable = IsReplayable(mBattleLog);
        if (!_btnView.IsInteractable)
            return;
        Director.ChangeScene(OrvoC.Scenes.Replay, release: true, new ReplaySceneParam
        {
            replaySession = mBattleLog.bsk, from = OrvoC.ReplayFrom.Chatting, pid = (uint)mBattleLog.pid,
        });
    }
}

/// <summary>Replaces the guild's chat for a player who has no guild, and leads to the search for one.</summary>
public sealed class UIPS_ChatButton_GuildJoin : UIBase
{
    [Wired] Button _btnGuild = null!;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnGuild, ShowGuildMain);
    }

    static void ShowGuildMain()
    {
        Director.ui.Show("ui_guildMain");
        Director.ui.Hide("ui_chatting");
    }
}
