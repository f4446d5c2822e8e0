using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Gives the looks of a template by its name and level.</summary>
public delegate ModelTree ModelSource(string template, int level);

/// <summary>
/// Makes the scene of an island: sea, beach, cliffs, woods and high ground for whichever sections are open; and, for the
/// title's town, buildings with their yards and paths, lamps and people.
/// </summary>
public sealed class IslandScenery
{
    const float PersonSize = 1.15f, LampSize = 1.1f;

    /// <summary>How many buildings or quarters of woods a frame can take while it shows something else.</summary>
    const int PerFrame = 4;

    readonly ModelSource models;
    readonly IslandPlan plan;
    readonly IslandShape shape;
    readonly IslandPaths paths;
    readonly List<(Vector2 Middle, float Size)> feet = [];

    /// <summary>Makes all of it now.</summary>
    public IslandScenery(IslandPlan plan, ModelSource models, SceneObject? parent = null)
        : this(plan, models, parent, new IslandShape(plan))
    {
        Map = MakeMap(shape);
        RunThrough(Make());

        static void RunThrough(IEnumerator steps)
        {
            while (steps.MoveNext())
            {
                if (steps.Current is IEnumerator inner)
                    RunThrough(inner);
            }
        }
    }

    IslandScenery(IslandPlan plan, ModelSource models, SceneObject? parent, IslandShape shape)
    {
        this.plan = plan;
        this.models = models;
        this.shape = shape;
        Root = new SceneObject("Island", parent);
        paths = new IslandPaths(Grid);
    }

    /// <summary>Makes it piece by piece, so that the frames meanwhile stay short.</summary>
    public static IEnumerator MakeSlowly(IslandPlan plan, ModelSource models, SceneObject? parent = null)
    {
        var island = new IslandScenery(plan, models, parent, new IslandShape(plan));
        var map = Stage.Current.Parts.Get<OutsideWork>().Run(() => MakeMap(island.shape));
        yield return map;
        island.Map = map.Result;
        yield return island.Make();
    }

    static LandMap MakeMap(IslandShape shape) => new(new Vector2(IslandShape.Middle), shape.ShoreAt);

    IEnumerator Make()
    {
        OpenSections();
        yield return Build();
        yield return AddNature();
        AddPeople();
        yield return null;
        AddThings();
        PaintGround();
        Root.Add(new Landscape { Map = Map });
    }

    public SceneObject Root { get; }
    public IslandGrid Grid { get; } = new();
    public LandMap Map { get; private set; } = null!;

    void OpenSections()
    {
        string[] rows = plan.Sections.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
        for (int row = 0; row < int.Min(rows.Length, IslandGrid.Sections); row++)
        {
            for (int x = 0; x < int.Min(rows[row].Length, IslandGrid.Sections); x++)
            {
                if (rows[row][x] == '.')
                    Grid.Open(x, IslandGrid.Sections - 1 - row);
            }
        }
    }

    /// <summary>Puts up the town: near the first building first, so that the paths grow from there.</summary>
    IEnumerator Build()
    {
        var doors = new List<(Vector2 Middle, Vector2 Door)>();
        foreach (var building in plan.Buildings)
        {
            var tree = models(building.Template, building.Level);
            var (x, z) = building.Tile;
            if (!Grid.TryTake(x, z, (int)tree.Grid))
            {
                Root.Stage.Log.Line($"{plan.Name}: there is no room for {building.Template} at {x} {z}");
                continue;
            }
            var middle = new Vector2(x, z) + new Vector2(tree.Grid / 2);
            var made = Put(tree, new Vector3(middle.X, 0, middle.Y), 0, 1, 0);
            if (made.Find("smoke") is { } chimney)
                AddSmoke(chimney);
            feet.Add((middle, tree.Grid));
            if (tree.Door is { } door)
                doors.Add((middle, middle + door));
            if (feet.Count % PerFrame == 0)
                yield return null;
        }
        if (doors.Count == 0)
            yield break;
        var first = feet[0].Middle;
        foreach (var (_, door) in doors.OrderBy(door => (door.Middle - first).LengthSquared()))
            paths.Join(door);
    }

    void AddSmoke(SceneObject chimney)
    {
        for (int i = 0; i < 5; i++)
            models("Puff", 1).Create(chimney);
        chimney.Add<Smoke>();
    }

    IEnumerator AddNature()
    {
        var woods = new IslandWoods(shape, PutPlant);
        var cleared = new HashSet<(int, int)>();
        foreach (var landmark in plan.Landmarks)
        {
            cleared.Add(landmark.Tile);
            var place = (landmark.Place + new Vector3(0.5f, 0, 0.5f)) * IslandGrid.Section;
            Put(models(landmark.Template, 1), place with { Y = IslandShape.HighGround }, landmark.Heading, 1, 0);
        }
        int count = 0;
        foreach (var (x, z, piece) in IslandGround.Pieces(Grid))
        {
            if (++count % (4 * PerFrame) == 0)
                yield return null;
            Put(models(piece.Template, 1), new Vector3(piece.Middle.X, 0, piece.Middle.Y), piece.Heading, 1, 0);
            if (!cleared.Contains((x, z)))
                woods.Fill(piece.Middle, piece.Trees, piece.IsOnTop, piece.Heading);
        }
        yield return null;
        var collar = new IslandCollar(shape);
        new SceneObject("collar", Root).Add(new MeshRenderer { Mesh = collar.MakeMesh(Root.Stage.Parts.Get<ScenePicture>().Ground) });
        yield return null;
        collar.Plant(woods);
        yield return null;
        var half = new Vector2(LandMap.Size * LandMap.Texel / 2);
        woods.Coast(Map.Center - half, Map.Center + half);
        yield return null;
        woods.Meadow(GrassAt);
        yield return null;
    }

    /// <summary>The height of the grass at a place; null where none grows.</summary>
    float? GrassAt(Vector2 place)
    {
        var (x, z) = IslandGrid.TileAt(place);
        if (Grid.IsGround(x, z))
            return Grid.IsFree(x, z) && !paths.Has(x, z) ? 0 : null;
        return shape.CliffAt(place) > 0.2f ? IslandShape.HighGround : null;
    }

    void AddPeople()
    {
        var tiles = paths.Tiles.Order().ToArray();
        if (tiles.Length == 0)
            return;
        var chance = new RandomSource(5);
        for (int i = 0; i < plan.People; i++)
        {
            var (x, z) = tiles[chance.Range(0, tiles.Length)];
            var person = Put(models(i % 4 == 1 ? "Porter" : "Worker", 1), new Vector3(x + 0.5f, 0, z + 0.5f), 0, PersonSize, 0);
            person.Add(new Stroller { Paths = paths, Seed = (uint)i });
        }
        for (int i = 0; i < plan.Lamps; i++)
        {
            var (x, z) = tiles[chance.Range(0, tiles.Length)];
            var beside = IslandGrid.MiddleOf(x, z) + new Vector2(0.68f);
            var (tileX, tileZ) = IslandGrid.TileAt(beside);
            if (!Grid.IsFree(tileX, tileZ) || paths.Has(tileX, tileZ))
                continue;
            PutPlant("Lamp", new Vector3(beside.X, 0, beside.Y), 0, LampSize, 0);
            Map.PaintLight(beside, 0, 1.9f, 1);
        }
    }

    void AddThings()
    {
        foreach (var thing in plan.Things)
        {
            var made = Put(models(thing.Template, thing.Level), thing.Place, thing.Heading, thing.Scale, 0);
            if (thing.Motion == IslandPlan.Motion.Float)
                made.Add<Floating>();
            else if (thing.Motion == IslandPlan.Motion.Circle)
                made.Add<Circling>();
            else if (thing.Motion == IslandPlan.Motion.Clear)
                made.Add<Clearing>();
        }
    }

    /// <summary>Paths, yards, the dark below things, and the light of windows.</summary>
    void PaintGround()
    {
        paths.Paint(Map);
        foreach (var (middle, size) in feet)
        {
            Map.ShadeSquare(middle, size / 2 - 0.5f, 0.8f);
            if (size <= 2)
                continue;
            Map.PaintYard(middle, size / 2 - 0.42f);
            Map.PaintLight(middle, size / 2 - 0.8f, 1.5f, 0.45f);
        }
        for (int x = -1; x <= IslandGrid.Sections; x++)
        {
            for (int z = -1; z <= IslandGrid.Sections; z++)
            {
                if (!Grid.IsOpen(x, z))
                    Map.ShadeSquare((new Vector2(x, z) + new Vector2(0.5f)) * IslandGrid.Section, 2.2f, 0.75f);
            }
        }
    }

    /// <summary>A small thing that stays where it is: it darkens the ground around its foot.</summary>
    void PutPlant(string kind, Vector3 place, float heading, float size, float variation)
    {
        var tree = models(kind, 1);
        Put(tree, place, heading, size, variation);
        if (place.Y < 0.3f && tree.Bounds.Extents.Length() > 0.3f)
            Map.ShadeDisc(new Vector2(place.X, place.Z), 0.2f, 0.5f);
    }

    SceneObject Put(ModelTree tree, Vector3 place, float heading, float size, float variation)
    {
        var made = tree.Create(Root);
        made.SetLocalPlacement(place, Angles.Rotation(0, heading, 0), new Vector3(size));
        foreach (var renderer in made.GetAllInChildren<MeshRenderer>())
        {
            renderer.Variation = variation;
            renderer.Phase = place.X;
        }
        return made;
    }
}
