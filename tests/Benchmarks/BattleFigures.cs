using Orvo.App;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.Benchmarks;

/// <summary>
/// Measures a whole battle of the largest deck against a grown town: checked from its record without a picture, and watched.
/// </summary>
static class BattleFigures
{
    static BattleSupervisor Battle => Director.battle;

    public static void Run(Bench bench)
    {
        if (!bench.Wants("battle"))
            return;
        var record = Check(bench);
        var first = Watch(record);
        bench.Print("battle: the longest frame of the first one seen", first.Max(), "ms", 10);
        // The same frame does the same work each time, so its least time is free of what other programs do to the machine.
        var frames = first.Zip(Watch(record), double.Min).Zip(Watch(record), double.Min).ToArray();
        bench.Print("battle: a frame", frames.Average(), "ms", 1.5);
        bench.Print("battle: its longest frame", frames.Max(), "ms", 10);

        AtRest(bench, "battle: a frame at rest", 0.1, isCovered: false);
        AtRest(bench, "battle: a frame at rest under clouds", 0.4, isCovered: true);
        SpaceUnits(bench);
    }

    /// <summary>
    /// Measures how crowded units are moved apart. Each time the crowd begins where it is simulated: inside one another.
    /// </summary>
    static void SpaceUnits(Bench bench)
    {
        const int soldiers = 60;
        using var host = Show();
        Skirmish.Finish(NewBattle().Build());
        var rifleman = ActorDataCollection.inst.Rows.OfType<UnitData>().First(row => row.sid == "Rifleman");
        var tiles = Battle.map!.GetMovableTilesInRange(Battle.map.middleOfOpenGround!.Value, 5);
        for (int i = 0; i < soldiers; i++)
            Battle.DropUnit(rifleman.id, 1, 0, tiles[i].position);
        host.RunFrame();
        var units = Battle.GetProc(0).units;
        var spacing = new UnitSpacing();
        bench.Time($"battle: {units.Count} soldiers are displayed apart", 0.02, 1000, () =>
        {
            foreach (var unit in units)
                unit.aside = default;
            spacing.Step(units, Battle.map);
        }, mayAllocate: false);
    }

    static void AtRest(Bench bench, string name, double limit, bool isCovered)
    {
        using var host = Show();
        Skirmish.Finish(NewBattle().Build());
        if (isCovered)
            Director.cam.SetBattleCam(Battle.map!.position, SV.CameraDefaultBattleDistance, Battle.map.battleBounds);
        else
            Battle.UncoverAll();
        Battle.StartPlaying(null, null);
        host.Run(frames: 300);
        bench.Time(name, limit, 100, host.RunFrame, mayAllocate: false);
    }

    /// <summary>
    /// Sets up the battle. The arms are just strong enough: it takes more than four minutes, with all the time that is won.
    /// </summary>
    static Skirmish NewBattle() => new(
        "Nerea", 10, "Riflemen:10", "Rocketeers:10", "Lancers:6", "Sappers:8", "Cruise:5", "Bomber:8",
        "RainSkill", "WindSkill", "LullabySkill");

    static byte[] Check(Bench bench)
    {
        using var host = Skirmishes.Start(new HostSettings { Screen = Screen.None });
        Skirmish.Finish(NewBattle().Build());
        Skirmish.Fight(new Captain(Battle).Act);
        var record = ReplayRecord.Pack(Battle.WriteReplay());
        bench.TimeOnce($"battle: {Battle.frames} steps from a record, set-up too", 350, () =>
        {
            Battle.Release();
            host.RunFrame();
            return () =>
            {
                Skirmish.Finish(Battle.BuildReplay(ReplayRecord.Unpack(record), viewerUID: 1));
                Skirmish.Fight();
            };
        });
        return record;
    }

    /// <summary>This thread's time for each frame, in a game that has seen no battle yet.</summary>
    static List<double> Watch(byte[] record)
    {
        using var host = Show();
        Skirmish.Finish(Battle.BuildReplay(ReplayRecord.Unpack(record), viewerUID: 1));
        Director.cam.SetBattleCam(Battle.map!.position, SV.CameraDefaultBattleDistance, Battle.map.battleBounds);
        Kernel.SettleMemory();
        host.Run(frames: 180);
        var frames = new List<double>(capacity: 20_000);
        for (Battle.StartPlaying(null, null); Battle.isPlaying;)
        {
            double start = Bench.OwnTime;
            host.RunFrame();
            frames.Add(Bench.OwnTime - start);
        }
        return frames;
    }

    static GameHost Show()
    {
        var host = Skirmishes.Start(new HostSettings { Screen = Screen.Hidden });
        host.IsDrawing = Bench.IsDriverEmpty;
        host.Stage.Parts.Get<ScenePicture>().Renderer!.Quality = Quality.Full;
        new SceneObject("driver").Add<BattleDriver>();
        return host;
    }
}
