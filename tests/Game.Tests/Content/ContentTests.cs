using System.IO.Hashing;
using System.Text.RegularExpressions;
using Orvo.ContentBuilder;
using Orvo.Runtime;

namespace Orvo.Game.Tests;

/// <summary>Tests the built content by reading it the way the game does.</summary>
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

    /// <summary>A value as a file stores it, which does not distinguish an empty text or array from none.</summary>
    static object? Plain(object? value) => value is "" or Array { Length: 0 } ? null : value;

    /// <summary>Meshes that do not fit are baked anew while the player waits for the island.</summary>
    [Fact]
    public void Baked_meshes_fit_the_templates_of_all_packages()
    {
        List<string> unfit = [];
        foreach (string path in Directory.GetFiles(Path.Combine(folder, "packages")))
        {
            var package = AssetPackage.Open(path)!;
            if (package.Find<MeshFile>("models") is not { } baked)
                continue;
            var reader = new ModelReader(name => Read(package.FindFile(name, ".xml") ?? builtIn.FindFile(name, ".xml")))
            {
                Bakes = false,
            };
            foreach (string name in package.Names.Where(name => name.EndsWith(".xml")))
            {
                var file = package.FindFile(name, ".xml")!;
                if (file.ReadText().Contains("<shape ")
                    && !reader.Read(Read(file)!, 1, baked).Nodes.Exists(node => node.Mesh is not null))
                    unfit.Add(name);
            }
        }
        Assert.Empty(unfit);

        static Element? Read(AssetFile? file) =>
            file is null ? null : Element.Read(new StringReader(file.ReadText()), file.FullPath, static _ => { });
    }

    [Fact]
    public void Everything_that_flies_to_a_counter_has_its_icon()
    {
        GameWords.Add(Assets.Current);
        Assets.Current.BuiltIn = builtIn;
        var package = AssetPackage.Open(Path.Combine(folder, "packages", "specialobjects.qzp"))!;
        foreach (string name in OrvoPath.ASSET_RESOBJ.Concat(["Exp", "Time", "Snow"]))
            Assert.NotNull(package.Find<SceneObject>(name + ".prefab")!.GetInChildren<Image>(inactiveToo: true)!.Sprite);
    }

    [Fact]
    public void Rules_values_and_colours_are_complete()
    {
        Constants.Load([.. tables.Find<TextAsset>("DT_Consts.bytes")!.Bytes]);
        Assert.Equal(120, Constants.BATTLE_TIME);
        Assert.Equal(4002u, UnitNamed("Rifleman").id);
        Assert.Equal(Constants.ENGINEER_UNIT_ID, UnitNamed("Engineer").id);
        Assets.Current.AddTypes(typeof(SV).Assembly, "Orvo.Game");
        SV.Initialize(tables.Find<StaticTable>("StaticTable.asset"));
        Assert.Equal(1280, SV.ReferenceResolutionWdith);
        Assert.NotEqual(Colour.White, tables.Find<ColorTable>("ColorTable.asset")!["common_red"]);
    }

    UnitData UnitNamed(string sid)
    {
        ActorDataCollection.inst.Load([.. tables.Find<TextAsset>("DT_ActorData.bytes")!.Bytes]);
        return (UnitData)ActorDataCollection.inst.Rows.First(row => row is UnitData unit && unit.sid == sid);
    }

    [Fact]
    public void The_content_server_lists_what_it_has()
    {
        var version = new Version("");
        Assert.True(version.FromJson([.. builtIn.FindAt<TextAsset>("version")!.Bytes]));
        string server = Path.Combine(folder, "server", "Live", "Window", version.ToFolderString());
        var list = new FILE.Resource();
        Assert.True(list.FromJson(File.ReadAllBytes(Path.Combine(server, "resources.json"))));
        Assert.Equal(version.resource, list.Version);
        var info = list.FindPackage("packages/datatables.qzp")!;
        byte[] packed = File.ReadAllBytes(Path.Combine(server, "packages", "datatables.qzz"));
        Assert.Equal(info.Size, packed.Length);
        string target = Path.Combine(stage.Parts.Get<UserFolder>().Path, "datatables.qzp");
        Assert.True(PackageCompress.UncompressGZip(packed, target));
        Assert.Equal(File.ReadAllBytes(tables.Path), File.ReadAllBytes(target));
        Assert.Equal(info.CRC, Crc32.HashToUInt32(File.ReadAllBytes(target)));
    }

    [Fact]
    public void Every_icon_key_has_its_drawing()
    {
        LoadIconKeys();
        Assert.Null(IconHelper.GetSprite("ResourceIconFirst", IconHelper.Type.Image0));
        IconHelper.iconTable = AssetPackage.Open(Path.Combine(folder, "packages", "ui.qzp"))!.Find<IconTable>("IconTable.asset");
        Assert.All(
            IconDataCollection.inst.collection.Keys, key => Assert.NotNull(IconHelper.GetSprite(key, IconHelper.Type.Resource2)));

        var icon = new SceneObject("icon");
        icon.Add<UIRect>();
        var image = icon.Add<Image>();
        var set = icon.Add<IconSet>();
        set.Apply("HQ");
        Assert.Equal("hq", image.Sprite!.Name);
        icon.SetActive(false);
        set.Apply("");
        Assert.True(icon.Active && image.Sprite is not null); // no key changes nothing, but shows it
        set.Apply("nothing");
        Assert.Null(image.Sprite);
    }

    /// <summary>A skill that is used up is a silhouette on a round card, where a disc would tell nothing.</summary>
    [Fact]
    public void The_silhouette_of_no_skill_is_a_plain_disc()
    {
        LoadIconKeys();
        IconHelper.iconTable = AssetPackage.Open(Path.Combine(folder, "packages", "ui.qzp"))!.Find<IconTable>("IconTable.asset");
        Assert.All(IconDataCollection.inst.collection.Keys.Where(key => key.EndsWith("Skill")), key =>
        {
            var picture = IconHelper.GetSprite(key, IconHelper.Type.Image0)!.ReadPixels();
            int different = 0;
            for (int i = 0; i < picture.Width * picture.Height; i++)
            {
                float x = i % picture.Width + 0.5f - picture.Width / 2f, y = i / picture.Width + 0.5f - picture.Height / 2f;
                bool isInDisc = float.Hypot(x, y) < picture.Width * 0.45f, isDrawn = picture.Bytes[i * 4 + 3] >= 128;
                different += isInDisc == isDrawn ? 0 : 1;
            }
            Assert.InRange(different, picture.Width * picture.Height / 12, int.MaxValue);
        });
    }

    void LoadIconKeys()
    {
        Assets.Current.AddTypes(typeof(IconTable).Assembly, "Orvo.Game");
        Assets.Current.BuiltIn = builtIn;
        IconDataCollection.inst.Load([.. tables.Find<TextAsset>("DT_IconData.bytes")!.Bytes]);
    }

    [Fact]
    public void Every_skin_that_pages_name_is_in_the_style_file()
    {
        var unknown = new List<string>();
        var log = new Log { Listener = unknown.Add };
        var places = Places.Find();
        foreach (string file in places.Files("content/packages", "*.xml").Concat(places.Files("content/builtin", "*.xml")))
        {
            foreach (Match skin in Regex.Matches(File.ReadAllText(file), "(?:skin|track)=\"([^\"]+)\""))
                stage.Parts.Get<Styles>().Skin(skin.Groups[1].Value, log);
        }
        Assert.Empty(unknown);
    }

    [Fact]
    public void Code_picks_drawings_and_skins_from_one_list()
    {
        GameWords.Add(Assets.Current);
        Assets.Current.BuiltIn = builtIn;
        var image = TemplateReader.Read("""
            <page><icon><ImageSet><elements key="won" sprite="star"/><elements key="dear"
              skin="costTooHigh"/></ImageSet></icon></page>
            """)!.GetInChildren<Image>(inactiveToo: true)!;
        var set = image.Object.Get<ImageSet>()!;
        set.Apply("dear");
        Assert.Equal(("costTooHigh", null), (image.Skin, image.Sprite));
        set.Apply(0);
        Assert.Equal(("", "star"), (image.Skin, image.Sprite!.Name));
    }

    [Fact]
    public void Locked_things_have_their_looks()
    {
        var materials = AssetPackage.Open(Path.Combine(folder, "packages", "materials.qzp"))!;
        Assert.Equal([Tone.Grey, Tone.Grey, Tone.Pale, Tone.Silhouette],
            new[] { "SpriteGray_LabIcon.mat", "SpriteGray_BuildingIcon.mat", "ui_arms_buy.mat", "ui_arms_disabled.mat" }
                .Select(name => materials.Find<UIMaterial>(name)!.Tone));
    }
}
