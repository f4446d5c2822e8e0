using System.Numerics;
using Orvo.Runtime;
using static Orvo.Fixtures.SamplePlayer;
using static Orvo.Game.Tests.TestTown;

namespace Orvo.Game.Tests;

/// <summary>Whether the pointer finds what a player sees under it, all over the picture.</summary>
public sealed class PointingTests : IDisposable
{
    const int Wide = 64, High = 36;

    /// <summary>A piece of the woods in the middle of the picture, behind the buildings.</summary>
    const uint Grove = 40;

    readonly TestTown town = new(5, answer => answer.obs = [.. Enumerable.Range(1, 60).Where(id => id != Grove)]);

    public void Dispose() => town.Dispose();

    static Camera Eye => Director.cam.ctrl.main;

    static IEnumerable<Vector2> Points =>
        from x in Enumerable.Range(0, Wide)
        from y in Enumerable.Range(0, High)
        select new Vector2((x + 0.5f) / Wide, (y + 0.5f) / High) * Eye.TargetSize;

    /// <summary>The thing that the pointer finds at a point of the picture; null if a page lies there.</summary>
    bool FindsInScene(Vector2 point, out ISelectableObject? found)
    {
        var hit = town.Game.Stage.Parts.Get<Pointers>().MakeEvent(point).Hit;
        found = hit.Object?.GetInParents<ISelectableObject>();
        return hit.Graphic is null;
    }

    /// <summary>The building or woods whose mesh comes first on the ray through a point, whatever the colliders say.</summary>
    static ISelectableObject? SeenAt(Vector2 point, List<(MeshRenderer Mesh, ISelectableObject? Owner)> all)
    {
        var ray = Eye.ScreenPointToRay(point);
        float nearest = float.MaxValue;
        ISelectableObject? seen = null;
        foreach (var (mesh, owner) in all)
        {
            if (mesh.IsHit(ray, out float distance) && distance < nearest)
                (nearest, seen) = (distance, owner);
        }
        return seen;
    }

    /// <summary>All meshes of the town, apart from people and drones, through which clicks go.</summary>
    static List<(MeshRenderer, ISelectableObject?)> Meshes()
    {
        var woods = Town.map.sectionObjects.Values.Where(one => one.section is { isClosed: true })
            .SelectMany(one => one.section!.obstaclePieces.Concat<DecoObject?>(one.section.decoObjects)
                .OfType<DecoObject>().Select(part => (part.Object, one)))
            .ToDictionary();
        return [.. ObjectHelper.FindAllActive<MeshRenderer>()
            .Where(mesh => mesh.Object.GetInParents<Actor>() is null or BuildingActor)
            .Select(mesh => (mesh, OwnerOf(mesh.Object)))];

        ISelectableObject? OwnerOf(SceneObject part) =>
            part.GetInParents<ISelectableObject>()
            ?? (part.GetInParents<DecoObject>() is { } deco ? woods.GetValueOrDefault(deco.Object) : null);
    }

    [Theory]
    [InlineData(false, 30)]
    [InlineData(false, 60)]
    [InlineData(true, 40)]
    public void The_pointer_finds_the_building_or_the_woods_that_are_seen_there(bool edits, float distance)
    {
        Director.cam.SetPosition(Building(HQ).actor.position, distance);
        Town.map.SetEditMode(edits);
        town.Run();
        var meshes = Meshes();
        int buildings = 0, woods = 0;
        List<string> wrong = [];
        foreach (var point in Points)
        {
            if (SeenAt(point, meshes) is not { } seen || !FindsInScene(point, out var found))
                continue;
            (buildings, woods) = seen is BuildingActor ? (buildings + 1, woods) : (buildings, woods + 1);
            if (found != seen)
                wrong.Add($"{point}: {seen.GetSceneObject().Name}, but the pointer finds {found?.GetSceneObject().Name}");
        }
        Assert.True(buildings > 50 && woods > 50, $"{buildings} {woods}");
        Assert.True(wrong.Count <= (buildings + woods) / 100, string.Join("\n", wrong));
    }

    /// <summary>A page lies in the same space as the island, and would stand there as an invisible wall.</summary>
    [Fact]
    public void A_page_that_was_closed_keeps_nothing_from_the_town()
    {
        Director.ui.GetUI<UI2D_Quest>("ui_quest")!.Show();
        town.Run(1);
        Director.ui.CloseAllPopup();
        town.Run(3);
        Director.cam.SetPosition(new Vector3(-25, 0, 5), 40);
        town.Run();
        Assert.DoesNotContain(Points, point => FindsInScene(point, out var found) && found is null && IsTaken(point));

        bool IsTaken(Vector2 point) => town.Game.Stage.Parts.Get<Pointers>().MakeEvent(point).Hit.Object is not null;
    }

    /// <summary>However quickly it is dragged, and though it moves from tile to tile.</summary>
    [Theory]
    [InlineData(22)]
    [InlineData(70)]
    public void A_building_that_is_held_by_its_roof_keeps_that_under_the_pointer(float distance)
    {
        var mill = Building(GoldMill).actor;
        Director.cam.SetPosition(mill.position, distance);
        Director.selection = mill;
        town.Run(1);
        var roof = Eye.WorldToScreenPoint(mill.position + Vector3.UnitY * 2.5f);
        Vector2 from = new(roof.X, roof.Y), to = from + new Vector2(3300, -1980) / distance;
        var ray = Eye.ScreenPointToRay(from);
        Assert.True(mill.IsHit(ray, out float reach));
        var held = ray.At(reach) - mill.position;

        Feed(InputKind.PointerPressed, from);
        Feed(InputKind.PointerMoved, to);
        Assert.True(Director.IsDragging(mill));
        Assert.True(Director.cam.ctrl.GetRayPos(new Vector3(to, 0), held.Y, out var wanted));
        Assert.InRange(Vector3.Distance(mill.position + held, wanted), 0, MathF.Sqrt(0.5f) + 0.01f);
        Feed(InputKind.PointerReleased, to);

        void Feed(InputKind kind, Vector2 point)
        {
            town.Game.Stage.Parts.Get<Input>().Feed(new InputEvent(kind, point with { Y = Eye.TargetSize.Y - point.Y }));
            town.Run(0.05f);
        }
    }

    [Fact]
    public void A_pinch_over_a_building_does_not_select_it()
    {
        var hq = Building(HQ).actor;
        Director.cam.SetPosition(hq.position, 22);
        town.Run(1);
        var middle = Eye.WorldToScreenPoint(hq.position + Vector3.UnitY);
        Touch(InputKind.TouchBegan, 1, -20);
        Touch(InputKind.TouchBegan, 2, 20);
        Touch(InputKind.TouchMoved, 1, -40);
        Touch(InputKind.TouchMoved, 2, 40);
        Touch(InputKind.TouchEnded, 1, -40);
        Touch(InputKind.TouchEnded, 2, 40);
        Assert.Null(Director.selection);

        Touch(InputKind.TouchBegan, 3, 40);
        Touch(InputKind.TouchEnded, 3, 40);
        Assert.Equal(hq, Director.selection);

        void Touch(InputKind kind, long finger, float aside)
        {
            var point = new Vector2(middle.X + aside, Eye.TargetSize.Y - middle.Y);
            town.Game.Stage.Parts.Get<Input>().Feed(new InputEvent(kind, point) { Pointer = finger });
            town.Run(0.05f);
        }
    }

    /// <summary>They hang before the building, which may be dropped at the edge of the window or beside the menus.</summary>
    [Theory]
    [InlineData(0.05f, 0.5f)]
    [InlineData(0.5f, 0.05f)]
    [InlineData(0.8f, 0.25f)]
    [InlineData(0.95f, 0.5f)]
    public void The_buttons_of_a_building_that_was_put_down_can_be_reached(float x, float y)
    {
        Director.cam.SetPosition(Town.map.position, 40);
        Assert.True(Town.PurchaseBuildingData(DataHelper.GetBuildingData(GoldMill, 1)!));
        town.Run(1);
        var actor = (BuildingActor)Director.selection!;
        Assert.True(Director.cam.ctrl.GetRayPos(new Vector3(new Vector2(x, y) * Eye.TargetSize, 0), out var ground));
        Drag(actor, Town.map.Position_To_BuildPoint(ground, GridSpace.World));
        town.Run(1);
        var sign = ObjectHelper.FindAllActive<UI3D_BuildSelect_Confirm>().Single().Object;
        foreach (var button in sign.GetAllInChildren<Button>())
        {
            var place = Eye.WorldToScreenPoint(button.Object.ToWorld(new Vector3(button.Object.Get<UIRect>()!.Rect.Center, 0)));
            var under = town.Game.Stage.Parts.Get<Pointers>().MakeEvent(new Vector2(place.X, place.Y)).Hit.Object;
            Assert.Equal(button.Object, Pointers.FindTaker(under, PointerMoment.Click));
        }
    }
}
