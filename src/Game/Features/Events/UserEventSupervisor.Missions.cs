using static Orvo.Game.Packet.DailyMission;
using static Orvo.Game.PlayerPrefsManager;

namespace Orvo.Game;

/// <summary>The daily missions. The server keeps their progress; between its answers the client counts too.</summary>
public sealed partial class UserEventSupervisor
{
    public delegate void DailyMissionHandler();

    public sealed class DailyMissionInfo(DailyMissionData row)
    {
        public int value;

        /// <summary>1 once the reward was claimed.</summary>
        public int rewardState;

        /// <summary>A second of the day to which the progress belongs; 0 until the server has sent it.</summary>
        public long lastestResetTime;

        public DailyMissionData data => row;
        public uint dataID => row.id;
        public bool isComplete => value >= row.dailyMissionValue;
        public bool isRewardable => isComplete && rewardState == 0;
        public bool isRewarded => rewardState == 1;
    }

    /// <summary>The records of the server's last answer.</summary>
    Net.Struct.DailyMissionInfo[] mDMInfos = [];

    /// <summary>The number of times that the client has added progress.</summary>
    int mCounted;

    public event DailyMissionHandler? onChangeDailyMission;

    /// <summary>The missions that the level of the headquarters allows, in the table's order.</summary>
    public List<DailyMissionInfo> dailyMissionInfos { get; } = [];

    /// <summary>The time at which the missions are reset; 0 until the first answer after a login.</summary>
    public long dailyMissionResetTime { get; private set; }

    public bool hasNewDailyMission { get; private set; }
    public bool hasRewardableDailyMission { get; private set; }
    public bool isDailyMissionInitialized { get; private set; }

    static DailyMissionRecorder SeenMissions => Director.playerPrefs.GetRecorder<DailyMissionRecorder>(dailyMission);

    /// <summary>
    /// Fetches the missions. The callback gets the answer, even if it is a refusal. If the client has added progress meanwhile,
    /// the answer lacks it, so the request is repeated.
    /// </summary>
    public void ReqDailyMissionInfo(Action<AnsInfo>? onAns)
    {
        int counted = mCounted;
        ReqInfo.Send(ans =>
        {
            PCK_DailyMissionInfo(ans);
            onAns?.Invoke(ans);
            if (ans.result == RESULT_CODE.SUCCESS && counted != mCounted)
                ReqDailyMissionInfo(null);
        });
    }

    public void PCK_DailyMissionInfo(AnsInfo ans)
    {
        dailyMissionInfos.Clear();
        if (ans.result == RESULT_CODE.SUCCESS)
        {
            InitDailyMissionList(0);
            TakeRecords(ans.dmInfos);
            isDailyMissionInitialized = true;
        }
        CheckDailyMission();
    }

    /// <summary>Claims a mission's reward. The callback gets the answer, even if it is a refusal.</summary>
    public void ReqDailyMissionReward(uint dmID, Action<AnsReward>? onAns) =>
        ReqReward.Send(dmID, SystemUI.Waiting<AnsReward>(ans =>
        {
            PCK_DailyMissionReward(ans);
            onAns?.Invoke(ans);
        }));

    public void PCK_DailyMissionReward(AnsReward ans)
    {
        if (ans.result == RESULT_CODE.SUCCESS)
        {
            Director.my!.SetResources(ans.money);
            if (ans.materia.isValid)
                Director.my.EarnMateria(ans.materia);
            if (ans.equipment.isValid)
                Director.my.EarnEquipment(ans.equipment);
            TakeRecords(ans.dmInfos);
        }
        else if (ans.result is RESULT_CODE.ALREADY_TAKE_DAILY_MISSION_REWARD or RESULT_CODE.LACK_DAILY_MISSION_VALUE)
        {
            ReqDailyMissionInfo(null); // the list offered what the server does not, so it is out of date
        }
        CheckDailyMission();
    }

    /// <summary>Adds progress to a mission locally, as the server does when it books the action.</summary>
    public void AddDailyMissionValue(DAILYMISSION_TYPE type, int value)
    {
        mCounted += value > 0 ? 1 : 0;
        foreach (var mission in dailyMissionInfos)
        {
            if (mission.data.dailyMissionType == type)
                mission.value = (int)long.Min((long)mission.value + value, mission.data.dailyMissionValue);
        }
        CheckDailyMission();
    }

    /// <summary>Lists the missions for a new level of the headquarters, and fetches the progress of the added ones.</summary>
    public void RefreshDailyMissions()
    {
        InitDailyMissionList(0);
        TakeRecords(mDMInfos);
        CheckDailyMission();
        if (isDailyMissionInitialized)
            ReqDailyMissionInfo(null);
    }

    public void InitDailyMissionList(long resetTime)
    {
        dailyMissionInfos.Clear();
        foreach (var row in GoalRules.DailyMissions(Director.my!.hqLevel))
            dailyMissionInfos.Add(new DailyMissionInfo(row) { lastestResetTime = resetTime });
    }

    public void UpdateDailyMissionValue(Net.Struct.DailyMissionInfo info)
    {
        if (dailyMissionInfos.Find(mission => mission.dataID == info.missionType) is { } known)
            (known.value, known.rewardState, known.lastestResetTime) = (info.value, info.rewardState, info.latestResetTime);
    }

    /// <summary>Updates the badges, the missions that count other missions, and the time of the next reset.</summary>
    public void CheckDailyMission()
    {
        var missions = dailyMissionInfos;
        int finished = missions.Count(static mission => !GoalRules.CountsMissions(mission.data) && mission.isComplete);
        foreach (var mission in missions.Where(static mission => GoalRules.CountsMissions(mission.data)))
            mission.value = finished;
        hasRewardableDailyMission = missions.Exists(static mission => mission.isRewardable);
        hasNewDailyMission = SeenMissions.items is not { Length: > 0 } seen || seen.Length != missions.Count
            || missions.Exists(each => seen.Any(item => item.id == each.dataID && item.resetTime < each.lastestResetTime));
        long earliest = missions.Select(static mission => mission.lastestResetTime).Where(static time => time != 0)
            .DefaultIfEmpty(NetTimer.Now).Min();
        dailyMissionResetTime = NetTimer.ToSec(NetTimer.ToDate(earliest).Date.AddDays(1));
        onChangeDailyMission?.Invoke();
    }

    /// <summary>Remembers on the device that the player has seen today's missions.</summary>
    public void CheckedNewDailyMission()
    {
        SeenMissions.items =
            [.. dailyMissionInfos.Select(static each => new DailyMissionRecorder.Item(each.dataID, each.lastestResetTime))];
        hasNewDailyMission = false;
        onChangeDailyMission?.Invoke();
    }

    void TakeRecords(Net.Struct.DailyMissionInfo[] records)
    {
        mDMInfos = records;
        Array.ForEach(records, UpdateDailyMissionValue);
    }
}
