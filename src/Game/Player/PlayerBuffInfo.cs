namespace Orvo.Game;

/// <summary>A timed buff of the player, with the reward that it still contains.</summary>
public sealed class PlayerBuffInfo
{
    public uint dataID { get; set; }
    public long startTime { get; set; }
    public long endTime { get; set; }
    public int[]? rewardRes { get; set; }

    /// <summary>An item's id, and the number of items.</summary>
    public KeyValuePair<uint, int> rewardItem { get; set; }

    public BuffData? buffData => field ??= DataHelper.GetBuffData(dataID);
    public BUFF_CATEGORY buffType => buffData?.buffType ?? BUFF_CATEGORY.NONE;

    /// <summary>The table and the row of the product or item that has brought the buff.</summary>
    public REFER_TABLE referType => buffData?.referTable ?? REFER_TABLE.NONE;

    public uint referID => buffData?.referId ?? 0;
    public ProductData? referProductData => referType == REFER_TABLE.PRODUCT_DATA ? DataHelper.GetProductData(referID) : null;

    public EquipmentData? referEquipmentData =>
        referType == REFER_TABLE.EQUIPMENT_DATA ? DataHelper.GetEquipmentData(referID) : null;

    public bool validRewardRes => ResHelper.GetValidResourceCount(rewardRes) > 0;
    public bool validRewardItems => rewardItem is { Key: not 0, Value: > 0 };
    public bool buffRewardable => validRewardRes || validRewardItems;
    public bool isPeriod => NetTimer.Now >= startTime && NetTimer.Now < endTime;

    /// <summary>Gives the player the buff's rewards.</summary>
    public void ConsumeRewards()
    {
        if (validRewardRes)
            Director.my!.EarnResources(rewardRes!);
        rewardRes = null;
        if (validRewardItems)
            Director.my!.EarnEquipment(rewardItem.Key, rewardItem.Value);
        rewardItem = default;
    }
}
