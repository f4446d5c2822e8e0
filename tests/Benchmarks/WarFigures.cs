using Orvo.App;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.Benchmarks;

/// <summary>
/// Measures the first opening of each page of a guild war, and how long a request waits for the computer's attacks.
/// </summary>
static class WarFigures
{
    const string Room = "ui_guildWarMain";

    public static void Run(Bench bench)
    {
        if (bench.Wants("war pages"))
            TownPageFigures.InTown(host => OpenPages(bench, host));
        if (bench.Wants("war server"))
            Fight(bench);
    }

    static void OpenPages(Bench bench, GameHost host)
    {
        new Walk("war", "world guild=own war=over\nopen ui_guildMain\nsleep 1\nkey escape\ntown").Follow(new Pilot(host));
        Open("the room with its islands", () => PageSamples.Open(Room));
        if (!Director.guild.war.InMatchedStep())
            throw new InvalidOperationException("The room shows no war.");
        Open("an island's battles", () => Director.ui.GetUI(Room)!.Object.GetInChildren<UI2D_GuildWarMain_Player>()!.Select());
        Open("the other side", () => Press("_changeSide"));
        bench.Print("war pages: a usual frame at rest, allocated", TownPageFigures.AllocatedAtRest(host), "bytes", 0);
        Open("the result", () => Press("_showResult"));
        Open("the crew", () => Press("_result.startWar"));
        Open("the vault", () => PageSamples.Open("ui_guildStorage"));

        void Open(string name, Action open)
        {
            bench.Print($"war pages: {name}", TownPageFigures.LongestFrame(host, open), "ms", 25);
            host.Run(30);
        }

        static void Press(string button) => Director.ui.GetUI(Room)!.GetUIComponent<Button>(button)!.Clicked!();
    }

    /// <summary>
    /// Measures the elapsed time of a war's battles with the strongest towns. The first war of a program also has its code
    /// compiled.
    /// </summary>
    static void Fight(Bench bench)
    {
        using var world = new TestWorld("town=Nerea", "guild=Puffins");
        double[] waits = [.. Enumerable.Range(0, 5).Select(_ => WholeWar())];
        bench.Print("war server: all attacks of the first war", waits[0], "ms", 3000);
        bench.Print("war server: all attacks of a later war", Bench.Median(waits[1..]), "ms", 3000);

        world.Me.LogIn();
        bench.Time("war server: the map", 10, 20, () => world.Me.Do(new Packet.GuildWar.ReqMapInfo()), byTheWall: true);

        double WholeWar()
        {
            world.Host.Order("war=fight");
            double start = Bench.ElapsedTime;
            world.Host.Order("war=over");
            return Bench.ElapsedTime - start;
        }
    }
}
