namespace Orvo.Game;

/// <summary>Keeps the player's timed events, buffs and daily missions.</summary>
public sealed partial class UserEventSupervisor
{
    /// <summary>Removes the buffs and missions of the previous login. The events stay until the town asks for them.</summary>
    public void Initialize(MyPlayer my)
    {
        ResetBuffs();
        dailyMissionInfos.Clear();
        (mDMInfos, dailyMissionResetTime, isDailyMissionInitialized) = ([], 0, false);
    }

    /// <summary>Fetches the missions again when a new day has begun. Runs in each step of the town.</summary>
    public void Update()
    {
        if (dailyMissionResetTime == 0 || dailyMissionResetTime >= NetTimer.Now)
            return;
        InitDailyMissionList(NetTimer.Now);
        CheckDailyMission();
        ReqDailyMissionInfo(null); // only the server counts the new day's visit
        if (IsEventPeriod() || CurEventInfos.Count > 0)
            ReqStatus(null); // events open, end and close at midnight too
    }
}
