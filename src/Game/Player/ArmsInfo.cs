namespace Orvo.Game;

/// <summary>The armory's record of an arm, owned or not: whether it is unlocked, and what its next level requires.</summary>
/// <param name="dataID">The arm's id.</param>
/// <param name="reqHQID">The id of the headquarters that unlocks it.</param>
/// <param name="reqHQLv">The level at which that headquarters does so.</param>
public sealed class ArmsInfo(uint dataID, uint reqHQID, int reqHQLv)
{
    RequiredBuildingInfo[] mRequiredBuildings = [new(reqHQID, reqHQLv, 1)];
    RequiredBuildingState mReqBuildingState = RequiredBuildingState.Disable;
    OwnArmsInfo? mOwnInfo;
    ArmsData? mCurData, mNxtData;
    int mLevel = -1;
    bool mDataDirty = true;

    public uint dataID { get; } = dataID;

    /// <summary>The row of the arm at the player's level; that of level 1 while the arm is locked.</summary>
    public ArmsData curData => CheckData().mCurData!;

    /// <summary>The row of the next level; null at the highest level.</summary>
    public ArmsData? nxtData => CheckData().mNxtData;

    public bool isMaxLevel => nxtData is null;
    public bool isUnlocked { get; private set; }
    public bool isNeverSeen { get; private set; }
    public bool isSatisfyBuilding => mReqBuildingState == RequiredBuildingState.Nothing;

    /// <summary>The first building that the next level requires; while the arm is locked, the headquarters.</summary>
    public uint reqBuildingID => mRequiredBuildings is [var first, ..] ? first.id : 0;

    public int reqBuildingLv => mRequiredBuildings is [var first, ..] ? first.lv : 0;
    public bool isLackRes { get; private set; }
    public int[] lackRes { get; } = new int[ResHelper.MAX];
    public bool isLackMateria { get; private set; }

    /// <summary>The materials for the next level. The arrays below have the numbers that are needed, there and lacking.</summary>
    public uint[] reqMateriaIDs { get; private set; } = [];

    public int[] reqMaterias { get; private set; } = [];
    public int[] deductMaterias { get; private set; } = [];
    public int[] lackMaterias { get; private set; } = [];

    public bool isUpgradable => CanRise && isSatisfyBuilding && !isLackRes && !isLackMateria;

    bool CanRise => isUnlocked && !isMaxLevel;

    internal static PlayerPrefsManager.ArmsNoticeRecorder Seen =>
        Director.playerPrefs.GetRecorder<PlayerPrefsManager.ArmsNoticeRecorder>(PlayerPrefsManager.armsNotice);

    /// <summary>Recomputes the arm's state. If that unlocks the arm, the player gets it at once, at level 1.</summary>
    public void OnUpdateInfo(MyPlayer my)
    {
        isUnlocked = isUnlocked || RequiredHelper.CheckState(mRequiredBuildings, my) == RequiredBuildingState.Nothing;
        if (!isUnlocked)
            return;
        mOwnInfo ??= my.Find_ArmsInfo(dataID) ?? Grant(my);
        isNeverSeen = !Seen.IsContained(dataID.ToString());
        if (mOwnInfo.level != mLevel)
            Reach(mOwnInfo);
        if (!isSatisfyBuilding && !isMaxLevel)
            mReqBuildingState = RequiredHelper.CheckState(mRequiredBuildings, my);
        OnUpdateMateria(my);
        OnUpdateRes(my);
    }

    OwnArmsInfo Grant(MyPlayer my)
    {
        Seen.DelRecord(dataID.ToString());
        return my.Add_ArmsInfo(new OwnArmsInfo { dataID = dataID, level = 1 });
    }

    void Reach(OwnArmsInfo own)
    {
        SetCurData(own.data);
        if (mNxtData is { } next)
        {
            mRequiredBuildings = RequiredHelper.GetRequiredInfos(next);
            reqMateriaIDs = next.materialId ?? [];
            reqMaterias = next.materialCost ?? [];
            deductMaterias = new int[reqMateriaIDs.Length];
            lackMaterias = new int[reqMateriaIDs.Length];
        }
        mReqBuildingState = RequiredBuildingState.Disable;
        mLevel = own.level;
    }

    public void OnUpdateRes(MyPlayer my)
    {
        if (CanRise)
            isLackRes = ResHelper.FillLack(mNxtData!.buildCost, my.resources, lackRes);
    }

    public void OnUpdateMateria(MyPlayer my)
    {
        if (!CanRise)
            return;
        for (int i = 0; i < reqMateriaIDs.Length; i++)
            deductMaterias[i] = my.GetMateriaCount(reqMateriaIDs[i]);
        isLackMateria = ResHelper.FillLack(reqMaterias, deductMaterias, lackMaterias);
    }

    public void SetCurData(ArmsData? data)
    {
        mCurData = data;
        mNxtData = data is null ? null : DataHelper.GetNextLevelActorData(data);
        mDataDirty = false;
    }

    public bool ContainsNeedUpgradeMateria(uint materiaID) => nxtData?.materialId?.Contains(materiaID) == true;

    ArmsInfo CheckData()
    {
        if (mDataDirty)
            SetCurData(DataHelper.GetActorData(dataID, 1) as ArmsData);
        return this;
    }
}
