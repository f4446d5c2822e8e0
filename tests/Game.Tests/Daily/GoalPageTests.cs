using Orvo.Game.Net.Struct;
using Orvo.Runtime;
using static Orvo.Game.DAILYMISSION_TYPE;
using static Orvo.Game.RESULT_CODE;
using AnsAttendance = Orvo.Game.Packet.Attendance.AnsAttendance;
using Missions = Orvo.Game.Packet.DailyMission;

namespace Orvo.Game.Tests;

/// <summary>The calendars, the achievements and the daily missions.</summary>
public sealed class GoalPageTests : IDisposable
{
    readonly TestTown town = new();

    static MyPlayer My => Director.my!;
    static UserEventSupervisor Events => Director.userEvent;
    static UI2D_AttendanceMonthly Month => Director.ui.GetUI<UI2D_AttendanceMonthly>("ui_attendance_monthly")!;

    public void Dispose() => town.Dispose();

    static int Stamps(UIBase calendar) => calendar.Object.GetAllInChildren<UI2D_Attendance_Item>()
        .Count(cell => cell.GetUIComponent<Animator>("_animator")!.State().Name == "done");

    /// <summary>The oldest mission of a type, whichever are added.</summary>
    static UserEventSupervisor.DailyMissionInfo Mission(DAILYMISSION_TYPE type) =>
        Events.dailyMissionInfos.Where(mission => mission.data.dailyMissionType == type).MinBy(mission => mission.data.id)!;

    void AnswerMissions(params (DAILYMISSION_TYPE Type, int Value)[] counts) => town.Line.AnswerLast<Missions.ReqInfo>(
        new Missions.AnsInfo
        {
            dmInfos =
            [
                .. Events.dailyMissionInfos.Select(mission => new DailyMissionInfo
                {
                    missionType = mission.dataID, latestResetTime = NetTimer.NowDateSec(),
                    value = counts.FirstOrDefault(count => count.Type == mission.data.dailyMissionType).Value,
                }),
            ],
        });

    [Fact]
    public void A_calendar_closes_only_after_its_gift_each_time_and_then_shows_today_as_taken()
    {
        foreach (int day in (int[])[5, 6])
        {
            int closed = 0;
            My.attendanceMonthly.Send(answer => Month.Show(answer, () => closed++));
            town.Line.Answer(new AnsAttendance { last = day - 1, reward = day });
            town.Run(0.5f);
            Month.Press("_btnClose");
            Assert.Equal((true, day - 1), (Month.isShow, Stamps(Month)));
            town.Run(1);
            Assert.True(Director.ui.IsShow("ui_receivePopup"));
            town.Run(3);
            Month.OnClickBackButton();
            Assert.Equal((false, 1), (Month.isShow, closed));
        }
        Month.Show();
        town.Run(2);
        Assert.Equal((6, false, true), (Stamps(Month), Director.ui.IsShow("ui_receivePopup"), Month.CloseAttendance()));
    }

    [Theory]
    [InlineData(7)]
    [InlineData(29)]
    public void An_empty_chest_or_a_day_beyond_the_calendar_does_not_lock_it(int day)
    {
        Month.Show(new AnsAttendance { reward = day }, null);
        town.Run(2);
        Assert.True(Month.CloseAttendance());
    }

    [Theory]
    [InlineData(SUCCESS, 1)]
    [InlineData(FAIL_TO_ACHIEVE, 0)]
    public void An_achievement_pays_at_once_and_is_taken_back_if_the_server_refuses(RESULT_CODE result, int steps)
    {
        var group = DataHelper.GetAchievements()[1];
        int id = (int)group.data.groupIdx, gems = My.GetCash();
        My.UpdateAchievements([new() { idx = id }], false);
        Director.ui.Show("ui_achievment");
        var row = Director.ui.GetUI("ui_achievment")!.Object.GetAllInChildren<UI2D_Achievement_Item>().ElementAt(1);
        string before = row.Reads();
        row.Press("_btnGet");
        Assert.Equal((gems + 5, 1), (My.GetCash(), My.FindAchievement(id).subIdx));
        town.Line.Answer(new Packet.AchievementReward.AnsAchievementReward(), result);
        Assert.Equal((gems + 5 * steps, steps, steps == 0), (My.GetCash(), My.FindAchievement(id).subIdx, row.Reads() == before));
    }

    [Fact]
    public void A_claimed_achievement_is_not_offered_again_when_an_earlier_harvest_is_answered()
    {
        var step = DataHelper.GetAchievements()[1].subs[0];
        var record = new UserAchievementInfo { idx = (int)step.groupIdx, value = 1 };
        My.UpdateAchievements([record], false);
        Packet.Harvest.ReqBuilding.Send(NetTimer.Now, 1, 10, 10, null);
        Director.town.ReqAchievementReward(step);
        town.Line.AnswerLast<Packet.Harvest.ReqBuilding>(new Packet.Harvest.AnsBuilding { a_list = [record with { value = 2 }] });
        Assert.Equal(1, My.FindAchievement(record.idx).subIdx);
    }

    [Fact]
    public void The_achievements_scroll_to_the_nearest_reward_and_of_two_to_the_lower()
    {
        My.achievementInfos.Clear();
        var groups = DataHelper.GetAchievements();
        foreach (int index in (int[])[4, 10])
            My.UpdateAchievements([new() { idx = (int)groups[index].data.groupIdx, value = 1 << 30 }], false);
        Assert.Equal([4, 4, 10, 10], new[] { 0, 6, 7, 15 }.Select(UI2D_Achievement.NearestIndex));

        Director.ui.Show("ui_achievment");
        var list = Director.ui.GetUI("ui_achievment")!.GetUIComponent<ScrollView>("_Scroll")!;
        town.Run(1);
        Assert.False(list.Enabled);
        town.Run(1.2f);
        Assert.Equal((true, 4f + 4 * 92), (list.Enabled, list.Content!.AnchoredPosition.Y));
    }

    [Fact]
    public void What_was_done_before_the_missions_were_answered_is_asked_for_again()
    {
        Events.ReqDailyMissionInfo(null);
        Events.AddDailyMissionValue(ITEMUSE, 1);
        town.TakeSent();
        AnswerMissions((GAMEENTER, 1));
        Assert.IsType<Missions.ReqInfo>(Assert.Single(town.TakeSent()));
        AnswerMissions((GAMEENTER, 1), (ITEMUSE, 1));
        Assert.Equal((1, 0), (Mission(ITEMUSE).value, town.TakeSent().Count));
    }

    [Fact]
    public void Missions_count_up_to_their_goal_and_are_new_until_their_page_was_closed()
    {
        Events.ReqDailyMissionInfo(null);
        AnswerMissions((GAMEENTER, 1));
        Events.AddDailyMissionValue(ITEMUSE, int.MaxValue);
        Events.AddDailyMissionValue(CHESTOPEN, int.MaxValue);
        int complete = Events.dailyMissionInfos.Count(each => each.data.dailyMissionType is GAMEENTER or ITEMUSE or CHESTOPEN);
        Assert.Equal((2, complete), (Mission(ITEMUSE).value, Mission(DISPLAYMISSIONCLEAR).value));
        Assert.True(Events.hasNewDailyMission && Events.hasRewardableDailyMission);
        Director.ui.Show("ui_dailyMission");
        Director.ui.Hide("ui_dailyMission");
        Events.CheckDailyMission();
        Assert.False(Events.hasNewDailyMission);

        town.Skip(NetTimer.NextDateSec() - NetTimer.Now + 1);
        Assert.Equal((0, true, false), (Mission(ITEMUSE).value, Events.hasNewDailyMission, Events.hasRewardableDailyMission));
        town.Run(1);
        Assert.Equal(2, town.TakeSent().OfType<Missions.ReqInfo>().Count());
        AnswerMissions((GAMEENTER, 1));
        Assert.True(Mission(GAMEENTER).isRewardable);
    }

    [Theory]
    [InlineData(REWARD_ITEM_TYPE.CASH, null)]
    [InlineData(REWARD_ITEM_TYPE.GOLD, "2,000")]
    public void A_claim_asks_first_only_if_a_store_would_overflow(REWARD_ITEM_TYPE reward, string? lost)
    {
        My.SetResource(RESOURCE_TYPE.GOLD, My.GetMaxResource(RESOURCE_TYPE.GOLD) - 500);
        Events.dailyMissionInfos.Clear();
        Events.dailyMissionInfos.Add(new(new DailyMissionData { rewardType = reward, rewardValue = 2500 }));
        Director.ui.Show("ui_dailyMission");
        town.Press("ui_dailyMission", "Take");
        if (lost is not null)
        {
            Assert.Contains(lost, Director.ui.GetUI("ui_gamePopup")!.Reads());
            Assert.Equal("", town.TakePaths());
            Director.ui.GetUI("ui_gamePopup")!.Press("bt_ok");
        }
        Assert.Equal("dailymission/take", town.TakePaths());
    }

    [Theory]
    [InlineData(LACK_DAILY_MISSION_VALUE, "not finished today")]
    [InlineData(ALREADY_TAKE_DAILY_MISSION_REWARD, "taken this reward already")]
    public void After_a_refused_claim_the_list_is_fetched_again(RESULT_CODE result, string word)
    {
        Events.AddDailyMissionValue(ITEMUSE, 2);
        Director.ui.Show("ui_dailyMission");
        town.Press("ui_dailyMission", "Take");
        town.Line.Answer(new Missions.AnsReward(), result);
        Assert.Equal("dailymission/take dailymission/get_infos", town.TakePaths());
        AnswerMissions();
        Assert.Contains(word, Director.ui.GetUI("ui_alarm")!.Reads());
        Assert.DoesNotContain("Take", Director.ui.GetUI("ui_dailyMission")!.Reads());
    }
}
