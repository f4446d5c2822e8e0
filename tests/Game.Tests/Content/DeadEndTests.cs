/*
 * Checks the balance of the content tables from the first lighthouse level to the last. Both tests
 * walk the lighthouse rows and ask Unlocked what the town may own at that level, which combines
 * the unlock rules with the lighthouse level that each row demands. One test compares prices with
 * storage, the other compares experience with the player level that the next lighthouse needs. The
 * constructor must load the tables first, since every row comes from them.
 */
namespace Orvo.Game.Tests;

/// <summary>Tests that no number in the tables stops a town for good.</summary>
public sealed class DeadEndTests : IDisposable
{
    readonly GameContext context = new();

    public DeadEndTests() => DataTables.LoadAll();

    public void Dispose() => context.Dispose();

    static List<BuildingData> Lighthouse => DataHelper.GetActorDataList<BuildingData>(TestWorld.HQ);

    /// <summary>The allowed levels and the count of each building and arm that a lighthouse has unlocked.</summary>
    static List<(List<ActorData> Levels, int Count)> Unlocked(int level) =>
    [
        .. TownRules.Unlocks(new OwnBuildingInfo { dataID = TestWorld.HQ, level = level }).GroupBy(unlock => unlock.Id)
            .Select(same => (
                DataHelper.GetActorDataList<ActorData>(same.Key).FindAll(row => NeededLighthouse(row) <= level),
                same.Sum(unlock => unlock.Count))),
    ];

    /// <summary>
    /// A row without a required level counts as 0, so each lighthouse allows it.
    /// </summary>
    static int NeededLighthouse(ActorData row) => row.requiredBuildingLv?.FirstOrDefault() ?? 0;

    [Fact]
    public void Stores_one_level_behind_hold_every_price_that_a_lighthouse_allows() => Assert.All(Lighthouse, lighthouse =>
    {
        var town = Unlocked(lighthouse.lv);
        // The pattern needs at least two allowed levels, so arms and buildings with a single level
        // add no storage. With levels 1 to 4 allowed, level 3 is counted.
        var stores = town.Where(each => each.Levels is [.., BuildingData, _])
            .SelectMany(each => Enumerable.Repeat((BuildingData)each.Levels[^2], each.Count)).Append(lighthouse);
        int[] caps = ResHelper.GetStorageCaps([.. stores.Select(row => new OwnBuildingInfo { dataID = row.id, level = row.lv })]);
        // The next lighthouse is priced too, because it must be paid for out of the present
        // stores.
        Assert.Empty(
            from row in town.SelectMany(each => each.Levels).Concat(Lighthouse.Where(next => next.lv == lighthouse.lv + 1))
            where row.buildCost.Take(ResHelper.CASH).Zip(caps).Any(pair => pair.First > pair.Second)
            select $"{row.sid} {row.lv} with lighthouse {lighthouse.lv}");
    });

    [Fact]
    public void A_town_has_experience_to_spare_for_its_next_lighthouse() => Assert.All(Lighthouse.Skip(1), next =>
    {
        // Rows must be in level order from 1: for lighthouse 5 this takes levels 1 to 4. If they
        // yield 1000 experience, the required player level may start at 800 at most.
        int experience = Lighthouse.Take(next.lv - 1).Sum(row => row.xpGain)
            + Unlocked(next.lv - 1).Sum(each => each.Count * each.Levels.Sum(row => row.xpGain));
        Assert.True(UserLevelHelper.GetMinTotExp(next.requirePlayerLv) <= 0.8 * experience, $"Lighthouse {next.lv}");
    });
}
