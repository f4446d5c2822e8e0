using System.Numerics;

namespace Orvo.Runtime.Tests;

public class UIRectTests
{
    static UIRect Make(string name, UIRect? parent)
    {
        var rect = new SceneObject(name, parent?.Object).Add<UIRect>();
        return rect;
    }

    [Fact]
    public void Anchors_keep_their_distance_when_the_parent_grows()
    {
        using var stage = new Stage();
        var parent = Make("parent", null);
        parent.SetSize(new(200, 100));
        var filling = Make("filling", parent);
        filling.Fill(10, 20, 30, 40);
        var corner = Make("corner", parent);
        corner.AnchorMin = corner.AnchorMax = corner.Pivot = Vector2.One;
        corner.AnchoredPosition = new(-5, -5);
        corner.SetSize(new(20, 20));
        Assert.Equal(new(160, 40), filling.Size);
        Assert.Equal(new(95, 45, 0), corner.Object.LocalPosition);

        parent.SetSize(new(400, 200));
        Assert.Equal(new(360, 140), filling.Size);
        Assert.Equal(new(10, 20), filling.OffsetMin);
        Assert.Equal(new(-30, -40), filling.OffsetMax);
        Assert.Equal(new(195, 95, 0), corner.Object.LocalPosition);
        Assert.Equal(new(-5, -5), corner.AnchoredPosition);
    }

    [Fact]
    public void A_new_parent_keeps_what_was_asked_for()
    {
        using var stage = new Stage();
        var small = Make("small", null);
        var large = Make("large", null);
        large.SetSize(new(1000, 1000));
        var child = Make("child", small);
        child.AnchorMin = child.AnchorMax = Vector2.Zero;
        child.AnchoredPosition = new(10, 10);

        child.Object.SetParent(large.Object, keepWorldPlacement: false);
        Assert.Equal(new(10, 10), child.AnchoredPosition);
        var place = child.Object.Position;
        child.Object.SetParent(small.Object);
        Assert.Equal(place, child.Object.Position);

        var copy = large.Object.Clone();
        Assert.Equal(new(1000, 1000), copy.Get<UIRect>()!.Size);
    }
}
