using Orvo.Runtime;
using static Orvo.Game.OrvoC;

namespace Orvo.Game.Tests;

/// <summary>
/// Battles of the <see cref="SamplePlayer"/> in their real scene, with all pages. Reports go to the <see cref="Server"/>.
/// </summary>
sealed class TestFight : IDisposable
{
    public TestFight(Action<Packet.Account.AnsUserInfo>? change = null)
    {
        Town = new TestTown(hqLevel: 5, change);
        Server = new ScriptedServer();
        Packet.detour = null;
        Director.my!.curDeck.armsIDs.Clear();
        Director.my.curDeck.armsIDs.AddRange([SamplePlayer.Riflemen, 0, SamplePlayer.Drone, SamplePlayer.Rocket]);
        Director.my.curDeck.skillIDs.Clear();
        Director.my.curDeck.skillIDs.Add(SamplePlayer.RainSkill);
        Director.my.equipments[SamplePlayer.RainSkill] = 2;
    }

    public TestTown Town { get; }
    public ScriptedServer Server { get; }
    public static BattleSupervisor Battle => Director.battle;
    public static UIBase Hud => Director.ui.GetUI("ui_battle")!.GetUIComponent<UIBase>("battle")!;
    public static UIBase Result => Director.ui.GetUI("ui_battleResultInfo")!;
    public static UIBase Buttons => Result.GetUIComponent<UIBase>("_control")!;

    public static List<T> Slots<T>() where T : UIBase => Hud.Object.GetAllInChildren<T>();

    /// <summary>
    /// Begins a battle and runs until its clock does: against a stage if one is given, else against a small neighbour.
    /// </summary>
    public void Begin(BattleType type, uint stage = 0, Action<BattleSceneParam>? change = null)
    {
        var param = new BattleSceneParam
        {
            battleType = type, stageDataID = stage, battleSession = "key", revengeSession = "old",
            enemy = stage == 0 ? new Skirmish("Bo", 1).Defender : EnemyHelper.Create(DataHelper.GetWorldmapData(stage)!),
        };
        change?.Invoke(param);
        Go(Scenes.Battle, param);
        Town.RunUntil(() => Battle.isPlaying);
        Town.Run();
    }

    public void Go(Scenes scene, SceneParam? param)
    {
        Director.ChangeScene(scene, release: true, param);
        Town.Run();
        Town.RunUntil(() => !Director.sceneChanging);
    }

    /// <summary>Destroys the buildings that count for the result and fulfil a condition.</summary>
    public static void Fell(Predicate<BuildingActor>? which = null) => Battle.GetProc(1).buildings
        .FindAll(building => building.isAlive && BattleProcedure.IsDestBuilding(building.buildingData)
            && which?.Invoke(building) != false)
        .ForEach(building => Battle.Damage(building, float.MaxValue));

    /// <summary>Runs until the result's animation has ended.</summary>
    public void AwaitResult()
    {
        Town.RunUntil(() => Buttons.isShow);
        Town.Run(0.5f);
        Director.ui.Hide("ui_quest");
    }

    public void Dispose()
    {
        Server.Dispose();
        Town.Dispose();
    }
}
