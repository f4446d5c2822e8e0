using System.Numerics;
using System.Runtime.CompilerServices;

namespace Orvo.Runtime.Tests;

/// <summary>Tests small pictures that the software driver draws.</summary>
[Collection("Windows")] // SDL opens one at a time
public sealed class SceneRendererTests : IDisposable
{
    const int Size = 64;
    static readonly Colour red = new(1, 0, 0), green = new(0, 1, 0);

    readonly Window window = HiddenWindow.Open(Size, Size);
    readonly Stage stage = new();
    readonly SceneRenderer renderer;
    readonly Camera camera;

    public SceneRendererTests()
    {
        stage.Parts.Get<Display>().Resize(new Vector2(Size));
        renderer = new SceneRenderer(stage, window.Gpu) { Quality = Quality.Full };
        camera = new SceneObject("camera").Add(new Camera { Clear = CameraClear.Colour, Background = Colour.Black });
        camera.Object.Position = new Vector3(0, 0, -10);
    }

    public void Dispose()
    {
        stage.Dispose();
        renderer.Dispose();
        window.Dispose();
    }

    [Theory]
    [InlineData(Quality.Full)]
    [InlineData(Quality.Sharp)]
    [InlineData(Quality.Plain)]
    public void The_same_frame_is_the_same_picture(Quality quality)
    {
        renderer.Quality = quality;
        Templates.Read("Sawmill", 3).Create().Position = new Vector3(0, -2, 0);
        stage.RunFrames(20);
        byte[] first = Draw();
        Assert.Equal(first, Draw());
        Assert.Contains(first, part => part is > 20 and < 250);
    }

    [Fact]
    public void What_is_destroyed_does_not_stay_in_memory_until_the_next_picture()
    {
        var gone = AddAndDestroy();
        GC.Collect();
        Assert.False(gone.IsAlive);

        [MethodImpl(MethodImplOptions.NoInlining)] // or this method's frame would keep the tree alive
        WeakReference AddAndDestroy()
        {
            var tree = Templates.Read("TreeRound").Create();
            tree.DestroyNow();
            return new WeakReference(tree);
        }
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(3, false)]
    public void Without_a_shadow_map_what_stands_on_land_darkens_it_and_what_flies_does_not(float height, bool darkens)
    {
        renderer.Quality = Quality.Sharp;
        (camera.Object.Position, camera.Object.Rotation) = (new Vector3(0, 16, 0), Angles.Rotation(90, 0, 0));
        new SceneObject("land").Add(new Landscape { Map = new LandMap(Vector2.Zero, static _ => 20) });
        var tree = Templates.Read("TreeRound").Create();
        tree.Position = new Vector3(0, height, 0);
        int with = Draw().Sum(part => part);
        tree.GetInChildren<MeshRenderer>()!.CastsShadow = false;
        Assert.Equal(darkens, with < Draw().Sum(part => part));
    }

    [Theory]
    [InlineData(Quality.Full)]
    [InlineData(Quality.Sharp)]
    public void The_sky_is_seen_whatever_else_there_is(Quality quality)
    {
        renderer.Quality = quality;
        camera.Clear = CameraClear.Sky;
        byte[] empty = Draw();
        Assert.All(Enumerable.Range(0, Size * Size), pixel => Assert.InRange(empty[pixel * 4 + 2], 100, 255));

        var corners = new MeshCorner[6];
        new SceneObject("behind") { Position = new Vector3(0, 0, -20) }
            .Add(new MeshRenderer { Mesh = new Mesh(corners, [3, 4, 5]) });
        Assert.Equal(empty, Draw());
    }

    [Fact]
    public void Ground_has_no_gaps()
    {
        // An uneven shore, so that large and small pieces of ground meet everywhere; a gap would show the red behind.
        renderer.Quality = Quality.Sharp;
        (camera.Object.Rotation, camera.Background) = (Angles.Rotation(70, 20, 0), red);
        new SceneObject("land").Add(new Landscape
        {
            Map = new LandMap(Vector2.Zero, static at => 4 * MathF.Sin(at.X * 0.3f) * MathF.Cos(at.Y * 0.23f)),
        });
        for (int i = 0; i < 100; i++)
        {
            camera.Object.Position = new Vector3(i % 10 * 3.7f, 9, i / 10 * 3.1f);
            byte[] picture = Draw();
            for (int k = 0; k < picture.Length; k += 4)
                Assert.False(picture[k] > 250 && picture[k + 1] < 5, $"a gap at {k / 4 % Size}, {k / 4 / Size} of picture {i}");
        }
    }

    [Fact]
    public void Things_are_seen_where_they_stand_however_they_got_there()
    {
        var group = new SceneObject("group");
        var cube = AddCube(group, red);
        Assert.True(IsAt(red, 0, 0));
        for (int i = 0; i < 40; i++) // by now it counts as still
            Draw();
        group.Position = new Vector3(2, 0, 0);
        Assert.True(IsAt(red, 2, 0) && !IsAt(red, 0, 0));
        cube.Object.LocalPosition = new Vector3(0, 2, 0);
        Assert.True(IsAt(red, 2, 2));
        camera.Layers = ~(1 << 3);
        cube.Object.Layer = 3;
        Assert.False(IsAt(red, 2, 2));
        cube.Object.Layer = 0;
        group.SetActive(false);
        Assert.False(IsAt(red, 2, 2));
        group.SetActive(true);
        Assert.True(IsAt(red, 2, 2));
        cube.Object.DestroyNow();
        Assert.False(IsAt(red, 2, 2));
    }

    [Fact]
    public void A_copied_material_colours_its_own_renderer_and_a_shared_one_all()
    {
        var left = AddCube(new SceneObject("left") { Position = new Vector3(-2, 0, 0) }, red);
        var right = AddCube(new SceneObject("right") { Position = new Vector3(2, 0, 0) }, red);
        Assert.Same(left.SharedMaterial, right.SharedMaterial);
        left.Material.SetColour(Material.AddColourProperty, green);
        Assert.True(IsAt(green, -2, 0) && IsAt(red, 2, 0));
        right.SharedMaterial = left.SharedMaterial;
        Assert.True(IsAt(green, 2, 0));
        left.SharedMaterial.SetColour(Material.AddColourProperty, Colour.Clear);
        Assert.True(IsAt(red, -2, 0) && IsAt(red, 2, 0));
        left.SharedMaterial.SetFloat("_Alpha", 0);
        Assert.False(IsAt(red, -2, 0) || IsAt(red, 2, 0));
    }

    [Fact]
    public void A_thing_that_shows_through_changes_the_picture_only_where_it_is_hidden()
    {
        var soldier = AddCube(new SceneObject("soldier") { Position = new Vector3(0, 0, 3) }, green);
        byte[] inTheOpen = Draw();
        soldier.ShowsThrough = true;
        Assert.Equal(inTheOpen, Draw());

        AddCube(new SceneObject("wall") { LocalScale = new Vector3(2) }, red);
        byte[] through = Draw();
        soldier.ShowsThrough = false;
        byte[] hidden = Draw();
        Assert.NotEqual(hidden, through);
        soldier.Enabled = false;
        Assert.Equal(hidden, Draw());
    }

    [Fact]
    public void Sheets_lie_over_each_other_by_layer_and_order_not_by_distance()
    {
        Stage.Current.Parts.Get<Layers>().SortingNames = ["Default", "Ground", "Actor"];
        AddSheet(red, "Actor", 0, z: 3);
        AddSheet(green, "Ground", 5, z: 0);
        Assert.True(IsAt(red, 0, 0));
        AddSheet(green, "Actor", 1, z: 5);
        Assert.True(IsAt(green, 0, 0));
    }

    [Fact]
    public void A_solid_particle_looks_like_a_thing_of_its_form()
    {
        var form = Templates.Read("Anchor").Create();
        form.Position = new Vector3(1, -1, 0);
        form.LocalScale = new Vector3(1.5f);
        form.Rotation = Angles.Rotation(20, 100, -30) * Angles.Rotation(50, 10, 70);
        byte[] thing = Draw();
        form.SetActive(false);

        var particles =
            new SceneObject("particles") { Position = new Vector3(1, -1, 0), Rotation = Angles.Rotation(20, 100, -30) };
        particles.Add(new ParticleRenderer { Form = form });
        var system = particles.Add<ParticleSystem>();
        system.Emit(1);
        system.Particles[0] = system.Particles[0] with { Rotation = new Vector3(50, 10, 70), StartSize = new Vector3(1.5f) };
        byte[] particle = Draw();
        int different = thing.Zip(particle).Count(pair => Math.Abs(pair.First - pair.Second) > 60);
        Assert.True(different < thing.Length / 100, $"{different} of {thing.Length} differ.");
        Assert.Contains(particle, part => part is > 60 and < 250);
    }

    [Fact]
    public void Particles_that_a_small_thing_has_left_behind_are_seen_where_they_lie()
    {
        var particles = TemplateReader.Read("""<template><particles space="World" width="10" life="9"/></template>""")!.Clone()
            .Children[0].Get<ParticleSystem>()!;
        particles.Object.LocalScale = new Vector3(0.1f);
        particles.StartColour = red;
        particles.Emit(new ParticleBirth(Vector3.Zero), 1);
        particles.Emit(new ParticleBirth(new Vector3(20, 0, 0)), 1); // the middle between them is out of sight
        Assert.True(IsAt(red, 0, 0));
    }

    [Fact]
    public void A_long_picture_is_seen_while_its_middle_is_out_of_sight()
    {
        new SceneObject("strip") { Position = new Vector3(0, 8, 0), LocalScale = new Vector3(1, 20, 1) }
            .Add(new SpriteRenderer { Colour = red });
        Assert.True(IsAt(red, 0, 0));
    }

    [Fact]
    public void Pictures_lines_and_trails_are_seen_where_they_lie()
    {
        new SceneObject("sprite") { LocalScale = new Vector3(3) }.Add(new SpriteRenderer { Colour = red });
        Assert.True(IsAt(red, 0, 0) && IsAt(red, 1, 1) && !IsAt(red, 0, 2));
        var line = new SceneObject("line")
            .Add(new LineRenderer { StartColour = green, EndColour = green, StartWidth = 1, EndWidth = 1, SortingOrder = 1 });
        line.SetPoints([new(-2, 1, 0), new(2, 1, 0)]);
        Assert.True(IsAt(green, 0, 1) && IsAt(green, 1.8f, 1) && IsAt(red, 0, 0));
        line.Enabled = false;
        Assert.True(IsAt(red, 0, 1));
        var trail = new SceneObject("trail") { Position = new Vector3(-2, -1, 0) }.Add(
            new TrailRenderer { StartColour = green, EndColour = green, StartWidth = 1, EndWidth = 1, SortingOrder = 1 });
        stage.RunFrame();
        trail.Object.Position = new Vector3(2, -1, 0);
        stage.RunFrame();
        Assert.True(IsAt(green, 0, -1) && IsAt(red, 0, 0));
    }

    [Fact]
    public void A_camera_with_a_texture_draws_one_layer_on_a_clear_ground()
    {
        AddCube(new SceneObject("seen") { Layer = 6 }, red);
        AddCube(new SceneObject("not seen") { Position = new Vector3(2, 0, 0) }, green);
        camera.Layers = 1 << 6;
        camera.Background = Colour.Clear;
        camera.Target = new RenderTexture(32, 32);
        camera.DrawNow();
        byte[] pixels = camera.Target.Read();
        Assert.Equal(255, pixels[(16 * 32 + 16) * 4 + 3]);
        Assert.All(Enumerable.Range(0, 32), y => Assert.Equal(0, pixels[(y * 32 + 31) * 4 + 3]));
        camera.Target.Dispose();
    }

    [Fact]
    public void Textures_lie_the_right_way_up_and_repeat()
    {
        var texture = new PixelTexture(2, 2) { [0, 0] = red, [1, 0] = red, [0, 1] = green, [1, 1] = green };
        var mesh = Mesh.Quad();
        foreach (ref var corner in mesh.Corners)
            corner.Place *= 4;
        var sheet = new SceneObject("sheet").Add(new MeshRenderer { Mesh = mesh });
        sheet.Material.Texture = texture;
        Assert.True(IsAt(red, 0, -1.5f) && IsAt(green, 0, 1.5f));
        sheet.Material.TextureOffset = new Vector2(-0.5f, -0.5f);
        Assert.True(IsAt(green, 0, -1) && IsAt(red, 0, 1));
        sheet.Material.SetFloat("_Distance", 50);
        Assert.False(IsAt(green, 0, -1) || IsAt(red, 0, 1));
    }

    byte[] Draw()
    {
        renderer.Draw();
        return window.Gpu.Screen.Read();
    }

    /// <summary>Whether a colour dominates at a point of the upright plane through the origin.</summary>
    bool IsAt(Colour colour, float x, float y)
    {
        var point = camera.WorldToScreenPoint(new Vector3(x, y, 0));
        int at = ((Size - 1 - (int)point.Y) * Size + (int)point.X) * 4;
        byte[] pixels = Draw();
        int seen = pixels[at], other = pixels[at + 1];
        return colour == red ? seen > 60 && seen > other * 2 : other > 60 && other > seen * 2;
    }

    static MeshRenderer AddCube(SceneObject parent, Colour colour)
    {
        var solid = new Solid { Skin = new Skin(new Vector3(colour.R, colour.G, colour.B)) };
        solid.AddBox(Vector3.One, 0, Vector2.One);
        var cube = new SceneObject("cube", parent) { Layer = parent.Layer };
        cube.LocalPosition = new Vector3(0, -0.5f, 0);
        return cube.Add(new MeshRenderer { Mesh = solid.Bake(hasGround: false) });
    }

    static void AddSheet(Colour colour, string layer, int order, float z)
    {
        var mesh = Mesh.Quad();
        foreach (ref var corner in mesh.Corners)
            corner.Colour = colour;
        new SceneObject("sheet") { Position = new Vector3(0, 0, z) }.Add(
            new MeshRenderer { Mesh = mesh, SortingLayer = layer, SortingOrder = order });
    }
}
