namespace Orvo.Game;

/// <summary>The player's own guild, with the player's grade and progress in its missions.</summary>
public sealed class MyGuildInfo : GuildInfo
{
    readonly long mMyUID;

    /// <summary>The player's grade from the login. Once the list of members is loaded, its data replaces it.</summary>
    public int myMemberGrade;

    public long dailyMissionRewardDate;
    public int dailyMissionAcceptCount;

    /// <summary>The number of chests that the player has opened in the week of the reward date.</summary>
    public int weeklyMissionRewardStep;

    public long weeklyMissionRewardDate;
    public int weeklyMissionGoal;

    public MyGuildInfo(long myUID, GuildInfoForTown info)
    {
        mMyUID = myUID;
        Set(info);
    }

    public MyGuildInfo(long myUID, Net.Struct.GuildInfo info, GuildMemeberInfo?[]? memberInfos)
    {
        mMyUID = myUID;
        Set(info, memberInfos);
    }

    public bool isDailyMissionUnaccept => dailyMissionAcceptCount == 1;
    public bool isWeeklyMissionCompleted => weeklyMissionGoal == -1;

    /// <summary>The step of the weekly mission that comes next.</summary>
    public int weeklyMissionStep => weeklyMissionRewardStep + 1;

    public void Set(GuildInfoForTown info)
    {
        (guildUID, name, lv, emblemID, myMemberGrade) = (info.guildIdx, info.g_name, info.lv, info.emblemIdx, info.memberGrade);
        SetDay(info.dmValue, info.dmValueLatest, info.dmResetDate, info.myDmRewardDate, info.dmAC);
        SetWeek(info.wmValue, info.wmValueLatest, info.wmResetDate, info.myWmRewardStep, info.myWmRewardDate, info.wmGMValue);
    }

    public void SetGuildMissionInfo(GuildMissionInfo info)
    {
        SetDay(info.dmValue, info.dmValueLatest, info.dmResetDate, info.myDmRewardDate, info.dmAC);
        SetWeek(info.wmValue, info.wmValueLatest, info.wmResetDate, info.myWmRewardStep, info.myWmRewardDate, info.wmGMValue);
    }

    void SetDay(int points, int before, long reset, long rewarded, int accepted)
    {
        (dailyMissionPoint, dailyMissionPointLatest, dailyMissionResetDate) = (points, before, reset);
        (dailyMissionRewardDate, dailyMissionAcceptCount) = (rewarded, accepted);
    }

    void SetWeek(int points, int before, long reset, int step, long rewarded, int goal)
    {
        (weeklyMissionPoint, weeklyMissionPointLatest, weeklyMissionResetDate) = (points, before, reset);
        (weeklyMissionRewardStep, weeklyMissionRewardDate, weeklyMissionGoal) = (step, rewarded, goal);
    }

    /// <summary>Updates the player's progress in the missions from the list of members.</summary>
    internal void TakeOwnProgress()
    {
        if (GetMyInfo() is not { } me)
            return;
        (dailyMissionRewardDate, dailyMissionAcceptCount) = (me.dailyMissionRewardDate, me.dailyMissionAcceptCount);
        (weeklyMissionRewardDate, weeklyMissionRewardStep) = (me.weeklyMissionRewardDate, me.weeklyMissionRewardStep);
        weeklyMissionGoal = me.weeklyMissionGoal;
    }

    public void SetDailyReward(long date)
    {
        dailyMissionRewardDate = date;
        GetMyInfo()?.dailyMissionRewardDate = date;
    }

    public void SetWeeklyReward(long date, int step)
    {
        (weeklyMissionRewardDate, weeklyMissionRewardStep) = (date, step);
        if (GetMyInfo() is { } me)
            (me.weeklyMissionRewardDate, me.weeklyMissionRewardStep) = (date, step);
    }

    public GuildMemberInfo? GetMyInfo() => GetMember(mMyUID);

    public int GetMyGrade() => GetMyInfo()?.grade ?? myMemberGrade;

    /// <summary>The player's rights in the guild; null until the members are known.</summary>
    public MemberPowerData? GetMyPowerData() => GetMyInfo()?.powerData;
}
