/*
 * Drives the missions page of the guild popup with taps and frames and compares what it offers
 * with what the server books. A test founds a guild directly in the realm, sets points and moves
 * time by orders, opens the page again and taps a chest until nothing more is offered. Orders have
 * to go through Order, which waits for an idle network first and updates the client's time
 * afterwards. The alarm badge must be lit as long as a chest can be opened.
 */
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.LocalWorld.Tests;

/// <summary>
/// Tests the real page of the guild's missions on the local world. No captains join, so all points are the player's.
/// </summary>
public sealed class GuildChestTests : IDisposable
{
    readonly PlayedGame game = PlayedGame.SignedIn("town=Dagny", "gems=0");

    static UI2D_GuildMain Popup => Director.ui.GetUI<UI2D_GuildMain>("ui_guildMain")!;
    static UIBase Week => Popup.GetUIComponent<UIBase>("missions._weeklyInfo")!;
    static UIBase Day => Popup.GetUIComponent<UIBase>("missions._dailyInfo")!;
    static bool HasBadge => Popup.GetUIObject("_objMissionAlarm")!.Active;

    public void Dispose()
    {
        // The faults are gathered before the game is disposed and asserted after it, so that a
        // failure does not leave the game open. A message still on display counts as a fault.
        string[] faults = [.. game.Game.Log, .. game.Game.Message is { } message ? [message.ToString()] : (string[])[]];
        game.Dispose();
        Assert.Empty(faults);
    }

    static bool Offers(UIBase chest) => chest.GetUIComponent<Button>("_btnOpen") is { Object.Active: true, IsInteractable: true };

    void FoundAlone() => game.World.Inspect(realm =>
    {
        var guild = new Guild { Name = "Foxes" };
        realm.Get<Guilds>().Found(guild, realm.Store.Load(Store.FirstUid)!);
        // The captains who were due to arrive are struck out and the guild is saved again;
        // otherwise they would join while time is skipped, and their points would spoil the exact
        // numbers.
        guild.Arrivals.Clear();
        realm.Store.SaveGuild(guild);
        return guild;
    });

    void Order(params string[] orders)
    {
        game.RunUntil(static () => Packet.IsEmpty && !Kernel.net.isSending); // a request under way would come days late
        game.World.Order(orders);
        NetTimer.Update(); // a frame's fixed steps would else send with the time from before
    }

    void OpenPage(params string[] orders)
    {
        Order(orders);
        // The popup is closed and shown anew after the orders, and the flush lets its requests be
        // answered before the tab is pressed, so the page shows the state that the orders have
        // made.
        Director.ui.CloseAllPopup();
        Popup.Show();
        game.Flush();
        Popup.Press("tabMissions");
    }

    /// <summary>Opens all chests that the page offers, and reads every message on the way.</summary>
    /// <returns>The number of taps on the chest.</returns>
    int OpenAll(UIBase chest)
    {
        int taps = 0;
        for (; Offers(chest); taps++)
        {
            // An offered chest without a badge is an error. The limit on taps ends the loop if a
            // chest stays on offer after it was opened.
            Assert.True(HasBadge && taps < 6);
            chest.Press("_btnOpen");
            // One tap can bring several windows in turn, each after an answer of its own; ten
            // rounds of flushing and closing get through them.
            for (int link = 0; link < 10; link++)
            {
                game.Flush();
                Director.ui.Hide("ui_hqPackage");
                if (Director.ui.IsShow("ui_gamePopup"))
                    Director.ui.GetUI("ui_gamePopup")!.Press("bt_centerOk");
            }
        }
        return taps;
    }

    /// <summary>The chests hold 3, 4, 5, 8 and 10 gems, and need 300, 600, 900, 1,200 and 1,600 points.</summary>
    [Theory]
    [InlineData(0, 0, 299, 0, 0, "This week[1/5]", "[299/300]")]
    [InlineData(0, 0, 950, 12, 1, "This week[4/5]", "[50/300]")]
    [InlineData(0, 0, 1600, 30, 1, "This week[5/5]", "[1,600/1,600]|Opened")]
    [InlineData(0, 300, 300, 6, 2, "This week[2/5]", "[0/300]")]
    [InlineData(0, 600, 0, 7, 1, "This week[1/5]", "[0/300]")]
    [InlineData(300, 650, 600, 9 + 7, 1, "This week[3/5]", "[0/300]")]
    [InlineData(600, 0, 0, 0, 0, "This week[1/5]", "[0/300]")]
    [InlineData(1600, 0, 300, 3, 1, "This week[2/5]", "[0/300]")]
    [InlineData(0, 1600, 1600, 60, 1, "This week[5/5]", "[1,600/1,600]|Opened")]
    public void The_page_offers_exactly_the_weekly_chests_that_the_server_gives(
        int openedLastWeek, int leftLastWeek, int thisWeek, int gems, int taps, string title, string bar)
    {
        FoundAlone();
        OpenPage($"guildpoints={openedLastWeek}");
        OpenAll(Week);
        int before = Director.my!.GetCash();
        // The five days lead into the next week and the two after them stay in it. The points of
        // this week are then two days old, so no daily chest is left to light the badge. With 300
        // opened and 650 left, last week has 950 points and still owes chests 2 and 3, 4 + 5 gems;
        // 600 points this week add chests 1 and 2, 3 + 4 gems. The bar starts again at each chest:
        // 950 points are 50 of the 300 between 900 and 1,200.
        OpenPage($"guildpoints={leftLastWeek}", "skip=5d", $"guildpoints={thisWeek}", "skip=2d");

        Assert.Equal(taps, OpenAll(Week));
        Assert.Equal((before + gems, before + gems), (Director.my.GetCash(), game.World.Look()!.Stock[ResHelper.CASH]));
        Assert.StartsWith(title, Week.Reads());
        // The hint stands between the bar and the word "Opened"; without it the two can be
        // compared as one text.
        Assert.Contains(bar, Week.Reads().Replace("|Once full, all members may open it.", ""));
        Assert.False(HasBadge);
        OpenPage();
        Assert.False(HasBadge || Offers(Week));
    }

    [Fact]
    public void A_page_that_was_fetched_last_week_offers_nothing_until_it_knows_the_new_one()
    {
        FoundAlone();
        OpenPage("guildpoints=300");
        // Going to another tab and back shows the page from the old answer, without opening the
        // popup again. What it then knows as this week's chest belongs to last week by now, so it
        // has to wait for a new answer.
        Popup.Press("tabMembers");
        Order("skip=7d");
        Popup.Press("tabMissions");
        Assert.False(Offers(Week));
        game.RunUntil(() => Offers(Week));
        int before = game.World.Look()!.Stock[ResHelper.CASH];
        Assert.Equal(1, OpenAll(Week));
        Assert.Equal(before + 3, game.World.Look()!.Stock[ResHelper.CASH]);
    }

    [Fact]
    public void Yesterdays_chest_comes_first_midnight_turns_the_open_page_and_both_ends_have_the_same()
    {
        FoundAlone();
        // This leaves a full chest from yesterday and one from today, hence the two taps below.
        OpenPage("guildpoints=100", "skip=1d", "guildpoints=120");
        Assert.Contains("[100/100]", Day.Reads());
        Assert.Equal(2, OpenAll(Day));
        Assert.EndsWith("Opened", Day.Reads());
        Assert.False(HasBadge);
        var (my, account) = (Director.my!, game.World.Look()!);
        Assert.Equal(account.Stock, my.resources);
        // The client may keep stacks with a count of zero, which are left out before the
        // comparison with the server's account.
        Assert.Equivalent(account.Materials, my.materias.Where(stack => stack.Value > 0).ToDictionary(), strict: true);
        Assert.Equivalent(account.Items, my.equipments.Where(stack => stack.Value > 0).ToDictionary(), strict: true);

        // Three seconds before midnight is near enough for the running frames to cross it while
        // the page is open, so the page has to turn by itself.
        OpenPage($"skip={NetTimer.NextDateSec() - NetTimer.Now - 3}");
        game.RunUntil(() => Day.Reads().Contains("[0/100]"));
        game.RunUntil(() => Day.Reads().Contains("23h 59m left"));
        Assert.False(HasBadge || Offers(Day));
    }
}
