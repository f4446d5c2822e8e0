/*
 * Reopens the chat's channel in a running town and prints what a flood of lines adds to a frame,
 * with the chat window closed and then open. The steps depend on each other: the channel must be
 * open before lines are fed in, the first flood has to come before the window's first opening, and
 * the later figures need the window to stay open.
 */
using Orvo.App;
using Orvo.Game;

namespace Orvo.Benchmarks;

/// <summary>Measures the chat in a running town: opening its channel and its window, a flood of lines, and silence.</summary>
static class ChatFigures
{
    public static void Run(Bench bench)
    {
        if (bench.Wants("chat"))
            TownPageFigures.InTown(host => Measure(bench, host));
    }

    static void Measure(Bench bench, GameHost host)
    {
        var net = Director.clientNet;
        net.Disconnect();
        double start = Bench.OwnTime;
        net.KeepOpen();
        bench.Print("chat: opening the channel, on the game's thread", Bench.OwnTime - start, "ms", 1);
        while (!net.isOpen)
            host.RunFrame();

        int said = 0;
        // The count goes on through all calls, so each line has its own number while the speaker's
        // number repeats after seven.
        void Say(int lines)
        {
            for (int i = 0; i < lines; i++, said++)
                net.OnEvent("message", [$"{said % 7}", "Saffron Gale", $"Line {said}: watch the lighthouse!", $"{NetTimer.Now}"]);
        }
        double FrameTime(int linesInASecond) => Bench.Median([.. Enumerable.Range(0, 5).Select(_ =>
        {
            double begun = Bench.OwnTime;
            for (int frame = 0; frame < 60; frame++)
            {
                // The difference of two totals, both rounded down, spreads the lines without
                // losing any: 200 a second gives 3, 3 and 4 in the first three frames and 200
                // after sixty.
                Say(linesInASecond * (frame + 1) / 60 - linesInASecond * frame / 60);
                host.RunFrame();
            }
            return (Bench.OwnTime - begun) / 60;
        })]);

        // Silent frames are subtracted, so that only the cost of the lines remains.
        bench.Print("chat: 200 lines a second add to a frame, window closed", FrameTime(200) - FrameTime(0), "ms", 1);
        double opening = TownPageFigures.LongestFrame(host, () => Director.ui.Show("ui_chatting"));
        bench.Print("chat: first opening of the window with 100 boxes", opening, "ms", 25);
        bench.Print("chat: 200 lines a second add to a frame, window open", FrameTime(200) - FrameTime(0), "ms", 1);
        bench.Print("chat: a frame in which nobody speaks, allocated", TownPageFigures.AllocatedAtRest(host), "bytes", 0);
    }
}
