using Orvo.Game;
using static Orvo.Game.GUILD_WAR_STATE_TYPE;

namespace Orvo.LocalWorld;

/// <summary>The course of a war: its steps, and the attacks of the computer's captains.</summary>
sealed partial class Wars
{
    /// <summary>The captains attack between these fractions of the war day.</summary>
    const float FirstSailing = 1 / 24f, LastSailing = 22 / 24f;

    /// <summary>The attacks that <see cref="LookAhead"/> has begun to fight.</summary>
    Voyage? ahead;

    /// <summary>The attacks that are due in a war, while other threads fight them.</summary>
    /// <param name="State">The war as it was before them.</param>
    /// <param name="Time">When they were due.</param>
    sealed record Voyage(long War, byte[] State, long Time, Task<Dictionary<long, WarBattle>> Battles);

    public override Due? Next() => Store.NextWar() is var (id, time) ? new Due(time, () => Book(Store.LoadWar(id), time)) : null;

    /// <summary>
    /// Finds the next thing that falls due for a player. The server waits for a war's battles only if a member asks. The war may
    /// fall behind the rest of the world, because nobody else can change it, and a member's request brings it up to date first.
    /// </summary>
    public override Due? NextFor(long uid)
    {
        var next = Store.DueWars(Now).Find(war => !war.HasAttackDue(Now) || IsFought(war) || IsMember(war, uid));
        return next?.Due is { } time ? new Due(time, () => Book(next, time)) : null;
    }

    /// <summary>Fights the attacks that are due, one war after the other, while the world goes on.</summary>
    public void LookAhead()
    {
        var due = Store.DueWars(Now).FindAll(war => war.HasAttackDue(Now));
        if (!due.Exists(war => war.Id == ahead?.War))
            ahead = due is [var first, ..] ? SendOut(first) : null;
    }

    bool IsFought(War war) => ahead?.War == war.Id && ahead.Battles.IsCompleted;

    bool IsMember(War war, long uid) =>
        war.Caller.Guild == Store.GuildOf(uid) || war.Caller.Members.Exists(member => member.Uid == uid);

    void Book(War war, long time)
    {
        if (war.Step == CANCEL_MATCH)
        {
            Store.Drop(war);
            return;
        }
        Advance(war, time);
        Store.Save(war);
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
            case START_GW when war.NextSailor is not null:
                Sail(war);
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
        LeaveEarlierWars(war, time);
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
                member.SailsAt = time + (long)(day * war.DiceFor("sailing", member).Range(FirstSailing, LastSailing));
            else
                Survey(member);
        }
    }

    /// <summary>Books all attacks that are due. It waits for their battles unless they were fought ahead.</summary>
    void Sail(War war)
    {
        KeepAtHome(war);
        var voyage = ahead?.War == war.Id && ahead.State.AsSpan().SequenceEqual(war.Write()) ? ahead : SendOut(war);
        if (ahead?.War == war.Id)
            ahead = null;
        var battles = voyage.Battles.Result;
        foreach (var attack in war.Sail(voyage.Time, (captain, _) => battles.GetValueOrDefault(captain.Uid)?.Damage))
        {
            if (!battles.TryGetValue(attack.Attacker, out var battle))
                continue;
            Show(war, attack, battle.Replay, version: null);
            if (war.Caller.Members.Exists(member => member.Uid == attack.Attacker))
                Realm.Get<Chat>().AnnounceAttack(war, attack);
        }
    }

    Voyage SendOut(War war)
    {
        KeepAtHome(war);
        byte[] state = war.Write();
        return new Voyage(war.Id, state, Now, WarArena.Fight(state, Now, Realm.Log));
    }

    /// <summary>Cancels the attacks of captains who have left their guild.</summary>
    void KeepAtHome(War war)
    {
        foreach (var captain in war.Members.Where(member => member.SailsAt > 0))
        {
            if (Store.GuildOf(captain.Uid) != war.SideOf(captain).Guild)
                captain.SailsAt = 0;
        }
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
    /// Takes the winnings of an earlier war that is still fought from players who enter this one. Otherwise they could join one
    /// guild after the other, and collect what the captains of all of them win.
    /// </summary>
    void LeaveEarlierWars(War war, long time)
    {
        foreach (var earlier in Store.CurrentWarsBefore(war).Where(other => other.Step != END_GW && other.StepEnd > time))
        {
            var leaving = earlier.Caller.Members.FindAll(member => !member.IsComputer && war.Find(member.Uid) is not null);
            if (leaving.Count == 0)
                continue;
            leaving.ForEach(member => member.IsUnpaid = true);
            Store.Save(earlier);
        }
    }

    /// <summary>Pays the winnings into the players' vaults.</summary>
    void PayWinnings(War war)
    {
        int[] winnings = war.WinningsOf(war.Caller);
        var paid = war.Caller.Members.Where(member => !member.IsUnpaid);
        foreach (var player in paid.Select(member => Store.Load(member.Uid)).OfType<Account>())
        {
            var (held, size) = (Store.VaultOf(player.Uid), VaultSize(player));
            Store.SetVault(
                player.Uid, [.. held.Select((amount, i) => ResHelper.AddCapped((RESOURCE_TYPE)i, amount, winnings[i], size[i]))]);
        }
    }
}
