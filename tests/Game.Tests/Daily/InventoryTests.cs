/*
 * Drives the inventory page of a test town through button presses and scripted server answers,
 * then checks the slots, the use popup, the requests sent and the player's counters. The tests go
 * through Open, which shows the page, answers its list request and throws away what was sent so
 * far. The static accessors look their widgets up again at each use, so the page has to be open
 * before they are read.
 */
using Orvo.Game.Net.Struct;
using Orvo.Runtime;
using static Orvo.Fixtures.TestWorld;
using static Orvo.Game.Packet.Packet_ItemInventory;

namespace Orvo.Game.Tests;

public sealed class InventoryTests : IDisposable
{
    const uint Booster50 = 222, RunningBooster20 = 2, RunningBooster50 = 3;

    readonly TestTown town = new();

    static UI2D_Inventory Page => Director.ui.GetUI("ui_userInfos")!.Object.GetInChildren<UI2D_Inventory>()!;
    static UIBase Panel => Page.GetUIComponent<UI2D_InventoryInfoPopup>("_uiInfoPopup")!;
    static List<UIPS_ItemSlot> Slots => [.. Page.Object.GetAllInChildren<UIPS_ItemSlot>()];
    static string Counts => string.Join(' ', Slots.Select(slot => slot.Reads()));

    public void Dispose() => town.Dispose();

    static Equipment Stack(uint id, int count) => new() { idx = id, cnt = count };

    void Open(params Equipment[] items)
    {
        Director.ui.OpenUserInfos(UI2D_UserInfos.Page.INVENTORY);
        town.Line.Answer(new AnsItemInventoryList { equipment = items });
        town.Run();
        town.TakeSent();
    }

    [Fact]
    public void Items_are_sorted_either_way_and_those_without_a_row_or_a_count_are_left_out()
    {
        // The three items that should remain have the counts 1, 2 and 3, so the counts alone tell
        // the order. Id 9999 has no row, and the beacon has a count of zero.
        Open(Stack(Booster20, 3), Stack(9999, 7), Stack(Hammer5m, 1), Stack(Beacon, 0), Stack(Shield8h, 2));
        Assert.Equal("1 2 3", Counts);
        Page.Press("_btnSort");
        Assert.Equal("3 2 1", Counts);
    }

    [Fact]
    public void Nothing_in_the_bag_is_new_after_a_look_into_it()
    {
        Open(Stack(Shield8h, 3), Stack(Hammer5m, 1));
        Assert.Equal(1, Director.my!.inventory_ItemCount);
        Director.ui.GetUI("ui_userInfos")!.Hide();
        Assert.Equal(0, Director.my.inventory_ItemCount);
        Open(Stack(Shield8h, 4), Stack(Hammer5m, 1));
        // False sorts before true, so the slot that does not read 1 comes first: the shields,
        // which grew from 3 to 4 and are new again, then the unchanged hammer.
        Assert.Equal([true, false], Slots.OrderBy(slot => slot.Reads() == "1").Select(slot => slot.GetUIObject("_new")!.Active));
    }

    [Fact]
    public void No_more_shields_can_be_chosen_than_are_left_and_the_last_one_counts_for_the_mission()
    {
        Director.userEvent.InitDailyMissionList(0);
        Open(Stack(Shield8h, 3));
        Slots[0].Press("_getButton");
        Panel.Press("_btnUse");
        Assert.False(Panel.GetUIComponent<Button>("_btnApply")!.IsUsable);
        Panel.GetUIComponent<Slider>("_sldrItem")!.Value = 2;
        Assert.Equal("None -> 16h", Panel.Reads("_txtApplyCount"));
        Panel.Press("_btnApply");
        town.Line.Answer(new AnsUseItemInventory { equipment = [Stack(Shield8h, 1)], barrierEndTime = NetTimer.Now + 16 * 3600 });
        Panel.Press("_btnItemIncrease");
        // Two shields of 8h gave 16h; the one that is left would add 8h more, which makes 24h and
        // reads as 1d.
        Assert.Equal(("1", "16h -> 1d"), (Counts, Panel.Reads("_txtApplyCount")));

        // The mission list starts afresh here, so that the 1 expected at the end belongs to the
        // use of the last shield and not to the first use.
        Director.userEvent.InitDailyMissionList(0);
        Panel.Press("_btnApply");
        town.Line.Answer(new AnsUseItemInventory());
        Assert.Equal([2, 1], town.TakeSent().OfType<ReqUseItemInventory>().Select(request => request.CNT));
        Assert.Equal(("", false), (Counts, Panel.isShow));
        var missions = Director.userEvent.dailyMissionInfos;
        Assert.Equal(1, missions.Find(mission => mission.data.dailyMissionType == DAILYMISSION_TYPE.ITEMUSE)!.value);
    }

    [Theory]
    [InlineData(Booster50, RunningBooster20, true)]
    [InlineData(Booster20, RunningBooster50, true)]
    [InlineData(Booster20, RunningBooster20, false)]
    [InlineData(Booster50, 0, false)]
    public void A_booster_asks_before_it_ends_another(uint item, uint running, bool asks)
    {
        Director.userEvent.UpdateBuffs([new() { idx = running, startDate = 1, endDate = NetTimer.Now + 100 }]);
        Open(Stack(item, 2));
        Slots[0].Press("_getButton");
        Panel.Press("_btnUse");
        Panel.Press("_btnApply");
        // A request may go out only when no question is asked, so the path is empty in just the
        // cases where the popup is open.
        Assert.Equal((asks, asks ? "" : "invn/use_item"), (Director.ui.IsShow("ui_gamePopup"), town.TakePaths()));
    }
}
