using Orvo.Game;
using static Orvo.Game.Packet.DailyMission;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.LocalWorld;

/// <summary>The missions of the day. A reward that is not taken by midnight is gone.</summary>
sealed class MissionDesk : Desk
{
    /// <summary>
    /// Lists the missions. The town asks for them when it has told the player of the last raid, whose damage is dropped here.
    /// </summary>
    public AnsInfo List(ReqInfo ask)
    {
        Me.Damage = null;
        return new() { dmInfos = Me.MissionRecords() };
    }

    public AnsReward Take(ReqReward ask)
    {
        var record = Array.Find(Me.MissionRecords(), record => record.missionType == ask.DMType);
        var mission = DataHelper.GetDailyMissionData(record.missionType);
        Refusal.Unless(mission is not null && record.value >= mission.dailyMissionValue, LACK_DAILY_MISSION_VALUE);
        Me.Missions = Me.MissionsToday();
        Refusal.Unless(Me.Missions.Taken.Add(mission.id), ALREADY_TAKE_DAILY_MISSION_REWARD);
        var goods = new Goods();
        if (GoalRules.RewardOf(mission) is { } reward)
            goods.Add(reward);
        goods.FitInto(Me);
        Me.Receive(goods);
        return new()
        {
            dmInfos = Me.MissionRecords(), bill = goods.Resources.ToMoney(), money = Money,
            materia = goods.Materials.ToMaterials().FirstOrDefault(), equipment = goods.Items.ToItems().FirstOrDefault(),
        };
    }
}
