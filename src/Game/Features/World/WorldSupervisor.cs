namespace Orvo.Game;

/// <summary>The world map and the stages that the player fights through.</summary>
public sealed partial class WorldSupervisor
{
    /// <summary>The difficulty that the map shows, from 0.</summary>
    public int worldMapCurLevel { get; set; }
}
