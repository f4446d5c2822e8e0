namespace Orvo.Runtime;

/// <summary>One of several tabs or chips. On the selected one, the label is dark and is centred on its face.</summary>
public sealed class Tab : Toggle
{
    [Setting] Text? label;
    [Setting] UIRect? content;
    [Setting] float raised;
    [Setting] Colour chosen = Colour.Black;
    [Setting] Colour other = Colour.White;

    internal void Hold(UIRect parts, Text text, float height, Colour chosenColour, Colour otherColour) =>
        (content, label, raised, chosen, other) = (parts, text, height, chosenColour, otherColour);

    protected override void ShowOn()
    {
        base.ShowOn();
        if (label.Exists())
            label.Colour = On ? chosen : other;
        if (content.Exists())
            content.OffsetMin = content.OffsetMin with { Y = On ? raised : 0 };
    }
}
