using System.IO.Compression;
using System.Text;

namespace Orvo.Runtime.Tests;

/// <summary>A data asset as the game defines them.</summary>
public sealed class LampTable : Asset
{
    public sealed class Row
    {
        [Setting] public string name = "";
        [Setting] public Sprite? picture;
    }

    [Setting] public List<Row> mRows = [];
}

public sealed class PackageTests : IDisposable
{
    static readonly (string Path, byte[] Bytes)[] files =
    [
        ("Lamps/Lamp.xml", """
            <template name="Lamp"><node name="bulb"><LanternRow label="bulb"/><BoxCollider/></node>
              <node name="content"/></template>
            """u8.ToArray()),
        ("Lamps/Street.xml", """
            <template name="Street"><use template="lamp" name="first" x="2" bulb.isTrigger="yes">
              <node name="fly"/></use></template>
            """u8.ToArray()),
        ("Lamps/lamp.png", Png.Write(new Pixels(3, 2))),
        ("texts/guide.txt", "\uFEFFHow to light it"u8.ToArray()),
        ("texts/other/guide.txt", "Elsewhere"u8.ToArray()),
        ("Table.xml", """<LampTable><rows name="a" picture="lamp"/><rows name="b"/></LampTable>"""u8.ToArray()),
        ("Snake.xml", """<template name="Snake"><use template="Snake"/></template>"""u8.ToArray()),
        ("broken.png", "no picture"u8.ToArray()),
        ("Wall.xml", """<LampTable><rows name="a" picture="broken"/></LampTable>"""u8.ToArray()),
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
        Assert.Equal(3, package.Find<Texture>("Lamp")!.Width);
        Assert.Equal("How to light it", package.Find<TextAsset>("guide")!.Text);
        Assert.Equal("Elsewhere", package.FindAt<TextAsset>("Texts/Other/guide")!.Text);
        Assert.Equal("two", package.Find<TextAsset>("Two.txt")!.Text);
        Assert.Same(package.Find<Sprite>("lamp"), package.Find<LampTable>("table")!.mRows[0].picture);
        Assert.Null(package.Find<TextAsset>("lamp"));
        Assert.Empty(faults);

        var street = package.Find<SceneObject>("street")!.Clone();
        var bulb = street.Get<Scope>()!.Find<SceneObject>("first.bulb")!;
        Assert.Equal(2, bulb.Position.X);
        Assert.Same(bulb, bulb.Get<LanternRow>()!.label);
        Assert.True(bulb.Get<BoxCollider>()!.IsTrigger);
        Assert.Equal("/Street/first/content/fly", street.Get<Scope>()!.Find<SceneObject>("fly")!.Path);

        var picture = package.Find<Sprite>("lamp");
        package.Unload(withAssets: false);
        Assert.Null(package.Find("lamp"));
        Assert.Empty(package.Names);
        Assert.True(!package.Exists() && lamp.Exists() && picture.Exists());

        var again = Open(kind);
        lamp = again.Find<SceneObject>("lamp")!;
        picture = again.Find<Sprite>("lamp");
        again.Unload(withAssets: true);
        Assert.True(!lamp.Exists() && !picture.Exists() && street.Exists());
    }

    [Fact]
    public void Things_of_shapes_come_at_the_level_of_their_name_with_all_that_belongs_to_them()
    {
        const string gun = """
            <template name="Gun" grid="2">
              <Lantern holder="tip" boxes="plate"/>
              <shape box="1 1 1"/>
              <shape box="1 1 1" y="1" from="2"/>
              <group y="1|2">
                <use name="top" template="Head"/>
                <particles size="3" x="0.5"/>
              </group>
              <node name="plate" x="1" mirror="x"><BoxCollider size="4 4 4"/></node>
              <node name="tip" z="2" active="no" spin="0 90 0"/>
            </template>
            """;
        const string head = """
            <template name="Head"><LanternRow/><turn name="barrel" heading="90"><shape box="1 1 2" bevel="0.1"/></turn></template>
            """;
        string models = Directory.CreateDirectory(Path.Combine(folder, "guns")).FullName;
        File.WriteAllText(Path.Combine(models, "gun.xml"), gun);
        File.WriteAllText(Path.Combine(models, "head.xml"), head);
        float size = 0;
        Assets.Current.AddElement("particles", (reader, element, parent) =>
        {
            size = element.Number("size");
            return reader.Make(element, parent);
        });
        var package = AssetPackage.Open(models)!;

        var template = package.Find<SceneObject>("Gun_2.prefab")!;
        Assert.Empty(faults);
        Assert.NotSame(template, package.Find("gun"));
        Assert.Null(package.Find("gun_x"));
        int lower = package.Find<SceneObject>("gun")!.Get<MeshRenderer>()!.Mesh!.Triangles;
        Assert.True(template.Get<MeshRenderer>()!.Mesh!.Triangles > lower);

        var copy = template.Clone();
        var scope = copy.Get<Scope>()!;
        var lantern = copy.Get<Lantern>()!;
        Assert.Equal(["top.barrel", "plate", "tip"], scope.Names);
        Assert.Same(scope.Find("tip"), lantern.holder);
        Assert.False(lantern.holder!.Active);
        Assert.Equal([1, -1], copy.GetAllInChildren<BoxCollider>().Select(box => box.Object.Position.X * box.Size.X / 4));
        Assert.Equal((3, new(0.5f, 2, 0)), (size, copy.Children[1].Children[0].Position));
        var barrel = scope.Find<SceneObject>("top.barrel")!;
        Assert.Equal(90, barrel.LocalEulerAngles.Z, 0.01f);
        Assert.Equal(2, barrel.Position.Y);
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
        Assert.Null(package.Find<LampTable>("wall")!.mRows[0].picture); // which is there, and needs no fault of its own
        Assert.Equal($"{Path.Combine("package", "broken.png")}: no PNG picture", Assert.Single(faults));
        faults.Clear();
        Assert.Empty(package.Find<SceneObject>("snake")!.Children);
        string snake = Path.Combine("package", "Snake.xml");
        Assert.Equal([$"{snake}: needs itself", $"{snake}:1: there is no template \"Snake\""], faults);
    }
}
