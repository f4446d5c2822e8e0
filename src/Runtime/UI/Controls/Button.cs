/*
 * Turns a pointer click into a call of Clicked, but only while usable.
 */
namespace Orvo.Runtime;

public class Button : Selectable, IPointerClick
{
    /// <summary>Called on a click.</summary>
    public Action? Clicked { get; set; }

    public virtual void OnPointerClick(PointerEvent e)
    {
        if (!IsUsable)
            return;
        Clicked?.Invoke();
        // Reached even when Clicked is null.
        e.TellUse(this);
    }
}
