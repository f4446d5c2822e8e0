using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.LocalWorld;

/// <summary>The result of a computer captain's attack.</summary>
sealed record WarBattle(WarDamage Damage, byte[] Replay);

/// <summary>
/// Fights the attacks of the computer's captains as real battles. Starting a game takes about as long as a battle does, so one
/// game serves all attacks that one side of a war has due.
/// </summary>
static class WarArena
{
    /// <summary>
    /// The range of seconds after which a captain gives up, for each level of his lighthouse. It sets the odds of a war.
    /// </summary>
    const float LeastPatience = 3, MostPatience = 18;

    /// <summary>Captains with a lower lighthouse are as patient as those of this level.</summary>
    const int LeastLevel = 5;

    /// <summary>
    /// Fights all attacks that are due, each against what the ones before it have left. Both sides fight at once, as neither
    /// meets the ruins that the other makes.
    /// </summary>
    /// <param name="state">The war as it is stored.</param>
    /// <returns>The battles by the captain's uid. One that has failed, which is logged, is not among them.</returns>
    public static async Task<Dictionary<long, WarBattle>> Fight(byte[] state, long time, Log log)
    {
        var before = War.Read(0, state);
        Func<War, WarSide>[] sides = [war => war.Caller, war => war.Rival];
        var fought = await Task.WhenAll(sides.Where(side => side(before).HasAttackDue(time)).Select(FightFor));
        return fought.SelectMany(battles => battles ?? []).ToDictionary();

        Task<Dictionary<long, WarBattle>?> FightFor(Func<War, WarSide> side) => Arena.Open(log, () =>
        {
            var war = War.Read(0, state);
            war.Against(side(war)).StayAtHome();
            Dictionary<long, WarBattle> battles = [];
            war.Sail(time, (captain, target) =>
            {
                if (TryFight(war, captain, target, log) is not { } battle)
                    return null;
                battles.Add(captain.Uid, battle);
                return battle.Damage;
            });
            return battles;
        });
    }

    static WarBattle? TryFight(War war, WarMember attacker, WarMember defender, Log log)
    {
        try
        {
            return Play(war, attacker, defender, war.DiceFor("war battle", attacker));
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

    static WarBattle Play(War war, WarMember attacker, WarMember defender, RandomSource chance)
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
        return new WarBattle(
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
