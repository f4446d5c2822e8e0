using System.Collections;
using Orvo.App;
using Orvo.Game;
using Orvo.LocalWorld;

namespace Orvo.EndToEnd.Tests;

/// <summary>The whole game, cut off in some frame while its player builds and buys, and started again on what it has left.</summary>
public sealed class KilledGameTests : IDisposable
{
    const uint House = 550, Hammer = 203, BuilderPack = 1406, GemPouch = 1001;

    /// <summary>Far above the stores' room, so that a cancelled house gives nothing back.</summary>
    const int Riches = 10_000_000;

    readonly string folder = Directory.CreateTempSubdirectory("orvo-killed-").FullName;
    readonly Deeds houses = new(), packs = new(), pouches = new();
    DateTime? date;

    /// <summary>Of one kind: those that the player has set out for, and those that the game has seen confirmed.</summary>
    sealed class Deeds
    {
        public int Begun, Confirmed;

        /// <summary>Only what was under way may be lost, and nothing is there twice.</summary>
        public int Settle(long booked)
        {
            Assert.InRange(booked, Confirmed, Begun);
            return Begun = Confirmed = (int)booked;
        }
    }

    static MyPlayer My => Director.my!;
    static TownSupervisor Town => Director.town;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void After_kills_while_buying_and_building_game_and_server_agree()
    {
        var chance = new Random(1);
        Account? first = null;
        int cutOff = 0;
        for (int life = 0; life <= ServerProcessTests.Kills; life++)
        {
            var host = new GameHost(new HostSettings
            {
                Screen = Screen.None, DataFolder = folder, IsPretended = true, Date = date, Begin = FirstScene.Begin,
            });
            try
            {
                string orders = life == 0 ? $"world gold={Riches} wood={Riches} gems={Riches}\n" : "";
                Assert.Null(new Walk("return", orders + "town\nagree").Follow(new Pilot(host)));
                var account = host.World!.Look()!;
                Check(first ??= account, account);

                // Frames race with the server's thread, so the steps are counted, and only the last few frames left to chance.
                var play = Play(host).GetEnumerator();
                for (int steps = chance.Next(1, 8); steps > 0; steps--)
                    play.MoveNext();
                for (int frames = chance.Next(4); frames > 0; frames--)
                    host.RunFrame();
                cutOff += Kernel.net.isSending ? 1 : 0;
            }
            finally
            {
                Kill(host);
            }
        }
        Assert.True(cutOff > 0, "No kill has met a request.");
    }

    /// <summary>All goods follow from how many deeds were booked; and whatever was paid for in the store is among them.</summary>
    void Check(Account first, Account now)
    {
        pouches.Confirmed = pouches.Begun;
        int built = houses.Settle(now.LastBuildingUid - first.LastBuildingUid);
        int bought = packs.Settle(now.Bought.GetValueOrDefault(BuilderPack)?.Count ?? 0);
        int paid = pouches.Settle(now.Bought.GetValueOrDefault(GemPouch)?.Count ?? 0);
        Assert.Equal(
            (first.Stock[ResHelper.GOLD] - 100 * built + 5000 * bought, first.Stock[ResHelper.CASH] - 150 * bought + 80 * paid, bought),
            (My.GetResource(RESOURCE_TYPE.GOLD), My.GetCash(), My.GetEquipmentCount(Hammer)));
    }

    /// <summary>Each step waits for the one before it, and ends as soon as its own deed is set going.</summary>
    IEnumerable Play(GameHost host)
    {
        while (true)
        {
            if (Town.GetController(ctrl => ctrl.info.dataID == House) is { } site)
                Town.BuildingConstructionCancel(site);
            yield return null;

            Town.PurchaseBuildingData(DataHelper.GetBuildingData(House, 1)!);
            Town.PurchaseBuildingData_Confirm((BuildingActor)Director.selection!);
            houses.Begun++;
            yield return null;
            RunUntil(() => My.buildings[^1].uid != 0);
            houses.Confirmed++;
            Town.BuildingConstructionCancel(Town.GetController(My.buildings[^1].uid));
            yield return null;

            Town.ReqPurchaseNormalProduct2(DataHelper.GetProductData(BuilderPack)!, 150, false, _ => packs.Confirmed++);
            packs.Begun++;
            yield return null;

            Town.OnReqPurchaseGoogleTx(DataHelper.GetProductData(GemPouch)!, _ => pouches.Confirmed++);
            yield return null;
            var pilot = new Pilot(host);
            pilot.WaitFor("no real money");
            pilot.Sleep(1);
            pilot.Click("Pretend to pay");
            pouches.Begun++;
            yield return null;
            RunUntil(() => pouches.Confirmed == pouches.Begun);
        }

        void RunUntil(Func<bool> isReached)
        {
            for (double end = host.Stage.Clock.RealTime + 10; !isReached(); host.RunFrame())
                Assert.True(host.Stage.Clock.RealTime < end, new Pilot(host).Describe());
        }
    }

    /// <summary>Nothing more is sent, and what the game writes while it is taken apart is undone.</summary>
    void Kill(GameHost host)
    {
        date = host.Stage.Clock.UtcNow;
        var left = Settings().ToDictionary(file => file, File.ReadAllBytes);
        host.Abandon();
        Array.ForEach(Settings(), File.Delete);
        foreach (var (file, bytes) in left)
            File.WriteAllBytes(file, bytes);

        string[] Settings() => Directory.GetFiles(folder, "settings.json*");
    }
}
