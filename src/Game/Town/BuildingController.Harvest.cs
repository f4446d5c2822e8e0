namespace Orvo.Game;

public sealed partial class TownSupervisor
{
    /// <summary>The harvest of producers and workshops: how much is ready, and its collection.</summary>
    public sealed partial class BuildingController
    {
        bool mProducing;

        /// <summary>Whether enough is ready for the building to show its harvest sign.</summary>
        public bool isHarvestable { get; private set; }

        /// <summary>The harvest that is ready: an amount of a resource, or a number of items.</summary>
        public int harvestableValue { get; private set; }

        bool isWorkshop => buildingType == BUILDING_TYPE.EQUIP;
        bool canProduce => isValid && buildingType is BUILDING_TYPE.PRODUCE or BUILDING_TYPE.EQUIP;

        /// <summary>
        /// Works out the harvest, and tells the town when the sign comes or goes and when the first piece is ready. Returns
        /// whether the sign shows.
        /// </summary>
        public bool UpdateHarvest(long now)
        {
            if (!canProduce)
                return false;
            int before = harvestableValue, most = isWorkshop ? info.data.equipProduceMax : info.data.produceMax;
            bool show = false;
            if (!isConstruction)
            {
                harvestableValue = CalcHarvestable(now);
                show = isWorkshop
                    ? harvestableValue > 0
                    : Constants.RESOURCE_ICON_DISPLAY_PERCENT < (float)harvestableValue / most * 100;
            }
            bool isProducing = !isConstruction && harvestableValue < most;
            if (isProducing != mProducing)
            {
                mProducing = isProducing;
                ShowProduction();
            }
            if (show != isHarvestable || before == 0 && harvestableValue > 0)
            {
                isHarvestable = show;
                town.onBuildingChangeHarvestable?.Invoke(this);
            }
            return show;
        }

        /// <summary>
        /// Collects the harvest. What the stores cannot hold stays in the building. Returns false if nothing was collected.
        /// </summary>
        public bool Harvest(long now, out int harvestedRes, out int storedRes)
        {
            harvestedRes = canProduce && !isConstruction ? CalcHarvestable(now) : 0;
            var type = info.data.produceResource;
            storedRes = isWorkshop ? harvestedRes : harvestedRes - mOwner.GetOverflowResource(type, harvestedRes);
            if (storedRes <= 0)
                return false;
            info.harvestTime = now;
            if (isWorkshop)
            {
                mOwner.EarnEquipment(info.data.produceEquipId, storedRes);
            }
            else
            {
                info.temporaryRes = harvestedRes - storedRes;
                mOwner.EarnResource(type, storedRes);
            }
            UpdateHarvest(now);
            town.onBuildingHarvested?.Invoke(this, storedRes);
            return true;
        }

        int CalcHarvestable(long now) =>
            isWorkshop ? ResHelper.CalcHarvestableEquip(info, now) : ResHelper.CalcHarvestableRes(info, now);

        void ShowProduction() => (actor as BuildingActorProduce)?.Producing(mProducing);
    }
}
