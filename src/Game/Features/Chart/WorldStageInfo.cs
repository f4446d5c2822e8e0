namespace Orvo.Game;

/// <summary>How the player did on a stage of the world map.</summary>
public sealed class WorldStageInfo()
{
    public WorldStageInfo(WorldMapStage stage) : this() => (dataID, bestStar, checkedStar) = (stage.vidx, stage.star, stage.star);

    public uint dataID { get; set; }

    /// <summary>0 is open, but not won.</summary>
    public int bestStar { get; set; }

    /// <summary>The stars that the world map has already shown.</summary>
    public int checkedStar { get; set; }
}
