using Orvo.Game;
using static Orvo.Game.GUILD_WAR_STATE_TYPE;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.LocalWorld;

/// <summary>
/// Guild wars: the search for a rival, and what wars add to the other desks. Only the guild that has called a war takes part in
/// it; its rival is played by the computer. <c>Wars.Course.cs</c> has what happens by itself.
/// </summary>
sealed partial class Wars : Feature
{
    /// <summary>Seconds of the search, and of the pause after one that was called off.</summary>
    const long SearchTime = 30, CancelTime = Calendar.Minute;

    /// <summary>Seconds for which a guild can watch a battle of its war.</summary>
    const long ShowTime = Calendar.Week;

    /// <summary>The current war of the player's guild; null without a guild or a war.</summary>
    public War? WarOf(Account me) => Store.CurrentWar(Store.GuildOf(me.Uid));

    /// <summary>The player's war and a member of either side, as a request names them.</summary>
    public (War, WarMember) Require(Account me, string key, long uid)
    {
        var war = WarOf(me);
        Refusal.Unless(war is { IsMatched: true }, GUILD_POPUP_DESC_ERROR_INACTIVE_GW_INFO);
        var member = war.Find(uid);
        Refusal.Unless(war.Key == key && member is not null, GUILD_POPUP_DESC_ERROR_NOT_FOUND_GW_MATCH);
        return (war, member);
    }

    public Packet.GuildWar.AnsBriefInfo BriefFor(Account me)
    {
        var war = WarOf(me);
        return new()
        {
            gwState = war?.Step ?? none, gwSessionkey = war?.Key ?? "", nextStepDate = war?.StepEnd ?? 0,
            myGuildWarInfo = war?.SideRecord(war.Caller), oppGuildWarInfo = war?.SideRecord(war.Rival),
            gwReward = Store.VaultOf(me.Uid).ToMoney(),
        };
    }

    public override void Tell(Account me, PacketAnsWeb answer)
    {
        if (answer is not Packet.Account.AnsUserInfo login)
            return;
        var brief = BriefFor(me);
        (login.gwState, login.gwSessionkey, login.nextStepDate) = (brief.gwState, brief.gwSessionkey, brief.nextStepDate);
        (login.myGuildWarInfo, login.oppGuildWarInfo) = (brief.myGuildWarInfo, brief.oppGuildWarInfo);
        login.gwReward = brief.gwReward;
    }

    /// <summary>
    /// Has a computer master call a war when a player says that he takes part, or earns guild points. As this is the only
    /// occasion, an absent player misses one war at most.
    /// </summary>
    public void Volunteer(Guild guild, Account me)
    {
        if (guild.Master.IsComputer && guild.Find(me.Uid)!.IsWilling && me.HasWarLayout() && Store.CurrentWar(guild.Id) is null
            && CrewAround(me, guild) is { } crew)
            Call(guild, crew);
    }

    /// <summary>Whether somebody has chosen a layout for wars. Computer captains always have one.</summary>
    public bool HasWarLayout(long uid) => Roster.IsComputer(uid) || Store.Load(uid)?.HasWarLayout() == true;

    /// <summary>Starts the search. The result of the last war is no longer shown.</summary>
    public void Call(Guild guild, IEnumerable<long> crew)
    {
        if (Store.CurrentWar(guild.Id) is { } last)
        {
            last.Close();
            Store.Save(last);
        }
        Store.Save(new War { Called = Now, Step = REQ_MATCH, StepEnd = Now + SearchTime, Caller = SideOf(guild, crew, Now) });
    }

    public void Cancel(War war)
    {
        (war.Step, war.StepEnd) = (CANCEL_MATCH, Now + CancelTime);
        Store.Save(war);
    }

    /// <summary>Updates a member's name, level and island. One whose account is gone stays as he was.</summary>
    public void Survey(WarMember member)
    {
        if (Roster.Find(member.Uid) is not { } owner)
            return;
        (member.Name, member.Level) = (owner.Name, owner.Level);
        member.Island = member.IsComputer ? WarIsland.Of(owner.Buildings, owner.Cleared) : WarIsland.Of(Store.Load(owner.Uid)!);
    }

    /// <summary>Keeps the replay of an attack for the guild.</summary>
    /// <param name="version">The version of a player's replay; null for one of the computer.</param>
    public void Show(War war, WarAttack attack, byte[] replay, int? version)
    {
        (attack.HasReplay, attack.ReplayVersion) = (true, version);
        Store.AddShow(attack.Key, war.Caller.Guild, version ?? -1, attack.End + ShowTime, replay);
    }

    static int[] VaultSize(Account player) => player.HQ().data.clanBonusStorageResource;

    WarSide SideOf(Guild guild, IEnumerable<long> crew, long time)
    {
        var side = new WarSide
        {
            Guild = guild.Id, Name = guild.Name, Tag = guild.Tag, Emblem = guild.Emblem, Level = Guilds.LevelOf(guild, time),
            Members = [.. crew.Select(uid => new WarMember { Uid = uid })],
        };
        side.Members.ForEach(Survey);
        return side;
    }

    List<Islander> CaptainsOf(Guild guild) =>
        [.. guild.Members.Select(member => member.Uid).Where(Roster.IsComputer).Order().Select(uid => Roster.Find(uid)!)];

    /// <summary>Picks a different captain for each lighthouse level: the one nearest to it among those who are left.</summary>
    static List<Islander> EqualsOf(IEnumerable<int> lighthouses, List<Islander> captains)
    {
        List<Islander> chosen = [];
        foreach (int level in lighthouses.Take(captains.Count))
            chosen.Add(captains.Except(chosen).MinBy(captain => int.Abs(captain.Lighthouse - level))!);
        return chosen;
    }

    /// <summary>
    /// Picks a line-up: this player, the willing players who played last, and then the captains nearest to them in level; null if
    /// they are too few. Each player replaces the captain of his level. All crews have the same towns, so the rival can then
    /// match every island.
    /// </summary>
    List<long>? CrewAround(Account me, Guild guild)
    {
        int places = Constants.CLANWAR_ATTENDEE_COUNT;
        var others = guild.Members.Where(member => member.IsWilling && !member.IsComputer && member.Uid != me.Uid)
            .Select(member => Store.Load(member.Uid)).OfType<Account>().Where(player => player.HasWarLayout());
        List<Account> players = [.. others.OrderByDescending(player => player.Seen).Prepend(me).Take(places)];
        List<int> levels = players.ConvertAll(player => player.HQ().level);
        var captains = CaptainsOf(guild);
        var replaced = EqualsOf(levels, captains);
        var nearest = captains.OrderBy(replaced.Contains)
            .ThenBy(captain => levels.Min(level => int.Abs(level - captain.Lighthouse)));
        List<long> crew = [.. players.Select(player => player.Uid).Concat(nearest.Select(captain => captain.Uid)).Take(places)];
        return crew.Count == places ? crew : null;
    }
}
