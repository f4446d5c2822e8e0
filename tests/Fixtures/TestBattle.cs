using System.Numerics;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.Fixtures;

/// <summary>
/// A game with all packages, in which battles are fought one after the other. Whatever is logged meanwhile fails the test.
/// </summary>
public sealed class TestBattle : IDisposable
{
    public TestBattle(bool hasPicture = false)
    {
        Game = new TestGame(language: "English");
        bool isLoaded = false;
        Director.PlayTask(Load());
        Game.Stage.RunUntil(() => isLoaded);
        Game.Stage.HasPicture = hasPicture;

        System.Collections.IEnumerator Load()
        {
            yield return Skirmish.LoadContent();
            isLoaded = true;
        }
    }

    public TestGame Game { get; }
    public static BattleSupervisor Battle => Director.battle;
    public static BattleProcedure Attack => Battle.GetProc(0);
    public static BattleProcedure Defence => Battle.GetProc(1);

    /// <summary>The names of all layouts that can be attacked.</summary>
    public static string[] Islands =>
        [.. new StageLibrary(Path.Combine(AppContext.BaseDirectory, "content")).Names
            .Where(name => StageHelper.Load(name)!.buildings.Length > 0)];

    /// <summary>The row of a name, such as "Tower".</summary>
    public static T Row<T>(string name, int level = 1) where T : ActorData =>
        ActorDataCollection.inst.Rows.OfType<T>().First(row => (row.sid ?? row.artResourceModel) == name && row.lv == level);

    /// <summary>The middle of a tile, counted from the middle of the island.</summary>
    public static Vector3 At(int x, int y) => Battle.map!.BuildPoint_To_Position(new Point2(25 + x, 25 + y), GridSpace.World);

    public static BuildingActor Building(int index) => Defence.buildings[index];

    public static float Lost(Actor actor) => actor.maxHP - actor.hp;

    /// <summary>Uses the first card of the deck, an arm or a skill, whatever it costs.</summary>
    public static void Use(int x, int y)
    {
        Attack.battlePoint = Attack.maxBattlePoint;
        Assert.True(Attack.skillStats is [var skill, ..]
            ? Battle.UseSkill(0, skill.equipData!.id, At(x, y))
            : Battle.UseArms(0, Attack.armsDatas[0]!.id, At(x, y)));
    }

    public static AircraftActor Launch(int x, int y)
    {
        Use(x, y);
        Run(Clock.Step);
        return Battle.actors.OfType<AircraftActor>().Single();
    }

    /// <summary>Sets one soldier down, without a barge.</summary>
    public static UnitActor Drop(string name, int x, int y, int level = 1)
    {
        Battle.DropUnit(Row<UnitData>(name).id, level, 0, At(x, y));
        return Attack.units[^1];
    }

    /// <summary>Sets down a soldier who has landed, and then stays where he is.</summary>
    public static UnitActor Dummy(int x, int y)
    {
        var unit = Drop("Lancer", x, y, level: 6);
        RunUntil(() => unit.mobility == MOBILITY_TYPE.GROUND);
        unit.AddAffect(AffectOf("Stunned"), 0, false, 0);
        unit.StopMove();
        return unit;
    }

    public static AffectData AffectOf(string name) => AffectDataCollection.inst.FirstRows().First(row => row.sid == name);

    /// <summary>Records each loss of hit points of an actor from now on, with its time in seconds.</summary>
    public static List<(float Time, float Damage)> HitsOn(Actor actor)
    {
        List<(float, float)> hits = [];
        actor.onChangeHP += (_, _) => hits.Add((Battle.totalPlayTime, actor.preHP - actor.hp));
        return hits;
    }

    /// <summary>Takes steps without frames.</summary>
    public static void Run(float seconds)
    {
        for (int i = 0; i < MathF.Round(seconds / Clock.Step); i++)
            Battle.FixedUpdate(Clock.Step);
    }

    /// <summary>Takes steps until something is reached, and returns the seconds that it took.</summary>
    public static float RunUntil(Func<bool> isReached, float most = 60)
    {
        int steps = 0;
        for (; !isReached(); steps++)
        {
            Assert.True(steps * Clock.Step < most, "It does not come.");
            Battle.FixedUpdate(Clock.Step);
        }
        return steps * Clock.Step;
    }

    /// <summary>Ends the last battle and sets up the next one.</summary>
    public void Build(System.Collections.IEnumerator setUp)
    {
        Battle.Release();
        Game.Stage.RunFrame();
        Skirmish.Finish(setUp);
    }

    /// <summary>
    /// Begins a battle on open land, with some buildings around its middle and a store in the far corner, so that it does not end
    /// when they fall. A name may have a level: "Tower:3".
    /// </summary>
    public void Begin(string cards, params (string Name, int X, int Y)[] buildings) =>
        Begin(cards, null, OrvoC.BattleType.MapTest, buildings);

    public void Begin(string cards, Action<Player>? change, OrvoC.BattleType type, params (string Name, int X, int Y)[] buildings)
    {
        var skirmish = new Skirmish(
            Constants.DEFAULT_STAGE_FILENAME!, 1, cards.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        { Type = type };
        var defender = skirmish.Defender;
        defender.SetOpenObstacleIDs(ObstacleDataCollection.inst.collection.Keys);
        defender.ClearBuildingInfos();
        foreach (var (name, x, y) in buildings.Append(("FuelStore", 22, 22)))
        {
            string[] parts = name.Split(':');
            defender.Add_BuildingInfo(new OwnBuildingInfo
            {
                dataID = Row<BuildingData>(parts[0]).id, level = parts is [_, var level] ? int.Parse(level) : 1,
                centerPosition = new(25 + x, 25 + y),
            });
        }
        change?.Invoke(defender);
        Build(skirmish.Build());
        Battle.StartPlaying(null, null);
    }

    /// <summary>Plays the battle that is set up to its end, in frames of some length, after a countdown.</summary>
    public void Watch(double frame, float countdown, Action afterStep)
    {
        ((PretendedClock)Game.Stage.Clock).FrameLength = frame;
        var driver = new SceneObject("driver").Add<BattleDriver>();
        Game.Stage.RunFrames((int)(countdown / frame));
        driver.AfterStep = () =>
        {
            afterStep();
            if (!Battle.isPlaying)
                driver.AfterStep = null;
        };
        Battle.StartPlaying(null, null);
        Game.Stage.RunUntil(() => !Battle.isPlaying || Game.Log.Count > 0);
        driver.Object.DestroyNow();
    }

    public void Dispose()
    {
        string[] log = [.. Game.Log];
        Game.Dispose();
        Assert.True(log.Length == 0, string.Join("\n", log.Take(5)));
    }
}
