using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Lists the players who have raided the island during the player's absence: the last one large, the others below.
/// </summary>
public sealed class UI2D_InvadedRecord : UIPopupBase
{
    /// <summary>
    /// The heights from which the frame's own is computed: for the last raid alone, for the heading, and for each further row, of
    /// which a few are visible.
    /// </summary>
    const float HeightAlone = 340, HeightOfHeading = 40, HeightOfRow = 70, RowsInView = 3.5f;

    [Wired] UI2D_InvadedRecord_BestItem _invadedRecord_BestItem = null!;
    [Wired] UI2D_InvadedRecord_NormalItem _invadedRecord_NormalItem = null!;
    [Wired] SceneObject _normalItemTr = null!, _before = null!, _list = null!, _earned = null!;
    [Wired] UIRect panel = null!;
    [Wired] Button _btnClose = null!;
    [Wired] Text _zephCoinValue = null!;
    ItemList<UI2D_InvadedRecord_NormalItem> mNormalItems = null!;
    Action<bool>? mIsEventPopupShowed;

    public override void Initialize()
    {
        base.Initialize();
        mNormalItems = new(_invadedRecord_NormalItem, _normalItemTr);
        _invadedRecord_BestItem.Initialize();
        AddListenerToButton(_btnClose, Hide);
    }

    /// <summary>Opens the popup.</summary>
    /// <param name="action">Continues the start of the town, however the popup is closed.</param>
    public void Show(Action<bool>? action)
    {
        Show();
        mIsEventPopupShowed = action;
        var my = Director.my!;
        var seen = Director.playerPrefs.GetRecorder<PlayerPrefsManager.InvadedRecordRecorder>(PlayerPrefsManager.invadedRecord);
        var latest = my.PopLateDefBattleRecord();
        _invadedRecord_BestItem.InitShow(latest, Hide);
        mNormalItems.Clear();
        foreach (var record in my.defRecords.Where(record => record.bsk != latest.bsk && record.end > seen.checkedTime))
            mNormalItems.Next().InitShow(record);
        int coins = my.defRecords.Sum(record => record.a_r);
        _earned.SetActive(coins > 0);
        _zephCoinValue.Value = TextHelper.NumberText(coins);
        seen.checkedTime = NetTimer.Now;
        FitTo(mNormalItems.Count);
    }

    public override void Hide()
    {
        (var goOn, mIsEventPopupShowed) = (mIsEventPopupShowed, null);
        goOn?.Invoke(true);
        base.Hide();
    }

    void FitTo(int rows)
    {
        _before.SetActive(rows > 0);
        _list.SetActive(rows > 0);
        float below = rows > 0 ? HeightOfHeading + float.Min(rows, RowsInView) * HeightOfRow : 0;
        panel.SizeDelta = panel.SizeDelta with { Y = HeightAlone + below };
    }
}

/// <summary>An attacker, with the stars that he has won.</summary>
public class UI2D_InvadedRecord_NormalItem : UIBase
{
    [Wired] IconSet _imgTier = null!, _imgGuild = null!;
    [Wired] Text _txtLv = null!, _txtEnemyName = null!, _txtGuild = null!;
    [Wired] ImageSet _imgStar0 = null!, _imgStar1 = null!, _imgStar2 = null!;

    public void InitShow(BattleRecord info)
    {
        Show();
        if (DataHelper.GetTierData(info.t_tier) is { } tier)
            _imgTier.Apply(tier.sid);
        _txtLv.Value = $"{info.t_lv}";
        _txtEnemyName.Value = Text.WithoutTags(info.t_n);
        info.ShowStars(_imgStar0, _imgStar1, _imgStar2);

        var mark = DataHelper.GetGuildMarkData(info.guildEmblemID);
        _imgGuild.Activate(mark is not null);
        _txtGuild.Object.SetActive(mark is not null);
        if (mark is null)
            return;
        _imgGuild.Apply(mark.sid);
        _txtGuild.Value = Text.WithoutTags(info.guildName);
    }
}

/// <summary>The last attacker, with buttons for the replay and for a revenge.</summary>
public sealed class UI2D_InvadedRecord_BestItem : UI2D_InvadedRecord_NormalItem
{
    [Wired] Button _btnAttack = null!, _btnReplay = null!;
    [Wired] Text _txtVerdict = null!;
    [Wired] UIColorGroup _verdictColors = null!;

    /// <summary>Fills the row.</summary>
    /// <param name="info">The defence to show.</param>
    /// <param name="closeInvRec">Called first by both buttons, so that the town is running before anything else begins.</param>
    public void InitShow(BattleRecord info, Action closeInvRec)
    {
        InitShow(info);
        _txtVerdict.Value = info.DefenceTitle;
        _verdictColors.Apply(info.IsHeldOff ? 0 : 1);
        Offer(_btnReplay, info.IsReplayable(), closeInvRec + (() => info.Watch()));
        Offer(_btnAttack, info.IsRevengable(), closeInvRec + (() => info.Avenge()));
    }

    void Offer(Button button, bool isPossible, Action deed)
    {
        button.Object.SetActive(isPossible);
        AddListenerToButton(button, deed);
    }
}
