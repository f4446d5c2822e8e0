using System.Numerics;

namespace Orvo.Runtime.Tests;

public sealed class LineTests : IDisposable
{
    readonly Stage stage = new();

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// A line of width 2 on the ground, with a right angle to the right in the middle: its left and right edge from above.
    /// </summary>
    static (Vector2[] Left, Vector2[] Right) Bent(int bendCorners)
    {
        var look = new BandLook(2, 2, Colour.White, Colour.Black) { BendCorners = bendCorners, Normal = Vector3.UnitY };
        ReadOnlySpan<Vector3> points = [new(0, 0, 0), new(0, 0, 10), new(10, 0, 10)];
        var corners = new SheetCorner[Band.Pairs(points.Length, look) * 2];
        Band.Fill(points, look, default, corners);
        var places = corners.Select(corner => Vector2.Round(new Vector2(corner.Place.X, corner.Place.Z) * 100) / 100).ToArray();
        return ([.. places.Where((_, i) => i % 2 == 0)], [.. places.Where((_, i) => i % 2 == 1)]);
    }

    [Fact]
    public void A_bend_is_pointed_or_round_outside_and_meets_in_one_point_inside()
    {
        var (left, right) = Bent(0);
        Assert.Equal([new(-1, 0), new(-1, 11), new(10, 11)], left);
        Assert.Equal([new(1, 0), new(1, 9), new(10, 9)], right);

        (left, right) = Bent(2);
        Assert.Equal([new(-1, 0), new(-1, 10), new(-0.71f, 10.71f), new(0, 11), new(10, 11)], left);
        Assert.Equal([new(1, 0), new(1, 9), new(1, 9), new(1, 9), new(10, 9)], right);
    }

    [Fact]
    public void The_ends_of_a_closed_line_meet()
    {
        var look = new BandLook(2, 2, Colour.White, Colour.White) { IsClosed = true, Normal = Vector3.UnitY };
        ReadOnlySpan<Vector3> square = [default, new(0, 0, 10), new(10, 0, 10), new(10, 0, 0), default];
        var corners = new SheetCorner[Band.Pairs(square.Length, look) * 2];
        Band.Fill(square, look, default, corners);
        Assert.Equal((corners[0].Place, corners[1].Place), (corners[^2].Place, corners[^1].Place));
        Assert.True(Vector3.Distance(new Vector3(-1, 0, -1), corners[0].Place) < 0.001f);
    }

    [Fact]
    public void Points_in_one_place_or_a_way_back_leave_no_broken_corners()
    {
        var look = new BandLook(1, 0, Colour.White, Colour.White) { BendCorners = 3 };
        ReadOnlySpan<Vector3> points = [default, default, Vector3.UnitX, Vector3.UnitX, default, default];
        var corners = new SheetCorner[Band.Pairs(points.Length, look) * 2];
        Band.Fill(points, look, new Vector3(0, 0, -5), corners);
        Assert.All(corners, corner => Assert.True(corner.Place.Length() < 3));
    }

    [Fact]
    public void A_trail_is_as_long_as_the_way_of_its_time()
    {
        var trail = new SceneObject("rocket").Add(new TrailRenderer { Time = 0.5f });
        for (int i = 0; i < 100; i++)
        {
            trail.Object.Position = new Vector3(i * 0.2f, 0, 0);
            trail.Advance(0.02f); // 10 a second
        }
        Assert.Equal(19.8f, trail.Points[^1].X, 0.001f);
        Assert.Equal(14.8f, trail.Points[0].X, 0.05f);

        trail.Time = 0;
        trail.Advance(0.02f);
        Assert.True(trail.Points.IsEmpty);
        trail.Time = 0.5f;
        trail.Advance(0.02f);
        trail.Clear();
        Assert.True(trail.Points.IsEmpty);
    }
}
