namespace Orvo.Runtime;

/// <summary>One of several tabs or chips. On the chosen one the label is dark and stands as high as its face.</summary>
public sealed class Tab : Toggle
{
    [Setting] Text? label;
    [Setting] UIRect? content;
    [Setting] float raised;
    [Setting] Color chosen = Color.Black;
    [Setting] Color other = Color.White;

    internal void Hold(UIRect parts, Text text, float height, Color chosenColor, Color otherColor) =>
        (content, label, raised, chosen, other) = (parts, text, height, chosenColor, otherColor);

    protected override void ShowOn()
    {
        base.ShowOn();
        if (label.Exists())
            label.Color = On ? chosen : other;
        if (content.Exists())
            content.OffsetMin = content.OffsetMin with { Y = On ? raised : 0 };
    }
}
