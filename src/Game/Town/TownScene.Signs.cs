/*
 * Keeps the markers at the town's buildings in step with each building's state: timers, repair
 * gauges, balloons, upgrade arrows and scaffolds. UI_Init fetches the templates,
 * InitBuildingControllerIndicates puts up what each building needs at the start, and the update
 * methods then correct one building at a time. Dictionaries keyed by building record what is
 * shown, so no building gets a second copy and removing an absent one does nothing. UI_Release
 * takes everything down before a town is built and when it is released.
 */
using System.Collections.Immutable;
using System.Numerics;
using Orvo.Runtime;
using static Orvo.Game.TownSupervisor;

namespace Orvo.Game;

/// <summary>The signs over and at the buildings: each has at most one of a kind.</summary>
public sealed partial class TownScene
{
    /// <summary>
    /// All signs of one kind: copies of one template, which hang on buildings at one priority step of their anchors.
    /// </summary>
    sealed class Tags<T>(string page, int step) where T : UI3DBase
    {
        /// <summary>
        /// Null until Init has obtained the page; while it is null, Add does nothing.
        /// </summary>
        T? template;

        public Dictionary<BuildingController, T> Shown { get; } = [];

        public void Init()
        {
            template ??= Director.ui.GetUI<T>(page);
            template?.CreatePool(0);
        }

        public void Add(BuildingController ctrl, Action<T, BuildingController> show)
        {
            // A building that already has its copy keeps it untouched: show is not run again.
            if (template is null || Shown.ContainsKey(ctrl))
                return;
            var tag = Shown[ctrl] = template.Spawn(Director.canvas3DTM);
            show(tag, ctrl);
            // A building without an anchor still gets its copy, which then simply stays under the
            // canvas.
            Town.tagAnchors.GetAnchor(ctrl.actor)?.AddTag(step, tag);
        }

        public void Remove(BuildingController ctrl)
        {
            if (!Shown.Remove(ctrl, out var tag))
                return;
            // The copy leaves its anchor before it goes back to the pool, so the anchor does not
            // keep a despawned tag at this step.
            Town.tagAnchors.GetAnchor(ctrl.actor)?.RemoveTag(step, tag, Director.canvas3DTM);
            tag.HideAndDespawn();
        }

        public void Release()
        {
            // Keys left here would make Add refuse the same buildings after their copies have been
            // despawned.
            Shown.Clear();
            template?.DespawnAll();
        }
    }

    /// <summary>How far to the side of a building its upgrade arrow stands, by the building's size.</summary>
    static readonly ImmutableArray<float> upgrade_sign_local_pos = [0, 0, 0.75f, 1.4f, 1.65f, 2.1f, 2.85f];

    /// <summary>
    /// Timers and gauges share one anchor step. At the start, a building under repair gets the
    /// gauge and no timer.
    /// </summary>
    readonly Tags<UI3D_BuildTime> mUI3BuildTimers = new("ui_3buildTime", TagAnchor._TIMER_);
    readonly Tags<UI3D_BattleGauge> mUI3Gauges = new("ui_3battle", TagAnchor._TIMER_);
    readonly Tags<UI3D_BalloonResource> mUI3ResBalloons = new("ui_3balloonResource", TagAnchor._RES_BALLOON_);
    /// <summary>
    /// Arrows and scaffolds are scene objects spawned under the building's actor, not canvas tags,
    /// so they bypass Tags and the anchors.
    /// </summary>
    readonly Dictionary<BuildingController, SceneObject> mUpgradeSigns = [];
    readonly Dictionary<BuildingController, ConstructObject> mConstructObjects = [];
    UI3D_BalloonNew? mUI3NewBalloon;
    UI3D_BalloonTextOnly? mUI3TextOnlyBalloon;
    UI3D_PopSP? mUI3PopSPPrefab;

    void UI_Init()
    {
        // Runs at each OnBegin. The ??= keeps pages fetched on an earlier entry and asks again for
        // one that could not be had then.
        var ui = Director.ui;
        mUI2BuildSelect ??= ui.GetUI<UI2D_BuildSelect>("ui_buildSelect");
        mUI3BuildSelect ??= ui.GetUI<UI3D_BuildSelect>("ui_3buildSelect");
        mUI3NewBalloon ??= ui.GetUI<UI3D_BalloonNew>("ui_3balloonNew");
        mUI3TextOnlyBalloon ??= ui.GetUI<UI3D_BalloonTextOnly>("ui_3balloonTextOnly");
        mUI3PopSPPrefab ??= ui.GetUI<UI3D_PopSP>("ui_3sp");
        mUI3PopSPPrefab?.CreatePool(0);
        mUI3BuildTimers.Init();
        mUI3Gauges.Init();
        mUI3ResBalloons.Init();
        MapPool.CreateUpgradeSignPrefab();
        MapPool.CreateConstructObjectPrefab();
    }

    /// <summary>Removes all signs. The anchors forget them when the town is released.</summary>
    void UI_Release()
    {
        mUI3BuildTimers.Release();
        mUI3ResBalloons.Release();
        mUI3Gauges.Release();
        mUI3PopSPPrefab?.DespawnAll();
        // These two are single objects, not pooled copies. They go back under the canvas so that
        // they no longer hang below anything of the town.
        foreach (var balloon in (UI3DBase?[])[mUI3NewBalloon, mUI3TextOnlyBalloon])
        {
            balloon?.Hide();
            balloon?.Object.SetParent(Director.canvas3DTM, keepWorldPlacement: false);
        }
        // The keys are copied first because each call removes its entry from the dictionary being
        // walked.
        foreach (var ctrl in mUpgradeSigns.Keys.ToArray())
            RemoveUpgradeSign(ctrl);
        foreach (var ctrl in mConstructObjects.Keys.ToArray())
            RemoveConstructObject(ctrl);
    }

    void InitBuildingControllerIndicates()
    {
        // The scaffold is added in either case, but a building under repair gets no timer,
        // resource balloon or arrow here.
        foreach (var ctrl in Town.buildingCtrls)
        {
            if (ctrl.isConstruction)
                AddConstructObject(ctrl);
            if (ctrl.isRepairing)
                UI3_BeginRepairGauge(ctrl);
            else
                CheckBuildingControllerIndicate(ctrl);
        }
        UI2_UpdateBuildSelect(null);
    }

    void CheckBuildingControllerIndicate(BuildingController ctrl)
    {
        // This only starts a timer and does not take one down, whereas the two calls below both
        // add and remove.
        if (ctrl.isConstruction)
            UI3_BeginBuildTimer(ctrl);
        UI3_UpdateResBalloons(ctrl);
        OnBuildingChangeUpgradable(ctrl);
        if (ctrl.buildingType == BUILDING_TYPE.ARMORY)
            UI3_UpdateNewBalloon(ctrl, Town.armoryState);
        else if (ctrl.buildingType == BUILDING_TYPE.ALLIANCE)
            UpdateTextOnlyBalloon();
    }

    /// <summary>
    /// The start time and duration are read once, when the timer is created; calling this again for
    /// the same building does not restart it.
    /// </summary>
    void UI3_BeginBuildTimer(BuildingController ctrl) =>
        mUI3BuildTimers.Add(ctrl, static (timer, ctrl) => timer.Begin(ctrl.buildStartTime, ctrl.buildDurationTime));

    void UI3_BeginRepairGauge(BuildingController ctrl) => mUI3Gauges.Add(ctrl, static (gauge, ctrl) => gauge.InitShow(ctrl));

    void UI3_UpdateResBalloons(BuildingController ctrl)
    {
        if (ctrl.isHarvestable)
            mUI3ResBalloons.Add(ctrl, static (balloon, ctrl) => balloon.Show(ctrl));
        else
            mUI3ResBalloons.Remove(ctrl);
    }

    void UI3_UpdateResBalloons()
    {
        // Refreshes the balloons that are up; whether a building has one at all is decided by the
        // overload that takes a building.
        foreach (var balloon in mUI3ResBalloons.Shown.Values)
            balloon.UpdateState();
    }

    void UI3_UpdateNewBalloon(BuildingController? ctrl, ArmoryState state)
    {
        if (ctrl is null || mUI3NewBalloon is not { } balloon)
            return;
        // There is one balloon for the whole town, so three cases suffice: take it down, change
        // its state, or hang it up. Going from Disable to another state hangs it up; the next
        // change only updates it.
        if (state == ArmoryState.Disable || Tutorial.isGeneralTutorialState)
        {
            TakeDown(balloon, TagAnchor._NEW_BALLOON_);
        }
        else if (balloon.isShow)
        {
            balloon.UpdateState(state);
        }
        else
        {
            Town.tagAnchors.GetAnchor(ctrl.actor)?.AddTag(TagAnchor._NEW_BALLOON_, balloon);
            balloon.Show(ctrl, state);
        }
    }

    void UpdateTextOnlyBalloon()
    {
        // Takes the building from the town instead of a parameter, so that it can also serve as
        // the handler of the guild's RefreshBalloon event.
        if (Town.allianceController is not { } ctrl || mUI3TextOnlyBalloon is not { } balloon)
            return;
        if (!Director.guild.CheckMissionRewardEnable())
        {
            TakeDown(balloon, TagAnchor._TEXT_BALLOON_);
        }
        else if (!balloon.isShow)
        {
            Town.tagAnchors.GetAnchor(ctrl.actor)?.AddTag(TagAnchor._TEXT_BALLOON_, balloon);
            balloon.Show(ctrl, "GUILD_MISSION_NOTICE_OPEN_BOX");
        }
    }

    static void TakeDown(UI3D_Balloon balloon, int step)
    {
        // The anchor is found through the building that the balloon itself reports, so callers
        // need not know where it hangs.
        Town.tagAnchors.GetAnchor(balloon.GetActorControl()?.actor)?.RemoveTag(step, balloon, Director.canvas3DTM);
        balloon.Hide();
    }

    /// <summary>
    /// Shows an upgrade arrow at a building whose next level could be begun now, and removes it from any other.
    /// </summary>
    void OnBuildingChangeUpgradable(BuildingController ctrl)
    {
        if (ctrl.isConstruction || !ctrl.upgradeInfo.isEnable || ctrl.info.level == 0)
        {
            RemoveUpgradeSign(ctrl);
            return;
        }
        if (!mUpgradeSigns.TryGetValue(ctrl, out var sign) && MapPool.upgradeSignPrefab is { } template)
        {
            // The grid size is the index: size 3 gives 1.4 and size 6 gives 2.85. The table ends
            // at 6, so a larger size throws and needs a new entry.
            var place = new Vector3(upgrade_sign_local_pos[ctrl.info.data.gridSize], 0, 0);
            mUpgradeSigns[ctrl] = sign = template.Spawn(ctrl.actor.Object, place);
            // The actor holds the arrow's collider for as long as the arrow stands;
            // RemoveUpgradeSign clears it again.
            ctrl.actor.upgradeArrow = sign.GetInChildren<BoxCollider>();
        }
        // Also reached when the arrow was already there, so each call triggers the animation anew.
        // The sign is null only if there was no template.
        sign?.Get<Animator>()?.SetTrigger("EnoughResource");
    }

    void RemoveUpgradeSign(BuildingController ctrl)
    {
        if (!mUpgradeSigns.Remove(ctrl, out var sign))
            return;
        // Cleared before the despawn, so the actor does not keep the collider of an arrow that is
        // gone.
        ctrl.actor.upgradeArrow = null;
        sign.Despawn();
    }

    void AddConstructObject(BuildingController ctrl)
    {
        if (mConstructObjects.ContainsKey(ctrl) || MapPool.constructObjectPrefab is not { } template)
            return;
        var scaffold = mConstructObjects[ctrl] = template.Spawn(ctrl.actor.Object);
        // A model already set on the scaffold is kept; otherwise the component is looked up, and
        // added if the object has none.
        scaffold.modelBase ??= scaffold.Object.Get<ModelBase>() ?? scaffold.Object.Add<ModelBase>();
        scaffold.buildingActor = ctrl.actor;
        ctrl.actor.AddBodyModel(scaffold.modelBase);
        scaffold.View(ctrl.info.data.gridSize);
    }

    void RemoveConstructObject(BuildingController ctrl)
    {
        if (!mConstructObjects.Remove(ctrl, out var scaffold))
            return;
        // The model is not null here, because AddConstructObject sets it on each scaffold that it
        // records. It is detached from the actor before the scaffold despawns.
        ctrl.actor.RemoveBodyModel(scaffold.modelBase!);
        scaffold.Despawn();
    }
}
