using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Builds the scene of an <see cref="IslandPlan"/>: woods, buildings, lamps, and people who only seem to work.</summary>
public sealed class PlannedTown(IslandPlan plan, ModelShelf models, SceneObject? parent = null)
{
    const float PersonSize = 1.15f, LampSize = 1.1f;

    /// <summary>The number of buildings or sections of woods that are built in a frame while something else is shown.</summary>
    const int PerFrame = 4;

    public SceneObject Root { get; } = new("Island", parent);
    public IslandScenery Scenery { get; private set; } = null!;

    public PlannedTown MakeNow()
    {
        for (var steps = Make().GetEnumerator(); steps.MoveNext();)
        {
        }
        return this;
    }

    /// <summary>Builds the scene piece by piece, so that the frames meanwhile stay short.</summary>
    public IEnumerator MakeSlowly()
    {
        yield return Root.Stage.Parts.Get<OutsideWork>().Run(() => plan.Shape.BareLand);
        yield return Make().GetEnumerator();
    }

    IEnumerable<object?> Make()
    {
        Scenery = Root.Add(new IslandScenery(plan.Shape, plan.Woods) { Enabled = false });
        string[] rows = plan.Sections.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
        foreach (var section in IslandScenery.Square(Point2.zero, IslandGrid.Sections))
            Scenery.SetOpen(section,
                rows.ElementAtOrDefault(IslandGrid.Sections - 1 - section.y)?.ElementAtOrDefault(section.x) == '.');
        foreach (var some in plan.Buildings.Chunk(PerFrame))
        {
            Array.ForEach(some, AddBuilding);
            yield return null;
        }
        var landmarks = plan.Landmarks.ToLookup(mark => mark.Tile, AddLandmark);
        foreach (var some in IslandScenery.Square(new Point2(-1, -1), IslandGrid.Sections + 2).Chunk(PerFrame))
        {
            Array.ForEach(some, section => AddWoods(section, [.. landmarks[section]]));
            yield return null;
        }
        foreach (var step in (Action[])[Scenery.MakeCollar, Scenery.MakeCoast, Scenery.Settle, AddPeople, AddThings,
            Scenery.Settle])
        {
            step();
            yield return null;
        }
    }

    void AddBuilding(IslandPlan.Placed building)
    {
        var tree = models.Get(building.Template, building.Level);
        var foot = new IslandFoot(building.Tile, (int)tree.Grid, tree.Door);
        Scenery.AddFoot(building, foot);
        if (Put(tree, Math.ToVector3YFlat(foot.Middle)).Find("smoke") is not { } chimney)
            return;
        for (int i = 0; i < 5; i++)
            models.Get("Puff").Create(chimney);
        chimney.Add<Smoke>();
    }

    SceneObject AddLandmark(IslandPlan.Placed mark) => Put(
        models.Get(mark.Template),
        Math.ToVector3YFlat(IslandGrid.MiddleOf(mark.Tile) * IslandGrid.Section) with { Y = IslandShape.HighGround },
        mark.Heading);

    void AddWoods(Point2 section, List<SceneObject> landmarks)
    {
        for (int quarter = 0; quarter < MapSection.OBSTACLE_PIECE_COUNT; quarter++)
        {
            var side = TileSidesEx.Choose(
                section, quarter, new Point2(IslandGrid.Sections, IslandGrid.Sections), Scenery.Grid.IsOpen);
            if (side == TileSides.Blank || plan.Woods.Get(side)?.Clone(Root) is not { } piece)
                continue;
            var middle = TileSidesEx.MiddleOf(section, quarter);
            piece.SetLocalPlacement(Math.ToVector3YFlat(middle), side.Rotation(), Vector3.One);
            IslandWoods.MakeRoom(piece, side);
            IslandWoods.Fill(plan.Woods, piece, side, middle, landmarks);
        }
    }

    void AddPeople()
    {
        var tiles = IslandScenery.Square(Point2.zero, IslandGrid.Size).Where(Scenery.Paths.Has).ToArray();
        if (tiles.Length == 0)
            return;
        var chance = new RandomSource(5);
        for (int i = 0; i < plan.People; i++)
        {
            var place = Math.ToVector3YFlat(IslandGrid.MiddleOf(tiles[chance.Range(0, tiles.Length)]));
            Put(models.Get(i % 4 == 1 ? "Porter" : "Worker"), place, 0, PersonSize)
                .Add(new Stroller { Paths = Scenery.Paths, Seed = (uint)i });
        }
        for (int i = 0; i < plan.Lamps; i++)
        {
            var beside = IslandGrid.MiddleOf(tiles[chance.Range(0, tiles.Length)]) + new Vector2(0.68f);
            if (!Scenery.Grid.IsFree(IslandGrid.TileAt(beside)) || Scenery.Paths.Has(IslandGrid.TileAt(beside)))
                continue;
            Put(models.Get("Lamp"), Math.ToVector3YFlat(beside), 0, LampSize);
            Scenery.AddLamp(beside);
        }
    }

    void AddThings()
    {
        foreach (var thing in plan.Things)
        {
            var made = Put(models.Get(thing.Template, thing.Level), thing.Place, thing.Heading, thing.Scale);
            if (thing.Motion == IslandPlan.Motion.Float)
                made.Add<Floating>();
            else if (thing.Motion == IslandPlan.Motion.Circle)
                made.Add<Circling>();
            else if (thing.Motion == IslandPlan.Motion.Clear)
                made.Add<Clearing>();
        }
    }

    SceneObject Put(ModelTree tree, Vector3 place, float heading = 0, float size = 1)
    {
        var made = tree.Create(Root);
        made.SetLocalPlacement(place, Angles.Rotation(0, heading, 0), new Vector3(size));
        foreach (var renderer in made.GetAllInChildren<MeshRenderer>())
            renderer.Phase = place.X;
        return made;
    }
}
