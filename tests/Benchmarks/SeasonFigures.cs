using Orvo.App;
using Orvo.Game;
using Orvo.LocalWorld;
using Orvo.Runtime;

namespace Orvo.Benchmarks;

/// <summary>
/// Measures the lists of a world of ten years, catching an account up on them, and the first opening of each page.
/// </summary>
static class SeasonFigures
{
    const int Rounds = 10 * 52;

    static readonly string[] pages =
    [
        "ui_seasonInfoPopup", "ui_seasonRoundNotice", "ui_rankGuide", "ui_leaderBoard", "ui_pvpMatchResult", "ui_seasonPass",
        "ui_seasonPassUpgrade",
    ];

    public static void Run(Bench bench)
    {
        if (!bench.Wants("seasons"))
            return;
        MeasureServer(bench);
        MeasureCrowd(bench);
        TownPageFigures.InTown(host => MeasurePages(bench, host));
    }

    /// <summary>
    /// Measures the server of a player who has fought in every round. Times are taken on the server's own thread.
    /// </summary>
    static void MeasureServer(Bench bench)
    {
        using var world = new TestWorld("town=BigJoon", "tier=5000", "pass", "passpoints=600", "round=9000:10");
        byte[] absent = world.Account.Write();
        for (int round = 0; round < Rounds; round++)
            world.Host.Order("skip=7d", "round=9000:10");
        MeasureLists(bench, world, "");
        world.Host.Inspect(realm =>
        {
            bench.Time("seasons: catching up ten years", 50, 5, () => realm.CatchUp(Account.Read(absent)));
            return realm;
        });
    }

    /// <summary>
    /// Measures the worst case: all players have fought in one league, and none has been back to have that round paid.
    /// </summary>
    static void MeasureCrowd(Bench bench)
    {
        using var world = new TestWorld();
        for (int player = 0; player < Roster.MostPlayers; player++)
        {
            world.NewCaller().LogIn();
            world.Host.Order("town=BigJoon", $"tier={5000 + player}", $"round={9000 + player}:10");
        }
        MeasureLists(bench, world, ", 200 players");
        world.Host.Order("skip=round", "round=9000:10");
        MeasureLists(bench, world, ", 200 unpaid");
    }

    static void MeasureLists(Bench bench, TestWorld world, string among)
    {
        var me = world.Account;
        world.Host.Inspect(realm =>
        {
            bench.Time("seasons: the group" + among, 10, 5, () => Desk().Group(new()).ToBody());
            bench.Time("seasons: the top list" + among, 10, 5, () => Desk().Top(new()).ToBody());
            bench.Time("seasons: the own standing" + among, 10, 5, () => Desk().Standings(new()).ToBody());
            return realm;

            LeaderboardDesk Desk()
            {
                var desk = new LeaderboardDesk();
                desk.Open(realm, me, admission: default);
                return desk;
            }
        });
    }

    static void MeasurePages(Bench bench, GameHost host)
    {
        double allocated = 0;
        foreach (string page in pages)
        {
            Director.ui.CloseAllPopup();
            host.Run(30);
            bench.Print($"seasons: {page}", TownPageFigures.LongestFrame(host, () => PageSamples.Open(page)), "ms", 25);
            allocated = double.Max(allocated, TownPageFigures.AllocatedAtRest(host));
        }
        bench.Print("seasons: a usual frame at rest, allocated", allocated, "bytes", 0);
    }
}
