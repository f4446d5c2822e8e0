/*
 * Times the simulation and the frames of a populated island in a game host with a hidden screen.
 * Gather builds the island, fills it with buildings and walkers and puts them all into one Crowd,
 * a component that the stage then drives. Run lets the host settle for 5000 frames before it
 * measures Crowd.Step alone and then whole frames.
 */
using Orvo.App;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.Benchmarks;

/// <summary>Measures an island of 150 buildings and 60 walkers, who never stand for long.</summary>
static class ActorFigures
{
    const int Buildings = 150, Walkers = 60;

    sealed class Crowd : Component
    {
        public readonly List<Actor> Actors = [];
        /// <summary>
        /// The fixed seed gives the same sequence of goals in every run, so that figures can be
        /// compared.
        /// </summary>
        public readonly RandomSource Chance = new(1);
        public TileM[] Goals = [];

        public void Step()
        {
            foreach (var actor in Actors)
            {
                // A walker that has arrived gets a new goal before it is simulated, so it is under
                // way again in the same step.
                if (actor is UnitActor { isMoving: false } walker)
                    walker.MoveTo(Goals[Chance.Range(0, Goals.Length)], null, null, null);
                actor.Simulate(Clock.Step);
            }
        }

        protected override void OnEachStep() => Step();

        /// <summary>
        /// Actors are drawn halfway between two steps, whatever the clock says.
        /// </summary>
        protected override void OnEachFrame()
        {
            foreach (var actor in Actors)
            {
                actor.Frame(Stage.Clock.Delta);
                actor.Lerp(true, 0.5f);
            }
        }
    }

    public static void Run(Bench bench)
    {
        if (!bench.Wants("actors"))
            return;
        using var host = Skirmishes.Start(new HostSettings { Screen = Screen.Hidden });
        var crowd = Gather();
        host.IsDrawing = Bench.IsDriverEmpty;
        host.Stage.Parts.Get<ScenePicture>().Renderer!.Quality = Quality.Full;
        host.Run(frames: 5000); // after the first minute the renderer's lists grow once more
        // Calls the step directly, without the host; the next measurement includes drawing and
        // must not allocate.
        bench.Time("actors: a step of 150 buildings, 60 walkers", 0.06, 200, crowd.Step);
        bench.Time("actors: a frame with its steps", 0.5, 200, host.RunFrame, mayAllocate: false);
    }

    static Crowd Gather()
    {
        var layout = StageHelper.Load("Lighthouse_10")!;
        var island = new ShownIsland().Build(layout, OrvoC.MapType.Town, 1, ObstacleDataCollection.inst.collection.Keys);
        var small = layout.buildings.Where(building => DataHelper.GetBuildingData(building.dataID, 1)!.gridSize <= 2).ToArray();
        // Ends at 150 buildings, or earlier if no free place of size 2 is left. The small
        // buildings are taken in turn, which is why larger ones were filtered out.
        while (island.Buildings.Count < Buildings && island.Map.FindBuildableCenterPoint(new Point2(25, 25), 2, out var at))
            island.Add(small[island.Buildings.Count % small.Length] with { center = at });

        var crowd = new SceneObject("crowd").Add<Crowd>();
        crowd.Goals = island.Map.GetInnerRectMoveTile(island.Map.position, 40, true);
        crowd.Actors.AddRange(island.Buildings);
        var rows = ActorDataCollection.inst.Rows.OfType<UnitData>().Where(row => row.unitType == UNIT_TYPE.ATTENDANT).ToArray();
        // The kinds of attendants take turns, and each walker starts on a random goal tile.
        for (int i = 0; i < Walkers; i++)
        {
            var place = crowd.Goals[crowd.Chance.Range(0, crowd.Goals.Length)].position;
            crowd.Actors.Add(island.CreateActor(true, rows[i % rows.Length], 1, OrvoC.Team.Neutral, 0, place, enemy: false)!);
        }
        crowd.Actors.ForEach(actor => actor.Play(island.Map));
        crowd.Stage.Parts.Get<Navigation>().Prepare(); // as the town does
        Director.cam.SetBattleCam(island.Map.position, SV.CameraDefaultBattleDistance, island.Map.battleBounds);
        return crowd;
    }
}
