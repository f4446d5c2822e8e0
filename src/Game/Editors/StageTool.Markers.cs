/*
 * Draws a translucent overlay for the open map from the tool's current state, and changes none of
 * the layout. DrawMarkers picks the parts by view flags and edit mode, and passes the map to those
 * that convert tiles to positions. They all share the ShowsThrough switch on EGizmo.markers, which
 * applies to whatever is drawn after it is set, so the order of the calls decides which markers
 * scenery can hide.
 */
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game.OrvoE;

/// <summary>The markers that show the tool's state over the island. The page names what is selected.</summary>
public sealed partial class StageTool
{
    /// <summary>
    /// Selected buildings and decorations are more opaque, 0.7 against 0.3. For an unstable
    /// building that is the only difference, as both its colours are the same red. A selected
    /// section differs by hue alone.
    /// </summary>
    public static readonly Colour
        BuildTiles_BuildableColor = new(0, 1, 0, 0.3f),
        Section_Opened_Color = new(1, 1, 1, 0.3f),
        Section_Closed_Color = new(0.2f, 0, 0.7f, 0.3f),
        Section_Select_Color = new(1, 0, 1, 0.3f),
        Building_Stable_Color = new(0, 1, 0, 0.3f),
        Building_Unstab_Color = new(1, 0, 0, 0.3f),
        Building_SelStable_Color = new(1, 1, 0, 0.7f),
        Building_SelUnstab_Color = new(1, 0, 0, 0.7f),
        Deco_Normal_Color = new(0, 1, 0, 0.3f),
        Deco_Select_Color = new(1, 1, 0, 0.7f);

    /// <summary>The height of the grid and the cursor above the ground.</summary>
    public float gizmoY = 0.03f;

    /// <summary>Draws the markers with <see cref="EGizmo"/>. Buildings and woods hide only those on the ground.</summary>
    public void DrawMarkers()
    {
        if (_Map is not { } island)
            return;
        EGizmo.markers.ShowsThrough = false;
        if (viewGrids)
            DrawGrid(island);
        if (viewBuildTiles)
            DrawBuildTiles(island);
        if (editMode == Mode.Building)
            _Buildings.ForEach(DrawBuilding);
        // Set again after the loop, because DrawBuilding changes the switch for each building and
        // the last one may have left it off.
        EGizmo.markers.ShowsThrough = true;
        if (editMode == Mode.Information && useCameraPos)
            DrawCamera();
        else if (editMode == Mode.Section)
            DrawSections(island);
        else if (editMode == Mode.Deco)
            _Decos.ForEach(DrawDeco);
        DrawCursor(island);
    }

    void DrawGrid(Map island)
    {
        var faint = Colour.White.WithAlpha(0.5f);
        EGizmo.Axis3D(Vector3.Zero, 50, EGizmo.Blue);
        // The bound is inclusive because a row of n tiles has n + 1 edges: a width of 3 needs
        // lines at 0, 1, 2 and 3.
        for (int x = 0; x <= island.size.x; x++)
            EGizmo.Line(Corner(x, 0), Corner(x, island.size.y), faint);
        for (int y = 0; y <= island.size.y; y++)
            EGizmo.Line(Corner(0, y), Corner(island.size.x, y), faint);
        EGizmo.Box3D(island.BuildPoint_To_Position(0, 0, GridSpace.World), 1, EGizmo.Cyan);

        Vector3 Corner(int x, int y) => island.BuildPoint_To_Position(x, y, GridSpace.World) + new Vector3(-0.5f, gizmoY, -0.5f);
    }

    static void DrawBuildTiles(Map island)
    {
        foreach (var tile in island.buildTiles)
        {
            if (tile.isBuildable)
                EGizmo.Box3D(tile.position, new Vector3(1, 0.1f, 1), BuildTiles_BuildableColor);
        }
    }

    void DrawCamera()
    {
        EGizmo.WireCube3D(cameraPos, 1, EGizmo.Blue);
        EGizmo.Axis3D(cameraPos, 3, EGizmo.Blue);
    }

    void DrawSections(Map island)
    {
        foreach (var section in island.innerSections)
        {
            // Selection is tested first, so a selected section looks the same whether it is open
            // or closed.
            var colour = section.sectPos == selectedSectionPos ? Section_Select_Color
                : section.isClosed ? Section_Closed_Color
                : Section_Opened_Color;
            EGizmo.Box3D(section.position with { Y = 0.4f }, new Vector3(4.8f, 0.8f, 4.8f), colour);
        }
    }

    void DrawBuilding(Building building)
    {
        var colour = building == _SelectedBuilding
            ? building.stable ? Building_SelStable_Color : Building_SelUnstab_Color
            : building.stable ? Building_Stable_Color : Building_Unstab_Color;
        EGizmo.markers.ShowsThrough = !building.stable; // it may stand in the woods, or inside another one
        // Uses the object's position, not the building's center, which keeps the old place until a
        // drag ends with room.
        DrawSlab(building.Object.Position + Vector3.UnitY * 0.2f, building.data.gridSize, colour);
    }

    void DrawDeco(Deco deco) =>
        DrawSlab(deco.Object.Position + Vector3.UnitY * 0.8f, 1, deco == _SelectedDeco ? Deco_Select_Color : Deco_Normal_Color);

    static void DrawSlab(Vector3 position, int tiles, Colour colour)
    {
        var size = new Vector3(tiles, 0.4f, tiles);
        EGizmo.Box3D(position, size, colour);
        EGizmo.WireCube3D(position, size, EGizmo.Green);
    }

    void DrawCursor(Map island)
    {
        EGizmo.Axis3D(_GizmoPos, 2, EGizmo.Yellow);
        int tiles = editMode == Mode.Section ? MapSection.TILE_EDGE : 1;
        // The halves are whole numbers: an edge of 1 gives offset 0, the cursor's own tile, while
        // an edge of 3 would start 1 tile before it.
        foreach (var tile in IslandScenery.Square(_GizmoPt - new Point2(tiles, tiles) / 2, tiles))
            EGizmo.Box2D(island.BuildPoint_To_Position(tile, GridSpace.World) with { Y = gizmoY }, 1, EGizmo.Yellow);
    }
}
