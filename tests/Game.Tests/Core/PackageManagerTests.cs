using System.IO.Compression;
using Orvo.Runtime;

namespace Orvo.Game.Tests;

public sealed class PackageManagerTests : IDisposable
{
    readonly Stage stage = new();
    readonly GameContext context = new();
    readonly PackageManager packages;
    readonly List<string> said = [];

    public PackageManagerTests()
    {
        var platform = new PlatformDesktop();
        platform.Initialize();
        string folder = Path.Combine(platform.GetRelativePath(), "packages");
        Directory.CreateDirectory(folder);
        using (var archive = ZipFile.Open(Path.Combine(folder, "things.qzp"), ZipArchiveMode.Create))
        {
            foreach (string name in new[] { "Construct.txt", "deep/Other.txt" })
            {
                using var entry = archive.CreateEntry(name).Open();
                entry.Write("text"u8);
            }
        }
        packages = new PackageManager(new SceneObject("Kernel"), platform);
    }

    public void Dispose()
    {
        context.Dispose();
        stage.Dispose();
    }

    void Load(params string[] names)
    {
        foreach (string name in names)
            packages.RegisterPackage(name);
        packages.LoadRegisteredPackages(
            (done, all, name, starting) => said.Add($"{(starting ? "+" : "-")}{name} {done}/{all}"), () => said.Add("all"));
        stage.RunFrames(40);
    }

    [Fact]
    public void A_pass_loads_each_registered_package_once_and_passes_over_missing_ones()
    {
        Load("packages/Things.qzp", "PACKAGES/THINGS.QZP", "packages/Missing.qzp");
        Assert.Equal("+packages/things.qzp 0/2 -packages/things.qzp 1/2 +packages/missing.qzp 1/2 -packages/missing.qzp 2/2 all",
            string.Join(' ', said));
        Assert.False(packages.nowLoading);
        Assert.Null(packages.GetObject("packages/Missing.qzp", "Construct.txt"));
    }

    [Fact]
    public void Assets_are_the_same_by_every_way_of_writing_their_name()
    {
        Load("packages/Things.qzp");
        var first = packages.GetObject<TextAsset>("packages/Things.qzp", "Construct.prefab");
        Assert.NotNull(first);
        Assert.Same(first, packages.GetObject("PACKAGES/things.QZP", "construct"));
        Assert.NotNull(packages.GetObject("packages/Things.qzp", "Other"));
        Assert.Null(packages.GetObject<SceneObject>("packages/Things.qzp", "Construct"));
        Assert.Null(packages.GetObject("packages/Things.qzp", "Nothing"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_unloaded_package_keeps_what_was_taken_unless_all_goes(bool all)
    {
        Load("packages/Things.qzp");
        var taken = packages.GetObject("packages/Things.qzp", "Construct");
        Assert.True(packages.UnloadPackage("packages/Things.qzp", all));
        Assert.Equal(all ? null : taken, packages.GetObject("packages/Things.qzp", "Construct"));
        Assert.Null(packages.GetObject("packages/Things.qzp", "Other"));
        Assert.False(packages.UnloadPackage("packages/None.qzp", all));
    }

    [Theory]
    [InlineData("file")]
    [InlineData("address")]
    [InlineData("memory")]
    public void Every_loader_brings_the_package(string way)
    {
        switch (way)
        {
            case "file":
                packages.RegisterFromFileUncompressed("packages/Things.qzp");
                break;
            case "address":
                packages.RegisterFromWWW("packages/Things.qzp");
                break;
            default:
                packages.RegisterFromFileAsync("packages/Things.qzp");
                break;
        }
        packages.LoadRegisteredPackages(null, () => said.Add("all"));
        for (long start = Environment.TickCount64; said.Count == 0 && Environment.TickCount64 < start + 30_000;)
            stage.RunFrame();
        Assert.NotNull(packages.GetObject("packages/Things.qzp", "Construct"));
    }
}
