namespace Orvo.Runtime;

/// <summary>Frames a text field: its border tells who writes in it, and whether what is written will not do.</summary>
public sealed class FieldFrame : Component
{
    [Setting] bool hasFault;
    [Setting] bool isLit;

    /// <summary>Whether the text is refused. A note below the field says why.</summary>
    public bool HasFault { get => hasFault; set => hasFault = value; }

    /// <summary>Whether it looks as if somebody wrote in it.</summary>
    public bool IsLit { get => isLit; set => isLit = value; }

    protected internal override void OnEachFrame()
    {
        if (Object.Get<Image>() is { } frame && Object.Get<InputField>() is { } field)
            frame.Skin = hasFault ? "fieldFault" : isLit || field.IsSelected ? "fieldFocus" : "field";
    }
}
