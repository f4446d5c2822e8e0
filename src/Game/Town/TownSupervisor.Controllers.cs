using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The controllers of the player's buildings, and their events.</summary>
public sealed partial class TownSupervisor
{
    readonly List<BuildingController> mBuildingCtrls = [];
    readonly List<BuildingController> mDefenseCtrls = [];
    readonly List<BuildingController> mStorageCtrls = [];
    BuildingController? mArmoryCtrl;

    public event Action<BuildingController>? onBuildingConstructionStart;
    public event Action<BuildingController>? onBuildingConstructionCancel;

    /// <summary>Raised when a construction ends, with whether the building is a new one.</summary>
    public event Action<BuildingController, bool>? onBuildingConstructionComplete;

    /// <summary>Raised when a construction was sped up.</summary>
    public event Action<BuildingController>? onBuildingConstructionChange;

    public event Action<BuildingController>? onBuildingChangeHarvestable;

    /// <summary>Raised after a harvest, with the amount that was stored.</summary>
    public event Action<BuildingController, int>? onBuildingHarvested;

    public event Action<BuildingController>? onBuildingChangeUpgradable;
    public event Action<BuildingController>? onBuildingRepaired;

    /// <summary>The controllers of all buildings, in the order of the player's records; new buildings come last.</summary>
    public IReadOnlyList<BuildingController> buildingCtrls => mBuildingCtrls;

    public BuildingController? hqController { get; private set; }
    public BuildingController? armoryController => mArmoryCtrl;

    /// <summary>The controller of the guild's hall; null until it is built.</summary>
    public BuildingController? allianceController { get; private set; }

    public BuildingController? FindArmoryController() =>
        mArmoryCtrl ??= GetController(static ctrl => ctrl.buildingType == BUILDING_TYPE.ARMORY);

    public BuildingController? GetController(Actor? actor) => actor is null ? null : GetController(ctrl => ctrl.actor == actor);

    public BuildingController? GetController(long uid) =>
        uid == OrvoC.INVALID_UID ? null : GetController(ctrl => ctrl.info.uid == uid);

    public BuildingController? GetController(Predicate<BuildingController> predicate) => mBuildingCtrls.Find(predicate);

    /// <summary>All buildings of one kind, by its id in the tables.</summary>
    public List<BuildingController> GetControllers(uint dataID) => mBuildingCtrls.FindAll(ctrl => ctrl.info.dataID == dataID);

    void InitBuildingCtrls()
    {
        mBuildingCtrls.Clear();
        foreach (var record in mPlayer.buildings)
        {
            var actor = CreateBuildingActor(mMap, record)
                ?? throw new InvalidDataException($"The building {record.dataID} cannot be made.");
            if (record.damagedHP > 0)
            {
                ActorFactory.AttachRuin(actor, record.data);
                ActorFactory.AttachDamageFx(actor, record.data);
            }
            mBuildingCtrls.Add(new BuildingController(this, mPlayer, record, actor));
        }
        RefreshSpecialCtrls();
    }

    /// <summary>Recomputes everything that depends on the town's buildings and their levels.</summary>
    void RefreshTown()
    {
        RefreshAllInfo();
        RefreshSpecialCtrls();
        RefreshStorageCtrls();
        RefreshBuildingUpgradeInfos();
    }

    void RefreshSpecialCtrls()
    {
        hqController = mArmoryCtrl = allianceController = null;
        mDefenseCtrls.Clear();
        mStorageCtrls.Clear();
        foreach (var ctrl in mBuildingCtrls)
        {
            switch (ctrl.buildingType)
            {
                case BUILDING_TYPE.HQ:
                    hqController = ctrl;
                    break;
                case BUILDING_TYPE.DEFENSE:
                    mDefenseCtrls.Add(ctrl);
                    break;
                case BUILDING_TYPE.STORAGE:
                    mStorageCtrls.Add(ctrl);
                    break;
                case BUILDING_TYPE.ARMORY:
                    mArmoryCtrl = ctrl;
                    break;
                case BUILDING_TYPE.ALLIANCE when !ctrl.isBuildUp:
                    allianceController = ctrl;
                    break;
            }
        }
    }

    public void RefreshBuildingCtrls() => mBuildingCtrls.ForEach(static ctrl => ctrl.Refresh());

    public void RefreshStorageCtrls() => mStorageCtrls.ForEach(static ctrl => ctrl.ShowStock());

    public void RefreshBuildingUpgradeInfos() => mBuildingCtrls.ForEach(static ctrl => ctrl.RefreshUpgradeInfo());

    /// <summary>Advances all buildings by a frame. A building that is being repaired does nothing else.</summary>
    void UpdateBuildingCtrls(float delta)
    {
        long now = NetTimer.Now;
        for (int i = 0; i < mBuildingCtrls.Count; i++)
        {
            var ctrl = mBuildingCtrls[i];
            if (ctrl.isRepairing)
            {
                ctrl.UpdateRepair(delta);
                continue;
            }
            bool isBuildUp = ctrl.isBuildUp;
            if (ctrl.UpdateConstruction(now))
                ConfirmConstruction(ctrl, now, isBuildUp);
            ctrl.UpdateHarvest(now);
        }
    }

    /// <summary>Shows or hides the ranges of all defences except one.</summary>
    public void ShowAirDefensiveArea(bool show, BuildingActor? except)
    {
        foreach (var ctrl in mDefenseCtrls)
        {
            if (ctrl.actor != except && ctrl.actor is BuildingActorDefense defense && defense.Exists())
                defense.isRenderDefensiveAreas = show;
        }
    }
}
