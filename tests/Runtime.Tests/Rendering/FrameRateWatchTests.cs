namespace Orvo.Runtime.Tests;

public sealed class FrameRateWatchTests
{
    readonly FrameRateWatch watch = new();

    /// <summary>Plays frames that take so many milliseconds at each resolution, and counts the changes of resolution.</summary>
    int Play(double seconds, double full, double half)
    {
        int changes = 0;
        while (seconds > 0)
        {
            bool wasHalf = watch.IsTooSlow;
            double frame = (wasHalf ? half : full) / 1000;
            watch.Add(frame);
            seconds -= double.Max(frame, 1 / 60.0);
            changes += watch.IsTooSlow != wasHalf ? 1 : 0;
        }
        return changes;
    }

    [Theory]
    [InlineData(5, 3, 0)]
    [InlineData(39, 20, 0)]
    [InlineData(41, 15, 1)]
    [InlineData(60, 16, 1)]
    [InlineData(400, 200, 1)]
    public void A_steady_machine_changes_the_size_once_at_most(double full, double half, int changes) =>
        Assert.Equal(changes, Play(3600, full, half));

    [Fact]
    public void Loading_does_not_halve_the_size()
    {
        for (int i = 0; i < 10; i++)
            Assert.Equal(0, Play(3, 20, 10) + Play(1.5, 500, 500));
    }

    [Fact]
    public void The_full_size_comes_back_when_the_load_has_gone()
    {
        Play(5, 80, 45);
        Assert.True(watch.IsTooSlow);
        Play(10, 18, 10);
        Assert.False(watch.IsTooSlow);
    }

    [Fact]
    public void A_full_size_that_looks_affordable_and_is_not_is_tried_ever_more_rarely()
    {
        Play(600, 45, 5);
        Assert.InRange(Play(3000, 45, 5), 0, 6);
    }
}
