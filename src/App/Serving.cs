using Orvo.LocalWorld;
using Orvo.Runtime;

namespace Orvo.App;

/// <summary>Runs the servers without a game, so that several games on this machine can share one world.</summary>
static class Serving
{
    /// <summary>The time between two frames, which only move the clock here.</summary>
    static readonly TimeSpan frame = TimeSpan.FromSeconds(0.1);

    public static int Run(string dataFolder, bool takesTypedIds, CancellationToken end)
    {
        using var stage = new Stage(new SystemClock());
        GameHost.Claim(stage, dataFolder);
        string portFile = Path.Combine(dataFolder, "port.txt");
        using var world = LocalWorldHost.In(dataFolder, stage, ReadPort(portFile));
        KeepPort(portFile, world.Port, stage.Log);
        world.ServesOthers = true;
        world.TakesTypedIds = () => takesTypedIds;
        Console.WriteLine(world.Endpoint);
        while (!end.WaitHandle.WaitOne(frame))
            stage.RunFrame();
        return 0;
    }

    /// <summary>
    /// The port of the last run; 0 for none. A world that was restarted answers there again, because the games that were playing
    /// know no other address.
    /// </summary>
    static int ReadPort(string file) =>
        File.Exists(file) && ushort.TryParse(File.ReadAllText(file), out ushort port) ? port : 0;

    static void KeepPort(string file, int port, Log log)
    {
        try
        {
            if (ReadPort(file) != port)
                Disk.Replace(file, System.Text.Encoding.ASCII.GetBytes($"{port}"));
        }
        catch (IOException fault)
        {
            log.Line($"The port cannot be kept for the next start: {fault.Message}");
        }
    }
}
