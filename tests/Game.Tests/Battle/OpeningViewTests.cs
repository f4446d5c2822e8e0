/*
 * Builds a battle on each island at several sizes of the display, places the camera by
 * FindOverview, and projects the open ground onto the screen. Each tile must lie between the side
 * edges and above the strip that the cards cover.
 */
using Orvo.Runtime;
using static Orvo.Fixtures.TestBattle;

namespace Orvo.Game.Tests;

/// <summary>Tests what the camera shows at the beginning of a battle.</summary>
public sealed class OpeningViewTests
{
    /// <summary>The height of the cards on the display, in units of its canvas.</summary>
    const float Cards = 122;

    [Theory]
    [InlineData(1024, 768)]
    [InlineData(1280, 720)]
    [InlineData(1680, 720)]
    public void All_open_land_lies_above_the_cards(int width, int height)
    {
        using var test = new TestBattle();
        test.Game.Stage.Parts.Get<Display>().Resize(new(width, height));
        test.Game.Stage.RunFrame();
        var view = Director.cam.props.battle;
        // Turns the height of the cards from canvas units into pixels, the unit of the projected
        // points.
        float cards = Cards * height / Director.canvas2DRT.Size.Y;
        foreach (string island in Islands)
        {
            test.Build(new Skirmish(island, 1).Build());
            Battle.InitCamera();
            var (ground, distance) = Battle.FindOverview();
            Director.cam.SetPosition(ground, distance);
            Assert.InRange(distance, view.defaultDistance, view.maxDistance);
            foreach (var tile in Battle.map!.openGround)
            {
                var seen = Director.cam.ctrl.main.WorldToScreenPoint(tile);
                // At the greatest distance the camera cannot draw back further, so land may then
                // run over the top edge. The sides and the cards allow no such exception.
                bool isCutOff = distance == view.maxDistance && seen.Y > height;
                Assert.True(seen.Y > cards && seen.X > 0 && seen.X < width && (seen.Y < height || isCutOff),
                    $"{island} from {distance}: a tile is seen at {seen}.");
            }
        }
    }
}
