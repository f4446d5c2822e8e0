using Orvo.ContentBuilder;
using Orvo.Runtime;

namespace Orvo.Game.Tests;

/// <summary>The content as it was built, read the way the game reads it.</summary>
public sealed class ContentTests : IDisposable
{
    static readonly string folder = Path.Combine(AppContext.BaseDirectory, "content");

    readonly Stage stage = new();
    readonly GameContext context = new();
    readonly AssetPackage builtIn = AssetPackage.Open(Path.Combine(folder, "builtin.qzp"))!;
    readonly AssetPackage tables = AssetPackage.Open(Path.Combine(folder, "packages", "datatables.qzp"))!;

    public void Dispose()
    {
        context.Dispose();
        stage.Dispose();
    }

    [Fact]
    public void Every_table_comes_through_build_and_game()
    {
        var faults = new Faults();
        var set = TableRecipe.Read(Places.Find(), faults);
        Assert.Empty(faults.Lines);
        var written = set.Tables.Select(table => table.Collection.FileName).ToHashSet();
        Assert.DoesNotContain(DataTables.Main, table => !written.Contains(table.FileName)); // the game does not start without one
        foreach (var made in set.Tables)
        {
            var file = builtIn.FindAt<TextAsset>("system/" + made.FileName) ?? tables.Find<TextAsset>(made.FileName + ".bytes");
            made.Collection.Load([.. file!.Bytes]);
            var key = made.Collection.KeyColumn;
            var expected = made.Rows.GroupBy(row => key.Get(row.Row)).SelectMany(same => same).Select(row => row.Row).ToList();
            var read = made.Collection.Rows.ToList();
            Assert.Equal(expected.Count, read.Count);
            for (int i = 0; i < read.Count; i++)
            {
                foreach (var column in made.Collection.FindLayout(read[i].GetType().Name)!.Columns)
                    Assert.Equal(Plain(column.Get(expected[i])), Plain(column.Get(read[i])));
            }
        }
    }

    /// <summary>Files do not tell an empty text or array from none.</summary>
    static object? Plain(object? value) => value is "" or Array { Length: 0 } ? null : value;
}
