namespace Orvo.Runtime;

/// <summary>Frames a text field: its border tells who writes in it, and whether what is written will not do.</summary>
public sealed class FieldFrame : Component
{
    [Setting] bool hasFault;
    [Setting] bool isLit; // whether the frame looks focused even without the focus

    /// <summary>Whether the text is refused. A note below the field says why.</summary>
    public bool HasFault { get => hasFault; set => hasFault = value; }

    protected internal override void OnEachFrame()
    {
        if (Object.Get<Image>() is { } frame && Object.Get<InputField>() is { } field)
            frame.Skin = hasFault ? "fieldFault" : isLit || field.IsSelected ? "fieldFocus" : "field";
    }
}
