using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Handles drags that begin on a sign. They move the view, which does not depend on this component. But if nothing handled the
/// drag, it would still count as a press of the sign, which moves along under the pointer.
/// </summary>
sealed class SignPan : Component, IDrag
{
    public void OnBeginDrag(PointerEvent e)
    {
    }

    public void OnDrag(PointerEvent e)
    {
    }

    public void OnEndDrag(PointerEvent e)
    {
    }
}
