namespace Orvo.Game;

/// <summary>One building of a town, as the server knows it.</summary>
public sealed class OwnBuildingInfo()
{
    BuildingData? mData;

    public OwnBuildingInfo(Net.Struct.Building building) : this()
    {
        (uid, dataID, level, centerPosition) = (building.bid, building.bidx, building.lv, building.position);
        (buildStartTime, harvestTime, temporaryRes) = (building.upgrade, building.harvest, building.temp_res);
    }

    /// <summary>The building's uid; 0 until the server has confirmed the building.</summary>
    public long uid { get; set; }

    public uint dataID { get; set => (field, mData) = (value, null); }

    /// <summary>The building's level; 0 while it is built for the first time.</summary>
    public int level { get; set => (field, mData) = (value, null); }

    public Point2 centerPosition { get; set; }

    /// <summary>When the running construction began; 0 while there is none.</summary>
    public long buildStartTime { get; set; }

    /// <summary>The time from which production is counted.</summary>
    public long harvestTime { get; set; }

    /// <summary>The part of the last harvest that did not fit into the stores.</summary>
    public int temporaryRes { get; set; }

    /// <summary>Hit points lost in the last defence.</summary>
    public int damagedHP { get; set; }

    /// <summary>The gold, wood and titanium that an attacker finds in the building.</summary>
    public int[] pillagableRes { get; set; } = new int[ResHelper.MAX_PILLAGE_RES];

    /// <summary>The building's row at its level; that of level 1 while it is first built.</summary>
    public BuildingData data
    {
        get
        {
            RefreshData();
            return mData!;
        }
    }

    public void RefreshData() => mData ??= DataHelper.GetBuildingData(dataID, level);

    public void SetRemainHP(int hp) => damagedHP = int.Max(0, data.hp - hp);

    /// <summary>A copy without the leftover harvest, the damage and the loot.</summary>
    public OwnBuildingInfo clone => new()
    {
        uid = uid, dataID = dataID, level = level, centerPosition = centerPosition, buildStartTime = buildStartTime,
        harvestTime = harvestTime,
    };

    public override string ToString() =>
        $"UID : {uid}\nDataID : {dataID}\nLevel : {level}\nCenter Position : {centerPosition}\n"
        + $"Build StartTime : {buildStartTime}\nHarvest Time : {harvestTime}\n";
}
