using static Orvo.Game.OrvoC;
using static Orvo.Game.TutorialSupervisor;

namespace Orvo.Game;

/// <summary>The end of a battle: the report leaves, its answer becomes the result, and that goes to the scene.</summary>
public sealed partial class BattleSupervisor
{
    /// <summary>How often a report is tried.</summary>
    public const int svr_req_result_count = 6;

    /// <summary>Seconds between two tries, and until the player is told to wait.</summary>
    public const float svr_req_result_delay = 5, svr_req_result_notify = 3;

    byte[]? mReplayFile;

    /// <summary>All pages of the result have had their turn.</summary>
    public event Action<bool>? onBattleResultEnd;

    BattleProcedure Attacker => mProcs[0];
    BattleProcedure Defender => mProcs[1];
    static MyPlayer My => Director.my!;

    /// <summary>Whether the server knows of it.</summary>
    public bool IsOfficial() => !mReplaying && !string.IsNullOrEmpty(battleSession);

    public void CallBattleResultEndEvent(bool value) => onBattleResultEnd?.Invoke(value);

    void ReportEnd()
    {
        if (!mReplaying && IsTutorialAt(TutorialStep.NewStep6))
        {
            Director.tutorial.SetTutorialFreeAttackAlarm(false);
            Director.tutorial.ReqTutorialInfo((int)TutorialStep.NewStep6, pveStageID, 0);
        }
        else if (IsOfficial() && battleType != BattleType.MapTest)
        {
            PackReplay();
            SendReport(enemy!, battleSession!, gainedStarPoint, (int)remainPlayTime);
        }
        else
        {
            ProceedUnofficialResult();
        }
    }

    void SendReport(Player foe, string session, int stars, int left)
    {
        const int tries = svr_req_result_count;
        const float pause = svr_req_result_delay, patience = svr_req_result_notify;
        switch (battleType)
        {
            case BattleType.Single:
                Packet.PVE.ReqEnd.Send(
                    pveStageID, session, stars, GeneratePVEBattleInfo(), tries, pause, patience, OnLowLatencyNotify,
                    Answer<Packet.PVE.AnsEnd>(PCK_PVEEnd));
                break;
            case BattleType.Plunder:
                Packet.InvadePVP.ReqEnd.Send(
                    foe, session, stars, GenerateBattleInfo(), GetArmsUsageLog(), tries, pause, patience, left,
                    OnLowLatencyNotify, Answer<Packet.InvadePVP.AnsEnd>(PCK_InvadePVPEnd));
                break;
            case BattleType.Revenge:
                Packet.InvadePVP.ReqRevengeEnd.Send(
                    foe, session, revengeSession ?? "", stars, GenerateBattleInfo(), GetArmsUsageLog(), tries, pause, patience,
                    left, OnLowLatencyNotify, Answer<Packet.InvadePVP.AnsEnd>(PCK_InvadePVPEnd));
                break;
            case BattleType.Ranked:
                Packet.RankPVP.ReqEnd.Send(
                    foe, session, stars, totalGainedRoundPoint, GenerateBattleInfo(), GetArmsUsageLog(), tries, pause, patience,
                    left, OnLowLatencyNotify, Answer<Packet.RankPVP.AnsEnd>(PCK_RankPVPEnd));
                break;
            case BattleType.Friendly:
                Packet.InvadePVP.ReqFriendlyEnd.Send(
                    foe, session, stars, tries, pause, patience, left, OnLowLatencyNotify,
                    Answer<Packet.InvadePVP.AnsFriendlyEnd>(PCK_FriendlyEnd));
                break;
            case BattleType.ClanWar:
                var damage = GenerateGWBattleInfo();
                Director.guild.war.ReqBattleEnd(
                    foe, session, stars, damage.EBID, damage.EBHP, map!.ExportCoverData(),
                    Answer<Packet.GuildWar.AnsBattleEnd>(PCK_GuildWarBattleEnd, ofRefusalToo: true));
                break;
        }
    }

    /// <summary>
    /// Takes the answer to this battle's report. One that comes after the battle was left concerns nobody: the way out was the
    /// title, and the next login tells what the server has booked.
    /// </summary>
    Action<T> Answer<T>(Func<T, BattleResult> take, bool ofRefusalToo = false) where T : PacketAnsWeb
    {
        var sides = mProcs;
        return ans =>
        {
            if (sides == mProcs)
                ProceedResult(ans.result, ans.result == RESULT_CODE.SUCCESS || ofRefusalToo ? take(ans) : null);
        };
    }

    static void OnLowLatencyNotify(bool wait)
    {
        if (wait)
            SystemUI.Waiting(LocalHelper.GetText("LOADINGCOVERALL_BATTLERESULT_LOADING"));
        else
            SystemUI.Waiting(false);
    }

    void ProceedUnofficialResult()
    {
        var result = mReplaying ? ResultWithCounts(HaveTitanium(Attacker, Defender)) : PlainResult();
        result.repResult = mReplaying ? new ReplayResult(Attacker, Defender) : null;
        ProceedResult(RESULT_CODE.UNKNOWN, result);
    }

    void ProceedResult(RESULT_CODE code, BattleResult? result)
    {
        if (code == RESULT_CODE.SUCCESS)
            UploadReplay();
        mReplayFile = null;
        if (code == RESULT_CODE.SUCCESS && result?.battleType == BattleType.Single)
            lastPVEBattleResult = result;
        mOnResult?.Invoke(result);
    }

    /// <summary>Before the report leaves: if that has to wait for the next login, its replay waits with it.</summary>
    void PackReplay()
    {
        mReplayFile = BattleHelper.IsRecordBattle(battleType) && WriteReplay() is { IsNone: false } record
            ? ReplayRecord.Pack(record)
            : null;
        if (mReplayFile is null || battleType == BattleType.ClanWar)
            return;
        Outbox.Keep(Outbox.Letter.Replay, new Packet.Replay.ReqUpload
        {
            UID = enemy!.uid, BATTLE_SESSION_KEY = battleSession!, RP_FILE = mReplayFile, RP_VER = Kernel.version.replayVersion,
        });
    }

    void UploadReplay()
    {
        if (mReplayFile is not { } file)
            return;
        if (battleType == BattleType.ClanWar)
        {
            Packet.GuildWar.ReqReplayUpload.Send(enemy!.uid, battleSession!, file, Kernel.version.replayVersion, null);
            return;
        }
        Packet.Replay.ReqUpload.Send(enemy!.uid, battleSession!, file, Kernel.version.replayVersion, static ans =>
        {
            Director.town.needBattleRecordsUpdate = true;
            if (ans.result != RESULT_CODE.UNKNOWN)
                Outbox.Drop(Outbox.Letter.Replay);
        });
    }

    /// <summary>Whether something at home has been finished meanwhile.</summary>
    [OnlyShows]
    public bool IsTownBuildingUpgradeCompleteCheck() => My.buildings.Exists(building =>
        BattleProcedure.IsDestBuilding(building.data) && building.buildStartTime >= 1
        && TownRules.NextData(building)?.buildTime < NetTimer.Now - building.buildStartTime);

    /// <summary>Whether the player can pay for the next level of something at home.</summary>
    public bool IsTownBuildingUpgradeCheck() => My.buildings.Exists(building =>
        BattleProcedure.IsDestBuilding(building.data) && TownRules.NextData(building) is { } next
        && My.level >= next.requirePlayerLv && RequiredHelper.CheckState(next, My.buildings) == RequiredBuildingState.Nothing
        && ResHelper.GetValidResourceCount(My.GetLackResources(next.buildCost)) == 0);
}
