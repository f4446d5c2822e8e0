using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game.Tests;

public class MathTests
{
    [Fact]
    public void Points_calculate_in_whole_numbers()
    {
        Assert.Equal(new Point2(3, -3), new Point2(7, -7) / 2);
        Assert.Equal(Point2.zero, new Point2(7, -7) / 0);
        Assert.Equal(new Point2(3, -3), new Point2(7, -7) / 2f);
        Assert.Equal(new Point2(10, 10), new Point2(5, 5) * 2.9f);
        Assert.Equal(Point2.zero, new Point2([1, 2, 3]));
        Assert.Equal(5.0, Point2.zero.Distance(new Point2(3, -4)));
    }

    [Theory]
    [InlineData("(12, 34)", 12, 34)]
    [InlineData("(3, -4)", 3, -4)]
    [InlineData("pos(1,2)", 1, 2)]
    [InlineData("(1, 2, 3)", 0, 0)]
    [InlineData("12, 34", 0, 0)]
    [InlineData("", 0, 0)]
    [InlineData(null, 0, 0)]
    public void A_point_is_read_from_its_text(string? text, int x, int y) =>
        Assert.Equal(new Point2(x, y), Point2.ToPoint2(text));

    [Theory]
    [InlineData(null, "(5, 9)")]
    [InlineData("x", "5")]
    [InlineData("yD2", "09")]
    [InlineData("D3", "(005, 009)")]
    public void A_point_is_written_in_a_format(string? format, string text) =>
        Assert.Equal(text, new Point2(5, 9).ToString(format, null));

    [Fact]
    public void A_set_holds_each_point_once()
    {
        var set = new Point2Set();
        for (int i = 0; i < 18; i++)
            set.Add(i / 2, 0);
        Assert.Equal((9, 16), (set.count, set.items.Length));
    }

    [Fact]
    public void Numbers()
    {
        Assert.Equal([0, -1, 1, -2, 2, -3], Enumerable.Range(0, 6).Select(Math.Zigzag));
        Assert.Equal(1, Math.Zigzag(-3));
        Assert.Equal([1, 1, 2, 5, 7], new[] { 0, 9, 10, 12345, 9999999 }.Select(Math.GetDigit));
        Assert.Equal([1, 1, 1000], new[] { -2, 0, 3 }.Select(Math.Pow10));
        Assert.Equal([3, -2, 0], new[] { 2.5, -2.5, 1e12 }.Select(Math.RoundToInt));
        Assert.Equal([0.2f, 0.4f], new[] { 0.25f, 0.35f }.Select(Math.RoundP1));
        Assert.Equal(1e8, Math.Lerp(1e8, 1e8, 1 / 20f), precision: 3);
        Assert.Equal([0.625f, 5, 9.375f], new[] { 0.25f, 0.5f, 0.75f }.Select(t => Math.EaseInOutCubic(0, 10, t)));
        Assert.Equal([330, 5, 360, 360, 45], new float[] { -30, 725, 360, -360, 45 }.Select(Math.ClampAngle));
    }

    [Theory]
    [InlineData(1, 0, 90, 90)]
    [InlineData(-1, 0, 270, 90)]
    [InlineData(0, 1, 360, 0)]
    [InlineData(0, -1, 180, 180)]
    public void Headings_go_clockwise_from_ahead(float x, float z, float heading, float between)
    {
        Assert.Equal(heading, Math.AngleFromForward(new Vector3(x, 5, z)), 0.001f);
        Assert.Equal(between, Math.InnerHAngleFromForward(new Vector3(x, 5, z)), 0.001f);
    }

    [Theory]
    [InlineData(2, 2, 1, false)]
    [InlineData(2, 2, 1.5f, true)]
    [InlineData(2.5f, 0.5f, 1, false)]
    [InlineData(2, -0.5f, 1, true)]
    [InlineData(0.2f, -1.9f, 1, true)]
    [InlineData(0.5f, 0.5f, 0, true)]
    public void A_circle_hits_a_square(float x, float y, float radius, bool hits) =>
        Assert.Equal(hits, Math.IntersectCircleSquare(Vector2.Zero, 2, new Vector2(x, y), radius));

    [Fact]
    public void Curves_pass_their_ends_and_random_directions_stay_in_their_cone()
    {
        Vector3 a = new(0, 0, 0), b = new(1, 2, 3), c = new(4, 5, 9), d = new(7, 1, 2);
        Assert.Equal((a, d), (Math.Bezier(0, a, b, c, d), Math.Bezier(1, a, b, c, d)));
        Assert.Equal((b, c), (Math.CatmullRom(0, a, b, c, d), Math.CatmullRom(1, a, b, c, d)));
        using var context = new GameContext();
        for (int i = 0; i < 100; i++)
        {
            var cap = Math.RandSphericalCap(60, 2);
            Assert.Equal(2, cap.Length(), 0.001f);
            Assert.True(cap.Z >= 2 * MathF.Cos(MathF.PI / 6) - 0.001f);
            var flat = Math.RandomInsideCone(60, 2);
            Assert.True(flat.Z == 2 && Math.Distance(flat.X, flat.Y) <= 2 * MathF.Tan(MathF.PI / 6) + 0.001f);
        }
    }
}
