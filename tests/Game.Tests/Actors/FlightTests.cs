using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game.Tests;

/// <summary>The curves on which aircraft come in.</summary>
public sealed class FlightTests
{
    static readonly Vector3 start = new(0, 30, -40), target = Vector3.Zero;

    static Movements Way(string kind, float speed = 10) => kind switch
    {
        "line" => new LinefallMovements(start, target, speed),
        "level" => new HorizontalMovements(start, target, speed),
        "fall" => new FreefallMovements(start, target, speed),
        "back" => new EaseOutBackMovements(start, target, speed),
        _ => new LandingMovements(start, target, speed, deceleration: 5),
    };

    [Theory]
    [InlineData("line", 0.5f, 15, -20)]
    [InlineData("level", 0.5f, 30, -20)]
    [InlineData("fall", 0.25f, 28.125f, -30)]
    [InlineData("fall", 0.5f, 22.5f, -20)]
    [InlineData("landing", 0.5f, 22.5f, -20)]
    [InlineData("back", 0.5f, -2.631f, 3.508f)]
    public void Places_on_the_way(string kind, float factor, float height, float z) =>
        Assert.True(Vector3.Distance(new(0, height, z), Way(kind).GetPosFromFactor(factor)) < 0.001f);

    [Theory]
    [InlineData("line", 5, 0)]
    [InlineData("level", 4, 30)]
    [InlineData("fall", 5, 0)]
    [InlineData("back", 5, 0)]
    [InlineData("landing", 5, 0)]
    public void Each_arrives_when_it_has_promised_and_at_once_without_speed(string kind, float seconds, float height)
    {
        var (way, steps) = (Way(kind), 1);
        Vector3 at;
        while (way.MoveNext(Clock.Step, out at) < 1)
            steps++;
        Assert.Equal((seconds, new Vector3(0, height, 0)), (way.duration, at));
        Assert.Equal(seconds, steps * Clock.Step, 0.25);
        Assert.Equal(1, Way(kind, speed: 0).MoveNext(Clock.Step, out _));
    }
}
