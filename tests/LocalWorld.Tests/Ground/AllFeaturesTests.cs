/*
 * Runs a world with a season, a guild and a war under way for ten weeks and demands the same
 * books, as text, whether time passes in one leap or hour by hour. What the server settles late
 * must therefore equal what it settles on time. A second test signs in on dates years ahead and
 * looks at the season, the event and the town from the client's side.
 */
using System.Text;
using Orvo.Game;

namespace Orvo.LocalWorld.Tests;

/// <summary>Tests what must hold for seasons, events, guilds and wars together.</summary>
public sealed class AllFeaturesTests
{
    [Fact]
    public void The_books_are_the_same_whether_the_player_asks_every_hour_or_once() =>
        Assert.Equal(AfterTenWeeks(questions: 1), AfterTenWeeks(questions: 10 * 7 * 24));

    static string AfterTenWeeks(int questions)
    {
        using var world = new TestWorld(
            "town=Dagny", "luck=1", "tier=1240", "round=9000:9", "pass", "passpoints=310", "sections=4", "mission=PVPPLAY:3",
            "guild=own", "guildpoints=900", "applicant", "war=search");
        for (int question = 0; question < questions; question++)
        {
            // The number of questions has to divide ten weeks evenly, since the division drops a
            // remainder and the two runs would then end at different times: 1,680 questions give
            // steps of one hour.
            long span = 10 * Calendar.Week / questions;
            world.Host.Order($"skip={span}"); // without a frame, which would add its own time
            world.Me.Now += span;
            world.Me.Do(new Packet.PostBox.ReqPostGetCount());
        }
        Assert.Empty(world.Log);
        return world.Books + world.Host.Inspect(realm =>
        {
            // Exactly one war must have ended, so that the comparison cannot succeed on two worlds
            // in which no war took place.
            var war = Assert.Single(realm.Store.PastWars(realm.Store.GuildOf(Store.FirstUid)));
            return string.Join(
                '\n', GuildServerTests.BooksOf(realm), Encoding.UTF8.GetString(war.Write()),
                string.Join(' ', realm.Store.VaultOf(Store.FirstUid)));
        });
    }

    [Theory]
    [InlineData("2027-01-10")]
    [InlineData("2035-06-15")]
    [InlineData("2040-03-05")]
    public void In_later_years_a_season_is_open_an_event_is_in_play_and_the_town_runs(string date)
    {
        using var game = PlayedGame.SignedIn($"date={date}");
        game.Flush();
        Assert.Equal(date, NetTimer.ToDate(NetTimer.Now).ToString("yyyy-MM-dd"));
        Assert.InRange(NetTimer.Now, Director.ranking.curSeasonInfo.openTime, Director.ranking.curSeasonInfo.closeTime - 1);
        Assert.True(Director.userEvent.IsEventPeriod());
        game.RunUntil(() => ((TownScene)Director.FindScene(OrvoC.Scenes.Town)!).isRunning);
    }
}
