namespace Orvo.Game;

/// <summary>Leads the player to where something is to be done.</summary>
public sealed partial class UXNaviSupervisor
{
    /// <summary>Drops all that it was asked to show.</summary>
    public void Reset() { }

    public void Update() { }

    /// <summary>Goes on with a way that has led to another scene.</summary>
    public void BeginSceneProcess() { }
}
