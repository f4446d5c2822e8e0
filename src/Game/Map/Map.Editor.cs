namespace Orvo.Game;

/// <summary>
/// The methods for the layout editor of the developers. They build an island at once, without overlay, decorations, paths or
/// anything to click.
/// </summary>
public sealed partial class Map
{
    public void UE_Build(StageAsset stage, uint themeID)
    {
        InitGrids(stage);
        SetTheme(themeID);
        ApplyObstacleInfoToSection();
        Dress();
    }

    /// <summary>Changes the island's theme. A theme that does not exist is ignored.</summary>
    public void UE_ChangeTheme(uint themeID)
    {
        if (DataHelper.GetTheme(themeID) is null)
            return;
        SetTheme(themeID);
        ReleaseObstacleObjects();
        Dress();
    }

    void Dress()
    {
        LoadTileSet();
        LoadDecoSet();
        CreateEnvironment(mThemeData);
        CreateMapModel(mThemeData);
        UE_RefreshObstacles();
    }

    public void UE_RefreshObstacles() => RefreshPieces(UE_CreateObstacleObj);

    public bool UE_CreateObstacleObj(MapSection? section)
    {
        section?.BuildObstacleObjOnly(obstacleTM, mObsTileSet);
        return section is not null;
    }

    public void UE_ObstacleSectionOpen(int x, int y, bool open)
    {
        if (GetMapSection(x, y) is { } section)
            SetSectionOpen(section, open);
        UE_RefreshObstacles();
    }

    /// <summary>Does nothing: an island keeps its size.</summary>
    public void UE_Resize(Point2 size)
    {
    }
}
