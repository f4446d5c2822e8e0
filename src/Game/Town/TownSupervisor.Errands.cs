using static Orvo.Game.Packet.Packet_ItemInventory;

namespace Orvo.Game;

/// <summary>The town's small requests on behalf of its pages: items, post, battle records, rewards.</summary>
public sealed partial class TownSupervisor
{
    /// <summary>Whether a battle was fought since the battle records were fetched.</summary>
    public bool needBattleRecordsUpdate { get; set; }

    /// <summary>Uses items of the inventory. The callback gets the answer, even if it is a refusal.</summary>
    public void ReqUseItem(uint equipmentID, int cnt, Action<AnsUseItemInventory>? onUseItem) =>
        ReqUseItemInventory.Send(equipmentID, cnt, SystemUI.Waiting<AnsUseItemInventory>(ans =>
        {
            if (ans.result == RESULT_CODE.SUCCESS)
                PCK_AnsUseItem(ans, equipmentID, cnt);
            onUseItem?.Invoke(ans);
        }));

    void PCK_AnsUseItem(AnsUseItemInventory ans, uint equipmentID, int cnt)
    {
        if (ans.equipment.Any(item => item.idx == equipmentID))
            mPlayer.UseEquipment(equipmentID, cnt);
        else
            mPlayer.Inventory_UpdateItemList(ans.equipment);
        Director.userEvent.AddDailyMissionValue(DAILYMISSION_TYPE.ITEMUSE, cnt);
        Director.userEvent.UpdateUnpaidBuffs(ans.buffs);
        mPlayer.SetBarrierEndTime(ans.barrierEndTime);
    }

    /// <summary>Asks the server from time to time how much post is waiting.</summary>
    void UpdatePost()
    {
        if (NetTimer.Now - mPlayer.postboxLastUpdatedTime <= Constants.POST_RENEWAL_TIME)
            return;
        mPlayer.postboxLastUpdatedTime = NetTimer.Now;
        Packet.PostBox.ReqPostGetCount.Send(PCK_ReqPostCount);
    }

    void PCK_ReqPostCount(Packet.PostBox.AnsPostGetCount ans)
    {
        if (ans.result == RESULT_CODE.SUCCESS)
            mPlayer.Postbox_UpdateCount(ans.postCnt);
    }

    /// <summary>Fetches the battle records if they are stale. The callback always runs, with true if new ones came.</summary>
    public void RequestBattleRecords(Action<bool>? onBattleRecords)
    {
        if (!needBattleRecordsUpdate)
        {
            onBattleRecords?.Invoke(false);
            return;
        }
        needBattleRecordsUpdate = false;
        Packet.BattleRecord.ReqBattleRecord.Send(ans =>
        {
            bool hasCome = ans.result == RESULT_CODE.SUCCESS;
            if (hasCome)
            {
                mPlayer.UpdateBattleRecord(ans.bt_his);
                Director.replayCache.CleanUp(ans.bt_his);
            }
            needBattleRecordsUpdate |= !hasCome;
            onBattleRecords?.Invoke(hasCome);
        });
    }

    /// <summary>Books the reward of an achievement's step at once, and takes it back if the server refuses.</summary>
    public void ReqAchievementReward(AchievementSubData subData)
    {
        mPlayer.EarnResource(RESOURCE_TYPE.CASH, subData.rewardValue);
        mPlayer.UpdateAchievements([new() { idx = (int)subData.groupIdx, subIdx = (int)subData.subIdx }], true);
        Packet.AchievementReward.ReqAchievementReward.Send(subData.groupIdx, ans =>
        {
            if (ans.result == RESULT_CODE.SUCCESS)
                return;
            var record = mPlayer.FindAchievement((int)subData.groupIdx);
            mPlayer.UseCash(int.Min(subData.rewardValue, mPlayer.GetCash()));
            mPlayer.UpdateAchievements([record with { subIdx = int.Min(record.subIdx, (int)subData.subIdx - 1) }], true);
            Director.ui.AlarmRefusal(ans.result);
        });
    }
}
