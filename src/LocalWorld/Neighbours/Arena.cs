using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.LocalWorld;

/// <summary>The result of a neighbour's raid.</summary>
/// <param name="Taken">The gold, wood and titanium that it took, by the building's uid.</param>
/// <param name="HitPoints">What is left of the buildings that were hit.</param>
/// <param name="Marks">The places with the most landings and impacts, in the form that the client is sent.</param>
sealed record Raid(
    Strike Strike, int Stars, Dictionary<long, int[]> Taken, Dictionary<long, int> HitPoints, int[] Marks, byte[] Replay);

/// <summary>
/// Fights the neighbours' raids as real battles, which the game's own <see cref="Captain"/> plays without a picture. So it
/// matters where a town's guns stand, and the replay shows what has happened.
/// </summary>
static class Arena
{
    /// <summary>The range of seconds after which a neighbour gives up the attack.</summary>
    const float LeastPatience = 25, MostPatience = 120;

    /// <summary>Starts a whole game on a thread of its own, does something in it and ends it again.</summary>
    /// <returns>The default if that has failed: a battle must not keep anybody from signing in.</returns>
    public static Task<T?> Open<T>(Log log, Func<T?> work) => Task.Factory.StartNew(
        () =>
        {
            Thread.CurrentThread.Name = "Arena";
            using var context = new GameContext();
            using var stage = new Stage(new PretendedClock());
            stage.Log.Listener = log.Once;
            try
            {
                Skirmish.StartGame(stage);
                return work();
            }
            catch (Exception fault)
            {
                log.Fault("A battle of the computer", fault);
                return default;
            }
        },
        TaskCreationOptions.LongRunning);

    /// <summary>
    /// Fights one raid; call it only inside <see cref="Open"/>. The account's luck seeds the battle, and the account is not
    /// changed.
    /// </summary>
    /// <param name="guild">The defender's guild, if any, which the replay names.</param>
    public static Raid Fight(Strike strike, Account defender, Guild? guild, Calendar calendar)
    {
        var (attacker, time) = strike;
        var chance = new RandomSource(defender.Luck);
        string[] cards = [.. attacker.Deck.Select(arms => $"{arms.sid}:{arms.lv}")];
        var skirmish = new Skirmish(Constants.DEFAULT_STAGE_FILENAME!, attacker.Lighthouse, cards)
        {
            Type = OrvoC.BattleType.Plunder, Seed = chance.Range(0, int.MaxValue),
        };
        var raider = skirmish.Attacker;
        (raider.uid, raider.nickName, raider.level) = (attacker.Uid, attacker.Name, attacker.Level);
        raider.curTierInfo = new() { tierPoint = attacker.TierPoints(calendar, time) };
        (skirmish.Defender.guildName, skirmish.Defender.guildEmblemID) = (guild?.Name, guild?.Emblem ?? 0);
        Fill(skirmish.Defender, defender, ResHelper.GetPillageRates(attacker.Lighthouse, defender.HQ().level), time);
        return Outcome(strike, Play(skirmish, chance.Range(LeastPatience, MostPatience)));
    }

    /// <summary>Lets the captain attack until the battle is over, or for so many seconds.</summary>
    public static BattleSupervisor Play(Skirmish skirmish, float patience)
    {
        Skirmish.Finish(skirmish.Build());
        var battle = Director.battle;
        var captain = new Captain(battle);
        Skirmish.Fight(() =>
        {
            captain.Act();
            if (battle.isPlaying && battle.totalPlayTime > patience)
                battle.EndPlaying(OrvoC.BattleEndType.GiveUp);
        });
        return battle;
    }

    static void Fill(Player player, Account account, float[] rates, long time)
    {
        (player.uid, player.nickName, player.level) = (account.Uid, account.Nick, account.Level());
        player.curTierInfo = new() { tierPoint = account.TierPoints };
        player.resources = [.. account.Stock];
        player.SetOpenObstacleIDs(account.Cleared);
        player.ClearBuildingInfos();
        foreach (var building in account.Buildings)
        {
            player.Add_BuildingInfo(building.clone);
            player.buildings[^1].temporaryRes = building.temporaryRes;
        }
        player.SetMaxResources(account.Caps());
        player.pillagableRes = ResHelper.FillPillagableRes(player.buildings, player.resources, rates, time);
    }

    static Raid Outcome(Strike strike, BattleSupervisor battle)
    {
        var buildings = battle.GetProc(1).buildings;
        return new Raid(
            strike, battle.gainedStarPoint,
            buildings.ToDictionary(each => each.uid,
                each => ResHelper.SubtractSafe(each.originPillageValues, each.remainPillageValues)),
            buildings.Where(each => each.hp < each.maxHP).ToDictionary(each => each.uid, each => (int)each.hp),
            [.. BattleSupervisor.GetPointOfImpact(battle.map!)],
            ReplayRecord.Pack(battle.WriteReplay()));
    }
}
