/*
 * Drives the TownSupervisor through raising arms, ordering materials and resetting workbenches for
 * a player whose headquarters has level 3. The requests end up in a TestLine, which answers only
 * when told to, so the tests can see what has changed before any answer. Events of the town are
 * noted in game.Told, and TakeTold is compared with the expected sequence.
 */
using Orvo.Game.Net.Struct;
using static Orvo.Fixtures.SamplePlayer;

namespace Orvo.Game.Tests;

public sealed class ArmsTests : IDisposable
{
    /// <summary>
    /// Initializers run from top to bottom: the game has to exist before the login and
    /// Director.town make use of its context.
    /// </summary>
    readonly TestGame game = new();
    readonly TestLine line = new();
    readonly MyPlayer my = LogIn(3);
    readonly TownSupervisor town = Director.town;

    public ArmsTests()
    {
        town.Initialize(my);
        // Done before the listeners are added, so that the first refresh leaves nothing in
        // game.Told.
        town.RefreshArmsInfo();
        town.onChangeArmoryState += state => game.Told.Add(state.ToString());
        town.onArmsUpgrade += id => game.Told.Add($"raised {id}");
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_higher_headquarters_brings_an_arm_that_is_new_until_the_armory_was_seen()
    {
        var sappers = town.GetArmsInfo(Sappers);
        Assert.Equal((false, HQ, 4, 1), (sappers.isUnlocked, sappers.reqBuildingID, sappers.reqBuildingLv, sappers.curData.lv));
        // Marks the arms of the start as seen, so that a later NeverSeen can only come from the
        // sappers.
        town.CheckAllNewArms();
        my.hqInfo!.level = 4;
        town.RefreshArmsInfo();
        // A second refresh must neither add the sappers twice nor take their new mark away.
        town.RefreshArmsInfo();
        // Spending these materials brings no third state, since an arm that was never seen
        // outweighs what the stocks allow.
        my.UseMaterias([Rope, Fuse], [10, 10]);
        Assert.Equal("Upgradable NeverSeen", game.TakeTold());
        Assert.Equal(
            (1, true, Armory), (my.arms.Count(arm => arm.dataID == Sappers), sappers.isNeverSeen, sappers.reqBuildingID));

        // From here the state follows the stocks: nothing can be raised without the materials, two
        // ropes are enough for one arm, and without wood that ends again.
        town.CheckAllNewArms();
        my.EarnMateria(Rope, 2);
        my.SetResource(RESOURCE_TYPE.WOOD, 0);
        Assert.Equal("Disable Upgradable Disable", game.TakeTold());
    }

    [Theory] // level 2 of the rocket takes 150 gold and 2 fuses, or 10 gems
    [InlineData(false, 3000, 10, 200, "arms/upgrade.orvo", 2850, 8, 200)]
    [InlineData(false, 50, 2, 200, "arms/upgrade_cash.orvo", 0, 0, 199)]
    [InlineData(false, 3000, 1, 200, "", 3000, 1, 200)]
    [InlineData(true, 0, 0, 10, "arms/upgrade_instant.orvo", 0, 0, 0)]
    [InlineData(true, 0, 0, 9, "", 0, 0, 9)]
    public void An_arm_rises_at_once(
        bool isInstant, int gold, int fuses, int gems, string sent, int goldLeft, int fusesLeft, int gemsLeft)
    {
        // Missing gold can be paid in gems, missing fuses cannot: with 50 gold one gem covers the
        // other 100, but with one fuse nothing is sent or spent.
        my.SetResources(new(gold, cash: gems));
        // The player starts with 10 fuses, so this leaves just as many as the case names.
        my.UseMateria(Fuse, 10 - fuses);
        int exp = my.exp, steps = sent == "" ? 0 : 1;
        (isInstant ? town.UpgradeArmsInstant : (Action<uint>)town.UpgradeArms)(Rocket);
        Assert.Equal(
            (sent, goldLeft, fusesLeft, gemsLeft), (line.Paths, my.resources[0], my.GetMateriaCount(Fuse), my.GetCash()));
        // No answer has been given yet, so level and experience rise with the request itself, by
        // one level and 10 points.
        Assert.Equal((1 + steps, exp + 10 * steps), (town.GetArmsInfo(Rocket).curData.lv, my.exp));
        Assert.Equal(steps, game.Told.Count(told => told == $"raised {Rocket}"));
        if (line.Sent is [Packet.Arms.ReqUpgradeCash request])
            Assert.Equal(new Money(gold: 50, cash: 1), request.money);
    }

    [Theory]
    [InlineData(4)] // the next level asks for a higher armory
    [InlineData(10)]
    public void Nothing_raises_an_arm_beyond_its_armory_or_its_last_level(int level)
    {
        my.Find_ArmsInfo(Rocket)!.level = level;
        // Everything is plentiful, so only the level can be the reason for a refusal, by either
        // way of raising.
        my.EarnMateria(Fuse, 999);
        my.SetResources(new(gold: 999_999, cash: 999_999));
        town.RefreshArmsInfo();
        town.UpgradeArms(Rocket);
        town.UpgradeArmsInstant(Rocket);
        Assert.Equal(
            ("", false, level == 10), (line.Paths, town.GetArmsInfo(Rocket).isUpgradable, town.GetArmsInfo(Rocket).isMaxLevel));
    }

    [Theory]
    [InlineData(MATERIAL_CRAFT_TYPE.LAB, 0, "mtr/v2/create.orvo", 4)]
    [InlineData(MATERIAL_CRAFT_TYPE.ARMORY, 5, "mtr/v2/create_cash.orvo", 10)]
    public void Materials_are_paid_when_they_are_ordered(MATERIAL_CRAFT_TYPE type, int gems, string sent, int fusesLeft)
    {
        town.CreateMaterial(DataHelper.GetMateriaData(Casing)!, 600, gems, 2, type,
            answer => game.Told.Add($"made {answer.ps.cnt}"));
        // Payment comes before the answer: 600 of 3,000 gold in both cases, and either six fuses
        // or, in their place, five gems.
        Assert.Equal((sent, 2400, 200 - gems, fusesLeft), (line.Paths, my.resources[0], my.GetCash(), my.GetMateriaCount(Fuse)));
        Assert.True(town.waitForResponse);
        // The answer ends the waiting and only then calls the handler that was given with the
        // order.
        line.Answer(new Packet.Materia.AnsCreate { ps = new() { idx = Casing, cnt = 2 } });
        Assert.Equal((false, "made 2"), (town.waitForResponse, game.TakeTold()));
    }

    [Theory]
    [InlineData(3600, 46)]
    [InlineData(-5, 0)]
    public void Gems_end_the_cooling_of_a_workbench(int left, int gems)
    {
        // The second argument is the whole cooling time, the third its end; an end five seconds
        // ago makes the reset free.
        my.UseWorkbench(1, 7200, NetTimer.Now + left);
        // Bench 0 was never used, so its reset sends nothing. That of bench 1 is sent even when it
        // costs 0 gems.
        town.WorkbenchReset(0);
        town.WorkbenchReset(1);
        Assert.Equal(gems, Assert.IsType<Packet.Workbench.ReqReset>(Assert.Single(line.Sent)).money.cash);
        Assert.Equal((200 - gems, 0), (my.GetCash(), my.GetWorkbenchInfo(1)!.leftTime));
    }
}
