/*
 * Checks the lookups of DataHelper over a small actor table, which the constructor fills anew for
 * each test. Fill writes the rows with Save and reads them back with Load, so the queries work on
 * a loaded table whose order is that of the arguments. Several expected values depend on that
 * order, so rows cannot be moved or added freely.
 */
namespace Orvo.Game.Tests;

public sealed class ActorQueryTests : IDisposable
{
    readonly GameContext game = new();

    public ActorQueryTests()
    {
        // Building 1 has its levels out of order as 1, 3, 2, 4, building 2 has level 7 twice, and
        // building 3 has only a level 0. Ids 4 to 7 differ in kind, package and model.
        Fill(
            Building(1, 1, slots: 2), Building(1, 3, slots: 2), Building(1, 2, slots: 2), Building(1, 4, slots: 3),
            Building(2, 7), Building(2, 7), Building(3, 0),
            new UnitData { id = 4, grade = GRADE_TYPE.RARE, bundleName = "tanks", artResourceModelEnemySnow = "Tank" },
            new UnitData { id = 5, bundleName = "unseen" },
            new BuildingData { id = 6, buildingType = BUILDING_TYPE.HQ, bundleName = "tanks", artResourceModel = "Hall" },
            new BuildingData { id = 7, buildingType = BUILDING_TYPE.HQ });
    }

    public void Dispose() => game.Dispose();

    static BuildingData Building(uint id, int lv, int slots = 0) =>
        new() { id = id, lv = lv, formationSlot = slots, buildingType = BUILDING_TYPE.LAB };

    static void Fill(params ActorData[] rows) => ActorDataCollection.inst.Load(ActorDataCollection.inst.Save("", rows));

    /// <summary>
    /// Next is the first row in the file with a higher level, so level 1 leads to 3 and not to 2.
    /// Previous is the last row with a lower level, so 3 and 4 both lead back to 2. Asking for
    /// level 0 gives level 1 here, but building 3, whose only row has level 0, is not found.
    /// </summary>
    [Theory]
    [InlineData(1, 0, 1, 1, null, 4)]
    [InlineData(1, 1, 1, 3, null, 4)]
    [InlineData(1, 3, 3, 4, 2, 4)]
    [InlineData(1, 4, 4, null, 2, 4)]
    [InlineData(1, 5, null, null, 4, 4)]
    [InlineData(3, 0, null, null, null, null)]
    [InlineData(99, 1, null, null, null, null)]
    public void Levels_are_found_in_the_order_of_the_file(uint id, int lv, int? same, int? next, int? previous, int? highest)
    {
        Assert.Equal(same, DataHelper.GetActorData(id, lv)?.lv);
        Assert.Equal(next, DataHelper.GetNextLevelActorData(id, lv)?.lv);
        Assert.Equal(previous, DataHelper.GetPrevLevelActorData(id, lv)?.lv);
        Assert.Equal(highest, DataHelper.GetMaxLevelActorData(id)?.lv);
    }

    [Fact]
    public void The_first_of_two_highest_levels_counts() =>
        Assert.Same(ActorDataCollection.inst.Find(2)![0], DataHelper.GetMaxLevelActorData<BuildingData>(2));

    [Fact]
    public void Kinds_are_told_apart()
    {
        Assert.Null(DataHelper.GetBuildingData(4, 1));
        Assert.Throws<InvalidCastException>(() => DataHelper.GetActorData<BuildingData>(4, 1));
        Assert.True(DataHelper.IsArmsData(DataHelper.GetActorData(4, 1)));
        Assert.False(DataHelper.IsArmsData(DataHelper.GetActorData(1, 1)));
        Assert.False(DataHelper.IsArmsData(null));
        Assert.Equal(1, DataHelper.GetGradeIndex(DataHelper.GetActorData(4, 1)!));
        // Rows 6 and 7 both have this type, and the first one is returned.
        Assert.Equal(6u, DataHelper.FindSpecifyBuildingDataBy(BUILDING_TYPE.HQ)!.id);
        Assert.Null(DataHelper.FindSpecifyBuildingDataBy(BUILDING_TYPE.RADAR));
    }

    [Fact]
    public void The_next_level_with_more_places_is_found()
    {
        Assert.True(DataHelper.GetNextUnlockFormationHQLevel(1, 1, out int[]? unlock));
        // Level 3 has the same 2 places as level 1, so level 4 is the first with more, and it adds
        // 3 - 2 = 1.
        Assert.Equal([4, 1], unlock!);
        Assert.False(DataHelper.GetNextUnlockFormationHQLevel(1, 4, out unlock));
        Assert.Null(unlock);
        Assert.False(DataHelper.GetNextUnlockSkillFormationHQLevel(1, 1, out _));
    }

    /// <summary>
    /// Two rows share the package tanks, which is listed once. The unit in unseen names no model,
    /// so its package is left out.
    /// </summary>
    [Fact]
    public void Only_packages_with_models_are_loaded() => Assert.Equal(["packages/tanks.qzp"], DataHelper.GetActorPackages());
}
