using Orvo.Game;
using static Orvo.Game.GuildHelper;

namespace Orvo.LocalWorld;

/// <summary>The guilds of the first crews, as "crews.txt" describes them. They are there from the world's birth.</summary>
static class ComputerGuilds
{
    public const int Count = 8;

    /// <summary>
    /// The grades of a crew's captains, from the largest town down. The remaining captains have the lowest grade.
    /// </summary>
    static readonly MemberGrade[] officers =
        [MemberGrade.Master, MemberGrade.ViceMaster, MemberGrade.ViceMaster, MemberGrade.Excellent, MemberGrade.Excellent];

    /// <summary>For each guild its facts, and its introduction in English and in Korean.</summary>
    static readonly string[][] entries = [.. CrewsText.Section("guilds").Chunk(3)];

    /// <summary>The guild of a crew, still without members.</summary>
    public static Guild Describe(int crew)
    {
        string[] facts = FactsOf(crew);
        return new Guild
        {
            Crew = crew, Name = facts[0] + ComputerCaptain.Mark, Emblem = GuildRules.OfferedMarks()[crew].id,
            Region = LocationDataCollection.inst.FirstRows().First(region => region.code == facts[1]).id,
            Joining = Enum.Parse<GUILD_JOIN_TYPE>(facts[2]), LeastTier = DataHelper.GetTierData(Order.Number(facts[3])).id,
        };
    }

    public static int PointsAtBirth(int crew) => Order.Number(FactsOf(crew)[4]);

    /// <param name="place">The captain's place in the crew, from 0 for the largest town.</param>
    public static MemberGrade GradeAt(int place) => officers.ElementAtOrDefault(place);

    public static string IntroOf(Guild guild, Account reader) => entries[guild.Crew][reader.Language == "ko" ? 2 : 1];

    static string[] FactsOf(int crew) => entries[crew][0].Split(' ', StringSplitOptions.RemoveEmptyEntries);
}
