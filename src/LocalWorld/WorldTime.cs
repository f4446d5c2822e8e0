using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.LocalWorld;

/// <summary>
/// Keeps <see cref="NetTimer"/> of the servers: the time of the game's clock, and what developers have added. It never goes back,
/// also not with a clock that was set back or a pretended one that begins anew.
/// </summary>
sealed class WorldTime(Store store)
{
    long ahead = store.Ahead, latest = store.LatestTime();

    static Clock Device => GameContext.Of<ServerClock>().Device;

    public static bool IsPretended => Device is PretendedClock;

    public void Update()
    {
        long device = NetTimer.ToSec(Device.UtcNow);
        ahead = long.Max(ahead, latest - device);
        NetTimer.Inititalize(latest = device + ahead);
        NetTimer.Update();
    }

    /// <summary>A pretended clock takes its game along. Any other game learns of it with its next login.</summary>
    public void Skip(long seconds)
    {
        if (Device is PretendedClock pretended)
            pretended.Advance(TimeSpan.FromSeconds(seconds));
        else
            store.Ahead = ahead += seconds;
        Update();
    }
}
