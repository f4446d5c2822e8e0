namespace Orvo.Game;

public sealed partial class TownSupervisor
{
    /// <summary>
    /// One building of the player's town: its record and its actor, its work against the server's clock, its harvest and its
    /// repair. It changes what is here and tells the town; requests are the town's business.
    /// </summary>
    public sealed partial class BuildingController
    {
        readonly TownSupervisor town;
        readonly MyPlayer mOwner;

        internal BuildingController(TownSupervisor town, MyPlayer owner, OwnBuildingInfo info, BuildingActor actor)
        {
            this.town = town;
            mOwner = owner;
            this.info = info;
            this.actor = actor;
            InitRepair();
        }

        public OwnBuildingInfo info { get; }
        public BuildingActor actor { get; }
        public UpgradeInfo upgradeInfo { get; } = new();
        public BUILDING_TYPE buildingType => info.data.buildingType;

        /// <summary>
        /// Whether the server has assigned the building's uid. Until then the building neither completes nor produces.
        /// </summary>
        public bool isValid => info.uid != OrvoC.INVALID_UID;

        public bool isInvalid => !isValid;
        public bool isConstruction => info.buildStartTime > 0;

        /// <summary>Whether the building is being built for the first time.</summary>
        public bool isBuildUp => isConstruction && info.level == 0;

        public bool isUpgrade => isConstruction && info.level > 0;

        /// <summary>Always false: the top level is a state of <see cref="upgradeInfo"/>.</summary>
        public bool isMaxLevel => false;

        public long buildStartTime => info.buildStartTime;
        public long buildDurationTime => upgradeInfo.reqTime;

        /// <summary>Seconds of construction that were left at the last step.</summary>
        public long buildRemainTime { get; private set; }

        public long GetRemainTime(long now) => buildStartTime + buildDurationTime - now;

        /// <summary>The row of the building's next level; null at the top level.</summary>
        public BuildingData? GetNextData() => TownRules.NextData(info);

        public void Build(long now)
        {
            info.buildStartTime = now;
            buildRemainTime = buildDurationTime;
        }

        public void BuildCancel(long now) => EndWork(harvestTime: now);

        public bool CompleteBuild(long now)
        {
            if (isValid)
                OnBuildComplete(now);
            return isValid;
        }

        public void ChangeBuildTime(long now, long buildStartTime)
        {
            info.buildStartTime = buildStartTime;
            buildRemainTime = GetRemainTime(now);
            town.onBuildingConstructionChange?.Invoke(this);
        }

        /// <summary>Counts the construction down. Returns true when it has just ended.</summary>
        public bool UpdateConstruction(long now)
        {
            if (isInvalid || !isConstruction)
                return false;
            buildRemainTime = GetRemainTime(now);
            return buildRemainTime < 1 && CompleteBuild(now);
        }

        void OnBuildComplete(long now)
        {
            if (GetNextData() is not { } next)
                return;
            bool wasBuildUp = isBuildUp;
            info.level = next.lv;
            EndWork(harvestTime: next.buildingType == BUILDING_TYPE.EQUIP ? 0 : now); // a workshop opens with full shelves
            actor.Remodeling(info.data);
            mOwner.EarnExp(next.xpGain);
            town.OnBuildingCompleted(this, now, wasBuildUp);
        }

        void EndWork(long harvestTime) => (info.buildStartTime, info.harvestTime, info.temporaryRes) = (0, harvestTime, 0);

        /// <summary>Tells the town when the next level has come within reach, or gone out of it.</summary>
        public void RefreshUpgradeInfo()
        {
            if (upgradeInfo.isMaxLevel)
                return;
            bool wasEnabled = upgradeInfo.isEnable;
            upgradeInfo.Refresh(GetNextData(), mOwner);
            if (wasEnabled != upgradeInfo.isEnable)
                town.onBuildingChangeUpgradable?.Invoke(this);
        }

        /// <summary>Refreshes all that the actor displays: its render state, stock, engineer and production.</summary>
        public void Refresh()
        {
            actor.SetRenderIsDirtyImmediately();
            ShowStock();
            (actor as BuildingActorOffice)?.UpdateWorking();
            if (buildingType != BUILDING_TYPE.PRODUCE)
                return;
            UpdateHarvest(NetTimer.Now);
            ShowProduction();
        }

        internal void ShowStock() => (actor as BuildingActorStorage)?.SetResources(mOwner.resources, mOwner.maxResources);
    }
}
