/*
 * Lays out small towns, lets a Captain aim or act on them, and judges it by the position it picks,
 * by the buildings that lose health or by the cards it spends. Begin comes first in each test,
 * because Battle, Attack and Defence are used afterwards for the battle it has set up.
 */
using static Orvo.Fixtures.TestBattle;

namespace Orvo.Game.Tests;

/// <summary>Tests that the captain plays as a player can, since the game is balanced with its battles.</summary>
public sealed class CaptainTests : IDisposable
{
    const string Strong = "GoldStore:10";

    readonly TestBattle test = new();

    public void Dispose() => test.Dispose();

    [Theory]
    [InlineData("Rocket")]
    [InlineData("Riflemen")]
    [InlineData("Drone")]
    public void What_stands_in_the_fog_does_not_change_its_aim(string card)
    {
        // The tower stands on opposite sides in the two calls, so equal aims mean that its place
        // had no influence. The uncovered pair below is the control: an aim that ignored towers
        // altogether would pass here but fail there.
        Assert.Equal(Aim(-12, isUncovered: false), Aim(12, isUncovered: false));
        Assert.NotEqual(Aim(-12, isUncovered: true), Aim(12, isUncovered: true));

        System.Numerics.Vector3 Aim(int x, bool isUncovered)
        {
            test.Begin(card, ("Tower", x, 0));
            if (isUncovered)
                Battle.UncoverAll();
            return new Captain(Battle).Aim(Attack.armsDatas[0]);
        }
    }

    [Theory]
    [InlineData("Bomber:1", 0, 4)]
    [InlineData("Cluster:1", 6, 0)]
    public void It_lays_a_row_of_bombs_along_a_row_of_buildings(string card, int stepX, int stepY)
    {
        // The fourth store lies off the row and must stay whole, which tells a laid row from bombs
        // that fall everywhere.
        test.Begin(card, (Strong, -stepX, -stepY), (Strong, 0, 0), (Strong, stepX, stepY), (Strong, -14, -14));
        Battle.UncoverAll();
        new Captain(Battle).Act();
        Run(8);
        Assert.Equal([true, true, true, false], Defence.buildings[..4].Select(building => Lost(building) > 0));
    }

    [Fact]
    public void It_saves_up_for_the_better_card()
    {
        test.Begin("Rocket:1 Cruise:7", (Strong, 0, 0));
        Battle.UncoverAll();
        Attack.battlePoint = 4;
        var captain = new Captain(Battle);
        // The captain decides anew at each check, and the loop stops at the first points spent, so
        // [0, 1] means that it passed over the Rocket and waited for the Cruise.
        RunUntil(() =>
        {
            captain.Act();
            return Attack.usedBattlePoint > 0;
        });
        Assert.Equal([0, 1], Attack.armsStats.Select(card => card!.usedCount));
    }
}
