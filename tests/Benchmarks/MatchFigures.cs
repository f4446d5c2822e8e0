using Orvo.App;
using Orvo.Game;

namespace Orvo.Benchmarks;

/// <summary>
/// Measures the longest frame in an opening of the popup before a battle. Asked for alone, "match: raid" is the very first one of
/// its run.
/// </summary>
static class MatchFigures
{
    public static void Run(Bench bench)
    {
        if (!bench.Wants("match: raid"))
            return;
        string folder = Directory.CreateTempSubdirectory("orvo-match-").FullName;
        using (var host = new GameHost(new HostSettings
        {
            Screen = Screen.Hidden, DataFolder = folder, IsPretended = true, Begin = FirstScene.Begin,
        }))
        {
            var pilot = new Pilot(host);
            new Walk("town", "world town=Dagny stages=10\ntown").Follow(pilot);
            if (bench.Wants("match: stage"))
            {
                new Walk("chart", "chart").Follow(pilot);
                Measure("stage, first opening", () => WorldScene.OpenPveMatch(11), "These stay aboard");
                Measure("stage, another one", () => WorldScene.OpenPveMatch(12), "For a victory");
            }
            Measure("raid", () => Director.ui.GetUI<UI2D_Match>("ui_match")!.Show(OrvoC.BattleType.Plunder), "To be won");

            void Measure(string name, Action open, string shown)
            {
                host.IsDrawing = true;
                host.Run(120);
                double start = Bench.OwnTime, longest = 0;
                open();
                for (int frame = 0; frame < 90; frame++, start = Bench.OwnTime)
                {
                    host.RunFrame();
                    longest = double.Max(longest, Bench.OwnTime - start);
                }
                pilot.Expect(shown);
                bench.Print($"match: {name}, longest frame", longest, "ms", 25);
                Director.ui.Hide("ui_match");
            }
        }
        Directory.Delete(folder, recursive: true);
    }
}
