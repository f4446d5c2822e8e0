namespace Orvo.Game;

/// <summary>Asks whether the service runs, and tells the player when it does not.</summary>
public sealed partial class ServiceSupervisor
{
    public void CheckServer(Action? completed) { }
}
