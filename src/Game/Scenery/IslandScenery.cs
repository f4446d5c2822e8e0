using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The ground of an island, for the title and for every <see cref="Map"/>: sea, beach and cliffs, and on the open sections grass,
/// yards, paths, shade and light. Its object stands on the lower corner of the grid. At the end of a frame with changes, only the
/// sections that look different are painted again.
/// </summary>
[OnlyShows]
public sealed class IslandScenery(IslandShape shape, ObstacleTileSet theme) : Component
{
    /// <summary>How far beyond the grid grass grows, and how far shade and light reach beyond their source.</summary>
    const int Margin = 3;
    const float Reach = 1.5f;

    /// <summary>One brush stroke on the land: between two points, or around one.</summary>
    readonly record struct Stroke(Brush Brush, Vector2 From, Vector2 To, float Half);

    enum Brush { Path, Yard, Shade, Cliff, Window, Lamp, Plant }

    readonly OrderedDictionary<object, IslandFoot> feet = [];
    readonly Dictionary<IslandFoot, List<Vector2>> ways = [];
    readonly List<Stroke> fixtures = [];
    readonly MeshRenderer?[,] grass = new MeshRenderer?[IslandGrid.Size + 2 * Margin, IslandGrid.Size + 2 * Margin];
    HashSet<Stroke> painted = [];
    List<IslandFoot> seen = [];
    bool hasMoved = true, mayShowMore;

    public LandMap Land { get; } = shape.BareLand.Copy();
    public IslandGrid Grid { get; } = new();
    public IslandPaths Paths => field ??= new IslandPaths(Grid);

    /// <summary>
    /// Tells whether the fog has been lifted from a tile, because the ground must not reveal buildings within the fog. Null if
    /// there is no fog.
    /// </summary>
    public Func<Point2, bool>? IsSeen { get; set; }

    /// <summary>The number of sections that were painted the last time.</summary>
    public int Repainted { get; private set; }

    protected override void OnWake() => Object.Add(new Landscape { Map = Land });

    /// <summary>Creates the high ground around the grid, in the colours that the land has now.</summary>
    public void MakeCollar()
    {
        new SceneObject("collar", Object)
            .Add(new MeshRenderer { Mesh = shape.Collar.MakeMesh(Stage.Parts.Get<ScenePicture>().Ground) });
        shape.Collar.Plant(tree => Put(tree));
    }

    public void MakeCoast()
    {
        foreach (var plant in IslandWoods.Coast(shape))
        {
            Put(plant);
            fixtures.Add(new Stroke(Brush.Plant, plant.Place, plant.Place, 0.2f));
        }
        hasMoved = true;
    }

    public void AddLamp(Vector2 place)
    {
        fixtures.AddRange(new Stroke(Brush.Lamp, place, place, 0), new Stroke(Brush.Plant, place, place, 0.2f));
        hasMoved = true;
    }

    public void SetOpen(Point2 section, bool isOpen) => hasMoved |= Grid.SetOpen(section, isOpen);

    /// <summary>Adds a building's footprint to the ground, or moves it.</summary>
    public void AddFoot(object building, IslandFoot foot) => (feet[building], hasMoved) = (foot, true);

    public void RemoveFoot(object building) => hasMoved |= feet.Remove(building);

    public void RemoveAllFeet()
    {
        feet.Clear();
        hasMoved = true;
    }

    /// <summary>Has the ground below uncovered buildings painted. Call it when the fog has changed.</summary>
    public void LookAgain() => mayShowMore = true;

    protected override void OnLateFrame() => Settle();

    /// <summary>Brings the ground up to date now, instead of at the end of the frame.</summary>
    public void Settle()
    {
        if (!hasMoved && !(mayShowMore && CountSeen() != seen.Count))
        {
            mayShowMore = false;
            return;
        }
        if (hasMoved)
            FindWays();
        hasMoved = mayShowMore = false;
        seen = [.. feet.Values.Where(Shows)];
        Repaint([.. Strokes()]);
    }

    int CountSeen()
    {
        int count = 0;
        foreach (var (_, foot) in feet)
            count += Shows(foot) ? 1 : 0;
        return count;
    }

    /// <summary>Whether a building is out of the fog. One tile decides, since all its tiles are uncovered together.</summary>
    bool Shows(IslandFoot foot) => IsSeen?.Invoke(foot.Corner) ?? true;

    /// <summary>
    /// Lays the paths, from the largest building outwards, whatever the order in which the buildings were added. So a town always
    /// has the same paths.
    /// </summary>
    void FindWays()
    {
        Grid.Take(feet.Values);
        Paths.Clear();
        ways.Clear();
        var housed = feet.Values.Where(foot => foot.Door is not null).OrderBy(foot => (-foot.Size, foot.Corner.x, foot.Corner.y))
            .ToList();
        foreach (var foot in housed.OrderBy(foot => (foot.Middle - housed[0].Middle).LengthSquared()))
            ways[foot] = Paths.Join(foot.Middle + foot.Door!.Value);
    }

    IEnumerable<Stroke> Strokes()
    {
        foreach (var fixture in fixtures)
            yield return fixture;
        foreach (var section in Square(new Point2(-1, -1), IslandGrid.Sections + 2).Where(section => !Grid.IsOpen(section)))
        {
            var middle = IslandGrid.MiddleOf(section) * IslandGrid.Section;
            if (Square(section - new Point2(1, 1), 3).Any(Grid.IsOpen)) // deeper in the woods nobody sees the land
                yield return new Stroke(Brush.Cliff, middle, middle, 2.2f);
        }
        foreach (var foot in seen)
        {
            yield return new Stroke(Brush.Shade, foot.Middle, foot.Middle, foot.Size / 2f - 0.5f);
            if (foot.Size > 2)
            {
                yield return new Stroke(Brush.Yard, foot.Middle, foot.Middle, foot.Size / 2f - 0.42f);
                yield return new Stroke(Brush.Window, foot.Middle, foot.Middle, foot.Size / 2f - 0.8f);
            }
            var way = ways.GetValueOrDefault(foot);
            for (int i = 1; i < way?.Count; i++)
                yield return new Stroke(Brush.Path, way[i - 1], way[i], 0.42f);
        }
    }

    void Repaint(HashSet<Stroke> wanted)
    {
        bool isFirst = painted.Count == 0;
        painted.SymmetricExceptWith(wanted);
        var changed = painted.SelectMany(SectionsOf).ToHashSet();
        var strokes = wanted.SelectMany(
            stroke => SectionsOf(stroke).Where(changed.Contains), (stroke, section) => (stroke, section))
            .ToLookup(one => one.section, one => one.stroke);
        foreach (var section in changed)
        {
            Land.Renew(new Rect(
                section.x * IslandGrid.Section, section.y * IslandGrid.Section, IslandGrid.Section, IslandGrid.Section));
            foreach (var stroke in strokes[section])
                Paint(stroke);
        }
        (painted, Repainted) = (wanted, changed.Count);
        foreach (var tile in isFirst
            ? Square(new Point2(-Margin, -Margin), grass.GetLength(0))
            : changed.SelectMany(section => Square(section * IslandGrid.Section, IslandGrid.Section)))
            Sow(tile);
    }

    static IEnumerable<Point2> SectionsOf(Stroke stroke)
    {
        var around = new Vector2(stroke.Half + stroke.Brush switch { Brush.Lamp => 1.9f, Brush.Window => Reach, _ => 1 });
        var low = IslandGrid.TileAt((Vector2.Min(stroke.From, stroke.To) - around) / IslandGrid.Section);
        var high = IslandGrid.TileAt((Vector2.Max(stroke.From, stroke.To) + around) / IslandGrid.Section);
        for (int x = low.x; x <= high.x; x++)
        {
            for (int y = low.y; y <= high.y; y++)
                yield return new Point2(x, y);
        }
    }

    void Paint(Stroke stroke)
    {
        var (brush, at, to, half) = stroke;
        switch (brush)
        {
            case Brush.Path: Land.PaintPath(at, to, half); break;
            case Brush.Yard: Land.PaintYard(at, half); break;
            case Brush.Shade: Land.ShadeSquare(at, half, 0.8f); break;
            case Brush.Cliff: Land.ShadeSquare(at, half, 0.75f); break;
            case Brush.Window: Land.PaintLight(at, half, Reach, 0.45f); break;
            case Brush.Lamp: Land.PaintLight(at, half, 1.9f, 1); break;
            case Brush.Plant: Land.ShadeDisc(at, half, 0.5f); break;
        }
    }

    /// <summary>
    /// Lets grass grow on a tile where the ground is neither worn nor in the dark, and on high ground away from the edge.
    /// </summary>
    void Sow(Point2 tile)
    {
        if ((uint)(tile.x + Margin) >= grass.GetLength(0) || (uint)(tile.y + Margin) >= grass.GetLength(1))
            return;
        ref var renderer = ref grass[tile.x + Margin, tile.y + Margin];
        bool isHigh = !Grid.IsGround(tile);
        if (IslandWoods.Meadow(tile, isHigh) is { } tuft && (isHigh
            ? !Grid.IsAtCliff(tile) && (IslandGrid.Contains(tile) || shape.CliffAt(tuft.Place) > 0.2f)
            : Land.PathAt(tuft.Place) < 0.4f && Land.ShadeAt(tuft.Place) < 0.5f))
            renderer = Put(tuft, renderer);
        else
            renderer?.Mesh = null;
    }

    MeshRenderer Put(Sapling plant, MeshRenderer? renderer = null)
    {
        renderer ??= new SceneObject("plant", Object).Add<MeshRenderer>();
        plant.Show(renderer, theme, plant.Position);
        return renderer;
    }

    /// <summary>The points of a square, column by column.</summary>
    public static IEnumerable<Point2> Square(Point2 corner, int size)
    {
        for (int i = 0; i < size * size; i++)
            yield return corner + new Point2(i / size, i % size);
    }
}
