using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.Fixtures;

/// <summary>Reads and works pages by the names of their elements.</summary>
public static class PageReading
{
    /// <summary>All texts that are switched on, in the page's order, separated by bars.</summary>
    public static string Reads(this UIBase page, string? element = null) =>
        Reads(element is null ? page.Object : page.GetUIObject(element)!);

    /// <summary>As <see cref="Reads(UIBase, string?)"/>. No-break spaces read like others.</summary>
    public static string Reads(this SceneObject thing) => string.Join(
        "|", thing.GetAllInChildren<Text>().Select(text => text.Value.Replace('\u00a0', ' ')).Where(text => text.Length > 0));

    /// <summary>Clicks a control, which must be there and usable.</summary>
    public static void Press(this UIBase page, string element)
    {
        var control = page.GetUIComponent<Selectable>(element)!;
        Assert.True(control.IsUsable, element + " cannot be used.");
        ((IPointerClick)control).OnPointerClick(page.Stage.Parts.Get<Pointers>().MakeEvent(default));
    }
}
