/*
 * Measures the client's share of the work for server requests: collecting the endpoints, writing
 * and reading a large login answer, and one building request answered by a scripted server.
 * RoundTrip subtracts idle frames from the frames of a request, and Timed takes each sample in the
 * thread's own time.
 */
using Orvo.Game;
using Orvo.Game.Net.Struct;
using Orvo.Runtime;

namespace Orvo.Benchmarks;

/// <summary>Measures what requests to the game server cost the client's frames.</summary>
static class WireFigures
{
    static readonly Money cost = new(gold: 1200, wood: 800);

    public static void Run(Bench bench)
    {
        if (!bench.Wants("wire"))
            return;
        // Endpoint.All must not be touched before this, or the figure would miss the work of its
        // first use.
        double start = Bench.OwnTime;
        _ = Endpoint.All;
        bench.Print("wire: looking into its classes, once", Bench.OwnTime - start, "ms", 100);

        var town = new Packet.Account.AnsUserInfo
        {
            result = RESULT_CODE.SUCCESS, now = 1,
            buildings = [.. Enumerable.Range(1, 200).Select(id => new Building { bid = id, bidx = 100, lv = 9 })],
        };
        byte[] body = town.ToBody();
        bench.Time("wire: a login with 200 buildings, written", 0.5, 200, () => town.ToBody());
        bench.Time("wire: the same, read", 1, 200,
            () => PacketAnsWeb.Read<Packet.Account.AnsUserInfo>(JsonHelper.Deserialize(body)));
        bench.Print("wire: a building request there and back", RoundTrip(), "ms", 0.05);
    }

    /// <summary>Measures the frames in which a request is under way, less as many frames without one.</summary>
    static double RoundTrip()
    {
        using var context = new GameContext();
        using var stage = new Stage(new SystemClock());
        Kernel.Initialize();
        using var server = new ScriptedServer();
        var answer = new Packet.Building.AnsBuild
        {
            result = RESULT_CODE.SUCCESS, now = 1, building = new() { bid = 1, bidx = 100 }, bill = cost, money = cost,
        };
        // The scripted server gives this one prepared answer to each request, so building it costs
        // the samples nothing.
        server.Otherwise = new(System.Text.Encoding.UTF8.GetString(answer.ToBody()));
        // The operands run from left to right, so Spent has set the number of frames before Idle
        // uses it. An odd count of samples makes the median a measured value.
        return Bench.Median([.. Enumerable.Range(0, 1001).Select(_ => Spent(out int frames) - Idle(frames))]);

        double Spent(out int frames)
        {
            bool isAnswered = false;
            double spent = Timed(() => Packet.Building.ReqBuild.Send(1, 100, new(3, 4), cost, _ => isAnswered = true));
            // Frames run until the callback has set the flag. If that takes three, the sum holds
            // four timings: the sending and three frames.
            for (frames = 0; !isAnswered; frames++)
                spent += Timed(stage.RunFrame);
            return spent;
        }

        // The empty action stands against the sending, so both sides carry the same number of
        // timings and their overhead cancels out.
        double Idle(int frames) => Timed(() => { }) + Enumerable.Range(0, frames).Sum(_ => Timed(stage.RunFrame));
    }

    static double Timed(Action work)
    {
        // The connection gets its time between two frames. Asleep, this thread would lose its core's caches to other programs.
        for (double end = Bench.ElapsedTime + 0.3; Bench.ElapsedTime < end;)
            Thread.SpinWait(10);
        // The clock starts after the spinning, so those 0.3 ms are in no sample.
        double start = Bench.OwnTime;
        work();
        return Bench.OwnTime - start;
    }
}
