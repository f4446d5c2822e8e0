using static Orvo.Game.OrvoC;

namespace Orvo.Game;

/// <summary>Applies the server's answer to a battle report to the result and to the player.</summary>
public sealed partial class BattleSupervisor
{
    const uint StagesOfALevel = 60, TutorialSkill = 101, SixthStage = 6;

    /// <summary>Handles the answer to a player's first battle, which is reported as a step of the tutorial.</summary>
    public void PCK_TutorialPveEnd(Packet.Account.AnsTutorialInfo ans)
    {
        var result = StageResult(ans.stage, Rewards(ans.steal, default, ans.bill, ans.money, ans.rboxes));
        (result.battleType, result.starPoint) = (BattleType.Single, AllStars);
        PCK_PVEEndProceed(result);
        My.UseEquipment(TutorialSkill, 1);
        ProceedResult(ans.result, result);
    }

    BattleResult PCK_PVEEnd(Packet.PVE.AnsEnd ans)
    {
        var result = StageResult(ans.stage, Rewards(ans.steal, ans.stealBonus, ans.bill, ans.money, ans.rboxes));
        PCK_PVEEndProceed(result);
        TakeProgress(ans.achievements, ans.guideQuests);
        My.UpdateGuildMission(ans.guildMission);
        PaySkills();
        CountLoot(result.rewards!);
        return result;
    }

    BattleResult PCK_InvadePVPEnd(Packet.InvadePVP.AnsEnd ans)
    {
        Director.ranking.CatchUp();
        var result = ResultWithCounts(HaveTitanium(Attacker, Defender));
        result.rewards = Rewards(ans.steal, ans.stealBonus, ans.bill, ans.money, ans.rboxes);
        if (battleGoal == BattleGoal.Pillaged) // a revenge counts buildings
            (result.pillaged, result.pillagable) = (Defender.totalPillaged, Defender.totalPillagable);
        TakeProgress(ans.achievements, ans.guideQuests);
        My.EarnRewards(result.rewards);
        CountAttack(result.starPoint);
        TakeSeasonPass(ans.season_missions, ans.season_pass);
        My.UpdateGuildMission(ans.guildMission);
        Director.userEvent.RefreshEventInfos(ans.eventInfos);
        PaySkills();
        CountLoot(result.rewards);
        return result;
    }

    BattleResult PCK_RankPVPEnd(Packet.RankPVP.AnsEnd ans)
    {
        var result = ResultWithCounts(HaveTitanium(Attacker, Defender));
        (result.roundPointEnable, result.isRankingSeason) = (HasCounted(ans.roundInfo), isRankingSeason);
        (result.gainedRoundPoint, result.totalRoundPoint) = (gainedRoundPoint, totalGainedRoundPoint);
        (result.preCumRoundPoint, result.curCumRoundPoint) = (GetPreCumRoundPoint(ans.roundInfo), ans.roundInfo.roundPoint);
        (result.acquireZephCoin, result.totalZephCoin) = (ans.acquireZephCoin, ans.totalZephCoin);
        (result.preTierPoint, result.curTierPoint) = (ans.stier.tierPoint - ans.acquireTierPoint, ans.stier.tierPoint);
        (result.preRank, result.curRank) = (GetPreRank(ans.roundInfo), ans.roundInfo.GetCurRank());

        TakeProgress(ans.achievements, ans.guideQuests);
        if (ans.totalZephCoin > My.zephCoin)
        {
            FirebaseManager.VirtualCurrency.Earn(
                FirebaseManager.VirtualCurrency.Type.ZEPH_COIN, ans.totalZephCoin, ans.totalZephCoin - My.zephCoin,
                FirebaseManager.VirtualCurrency.Content.PVP_RANK, 0);
        }
        My.SetZephCoin(ans.totalZephCoin);
        My.curTierInfo = ans.stier;
        Director.ranking.UpdateSeasonInfo(ans.curr_season);
        Director.ranking.UpdateRoundInfo(ans.roundInfo);
        CountAttack(result.starPoint);
        TakeSeasonPass(ans.season_missions, ans.season_pass);
        My.UpdateGuildMission(ans.guildMission);
        PaySkills();
        return result;
    }

    BattleResult PCK_FriendlyEnd(Packet.InvadePVP.AnsFriendlyEnd ans) => PlainResult();

    /// <summary>
    /// Makes the result of a battle in a guild war. A refusal has a result too: the state of the island that the server has.
    /// </summary>
    BattleResult PCK_GuildWarBattleEnd(Packet.GuildWar.AnsBattleEnd ans)
    {
        if (ans.result != RESULT_CODE.SUCCESS)
        {
            return new BattleResult
            {
                battleType = battleType, invalidBattle = true, starPointRecord = enemy!.lostStar, starPoint = enemy.lostStar,
                destroyedBuildingCnt = Defender.firstDestroyedBuildingCount, totalBuildingCnt = Defender.firstTotalBuildingCount,
            };
        }
        var result = ResultWithCounts(HaveTitanium(Attacker));
        (result.starPointRecord, result.rewards) = (enemy!.lostStar, new BattleRewards { rewardRes = ans.victoryBonus });
        TakeProgress(ans.achievements, ans.guideQuests);
        return result;
    }

    static void PCK_PVEEndProceed(BattleResult result)
    {
        My.EarnRewards(result.rewards!);
        if (My.FindStageInfo(result.stageID) is { } known)
        {
            known.bestStar = result.starPointRecord;
        }
        else
        {
            My.worldStages.Add(new WorldStageInfo { dataID = result.stageID, bestStar = result.starPointRecord });
            My.worldStages.Sort(static (a, b) => a.dataID.CompareTo(b.dataID));
            if (result.starPoint >= 1)
                MarketingManager.SetFbPVEStageClear(result.stageID);
            if (result is { starPoint: >= 1, stageID: SixthStage })
                MarketingManager.SetEventPVE6StageClear();
        }
        SetPveNextBtnState(result);
    }

    /// <summary>
    /// Chooses what the result's "next" button does. On the harder levels the next stage may wait for the same one a level below.
    /// </summary>
    static void SetPveNextBtnState(BattleResult result)
    {
        var chart = Director.worldSupervisor;
        bool hasNext = result.stageID % StagesOfALevel != 0
            && chart.IsPreLevelStageClearCheck(chart.worldMapCurLevel, result.stageID + 1);
        result.pveNextState =
            result.starPoint < 1 ? PveNextState.ReMatch : hasNext ? PveNextState.NextStage : PveNextState.WorldMap;
    }

    // A round that has begun during the battle starts without points.
    int GetPreCumRoundPoint(SeasonRoundInfo info) => IsSameRound(info) ? beforeCumRoundPoint : 0;

    /// <summary>Whether the battle counted as one of the round's battles. The next round may have begun meanwhile.</summary>
    static bool HasCounted(SeasonRoundInfo info) =>
        info.battleCnt > (IsSameRound(info) ? Director.ranking.roundInfo.battleCnt : 0);

    static int GetPreRank(SeasonRoundInfo info) => IsSameRound(info) ? Director.ranking.roundInfo.GetCurRank() : 0;

    static bool IsSameRound(SeasonRoundInfo info) => Director.ranking.roundInfo.seasonRound == info.seasonRound;

    BattleResult PlainResult() =>
        new() { battleType = battleType, starPoint = gainedStarPoint, remainTime = (int)remainPlayTime };

    BattleResult ResultWithCounts(bool activeTitanium)
    {
        var result = PlainResult();
        result.activeTitanium = activeTitanium;
        (result.destroyedBuildingCnt, result.totalBuildingCnt) = (Defender.destroyedBuildingCount, Defender.totalBuildingCount);
        return result;
    }

    BattleResult StageResult(WorldMapStage stage, BattleRewards rewards)
    {
        var result = ResultWithCounts(HaveTitanium(Attacker));
        (result.stageID, result.starPointRecord, result.rewards) = (stage.vidx, stage.star, rewards);
        return result;
    }

    static BattleRewards Rewards(Money steal, Money bonus, Money bill, Money money, Randombox[]? boxes) =>
        new() { rewardRes = steal, rewardResBonus = bonus, incomeRes = bill, totRes = money, randomBoxes = boxes };

    /// <summary>Whether the headquarters of all these sides are high enough for titanium.</summary>
    public static bool HaveTitanium(params BattleProcedure[] sides) =>
        Array.TrueForAll(sides, static side => side.hqInfo?.level >= Constants.APPEAR_TITANIUM_HQ_LEVEL);

    static void TakeProgress(UserAchievementInfo[] achievements, UserGuideQuestInfo[] guideQuests)
    {
        My.UpdateAchievements(achievements, isGetReward: false);
        My.UpdateGuideQuestInfos(guideQuests);
    }

    /// <summary>Counts a finished attack in the player's profile, until the next login brings the server's numbers.</summary>
    static void CountAttack(int stars)
    {
        if (stars > 0)
            My.attackkWin++;
        else
            My.attackLose++;
    }

    static void TakeSeasonPass(int[] missions, SeasonPassInfo pass)
    {
        int before = My.seasonPassInfo.point;
        My.SetSeasonBattleMissionCompletions(missions);
        My.SetSeasonPass(pass);
        My.SetReceptibleMissionRewardCnt();
        Director.userEvent.AddDailyMissionValue(DAILYMISSION_TYPE.PVPPLAY, 1);
        Director.userEvent.AddDailyMissionValue(DAILYMISSION_TYPE.SEASONSCOREAQUIRE, My.seasonPassInfo.point - before);
    }

    void PaySkills()
    {
        if (Attacker.GetUsedSkillInfo() is not ({ Length: > 0 } ids, var counts))
            return;
        My.UseEquipments(ids, counts);
        Director.userEvent.AddDailyMissionValue(DAILYMISSION_TYPE.ITEMUSE, ids.Distinct().Count());
    }

    static void CountLoot(BattleRewards rewards)
    {
        Director.userEvent.AddDailyMissionValue(DAILYMISSION_TYPE.RESOURCERAID, ResHelper.GetTotalValue(rewards.incomeRes));
        Director.userEvent.AddDailyMissionValue(DAILYMISSION_TYPE.CHESTOPEN, rewards.randomBoxes is { Length: > 0 } ? 1 : 0);
    }
}
