/*
 * Checks what the battle log and the defence report show for given battle records, and which
 * requests their buttons send. A test makes its TestTown first, because the static properties find
 * the windows through Director. It then stores records with My.UpdateBattleRecord, shows a window
 * and compares the texts that Reads joins with bars.
 */
using Orvo.Game.Net.Struct;
using Orvo.Runtime;
using static Orvo.Game.Tests.TestTown;

namespace Orvo.Game.Tests;

/// <summary>The battle log and the defence report.</summary>
public sealed class BattleLogTests
{
    static UIBase Log => Director.ui.GetUI("ui_battleRecord")!;
    static UI2D_InvadedRecord Report => Director.ui.GetUI<UI2D_InvadedRecord>("ui_invadedPopup")!;
    static UIBase LastRaid => Report.GetUIComponent<UIBase>("_invadedRecord_BestItem")!;
    /// <summary>
    /// Collected anew at each access, so after a tab is pressed the same property gives the rows of
    /// that tab.
    /// </summary>
    static List<UI2D_BattleRecord.Item> Rows => [.. Log.Object.GetAllInChildren<UI2D_BattleRecord.Item>()];

    /// <summary>
    /// The enemy's name is also the session key bsk, so a request shows which row it came from.
    /// Side "D" is listed under the defences, "A" under tgl_attack and "F" under tgl_guild.
    /// </summary>
    static BattleRecord Battle(string enemy, string side = "D", int stars = 0, int minutesAgo = 5) => new()
    {
        bsk = enemy, t_n = enemy, t_uid = 77, t_lv = 9, att = side, star = stars, end = NetTimer.Now - 60 * minutesAgo,
        rep_ver = Kernel.version.replayVersion, t_arms = [], guildName = "null",
    };

    static string Offers(UIBase row) => string.Join(
        " ", row.Object.GetAllInChildren<Button>().Where(button => button.IsInteractable).Select(button => button.Object.Name));

    static void OpenLog(TestTown town, params BattleRecord[] records)
    {
        My.UpdateBattleRecord(records);
        Log.Show();
        town.Run();
    }

    [Fact]
    public void A_row_tells_the_battle_from_the_side_of_the_player()
    {
        using var town = new TestTown();
        // The first index has no arms that the row could show: of the two, just the level 3 of the
        // Rocketeers is read below.
        InvPvpArms[] arms = [new() { armsIdx = 999_999 }, new() { armsIdx = SamplePlayer.Rocketeers, lv = 3 }];
        OpenLog(
            town,
            Battle("Bo") with { a_r = 4, guildEmblemID = 2, t_arms = arms },
            Battle("Rin", stars: 2) with { s_g = -1200, s_t = -30, guildEmblemID = 2, guildName = "Reef" },
            Battle("Odo", "A"),
            Battle("Ines", "A", stars: 1) with { s_w = 5 });
        // In Bo's row 3 is the arms' level and 4 is a_r; the guild name "null" is left out. Rin's
        // a_r is unset and reads 0, followed by s_g and s_t, which Bo's row omits as they are
        // zero.
        Assert.Equal(
            ["Held off!|5m ago|9|Bo|3|4|Revenge", "Raided|5m ago|9|Rin|Reef|0|-1,200|-30|Revenge"],
            Rows.Select(row => row.Reads()));
        Log.Press("tgl_attack");
        Assert.Equal(["Beaten back|5m ago|9|Odo", "Good catch!|5m ago|9|Ines|+5"], Rows.Select(row => row.Reads()));
        Assert.False(Log.GetUIObject("tgl_guild")!.Active);
    }

    [Fact]
    public void A_row_offers_only_what_can_be_done()
    {
        using var town = new TestTown();
        My.SetGuildInfo(new GuildInfoForTown { guildIdx = 7, g_name = "Foxes" });
        // The recorded key equals the bsk of the second battle, which is why that row offers no
        // bt_share.
        Director.playerPrefs.GetRecorder<PlayerPrefsManager.ReplayBskRecorder>(PlayerPrefsManager.replayBsk).AddRecord("shared");
        OpenLog(
            town, Battle("new"), Battle("shared") with { rvg = 1 }, Battle("lost") with { rep_ver = -1 },
            Battle("old") with { rep_ver = Kernel.version.replayVersion - 1 }, Battle("friend", "F", stars: 3));
        // An rvg of 1 takes the revenge away, and a replay version other than the present one
        // takes away both replay and share. The duel is missing here because it belongs to the
        // guild tab.
        Assert.Equal(["bt_revenge bt_replay bt_share", "bt_replay", "bt_revenge", "bt_revenge"], Rows.Select(Offers));

        town.TakeSent(); // the new guild's war was asked for
        Rows[2].Press("bt_revenge");
        town.Run(0.5f);
        var asked = Assert.IsType<Packet.InvadePVP.ReqRevengeMatch>(Assert.Single(town.TakeSent()));
        Assert.Equal((77, "lost"), (asked.UID, asked.REVENGE_BSK));
        Log.Press("tgl_guild");
        Assert.Equal("Duel won!|5m ago|9|friend", Assert.Single(Rows).Reads());
    }

    [Fact]
    public void The_log_opens_at_the_defences_and_follows_the_server()
    {
        using var town = new TestTown();
        OpenLog(town, [.. Enumerable.Range(0, 20).Select(i => Battle($"Captain {i}"))]);
        Log.Press("tgl_attack");
        Assert.EndsWith(LocalHelper.GetText("BATTLELOG_DESC_NO_ATTACK") + "|Battle log", Log.Reads());
        Log.Hide();
        // Opening the log so far has sent nothing; it asks the server when needBattleRecordsUpdate
        // is set, as below.
        Assert.Empty(town.TakeSent());

        Town.needBattleRecordsUpdate = true;
        Log.Show();
        // The old rows stand, at the defences again, while the request is under way; the answer
        // then replaces all twenty.
        Assert.Equal(("Captain 0", "bthis/list"), (Rows[0].Reads("txt_enemyName"), town.TakePaths()));
        town.Line.Answer(new Packet.BattleRecord.AnsBattleRecord { bt_his = [Battle("Bo")] });
        town.Run();
        Assert.Equal("Bo", Assert.Single(Rows).Reads("txt_enemyName"));
    }

    [Fact]
    public void The_report_lists_only_raids_that_it_has_not_told_of()
    {
        using var town = new TestTown();
        BattleRecord[] first = [Battle("Bo", minutesAgo: 1) with { a_r = 2 }, Battle("Rin") with { a_r = 3 }, Battle("Odo", "A")];
        Tell(first);
        // 5 is the a_r of both defences, 2 + 3. The attack on Odo is not listed.
        Assert.Equal(("Bo", "9|Rin", "5"), Told());
        Report.Hide();
        town.Skip(3600);
        Tell([Battle("Ines", stars: 1, minutesAgo: 1) with { rvg = 1 }, Battle("Yuna"), .. first]);
        // The records told of an hour ago are not listed again. The coin value still reads 5
        // although neither new raid sets a_r.
        Assert.Equal(("Ines", "9|Yuna", "5"), Told());
        Assert.Equal(("Raided", "_btnReplay", false), (LastRaid.Reads("_txtVerdict"), Offers(LastRaid), My.NeedCheckInvaded()));

        // Takes the newest record first and expects it to be a defence, since its key becomes the
        // latest defence session before the report is shown.
        static void Tell(BattleRecord[] records)
        {
            My.UpdateBattleRecord(records);
            My.latestDefBattleSession = records[0].bsk;
            Report.Show(null);
        }

        static (string, string, string) Told() =>
            (LastRaid.Reads("_txtEnemyName"), Report.Reads("_normalItemTr"), Report.Reads("_zephCoinValue"));
    }

    [Fact]
    public void The_town_goes_on_once_and_before_the_revenge_begins()
    {
        using var town = new TestTown();
        My.UpdateBattleRecord([Battle("Bo") with { rep_ver = -1 }]);
        My.latestDefBattleSession = "Bo";
        List<bool> wasMatchOpen = [];
        // Notes at the moment of the callback whether the match is open. One entry of false proves
        // that the callback came before the match and that the later Hide did not run it again.
        Report.Show(_ => wasMatchOpen.Add(Director.ui.IsShow("ui_match")));
        town.Run(0.5f);
        Assert.Equal("_btnAttack", Offers(LastRaid));
        LastRaid.Press("_btnAttack");
        Report.Hide();
        Assert.Equal((false, true), (Assert.Single(wasMatchOpen), Director.ui.IsShow("ui_match")));
    }
}
