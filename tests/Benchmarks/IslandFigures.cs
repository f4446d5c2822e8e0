/*
 * Starts the game with an empty scene in the title's place and waits until it is shown. Then it
 * builds a town and a battle island step by step, and times changes to their maps, frames under
 * fog, and the editor's tool. The local function Frames drives each build one step per frame and
 * returns the times, from which the total and the longest frame are printed. The order matters:
 * content is loaded and one planned town made before the first measured build, and each island's
 * map is released before the next part.
 */
using System.Collections;
using Orvo.App;
using Orvo.Game;
using Orvo.Game.OrvoE;
using Orvo.Runtime;

namespace Orvo.Benchmarks;

/// <summary>Measures how long it takes to build an island from its layout, to change it, and to show it under its fog.</summary>
static class IslandFigures
{
    const uint Land = 9;

    public static void Run(Bench bench)
    {
        if (!bench.Wants("island"))
            return;
        using var host = new GameHost(new HostSettings
        {
            Screen = Screen.Hidden, IsPretended = true, Begin = static _ =>
            {
                GameContext.Of<DeviceSettings>().PackageFolder = Path.Combine(AppContext.BaseDirectory, "content");
                Entry.Start(static () => Director.AddScene(OrvoC.Scenes.Title, new Empty())).mainInfo.testNoFilm = true;
            },
        })
        { IsDrawing = false };
        // All three conditions are needed: a scene can already be the current one while the change
        // to it still runs.
        while (!Director.initialized || Director.curSceneKey != OrvoC.Scenes.Title || Director.sceneChanging)
            host.RunFrame();
        // The times are dropped here, because loading the content is not meant to count for the
        // first build.
        Frames(ShownIsland.LoadContent());
        new PlannedTown(Assets.Current.Resource<IslandPlan>("island")!, new ModelShelf(Assets.Current.BuiltIn!)).MakeNow()
            .Root.DestroyNow();

        var town = new ShownIsland();
        var frames = Frames(town.Map.Build(OrvoC.MapType.Town, 0, OrvoC.Team.Neutral, StageHelper.Load("Town"), 1, null));
        bench.Print("island: first build after the title's", frames.Sum(), "ms", 300);
        bench.Print("island: first build, longest frame", frames.Max(), "ms", 50);
        Array.ForEach(StageHelper.Load("Marit")!.buildings, building => town.Add(building));
        // What is removed is restored in the same call, so that each repetition begins with the
        // section in place. The scenery is settled after both steps, so that its share is in the
        // figure twice.
        bench.Time("island: a section opened and closed", 6, 10, () =>
        {
            town.Map.RemoveObstacle(Land);
            town.Map.SettleScenery();
            town.Map.RestoreObstacle(Land);
            town.Map.SettleScenery();
        });
        town.Region.ReleaseMap();

        var stage = StageHelper.Load("Lighthouse_10")!;
        var island = new ShownIsland();
        frames = Frames(island.Map.Build(OrvoC.MapType.Battle, 1, OrvoC.Team.Defense, stage, 4, null));
        bench.Print("island: another theme", frames.Sum(), "ms", 300);
        bench.Print("island: another theme, longest frame", frames.Max(), "ms", 50);
        Array.ForEach(stage.buildings, building => island.Add(building));
        // Stops at 150 buildings, or earlier when the map finds no more room for one.
        while (island.Buildings.Count < 150 && island.Map.FindBuildableCenterPoint(new Point2(25, 25), 2, out var center))
            island.Add(new StageAsset.Building(DataHelper.FindSpecifyBuildingDataBy(BUILDING_TYPE.DEFENSE)!.id, 1, center));
        bench.Time("island: a building of 150 moved", 5, 10, () =>
        {
            // The building is entered again with the ground points that it already has, so that
            // the call can be repeated without looking for a free place.
            var moved = island.Buildings[0];
            island.Map.AddBuildingSection(moved, moved.groundPoints);
            island.Map.SettleScenery();
        });
        island.Cover();
        island.Region.Uncover(island.Map, island.Map.position, 14);
        Director.cam.SetBattleCam(island.Map.position, SV.CameraDefaultBattleDistance, island.Map.battleBounds);
        // With a real driver nothing is drawn, and the figure then holds only the rest of the
        // frame's work.
        host.IsDrawing = Bench.IsDriverEmpty;
        host.Stage.Parts.Get<ScenePicture>().Renderer!.Quality = Quality.Full;
        // These frames let the picture come to rest, since the measurement after them allows no
        // allocation.
        host.Run(300);
        bench.Time("island: 150 buildings and fog, a frame", 0.5, 200, host.RunFrame, mayAllocate: false);
        island.Region.ReleaseMap();

        var tool = new SceneObject("Tool").Add<StageTool>();
        var markers = tool.Object.Add<MarkerRenderer>();
        bench.Time("island: opened in the editor", 35, 3, () => tool.Load(ToolFolder.Islands.PathOf("Lighthouse_10")));
        (tool.editMode, tool.viewGrids, tool.viewBuildTiles) = (StageTool.Mode.Building, true, true);
        bench.Time("island: all the editor's markers drawn anew", 0.4, 50, () =>
        {
            EGizmo.Begin(markers);
            tool.DrawMarkers();
        });

        List<double> Frames(IEnumerator task)
        {
            var times = new List<double>();
            // The frame after the last step is measured too, so the list has at least one entry
            // and Max cannot fail. What the task yields is not looked at: each step is followed by
            // exactly one frame.
            for (bool goesOn = true; goesOn;)
            {
                double start = Bench.OwnTime;
                goesOn = task.MoveNext();
                host.RunFrame();
                times.Add(Bench.OwnTime - start);
            }
            return times;
        }
    }

    /// <summary>
    /// Takes the title's key, so that the start can end in a scene that brings no work of its own
    /// into the figures.
    /// </summary>
    sealed class Empty : SceneBase
    {
        public override bool IsCheckKickOut => false;
    }
}
