namespace Orvo.Runtime.Tests;

public class ClosingWindowTests
{
    /// <summary>SDL unloads EGL with the last window. If a thread still has state in it, the process dies at its end.</summary>
    [Fact]
    public void A_thread_that_has_had_a_window_can_end_after_the_last_window_was_closed()
    {
        var patience = TimeSpan.FromMinutes(1);
        using var meeting = new Barrier(2);
        var other = new Thread(() =>
        {
            HiddenWindow.Open().Dispose();
            meeting.SignalAndWait(patience);
            meeting.SignalAndWait(patience);
        });
        using (HiddenWindow.Open())
        {
            other.Start();
            Assert.True(meeting.SignalAndWait(patience, TestContext.Current.CancellationToken));
        }
        Assert.True(meeting.SignalAndWait(patience, TestContext.Current.CancellationToken));
        Assert.True(other.Join(patience));
    }
}
