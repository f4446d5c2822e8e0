using System.Collections;
using Orvo.Runtime;
using static Orvo.Game.OrvoC;

namespace Orvo.Game;

/// <summary>
/// The title of the result: won or lost, with the stars, and beside them the boosters that have raised the loot.
/// </summary>
public sealed class UI2D_BattleResultInfo_Title : UI2D_BattleResultInfo.Page
{
    const string event_entryEnd = "entryEnd", event_resultEnd = "resultEnd";
    const string audio_win = "battle_win", audio_lose = "battle_lose";

    /// <summary>
    /// The last of the first stages. Until it has all its stars, a player who has missed some is told what they are good for.
    /// </summary>
    const uint LastFirstStage = 6;

    [Wired] Animator _ani = null!;
    [Wired] UIAniEventListener _eventListener = null!;
    [Wired] Text _result = null!, _destructionPerc = null!, _firstStarDesc = null!;
    [Wired] SceneObject _buffTM = null!, _destruction = null!, _firstStar = null!, _bannerPve6StageClear = null!;
    [Wired] UI2D_BattleResultBuffItem _buffItem = null!;
    ItemList<UI2D_BattleResultBuffItem> mBuffItems = null!;
    bool mIsTold;

    public static string SoundOf(BattleResult result) => result.starPoint < 1 ? audio_lose : audio_win;

    public override void Initialize()
    {
        base.Initialize();
        mBuffItems = new(_buffItem, _buffTM);
        _eventListener.SetEvent(event_entryEnd, StartResult);
        _eventListener.SetEvent("star", () => Director.audio.Play("Obtain_Star", Object, forced: true));
        _eventListener.SetEvent(event_resultEnd, () => mIsTold = true);
    }

    public override void Hide()
    {
        mBuffItems.Clear();
        base.Hide();
    }

    protected override IEnumerator Play()
    {
        SetInfo();
        for (mIsTold = false; !mIsTold;)
            yield return null;
    }

    void SetInfo()
    {
        var type = mResult.battleType;
        bool isWon = mResult.starPoint >= 1;
        _result.Value = LocalHelper.GetText(type switch
        {
            BattleType.Plunder or BattleType.Revenge => isWon ? "COMMON_PLUNDER_WIN" : "COMMON_PLUNDER_LOSE",
            BattleType.ClanWar => "GUILDWAR_BATTLERESULT_TITLE_ENDBATTLE",
            BattleType.Single => isWon ? "COMMON_PVE_COMPLETE" : "COMMON_PVE_FAILED",
            _ => isWon ? "UI_BATTLERESULT_TITLE_WIN" : "UI_BATTLERESULT_TITLE_LOSE",
        });
        foreach (var buff in BattleHelper.IsRewardBoostBattle(type) ? Director.userEvent.buffInfos : [])
        {
            if (buff is { isPeriod: true, buffType: BUFF_CATEGORY.REWARD_BOOSTER_RESOURCES })
                mBuffItems.Next().Show(buff);
        }
        float share = mResult.totalBuildingCnt > 0 ? (float)mResult.destroyedBuildingCnt / mResult.totalBuildingCnt : 0;
        _destruction.SetActive(type == BattleType.ClanWar);
        _destructionPerc.Value = LocalHelper.GetTextFormat("GUILDWAR_MATCH_DESC_DESTROY_RATIO", $"{share * 100:0.00}");
        TellFirstStar();
        _bannerPve6StageClear.SetActive(type == BattleType.Single && Director.worldSupervisor.worldMapCurLevel == 0
            && int.Max(mResult.starPoint, mResult.starPointRecord) < MAX_STARPOINT
            && Director.my!.FindStageInfo(LastFirstStage)?.bestStar != MAX_STARPOINT);
    }

    /// <summary>
    /// Tells the player of a lost raid what was missing for the first star. The counts are set only if loot gives the stars.
    /// </summary>
    void TellFirstStar()
    {
        bool isMissed = mResult is { starPoint: < 1, pillagable: > 0 };
        _firstStar.SetActive(isMissed);
        if (isMissed)
            _firstStarDesc.Value = LocalHelper.GetTextFormat(
                "UI_BATTLERESULT_DESC_FIRST_STAR", 100L * mResult.pillaged / mResult.pillagable,
                (int)(Constants.PLUNDER_STAR_CONDITION[0] * 100));
    }

    void StartResult()
    {
        _ani.SetTrigger($"star{int.Clamp(mResult.starPoint, 0, MAX_STARPOINT)}");
        Director.audio.Play(SoundOf(mResult), Object);
    }
}

/// <summary>A booster, with the time that it still lasts.</summary>
public sealed class UI2D_BattleResultBuffItem : UIBase
{
    [Wired] IconSet _buffItemIcon = null!;
    [Wired] Text _txtBuffTime = null!;

    public void Show(PlayerBuffInfo buff)
    {
        _buffItemIcon.Apply(buff.referEquipmentData?.sid);
        StartTask(CountDown(buff.endTime));
    }

    IEnumerator CountDown(long end)
    {
        while (NetTimer.Now < end)
        {
            _txtBuffTime.Value = TextHelper.GetTimeText2Digit(end - NetTimer.Now, viewZero: false);
            yield return Wait.Seconds(1);
        }
        Hide();
    }
}

/// <summary>A short text for a battle without loot.</summary>
public sealed class UI2D_BattleResultInfo_Dialogue : UI2D_BattleResultInfo.Page
{
    [Wired] Text _title = null!, _desc = null!;

    protected override IEnumerator Play()
    {
        bool isTip = mResult is { battleType: BattleType.Single, starPoint: not 1 };
        _title.Object.SetActive(isTip);
        _desc.Value = LocalHelper.GetText(mResult.battleType switch
        {
            BattleType.Friendly => "UI_BATTLE_RESULT_COMPLETE_FRIENDLY_BATTLE",
            BattleType.MapTest => "UI_MAPEDIT_NOTICE_BATTLE_RESULT",
            _ => isTip ? "UI_LOSE_DESC_TIP" : "UI_MATCH_DESC_PVE_NEXT_STAGE",
        });
        yield break;
    }
}
