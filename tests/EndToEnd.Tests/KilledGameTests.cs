using System.Collections;
using Orvo.App;
using Orvo.Game;
using Orvo.LocalWorld;

namespace Orvo.EndToEnd.Tests;

/// <summary>Kills the whole game while its player builds and buys, and starts it again with the files that it has left.</summary>
public sealed class KilledGameTests : IDisposable
{
    /// <summary>
    /// The building that is built. It takes longer than a restart, so that the site can be cancelled and begun anew.
    /// </summary>
    const uint Lab = 201;

    const uint Hammer = 203, BuilderPack = 1406, GemPouch = 1001;

    /// <summary>
    /// The player's resources, which are far above the stores' room, so that a cancelled site gives nothing back.
    /// </summary>
    const int Riches = 10_000_000;

    const int Steps = 6;

    readonly string folder = Directory.CreateTempSubdirectory("orvo-killed-").FullName;
    readonly Deeds labs = new(), packs = new(), pouches = new();
    DateTime? date;

    /// <summary>
    /// The number of actions of one kind: those that the player has begun, and those that the game has seen confirmed.
    /// </summary>
    sealed class Deeds
    {
        public int Begun, Confirmed;

        public void Confirm(PacketAnsWeb answer) => Confirmed += answer.result == RESULT_CODE.SUCCESS ? 1 : 0;

        /// <summary>
        /// Checks the number that the server has booked: only an action under way may be lost, and none is booked twice.
        /// </summary>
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
                string orders = life == 0 ? $"world lighthouse=3 gold={Riches} wood={Riches} gems={Riches}\n" : "";
                string? fault = new Walk("return", orders + "town\nagree").Follow(new Pilot(host));
                Assert.True(fault is null, fault);
                var account = host.World!.Look()!;
                Check(first ??= account, account);

                // Every step has its turn; how far its request gets is left to chance and to the server's thread.
                var play = Play(host).GetEnumerator();
                for (int steps = life % Steps + 1; steps > 0; steps--)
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

    /// <summary>
    /// Checks that all goods follow from the actions that were booked, and include whatever was paid for in the store.
    /// </summary>
    void Check(Account first, Account now)
    {
        pouches.Confirmed = pouches.Begun;
        int built = labs.Settle(now.LastBuildingUid - first.LastBuildingUid);
        int bought = packs.Settle(now.Bought.GetValueOrDefault(BuilderPack)?.Count ?? 0);
        int paid = pouches.Settle(now.Bought.GetValueOrDefault(GemPouch)?.Count ?? 0);
        Assert.Equal(first.Stock[ResHelper.GOLD] - 500 * built + 5000 * bought, My.GetResource(RESOURCE_TYPE.GOLD));
        Assert.Equal(first.Stock[ResHelper.CASH] - 150 * bought + 80 * paid, My.GetCash());
        Assert.Equal(bought, My.GetEquipmentCount(Hammer));
    }

    /// <summary>
    /// The player's actions. Each step waits for the one before it, and ends as soon as its own action has begun.
    /// </summary>
    IEnumerable Play(GameHost host)
    {
        while (true)
        {
            if (Town.GetController(ctrl => ctrl.info.dataID == Lab) is { } site)
                Town.BuildingConstructionCancel(site);
            yield return null;

            Town.PurchaseBuildingData(DataHelper.GetBuildingData(Lab, 1)!);
            Town.PurchaseBuildingData_Confirm((BuildingActor)Director.selection!);
            labs.Begun++;
            yield return null;
            RunUntil(() => My.buildings[^1].uid != 0);
            labs.Confirmed++;
            Town.BuildingConstructionCancel(Town.GetController(My.buildings[^1].uid));
            yield return null;

            Town.ReqPurchaseNormalProduct2(DataHelper.GetProductData(BuilderPack)!, 150, false, packs.Confirm);
            packs.Begun++;
            yield return null;

            Town.OnReqPurchaseGoogleTx(DataHelper.GetProductData(GemPouch)!, pouches.Confirm);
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

    /// <summary>
    /// Ends the game as a kill would: nothing more is sent, and what the game writes while it is taken apart is undone.
    /// </summary>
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
