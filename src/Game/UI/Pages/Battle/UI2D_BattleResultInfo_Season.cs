using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The points of a ranked battle, the player's total in this round, and the resulting rank.</summary>
public sealed class UI2D_BattleResultInfo_RoundPoint : UI2D_BattleResultInfo.Page
{
    const float RowTime = 0.2f, BeforeRank = 0.1f;

    [Wired] SceneObject _add = null!, _itemTM = null!, _total = null!, _cumulative = null!, _rank = null!, _notify = null!;
    [Wired] SceneObject _rankUp = null!, _rankMaintain = null!, _rankDown = null!, _rankNew = null!;
    [Wired] Text _totalValue = null!, _cumulativeValue = null!, _rankValue = null!, _rankUpValue = null!, _rankDownValue = null!;
    [Wired] UI2D_BattleResultInfo_RoundPoint_PointItem _item = null!;
    ItemList<UI2D_BattleResultInfo_RoundPoint_PointItem> mItems = null!;

    public override void Initialize()
    {
        base.Initialize();
        mItems = new(_item, _itemTM);
    }

    protected override IEnumerator Play()
    {
        mItems.Clear();
        foreach (var later in (SceneObject[])[_total, _cumulative, _rank])
            later.SetActive(false);
        _add.SetActive(mResult.roundPointEnable);
        _notify.SetActive(!mResult.roundPointEnable);
        if (mResult.roundPointEnable)
        {
            yield return ShowPoints();
            yield return Wait.Seconds(BeforeRank);
            ShowRank(mResult.preRank, mResult.curRank);
        }
        yield return Wait.Seconds(Rest);
    }

    IEnumerator ShowPoints()
    {
        foreach (var (type, points) in mResult.gainedRoundPoint.Index())
        {
            mItems.Next().Show(TextHelper.GetRoundPointType((OrvoC.BattleRoundPointType)type), TextHelper.NumberText(points));
            yield return Wait.Seconds(RowTime);
        }
        _totalValue.Value = TextHelper.NumberText(mResult.totalRoundPoint);
        _total.MoveToFront();
        _total.SetActive(true);
        _cumulative.SetActive(true);
        yield return Roll(_cumulativeValue, mResult.preCumRoundPoint, mResult.curCumRoundPoint, TextHelper.NumberText);
    }

    void ShowRank(int before, int now)
    {
        _rankValue.Value = TextHelper.NumberText(now);
        _rankUpValue.Value = _rankDownValue.Value = TextHelper.NumberText(int.Abs(before - now));
        var marker = before < 1 ? _rankNew : before == now ? _rankMaintain : now < before ? _rankUp : _rankDown;
        foreach (var each in (SceneObject[])[_rankNew, _rankMaintain, _rankUp, _rankDown])
            each.SetActive(each == marker);
        _rank.SetActive(true);
    }
}

public sealed class UI2D_BattleResultInfo_RoundPoint_PointItem : Component
{
    [Wired] Text _title = null!, _desc = null!;

    public void Show(string title, string desc) => (_title.Value, _desc.Value) = (title, desc);
}

/// <summary>Counts the tier points from the old to the new total, and pauses wherever the badge changes.</summary>
public sealed class UI2D_BattleResultInfo_Rank : UI2D_BattleResultInfo.Page
{
    const float BeforeCount = 0.1f, ChangeTime = 0.5f;

    [Setting] float _tierProgDuration = 2;
    [Setting] Curve _tierProgCurve = Curve.Smooth;
    [Wired] Animator _ani = null!;
    [Wired] UIAniEventListener _aniListener = null!;
    [Wired] IconSet _tierIcon = null!, _tierDownIcon = null!, _tierUpIcon = null!;
    [Wired] Image _tierPointProgress = null!;
    [Wired] Text _tierPoint = null!, _tierPointGet = null!, _tierName = null!;
    [Wired] UIColorSet _tierPointGetClr = null!;
    InvadePVPClassData mTier = null!;

    public override void Initialize()
    {
        base.Initialize();
        _aniListener.SetEvent("EndTierAni", () => _tierIcon.Apply(mTier.sid));
    }

    protected override IEnumerator Play()
    {
        var (from, to) = (mResult.preTierPoint, mResult.curTierPoint);
        ShowPoints(from);
        _tierIcon.Apply(mTier.sid);
        _tierPointGet.Value = TextHelper.SignedNumberText(to - from);
        _tierPointGetClr.Apply(to < from);
        if (from == to)
        {
            yield return Wait.Seconds(Rest);
            yield break;
        }
        _ani.SetTrigger(from < to ? "pointUp" : "pointDown");
        yield return Wait.Seconds(BeforeCount);
        for (float amount = 0; amount < 1;)
        {
            amount = MathF.Min(1, amount + Stage.Clock.Delta / _tierProgDuration);
            var before = mTier;
            ShowPoints(float.Lerp(from, to, _tierProgCurve.At(amount)));
            if (mTier != before)
            {
                (from < to ? _tierUpIcon : _tierDownIcon).Apply(mTier.sid);
                _ani.SetTrigger(from < to ? "tierUp" : "tierDown");
                yield return Wait.Seconds(ChangeTime);
            }
            yield return null;
        }
    }

    void ShowPoints(float points)
    {
        int whole = Math.RoundToInt(points);
        mTier = DataHelper.GetTierData(whole);
        _tierPointProgress.FillAmount = GoalRules.TierProgress(points);
        (_tierPoint.Value, _tierName.Value) =
            (TextHelper.NumberText(whole), $"{LocalHelper.GetText(mTier.nameKey)} {mTier.valueKey}");
    }
}

/// <summary>The coins that a ranked battle has brought.</summary>
public sealed class UI2D_BattleResultInfo_ZephCoin : UI2D_BattleResultInfo.Page
{
    const float BeforeCount = 0.1f;

    [Wired] IconSet _icon = null!;
    [Wired] UIColorSet _iconClr = null!;
    [Wired] Text _title = null!, _value = null!, _add = null!;

    protected override IEnumerator Play()
    {
        var (won, all) = (mResult.acquireZephCoin, mResult.totalZephCoin);
        bool isOverLimit = won == 0 && mResult.starPoint > 0;
        _title.Value = isOverLimit ? SeasonParts.CoinLimitText() : LocalHelper.GetText("UI_MATCH_DESC_REWARD_COIN");
        _icon.Apply(ResHelper.zephCoinIcon);
        _iconClr.Apply(won == 0);
        (_value.Value, _add.Value) = (TextHelper.NumberText(all - won), TextHelper.SignedNumberText(won));
        yield return Wait.Seconds(BeforeCount);
        yield return Roll(_value, all - won, all, TextHelper.NumberText);
        yield return Wait.Seconds(Rest);
    }
}

/// <summary>The season's missions that the battle has completed, and the number of rewards that can be claimed.</summary>
public sealed class UI2D_BattleResultInfo_SeasonPass : UI2D_BattleResultInfo.Page
{
    [Wired] SceneObject _objFree = null!, _objPass = null!;
    [Wired] SceneObject[] _imgMissionRewardLocks = [], _imgMissionRewardChecks = [];
    [Wired] Text _txtAllReward = null!, _txtAllRewardNum = null!;
    [Wired] Text _txtFreePassReward = null!, _txtFreePassRewardNum = null!, _txtSeasonPassReward = null!;

    protected override IEnumerator Play()
    {
        var my = Director.my!;
        bool hasPass = my.seasonPassInfo.pass;
        var missions = DataHelper.GetBattleMissionDataList();
        for (int i = 0; i < _imgMissionRewardLocks.Length; i++)
        {
            bool counts = i < missions.Count && (hasPass || !missions[i].isPremium);
            _imgMissionRewardLocks[i].SetActive(!hasPass && i >= 1);
            _imgMissionRewardChecks[i].SetActive(counts && my.sspBattleCompletions.Contains(i + 1));
        }
        _objFree.SetActive(!hasPass);
        _objPass.SetActive(hasPass);
        _txtAllReward.Value = LocalHelper.GetText("UI_BATTLE_RESULT_REWARD_SEASON");
        _txtFreePassReward.Value = LocalHelper.GetText("UI_BATTLE_RESULT_REWARD_FREE");
        _txtAllRewardNum.Value = _txtFreePassRewardNum.Value = TextHelper.NumberText(my.sspReceptibleTotalCnt);
        int more = my.GetSeasonPassRewardCnt();
        _txtSeasonPassReward.Object.SetActive(more > 0);
        _txtSeasonPassReward.Value =
            LocalHelper.GetTextFormat("UI_BATTLE_RESULT_ENABLE_REWARD_SEASONPASS", TextHelper.NumberText(more));
        yield return Wait.Seconds(Rest);
    }
}
