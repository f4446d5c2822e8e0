using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// Emulates a touch screen with the mouse: the main button is one finger, the second button two fingers that mirror each other at
/// the middle of the screen.
/// </summary>
public sealed class MouseFingers
{
    const int First = 1;
    int fingers;

    /// <summary>Converts an event of the mouse to those of touches; all other events are passed on.</summary>
    public void Turn(in InputEvent e, Vector2 screen, Action<InputEvent> pass)
    {
        switch (e.Kind)
        {
            case InputKind.PointerPressed when fingers == 0 && e.Pointer is 0 or 2:
                fingers = e.Pointer == 0 ? 1 : 2;
                Touch(InputKind.TouchBegan, e.Position);
                break;
            case InputKind.PointerMoved when fingers > 0:
                Touch(InputKind.TouchMoved, e.Position);
                break;
            case InputKind.PointerReleased when fingers > 0:
                Touch(InputKind.TouchEnded, e.Position);
                fingers = 0;
                break;
            case InputKind.PointerPressed or InputKind.PointerMoved or InputKind.PointerReleased:
                break;
            default:
                pass(e);
                break;
        }

        void Touch(InputKind kind, Vector2 position)
        {
            for (int i = 0; i < fingers; i++)
                pass(new InputEvent(kind, i == 0 ? position : screen - position) { Pointer = First + i });
        }
    }
}
