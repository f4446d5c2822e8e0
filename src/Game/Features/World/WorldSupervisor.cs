namespace Orvo.Game;

/// <summary>The world map and the stages that the player fights through.</summary>
public sealed partial class WorldSupervisor;
