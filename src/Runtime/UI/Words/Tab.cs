namespace Orvo.Runtime;

/// <summary>One of the pages of a tab bar. On the chosen one the label is dark and stands as high as its face.</summary>
public sealed class Tab : Toggle
{
    const float Raised = 4;

    [Setting] Text? label;
    [Setting] UIRect? content;
    [Setting] Color chosen = Color.Black;
    [Setting] Color other = Color.White;

    internal void Hold(UIRect parts, Text text, Color chosenColor, Color otherColor) =>
        (content, label, chosen, other) = (parts, text, chosenColor, otherColor);

    protected override void ShowOn()
    {
        base.ShowOn();
        if (label.Exists())
            label.Color = On ? chosen : other;
        if (content.Exists())
            content.OffsetMin = content.OffsetMin with { Y = On ? Raised : 0 };
    }
}
