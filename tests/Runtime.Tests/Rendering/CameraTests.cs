using System.Numerics;

namespace Orvo.Runtime.Tests;

public sealed class CameraTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Points_of_the_screen_and_of_the_world_lead_to_each_other(bool isFlat)
    {
        using var stage = new Stage();
        var camera = MakeCamera(isFlat);
        var place = new Vector3(3, 1.5f, 7);
        var seen = camera.WorldToScreenPoint(place);
        Assert.True((camera.ScreenToWorldPoint(seen) - place).Length() < 1e-3f);
        var ray = camera.ScreenPointToRay(new Vector2(seen.X, seen.Y));
        Assert.True(ray.Hits(place, Vector3.UnitY, out float distance));
        Assert.True((ray.At(distance) - place).Length() < 1e-3f);
    }

    [Fact]
    public void The_middle_of_its_viewport_looks_straight_ahead_and_up_is_up()
    {
        using var stage = new Stage();
        stage.Parts.Get<Display>().Resize(new Vector2(1000, 500));
        var camera = MakeCamera(false);
        camera.Viewport = new Rect(0.5f, 0, 0.5f, 1);
        var ahead = camera.Object.Position + camera.Forward * 10;
        var middle = camera.WorldToScreenPoint(ahead);
        Assert.True((middle - new Vector3(750, 250, 10)).Length() < 1e-2f, $"{middle}");
        Assert.True(camera.WorldToScreenPoint(ahead + Vector3.UnitY).Y > middle.Y);
        Assert.True(camera.WorldToScreenPoint(ahead + camera.Object.Right).X > middle.X);
        Assert.True(camera.WorldToScreenPoint(camera.Object.Position - camera.Forward).Z < 0);
    }

    static Camera MakeCamera(bool isFlat)
    {
        var camera = new SceneObject("camera").Add(new Camera { IsFlat = isFlat });
        camera.Object.Position = new Vector3(-10, 20, -10);
        camera.Object.EulerAngles = new Vector3(48, 45, 0);
        return camera;
    }
}
