/*
 * Changes the stocks, experience, items and post box of one player directly and compares both the
 * new values and what the listeners heard. The constructor adds the listeners after the login, so
 * game.Told begins with the first deed of a test. TakeTold joins the notes in their order, and an
 * empty text means that nobody was told.
 */
using Orvo.Game.Net.Struct;
using static Orvo.Game.RESOURCE_TYPE;
using static Orvo.Fixtures.SamplePlayer;

namespace Orvo.Game.Tests;

public sealed class GoodsTests : IDisposable
{
    readonly TestGame game = new();
    readonly MyPlayer my;

    public GoodsTests()
    {
        // Starts without materials and equipment, so that every count in the tests comes from the
        // test itself.
        my = LogIn(1, ans => (ans.materia, ans.equipment) = ([], []));
        my.onChangeResource += (type, prev, now) => game.Told.Add($"{type}:{prev}>{now}");
        my.onChangeMateria += () => game.Told.Add("materia");
        my.onChangeEquipment += () => game.Told.Add($"items={my.equipments.Count}");
        my.onInventory_Update += flag => game.Told.Add($"badge={flag}");
    }

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Earning stops at the cap, 900 + 300 giving 1,000, but leaves a stock of 1,200 alone and does
    /// not bind gems. Setting passes the cap. Using stops at 0, and a negative amount gives back
    /// even beyond the cap, 990 + 50 giving 1,040.
    /// </summary>
    [Theory] // the cap is 1000
    [InlineData("earn", GOLD, 900, 300, 1000, "GOLD:900>1000")]
    [InlineData("earn", GOLD, 1200, 10, 1200, "")]
    [InlineData("earn", GOLD, 10, -5, 10, "")]
    [InlineData("earn", CASH, 50, 1000, 1050, "CASH:50>1050")]
    [InlineData("set", WOOD, 10, 10, 10, "")]
    [InlineData("set", WOOD, 10, 5000, 5000, "WOOD:10>5000")]
    [InlineData("set", WOOD, 10, -5, 0, "WOOD:10>-5")]
    [InlineData("use", FUEL, 200, 500, 0, "FUEL:200>0")]
    [InlineData("use", FUEL, 990, -50, 1040, "FUEL:990>1040")]
    [InlineData("use", FUEL, 200, 0, 200, "")]
    public void Stocks_change_and_tell(string deed, RESOURCE_TYPE type, int before, int amount, int after, string told)
    {
        (my.resources[(int)type], my.maxResources[(int)type]) = (before, 1000);
        Action<RESOURCE_TYPE, int> act = deed == "earn" ? my.EarnResource : deed == "set" ? my.SetResource : my.UseResource;
        act(type, amount);
        Assert.Equal((after, told), (my.GetResource(type), game.TakeTold()));
    }

    [Fact]
    public void Only_the_caps_that_have_changed_are_told_and_no_stock_is_cut()
    {
        my.onChangeMaxResource += (type, prev, now) => game.Told.Add($"{type}:{prev}>{now}");
        my.onChangeMaxResources += () => game.Told.Add("caps");
        my.resources[ResHelper.GOLD] = 8000;
        // Without this store the cap falls from 9,000 to 5,000, below the 8,000 in stock. The
        // second update finds no difference and tells only the general event.
        my.Remove_BuildingInfo(my.GetTopLv_BuildingInfo(GoldStore)!);
        my.UpdateMaxResources();
        my.UpdateMaxResources();
        Assert.Equal("GOLD:9000>5000 caps caps", game.TakeTold());
        // With the stock above its cap, all of the 10 gold is overflow; of 7,000 wood 6,000 still
        // fit.
        Assert.Equal(
            (8000, 10, 1000), (my.GetResource(GOLD), my.GetOverflowResource(GOLD, 10), my.GetOverflowResource(WOOD, 7000)));
    }

    /// <summary>
    /// Level 2 begins at 40 points and level 3 is reached by 100. A gain that passes two levels is
    /// still told and reported once, and a gain of 0 not at all.
    /// </summary>
    [Theory]
    [InlineData(0, "", 0)]
    [InlineData(39, "0>39 1", 0)]
    [InlineData(40, "0>40 2 up", 1)]
    [InlineData(100, "0>100 3 up", 1)]
    public void A_gain_of_experience_is_told_once(int gain, string told, int reports)
    {
        // The level is read inside the listener, which shows that it is already the new one when
        // the event comes.
        my.onChangeExp += (prev, now, up) => game.Told.Add($"{prev}>{now} {my.GetLevelData().level}{(up ? " up" : "")}");
        my.EarnExp(gain);
        Assert.Equal(
            (told, reports),
            (game.TakeTold(), GameContext.Of<Reports>().All.Count(line => line.StartsWith("analytics level_up"))));
    }

    [Fact]
    public void The_badge_shines_while_there_is_more_than_was_seen()
    {
        my.EarnMateria(50001, 3);
        my.EarnMateria(Fuse, 3);
        Assert.Equal("badge=0 materia badge=1 materia", game.TakeTold());
        // Notes three fuses as seen; the badge changes only with the count that follows.
        my.Inventory_AlramSave(0, Fuse, 3);
        my.Inventory_UpdateItemCount();
        // Down to two and back to three is no more than was seen, so the badge stays dark until
        // new equipment arrives.
        my.UseMateria(Fuse, 1);
        my.EarnMateria(Fuse, 1);
        my.EarnEquipment([new() { idx = Hammer, cnt = 1 }, new() { idx = RainSkill, cnt = 1 }]);
        Assert.Equal("badge=0 materia badge=0 materia badge=1 badge=1 items=2", game.TakeTold());
    }

    [Fact]
    public void An_item_that_is_used_up_goes_after_all_have_heard_but_not_with_those_of_a_battle()
    {
        my.Inventory_UpdateItemList([new() { idx = Hammer, cnt = 5 }, new() { idx = RainSkill, cnt = 1 }]);
        my.UseEquipment(Hammer, 5);
        // No hammer is left by now, so this call has nothing to take.
        my.UseEquipment(Hammer, 1);
        my.UseEquipments([RainSkill, BeaconSkill], [1, 1]);
        Assert.Equal("badge=1 items=2 items=1", game.TakeTold());
        // The hammer has left the list, while the skill spent by UseEquipments stays in it with a
        // count of 0.
        Assert.Equal([new(RainSkill, 0)], my.equipments);
        my.curDeck.skillIDs.Add(RainSkill);
        Assert.Empty(my.Get_SkillFromDeck()); // the next battle has no card for it
    }

    [Fact]
    public void A_buff_gives_what_it_holds_once_and_as_far_as_it_fits()
    {
        // Gold is the first entry and gems the last. Of 99,999 gold only 6,000 fit under the cap
        // of 9,000; the rest is not kept for the second call.
        var buff = new PlayerBuffInfo { rewardRes = [99_999, 0, 0, 0, 5], rewardItem = new(Hammer, 2) };
        buff.ConsumeRewards();
        buff.ConsumeRewards();
        Assert.Equal("GOLD:3000>9000 CASH:200>205 badge=1 items=1", game.TakeTold());
        Assert.False(buff.buffRewardable);
    }

    /// <summary>
    /// The count is the larger of the number told and the number loaded. Taking a post lowers it by
    /// one, but only if that post was loaded: with none loaded, 3 stays 3.
    /// </summary>
    [Theory]
    [InlineData(10, 5, 10, 9)]
    [InlineData(10, 12, 12, 11)]
    [InlineData(3, 0, 3, 3)]
    public void A_page_of_the_post_box_does_not_shrink_its_count(int counted, int loaded, int count, int afterOneIsTaken)
    {
        my.Postbox_UpdateCount(counted);
        my.Postbox_Update([.. Enumerable.Range(1, loaded).Select(idx => new UserPostInfo { idx = idx })]);
        Assert.Equal(count, my.postboxCount);
        my.Postbox_Remove(1);
        Assert.Equal((afterOneIsTaken, int.Max(0, loaded - 1)), (my.postboxCount, my.postboxInfos.Count));
    }
}
