using Orvo.Game;
using Orvo.LocalWorld.Tests;
using static Orvo.Game.Packet.Building;

namespace Orvo.Benchmarks;

/// <summary>How long the game server lets a client wait: by the wall, with the way there and back and the disk.</summary>
static class ServerFigures
{
    public static void Run(Bench bench)
    {
        if (!bench.Wants("server"))
            return;
        using var world = new TestWorld("town=Nerea", "gold=2000000000", "wood=2000000000", "stages=180");
        var me = world.Me;
        bench.Print("server: login, the first raid of a start", Waited(() => Raided(world)), "ms", 3000);
        double[] later = [.. Enumerable.Range(0, 9).Select(_ => Waited(() => Raided(world)))];
        bench.Print("server: login, a later raid", Bench.Median(later), "ms", 1000);
        bench.Time("server: login with a grown town", 50, 20, () => me.LogIn(), byTheWall: true);

        var low = world.Account.Buildings.First(building => TownRules.NextData(building) is { buildCost: [_, _, 0, 0, 0] });
        var upgrade = new ReqUpgrade { BID = low.uid, money = ResHelper.Res2Money(TownRules.NextData(low)!.buildCost) };
        var cancel = new ReqUpgradeCancel { BID = low.uid };
        bool isRising = false;
        bench.Time("server: a building request with its commit", 2, 100, Build, byTheWall: true);

        var crowd = Enumerable.Range(0, 200).Select(_ => world.NewCaller()).ToList();
        var logins = crowd.Select(caller => Task.Factory.StartNew(caller.LogIn, TaskCreationOptions.LongRunning));
        bench.Print("server: 200 new players at once, all in", Waited(() => Task.WaitAll(logins)), "ms", 2000);

        void Build() => _ = (isRising = !isRising) ? me.Do(upgrade) : (AnsBuild)me.Do(cancel);
    }

    static void Raided(TestWorld world)
    {
        world.Host.Order("raid=BigJoon");
        world.Me.LogIn();
    }

    static double Waited(Action work)
    {
        double start = Bench.ElapsedTime;
        work();
        return Bench.ElapsedTime - start;
    }
}
