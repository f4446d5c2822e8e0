/*
 * Measures guilds from two sides. For the pages, it fills the player's guild in a running town,
 * opens each page or tab in the order of the table, and prints the longest frame. For the server,
 * it lets ten years pass in a world without any pages and times two requests. The two halves share
 * no state and can be asked for separately.
 */
using Orvo.App;
using Orvo.Game;
using Orvo.LocalWorld;
using Orvo.Runtime;
using static Orvo.Game.Packet.Guild;

namespace Orvo.Benchmarks;

/// <summary>
/// Measures the first opening of each guild page with a full guild, and the server's lists in a world of ten years.
/// </summary>
static class GuildFigures
{
    const string Popup = "ui_guildMain";

    /// <summary>The pages to open, each with the toggle of its tab unless the page opens by itself.</summary>
    static readonly (string Name, string Page, string? Tab)[] openings =
    [
        ("members", Popup, null), ("applicants", Popup, "information._subPage.requests"),
        ("past wars", Popup, "information._subPage.wars"), ("missions", Popup, "tabMissions"), ("search", Popup, "tabSearch"),
        ("ranking", Popup, "tabRanking"), ("form", Popup, "tabFound"), ("marks", "ui_guildMark", null),
        ("regions", "ui_guildLocation", null),
    ];

    public static void Run(Bench bench)
    {
        if (bench.Wants("guild pages"))
            TownPageFigures.InTown(host => OpenPages(bench, host));
        if (bench.Wants("guild server"))
            Ask(bench);
    }

    static void OpenPages(Bench bench, GameHost host)
    {
        host.World!.Order(["guild=own", .. Enumerable.Repeat("applicant", 30)]);
        host.World.Inspect(Fill);
        // The order of the table counts: a row with a tab switches a toggle on a page that an
        // earlier row has opened, and nothing is closed in between.
        foreach (var (name, page, tab) in openings)
        {
            host.Run(30);
            Action open = tab is null
                ? () => PageSamples.Open(page)
                : () => Director.ui.GetUI(page)!.GetUIComponent<Toggle>(tab)!.On = true;
            bench.Print($"guild pages: {name}", TownPageFigures.LongestFrame(host, open), "ms", 25);
            // A page that opened later would have its slow frame outside the measured ones, and
            // the figure would look good for no reason. So this stops the whole run.
            if (!Director.ui.IsShow(page))
                throw new InvalidOperationException($"{page} has not opened within the frames that were measured.");
        }
        Director.ui.CloseAllPopup();
        bench.Print("guild pages: the town at rest afterwards, allocated", TownPageFigures.AllocatedAtRest(host), "bytes", 0);

        static Guild Fill(Realm realm)
        {
            var guild = realm.Get<Guilds>().Of(Store.FirstUid)!;
            // Each pass admits the first application in the list, so there must be enough
            // applicants to fill the guild. The thirty ordered before provide them.
            while (!guild.IsFull)
                realm.Get<Guilds>().Admit(guild, guild.Applications[0].Uid, NetTimer.Now);
            return guild;
        }
    }

    static void Ask(Bench bench)
    {
        using var world = new TestWorld("town=Dagny", "guild=own");
        var me = world.Me;
        // The time passes before the player logs in, so that the requests meet a world that is
        // already ten years old.
        world.Wait(3650 * Calendar.Day);
        me.LogIn();
        // Elapsed time is taken here instead of this thread's time, so that work or waiting
        // elsewhere counts as well.
        bench.Time("guild server: own guild after ten years", 10, 20, () => me.Do(new ReqGuildInfo()), byTheWall: true);
        bench.Time("guild server: ranking after ten years", 10, 20, () => me.Do(new ReqRankGuild()), byTheWall: true);
    }
}
