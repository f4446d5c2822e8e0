using System.Collections;
using System.Numerics;
using Orvo.Runtime;
using static Orvo.Game.OrvoC;

namespace Orvo.Game;

/// <summary>A part of the result that shows the winnings, or explains why there are none.</summary>
public abstract class BattleResultLootPage : UI2D_BattleResultInfo.Page
{
    [Wired] Text _txtTitle = null!, _txtRewardNoneDesc = null!;
    [Wired] SceneObject _objReward = null!, _objRewardNone = null!;

    /// <summary>Fills the heading, and the explanation if there are no winnings.</summary>
    /// <param name="title">The key of the heading.</param>
    /// <param name="whyNothing">The key of the explanation; null if there are winnings.</param>
    protected void Lay(string title, string? whyNothing)
    {
        (_txtTitle.Value, _txtRewardNoneDesc.Value) = (LocalHelper.GetText(title), LocalHelper.GetText(whyNothing));
        _objReward.SetActive(whyNothing is null);
        _objRewardNone.SetActive(whyNothing is not null);
    }
}

/// <summary>The gold, wood and titanium of a battle, which then fly into the stores.</summary>
public sealed class UI2D_BattleResultInfo_Resources : BattleResultLootPage
{
    const float BeforeFlight = 0.2f;

    [Wired] IconSet[] _icnGetRes = [];
    [Wired] ColorSet[] _clrGetRes = [];
    [Wired] Text[] _txtGetRes = [], _txtGetBonusRes = [];
    [Wired] SceneObject _titanium = null!;

    protected override IEnumerator Play()
    {
        _titanium.SetActive(true);
        var rewards = mResult.rewards ?? new BattleRewards();
        return mResult.battleType == BattleType.ClanWar
            ? ClanWarRewardRoutine(ResHelper.Money2Res(rewards.rewardRes))
            : FireResRoutine(rewards);
    }

    IEnumerator FireResRoutine(BattleRewards rewards)
    {
        bool isStage = mResult.battleType == BattleType.Single;
        bool isRepeat = isStage && DataHelper.IsStageRepeatRewardCheck(mResult.stageID);
        Lay(isRepeat ? "UI_WORLDMAP_PVE_REWARD_REPEAT" : "UI_BATTLERESULT_TITLE_GOT_RESOURCE",
            isStage && ResHelper.GetValidResourceCount(rewards.rewardRes) < 1 ? "UI_BATTLERESULT_DESC_ALREADY_AQUIRED" : null);
        var (won, bonus) = (ResHelper.Money2Res(rewards.rewardRes), ResHelper.Money2Res(rewards.rewardResBonus));
        for (int i = 0; i < _icnGetRes.Length; i++)
            SetReward(i, won[i] >= 1, won[i] - bonus[i], bonus[i]);
        yield return Wait.Seconds(BeforeFlight);
        if (ResHelper.GetValidResourceCount(rewards.rewardRes) > 0 && Director.ui.GetUI<UI2D_Resources>("ui_resource") is { } bar)
        {
            bar.Show(ResHelper.Money2Res(ResHelper.Subtract(rewards.totRes, rewards.incomeRes)));
            StartTask(Fly(bar, ResHelper.Money2Res(rewards.incomeRes)));
        }
        yield return Wait.Seconds(Rest);
    }

    /// <summary>
    /// Lets the icons of the resources fly. Icons that have not left yet start from the page's current position.
    /// </summary>
    IEnumerator Fly(UI2D_Resources bar, int[] income)
    {
        List<SceneObject> sources = [];
        for (int i = 0; i < _icnGetRes.Length; i++)
        {
            bar.ChangeRes((RESOURCE_TYPE)i, Director.my!.GetResource(i));
            if (income[i] == 0)
                continue;
            sources.Add(_icnGetRes[i].Object);
            Director.resObj.FireRes((RESOURCE_TYPE)i, CoordSpace.UI, sources[^1].Position, income[i]);
        }
        for (float time = 0; time < Constants.RESOURCE_FX_BURST_DURATION / 2; time += Stage.Clock.Delta)
        {
            yield return null;
            Director.resObj.FireUpdateStartPos((Vector3[])[.. sources.Select(icon => icon.Position)]);
        }
    }

    /// <summary>
    /// Shows the bonus for the first star against an island, which adds to the winnings of the whole guild in this war.
    /// </summary>
    IEnumerator ClanWarRewardRoutine(int[] bonus)
    {
        string? whyNothing = mResult.invalidBattle ? "GUILDWAR_BATTLERESULT_DESC_UNPROFITABLE_BONUS"
            : mResult.starPointRecord >= 1 ? "GUILDWAR_BATTLERESULT_DESC_ALREADY_OBTAIN_BONUS"
            : null;
        Lay("COMMON_GUILDWAR_BONUS", whyNothing);
        if (whyNothing is not null)
            yield break;
        int[] before = Director.guild.war.myGuild?.victoryBonus ?? new int[_icnGetRes.Length];
        int rows = mResult.activeTitanium ? _icnGetRes.Length : ResHelper.TITANIUM;
        for (int i = 0; i < rows; i++)
            SetReward(i, bonus[i] >= 1, before[i], 0);
        _titanium.SetActive(mResult.activeTitanium);
        for (int i = 0; i < rows; i++)
            yield return Roll(_txtGetRes[i], before[i], before[i] + bonus[i], TextHelper.SignedNumberText);
    }

    void SetReward(int row, bool isWon, int amount, int bonus)
    {
        _icnGetRes[row].Apply(ResHelper.IconName(row));
        _icnGetRes[row].uiImg.Colour = _clrGetRes[row][isWon ? 0 : 1];
        _txtGetRes[row].Colour = _txtGetRes[row].Object.Get<ColorSet>()![isWon ? 0 : 1];
        (_txtGetRes[row].Value, _txtGetBonusRes[row].Value) =
            (TextHelper.SignedNumberText(amount), TextHelper.SignedNumberText(bonus));
        _txtGetBonusRes[row].Object.SetActive(bonus >= 1);
    }
}

/// <summary>The chest of a stage: it is opened first, and its contents are listed here afterwards.</summary>
public sealed class UI2D_BattleResultInfo_Materials : BattleResultLootPage
{
    const string Heading = "UI_BATTLERESULT_TITLE_GOT_MATERIAL";

    [Wired] UI2D_BattleResultPageMaterialItem _materialItem = null!;
    ItemList<UI2D_BattleResultPageMaterialItem> mMaterialItems = null!;

    public override void Initialize()
    {
        base.Initialize();
        mMaterialItems = new(_materialItem);
    }

    protected override IEnumerator Play()
    {
        mMaterialItems.Clear();
        var boxes = mResult.rewards?.randomBoxes ?? [];
        Lay(Heading, boxes.Length == 0 ? "UI_BATTLERESULT_DESC_NOT_CONDITION" : null);
        if (boxes.Length > 0 && Director.ui.GetUI<UI2D_HqPackageGet>("ui_hqPackage") is { } chest)
        {
            yield return Wait.Seconds(Constants.RESOURCE_FX_MOVE_DURATION); // the loot lands first
            yield return Tasks.Await(closed => chest.ShowBattleReward(boxes, closed));
        }
        foreach (var card in boxes.Select(DataHelper.GetRandomBoxItemInfo))
            mMaterialItems.Next().Show(card.iconSid, card.cost);
    }
}

public sealed class UI2D_BattleResultPageMaterialItem : UIBase
{
    [Wired] IconSet _materialItemIcon = null!;
    [Wired] Text _txtMaterialItemCnt = null!;

    public void Show(string? icon, int count)
    {
        _materialItemIcon.Apply(icon);
        _txtMaterialItemCnt.Value = TextHelper.SignedNumberText(count);
    }
}
