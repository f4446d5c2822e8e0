using Orvo.LocalWorld;
using Orvo.Runtime;

namespace Orvo.App;

/// <summary>The servers without a game, so that several games on this machine can share one world.</summary>
static class Serving
{
    /// <summary>Frames only move the clock here.</summary>
    static readonly TimeSpan frame = TimeSpan.FromSeconds(0.1);

    public static int Run(string dataFolder, bool takesTypedIds, CancellationToken end)
    {
        using var stage = new Stage(new SystemClock());
        GameHost.Claim(stage, dataFolder);
        using var world = LocalWorldHost.In(dataFolder, stage);
        world.ServesOthers = true;
        world.TakesTypedIds = () => takesTypedIds;
        Console.WriteLine(world.Endpoint);
        while (!end.WaitHandle.WaitOne(frame))
            stage.RunFrame();
        return 0;
    }
}
