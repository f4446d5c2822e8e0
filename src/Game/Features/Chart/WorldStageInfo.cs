namespace Orvo.Game;

/// <summary>The player's record for a stage of the sea chart.</summary>
public sealed class WorldStageInfo()
{
    public WorldStageInfo(WorldMapStage stage) : this() => (dataID, bestStar, checkedStar) = (stage.vidx, stage.star, stage.star);

    public uint dataID { get; set; }

    /// <summary>The most stars that the player has won; 0 if the stage is open but not won.</summary>
    public int bestStar { get; set; }

    /// <summary>The stars that the chart has already shown.</summary>
    public int checkedStar { get; set; }
}
