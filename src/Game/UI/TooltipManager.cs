/*
 * Gives access to the shared tooltips by page name. Opening goes through GetUI, whose result may
 * be null, while closing goes through IsLoaded and acts only on a tooltip that is loaded and
 * shown. Tell builds on the first path, and CloseAll runs the second over a list of names.
 */
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The tooltips that all screens share. Closing one never loads its page.</summary>
public sealed partial class TooltipManager
{
    const string Top = "ui_tooltipTop", Part = "ui_tooltipPart", Part2 = "ui_tooltipPart2";
    const string GuildAdmin = "ui_tooltipGuildAdmin", EventSystem = "ui_tooltipEventSystem", RandomBox = "ui_tooltipRandomBox";

    public UI2D_Tooltip? GetTooltip() => Director.ui.GetUI<UI2D_Tooltip>(Top);

    public UI2D_TooltipPart? GetTooltipPart() => Director.ui.GetUI<UI2D_TooltipPart>(Part);

    public UI2D_TooltipPart2? GetTooltipPart2() => Director.ui.GetUI<UI2D_TooltipPart2>(Part2);

    public UI2D_TooltipGuildAdmin? GetTooltipGuildAdmin() => Director.ui.GetUI<UI2D_TooltipGuildAdmin>(GuildAdmin);

    public UI2D_TooltipEventSystem? GetTooltipEventSystem() => Director.ui.GetUI<UI2D_TooltipEventSystem>(EventSystem);

    /// <summary>Explains an element in a tooltip above it, or else below it. Title and text are keys.</summary>
    public void Tell(
        UIRect target, string? title, string? desc, List<UI2D_Tooltip.Property>? props = null, Action? onLink = null) =>
        GetTooltip()?.Show(
            UITooltipBase.Type.VerticalFirst, target, LocalHelper.GetText(title), LocalHelper.GetText(desc), props, onLink);

    public void CloseTooltip() => Close(Top);

    public void CloseTooltipPart() => Close(Part);

    public void CloseTooltipPart2()
    {
        // This tooltip closes through its own _OnClose, where the other single closers call Hide.
        if (Director.ui.IsLoaded<UI2D_TooltipPart2>(Part2) is { isShow: true } open)
            open._OnClose();
    }

    public void CloseTooltipGuildAdmin() => Close(GuildAdmin);

    public void CloseTooltipEventSystem() => Close(EventSystem);

    public void CloseAll()
    {
        // A new tooltip must be added to this list to be closed with the rest. Part2 gets a plain
        // Hide here, without _OnClose.
        foreach (string page in (ReadOnlySpan<string>)[Top, Part, Part2, GuildAdmin, EventSystem, RandomBox])
            Close(page);
    }

    static void Close(string page)
    {
        // Asking for UIBase lets one method serve tooltips of different classes; the pattern also
        // rejects null.
        if (Director.ui.IsLoaded<UIBase>(page) is { isShow: true } open)
            open.Hide();
    }
}
