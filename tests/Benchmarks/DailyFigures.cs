/*
 * Fills the player's account in a running town, then opens the pages of a day one after another
 * and prints the longest frame of each opening. After each opening it also measures what a frame
 * at rest allocates, and the largest of these values is printed last. The order of the pages
 * matters, because some are tabs of a page that an earlier step has opened.
 */
using Orvo.App;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.Benchmarks;

/// <summary>
/// Measures the longest frame in the first opening of each page of a day, with 500 letters and every item in the bag.
/// </summary>
static class DailyFigures
{
    const string UserInfos = "ui_userInfos";

    public static void Run(Bench bench)
    {
        if (bench.Wants("daily"))
            TownPageFigures.InTown(host => Measure(bench, host));
    }

    static void Measure(Bench bench, GameHost host)
    {
        host.World!.Order(["letters=500", .. EquipmentDataCollection.inst.FirstRows().Select(item => $"item={item.id}:9")]);
        double allocated = 0;
        Open("profile", static () => Director.ui.OpenUserInfos(UI2D_UserInfos.Page.PROFILE, null, NetTimer.Now + 600));
        // The tab is a part of the profile's page, so closing all popups before would take away
        // the toggle that this step switches.
        Open("bag", static () => Tab("_pageProperties[1].toggle"), closes: false);
        Open("post box", static () => Tab("_pageProperties[2].toggle"), closes: false);
        Open("post box, items", static () => Page.Object.GetAllInChildren<UIPS_CategoryTab>().ElementAt(2).Select(true), false);
        Open("calendar", static () => Director.ui.Show("ui_attendance_monthly"));
        Open("missions", static () => Director.ui.Show("ui_dailyMission"));
        Open("achievements", static () => Director.ui.Show("ui_achievment"));
        Open("event", static () => Director.ui.Show("ui_eventSystem"));
        Open("event box", static () => PageSamples.Open("ui_eventBoxReward"), closes: false);
        bench.Print("daily: a usual frame at rest, allocated", allocated, "bytes", 0);

        void Open(string name, Action open, bool closes = true)
        {
            if (closes)
                Director.ui.CloseAllPopup();
            // Thirty unmeasured frames let the work of the step before run out, so that it does
            // not count for this page.
            host.Run(30);
            bench.Print($"daily: {name}", TownPageFigures.LongestFrame(host, open), "ms", 25);
            // The maximum keeps one page that allocates from being hidden by quiet ones after it.
            allocated = double.Max(allocated, TownPageFigures.AllocatedAtRest(host));
        }
    }

    static UIBase Page => Director.ui.GetUI(UserInfos)!;

    static void Tab(string toggle) => Page.GetUIComponent<Toggle>(toggle)!.On = true;
}
