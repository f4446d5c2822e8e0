using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.LocalWorld;

/// <summary>
/// Keeps <see cref="NetTimer"/> of the servers: the time of the game's clock, and what developers have added. It never goes back.
/// While the device's clock is behind what the world has already seen, the difference is added as well, so that time keeps
/// passing at its usual pace; that correction ends when the device has caught up.
/// </summary>
sealed class WorldTime(Store store)
{
    long ahead = store.Ahead, lag = store.Lag, latest = store.LatestTime();

    static Clock Device => GameContext.Of<ServerClock>().Device;

    public static bool IsPretended => Device is PretendedClock;

    public void Update()
    {
        long own = NetTimer.ToSec(Device.UtcNow) + ahead;

        // A clock that makes up half of its lag at once has been put right, if only roughly; the old lag would throw the world
        // forward. Nobody puts a pretended clock right, but it may run far between two updates.
        bool isPutRight = latest - own <= lag / 2 && !IsPretended;
        long needed = long.Max(isPutRight ? 0 : lag, latest - own);
        if (needed != lag)
            store.Lag = needed;
        lag = needed;
        NetTimer.Inititalize(latest = own + lag);
        NetTimer.Update();
    }

    /// <summary>
    /// Moves the world's time on. A pretended clock is advanced itself, so its game follows at once; any other game learns of the
    /// skip at its next login.
    /// </summary>
    public void Skip(long seconds)
    {
        if (Device is PretendedClock pretended)
            pretended.Advance(TimeSpan.FromSeconds(seconds));
        else
            store.Ahead = ahead += seconds;
        latest += seconds;
        Update();
    }

    /// <summary>Moves the world's time on to a second, unless that has passed.</summary>
    public void SkipTo(long time) => Skip(long.Max(0, time - NetTimer.Now));
}
