using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game.Tests;

public sealed class ObjectHelperTests : IDisposable
{
    readonly Stage stage = new();
    readonly GameContext context = new();

    public void Dispose()
    {
        context.Dispose();
        stage.Dispose();
    }

    interface INamed;

    sealed class Page : Component, INamed
    {
        public int Wakes;

        protected override void OnWake() => Wakes++;
    }

    [Fact]
    public void A_copy_gets_a_component_of_its_own()
    {
        var template = ObjectHelper.CreateObject<Page>("page");
        var page = ObjectHelper.Instantiate<Page>(template)!;
        Assert.Equal([page], page.Object.GetInterfaces<INamed>().Skip(1));
        Assert.Throws<InvalidOperationException>(() => page.GetInterfaces<Page>());
    }

    [Fact]
    public void What_is_destroyed_leaves_its_parent_at_once_and_never_wakes_again()
    {
        var parent = ObjectHelper.CreateObject("parent");
        parent.SetActive(false);
        var child = ObjectHelper.CreateObject<Page>(parent, "child");
        var sleeper = new SceneObject("sleeper", parent);
        var page = sleeper.Add<Page>();
        ObjectHelper.Destroy(sleeper);
        ObjectHelper.Destroy(child);
        Assert.Empty(parent.Children);
        Assert.False(sleeper.IsDestroyed);
        stage.RunFrame();
        Assert.True(sleeper.IsDestroyed && page.Wakes == 0);
    }

    [Theory]
    [InlineData(-5, -15)]
    [InlineData(5, 15)]
    [InlineData(0, 10)]
    public void An_element_moves_away_from_the_middle(float y, float expected)
    {
        var rect = Element(new Vector2(20, 10));
        rect.Object.LocalPosition = new Vector3(0, y, 0);
        rect.SetXYPosition(3, 10);
        Assert.Equal(new Vector3(3, expected, 0), rect.Object.LocalPosition);
    }

    [Fact]
    public void An_element_is_placed_by_its_corners_and_over_others()
    {
        var rect = Element(new Vector2(20, 10));
        rect.Pivot = new Vector2(0.25f, 1);
        rect.SetRightBottomPosition(new Vector2(100, 50));
        Assert.Equal(new Vector3(85, 60, 0), rect.Object.LocalPosition);
        rect.SetWidth(40);
        Assert.Equal((new Vector2(40, 10), new Vector3(85, 60, 0)), (rect.Size, rect.Object.LocalPosition));

        var other = Element(new Vector2(64, 32));
        other.Object.LocalPosition = new Vector3(7, 8, 0);
        rect.SetRect(other);
        Span<Vector3> corners = stackalloc Vector3[4], wanted = stackalloc Vector3[4];
        rect.GetWorldCorners(corners);
        other.GetWorldCorners(wanted);
        Assert.Equal(wanted.ToArray(), corners.ToArray());
    }

    [Fact]
    public void A_shuffled_copy_holds_the_same()
    {
        var list = Enumerable.Range(0, 50).ToList();
        var shuffled = list.Shuffle();
        Assert.NotEqual(list, shuffled);
        Assert.Equal(list, shuffled.Order());
    }

    static UIRect Element(Vector2 size)
    {
        var rect = new SceneObject("element", new SceneObject("page")).Add<UIRect>();
        rect.SizeDelta = size;
        return rect;
    }
}
