using System.Numerics;
using Orvo.Runtime;
using static Orvo.Fixtures.TestBattle;

namespace Orvo.Game.Tests;

public class ShownShotTests
{
    /// <summary>
    /// The second value is how far a barrel lies beside the middle. The simulation knows neither a building's height nor the
    /// single barrel of a small gun.
    /// </summary>
    [Theory]
    [InlineData("Tower:1", 0)]
    [InlineData("Tower:7", 0)]
    [InlineData("Gun:1", 0)]
    [InlineData("Gun:4", 0.31f)]
    [InlineData("Gun:7", 0.36f)]
    public void A_shot_leaves_the_barrel_that_one_sees_along_its_direction(string building, float beside)
    {
        using var test = new TestBattle(hasPicture: true);
        test.Begin("", (building, 0, 0));
        Battle.UncoverAll();
        Dummy(0, -7).invincible = true;
        Show(2);
        var known = Battle.actors.Select(static actor => actor.actRef).ToHashSet();
        AmmoActor? shot = null;
        for (int i = 0; shot is null; i++)
        {
            Assert.True(i < 500, "It does not fire.");
            Show(Clock.Step);
            shot = Battle.actors.OfType<AmmoActor>().FirstOrDefault(shot => !known.Contains(shot.actRef));
        }
        var model = Building(0).model!;
        var (start, barrel) = (shot.shownPosition, model.GetMuzzleDir(0));
        var side = Vector3.Normalize(Vector3.Cross(barrel, Vector3.UnitY));
        Assert.Equal(beside, MathF.Abs(Vector3.Dot(start - model.pivot, side)), 0.1f);
        Show(Clock.Step);
        Assert.InRange(Vector3.Dot(Vector3.Normalize(shot.shownPosition - start), barrel), 0.94f, 1.01f);
    }

    [Fact]
    public void A_tower_looks_up_to_the_drone_above_the_lighthouse()
    {
        using var test = new TestBattle(hasPicture: true);
        test.Begin("Drone:10", ("HQ:10", 0, 0), ("Tower", 0, -8));
        Battle.UncoverAll();
        var drone = Launch(0, 0);
        drone.invincible = true;
        Show(6);
        var tower = Building(1).model!;
        Assert.InRange(Vector3.Dot(Vector3.Normalize(drone.shownPosition - tower.pivot), tower.GetMuzzleDir(0)), 0.98f, 1.01f);
    }

    [Fact]
    public void A_barrel_does_not_jump_up_to_a_drone_that_comes_into_reach()
    {
        using var test = new TestBattle(hasPicture: true);
        test.Begin("Drone:10", ("Tower", 0, 0));
        Battle.UncoverAll();
        Launch(0, 0);
        var tower = Building(0).model!;
        float last = 0;
        for (int i = 0; i < 300; i++)
        {
            Show(Clock.Step);
            float pitch = MathF.Asin(tower.GetMuzzleDir(0).Y) * SimMath.Degrees;
            Assert.InRange(pitch - last, -15, 15);
            last = pitch;
        }
        Assert.True(last > 60);
    }

    static void Show(float seconds)
    {
        for (float left = seconds; left > Clock.Step / 2; left -= Clock.Step)
        {
            Battle.FixedUpdate(Clock.Step);
            Battle.Update(Clock.Step);
        }
    }
}
