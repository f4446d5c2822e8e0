using Orvo.App;
using Orvo.Game;

namespace Orvo.Benchmarks;

/// <summary>
/// Measures the way from the title's last question until the largest town runs: a new account, its login, the packages, the
/// island. Each time is the first of a process. Much of it is the work of other threads, so the elapsed time counts; measure on
/// idle cores only.
/// </summary>
static class TownEntryFigures
{
    /// <summary>The argument for a process that is to enter the town and measure it.</summary>
    public const string Enter = "--enter";

    /// <summary>Milliseconds that the curtain takes to close and to open, however fast all else is.</summary>
    const double Curtain = 2000;

    const double Patience = 60_000;

    public static void Run(Bench bench)
    {
        const string name = "town: from the last question, less the curtain";
        if (bench.Wants(name))
            bench.Print(name, Bench.Median([.. Enumerable.Range(0, 5).Select(_ => Bench.InNewProcess(Enter)[0])]), "ms", 1000);
    }

    public static void Measure()
    {
        using var host = new GameHost(new HostSettings { Language = "English", Begin = FirstScene.Begin });
        var pilot = new Pilot(host);
        host.IsDrawing = true;
        pilot.SetWorld(null, "town=Nerea");
        RunUntil(() =>
        {
            SignUpFigures.Agree(host);
            return SignUpFigures.IsAsked();
        });
        host.Run(frames: 60); // a second for each question
        pilot.ClickElement("_signGuest");
        host.Run(frames: 60);
        double start = Bench.ElapsedTime;
        pilot.Click("OK");
        RunUntil(static () => Director.FindScene(OrvoC.Scenes.Town) is TownScene { isRunning: true } && !Director.sceneChanging);
        Console.WriteLine((long)(Bench.ElapsedTime - start - Curtain));

        void RunUntil(Func<bool> isReached)
        {
            for (double since = Bench.ElapsedTime; !isReached(); host.Run(frames: 1))
            {
                if (Bench.ElapsedTime - since > Patience)
                    throw new TimeoutException(pilot.Describe());
            }
        }
    }
}
