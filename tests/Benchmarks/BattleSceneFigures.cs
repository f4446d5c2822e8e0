/*
 * Plays a raid through the whole program and prints how long its stages take. Run leads a Pilot
 * from the town into battle, measures frames at rest, lets a Captain fight to the end, follows the
 * report to the result page, and finally enters a second raid. The order matters, since every
 * stage starts from the state the previous one left.
 */
using Orvo.App;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.Benchmarks;

/// <summary>Measures a raid of the largest town in the whole program: the way into it, and its frames with all pages.</summary>
static class BattleSceneFigures
{
    static BattleSupervisor Battle => Director.battle;

    public static void Run(Bench bench)
    {
        if (!bench.Wants("raid:"))
            return;
        using var host = new GameHost(new HostSettings { Screen = Screen.Hidden, IsPretended = true, Begin = FirstScene.Begin });
        var pilot = new Pilot(host);
        pilot.SetWorld(null, "town=Nerea", "fuel=200");
        pilot.SettleInTown();
        host.IsDrawing = Bench.IsDriverEmpty;
        // The first entry includes whatever is loaded once; the last line of this method measures
        // the same way again.
        bench.Print("raid: built behind the curtain, the first time", Enter(host), "ms", 1000);
        pilot.AwaitBattle();
        pilot.Choose("Riflemen");
        pilot.Move(new(640, 300));
        Battle.UncoverAll();
        pilot.Sleep(3);
        var (times, bytes) = (new double[600], new double[600]); // no more: the raid's own time runs
        for (int i = 0; i < times.Length; i++)
        {
            // The counter is read outside TimeFrame, so reading it adds nothing to the time.
            long before = GC.GetAllocatedBytesForCurrentThread();
            times[i] = TimeFrame(host);
            bytes[i] = GC.GetAllocatedBytesForCurrentThread() - before;
        }
        bench.Print("raid: a frame at rest, a card chosen", Bench.Median(times), "ms", 1);
        // Counts frames, not bytes: 30 allocating frames among 600 give 5 %.
        bench.Print("raid: frames at rest that allocate", bytes.Count(count => count > 0) * 100.0 / bytes.Length, "%", 5);

        var frames = Fight(host);
        bench.Print("raid: a frame with its pages", frames.Average(), "ms", 2);
        // Of 1,000 sorted frames this takes index 990, so the longest nine are left out.
        bench.Print("raid: the longest of 99 in 100 frames", frames.Order().ElementAt(frames.Count * 99 / 100), "ms", 5);
        // The last frame in the list is the one during which the battle stopped playing.
        bench.Print("raid: the frame of its end", frames[^1], "ms", 10);
        double end = host.Stage.Clock.RealTime;
        // Max also drives the frames, because ToResult runs one whenever the next value is asked
        // for.
        bench.Print("raid: the longest frame of report and outro", ToResult(host).Max(), "ms", 10);
        while (!Director.ui.GetUI("ui_battleResultInfo")!.GetUIComponent<UIBase>("_control")!.isShow)
            host.RunFrame();
        bench.Print("raid: from its end to the buttons", host.Stage.Clock.RealTime - end, "s", 6.5);

        pilot.AwaitResult();
        pilot.ClickElement("_btnPre");
        pilot.SettleInTown();
        bench.Print("raid: built behind the curtain", Enter(host), "ms", 1000);
    }

    /// <summary>
    /// Starts the raid and leaves it to TownFigures to run the host into the battle scene and time
    /// it.
    /// </summary>
    static double Enter(GameHost host)
    {
        Sortie.Raid();
        return TownFigures.Enter(host, OrvoC.Scenes.Battle);
    }

    /// <summary>This thread's time for each frame, without what the captain thinks between them.</summary>
    static List<double> Fight(GameHost host)
    {
        var (captain, frames) = (new Captain(Battle), new List<double>());
        while (Battle.isPlaying)
        {
            // The captain acts before the clock is read in TimeFrame.
            captain.Act();
            Director.ResetKickOut();
            frames.Add(TimeFrame(host));
        }
        return frames;
    }

    /// <summary>
    /// Lazy: no frame runs until the result is enumerated, and enumerating it again would run
    /// further frames.
    /// </summary>
    static IEnumerable<double> ToResult(GameHost host)
    {
        while (!Director.ui.IsShow("ui_battleResultInfo"))
            yield return TimeFrame(host);
    }

    static double TimeFrame(GameHost host)
    {
        double start = Bench.OwnTime;
        host.RunFrame();
        return Bench.OwnTime - start;
    }
}
