using System.Collections.Concurrent;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.LocalWorld;

/// <summary>
/// Fights the attacks of the computer's captains, one after the other, as real battles. Starting a game takes about as long as a
/// battle does, so one game serves all attacks that are due together.
/// </summary>
sealed class WarArena : IDisposable
{
    /// <summary>
    /// The range of seconds, for each level of his lighthouse, after which a captain gives up. It sets the odds of a war.
    /// </summary>
    const float LeastPatience = 3, MostPatience = 18;

    /// <summary>Captains with a lower lighthouse are as patient as those of this level.</summary>
    const int LeastLevel = 5;

    public sealed record Outcome(WarDamage Damage, byte[] Replay);

    readonly BlockingCollection<Task<Outcome?>> battles = [];
    readonly Task game;
    readonly Log log;

    public WarArena(Log log)
    {
        this.log = log;
        game = Arena.Open(log, () =>
        {
            foreach (var battle in battles.GetConsumingEnumerable())
                battle.RunSynchronously();
            return true;
        });
    }

    /// <summary>Waits for the battle.</summary>
    /// <returns>Null if it has failed, which is logged.</returns>
    public Outcome? Fight(War war, WarMember attacker, WarMember defender, RandomSource chance)
    {
        var battle = new Task<Outcome?>(() => TryFight(war, attacker, defender, chance));
        battles.Add(battle);
        return Task.WaitAny(battle, game) == 0 ? battle.Result : null;
    }

    public void Dispose()
    {
        battles.CompleteAdding();
        game.Wait();
        battles.Dispose();
    }

    Outcome? TryFight(War war, WarMember attacker, WarMember defender, RandomSource chance)
    {
        try
        {
            return Play(war, attacker, defender, chance);
        }
        catch (Exception fault)
        {
            log.Fault("An attack in a guild war", fault);
            return null;
        }
        finally
        {
            Director.battle.Release(); // or the next battle would find this one's actors
        }
    }

    static Outcome Play(War war, WarMember attacker, WarMember defender, RandomSource chance)
    {
        int lighthouse = attacker.Island.Lighthouse.level;
        var skirmish = new Skirmish(Constants.DEFAULT_STAGE_FILENAME!, lighthouse)
        {
            Type = OrvoC.BattleType.ClanWar, Seed = chance.Range(0, int.MaxValue),
        };
        Introduce(skirmish.Attacker, attacker, war.SideOf(attacker));
        Introduce(skirmish.Defender, defender, war.SideOf(defender));
        Settle(skirmish.Defender, defender.Island);
        var battle = Arena.Play(skirmish, chance.Range(LeastPatience, MostPatience) * int.Max(LeastLevel, lighthouse));
        var report = battle.GenerateGWBattleInfo();
        return new Outcome(
            new WarDamage(report.EBID.Zip(report.EBHP).ToDictionary(), battle.map!.ExportCoverData()),
            ReplayRecord.Pack(battle.WriteReplay()));
    }

    static void Introduce(Player player, WarMember member, WarSide side)
    {
        (player.uid, player.nickName, player.level) = (member.Uid, member.Name, member.Level);
        (player.guildName, player.guildEmblemID) = (side.Name, side.Emblem);
    }

    static void Settle(Player player, WarIsland island)
    {
        player.SetOpenObstacleIDs(island.Cleared);
        player.ClearBuildingInfos();
        foreach (var building in island.Buildings)
        {
            player.Add_BuildingInfo(building.clone);
            player.buildings[^1].SetRemainHP(island.HitPointsOf(building));
        }
        (player.lostStar, player.mapCoverInfo) = (island.Stars, island.Fog);
        (player.resources, player.pillagableRes) = (new int[ResHelper.MAX], island.OpenPrize);
    }
}
