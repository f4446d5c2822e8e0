using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.LocalWorld;

/// <summary>How a neighbour's raid has ended.</summary>
/// <param name="Taken">The gold, wood and titanium that it took, by the building's uid.</param>
/// <param name="HitPoints">What is left of the buildings that were hit.</param>
/// <param name="Marks">Where most came down, as the client is told.</param>
sealed record Raid(int Stars, Dictionary<long, int[]> Taken, Dictionary<long, int> HitPoints, int[] Marks, byte[] Replay);

/// <summary>
/// Where neighbours fight their raids: in a real battle, which the game's own <see cref="Captain"/> plays without a picture. So
/// it matters where a town's guns stand, and the replay shows what has happened.
/// </summary>
static class Arena
{
    /// <summary>Seconds after which a neighbour has had enough, at the earliest and at the latest.</summary>
    const float LeastPatience = 25, MostPatience = 120;

    /// <summary>A whole game is started for it and ended again, on a thread of its own. The caller waits.</summary>
    /// <returns>Null if the battle has failed: that must not keep anybody from signing in.</returns>
    public static Raid? Fight(Neighbour attacker, Account defender, long time, RandomSource chance)
    {
        var log = GameContext.Of<Log>();
        Raid? raid = null;
        var thread = new Thread(() =>
        {
            using var context = new GameContext();
            using var stage = new Stage(new PretendedClock());
            stage.Log.Listener = log.Once;
            try
            {
                Skirmish.StartGame(stage);
                raid = Play(attacker, defender, time, chance);
            }
            catch (Exception fault)
            {
                log.Fault($"A raid of {attacker.Name}", fault);
            }
        }) { Name = "Arena", IsBackground = true };
        thread.Start();
        thread.Join();
        return raid;
    }

    static Raid Play(Neighbour attacker, Account defender, long time, RandomSource chance)
    {
        string[] cards = [.. attacker.Deck.Select(arms => $"{arms.sid}:{arms.lv}")];
        var skirmish = new Skirmish(Constants.DEFAULT_STAGE_FILENAME!, attacker.HQ.level, cards)
        {
            Type = OrvoC.BattleType.Plunder, Seed = chance.Range(0, int.MaxValue),
        };
        var raider = skirmish.Attacker;
        (raider.uid, raider.nickName, raider.level) = (attacker.Uid, attacker.Name, attacker.Town.PlayerLevel);
        Fill(skirmish.Defender, defender, ResHelper.GetPillagePenaltyRate(attacker.HQ.level, defender.HQ().level), time);
        Skirmish.Finish(skirmish.Build());

        var battle = Director.battle;
        var captain = new Captain(battle);
        float patience = chance.Range(LeastPatience, MostPatience);
        Skirmish.Fight(() =>
        {
            captain.Act();
            if (battle.isPlaying && battle.totalPlayTime > patience)
                battle.EndPlaying(OrvoC.BattleEndType.GiveUp);
        });
        return Outcome(battle);
    }

    static void Fill(Player player, Account account, float share, long time)
    {
        (player.uid, player.nickName, player.level) = (account.Uid, account.Nick, account.Level());
        player.resources = [.. account.Stock];
        player.SetOpenObstacleIDs(account.Cleared);
        player.ClearBuildingInfos();
        foreach (var building in account.Buildings)
        {
            player.Add_BuildingInfo(building.clone);
            player.buildings[^1].temporaryRes = building.temporaryRes;
        }
        player.SetMaxResources(account.Caps());
        player.pillagableRes = ResHelper.FillPillagableRes(player.buildings, player.resources, share, time);
    }

    static Raid Outcome(BattleSupervisor battle)
    {
        var buildings = battle.GetProc(1).buildings;
        return new Raid(
            battle.gainedStarPoint,
            buildings.ToDictionary(each => each.uid,
                each => ResHelper.SubtractSafe(each.originPillageValues, each.remainPillageValues)),
            buildings.Where(each => each.hp < each.maxHP).ToDictionary(each => each.uid, each => (int)each.hp),
            [.. BattleSupervisor.GetPointOfImpact(battle.map!)],
            ReplayRecord.Pack(battle.WriteReplay()));
    }
}
