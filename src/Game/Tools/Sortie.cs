using static Orvo.Game.OrvoC;
using static Orvo.Game.Packet;

namespace Orvo.Game;

/// <summary>
/// Starts a real battle or a replay from the town, skipping all pages: for walks, tests and benchmarks. If the server refuses,
/// its message is shown and nothing starts.
/// </summary>
public static class Sortie
{
    static MyPlayer My => Director.my!;

    public static void Stage(uint id) => PVE.ReqStart.Send(id, ans => Begin(ans, ans.money, new BattleSceneParam
    {
        battleType = BattleType.Single, enemy = EnemyHelper.Create(DataHelper.GetWorldmapData(id)!), stageDataID = id,
        battleSession = ans.battle_session_key,
    }));

    /// <summary>Raids the first opponent that a search finds.</summary>
    public static void Raid() => InvadePVP.ReqMatch.Send(default, found => Attack(found, null));

    /// <summary>Takes revenge for the last raid on the player.</summary>
    public static void Revenge() => WithRecords(() =>
        InvadePVP.ReqRevengeMatch.Send(
            My.defRecords[0].t_uid, My.defRecords[0].bsk, false, found => Attack(found, My.defRecords[0].bsk)));

    /// <summary>Replays the player's last attack or last defence.</summary>
    public static void Watch(bool isDefence) => WithRecords(() => Director.ChangeScene(Scenes.Replay, true, new ReplaySceneParam
    {
        replaySession = (isDefence ? My.defRecords : My.atkRecords)[0].bsk, pid = (uint)My.uid,
    }));

    static void WithRecords(Action then)
    {
        Director.town.needBattleRecordsUpdate = true;
        Director.town.RequestBattleRecords(_ => then());
    }

    static void Attack(InvadePVP.AnsMatch found, string? revenged)
    {
        if (found.result != RESULT_CODE.SUCCESS || EnemyHelper.Create(found) is not { } enemy)
            return;
        InvadePVP.ReqStart.Send(enemy, default, ans =>
        {
            if (ans.result == RESULT_CODE.SUCCESS)
                My.SetBarrierEndTime(ans.barrier_end);
            Begin(ans, ans.money, new BattleSceneParam
            {
                battleType = revenged is null ? BattleType.Plunder : BattleType.Revenge, enemy = enemy,
                battleSession = ans.battle_session_key, revengeSession = revenged,
            });
        });
    }

    static void Begin(PacketAnsWeb ans, Money money, BattleSceneParam battle)
    {
        if (ans.result != RESULT_CODE.SUCCESS)
            return;
        My.SetResources(money);
        if (ans is InvadePVP.AnsStart raid)
            My.SetBarrierEndTime(raid.barrier_end);
        Director.ChangeScene(Scenes.Battle, release: true, battle);
    }
}
