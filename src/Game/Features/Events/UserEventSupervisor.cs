namespace Orvo.Game;

/// <summary>The timed events that the player takes part in.</summary>
public sealed partial class UserEventSupervisor;
