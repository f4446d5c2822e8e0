namespace Orvo.Game;

public static partial class ResHelper
{
    /// <summary>The share of the loot that an attacker with a higher headquarters than the defender's still gets.</summary>
    public static float GetPillagePenaltyRate(int atkHQLv, int defHQLv)
    {
        if (atkHQLv < Constants.PILLAGE_PENALTY_HQ)
            return 1;
        float[] rates = Constants.PILLAGE_PENALTY_RATE;
        int gap = int.Clamp(atkHQLv - defHQLv, 0, rates.Length);
        return gap == 0 ? 1 : rates[gap - 1];
    }

    /// <summary>
    /// The shares of the exposed gold, wood and titanium that an attacker finds. As long as his own headquarters is too low for
    /// titanium he finds none, so that it counts neither for his stars nor in any total.
    /// </summary>
    public static float[] GetPillageRates(int atkHQLv, int defHQLv)
    {
        float rate = GetPillagePenaltyRate(atkHQLv, defHQLv);
        return [rate, rate, IsEnableRes(TITANIUM, atkHQLv) ? rate : 0];
    }

    /// <summary>Computes a defender's caps, and the loot in total and in each building.</summary>
    public static void FillPillagableRes(Player attacker, Player defender)
    {
        float[] rates = GetPillageRates(attacker.hqLevel, defender.hqLevel);
        defender.SetMaxResources(GetPillageCapacity(defender.buildings));
        defender.pillagableRes = FillPillagableRes(defender.buildings, defender.resources, rates, NetTimer.Now);
    }

    /// <summary>Distributes the loot over the buildings of a town, and returns its total.</summary>
    public static int[] FillPillagableRes(IReadOnlyList<OwnBuildingInfo> buildings, int[] stock, float[] rates, long now)
    {
        var vault = buildings
            .FirstOrDefault(static info => info.level > 0 && info.data.buildingType == BUILDING_TYPE.PROTECT)?.data;
        int[] capacity = GetPillageCapacity(buildings);
        int[] total = new int[MAX_PILLAGE_RES];
        foreach (var building in buildings)
        {
            var data = building.data;
            if (building.level > 0 && data.buildingType == BUILDING_TYPE.PRODUCE && IsProduceableBuilding(building))
            {
                float exposed = Exposed(vault?.producingResourceProtectionPercent ?? 0) * CalcHarvestableRes(building, now);
                building.pillagableRes[(int)data.produceResource] = (int)(rates[(int)data.produceResource] * exposed);
            }
            for (int i = 0; i < MAX_PILLAGE_RES; i++)
            {
                // The stock is divided among the stores by their size.
                if (HoldsLoot(building) && data.storageResource[i] >= 1)
                {
                    int exposed = (int)(Exposed(vault?.resourceProtectionPercent[i] ?? 0) * stock[i]);
                    building.pillagableRes[i] = (int)(rates[i] * ((float)data.storageResource[i] / capacity[i] * exposed));
                }
                total[i] += building.pillagableRes[i];
            }
        }
        return total;
    }

    static float Exposed(int protectedPercent) => 1 - protectedPercent * 0.01f;

    static bool HoldsLoot(OwnBuildingInfo building) =>
        building.level > 0 && building.data.buildingType is BUILDING_TYPE.HQ or BUILDING_TYPE.STORAGE;

    static int[] GetPillageCapacity(IEnumerable<OwnBuildingInfo> buildings) =>
        GetStorageCaps(buildings.Where(HoldsLoot))[..MAX_PILLAGE_RES];
}
