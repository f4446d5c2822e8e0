using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game.Tests;

public sealed class TweenTests : IDisposable
{
    const string Slide = """<tweens tweenType="PositionTween" curve="linear" fromVector="0 0 0" toVector="100 0 0"/>""";
    readonly TestCanvas canvas = new(frame: 0.25f);

    public void Dispose() => canvas.Dispose();

    JTweenRuntime Make(string settings, string tweens = Slide) =>
        canvas.Show($"""<image name="thing"><JTweenRuntime {settings}>{tweens}</JTweenRuntime></image>""")
            .Find<JTweenRuntime>("thing")!;

    string Watch(JTweenRuntime runtime, int frames) => string.Join(" ", Enumerable.Range(0, frames).Select(_ =>
    {
        canvas.Stage.RunFrame();
        return MathF.Round(runtime.Object.LocalPosition.X);
    }));

    [Theory]
    [InlineData("", "25 50 75 100 100 100", 1)]
    [InlineData("isPing='no'", "75 50 25 0 0 0", 1)]
    [InlineData("animationTime='2' startValue='0.25'", "38 50 62 75 88 100", 1)]
    [InlineData("playType='Loop' startValue='0.5'", "75 100 25 50 75 100", 0)]
    [InlineData("playType='PingPong'", "25 50 75 100 75 50", 0)]
    public void A_runtime_plays_as_it_is_set(string settings, string places, int finishes)
    {
        var runtime = Make(settings);
        int told = 0;
        runtime.AddOnFinished(() => told++);
        Assert.Equal((places, finishes), (Watch(runtime, 6), told));
    }

    [Fact]
    public void One_that_plays_when_it_is_switched_on_can_still_be_rewound()
    {
        var runtime = Make("enablePlay='yes'");
        Watch(runtime, 5);
        runtime.Rewind();
        Assert.Equal("75 50 25 0", Watch(runtime, 4));
    }

    [Theory]
    [InlineData("yes", "0 0")]
    [InlineData("no", "25 50")]
    public void Only_the_real_clock_runs_on_in_a_pause(string followsGame, string places)
    {
        var runtime = Make($"lgnoreTimeScale='{followsGame}'");
        canvas.Stage.Clock.Scale = 0;
        Assert.Equal(places, Watch(runtime, 2));
    }

    [Fact]
    public void Tweens_act_within_their_windows_and_alpha_stops_at_one()
    {
        var runtime = Make("awakePlay='no'", """
            <tweens tweenType="AlphaTween" curve="linear" toFloat="2" maxAnimationTime="0.5"/>
            <tweens tweenType="ScaleTween" curve="linear" fromVector="2 2 2" toVector="4 4 4" minAnimationTime="0.5"/>
            """);
        (float, float) At(float time)
        {
            runtime.PlayAtTime(time);
            return (runtime.Object.Get<Image>()!.Colour.A, runtime.Object.LocalScale.X);
        }

        Assert.Equal([(0.5f, 1), (1, 2), (1, 3)], new[] { 0.125f, 0.5f, 0.75f }.Select(At));
    }

    static JTweenBezierCurve Path(params float[] heights)
    {
        var path = new SceneObject("path").Add<JTweenBezierCurve>();
        foreach (float height in heights)
        {
            path.AddPoint();
            var point = path.GetPoint(path.pointCount - 1)!;
            (point.type, point.Object.LocalPosition) = (JTweenBezierPoint.PointType.None, new Vector3(0, height, 0));
        }
        path.IsChange();
        return path;
    }

    [Theory]
    [InlineData(false, -1, 0)]
    [InlineData(false, 0.125f, 5)]
    [InlineData(false, 0.25f, 10)]
    [InlineData(false, 0.625f, 25)]
    [InlineData(false, 3, 40)]
    [InlineData(true, 1, 0)]
    [InlineData(true, 1.5f, 40)]
    [InlineData(true, -0.25f, 20)]
    public void Stretches_share_a_path_by_their_lengths(bool isClosed, float time, float height)
    {
        var path = Path(0, 10, 40);
        path.isClose = isClosed;
        Assert.Equal(height, path.GetPointInCurve(time).Y, 0.01f);
    }

    [Fact]
    public void A_line_ends_at_the_end_of_its_path()
    {
        var line = new SceneObject("line").Add<LineRenderer>();
        line.Object.Add(new JTweenBezierCurveLineRender { bezierCurve = Path(0, 2.05f) });
        Assert.Equal((21, 2.05f), (line.PointCount, line.Points[^1].Y));
    }
}
