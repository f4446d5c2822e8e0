using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game.Tests;

/// <summary>Tests how the game handles fingers on a phone. Each step is one frame.</summary>
public sealed class TouchTests : IDisposable
{
    readonly TestGame game = new(1 / 60f, prepare: static () => GameContext.Of<DeviceSettings>().IsPhone = true);

    public void Dispose() => game.Dispose();

    static InputBase Touch => Kernel.input;

    void Do(InputKind kind, long finger, float x, float y = 300)
    {
        game.Stage.Parts.Get<Input>().Feed(new InputEvent(kind, new Vector2(x, y)) { Pointer = finger });
        game.Stage.RunFrame();
    }

    [Fact]
    public void A_tap_clicks_once_and_a_drag_does_not()
    {
        Do(InputKind.TouchBegan, 1, 300);
        Assert.Equal((true, false, true), (Touch.pressed, Touch.isClick, Touch.clickable));
        Do(InputKind.TouchEnded, 1, 300);
        Assert.Equal((false, true), (Touch.pressed, Touch.isClick));
        game.Stage.RunFrame();
        Assert.False(Touch.isClick);

        Do(InputKind.TouchBegan, 1, 300);
        Do(InputKind.TouchMoved, 1, 340);
        Assert.Equal(new Vector3(40, 0, 0), Touch.deltaPos);
        Do(InputKind.TouchEnded, 1, 340);
        Assert.False(Touch.isClick);
    }

    [Fact]
    public void Two_fingers_pinch_and_the_one_that_stays_drags_on_without_a_jump()
    {
        Do(InputKind.TouchBegan, 1, 300);
        Do(InputKind.TouchBegan, 2, 500);
        Assert.Equal((true, 0f, Vector3.Zero), (Touch.pinching, Touch.deltaScroll, Touch.deltaPos));
        Do(InputKind.TouchBegan, 3, 900); // one too many
        Do(InputKind.TouchMoved, 2, 600);
        Assert.Equal((20f, new Vector3(50, 0, 0)), (Touch.deltaScroll, Touch.deltaPos));
        Do(InputKind.TouchEnded, 1, 300);
        Assert.Equal((true, false, 0f, Vector3.Zero), (Touch.pressed, Touch.pinching, Touch.deltaScroll, Touch.deltaPos));
        Do(InputKind.TouchMoved, 2, 570);
        Assert.Equal(new Vector3(-30, 0, 0), Touch.deltaPos);
        Do(InputKind.TouchEnded, 2, 570);
        Assert.Equal((false, false), (Touch.pressed, Touch.isClick));
    }
}
