namespace Orvo.Game;

/// <summary>Leads the player to where something is to be done.</summary>
public sealed partial class UXNaviSupervisor
{
    UXNaviInfo? mWaiting;

    /// <summary>Drops all that it was asked to show.</summary>
    public void Reset() => mWaiting = null;

    [Awaited]
    public void Update() { }

    /// <summary>Goes on with a way that has led to another scene.</summary>
    public void BeginSceneProcess()
    {
        if (mWaiting is not { } info)
            return;
        mWaiting = null;
        Go(info);
    }
}
