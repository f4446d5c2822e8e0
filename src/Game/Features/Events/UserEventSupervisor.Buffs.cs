namespace Orvo.Game;

/// <summary>The player's timed buffs, and the rewards that come with them.</summary>
public sealed partial class UserEventSupervisor
{
    public event Action? onChangeBuffs;

    public List<PlayerBuffInfo> buffInfos { get; } = [];

    /// <summary>The rewards that come with the buffs and that the player has not received yet.</summary>
    public List<RewardInfo> buffRewards { get; } = [];

    public bool buffRewardable => buffRewards.Count > 0;

    /// <summary>The time at which the first buff ends, or the next day's part of a daily pack is due; 0 after a login.</summary>
    public long nexBufftUpdateTime { get; set; }

    public bool needUpdateBuff => nexBufftUpdateTime < NetTimer.Now;

    /// <summary>Finds the first active buff from an item of a kind. Returns false if there is none.</summary>
    public bool GetExistEquipmentBuff(EQUIPMENT_TYPE type, out PlayerBuffInfo? activeBuff) =>
        (activeBuff = buffInfos.Find(buff => buff.isPeriod && buff.referEquipmentData?.equipmentType == type)) is not null;

    public bool GetExistRewardBoostBuff() => GetExistRewardBoostBuff(out _);

    /// <summary>Finds the first active booster of loot. Returns false if there is none.</summary>
    public bool GetExistRewardBoostBuff(out PlayerBuffInfo? boostBuff) => (boostBuff =
        buffInfos.Find(static buff => buff is { isPeriod: true, buffType: BUFF_CATEGORY.REWARD_BOOSTER_RESOURCES })) is not null;

    /// <summary>Fetches the buffs. The callback gets the answer, even if it is a refusal.</summary>
    public void ReqPlayerBuffs(Action<Packet.Account.AnsBuffInfo>? onAns) =>
        Packet.Account.ReqBuffInfo.Send(SystemUI.Waiting<Packet.Account.AnsBuffInfo>(ans =>
        {
            if (ans.result == RESULT_CODE.SUCCESS)
            {
                Director.my!.UpdateAchievements(ans.achievements, false);
                Director.my.UpdateGuideQuestInfos(ans.guideQuestInfos);
                UpdateBuffs(ans.buffs);
            }
            onAns?.Invoke(ans);
        }));

    public void UpdateBuffs(BuffInfo[]? buffs)
    {
        buffInfos.Clear();
        buffInfos.AddRange((buffs ?? []).Where(static buff => !buff.isInvalid).Select(static buff => new PlayerBuffInfo
        {
            dataID = buff.idx,
            startTime = buff.startDate,
            endTime = buff.endDate,
            rewardRes = ResHelper.Money2Res(buff.rewardMoney),
            rewardItem = new(buff.rewardItem.idx, buff.rewardItem.cnt),
        }));
        nexBufftUpdateTime = buffInfos.Count == 0 ? long.MaxValue : buffInfos.Min(static buff =>
            buff.referProductData is null ? buff.endTime : long.Min(buff.endTime, NetTimer.NextDateSec()));
        CheckBuffRewards();
        onChangeBuffs?.Invoke();
    }

    /// <summary>
    /// Updates the buffs from an answer that pays no rewards. If a part of a daily pack was due before, it must still be asked
    /// for.
    /// </summary>
    public void UpdateUnpaidBuffs(BuffInfo[]? buffs)
    {
        long due = nexBufftUpdateTime;
        UpdateBuffs(buffs);
        if (due < NetTimer.Now)
            nexBufftUpdateTime = due;
    }

    public void CheckBuffRewards()
    {
        buffRewards.Clear();
        foreach (var buff in buffInfos)
        {
            foreach (int type in ResHelper.GetValidResourceTypeIndexes(buff.rewardRes ?? []))
                buffRewards.Add(new RewardInfo(RewardType.Resource, (uint)type, buff.rewardRes![type]));
            if (buff.validRewardItems)
                buffRewards.Add(new RewardInfo(RewardType.Equipment, buff.rewardItem.Key, buff.rewardItem.Value));
        }
    }

    public void ConsumeBuffRewards()
    {
        buffInfos.ForEach(static buff => buff.ConsumeRewards());
        buffRewards.Clear();
    }

    /// <summary>Removes the buffs of the last login, so that the town asks for them again.</summary>
    void ResetBuffs()
    {
        buffInfos.Clear();
        nexBufftUpdateTime = 0;
    }
}
