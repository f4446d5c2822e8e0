/*
 * Checks the battle lobby and its four tabs: which one opens, what locks it, and how its texts and
 * buttons follow level, shield, gold, fuel and war. Each test makes its own TestTown first,
 * because the lobby and the player are reached through static members. It then opens a tab, lets
 * time pass with Run or Skip, and answers requests through town.Line. Results are taken from the
 * texts of the tab, which Reads joins with '|', and from the paths of the requests that were sent.
 */
using Orvo.Game.Net.Struct;
using Orvo.Runtime;
using static Orvo.Game.GUILD_WAR_STATE_TYPE;
using static Orvo.Game.OrvoC;
using static Orvo.Game.Tests.TestTown;
using static Orvo.Game.TutorialSupervisor;

namespace Orvo.Game.Tests;

public sealed class LobbyTests
{
    /// <summary>
    /// These are indexes into both _modes and _toggles of the lobby, so they must keep the order of
    /// the tabs there.
    /// </summary>
    const int Ranked = 0, Raid = 1, Chart = 2, War = 3;
    /// <summary>
    /// Grown is the captain level that opens raids and ranked battles. The mask has its low 15 bits
    /// set except the one of PartStep_PvpOpen, so that this lesson is still due while the others
    /// count as done.
    /// </summary>
    const int Grown = 5, PvpLessonDue = 0x7FFF & ~(1 << (int)TutorialStep.PartStep_PvpOpen);

    static UI2D_BattleMode Lobby => Director.ui.GetUI<UI2D_BattleMode>("ui_battleMode")!;
    /// <summary>
    /// Fails unless exactly one tab is shown, so each use also checks that the other three are
    /// closed.
    /// </summary>
    static int Chosen => Assert.Single([Ranked, Raid, Chart, War], index => Tab(index).isShow);

    static UIBase Tab(int index) => Lobby.GetUIComponent<UIBase>($"_modes[{index}]")!;

    static UIBase Open(int index)
    {
        Lobby.Show();
        Lobby.Select(index);
        return Tab(index);
    }

    /// <summary>
    /// At level 1 the chart opens because raids are locked. The expected tab therefore also tells
    /// whether the raid and ranked tabs must end with the level that they need.
    /// </summary>
    [Theory]
    [InlineData(1, Chart)]
    [InlineData(Grown, Raid)]
    public void It_opens_at_raids_for_those_who_may_raid(int hqLevel, int tab)
    {
        using var town = new TestTown(hqLevel);
        Director.ui.GetUI("ui_townMain")!.Press("btnBattle");
        Assert.Equal(tab, Chosen);
        foreach (int locked in (int[])[Raid, Ranked])
            Assert.Equal(tab == Chart, Open(locked).Reads().EndsWith("Opens at captain level 5"));
    }

    [Fact]
    public void A_rematch_opens_at_its_kind_of_battle()
    {
        using var town = new TestTown(1);
        foreach (var (type, tab) in ((BattleType, int)[])
            [(BattleType.Plunder, Raid), (BattleType.Single, Chart), (BattleType.Friendly, Ranked), (BattleType.Revenge, Raid)])
        {
            Lobby.Show(true, type);
            Assert.Equal((tab, true), (Chosen, Lobby.GetUIComponent<Toggle>($"_toggles[{tab}]")!.On));
            Lobby.Hide();
        }
        // With false the type is not followed, or this would be the chart. Raid is the tab on
        // which the loop ended.
        Lobby.Show(false, BattleType.Single);
        Assert.Equal(Raid, Chosen);
    }

    [Fact]
    public void The_tutorial_leaves_only_the_sea_chart_until_the_lobby_has_closed()
    {
        using var town = new TestTown(Grown);
        // False means that the close button and the raid toggle are both barred.
        bool HasWaysOut() => Lobby.GetUIComponent<Button>("_close")!.IsInteractable
            || Lobby.GetUIComponent<Toggle>("_toggles[1]")!.IsInteractable;
        Director.tutorial.SetServerTutorialId(0x3F);
        Lobby.Show();
        Assert.Equal((Chart, false), (Chosen, HasWaysOut()));
        Director.tutorial.SetServerTutorialId(0x7FFF); // its last step may end while the lobby is open
        // The tutorial asks for no bars any more at this point, so Hide has to lift the ones that
        // were set when the lobby opened.
        Lobby.Hide();
        Assert.True(HasWaysOut());
    }

    [Fact]
    public void The_lock_opens_once_and_not_on_a_tab_that_was_left()
    {
        using var town = new TestTown(Grown, answer => answer.tutorial = PvpLessonDue);
        Lobby.Show();
        town.Run(2.2f);
        // The captain's level is high enough, yet the lock stays for as long as the cut scene
        // plays. It opens within 2.2 seconds after the scene is hidden.
        Assert.EndsWith("Opens at captain level 5", Tab(Raid).Reads());
        Director.tutorial.playingCutScene!.Hide();
        town.Run(2.2f);
        Assert.Contains("Take 90% of the stock|+30%", Tab(Raid).Reads());

        // Makes the same lesson due again, this time for the ranked tab. The chart is chosen
        // before the lock has had its time to open, and the tab that was left must not bring up
        // its body afterwards. When it is opened again it is unlocked without another wait.
        Director.tutorial.SetServerTutorialId(PvpLessonDue);
        Lobby.Select(Ranked);
        town.Run();
        Director.tutorial.playingCutScene!.Hide();
        Lobby.Select(Chart);
        town.Run(2.2f);
        Assert.False(Tab(Ranked).GetUIObject("_body")!.Active);
        Assert.Contains("No round is being fought", Open(Ranked).Reads());
    }

    [Fact]
    public void The_price_of_a_search_follows_a_new_level()
    {
        using var town = new TestTown(Grown);
        var tab = Open(Raid);
        var next = UserLevelHelper.GetLevelData(My.level + 3)!;
        // Guards the last check: if both levels had the same price, an old text would pass for a
        // new one.
        Assert.NotEqual($"{next.searchCost}", tab.Reads("_searchCost"));
        // Earns just the difference to the total of that level. The tab stays open and is not
        // selected again, so it has to follow by itself.
        My.EarnExp(next.totalExp - My.exp);
        Assert.Equal($"{next.searchCost}", tab.Reads("_searchCost"));
    }

    [Fact]
    public void The_shield_runs_out_before_the_eyes()
    {
        using var town = new TestTown(Grown);
        // 7500 seconds are 2h 5m. Skip leaves 2 of them and Run plays 3.5, so the end comes while
        // the tab is open. The second shield is cut in the same way, from 61 seconds to 1.
        My.SetBarrierEndTime(NetTimer.Now + 7500);
        Assert.Equal("2h 5m", Open(Raid).Reads("_shieldTime"));
        town.Skip(7498);
        town.Run(3.5f);
        Assert.Equal("None", Tab(Raid).Reads("_shieldTime"));
        My.SetBarrierEndTime(NetTimer.Now + 61); // bought in the shop, which the bar above opens
        Assert.Equal("1m", Tab(Raid).Reads("_shieldTime"));
        town.Skip(60);
        town.Run(3.5f);
        Assert.Equal("None", Tab(Raid).Reads("_shieldTime"));
    }

    /// <summary>
    /// One gold short, the answer to the popup sends the search that is paid with gems. Without
    /// gems nothing is sent, and a popup is still open at the end.
    /// </summary>
    [Theory]
    [InlineData(0, 0, "invpvp/match")]
    [InlineData(1, 50, "invpvp/match_cash")]
    [InlineData(1, 0, "")]
    public void Gold_that_is_missing_for_a_search_is_bought_with_gems(int missing, int gems, string sent)
    {
        using var town = new TestTown(Grown);
        My.SetResource(RESOURCE_TYPE.GOLD, My.GetLevelData().searchCost - missing);
        My.SetResource(RESOURCE_TYPE.CASH, gems);
        Open(Raid).Press("_searchButton");
        town.Run(0.5f);
        if (missing > 0)
            town.Press("ui_gamePopup", "1");
        town.Run(0.5f);
        Assert.Equal((sent, sent == ""), (town.TakePaths(), Director.ui.IsShow("ui_gamePopup")));
    }

    [Fact]
    public void A_film_stands_in_for_the_search_until_it_has_brought_the_fuel()
    {
        using var town = new TestTown(Grown);
        town.RunUntil(() => Director.ads.IsReadyToPlay(AD_TYPE.ACQ_GAS));
        My.SetResource(RESOURCE_TYPE.FUEL, 0);
        Assert.EndsWith("|Watch for 20", Open(Raid).Reads());
        Tab(Raid).Press("_adsButton");
        // Gives the film time to end, so that its request is waiting when the reward is answered.
        town.Run(6);
        town.Line.Answer(new Packet.Advertising.AnsRewards { money = new(gold: 3000, fuel: 20), bill = new(fuel: 20) });
        town.Run(1);
        Assert.Contains("|Find an island|", Tab(Raid).Reads());
        Assert.Contains("20", Director.ui.GetUI("ui_receivePopup")!.Reads());
    }

    /// <summary>
    /// Without a war the member grade decides between the two texts. Both guilds with their stars
    /// and the time left appear during the war and at its end, but not while a match is sought or
    /// cancelled.
    /// </summary>
    [Theory]
    [InlineData(none, 3, "GUILDWAR_MODE_DESC_DEFAULT", false)]
    [InlineData(none, 0, "GUILDWAR_MODE_DESC_NO_HISTORY", false)]
    [InlineData(CANCEL_MATCH, 0, "GUILDWAR_DESC_MATCHCANCEL", false)]
    [InlineData(REQ_MATCH, 0, "GUILDWAR_DESC_SEARCH", false)]
    [InlineData(START_GW, 0, "GUILDWAR_DAY_TITLE_WAR", true)]
    [InlineData(END_GW, 0, "GUILDWAR_MODE_DESC_RESULT", true)]
    public void The_war_is_shown_anew_with_each_of_its_steps(GUILD_WAR_STATE_TYPE step, int grade, string key, bool showsGuilds)
    {
        using var town = new TestTown(Grown);
        My.SetGuildInfo(new GuildInfoForTown { guildIdx = 7, g_name = "Foxes", memberGrade = grade });
        var (tab, war) = (Open(War), Director.guild.war);
        GuildWarInfo own = new() { g_name = "Foxes", gwStar = 9 }, other = new() { g_name = "Reef", gwStar = 7 };
        // The tab is already open when the answer comes, so it must draw the new step without
        // being selected again.
        war.ReqBriefInfo(null);
        town.Line.Answer(new Packet.GuildWar.AnsBriefInfo
        {
            gwState = step, nextStepDate = NetTimer.Now + 600, myGuildWarInfo = own, oppGuildWarInfo = other,
        });
        Assert.Equal(LocalHelper.GetText(key), tab.Reads().Split('|')[1]);
        Assert.Equal(showsGuilds, tab.Reads().Contains("Foxes|9|10m left|Reef|7"));
        // 600 - 61 leaves 539 seconds, or 8m 59s. Comparing up to "8m 5" leaves room for nine more
        // seconds to pass.
        town.Skip(61);
        Assert.Equal(showsGuilds, tab.Reads().Contains("Foxes|9|8m 5"));
    }

    /// <summary>
    /// At level 1 the guild hall is missing: an alarm says so and nothing is sent. A grown town
    /// sends the request for guilds.
    /// </summary>
    [Theory]
    [InlineData(1, "ONETEXT_REQUIRED_GUILDHOUSE", "")]
    [InlineData(Grown, null, "guild/guild_info")]
    public void Who_has_no_guild_is_led_to_one_or_told_that_the_hall_is_missing(int hqLevel, string? key, string request)
    {
        using var town = new TestTown(hqLevel);
        Open(War).Press("_findGuild");
        town.Run();
        Assert.Equal((LocalHelper.GetText(key), request), (Director.ui.GetUI("ui_alarm")!.Reads(), town.TakePaths()));
    }
}
