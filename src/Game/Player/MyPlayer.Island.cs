namespace Orvo.Game;

// The island: its saved layouts, the cleared obstacles, and the marks that attackers have left.
public sealed partial class MyPlayer
{
    public record struct PointOfImpact(OrvoC.PointOfImpactType type, Point2 sectPt, int value);

    List<PointOfImpact> mPointOfImpacts = [];

    public event Action? onChangeObstacle;

    /// <summary>The layout in use, counted from 1.</summary>
    public int saveCurrMapSlot { get; private set; }

    /// <summary>The layout for guild wars, counted from 1; -1 until one is chosen.</summary>
    public int saveGuildMapSlot { get; private set; }

    public int saveCurrMapSlotIndex => saveCurrMapSlot - 1;
    public int saveGuildMapSlotIndex => saveGuildMapSlot - 1;
    public bool notSetGuildMapYet => saveGuildMapSlot == -1;

    public void SetSaveCurrMapSlot(int slot) => saveCurrMapSlot = slot;

    public void SetSaveGuildMapSlot(int slot) => saveGuildMapSlot = slot;

    public void SetSaveMapSlotInfos(MapInfo[] mapInfos) => Director.town.InitSlotMapEditInfo(mapInfos);

    public void ObstacleOpen(uint id)
    {
        if (openObstacleIDs.Add(id))
            onChangeObstacle?.Invoke();
    }

    public void ObstacleClose(uint id)
    {
        if (openObstacleIDs.Remove(id))
            onChangeObstacle?.Invoke();
    }

    public bool IsOpenObstacle(uint id) => openObstacleIDs.Contains(id);

    public int GetTotRemovableObstacleCount() => GetLevelData().removeObstacleCount;

    /// <summary>
    /// The number of obstacles that the player may still remove. It is negative if more are removed than the level allows.
    /// </summary>
    public int GetRemovableObstacleCount() => GetTotRemovableObstacleCount() - openObstacleIDs.Count;

    /// <summary>Adds impact marks from a list in which each has four numbers: its kind, x, y and strength.</summary>
    public void ImportPointOfImpact(ReadOnlySpan<int> values)
    {
        for (; values is [int type, int x, int y, int value, ..]; values = values[4..])
            mPointOfImpacts.Add(new((OrvoC.PointOfImpactType)type, new Point2(x, y), value));
    }

    /// <summary>Returns the impact marks that have not been shown yet, and clears them.</summary>
    public List<PointOfImpact> PopPointOfImpact()
    {
        var marks = mPointOfImpacts;
        mPointOfImpacts = [];
        return marks;
    }
}
