using System.Collections;
using Orvo.Runtime;
using static Orvo.Game.OrvoC;
using static Orvo.Game.TutorialSupervisor;

namespace Orvo.Game;

/// <summary>The end of a battle: sends the report, turns its answer into the result, and passes that to the scene.</summary>
public sealed partial class BattleSupervisor
{
    /// <summary>How many times sending a report is tried.</summary>
    public const int svr_req_result_count = 6;

    /// <summary>Seconds between two attempts, and seconds until the player is told to wait.</summary>
    public const float svr_req_result_delay = 5, svr_req_result_notify = 3;

    Task<byte[]>? mReplayFile;
    IEnumerator? mReport;

    /// <summary>Raised when all pages of the result have been shown.</summary>
    public event Action<bool>? onBattleResultEnd;

    BattleProcedure Attacker => mProcs[0];
    BattleProcedure Defender => mProcs[1];
    static MyPlayer My => Director.my!;

    /// <summary>Whether the server knows of this battle.</summary>
    public bool IsOfficial() => !mReplaying && !string.IsNullOrEmpty(battleSession);

    public void CallBattleResultEndEvent(bool value) => onBattleResultEnd?.Invoke(value);

    /// <summary>
    /// Builds a report and discards it, during the loading screen. The first run of this code takes longer than a frame.
    /// </summary>
    public void RehearseReport() => _ = (SumUpRaid(), GetArmsUsageLog(), WriteSetUp());

    void ReportEnd()
    {
        if (!mReplaying && IsTutorialAt(TutorialStep.NewStep6))
        {
            Director.tutorial.SetTutorialFreeAttackAlarm(false);
            Director.tutorial.ReqTutorialInfo((int)TutorialStep.NewStep6, pveStageID, 0);
        }
        else if (IsOfficial() && battleType != BattleType.MapTest)
        {
            Director.PlayTask(mReport = Report());
        }
        else
        {
            ProceedUnofficialResult();
        }
    }

    /// <summary>
    /// Packs the replay and sends the report in separate frames, to keep each short. The score no longer changes by then.
    /// </summary>
    IEnumerator Report()
    {
        yield return null;
        PackReplay();
        yield return null;
        SendReport(enemy!, battleSession!, gainedStarPoint, (int)remainPlayTime);
    }

    /// <summary>Sends the report at once if it still waits for its frame, because the program is about to end.</summary>
    public void HurryReport()
    {
        while (mReport?.MoveNext() == true)
        {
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
    /// Makes the callback for this battle's report. An answer that comes after the battle was left is ignored: the player has
    /// gone to the title, and the next login brings what the server has booked.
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
        if (code == RESULT_CODE.SUCCESS && mReplayFile is not null)
            UploadReplay(mReplayFile);
        mReplayFile = null;
        if (code == RESULT_CODE.SUCCESS && result?.battleType == BattleType.Single)
            lastPVEBattleResult = result;
        mOnResult?.Invoke(result);
    }

    /// <summary>
    /// Packs the replay on a background thread. It runs before the report, so that a report which is kept for the next login has
    /// its replay kept with it.
    /// </summary>
    void PackReplay()
    {
        mReplayFile = null;
        if (!BattleHelper.IsRecordBattle(battleType) || TakeRecord() is not { } write)
            return;
        var (uid, session, version) = (enemy!.uid, battleSession!, Kernel.version.replayVersion);
        var file = mReplayFile = Task.Run(() => ReplayRecord.Pack(write()));
        if (battleType == BattleType.ClanWar)
            return;
        Outbox.Keep(Outbox.Letter.Replay, () =>
            new Packet.Replay.ReqUpload { UID = uid, BATTLE_SESSION_KEY = session, RP_FILE = file.Result, RP_VER = version });
    }

    void UploadReplay(Task<byte[]> file)
    {
        var (type, uid, session, version) = (battleType, enemy!.uid, battleSession!, Kernel.version.replayVersion);
        Stage.Current.Parts.Get<OutsideWork>().Await(file, () =>
        {
            if (type == BattleType.ClanWar)
                Packet.GuildWar.ReqReplayUpload.Send(uid, session, file.Result, version, null);
            else
                Packet.Replay.ReqUpload.Send(uid, session, file.Result, version, OnReplayUploaded);
        });
    }

    static void OnReplayUploaded(Packet.Replay.AnsUpload ans)
    {
        Director.town.needBattleRecordsUpdate = true;
        if (ans.result != RESULT_CODE.UNKNOWN)
            Outbox.Drop(Outbox.Letter.Replay);
    }

    /// <summary>Whether a construction in the player's town has finished during the battle.</summary>
    [OnlyShows]
    public bool IsTownBuildingUpgradeCompleteCheck() => My.buildings.Exists(building =>
        BattleProcedure.IsDestBuilding(building.data) && building.buildStartTime >= 1
        && TownRules.NextData(building)?.buildTime < NetTimer.Now - building.buildStartTime);

    /// <summary>Whether the player could begin an upgrade in the town now.</summary>
    public bool IsTownBuildingUpgradeCheck() => Director.town.engineerIdleCount > 0 && My.buildings.Exists(building =>
        BattleProcedure.IsDestBuilding(building.data) && building.buildStartTime < 1 && TownRules.NextData(building) is { } next
        && My.level >= next.requirePlayerLv && RequiredHelper.CheckState(next, My.buildings) == RequiredBuildingState.Nothing
        && ResHelper.GetValidResourceCount(My.GetLackResources(next.buildCost)) == 0);
}
