using System.Numerics;

namespace Orvo.Runtime.Tests;

/// <summary>Tests pictures of 100 x 100 pixels at the places where things could go wrong.</summary>
[Collection("Windows")] // SDL opens one at a time
public sealed class DrawnInterfaceTests : IDisposable
{
    static readonly Colour red = new(1, 0, 0), green = new(0, 1, 0), blue = new(0, 0, 1);

    readonly Window window = HiddenWindow.Open(100, 100);
    readonly Stage stage = new();
    readonly SceneObject root;

    public DrawnInterfaceTests()
    {
        stage.Parts.Get<Display>().Resize(new Vector2(100));
        root = new SceneObject("canvas");
        root.Add(new Canvas { ReferenceResolution = new Vector2(100) });
    }

    public void Dispose()
    {
        stage.Dispose();
        window.Dispose();
    }

    /// <summary>Adds an element by its upper left corner.</summary>
    T Add<T>(float x, float y, float width, float height, SceneObject? parent = null) where T : Component, new()
    {
        var made = new SceneObject(typeof(T).Name, parent ?? root);
        var rect = made.Add<UIRect>();
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = new Vector2(0, 1);
        rect.SizeDelta = new Vector2(width, height);
        rect.AnchoredPosition = new Vector2(x, -y);
        return made.Add<T>();
    }

    /// <summary>Colours the upper corners of the graphic on the same object.</summary>
    sealed class Topped : MeshEffect
    {
        readonly List<UIVertex> corners = [];

        public override void Modify(UIMesh mesh)
        {
            mesh.GetTriangles(corners);
            Assert.Equal(6, corners.Count);
            float top = corners.Max(corner => corner.Position.Y);
            for (int i = 0; i < corners.Count; i++)
                corners[i] = corners[i] with { Colour = corners[i].Position.Y == top ? red : blue };
            mesh.SetTriangles(corners);
        }
    }

    sealed class Triangle : Graphic
    {
        protected override void Fill(UIMesh mesh) =>
            mesh.AddTriangle(Corner(0, 0), Corner(0, -20), Corner(20, -20), hasTexture: false);

        UIVertex Corner(float x, float y) => new() { Position = new Vector3(x, y, 0), Colour = Colour };
    }

    /// <summary>Draws a green square, with the graphic's texture on its right.</summary>
    sealed class Marked : Graphic
    {
        public required Texture Picture { get; init; }
        protected override Texture MainTexture => Picture;

        protected override void Fill(UIMesh mesh)
        {
            mesh.AddQuad(new Rect(0, 0, 20, 20), green);
            mesh.AddQuad(new Rect(20, 0, 20, 20), new Rect(0, 0, 1, 1), Colour.White);
        }
    }

    [Fact]
    public void A_graphic_shows_plain_colours_beside_its_texture_whichever_others_are_drawn_with_it()
    {
        Add<Image>(0, 0, 100, 100).Colour = Colour.White;
        Add<RawImage>(0, 0, 20, 20).Texture = new PixelTexture(1, 1) { [0, 0] = red };
        var place = Add<UIRect>(30, 40, 40, 20);
        place.Pivot = Vector2.Zero;
        place.Object.Add(new Marked { Picture = new PixelTexture(1, 1) { [0, 0] = blue } });
        AssertSeen((10, 10, red), (40, 30, green), (60, 30, blue));
    }

    [Fact]
    public void Everything_stands_where_it_should()
    {
        var picture = new PixelTexture(9, 9);
        for (int i = 0; i < 81; i++) // red on top, green in the middle
            picture[i % 9, i / 9] = i / 27 == 1 && i % 9 / 3 == 1 ? green : i >= 54 ? red : blue;

        Add<Image>(0, 0, 100, 100).Colour = Colour.White;
        Add<RawImage>(0, 0, 9, 9).Texture = picture;
        var framed = new Sprite("frame", new Vector2(9), new Border(3, 3, 3, 3));
        framed.Add(new SpritePicture(picture, 0, 0, 9, 9, 1));
        Add<Image>(20, 0, 20, 20).Sprite = framed;
        var bar = Add<Image>(50, 0, 20, 10);
        (bar.Colour, bar.FillMode, bar.FillAmount) = (red, FillMode.FromLeft, 0.5f);
        var clock = Add<Image>(80, 0, 20, 20);
        (clock.Colour, clock.FillMode, clock.FillAmount) = (red, FillMode.Clockwise, 0.25f);

        var mask = Add<Mask>(0, 30, 20, 20);
        mask.Radius = 10;
        Add<Image>(-10, 0, 40, 40, mask.Object).Colour = blue;
        var group = Add<CanvasGroup>(30, 30, 20, 20);
        group.Alpha = 0.5f;
        Add<Image>(0, 0, 20, 20, group.Object).Colour = Colour.Black;
        Add<Image>(60, 30, 20, 20).Object.Add<Topped>();
        Add<Triangle>(0, 60, 20, 20).Colour = green;
        Add<Image>(30, 60, 20, 20).Material = new UIMaterial(Tone.Grey);
        Add<Image>(30, 60, 20, 20).Colour = red with { A = 0 };

        AssertSeen(
            (1, 1, red), (1, 7, blue), (4, 4, green), // rows from the top
            (21, 10, blue), (30, 1, red), (30, 6, green), (30, 13, green), (30, 18, blue), // the frame stays three pixels wide
            (58, 5, red), (62, 5, Colour.White),
            (92, 4, red), (88, 4, Colour.White), (92, 15, Colour.White),
            (10, 40, blue), (1, 31, Colour.White), (25, 40, Colour.White),
            (40, 40, new Colour(0.5f, 0.5f, 0.5f)),
            (70, 30, red), (70, 49, blue),
            (3, 75, green), (17, 63, Colour.White));

        clock.Colour = blue;
        AssertSeen((92, 4, blue), (88, 4, Colour.White), (1, 1, red), (3, 75, green));
    }

    [Theory]
    [InlineData("new glyphs")]
    [InlineData("a finer screen")]
    public void A_text_that_was_hidden_meanwhile_is_as_sharp_as_ever(string change)
    {
        Add<Image>(0, 0, 100, 100);
        var group = Add<CanvasGroup>(0, 0, 100, 40);
        var text = Add<Text>(0, 0, 100, 40, group.Object);
        (text.Value, text.Colour) = ("Harbour", red);
        byte[] before = Draw();
        group.Alpha = 0;
        Assert.NotEqual(before, Draw());
        if (change == "new glyphs")
        {
            var large = Add<Text>(0, 50, 50, 50); // more than there is room for beside the others
            (large.Fits, large.Size, large.Value) = (false, 300, "ABCDEFGHIJKLMNOPQRSTUVWXYZ");
            Draw();
            large.Object.DestroyNow();
        }
        else
        {
            stage.Parts.Get<Display>().Resize(new Vector2(100), density: 2);
        }
        group.Alpha = 1;
        byte[] shown = Draw();
        text.MarkChanged();
        Assert.Equal(Draw(), shown);
    }

    byte[] Draw()
    {
        stage.RunFrame();
        window.Gpu.DrawTo(window.Gpu.Screen);
        stage.Parts.Get<Canvases>().Draw(window.Gpu);
        return window.Gpu.Screen.Read();
    }

    /// <summary>Draws the interface, and checks some pixels, counted from the upper left.</summary>
    void AssertSeen(params (int X, int Y, Colour Colour)[] seen)
    {
        var pixels = new Pixels(100, 100, Draw());
        Assert.All(seen, spot =>
        {
            var pixel = pixels.Row(spot.Y).Slice(spot.X * 4, 3);
            var colour = Colour.FromBytes(pixel[0], pixel[1], pixel[2]);
            var difference = new Vector3(colour.R - spot.Colour.R, colour.G - spot.Colour.G, colour.B - spot.Colour.B);
            Assert.True(difference.Length() < 0.1f, $"{spot.X} {spot.Y} is {colour}, not {spot.Colour}");
        });
    }
}
