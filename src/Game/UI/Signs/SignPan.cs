using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Takes the drags that begin on a sign. They pan the view, which needs nothing of this; but a drag that nobody takes would still
/// press the sign, which moves along under the pointer.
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
