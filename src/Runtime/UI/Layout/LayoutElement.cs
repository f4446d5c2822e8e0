namespace Orvo.Runtime;

/// <summary>The sizes that an element asks for along one axis.</summary>
/// <param name="Min">It is never smaller.</param>
/// <param name="Preferred">Its size where there is room.</param>
/// <param name="Flexible">Its share of what is left over.</param>
public readonly record struct LayoutSize(float Min, float Preferred, float Flexible = 0);

/// <summary>A component that knows how large its element wants to be: a text, a layout group.</summary>
public interface ILayoutElement
{
    /// <param name="axis">0 for the width, 1 for the height at the present width.</param>
    LayoutSize GetWanted(int axis);
}

/// <summary>Says by hand how large an element wants to be in a layout group. What is below 0 is left to the others.</summary>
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

    /// <summary>Its share of the width that is left over in a row; above 0 it fills the width of a column.</summary>
    public float FlexibleWidth { get => flexibleWidth; set => Change(ref flexibleWidth, value); }

    public float FlexibleHeight { get => flexibleHeight; set => Change(ref flexibleHeight, value); }

    /// <summary>Whether it stays where it is and takes no room.</summary>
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
