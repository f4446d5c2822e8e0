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
        var island = new IslandScenery(plan, shelf.Get);
        foreach (var building in plan.Buildings)
        {
            var tree = shelf.Get(building.Template, building.Level);
            var middle = new Vector2(building.X, building.Z) + new Vector2(tree.Grid / 2);
            if (tree.Door is { } door)
                Assert.True(island.Map.PathAt(middle + door) > 0.5f, $"{building.Template} at {building.X} {building.Z}");
        }
        Assert.Empty(faults);
    }

    [Fact]
    public void Opening_a_section_leaves_the_woods_elsewhere_as_they_are()
    {
        const int x = 6, z = 6;
        var before = Trees(new IslandScenery(plan, shelf.Get));
        string[] rows = plan.Sections.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
        int row = IslandGrid.Sections - 1 - z;
        rows[row] = rows[row][..x] + '.' + rows[row][(x + 1)..];
        plan.Sections = string.Join(' ', rows);
        var after = Trees(new IslandScenery(plan, shelf.Get));

        Assert.Equal(before.Where(IsElsewhere).Order(), after.Where(IsElsewhere).Order());
        Assert.NotEqual(before.Count, after.Count);

        static bool IsElsewhere((string Kind, float X, float Z) tree) =>
            MathF.Max(MathF.Abs(tree.X - (x + 0.5f) * 5), MathF.Abs(tree.Z - (z + 0.5f) * 5)) > 7.5f;
    }

    static List<(string Kind, float X, float Z)> Trees(IslandScenery island) =>
        [.. island.Root.Children.Where(thing => thing.Name.StartsWith("Tree", StringComparison.OrdinalIgnoreCase))
            .Select(tree => (tree.Name, tree.Position.X, tree.Position.Z))];
}
