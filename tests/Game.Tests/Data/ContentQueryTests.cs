/*
 * Checks the DataHelper queries for tiers, achievements, item texts and chest cards. Some tests
 * put a few rows of their own into a table with Fill, where the expected values can be worked out
 * by hand; others load the full content with DataTables.LoadAll and check rules that its rows must
 * keep. A change to the content can therefore fail the second kind without a change to the code.
 */
using Orvo.Game.Net.Struct;

namespace Orvo.Game.Tests;

public sealed class ContentQueryTests : IDisposable
{
    readonly GameContext context = new();

    public void Dispose() => context.Dispose();

    /// <summary>
    /// The tiers end at 100, 200 and 300 points, and a tier holds the points below its own
    /// threshold: 99 is in tier 1, 100 in tier 2. Zero means no neighbour. At 300 the own tier
    /// falls back to 1, while the one below is still 3.
    /// </summary>
    [Theory]
    [InlineData(-5, 0, 1, 2)]
    [InlineData(99, 0, 1, 2)]
    [InlineData(100, 1, 2, 3)] // a threshold belongs to the next tier
    [InlineData(299, 2, 3, 0)]
    [InlineData(300, 3, 1, 0)] // beyond the ladder
    public void Points_have_a_tier_and_its_neighbours(int points, uint below, uint own, uint above)
    {
        InvadePVPClassDataCollection.inst.Fill(
            [.. new uint[] { 1, 2, 3 }.Select(id => new InvadePVPClassData { id = id, rankUpPoint = (int)id * 100 })]);
        Assert.Equal((below, own, above), (
            DataHelper.GetPreTierData(points)?.id ?? 0, DataHelper.GetTierData(points).id,
            DataHelper.GetNextTierData(points)?.id ?? 0));
    }

    [Fact]
    public void The_ladder_of_the_content_holds_every_number_of_points()
    {
        DataTables.LoadAll();
        var top = DataHelper.GetTopTierData()!;
        Assert.Same(top, DataHelper.GetTierData(int.MaxValue - 1));
        Assert.True(DataHelper.IsTopmostTier(top) && DataHelper.IsLowestTier(DataHelper.GetTierData(0)));
        Assert.Null(DataHelper.GetNextTierData(top.id));
        int first = DataHelper.GetTierData(0).rankUpPoint;
        // Half of the first threshold gives a progress of 0.5; reaching it starts the next tier at
        // 0. The halving is a whole-number division, so 0.5 comes out exactly only for an even
        // threshold.
        Assert.Equal((0.5f, 0), (GoalRules.TierProgress(first / 2), GoalRules.TierProgress(first)));
    }

    [Fact]
    public void Achievements_come_in_their_order_with_their_steps_and_are_kept()
    {
        AchievementDataCollection.inst.Fill(
            new AchievementData { groupIdx = 7, sortPriority = 2 }, new AchievementData { groupIdx = 1200 },
            new AchievementData { groupIdx = 9, sortPriority = 1 });
        // Steps are given out of order and must come back as 1 2 3 for group 9. Group 1200 is
        // expected to be left out although it has a step, and step 1 of group 8 has no achievement
        // to belong to.
        AchievementSubDataCollection.inst.Fill(Step(9, 3), Step(9, 1), Step(1200, 1), Step(8, 1), Step(9, 2), Step(7, 1));
        var all = DataHelper.GetAchievements();
        Assert.Equal(
            ["9: 1 2 3", "7: 1"], all.Select(g => $"{g.data.groupIdx}: {string.Join(' ', g.subs.Select(sub => sub.subIdx))}"));
        var group = all[0];
        Assert.Equal((1u, null), (group.GetNextSub(-1)!.subIdx, group.GetNextSub(3)));
        // The first argument is a position counted from 0, not a step number: position 1 is step
        // 2, whose goal is 2 * 10 = 20, so 19 falls short. Position 3 lies behind the last step
        // and is not complete at any count tried here.
        Assert.Equal((false, true, false), (group.IsCompleteSub(1, 19), group.IsCompleteSub(1, 20), group.IsCompleteSub(3, 999)));

        AchievementDataCollection.inst.ClearData();
        // The list is built once and kept, so clearing the table does not change what the query
        // returns.
        Assert.Same(all, DataHelper.GetAchievements());

        static AchievementSubData Step(uint group, uint step) =>
            new() { Id = group * 10 + step, groupIdx = group, subIdx = step, achievmentObjectValue = (int)step * 10 };
    }

    [Theory]
    [InlineData("English")]
    [InlineData("Korean")]
    public void Every_item_reads_without_a_gap_or_a_key(string language)
    {
        DataTables.LoadAll(language);
        // A brace would be a placeholder left unfilled and an underscore a text key shown as it
        // is; the last part of the pattern catches an item that has neither name nor description.
        Assert.All(EquipmentDataCollection.inst.FirstRows(), item =>
            Assert.DoesNotMatch("[{_]|^$", DataHelper.GetEquipmentName(item) + DataHelper.GetEquipmentDesc(item)));
        Assert.Equal("", DataHelper.GetEquipmentName(999_999));
    }

    /// <summary>
    /// A known item goes before the material, and the material before the resources, of which wood
    /// is shown and not cash. The item id alone decides whether the material is passed over, so 999
    /// leads to the wood.
    /// </summary>
    [Theory]
    [InlineData(0, 0, "Wood 500")]
    [InlineData(202, 50009, "Hammer: 1h 2")]
    [InlineData(0, 50009, "Coil of rope 3")]
    [InlineData(999, 50009, "Wood 500")] // an item that nobody knows still hides the material
    public void A_card_of_a_chest_shows_one_thing(uint item, uint material, string shown)
    {
        DataTables.LoadAll();
        var card = DataHelper.GetRandomBoxItemInfo(new Randombox
        {
            resource = new Money(wood: 500, cash: 20), item = new() { idx = item, cnt = 2 },
            materia = new() { idx = material, cnt = 3 },
        });
        Assert.Equal(shown, $"{card.name} {card.cost}");
    }
}

static class TableFilling
{
    /// <summary>Replaces the rows of a table, by way of its file.</summary>
    public static void Fill(this DataCollection table, params TableRow[] rows) => table.Load(table.Save("", rows));
}
