using System.IO.Compression;
using System.Text;

namespace Orvo.Runtime.Tests;

/// <summary>A data asset as the game writes them.</summary>
public sealed class LampTable : Asset
{
    public sealed class Row
    {
        [Setting] public string name = "";
        [Setting] public Picture? picture;
    }

    [Setting] public List<Row> mRows = [];
}

public sealed class PackageTests : IDisposable
{
    static readonly (string Path, byte[] Bytes)[] files =
    [
        ("Lamps/Lamp.xml", """<template name="Lamp"><node name="bulb"><LanternRow label="bulb"/></node></template>"""u8.ToArray()),
        ("Lamps/Street.xml", """<template name="Street"><use template="lamp" name="first" x="2"/></template>"""u8.ToArray()),
        ("Lamps/lamp.png", Png.Write(new Pixels(3, 2))),
        ("texts/guide.txt", "\uFEFFHow to light it"u8.ToArray()),
        ("texts/other/guide.txt", "Elsewhere"u8.ToArray()),
        ("Table.xml", """<LampTable><rows name="a" picture="lamp"/><rows name="b"/></LampTable>"""u8.ToArray()),
        ("Snake.xml", """<template name="Snake"><use template="Snake"/></template>"""u8.ToArray()),
        ("broken.png", "no picture"u8.ToArray()),
        ("many.list", "one two"u8.ToArray()),
    ];

    readonly Stage stage = new();
    readonly string folder = Directory.CreateTempSubdirectory().FullName;
    readonly List<string> faults = [];

    public PackageTests()
    {
        Assets.Current.Fault = faults.Add;
        Assets.Current.AddTypes(typeof(PackageTests).Assembly, "Orvo.Runtime.Tests");
        Assets.Current.AddCollection(".list", static file => Encoding.UTF8.GetString(file.Read()).Split(' ')
            .Select(name => KeyValuePair.Create(name, new TextAsset(Encoding.UTF8.GetBytes(name)))));
    }

    public void Dispose()
    {
        stage.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    AssetPackage Open(string kind)
    {
        if (kind == "folder")
        {
            foreach (var (path, bytes) in files)
            {
                Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(folder, path))!);
                File.WriteAllBytes(Path.Combine(folder, path), bytes);
            }
            return AssetPackage.Open(folder)!;
        }
        var zip = new MemoryStream();
        using (var archive = new ZipArchive(zip, ZipArchiveMode.Create, leaveOpen: true))
        {
            foreach (var (path, bytes) in files)
            {
                using var entry = archive.CreateEntry(path).Open();
                entry.Write(bytes);
            }
        }
        if (kind == "bytes")
            return AssetPackage.Open(zip.ToArray())!;
        string file = Path.Combine(folder, "lamps.qzp");
        File.WriteAllBytes(file, zip.ToArray());
        return AssetPackage.Open(file)!;
    }

    [Theory]
    [InlineData("folder")]
    [InlineData("zip")]
    [InlineData("bytes")]
    public void Assets_are_found_by_name_and_type_and_kept_until_they_are_unloaded(string kind)
    {
        var package = Open(kind);
        Assert.Equal(files.Length, package.Names.Count());
        var lamp = package.Find<SceneObject>("effects/LAMP.prefab")!;
        Assert.Equal("Lamp", lamp.Name);
        Assert.Same(lamp, package.Find("lamp"));
        Assert.Equal(3, package.Find<Picture>("Lamp")!.Pixels.Width);
        Assert.Equal("How to light it", package.Find<TextAsset>("guide")!.Text);
        Assert.Equal("Elsewhere", package.FindAt<TextAsset>("Texts/Other/guide")!.Text);
        Assert.Equal("two", package.Find<TextAsset>("Two.txt")!.Text);
        Assert.Same(package.Find<Picture>("lamp"), package.Find<LampTable>("table")!.mRows[0].picture);
        Assert.Null(package.Find<TextAsset>("lamp"));
        Assert.Empty(faults);

        var street = package.Find<SceneObject>("street")!.Clone();
        var bulb = street.Get<Scope>()!.Find<SceneObject>("first.bulb")!;
        Assert.Equal(2, bulb.Position.X);
        Assert.Same(bulb, bulb.Get<LanternRow>()!.label);

        var picture = package.Find<Picture>("lamp");
        package.Unload(withAssets: false);
        Assert.Null(package.Find("lamp"));
        Assert.Empty(package.Names);
        Assert.True(!package.Exists() && lamp.Exists() && picture.Exists());

        var again = Open(kind);
        lamp = again.Find<SceneObject>("lamp")!;
        picture = again.Find<Picture>("lamp");
        again.Unload(withAssets: true);
        Assert.True(!lamp.Exists() && !picture.Exists() && street.Exists());
    }

    [Fact]
    public void What_is_missing_or_broken_gives_nothing_and_says_so_once()
    {
        string notes = Path.Combine(folder, "notes.qzp");
        File.WriteAllText(notes, "no zip file");
        Assert.Null(AssetPackage.Open(Path.Combine(folder, "none.qzp")));
        Assert.Empty(faults);
        Assert.Null(AssetPackage.Open(notes));
        Assert.StartsWith(notes, Assert.Single(faults));

        var package = Open("bytes");
        faults.Clear();
        Assert.Null(package.Find("broken"));
        Assert.Null(package.Find("broken"));
        Assert.Equal("package/broken.png: no PNG picture", Assert.Single(faults));
        faults.Clear();
        Assert.Empty(package.Find<SceneObject>("snake")!.Children);
        Assert.Equal(["package/Snake.xml: needs itself", "package/Snake.xml:1: there is no template \"Snake\""], faults);
    }
}
