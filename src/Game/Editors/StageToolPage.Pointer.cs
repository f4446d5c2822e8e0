/*
 * Turns strokes, taps and keys on the island into operations of the StageTool, depending on its
 * edit mode. Point keeps the tool's cursor on the tile below the pointer, and the other handlers
 * act at that cursor or on an object hit by the ray. Grab decides what a stroke does, Drag carries
 * it on and Drop ends it. While sections are painted, Grab keeps the direction in isClosing, and
 * CanPaint reads it for the rest of the stroke.
 */
using System.Numerics;
using Orvo.Runtime;
using static Orvo.Game.OrvoE.StageTool;

namespace Orvo.Game.OrvoE;

/// <summary>The actions of pointer and keys on the island, in each mode.</summary>
public sealed partial class StageToolPage
{
    readonly List<RayHit> hits = [];

    /// <summary>
    /// Whether the current stroke of the pointer closes sections, and does not open them. Its first section determines that.
    /// </summary>
    bool isClosing;

    bool IsOnIsland => Island!.InBuildTileArea(tool.cursor);
    Point2 CursorSection => Island!.BuildPoint_To_SectionPoint(tool.cursor);

    protected override string Status
    {
        get
        {
            var (tile, section) = (tool.cursor, CursorSection);
            int misfits = tool.buildings.Count(static building => !building.stable);
            string place = IsOnIsland ? $"Tile {tile.x}, {tile.y}    Section {section.x}, {section.y}" : "Off the island";
            string help = tool.editMode switch
            {
                Mode.Section when tool.paintSelectedSection => "tap or drag to open and close sections, middle-drag to move",
                Mode.Section => "tap to choose a section, drag to move",
                Mode.Building => "drag a building, Delete removes it",
                Mode.Deco => "tap to plant, Delete removes; battles show scenery only deep in the woods",
                _ => "drag to move",
            };
            return $"{place}    {(misfits > 0 ? $"No room for {misfits} of the buildings    " : "")}"
                + $"{help}, right-drag to turn, wheel to zoom";
        }
    }

    public override void Point(Vector3 ground)
    {
        // UpdateGizmoPos returns false while the pointer stays on one tile, so Pointed runs only
        // when the cursor reaches another.
        if (tool.UpdateGizmoPos(ground))
            Pointed();
    }

    public override bool Grab(Ray ray)
    {
        Changed();
        switch (tool.editMode)
        {
            case Mode.Section when tool.paintSelectedSection && IsOnIsland:
                // If the first tile is open, the stroke closes sections, otherwise it opens them.
                // After this choice CanPaint can fail here only because of a building, which is
                // why the alarm names that reason.
                isClosing = !Island!.IsObstacleArea(tool.cursor.x, tool.cursor.y);
                if (CanPaint())
                    tool.SelectSectionAnyway();
                else
                    Director.ui.Alarm("A building stands in this section.");
                return true;
            case Mode.Building when Pick(ray, FindBuildingComponent) is { } building:
                tool.SelectBuilding(building);
                return true;
            case Mode.Deco when Pick(ray, FindDecoComponent) is { } deco:
                tool.SelectDeco(deco);
                return true;
            default:
                return false;
        }
    }

    public override void Drag()
    {
        if (tool.editMode == Mode.Building)
        {
            tool.DraggingBuilding();
        }
        else if (tool.editMode == Mode.Section && CanPaint())
        {
            // Painting toggles a section, so the CanPaint test above is what keeps a stroke from
            // flipping the same section back and forth while the pointer stays in it.
            tool.SelectSectionAnyway();
            Changed();
        }
        else if (tool.editMode == Mode.Deco && IsOnIsland)
        {
            tool.DraggingDeco();
            tool.SetDirty();
        }
    }

    public override void Drop()
    {
        if (tool.editMode == Mode.Building)
            tool.DragEndBuilding();
        else if (tool.editMode == Mode.Deco)
            tool.DragEndDeco();
        Changed();
    }

    public override void Tap()
    {
        (tool.selectedBuilding, tool.selectedDeco) = (null, null);
        if (tool.editMode == Mode.Section && IsOnIsland)
        {
            // SelectSection ignores the section that is already selected, so one that Grab has
            // just painted is not toggled again.
            tool.SelectSection();
        }
        else if (tool.editMode == Mode.Deco && IsOnIsland)
        {
            tool.PaintDeco();
            tool.SetDirty();
        }
        Changed();
    }

    /// <summary>Deselects the selected object, or closes the editor if there is none.</summary>
    public override void OnBack()
    {
        // Setting the current mode again is enough to deselect, because SetMode clears both
        // selections.
        if (tool.selectedBuilding is null && tool.selectedDeco is null)
            base.OnBack();
        else
            Editing(() => SetMode(tool.editMode))();
    }

    protected override void OnEachFrame()
    {
        bool isAsking = Director.ui.hasPopup || Director.ui.IsShow("ui_gamePopup");
        if (interactable && !isAsking && Stage.Parts.Get<Input>().WentDown(Key.Delete))
            Editing(Remove)();
    }

    /// <summary>Removes the selected object, or else the decoration below the pointer.</summary>
    void Remove()
    {
        tool.RemoveBuilding(tool.selectedBuilding);
        if (tool.editMode != Mode.Deco)
            return;
        if (tool.selectedDeco is { } deco)
            tool.RemoveDeco(deco);
        else
            tool.RemoveDeco();
        tool.SetDirty();
    }

    /// <summary>
    /// Whether the stroke changes the section below the cursor. It ignores sections that are already in the wanted state, and
    /// grows no woods over buildings.
    /// </summary>
    bool CanPaint() => IsOnIsland && isClosing != Island!.IsObstacleArea(tool.cursor.x, tool.cursor.y)
        && !(isClosing && IsBuiltOn(CursorSection));

    /// <summary>
    /// Multiplying by TILE_EDGE turns the section's coordinates into those of its first tile. One
    /// occupied tile in the square is enough.
    /// </summary>
    bool IsBuiltOn(Point2 section) => IslandScenery.Square(section * MapSection.TILE_EDGE, MapSection.TILE_EDGE)
        .Any(tile => Island!.GetBuildTileOccupied(tile.x, tile.y));

    /// <summary>The nearest object of a kind on a ray.</summary>
    T? Pick<T>(Ray ray, Func<SceneObject, T?> find) where T : Component
    {
        Stage.Colliders.Cast(ray, hits);
        // OfType drops the hits for which find returns null, so other things in front do not block
        // the pick: with hits at 3 (no match) and 5 (a building), the building at 5 is returned.
        // The result is null if no hit matches.
        return hits.OrderBy(static hit => hit.Distance).Select(hit => find(hit.Collider.Object)).OfType<T>().FirstOrDefault();
    }
}
