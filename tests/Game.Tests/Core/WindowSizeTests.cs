using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game.Tests;

public class WindowSizeTests
{
    [Fact]
    public void The_screens_follow_the_window()
    {
        using var game = new TestGame();
        foreach (var (width, height, match) in new[] { (1280, 720, 1f), (1024, 768, 0f), (1800, 720, 1f) })
        {
            game.Stage.Parts.Get<Display>().Resize(new Vector2(width, height));
            Assert.Equal(match, Director.canvas2D.Match);
            Assert.Equal((float)width / height, Director.screenRatio);
        }
    }
}
