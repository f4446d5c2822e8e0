/*
 * Pays rewards after checking that they are due, and keeps on the account what was paid.
 * Achievements and quests compare progress with a required value, while logins and advertisements
 * use a Tally, a count with its last time, to limit payments by day. Attend and Watched read the
 * stock before and after paying and report the difference. Chests are opened through OpenAsGift,
 * which also books their contents.
 */
using Orvo.Game;
using static Orvo.Game.Packet.AchievementReward;
using static Orvo.Game.Packet.Attendance;
using static Orvo.Game.Packet.GuideGuestReward;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.LocalWorld;

/// <summary>Rewards for achievements and quests, for daily logins, and for watching an advertisement.</summary>
sealed class RewardDesk : Desk
{
    public AnsAchievementReward Take(ReqAchievementReward ask)
    {
        var group = DataHelper.GetAchievements().Find(group => group.data.groupIdx == ask.IDX)
            ?? throw new Refusal(CANNOT_FOUND_ACHIEVEMENT);
        // The next step follows from the last one paid, 0 if there is none. One request pays one
        // step, so progress that covers three steps takes three requests.
        var step = group.GetNextSub(Me.Achieved.GetValueOrDefault(ask.IDX)) ?? throw new Refusal(ALREADY_MAX_ACHIEVEMENT);
        Refusal.Unless(
            Me.Progress(group.data.achievmentType, group.data.achievmentObject) >= step.achievmentObjectValue, FAIL_TO_ACHIEVE);
        Me.Achieved[ask.IDX] = (int)step.subIdx;
        Me.ReceiveGems(step.rewardValue);
        return new() { idx = (int)ask.IDX, subIdx = (int)step.subIdx, rewardValue = step.rewardValue, money = Money };
    }

    public AnsGuideQuestReward Take(ReqGuideQuestReward ask)
    {
        var quest = Me.Quest();
        // Only the current quest can be claimed, and the id must match it. The check also makes
        // sure that Quests() has the entry read below.
        Refusal.Unless(quest is not null && quest.id == ask.ID, CANNOT_FOUND_GUIDE_QUEST);
        Refusal.Unless(Quests()[0].value >= quest.achievmentObjectValue, FAIL_TO_ACHIEVE_GUIDE_QUEST);
        // This has to precede the answer, whose quest list and count are to include the finished
        // quest.
        Me.QuestsDone.Add(quest.id);
        Me.ReceiveGems(quest.rewardValue);
        return new()
        {
            id = (int)quest.id, rewardValue = quest.rewardValue, money = Money, guideQuestInfos = Quests(),
            quest_end_cnt = Me.QuestsDone.Count,
        };
    }

    /// <summary>
    /// Pays one day of a login calendar for each day on which the player comes. The first week's calendar ends; the monthly one
    /// starts over.
    /// </summary>
    public AnsAttendance Attend(ReqAttendance ask)
    {
        var (week, month) = (LoginBonusDataCollection.inst.FirstRows(), AttendanceLoginDataCollection.inst.FirstRows());
        bool isMonth = ask.BONUS_TYPE == OrvoC.ATTENDANCE_TYPE.MONTLY;
        // This is a reference to the account's own field, so assigning to it further down saves
        // the new tally.
        ref var taken = ref isMonth ? ref Me.Month : ref Me.FirstWeek;
        var answer = new AnsAttendance { bonusType = (int)ask.BONUS_TYPE, last = taken.Count };
        int[] before = Me.Stock;
        // A second visit on the same day, or one after the first week's last row, skips the
        // payment and only reports the count so far.
        if (!taken.IsOfDay(Now) && (isMonth || taken.Count < week.Count))
        {
            // With 28 rows and a count of 28, the monthly index is 0 and the tally starts again at
            // 1, so its count stays between 1 and 28.
            int day = isMonth ? taken.Count % month.Count : taken.Count;
            taken = new Tally(day + 1, Now);
            answer.last = answer.reward = day + 1;
            answer.rbox = isMonth ? Give(month[day]) : Give(week[day]);
        }
        answer.resource = answer.bill = ResHelper.SubtractSafe(Me.Stock, before).ToMoney();
        answer.money = Money;
        return answer;
    }

    public Packet.Advertising.AnsRewards Watched(Packet.Advertising.ReqRewards ask)
    {
        var seen = Me.Ads.GetValueOrDefault(ask.AD_TYPE) ?? new Tally();
        // The count is for today only, so the daily limits below open again on a new day.
        int today = seen.CountOfDay(Now);
        int[] before = Me.Stock;
        Wire.Randombox box = default;
        switch (ask.AD_TYPE)
        {
            // The wait is shortened by Drift to allow for differing clocks: with a last chest at
            // 1000 and a wait of 600, it opens from 1597 on.
            case AD_TYPE.FREECHEST
                when today < Constants.ADS_FREECHEST_COUNT && Now + Drift >= seen.Last + (long)Constants.ADS_FREECHEST_COOLTIME:
                box = OpenAsGift(Me.LevelRow().freeRandomboxId);
                Me.CountMission(DAILYMISSION_TYPE.CHESTOPEN);
                break;
            case AD_TYPE.ACQ_GAS when today < Constants.ADS_ACQ_GAS_COUNT:
                Me.Receive(ResHelper.GetResArray(RESOURCE_TYPE.FUEL, Constants.ADS_ACQ_GAS_VALUE));
                break;
            // The amount was left by a raid that won no stars. Setting it to 0 after payment keeps
            // it from being paid twice.
            case AD_TYPE.PVP_REFUND when today < Constants.ADS_PVP_REFUNDS_COUNT && Me.Refund > 0:
                Me.Receive(ResHelper.GetResArray(RESOURCE_TYPE.FUEL, Me.Refund));
                Me.Refund = 0;
                break;
            // A known kind whose limit, wait or refund condition fails falls through to here too,
            // so no tally is written for it.
            default:
                throw new Refusal();
        }
        Me.Ads[ask.AD_TYPE] = new Tally(today + 1, Now);
        return new()
        {
            bill = ResHelper.SubtractSafe(Me.Stock, before).ToMoney(), money = Money, rbox = box, ads = Me.AdRecord(Now),
        };
    }

    Wire.Randombox Give(LoginBonusData day)
    {
        // A box takes precedence over gems; a day without one gives gems and an empty record.
        if (day.rewardBoxId != 0)
            return OpenAsGift(day.rewardBoxId);
        Me.ReceiveGems(day.rewardGemCount);
        return default;
    }

    Wire.Randombox Give(AttendanceLoginData day)
    {
        var goods = new Goods();
        // This returns early because OpenAsGift has already received the goods; reaching Receive
        // below would need them in the local variable.
        if (day.RewardType == ATT_ITEM_TYPE.ATT_RANDOMBOX)
            return OpenAsGift((uint)day.RewardId);
        // Kinds other than chest, material and equipment are resources, numbered by their distance
        // from ATT_GOLD, which itself gives 0. Both enums must therefore keep the same order.
        if (day.RewardType == ATT_ITEM_TYPE.ATT_MATERIAL)
            goods.Materials.Put((uint)day.RewardId, day.RewardCount);
        else if (day.RewardType == ATT_ITEM_TYPE.ATT_EQUIPMENT)
            goods.Items.Put((uint)day.RewardId, day.RewardCount);
        else
            goods.Add((RESOURCE_TYPE)(day.RewardType - ATT_ITEM_TYPE.ATT_GOLD), day.RewardCount);
        Me.Receive(goods);
        // The box id 0 says that no chest was opened; the record only carries the goods.
        return goods.ToBox(0);
    }
}
