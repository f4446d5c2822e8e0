namespace Orvo.Game;

/// <summary>An arm that a player owns.</summary>
public sealed class OwnArmsInfo
{
    ArmsData? mData;

    public long uid { get; set; }
    public uint dataID { get; set => (field, mData) = (value, null); }
    public int level { get; set => (field, mData) = (value, null); }

    /// <summary>The row of the arm at its level.</summary>
    public ArmsData data
    {
        get
        {
            RefreshData();
            return mData!;
        }
    }

    public void RefreshData() => mData ??= DataHelper.GetActorData(dataID, level) as ArmsData;
}

/// <summary>A skill of a deck, and the number of uses that the player has.</summary>
public sealed class SkillEquipmentInfo(uint dataID, int count)
{
    public uint equipDataID { get; set; } = dataID;
    public EquipmentData? equipData { get; set; } = DataHelper.GetEquipmentData(dataID);
    public int count { get; set; } = count;
}
