namespace Orvo.Game;

/// <summary>The timed events that the player takes part in.</summary>
public sealed partial class UserEventSupervisor
{
    /// <summary>Forgets the buffs and missions of the login before.</summary>
    public void Initialize(MyPlayer my) => ResetBuffs();
}
