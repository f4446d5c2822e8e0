namespace Orvo.Game;

/// <summary>The tooltips that screens share.</summary>
public sealed partial class TooltipManager
{
    static readonly string[] pages =
        ["ui_tooltipTop", "ui_tooltipPart", "ui_tooltipPart2", "ui_tooltipGuildAdmin", "ui_tooltipEventSystem"];

    /// <summary>Hides all that are open. It never loads a page.</summary>
    public void CloseAll()
    {
        foreach (string page in pages)
        {
            if (Director.ui.IsLoaded<UIBase>(page) is { isShow: true } open)
                open.Hide();
        }
    }
}
