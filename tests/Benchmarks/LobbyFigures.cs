/*
 * Gives the player a full battle log in a running town, then goes through a table of pages and
 * tabs and prints the longest frame of each opening. A row without a tab opens its page afresh,
 * and a row with one switches a toggle on the page that is already open. After each row a frame at
 * rest is checked for allocations, and the largest value is printed last.
 */
using Orvo.App;
using Orvo.Game;
using Orvo.Game.Net.Struct;
using Orvo.Runtime;

namespace Orvo.Benchmarks;

/// <summary>
/// Measures the longest frame in the first opening of the lobby, its tabs, a full battle log and a defence report.
/// </summary>
static class LobbyFigures
{
    const string Lobby = "ui_battleMode", Log = "ui_battleRecord", Report = "ui_invadedPopup";

    /// <summary>The pages to open, each with the toggle of its tab unless the page opens by itself.</summary>
    static readonly (string Name, string Page, string? Tab)[] openings =
    [
        ("raids", Lobby, null), ("sea chart", Lobby, "_toggles[2]"), ("ranked", Lobby, "_toggles[0]"),
        ("guild war", Lobby, "_toggles[3]"), ("log of defences", Log, null), ("log of raids", Log, "tgl_attack"),
        ("defence report", Report, null),
    ];

    public static void Run(Bench bench)
    {
        if (bench.Wants("lobby"))
            TownPageFigures.InTown(host => Measure(bench, host));
    }

    static void Measure(Bench bench, GameHost host)
    {
        Director.my!.UpdateBattleRecord([.. Enumerable.Range(0, Constants.REPORT_SAVING_COUNT).Select(Battle)]);
        double allocated = 0;
        foreach (var (name, page, tab) in openings)
        {
            // Popups stay open for a row with a tab, because its toggle belongs to the page of the
            // rows before.
            if (tab is null)
                Director.ui.CloseAllPopup();
            // Unmeasured frames, so that closing popups and late work of the last page do not
            // count for the next.
            host.Run(30);
            Action open = tab is null
                ? () => PageSamples.Open(page)
                : () => Director.ui.GetUI(page)!.GetUIComponent<Toggle>(tab)!.On = true;
            bench.Print($"lobby: {name}", TownPageFigures.LongestFrame(host, open), "ms", 25);
            allocated = double.Max(allocated, TownPageFigures.AllocatedAtRest(host));
        }
        bench.Print("lobby: a usual frame at rest, allocated", allocated, "bytes", 0);
    }

    /// <summary>
    /// Derives each record from its number, so that the entries differ but are alike in each run.
    /// Number 7 is an attack with 3 stars against a level 16 captain, ended 28,000 before now, and
    /// its arms begin at the town's third.
    /// </summary>
    static BattleRecord Battle(int number) => new()
    {
        bsk = $"{number}", att = number % 2 == 0 ? PK.BATTLE_RECORD_TYPE_DEFENSE : PK.BATTLE_RECORD_TYPE_ATTACK,
        end = NetTimer.Now - 4000 * number, t_n = $"Captain {number}", t_lv = 9 + number,
        t_tier = DataHelper.GetTierData(90 * number).id,
        star = number % 4, s_g = 92_100, s_w = 48_200, s_t = 3675, guildEmblemID = 2, guildName = "Red Reef",
        t_arms = [.. Director.town.armsInfos.Keys.Skip(number % 5).Take(6).Select(id => new InvPvpArms { armsIdx = id, lv = 2 })],
    };
}
