using Orvo.Game;
using Orvo.Game.Net.Struct;
using static Orvo.Game.Packet.GuildWar;
using static Orvo.LocalWorld.Tests.WarWorld;

namespace Orvo.LocalWorld.Tests;

/// <summary>
/// Tests whether a player's attack matters. It takes a second a war, so it runs only when "ORVO_WARS=25" asks for so many wars
/// with each town. Run it after a change of arms or defences: the captains' patience in <see cref="WarArena"/> sets the odds.
/// </summary>
public sealed class WarOddsTests(ITestOutputHelper output)
{
    static readonly string[] towns = ["Yuna", "Rin", "Ines", "Nerea"];

    [Theory]
    [InlineData(true, 0.6)]
    [InlineData(false, 0.2)]
    public void Three_stars_of_the_player_turn_the_odds(bool takesThreeStars, double odds)
    {
        Assert.SkipUnless(int.TryParse(Environment.GetEnvironmentVariable("ORVO_WARS"), out int count), "ORVO_WARS is not set.");
        var wars = towns.SelectMany(town => Fight(town, count, takesThreeStars)).ToList();
        Assert.InRange(wars.Average(war => war.gwResult == GUILD_WAR_RESULT_TYPE.win ? 1 : 0), odds - 0.15, odds + 0.15);
        Assert.InRange(wars.Average(war => war.oppGwStar), 8, 12); // about two for each of five captains
    }

    List<GuildWarResultHistInfo> Fight(string town, int count, bool takesThreeStars)
    {
        using var war = new WarWorld("Puffins", town);
        List<GuildWarResultHistInfo> wars = [];
        while (wars.Count < count)
        {
            war.Order("war=fight");
            int place = Array.FindIndex(war.Side(Friends), member => member.uid == war.Uid);
            if (takesThreeStars)
                war.Me.Do(war.Attack(war.Side(Enemies)[place].uid));
            war.Order("war=over");
            wars.Add(war.Me.Do(new ReqWarHistory { GIDX = war.GuildId }).rhlist[0]!.Value);
        }
        int won = wars.Count(each => each.gwResult == GUILD_WAR_RESULT_TYPE.win);
        output.WriteLine($"Lighthouse {war.World.Account.HQ().level}: {won} of {count} won, "
            + $"stars {wars.Average(each => each.gwStar):0.0} : {wars.Average(each => each.oppGwStar):0.0}");
        return wars;
    }
}
