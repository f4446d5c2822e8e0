using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Announces a new round with the rewards of the previous one, and closes by itself.</summary>
public sealed class UI2D_SeasonRoundNotice : UIPopupBase
{
    const string ani_trigger = "tier", evt_end = "end";

    [Wired] Text _txtTitle = null!;
    [Wired] Animator _ani = null!;
    [Wired] UIAniEventListener _aniListener = null!;
    [Wired] SceneObject _resObj = null!, _resTM = null!;
    [Wired] UIPS_ResourceItem _resItem = null!;
    ItemList<UIPS_ResourceItem> mRewards = null!;

    public static void Announce(int round, int tierPoint, int coins) => Director.ui.Announce(
        Announcement.Round,
        () => Director.ui.GetUI<UI2D_SeasonRoundNotice>("ui_seasonRoundNotice")?.Show(round, tierPoint, coins));

    public override void Initialize()
    {
        base.Initialize();
        mRewards = new(_resItem, _resTM);
        _aniListener.SetEvent(evt_end, Hide);
    }

    public void Show(int round, int tierPoint, int zephCoin)
    {
        Show();
        _txtTitle.Value = Director.ranking.isValidRound
            ? LocalHelper.GetTextFormat("UI_SEASON_TITLE_ROUND_OPEN", round)
            : LocalHelper.GetText("UI_LEADERBOARD_TITLE_ROUND_FINAL");
        mRewards.Clear();
        if (tierPoint > 0)
            mRewards.Next().Show(ResHelper.tierPointIcon, TextHelper.SignedNumberText(tierPoint));
        if (zephCoin > 0)
            mRewards.Next().Show(ResHelper.zephCoinIcon, TextHelper.SignedNumberText(zephCoin));
        _resObj.SetActive(mRewards.Count > 0);
        _ani.SetTrigger(ani_trigger);
    }
}
