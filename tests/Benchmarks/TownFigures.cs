using System.Numerics;
using Orvo.App;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.Benchmarks;

/// <summary>
/// Measures the largest town there is, in the whole program: the way into it, a frame at rest, and the answer to a tap.
/// </summary>
static class TownFigures
{
    /// <summary>Seconds until the notices have gone, and the armory's balloon has shown each of its pictures once.</summary>
    const int SettlingSeconds = 30;

    public static void Run(Bench bench)
    {
        if (!bench.Wants("town:"))
            return;
        using var host = new GameHost(new HostSettings { Screen = Screen.Hidden, IsPretended = true, Begin = FirstScene.Begin });
        var pilot = new Pilot(host);
        pilot.SetWorld(null, "town=Nerea");
        pilot.SignIn();
        host.IsDrawing = true;
        Enter(host);
        var entries = new double[5];
        for (int i = 0; i < entries.Length; i++)
            entries[i] = ComeBack("skip=10m"); // producers have their balloons, and still work
        bench.Print("town: built behind the curtain", Bench.Median(entries), "ms", 400);

        Settle();
        bench.Time("town: a frame at rest", 0.2, 200, Rest);
        bench.Print("town: allocated in five minutes at rest", Allocated(Rest, minutes: 5), "bytes", 0);

        TimePointing(bench, host);

        var hq = Director.town.hqController!.actor;
        bench.Time("town: the frame of a tap that selects", 2, 20, () =>
        {
            Director.selection = null;
            Director.town.ClickBuilding(hq);
            host.RunFrame();
        });

        ComeBack("town=Dagny", "gems=9000"); // the largest one has nothing left to build
        pilot.SettleInTown();
        BeginWork();
        Settle();
        bench.Print("town: allocated beside a building site", Allocated(Rest, minutes: 5), "bytes", 0);

        double ComeBack(params string[] orders)
        {
            pilot.SetWorld(null, orders);
            SystemUI.GoToTitleScene();
            while (Director.curSceneKey != OrvoC.Scenes.Title)
                host.RunFrame();
            return Enter(host);
        }

        void Settle()
        {
            pilot.SettleInTown();
            for (int frame = 0; frame < SettlingSeconds * 60; frame++)
                Rest();
        }

        void Rest()
        {
            Director.ResetKickOut();
            Director.my!.postboxLastUpdatedTime = NetTimer.Now; // asking for post, every few minutes, is a request and no rest
            host.RunFrame();
        }
    }

    /// <summary>Measures the search for what is under the pointer, all over the town.</summary>
    static void TimePointing(Bench bench, GameHost host)
    {
        const int points = 400;
        var pointers = host.Stage.Parts.Get<Pointers>();
        var size = Director.cam.ctrl.main.TargetSize;
        List<PointerHit> hits = new(16);
        PointerEvent[] all =
        [
            .. Enumerable.Range(0, points)
                .Select(i => pointers.MakeEvent(new Vector2(i % 20 + 0.5f, i / 20 + 0.5f) / 20 * size)),
        ];
        int next = 0;
        bench.Time("town: what lies under the pointer", 0.1, points,
            () => pointers.FindAll(all[next++ % points], hits), mayAllocate: false);
    }

    /// <summary>Gives the town a building site, with its engineer and a clock that counts seconds.</summary>
    static void BeginWork()
    {
        var site = Director.town.buildingCtrls.First(ctrl => ctrl.upgradeInfo is { isEnableOrLackRes: true, reqTime: >= 3000 });
        Director.town.BuildingUpgradeStart(site, byCash: true);
        site.ChangeBuildTime(NetTimer.Now, NetTimer.Now + 3000 - site.buildDurationTime);
    }

    static long Allocated(Action runFrame, int minutes) => Bench.Allocated(() =>
    {
        for (int frame = 0; frame < minutes * 3600; frame++)
            runFrame();
    });

    /// <summary>
    /// Enters a scene that was asked for, and returns how long the curtain stays closed for a player, to whom no frame is shorter
    /// than a sixtieth of a second. Closing and opening take their second each, however fast the scene is built.
    /// </summary>
    public static double Enter(GameHost host, OrvoC.Scenes scene = OrvoC.Scenes.Town)
    {
        while (Director.curSceneKey != scene)
            host.RunFrame();
        var curtain = ((Component)Director.currSceneChanger!).Object.Get<CanvasGroup>()!;
        double closed = 0;
        while (Director.sceneChanging)
        {
            double start = Bench.OwnTime;
            host.RunFrame();
            if (curtain.Alpha == 1)
                closed += double.Max(Bench.OwnTime - start, host.Stage.Clock.RealDelta * 1000);
        }
        return closed;
    }
}
