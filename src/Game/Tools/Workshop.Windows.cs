/*
 * Shows samples of the window family: the resource bar, message boxes and a tooltip. The bar works
 * as a switch: SwitchBars starts a task that hides the town's own parts and waits, and choosing
 * the entry again merely hides the bar, which the task notices before it restores those parts. The
 * boxes and the tooltip are shown at once with fixed contents.
 */
using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The entries of "More" that show the window family.</summary>
public static partial class Workshop
{
    /// <summary>Replaces the town's resource bar by that of the windows, or puts it back.</summary>
    static void SwitchBars()
    {
        var bar = Director.ui.GetWindow<UI2D_ResourceMain>("ui_resourceMain")!;
        if (bar.isShow)
            bar.Hide();
        else
            Director.PlayTask(ShowWindowBar(bar));
    }

    static IEnumerator ShowWindowBar(UI2D_ResourceMain bar)
    {
        string[] replaced = ["ui_resource", "ui_etcBt"];
        Array.ForEach(replaced, Director.ui.Hide);
        bar.Show(Director.ui, firstOpen: true, overlayDefault: false);
        ShowWindowBox(new()
        {
            title = "Window bar",
            subTxt = "The bar lies above this box. Below popups it also shows engineers and shield. "
                + "Choose it again in \"More\" to get the town's own bar back.",
        });
        while (bar.isShow && !Director.sceneChanging)
            yield return null;
        bar.Hide();
        // The town's parts come back only if the bar was switched off; after a scene change they
        // are left alone.
        if (!Director.sceneChanging)
            Array.ForEach(replaced, Director.ui.Show);
    }

    static void ShowWindowBoxes()
    {
        ShowWindowBox(new()
        {
            title = "With a price",
            subTxt = "Nothing is paid here.",
            itemValues = [1200, 350, 0, 0, 0],
            popupType = OrvoC.PopupTypes.CASHOK,
            resValue = 12,
        });
        // Shown second, so that it covers the box with the price, which its text refers to.
        ShowWindowBox(new()
        {
            title = "With a question",
            subTxt = "Another message waits below this one. Is that all right?",
            popupType = OrvoC.PopupTypes.YESNO,
            closeable = false,
        });
    }

    static void ShowWindowBox(MessageBoxParam2 message) =>
        Director.ui.GetWindow<UI2D_MessageBox_new>("ui_gamePopup_new")!.Show(Director.ui, message);

    /// <summary>
    /// Each row of figures adds up to 100, for example 70 + 25 + 5.
    /// </summary>
    static void ShowWindowTooltip() => Director.ui.GetTooltip2<UI2D_TooltipPart2_new>()!.Show(
        Director.ui.GetUI("ui_townMain")!.GetUIComponent<UIRect>("btnShop")!, [[70, 25, 5], [55, 35, 10], [40, 40, 20]]);
}
