namespace Orvo.Game;

public partial class Player
{
    OwnBuildingInfo? mHQBuilding, mArmoryBuilding, mLabBuilding;

    public List<OwnBuildingInfo> buildings { get; } = [];
    public OwnBuildingInfo? hqInfo => CheckHQInfo();
    public OwnBuildingInfo? armoryInfo => CheckArmoryInfo();
    public OwnBuildingInfo? labInfo => CheckLabInfo();

    /// <summary>The level of the headquarters; 0 if there is none.</summary>
    public int hqLevel => hqInfo?.level ?? 0;

    public OwnBuildingInfo? CheckHQInfo() => mHQBuilding ??= FindFirst(BUILDING_TYPE.HQ);

    public OwnBuildingInfo? CheckArmoryInfo() => mArmoryBuilding ??= FindFirst(BUILDING_TYPE.ARMORY);

    public OwnBuildingInfo? CheckLabInfo() => mLabBuilding ??= FindFirst(BUILDING_TYPE.LAB);

    OwnBuildingInfo? FindFirst(BUILDING_TYPE type) => FindFirst(type, static (info, type) => info.data?.buildingType == type);

    public OwnBuildingInfo? Find_BuildingInfo(long uid) => FindFirst(uid, static (info, uid) => info.uid == uid);

    public OwnBuildingInfo? Find_BuildingInfo(Point2 center) => FindFirst(center, static (info, at) => info.centerPosition == at);

    OwnBuildingInfo? FindFirst<T>(T sought, Func<OwnBuildingInfo, T, bool> fits)
    {
        foreach (var building in buildings)
        {
            if (fits(building, sought))
                return building;
        }
        return null;
    }

    public List<OwnBuildingInfo> Find_BuildingInfos(uint dataID) => buildings.FindAll(info => info.dataID == dataID);

    public void Add_BuildingInfo(OwnBuildingInfo info) => buildings.Add(info);

    public void Remove_BuildingInfo(OwnBuildingInfo info)
    {
        // An armory or laboratory whose construction was cancelled must not stand in for the one that is built next.
        if (buildings.Remove(info))
            mHQBuilding = mArmoryBuilding = mLabBuilding = null;
    }

    /// <summary>The first of the highest buildings of an id; null if all are still at level 0.</summary>
    public OwnBuildingInfo? GetTopLv_BuildingInfo(uint dataID)
    {
        OwnBuildingInfo? top = null;
        foreach (var building in buildings)
        {
            if (building.dataID == dataID && building.level > (top?.level ?? 0))
                top = building;
        }
        return top;
    }

    /// <summary>The first of the lowest buildings of an id.</summary>
    public OwnBuildingInfo? GetLowLv_BuildingInfo(uint dataID)
    {
        OwnBuildingInfo? low = null;
        foreach (var building in buildings)
        {
            if (building.dataID == dataID && building.level < (low?.level ?? int.MaxValue))
                low = building;
        }
        return low;
    }

    public void ClearBuildingInfos()
    {
        buildings.Clear();
        mHQBuilding = mArmoryBuilding = mLabBuilding = null;
    }
}
