using System.Numerics;

namespace Orvo.Runtime.Tests;

public sealed class ModelReaderTests
{
    /// <summary>
    /// The numbers of triangles were counted when the recipes were written, so a shape that changes is noticed.
    /// </summary>
    [Theory]
    [InlineData("HQ", 684, 748, 876)]
    [InlineData("GoldMill", 615, 645, 775)]
    [InlineData("Sawmill", 520, 672, 776)]
    [InlineData("Pump", 432, 601, 711)]
    [InlineData("GuildHall", 469, 655, 838)]
    [InlineData("Kiln", 437, 741, 756)]
    [InlineData("TitanStore", 270, 378, 477)]
    [InlineData("Gun", 141, 336, 492)]
    [InlineData("Mine", 125, 151, 182)]
    public void Recipes_keep_their_triangles(string name, params int[] expected)
    {
        for (int level = 1; level <= expected.Length; level++)
        {
            int found = Templates.Read(name, level).Nodes.Sum(node => node.Mesh?.Triangles ?? 0);
            Assert.InRange(found, expected[level - 1] - 6, expected[level - 1]); // a cut may leave a sliver or not
        }
    }

    [Fact]
    public void Every_template_reads_without_a_fault_and_has_a_coarse_form_that_is_lighter()
    {
        var faults = new List<string>();
        foreach (string name in Templates.Names)
        {
            var tree = Templates.Read(name, 2, faults);
            Assert.True(tree.Bounds.Size.Y > 0.1f || name.StartsWith("Ground"), name);
            foreach (var mesh in tree.Nodes.Select(node => node.Mesh).OfType<Mesh>())
                Assert.True(mesh.Coarse is null || mesh.Coarse.Triangles <= mesh.Triangles, mesh.Name);
        }
        Assert.Empty(faults);
    }

    [Theory]
    [InlineData("box='1 1 1'")]
    [InlineData("box='1 1 1' bevel='0.1'")]
    [InlineData("cylinder='0.5 1' bevel='0.1'")]
    [InlineData("sphere='0.5'")]
    [InlineData("torus='0.5 0.1'")]
    [InlineData("lathe='0.5,0 0.3,0.4 0,1'")]
    [InlineData("prism='2 1 2' hip='0.5' ridge='0.2'")]
    [InlineData("extrude='0,0 1,0 1,1 0.5,0.4 0,1' height='0.5' bevel='0.05'")]
    [InlineData("plate='0,0 1,0 0.5,1' deep='0.2'")]
    [InlineData("gear='0.6 0.4 8 0'")]
    [InlineData("blob='0.5' detail='1'")]
    public void Shapes_are_closed(string shape)
    {
        // Around a closed surface the areas of all faces cancel out, and it holds some space. Only bevelled floors, which
        // nobody sees, are smaller than what stands on them.
        var mesh = ReadOne($"<template name='t' ground='no'><shape {shape}/></template>").Root.Mesh!;
        Vector3 area = Vector3.Zero;
        float volume = 0;
        for (int i = 0; i < mesh.Indices.Length; i += 3)
        {
            var (a, b, c) = (Corner(i), Corner(i + 1), Corner(i + 2));
            area += Vector3.Cross(b - a, c - a);
            volume += Vector3.Dot(a, Vector3.Cross(b, c)) / 6;
        }
        Assert.True(MathF.Abs(area.X) < 1e-3f && MathF.Abs(area.Z) < 1e-3f && area.Y is > -1e-3f and < 0.8f, $"open by {area}");
        Assert.True(volume > 0.01f, $"holds {volume}");

        Vector3 Corner(int index) => mesh.Corners[(int)mesh.Indices[index]].Place;
    }

    /// <summary>A box of twelve triangles; the shape that is added to it adds so many that can be seen.</summary>
    [Theory]
    [InlineData("<shape box='0.5 0.5 0.5' y='0.25'/>", 0)] // within it
    [InlineData("<shape box='0.5 1 0.5' y='0.75'/>", 10)] // halfway through its top: all but the floor
    [InlineData("<shape box='0.5 0.5 0.5' x='2'/>", 12)] // beside it
    [InlineData("<node name='arm'><shape box='0.5 0.5 0.5' y='0.25'/></node>", 12)] // within it, but it may move
    [InlineData("<shape lathe='0.2,0 0.2,-0.4' sides='4' x='2'/>", 12)] // inside out: one looks through its near walls
    public void Faces_that_nobody_can_see_are_left_out(string added, int seen)
    {
        var tree = ReadOne($"<template name='t' ground='no'><shape box='1 1 1'/>{added}</template>");
        Assert.Equal(12 + seen, tree.Nodes.Sum(node => node.Mesh?.Triangles ?? 0));
    }

    /// <summary>A box of plaster, and what is added to it.</summary>
    [Theory]
    [InlineData("<shape box='0.5 1 0.5' x='0.5' colour='roof'/>", true)] // its top continues that of the box
    [InlineData("<shape box='0.5 0.999 0.5' x='0.5' colour='roof'/>", true)] // so near that the depth buffer cannot tell
    [InlineData("<shape box='0.5 0.98 0.5' x='0.5' colour='roof'/>", false)] // a little lower
    [InlineData("<shape box='0.5 1 0.5' x='0.75' colour='roof'/>", false)] // side by side
    [InlineData("<shape box='0.5 0.5 0.5' y='0.5' colour='roof'/><shape box='2 1 2' y='0.6'/>", false)] // under a roof
    [InlineData("<node><shape box='0.5 1 0.5' x='0.5' colour='roof'/></node>", false)] // it may move or be hidden
    [InlineData("<shape box='0.5 1 0.5' x='0.5'/>", false)] // of one colour: whichever wins, one sees the same
    [InlineData("<shape box='0.5 1 0.5' x='0.5' sway='1'/>", false)] // also while it leans in the wind
    [InlineData("<shape box='0.5 1 0.5' x='0.5' glow='0.5'/>", true)] // of one colour only by day
    [InlineData("<shape box='0.5 1 0.5' x='0.5' colour='team'/>", true)]
    [InlineData("<group x='3'><shape box='1 1 1' colour='team'/><shape box='1 1 1' x='0.5' colour='team' shade='0.5'/></group>",
        false)] // both have the side's colour, which no shade changes
    [InlineData("<shape box='4 1 4'/><shape box='1 2 1' x='-1'/>", true)] // of one colour, but only one is dark beside the wall
    [InlineData("<shape cylinder='0.5 1' x='3' sides='6' row='2 0.5 0 0'/>", false)] // two copies of one shape
    [InlineData("<shape lathe='0.5,0 0.5,1 0,1' second='roof' x='3' row='2 0.5 0 0'/>", true)] // whose sides have two colours
    public void Shapes_that_flicker_because_they_share_a_plane_are_found(string added, bool flickers)
    {
        var tree = ReadOne($"<template name='t'><shape box='1 1 1'/>{added}</template>");
        Assert.Equal(flickers, SharedPlanes.Find(tree).Count > 0);
    }

    [Fact]
    public void A_turning_part_rests_where_the_template_puts_it_and_turns_around_the_upright()
    {
        using var stage = new Stage();
        var objects = Templates.Read("Gun").Build(new SceneObject("gun"));
        var head = Array.Find(objects, part => part.Name == "head")!;
        var barrels = Array.Find(objects, part => part.Name == "barrels")!;
        AssertNear(new Vector3(0, 0, 82), head.LocalEulerAngles);
        AssertNear(Angles.Rotation(-14, 262, 0), barrels.Rotation);
        head.LocalEulerAngles = new Vector3(0, 0, 90);
        AssertNear(-Vector3.UnitX, Vector3.Normalize(barrels.Forward with { Y = 0 }));
    }

    [Fact]
    public void Broken_values_cost_their_shape_and_are_told_once_with_their_line()
    {
        var faults = new List<string>();
        var tree = ReadOne(
            """
            <template name="t">
              <shape box="1 one 1"/>
              <shape box="1 1 1" colour="purple-ish" x="0.1.2"/>
              <shape bux="1 1 1"/>
              <shape beam="0,0,0" thick="0.1"/>
              <use template="Nowhere"/>
              <use template="t"/>
              <group around="3"><shape cylinder="1"/></group>
            </template>
            """,
            faults);
        Assert.NotNull(tree.Root.Mesh);
        Assert.Equal(["2", "3", "3", "4", "4", "5", "6", "7", "8"], faults.Order());
    }

    [Fact]
    public void Baked_meshes_come_back_from_their_file()
    {
        var tree = Templates.Read("Sawmill", 2);
        var file = new MeshFile();
        file.Add(tree, 2);
        var stream = new MemoryStream();
        file.Write(stream);
        byte[] bytes = stream.ToArray();
        var again = Templates.Read("Sawmill", 2, baked: ReadFile(bytes));
        Assert.Equal(tree.Bounds, again.Bounds);
        Assert.Equal(tree.Nodes.Select(node => node.Mesh?.Triangles), again.Nodes.Select(node => node.Mesh?.Triangles));
        Assert.Equal(tree.Root.Mesh!.Corners[7], again.Root.Mesh!.Corners[7]);
        Assert.Equal(tree.Root.Mesh.Coarse!.Triangles, again.Root.Mesh.Coarse!.Triangles);
        var mended = Templates.Read("Sawmill", 2, baked: ReadFile(bytes[..^100]));
        Assert.Equal(tree.Root.Mesh.Triangles, mended.Root.Mesh!.Triangles);
        Assert.Throws<InvalidDataException>(() => ReadFile(bytes[..7]));

        static MeshFile ReadFile(byte[] bytes) => MeshFile.Read(bytes);
    }

    static ModelTree ReadOne(string xml, List<string>? faults = null)
    {
        var element = Element.Read(new StringReader(xml), "t.xml", fault => faults?.Add(fault.Split(':')[1]))!;
        return new ModelReader(name => name == "t" ? element : null).Read(element);
    }

    static void AssertNear(Quaternion expected, Quaternion found) =>
        Assert.True(MathF.Abs(Quaternion.Dot(expected, found)) > 0.9999f, $"{expected} is not {found}");

    static void AssertNear(Vector3 expected, Vector3 found) =>
        Assert.True((expected - found).Length() < 0.01f, $"{expected} is not {found}");
}
