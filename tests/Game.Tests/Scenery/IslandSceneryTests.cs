using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game.Tests;

public sealed class IslandSceneryTests : IDisposable
{
    readonly Stage stage = new();
    readonly AssetPackage builtIn;
    readonly ModelShelf shelf;
    readonly IslandPlan plan;

    public IslandSceneryTests()
    {
        Assets.Current.AddTypes(typeof(IslandPlan).Assembly, "Orvo.Game");
        builtIn = AssetPackage.Open(Path.Combine(AppContext.BaseDirectory, "content", "builtin.qzp"))!;
        shelf = new ModelShelf(builtIn);
        plan = builtIn.Find<IslandPlan>("island")!;
    }

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Every_door_of_the_title_town_is_on_a_path()
    {
        var faults = new List<string>();
        stage.Log.Listener = faults.Add;
        var island = new PlannedTown(plan, shelf).MakeNow().Scenery;
        foreach (var building in plan.Buildings)
        {
            var tree = shelf.Get(building.Template, building.Level);
            var middle = new Vector2(building.X, building.Z) + new Vector2(tree.Grid / 2);
            if (tree.Door is { } door)
                Assert.True(island.Land.PathAt(middle + door) > 0.5f, $"{building.Template} at {building.X} {building.Z}");
        }
        Assert.Empty(faults);
    }
}
