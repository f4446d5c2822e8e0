using System.Text.Json.Serialization;
using Orvo.Game;
using static Orvo.Game.GuildHelper;

namespace Orvo.LocalWorld;

/// <summary>
/// A guild with its members and all who want to come. Its fields are what is stored, under their names: add some, rename none.
/// Members come and go through <see cref="Guilds"/>, which keeps the table of memberships in step.
/// </summary>
sealed class Guild
{
    public const int NoCrew = -1;

    /// <summary>Seconds after which a computer captain who is master accepts an application.</summary>
    const long Deliberation = 2 * Calendar.Minute;

    /// <summary>The guild's id, which is the key of its row.</summary>
    [JsonIgnore] public long Id;

    public string Name = "", Intro = "";
    public uint Emblem, Region, LeastTier;
    public GUILD_JOIN_TYPE Joining;

    /// <summary>The crew of computer captains that belongs to the guild.</summary>
    public int Crew = NoCrew;

    /// <summary>The members, in the order in which they joined.</summary>
    public List<GuildMember> Members = [];

    /// <summary>The applicants, oldest application first.</summary>
    public List<GuildCaller> Applications = [];

    /// <summary>The computer captains who are still to join, and when they will.</summary>
    public List<GuildCaller> Arrivals = [];

    /// <summary>
    /// The points of players and of captains who have left. Those of the computer's current members are computed when needed.
    /// </summary>
    public PointsByDay Booked = new();

    /// <summary>The total of all points that were ever booked.</summary>
    public long BookedEver;

    public int Wins, Losses, Draws;

    [JsonIgnore] public string Tag => $"#{Id}";
    [JsonIgnore] public bool IsComputers => Crew is >= 0 and < ComputerGuilds.Count;
    [JsonIgnore] public bool IsFull => Members.Count >= Constants.GUILD_MAX_MEMBERS;
    [JsonIgnore] public bool HasPlayers => Members.Exists(member => !member.IsComputer);
    [JsonIgnore] public GuildMember Master => Members.Find(member => member.Grade == MemberGrade.Master)!;

    /// <summary>
    /// When a computer master decides on the oldest application; null without one, or if the master is a player.
    /// </summary>
    [JsonIgnore]
    public long? NextDecision => Master.IsComputer && Applications is [var oldest, ..] ? oldest.Time + Deliberation : null;

    [JsonIgnore] public long? Due => Arrivals.Select(arrival => (long?)arrival.Time).Append(NextDecision).Min();

    public GuildMember? Find(long uid) => Members.Find(member => member.Uid == uid);

    public bool HasApplied(long uid) => Applications.Exists(application => application.Uid == uid);

    /// <summary>The points of whole days, as far as they were brought until now.</summary>
    public int PointsIn(long from, long length, long now) => Booked.In(from, length)
        + Members.Where(member => member.IsComputer).Sum(captain => captain.PointsIn(from, length, now));

    public long PointsEver(long now) =>
        BookedEver + Members.Where(member => member.IsComputer).Sum(captain => (long)captain.PointsIn(0, now + 1, now));

    /// <summary>Books the points of a player.</summary>
    public void Credit(GuildMember player, int points, long time)
    {
        player.Booked.Add(time, points);
        Booked.Add(time, points);
        BookedEver += points;
    }

    /// <summary>Removes a member. The points that they have brought stay.</summary>
    public void Remove(GuildMember member, long time)
    {
        Members.Remove(member);
        if (!member.IsComputer)
            return;
        BookedEver += member.PointsIn(0, time + 1, time);
        for (long day = Calendar.WeekOf(time) - Calendar.Week; day <= time; day += Calendar.Day)
            Booked.Add(day, member.PointsIn(day, Calendar.Day, time));
    }

    /// <summary>Makes a member the master. The old master becomes a first mate.</summary>
    public void HandOver(GuildMember heir, long time)
    {
        Members.Find(member => member.Grade == MemberGrade.Master)?.Grade = MemberGrade.ViceMaster;
        heir.Grade = MemberGrade.Master;
        Applications = Applications.ConvertAll(application => application with { Time = time });
    }
}

sealed class GuildMember
{
    public long Uid, Joined;
    public MemberGrade Grade;

    /// <summary>Whether the member wants to take part in wars.</summary>
    public bool IsWilling;

    /// <summary>The points that the member has brought. Those of a computer captain are computed instead.</summary>
    public PointsByDay Booked = new();

    [JsonIgnore] public bool IsComputer => Roster.IsComputer(Uid);
    [JsonIgnore] public MemberPowerData Rights => DataHelper.GetGuildMemberPowerData((uint)Grade)!;

    /// <summary>The points that the member has brought this guild on whole days, until now.</summary>
    public int PointsIn(long from, long length, long now) => IsComputer
        ? CaptainPoints.Between(Uid, long.Max(from, Joined), long.Min(from + length, now + 1))
        : Booked.In(from, length);
}

/// <summary>An application to a guild, or the planned arrival of a computer captain.</summary>
readonly record struct GuildCaller(long Uid, long Time);

[JsonSerializable(typeof(Guild))]
[JsonSourceGenerationOptions(IncludeFields = true, UseStringEnumConverter = true)]
sealed partial class GuildJson : JsonSerializerContext;
