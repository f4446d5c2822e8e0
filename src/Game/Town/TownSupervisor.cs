namespace Orvo.Game;

/// <summary>The player's town: its buildings, and what happens to them over time.</summary>
public sealed partial class TownSupervisor;
