namespace Orvo.Runtime.Tests;

public class ClickEchoTests
{
    /// <summary>A button's number is a press, with a minus a release; then comes the time in milliseconds.</summary>
    [Theory]
    [InlineData("1@0 -1@1 1@2 -1@3", "1@0 -1@1")]
    [InlineData("1@0 -1@1 1@2 -1@3", "1@0 -1@1 1@2 -1@3", 100)]
    [InlineData("1@0 -1@1 1@2 -1@3 1@4 -1@5 1@90 -1@91", "1@0 -1@1 1@90 -1@91")]
    [InlineData("1@0 -1@60 1@100 -1@160", "1@0 -1@60 1@100 -1@160")]
    [InlineData("1@0 3@1 -1@2 -3@3 1@60 -1@61", "1@0 3@1 -1@2 -3@3 1@60 -1@61")]
    public void Only_what_no_finger_could_do_is_a_repetition(string told, string real, int frame = 16)
    {
        var echo = new ClickEcho();
        Assert.Equal(real, string.Join(' ', told.Split(' ').Where(step =>
        {
            int[] parts = [.. step.Split('@').Select(int.Parse)];
            return !echo.Is(int.Abs(parts[0]), parts[0] > 0, (ulong)parts[1] * 1_000_000, (ulong)frame * 1_000_000);
        })));
    }
}
