using static Orvo.Game.RESOURCE_TYPE;
using static Orvo.Fixtures.SamplePlayer;

namespace Orvo.Game.Tests;

/// <summary>The rules with the game's own numbers, in a context without a stage, as the game server has it.</summary>
public sealed class EconomyTests : IDisposable
{
    readonly GameContext context = new();

    public EconomyTests() => DataTables.LoadAll();

    public void Dispose() => context.Dispose();

    static OwnBuildingInfo Built(uint id, int level, long started = 0) =>
        new() { dataID = id, level = level, buildStartTime = started };

    [Theory]
    [InlineData(new[] { 0, 0, 0, 0, 0 }, 0)]
    [InlineData(new[] { 1 }, 1)]
    [InlineData(new[] { 1000 }, 9)]
    [InlineData(new[] { -1000 }, 9)]
    [InlineData(new[] { 100_000 }, 308)]
    [InlineData(new[] { 1000, 1000 }, 18)]
    [InlineData(new[] { 0, 0, 1000 }, 41)]
    [InlineData(new[] { 0, 0, 0, 7 }, 4)]
    [InlineData(new[] { 0, 0, 0, 100_000 }, 50_000)]
    public void Gems_for_what_is_missing(int[] missing, int gems) => Assert.Equal(gems, ResHelper.GetRequiredGem(missing));

    [Theory]
    [InlineData(-5, 0)]
    [InlineData(0, 0)]
    [InlineData(1, 1)]
    [InlineData(3600, 46)]
    [InlineData(86400, 472)]
    public void Gems_for_time(long seconds, int gems) => Assert.Equal(gems, ResHelper.GetRequiredGem(seconds));

    [Fact]
    public void Gems_stand_in_for_the_lacking_part_of_a_cost_and_half_comes_back_from_a_cancelled_one()
    {
        Assert.Equal([500, 50, 0, 0, 9], ResHelper.GetDeductRes([1500, 50, 0, 0, 7], [1000]));
        Assert.Equal([100, 0, 0, 0, 7], ResHelper.GetDeductRes([100, 0, 0, 0, 7], ResHelper.EMPTY));
        Assert.Equal([50, 0, 0, 0, 0], ResHelper.GetRefund([101, 0, -3]));
    }

    [Theory]
    [InlineData(GOLD, 900, 300, 1000)]
    [InlineData(GOLD, 1200, 10, 1200)]
    [InlineData(CASH, 900, 300, 1200)]
    [InlineData(CASH, 900, int.MaxValue, int.MaxValue)]
    public void Gains_stop_at_a_cap_of_1000(RESOURCE_TYPE type, int stock, int gain, int after) =>
        Assert.Equal(after, ResHelper.AddCapped(type, stock, gain, 1000));

    [Fact]
    public void Caps_count_every_building_that_was_ever_finished() => Assert.Equal(
        [5000 + 9000, 5000, 0, 100, 0],
        ResHelper.GetStorageCaps([Built(HQ, 1), Built(GoldStore, 2, started: 50), Built(GoldStore, 0, started: 50)]));

    [Theory] // 280 an hour, 2400 at the most
    [InlineData(-60, 0, 0)]
    [InlineData(12, 0, 0)]
    [InlineData(13, 0, 1)]
    [InlineData(5400, 0, 420)]
    [InlineData(5400, 100, 520)]
    [InlineData(5400, 2300, 2400)]
    [InlineData(4_000_000_000, 0, 2400)]
    public void A_mill_fills_up(long seconds, int leftOver, int ready) =>
        Assert.Equal(
            ready, ResHelper.CalcHarvestableRes(new() { dataID = GoldMill, level = 1, temporaryRes = leftOver }, seconds));

    [Theory] // one in ten hours, two at the most
    [InlineData(-60, 0)]
    [InlineData(35_999, 0)]
    [InlineData(36_000, 1)]
    [InlineData(1_700_000_000, 2)]
    public void A_kiln_fills_up(long seconds, int ready) =>
        Assert.Equal(ready, ResHelper.CalcHarvestableEquip(Built(Kiln, 2), seconds));

    [Theory]
    [InlineData(3, 1, 1, 0)]
    [InlineData(4, 4, 1, 0)]
    [InlineData(4, 9, 1, 0)]
    [InlineData(4, 3, 0.8f, 0)]
    [InlineData(5, 9, 1, 1)]
    [InlineData(10, 1, 0.1f, 0.1f)]
    public void The_strong_take_less_from_the_weak_and_beginners_no_titanium(
        int attacker, int defender, float rate, float ofTitanium) =>
        Assert.Equal([rate, rate, ofTitanium], ResHelper.GetPillageRates(attacker, defender));

    [Theory]
    [InlineData(1, 0, 5000, 4000, 2400)]
    [InlineData(1, 1, 2000, 1600, 1440)] // the vault keeps 60% of the stock and 40% of what is not harvested
    [InlineData(4, 0, 1250, 1000, 600)]
    public void Loot_lies_in_the_stores_by_their_size_and_in_working_mills(
        int attackerLevel, int vault, int inHQ, int inStore, int inMill)
    {
        var (attacker, defender) = (new Player(), new EnemyPlayer { resources = [9000, 0, 77, 50, 50] });
        attacker.Add_BuildingInfo(Built(HQ, attackerLevel));
        defender.buildings.AddRange(
            Built(HQ, 1), Built(GoldStore, 1), Built(GoldMill, 1), Built(GoldMill, 1, started: 5), Built(Pump, 1),
            Built(Vault, vault));
        defender.buildings.ForEach(building => building.harvestTime = -100_000);
        ResHelper.FillPillagableRes(attacker, defender);
        Assert.Equal(
            [inHQ, inStore, inMill, 0, 0, 0], defender.buildings.Select(building => building.pillagableRes.Sum()),
            (expected, found) => expected - found is 0 or 1); // shares are cut off, never rounded up
        Assert.Equal([defender.buildings.Sum(building => building.pillagableRes[0]), 0, 0], defender.pillagableRes);
        Assert.Equal([9000, 5000, 0, 0, 0], defender.maxResources);
    }

    [Theory]
    [InlineData(-1, 0, null)]
    [InlineData(0, 1, 0f)]
    [InlineData(30, 1, 0.75f)]
    [InlineData(40, 2, 0f)]
    [InlineData(70, 2, 0.5f)]
    [InlineData(int.MaxValue, 30, 1f)]
    public void Experience_makes_levels(int exp, int level, float? progress)
    {
        Assert.Equal(level, UserLevelHelper.GetLevel(exp));
        if (progress is not null)
            Assert.Equal(progress, UserLevelHelper.GetExpFactor(level, exp));
    }

    [Theory] // the town has mills at the levels 3 and 1; a requirement is id, level, count
    [InlineData("", "Nothing", "Nothing")]
    [InlineData("100,1,2", "Nothing", "Nothing")]
    [InlineData("100,3,1", "Level", "Level")]
    [InlineData("100,3,3", "Count", "Count")]
    [InlineData("110,1,0", "Nothing", "Nothing")]
    [InlineData("0,9,9", "Nothing", "Nothing")]
    [InlineData("100,3,1 110,1,1", "Level", "Count")]
    public void Requirements(string asked, string first, string worst)
    {
        var owner = new Player();
        owner.buildings.AddRange([Built(GoldMill, 3), Built(GoldMill, 1)]);
        RequiredBuildingInfo[] infos =
        [
            .. asked.Split(' ', StringSplitOptions.RemoveEmptyEntries)
                .Select(info => Array.ConvertAll(info.Split(','), int.Parse))
                .Select(info => new RequiredBuildingInfo((uint)info[0], info[1], info[2])),
        ];
        RequiredHelper.CheckStates(infos, owner, out var overall);
        Assert.Equal((first, worst), (RequiredHelper.CheckState(infos, owner).ToString(), overall.ToString()));
    }

    [Fact]
    public void A_cancelled_laboratory_does_not_stand_in_for_the_next()
    {
        var owner = new Player();
        owner.Add_BuildingInfo(Built(Lab, 0, started: 5));
        owner.Remove_BuildingInfo(owner.labInfo!);
        owner.Add_BuildingInfo(Built(Lab, 1));
        Assert.Equal(1, owner.labInfo!.level);
    }
}
