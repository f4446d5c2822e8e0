using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The indicators that a battle shows on the island beside its actors: gauges, marks, scaffolds, and gained time.
/// </summary>
public sealed partial class BattleSupervisor
{
    const float PopSeconds = 5;

    /// <summary>The templates of the marks, by <see cref="AircraftActor.WorkingType"/>.</summary>
    static readonly string[] markNames =
    [
        OrvoPath.BATTLE_MARK_MISSILE, OrvoPath.BATTLE_MARK_ARMY, OrvoPath.BATTLE_MARK_RECT, OrvoPath.BATTLE_MARK_LINE,
        OrvoPath.BATTLE_MARK_HORIZ,
    ];

    readonly BattleTarget?[] mMarkTemplates = new BattleTarget?[markNames.Length];
    readonly Dictionary<ActorRef, UI3D_BattleGauge> mGauges = [];
    readonly List<ConstructObject> mConstructObjects = [];
    readonly UnitSpacing mUnitSpacing = new();
    BattleInvalidMark? mInvalidMark;
    SceneObject? mAimMark;
    UI3D_BattleGauge? mGaugeTemplate;
    UI3D_PopGT? mPopGT;

    /// <summary>Shows the seconds that a destroyed building has added to the clock, rising from its place.</summary>
    [OnlyShows]
    public void PlayPopGT(Vector3 position, int value)
    {
        if (!mPopGT.Exists())
            return;
        var text = mPopGT.Spawn(Director.canvas3DTM);
        (text.Object.Position, text.Object.Rotation) = (position, Director.cam.ctrl.rotation);
        text.Object.LocalScale = mPopGT.Object.LocalScale;
        text.Show(value, PopSeconds);
    }

    [OnlyShows]
    void SpaceUnits()
    {
        mUnitSpacing.Step(mUnits, map!);
        foreach (var actor in mFSMActorList)
        {
            if (actor is AircraftActor aircraft)
                aircraft.KeepAbove(mBuildings, mUnits);
        }
    }

    [OnlyShows]
    void InitIndicator()
    {
        MapPool.CreateConstructObjectPrefab();
        mPopGT = Pooled(mPopGT, "ui_3time");
        mGaugeTemplate = Pooled(mGaugeTemplate, "ui_3battle");
        onRegisteredFSMActor -= OnRegisteredFSMActor;
        onRegisteredFSMActor += OnRegisteredFSMActor;

        static T? Pooled<T>(T? known, string page) where T : UIBase
        {
            var template = known.Exists() ? known : Director.ui.GetUI<T>(page);
            template?.CreatePool(0);
            return template;
        }
    }

    void OnRegisteredFSMActor(FSMActor actor)
    {
        if (actor.isAlive && actor.hp < actor.maxHP || actor.hasLifeTime)
            ShowGauge(actor);
        actor.onChangeHP += OnActorHPProgressBar;
    }

    void OnActorHPProgressBar(Actor actor, bool bySelf)
    {
        if (actor.isAlive)
        {
            if (hasPicture && !mGauges.ContainsKey(actor.actRef) && !IsStaged)
                ShowGauge(actor);
        }
        else if (mGauges.Remove(actor.actRef, out var gauge))
        {
            gauge.Hide();
            gauge.Despawn();
        }
    }

    [OnlyShows]
    void ShowGauge(Actor actor)
    {
        if (!hasPicture || mGaugeTemplate?.Spawn(Director.canvas3DTM) is not { } gauge)
            return;
        gauge.Object.LocalScale = Vector3.One;
        gauge.InitShow(actor.actRef);
        mGauges[actor.actRef] = gauge;
    }

    void ClearIndicator()
    {
        mGauges.Clear();
        mGaugeTemplate?.DespawnAll();
        mPopGT?.DespawnAll();
        foreach (var scaffold in mConstructObjects)
        {
            scaffold.buildingActor!.RemoveBodyModel(scaffold.modelBase!);
            scaffold.modelBase!.renderable = true; // the next one to take it may be the town
            scaffold.Despawn();
        }
        mConstructObjects.Clear();
    }

    /// <summary>Creates the marks. A mark whose template is missing is never shown.</summary>
    [OnlyShows]
    void InitArms()
    {
        for (int i = 0; i < markNames.Length; i++)
        {
            if (mMarkTemplates[i].Exists() || Copy(markNames[i]) is not { } mark)
                continue;
            bool isRound = (AircraftActor.WorkingType)i is AircraftActor.WorkingType.Radius or AircraftActor.WorkingType.Army;
            mMarkTemplates[i] = isRound ? mark.Add<BattleTargetCircle>() : mark.Add<BattleTargetRect>();
            mark.CreatePool(0);
        }
        if (!mInvalidMark.Exists())
            mInvalidMark = Copy(OrvoPath.BATTLE_MARK_IMPOSSIBLE)?.Add<BattleInvalidMark>();
        if (!mAimMark.Exists() && hasPicture)
            mAimMark = Copy(OrvoPath.BATTLE_MARK_AIM);
        mAimMark?.SetActive(true);

        static SceneObject? Copy(string name)
        {
            var mark = Kernel.pack.GetObject<SceneObject>(OrvoPath.BUNDLE_PATH_SPECIALOBJECTS, name)?.Clone();
            ActorFactory.ShowAboveFog(mark);
            return mark;
        }
    }

    [OnlyShows]
    void ShowMark(AircraftActor aircraft, Vector3 target)
    {
        if (hasPicture)
            mMarkTemplates[(int)aircraft.workingType]?.Spawn().Play(aircraft, target, mTimeScale);
    }

    void SetMarksTimeScale(float scale)
    {
        foreach (var template in mMarkTemplates.OfType<BattleTarget>())
        {
            foreach (var mark in ObjectPoolManager.shared.GetObjectPool(template.Object).GetActiveObjects())
                mark.Get<BattleTarget>()!.SetTimeScale(scale);
        }
    }

    void ClearMarks()
    {
        mAimMark?.SetActive(false);
        foreach (var template in mMarkTemplates)
            template?.DestroyAll();
    }
}
