namespace Orvo.Runtime;

/// <summary>
/// The frame of a text field. Its border shows whether the field is being edited, and whether its text is refused.
/// </summary>
public sealed class FieldFrame : Component
{
    [Setting] bool hasFault;
    [Setting] bool isLit; // whether the frame looks focused even without the focus

    /// <summary>Whether the text is refused. A note below the field gives the reason.</summary>
    public bool HasFault { get => hasFault; set => hasFault = value; }

    protected internal override void OnEachFrame()
    {
        if (Object.Get<Image>() is { } frame && Object.Get<InputField>() is { } field)
            frame.Skin = hasFault ? "fieldFault" : isLit || field.IsSelected ? "fieldFocus" : "field";
    }
}
