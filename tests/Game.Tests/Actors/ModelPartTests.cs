using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game.Tests;

/// <summary>The small things that models are made of.</summary>
public sealed class ModelPartTests : IDisposable
{
    readonly TestGame game = new();

    public void Dispose() => game.Dispose();

    static T Built<T>(T area) where T : AreaModel
    {
        var home = new SceneObject("area");
        home.Add<MeshRenderer>();
        home.Add<LineRenderer>();
        home.Add(area).Build();
        return area;
    }

    [Theory]
    [InlineData(0.5f, 5)]
    [InlineData(4, 28)]
    [InlineData(30, 70)]
    public void A_ring_lies_on_both_sides_of_its_radius(float radius, int segments)
    {
        var corners = Built(new RangeModel { size = [radius], width = 0.5f }).Object.Get<MeshRenderer>()!.Mesh!.Corners.ToArray();
        Assert.Equal(2 * (segments + 1), corners.Length);
        Assert.All(corners, (corner, i) => Assert.Equal(radius + (i % 2 == 0 ? -0.25 : 0.25), corner.Place.Length(), 0.001));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_fan_outlines_what_its_range_reaches(bool isInner)
    {
        var fan = Built(new SectorModel { size = [8], angle = 90, inverse = isInner }).Object;
        var range = new DefenseRange(0, 8.01f, 90.1f);
        var rim = fan.Get<LineRenderer>()!.Points.ToArray()[1..^1].Select(point => Vector3.Transform(point, fan.Rotation));
        Assert.All(rim, point => Assert.True(range.Contains(point) && MathF.Abs(point.Y) < 0.01f));
        Assert.Equal(8 * MathF.Sqrt(2), Vector3.Distance(rim.First(), rim.Last()), 0.01);
    }

    [Theory]
    [InlineData(RectModel.Type.Normal)]
    [InlineData(RectModel.Type.Sliced)]
    [InlineData(RectModel.Type.Tiled)]
    public void A_rectangle_has_its_size_however_its_texture_is_laid(RectModel.Type type)
    {
        var mesh = Built(new RectModel { size = [6, 3], type = type, border = 0.25f }).Object.Get<MeshRenderer>()!.Mesh!;
        var places = mesh.Corners.ToArray().Select(corner => corner.Place);
        Assert.Equal(MathF.Sqrt(45), Vector3.Distance(places.Aggregate(Vector3.Min), places.Aggregate(Vector3.Max)), 0.001);
    }

    [Theory]
    [InlineData(false, "1 2 3 0 1 2 3 0")]
    [InlineData(true, "1 2 3 3 2 1 0 0")]
    public void A_texture_goes_through_its_cells(bool pingpong, string cells)
    {
        var renderer = new SceneObject("flag").Add(new MeshRenderer { Material = new Material("cloth", Surface.Sheet) });
        var animation = renderer.Object.Add(new TexOffsetAnimation
        {
            aniRenderer = renderer, offsetAni = true, pingpong = pingpong, animationSpeed = 0.1f, animationCount = new(2, 2),
        });
        Assert.Equal(cells, string.Join(' ', Enumerable.Range(0, 8).Select(_ =>
        {
            animation.Advance(0.101f);
            return Vector2.Dot(renderer.Material!.TextureOffset, new(2, 4));
        })));
    }

    [Theory]
    [InlineData(2, 3, true)]
    [InlineData(2, 4, false)]
    [InlineData(-1, -6, false)]
    [InlineData(int.MaxValue, int.MaxValue, false)]
    public void A_point_cache_must_hold_what_its_head_promises(int points, int samples, bool isRead)
    {
        byte[] file = [.. new byte[16], .. BitConverter.GetBytes(points), .. new byte[8], .. BitConverter.GetBytes(samples),
            .. new byte[72]];
        Assert.Equal(isRead, VertexAnimator.PointCacheFile.Parse(file) is { vertexCoords.Length: 6 });
        Assert.Null(VertexAnimator.PointCacheFile.Parse(file[..20]));
    }

    [Fact]
    public void A_point_cache_is_played_round_and_round()
    {
        var renderer = Built(new RectModel { size = [1, 1], type = RectModel.Type.Normal }).Object.Get<MeshRenderer>()!;
        byte[] file = [.. new byte[16], .. BitConverter.GetBytes(4), .. new byte[8], .. BitConverter.GetBytes(3),
            .. Enumerable.Range(0, 3 * 4 * 3).SelectMany(number => BitConverter.GetBytes((float)number))];
        var animator = renderer.Object.Add(new VertexAnimator { cacheFile = new TextAsset(file), fps = 10 });
        Assert.Equal([9, 21, 33, 9], Enumerable.Range(0, 4).Select(_ =>
        {
            animator.Advance(0.101f);
            return renderer.Mesh!.Corners[3].Place.X;
        }));
    }
}
