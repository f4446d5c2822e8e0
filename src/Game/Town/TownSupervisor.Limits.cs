namespace Orvo.Game;

/// <summary>How many buildings of one kind the player has and may have, and what is lacking for one more.</summary>
public sealed class BuildingInfo(uint id)
{
    public uint dataID => id;

    /// <summary>Whether the headquarters allows no more buildings of this kind.</summary>
    public bool isLocked { get; internal set; }

    /// <summary>The number of buildings of this kind, construction sites included.</summary>
    public int curCount { get; internal set; }

    public int maxCount { get; internal set; }

    /// <summary>While the kind is locked: the level of the headquarters that allows one more, or -1 if none does.</summary>
    public int reqHQLv { get; internal set; }

    public bool isLackRes { get; internal set; } = true;
    public int[] lackRes { get; internal set; } = new int[5];
    public bool isBuildable => !isLocked && !isLackRes;
}

/// <summary>The limits that the headquarters sets: each of its levels allows more buildings and unlocks arms.</summary>
public sealed partial class TownSupervisor
{
    readonly OrderedDictionary<uint, BuildingInfo> mBuildingInfos = [];
    List<BuildingData> mHQDataList = [];

    public event Action? onRefreshUnlockInfo;

    /// <summary>All kinds of building that some level of the headquarters allows, by their ids.</summary>
    public IReadOnlyDictionary<uint, BuildingInfo> buildingInfos => mBuildingInfos;

    public IReadOnlyList<BuildingData> hqDataList => mHQDataList;

    public BuildingData? GetHQData(int level) => mHQDataList.Find(row => row.lv == level);

    /// <summary>Everything that the levels of the headquarters unlock, from the first level on.</summary>
    IEnumerable<(BuildingData HQ, uint Id, int Count)> Unlocks() =>
        mHQDataList.SelectMany(static row => (row.unlockedId ?? []).Select((id, i) => (row, id, row.unlockedCount![i])));

    void InitAllInfo()
    {
        mHQDataList = DataHelper.GetActorDataList<BuildingData>(mPlayer.hqInfo!.dataID);
        mBuildingInfos.Clear();
        mArmsInfos.Clear();
        foreach (var (hq, id, _) in Unlocks())
        {
            var first = DataHelper.GetActorData(id, 1);
            if (DataHelper.IsArmsData(first))
                mArmsInfos.TryAdd(id, new ArmsInfo(id, hq.id, hq.lv));
            else if (first is not null)
                mBuildingInfos.TryAdd(id, new BuildingInfo(id));
        }
        onRefreshUnlockInfo = null;
    }

    public void RefreshAllInfo()
    {
        RefreshMaxBuildingInfo();
        RefreshArmsInfo();
        RefreshBuildingInfo();
        RefreshSaleProducts();
    }

    void RefreshMaxBuildingInfo()
    {
        foreach (var info in mBuildingInfos.Values)
            info.maxCount = 0;
        foreach (var (hq, id, count) in Unlocks())
        {
            if (hq.lv <= mPlayer.hqLevel && mBuildingInfos.TryGetValue(id, out var info))
                info.maxCount += count;
        }
    }

    public void RefreshBuildingInfo()
    {
        foreach (var info in mBuildingInfos.Values)
        {
            info.curCount = mPlayer.buildings.Count(record => record.dataID == info.dataID);
            info.isLocked = info.curCount >= info.maxCount;
            if (info.isLocked)
                info.reqHQLv = GetRequireHQLv(info.dataID, info.curCount);
        }
        RefreshBuildingResInfo();
    }

    public void RefreshBuildingResInfo()
    {
        foreach (var info in mBuildingInfos.Values)
        {
            info.lackRes = mPlayer.GetLackResources(DataHelper.GetActorData(info.dataID, 1)!.buildCost);
            info.isLackRes = IsLacking(info.lackRes);
        }
        onRefreshUnlockInfo?.Invoke();
    }

    /// <summary>
    /// The level of the headquarters that allows more than <paramref name="curCount"/> buildings of a kind; -1 if none does.
    /// </summary>
    public int GetRequireHQLv(uint dataID, int curCount)
    {
        foreach (var (hq, id, count) in Unlocks())
        {
            if (id == dataID && (curCount -= count) < 0)
                return hq.lv;
        }
        return -1;
    }
}
