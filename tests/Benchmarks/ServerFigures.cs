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
        using var world = new TestWorld("town=BigJoon", "stages=180");
        var me = world.Me;
        bench.Print("server: login, the first raid of a start", Waited(() => Raided(world)), "ms", 3000);
        double[] later = [.. Enumerable.Range(0, 9).Select(_ => Waited(() => Raided(world)))];
        bench.Print("server: login, a later raid", Bench.Median(later), "ms", 1000);
        bench.Time("server: login with a grown town", 50, 20, () => me.LogIn(), byTheWall: true);

        var hq = world.Account.HQ();
        var upgrade = new ReqUpgrade { BID = hq.uid, money = ResHelper.Res2Money(TownRules.NextData(hq)!.buildCost) };
        double[] upgrades = [.. Enumerable.Range(0, 500).Select(_ => Upgraded())];
        bench.Print("server: a building request with its commit", Bench.Median(upgrades), "ms", 2);

        var crowd = Enumerable.Range(0, 200).Select(_ => world.NewCaller()).ToList();
        var logins = crowd.Select(caller => Task.Factory.StartNew(caller.LogIn, TaskCreationOptions.LongRunning));
        bench.Print("server: 200 new players at once, all in", Waited(() => Task.WaitAll(logins)), "ms", 2000);

        double Upgraded()
        {
            foreach (string resource in (string[])["gold", "wood", "titanium", "fuel"])
                world.Host.Order($"{resource}=100000000");
            double waited = Waited(() => me.Do(upgrade));
            me.Do(new ReqUpgradeCancel { BID = hq.uid });
            return waited;
        }
    }

    static void Raided(TestWorld world)
    {
        world.Host.Order("raid=Nerea");
        world.Me.LogIn();
    }

    static double Waited(Action work)
    {
        double start = Bench.ElapsedTime;
        work();
        return Bench.ElapsedTime - start;
    }
}
