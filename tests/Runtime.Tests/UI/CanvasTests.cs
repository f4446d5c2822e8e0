/*
 * Checks a Canvas from layout through touch to drawing. Add makes square images, 100 units wide
 * unless told otherwise, centred at an offset from their parent's centre, and Order names the
 * canvas's graphics from back to front. In all but the last test no frame is run between a change
 * and the question, so the canvas must notice changes when it is asked.
 */
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Orvo.Runtime.Tests;

public sealed class CanvasTests : IDisposable
{
    readonly Stage stage = new();
    readonly Canvas canvas = new SceneObject("canvas").Add<Canvas>();
    readonly List<string> lines = [];

    public CanvasTests() => stage.Log.Listener = lines.Add;

    public void Dispose() => stage.Dispose();

    Image Add(string name, SceneObject? parent = null, float x = 0, float y = 0, float size = 100)
    {
        var image = new SceneObject(name, parent ?? canvas.Object).Add<Image>();
        image.Rect.SetSize(new Vector2(size));
        image.Rect.AnchoredPosition = new Vector2(x, y);
        return image;
    }

    string Order => string.Join(" ", canvas.Graphics.Select(graphic => graphic.Object.Name));

    /// <summary>
    /// At match -1 the scale is the smaller of width / 1280 and height / 720, so 1024 x 768 takes
    /// 0.8 and shows 1280 x 960. Match 0 goes by the width alone (2560 / 1280 = 2, 1080 / 2 = 540),
    /// match 1 by the height.
    /// </summary>
    [Theory]
    [InlineData(1280, 720, -1, 1280, 720)]
    [InlineData(1920, 1080, -1, 1280, 720)]
    [InlineData(1024, 768, -1, 1280, 960)]
    [InlineData(2560, 1080, -1, 1706.6667, 720)]
    [InlineData(2560, 1080, 0, 1280, 540)]
    [InlineData(1024, 768, 1, 960, 720)]
    public void It_shows_the_whole_reference_resolution(float width, float height, float match, float unitsWide, float unitsHigh)
    {
        canvas.Match = match;
        stage.Parts.Get<Display>().Resize(new Vector2(width, height));
        Assert.Equal(unitsWide, canvas.Rect.Size.X, 0.01f);
        Assert.Equal(unitsHigh, canvas.Rect.Size.Y, 0.01f);
        Assert.Equal(canvas.Rect.Rect.Max, canvas.FromScreen(new Vector2(width, height)));
        var point = new Vector2(100, 200);
        Assert.True(Vector2.Distance(point, canvas.ToScreen(canvas.FromScreen(point))) < 0.01f);
    }

    [Fact]
    public void Later_ones_lie_on_top_and_hidden_ones_are_gone()
    {
        var a = Add("a");
        var b = Add("b");
        var inner = Add("inner", a.Object);
        // A parent comes before its children, and a later sibling after the earlier one's whole
        // family.
        Assert.Equal("a inner b", Order);

        a.Object.MoveToFront();
        Assert.Equal("b a inner", Order);
        inner.Object.SetParent(b.Object);
        Assert.Equal("b inner a", Order);
        var group = b.Object.Add<CanvasGroup>();
        group.Alpha = 0;
        Assert.Equal("a", Order);
        Assert.Null(inner.Canvas);
        group.Alpha = 0.5f;
        a.Object.SetActive(false);
        Assert.Equal("b inner", Order);
        b.Object.DestroyNow();
        Assert.Equal("", Order);
    }

    [Fact]
    public void What_is_destroyed_is_released_although_nothing_is_drawn()
    {
        var gone = AddAndDestroy();
        Assert.Equal("", Order);
        GC.Collect();
        Assert.False(gone.IsAlive);

        [MethodImpl(MethodImplOptions.NoInlining)] // or this method's frame would keep the image alive
        WeakReference AddAndDestroy()
        {
            var image = Add("a");
            // Asking for Order makes the canvas list the image, so the test also covers that list
            // letting go of it.
            Assert.Equal("a", Order);
            image.Object.DestroyNow();
            return new WeakReference(image);
        }
    }

    [Fact]
    public void Pointers_touch_only_what_masks_show()
    {
        var area = Add("area");
        area.Object.Add<Mask>().Radius = 20;
        // The content reaches far beyond the area, so the mask alone sets the limit at 50 from the
        // centre.
        var content = Add("content", area.Object, size: 400);
        Assert.True(canvas.Touches(content, new Vector2(0, 49)));
        Assert.False(canvas.Touches(content, new Vector2(0, 51)));
        // The corner's circle has its centre at (30, 30) and radius 20, and this point is about
        // 25.5 away from it. The mask's own image is not cut, as the next line shows.
        Assert.False(canvas.Touches(content, new Vector2(48, 48))); // outside the round corner
        Assert.True(canvas.Touches(area, new Vector2(48, 48)));

        area.Rect.AnchoredPosition = new Vector2(0, 100);
        Assert.False(canvas.Touches(content, new Vector2(0, 49)));
        Assert.True(canvas.Touches(content, new Vector2(0, 51)));
    }

    [Fact]
    public void Low_controls_are_met_from_a_little_above_and_below()
    {
        var button = Add("button", size: 36);
        Assert.False(canvas.Touches(button, new Vector2(0, 27)));
        button.Object.Add<Button>();
        // Half the height is 18, and a Button adds a margin of between 9 and 11 units above and
        // below, but none at the sides.
        Assert.True(canvas.Touches(button, new Vector2(0, -27)));
        Assert.False(canvas.Touches(button, new Vector2(0, 29)));
        Assert.False(canvas.Touches(button, new Vector2(19, 0)));
    }

    [Fact]
    public void Low_controls_leave_the_edge_of_a_balloon_in_the_world_to_it()
    {
        var button = Add("button", size: 36);
        button.Object.Add<Button>();
        var world = new SceneObject("world").Add<Canvas>();
        world.IsInWorld = true;
        // The ray starts at the point's canvas coordinates and runs along z, so both canvases
        // share one set of x and y.
        stage.Parts.Get<Canvases>().FindRay = point => new Ray(new Vector3(canvas.FromScreen(point), -1), Vector3.UnitZ);
        var balloon = Add("balloon", world.Object, y: -50, size: 80);
        // -22 lies in the button's lower margin and inside the balloon, which spans -90 to -10.
        // The margin gives way once the balloon is a Button too; the button's own area, down to
        // -18, does not.
        Assert.True(canvas.Touches(button, new Vector2(0, -22)));
        balloon.Object.Add<Button>();
        Assert.False(canvas.Touches(button, new Vector2(0, -22)));
        Assert.True(canvas.Touches(button, new Vector2(0, -17)));
        Assert.True(canvas.Touches(button, new Vector2(0, 22)));
    }

    [Fact]
    public void What_is_missing_has_a_stand_in_and_one_line_in_the_log()
    {
        var gpu = new EmptyGpu();
        Add("a").Skin = "nothing";
        Add("b").Skin = "nothing";
        Add("c").Sprite = null;
        stage.RunFrames(2);
        stage.Parts.Get<Canvases>().Draw(gpu);
        Assert.Equal("The style file has no skin \"nothing\".", Assert.Single(lines));
        // Three images with two triangles each: the missing skin and the null sprite are still
        // drawn, and the null sprite logs nothing.
        Assert.Equal(6, gpu.Triangles);
    }
}
