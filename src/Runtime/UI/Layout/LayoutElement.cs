namespace Orvo.Runtime;

/// <summary>The sizes that an element requests along one axis.</summary>
/// <param name="Min">The smallest size.</param>
/// <param name="Preferred">The size if there is enough room.</param>
/// <param name="Flexible">The element's share of the remaining room.</param>
public readonly record struct LayoutSize(float Min, float Preferred, float Flexible = 0);

/// <summary>A component that knows the size that its element needs: a text, a layout group.</summary>
public interface ILayoutElement
{
    /// <summary>Returns the size that the element needs.</summary>
    /// <param name="axis">0 for the width, 1 for the height at the current width.</param>
    LayoutSize GetWanted(int axis);
}

/// <summary>
/// Sets the size that an element requests in a layout group by hand. Values below 0 are left to the element's other components.
/// </summary>
public sealed class LayoutElement : Component
{
    [Setting] float minWidth = -1;
    [Setting] float minHeight = -1;
    [Setting] float preferredWidth = -1;
    [Setting] float preferredHeight = -1;
    [Setting] float flexibleWidth = -1;
    [Setting] float flexibleHeight = -1;
    [Setting] bool ignoresLayout;

    public float MinWidth { get => minWidth; set => Change(ref minWidth, value); }
    public float PreferredWidth { get => preferredWidth; set => Change(ref preferredWidth, value); }
    public float PreferredHeight { get => preferredHeight; set => Change(ref preferredHeight, value); }

    /// <summary>The element's share of the remaining width in a row; above 0 it fills the width of a column.</summary>
    public float FlexibleWidth { get => flexibleWidth; set => Change(ref flexibleWidth, value); }

    public float FlexibleHeight { get => flexibleHeight; set => Change(ref flexibleHeight, value); }

    /// <summary>Whether the layout group ignores the element, which then keeps its position and takes no room.</summary>
    public bool IgnoresLayout { get => ignoresLayout; set => Change(ref ignoresLayout, value); }

    protected internal override void OnEnabled() => Object.Rect?.NoteWantedSize();

    protected internal override void OnDisabled() => Object.Rect?.NoteWantedSize();

    internal (float Min, float Preferred, float Flexible) Along(int axis) => axis == 0
        ? (minWidth, preferredWidth, flexibleWidth)
        : (minHeight, preferredHeight, flexibleHeight);

    void Change<T>(ref T field, T value) where T : IEquatable<T>
    {
        if (field.Equals(value))
            return;
        field = value;
        Object?.Rect?.NoteWantedSize();
    }
}
