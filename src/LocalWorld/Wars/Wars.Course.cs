using Orvo.Game;
using static Orvo.Game.GUILD_WAR_STATE_TYPE;

namespace Orvo.LocalWorld;

/// <summary>What happens in a war by itself: its steps, and the attacks of the computer's captains.</summary>
sealed partial class Wars
{
    /// <summary>The captains attack between these fractions of the war day.</summary>
    const float FirstSailing = 1 / 24f, LastSailing = 22 / 24f;

    /// <summary>Exists only while attacks that have fallen due are being fought.</summary>
    WarArena? arena;

    public override Due? Next() => Store.NextWar() is var (id, time) ? new Due(time, () => Book(Store.LoadWar(id), time)) : null;

    void Book(War war, long time)
    {
        if (war.Step == CANCEL_MATCH)
        {
            Store.Drop(war);
        }
        else
        {
            Advance(war, time);
            Store.Save(war);
        }
        if (arena is null || Store.NextWar()?.Due <= Now)
            return;
        arena.Dispose();
        arena = null;
    }

    void Advance(War war, long time)
    {
        switch (war.Step)
        {
            case REQ_MATCH:
                Prepare(war, time);
                break;
            case PREPARATORY_GW:
                Begin(war, time);
                break;
            case START_GW when war.NextSailor is { } captain:
                Sail(war, captain, time);
                break;
            case START_GW:
                End(war, time);
                break;
            default:
                war.Close();
                Store.DropShows(time);
                break;
        }
    }

    void Prepare(War war, long time)
    {
        (war.Step, war.StepEnd) = (PREPARATORY_GW, time + (long)Constants.CLANWAR_PREPARE_TIME);
        war.Caller.LineUp();
        var rival = DrawRival(war);
        var crew = EqualsOf(war.Caller.Members.Select(member => member.Island.Lighthouse.level), CaptainsOf(rival));
        war.Rival = SideOf(rival, crew.Select(captain => captain.Uid), time);
        war.Rival.LineUp();
        if (Store.FindGuild(war.Caller.Guild) is { } own)
            Realm.Get<Chat>().Announce(own, Phrases.War, rival.Name, time);
    }

    /// <summary>
    /// Draws the rival: a guild of the computer, without players if possible, and never the same as in the last war.
    /// </summary>
    Guild DrawRival(War war)
    {
        long last = Store.LastRival(war.Caller.Guild);
        var rivals = Store.AllGuilds().FindAll(guild => guild.IsComputers && guild.Id != war.Caller.Guild && guild.Id != last);
        if (rivals.FindAll(guild => !guild.HasPlayers) is [_, ..] quiet)
            rivals = quiet;
        return rivals[Fortune.Of("rival", war.Caller.Guild, war.Called).Range(0, rivals.Count)];
    }

    void Begin(War war, long time)
    {
        float day = Constants.CLANWAR_WAR_TIME;
        (war.Step, war.StepEnd) = (START_GW, time + (long)day);
        foreach (var member in war.Members)
        {
            if (member.IsComputer)
                member.SailsAt = time + (long)(day * Dice("sailing", war, member).Range(FirstSailing, LastSailing));
            else
                Survey(member);
        }
    }

    /// <summary>Fights a captain's attack. One who has left his guild, or finds no free island, does not attack.</summary>
    void Sail(War war, WarMember captain, long time)
    {
        captain.SailsAt = 0;
        if (Store.GuildOf(captain.Uid) != war.SideOf(captain).Guild || war.TargetOf(captain, time) is not { } target)
            return;
        arena ??= new WarArena(Realm.Log);
        var outcome = arena.Fight(war, captain, target, Dice("war battle", war, captain));
        var attack = war.Book($"{war.Key}-{captain.Uid}", captain, target, outcome?.Damage, time);
        if (outcome is null)
            return;
        Show(war, attack, outcome.Replay, version: null);
        if (war.SideOf(captain) == war.Caller)
            Realm.Get<Chat>().AnnounceAttack(war, attack);
    }

    void End(War war, long time)
    {
        (war.Step, war.StepEnd, war.Ended) = (END_GW, time + (long)Constants.CLANWAR_RESULT_TIME, time);
        foreach (var member in war.Members)
            member.Hold = null;
        PayWinnings(war);
        foreach (var side in (WarSide[])[war.Caller, war.Rival])
        {
            if (Store.FindGuild(side.Guild) is not { } guild)
                continue;
            _ = war.ResultOf(side) switch
            {
                GUILD_WAR_RESULT_TYPE.win => guild.Wins++,
                GUILD_WAR_RESULT_TYPE.lose => guild.Losses++,
                _ => guild.Draws++,
            };
            Store.SaveGuild(guild);
        }
    }

    /// <summary>
    /// Pays the winnings into the players' vaults. A player who has since entered another guild's war gets nothing; otherwise he
    /// could join one guild after the other, and collect what the captains of all of them win.
    /// </summary>
    void PayWinnings(War war)
    {
        int[] winnings = war.WinningsOf(war.Caller);
        var later = Store.CurrentWarsAfter(war).FindAll(other => other.IsMatched);
        var paid = war.Caller.Members.Where(member => later.TrueForAll(other => other.Find(member.Uid) is null));
        foreach (var player in paid.Select(member => Store.Load(member.Uid)).OfType<Account>())
        {
            var (held, size) = (Store.VaultOf(player.Uid), VaultSize(player));
            Store.SetVault(
                player.Uid, [.. held.Select((amount, i) => ResHelper.AddCapped((RESOURCE_TYPE)i, amount, winnings[i], size[i]))]);
        }
    }

    static Runtime.RandomSource Dice(string purpose, War war, WarMember captain) =>
        Fortune.Of(purpose, war.Caller.Guild, war.Called, captain.Uid);
}
