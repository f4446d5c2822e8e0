using Orvo.Game.Net.Struct;
using Orvo.Runtime;
using static Orvo.Fixtures.SamplePlayer;

namespace Orvo.Game.Tests;

public sealed class ProgressTests : IDisposable
{
    readonly TestGame game = new();
    readonly MyPlayer my = LogIn(5, ans => ans.stages = [new() { vidx = 2, star = 1 }, new() { vidx = 4 }]);

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(700, 2, 49, 49, null)] // victories: 1, 10, 50 ...
    [InlineData(700, 2, 50, 50, 703)]
    [InlineData(700, 0, 9999, 9999, 701)]
    [InlineData(700, 5, 9999, 9999, null)]
    [InlineData(100, 1, 0, 8, 102)] // the player's level
    [InlineData(200, 2, 99, 5, null)] // that of the headquarters
    [InlineData(300, 0, 0, 3, 301)] // towers
    [InlineData(800, 0, 7, 1, null)] // the rocket's level
    [InlineData(4711, 0, 7, 7, null)]
    public void An_achievement_offers_the_step_after_those_claimed(int group, int claimed, long sent, long counted, int? step)
    {
        my.SetAchievementInfos([new() { idx = group, subIdx = claimed, value = sent }]);
        Assert.Equal(counted, my.FindAchievement(group).value);
        Assert.Equal(step, (int?)my.rewardSubDatas.SingleOrDefault()?.Id);
        Assert.Equal(my.rewardSubDatas.Count, my.achvCount);
    }

    [Fact]
    public void A_claim_keeps_the_counter_and_an_empty_answer_changes_nothing()
    {
        my.onAchievement_Update = count =>
            game.Told.Add($"{count}:{string.Join(',', my.rewardSubDatas.Select(step => step.Id))}");
        my.SetAchievementInfos([new() { idx = 700, value = 12 }, new() { idx = 100 }]);
        my.UpdateAchievements([new() { idx = 700, subIdx = 1 }], isGetReward: true);
        my.SetAchievementInfos([]);
        my.UpdateAchievements([new() { idx = 700, subIdx = 2 }], isGetReward: true);
        Assert.Equal("2:101,701 2:101,702 1:101", game.TakeTold());
    }

    [Theory]
    [InlineData(3, 5, true, true)] // the headquarters at level 2
    [InlineData(4, 1, false, false)] // the rocket at level 2
    [InlineData(2, 1, true, true)] // a stage that was won
    [InlineData(15, 0, false, true)] // one that is only open
    [InlineData(5, 0, false, true)] // a victory, which the server counts
    [InlineData(4711, 0, false, false)]
    public void Guide_quests_count_what_the_client_sees(uint id, long value, bool isComplete, bool isUpdated)
    {
        my.onChangeGuideQuest = () => game.Told.Add("quests");
        my.UpdateGuideQuestInfos([new() { id = id }]);
        my.UpdateGuideQuestInfos([]);
        Assert.Equal(
            (value, isComplete, isUpdated, "quests"),
            (my.guideQuestInfos![0].value, my.guideQuestComplete, my.isGuideQuestUpdated, game.TakeTold()));
    }

    [Fact]
    public void The_pass_opens_its_track_and_a_deck_until_the_next_season()
    {
        (my.onSSP_UIRefresh, my.onSSP_Update) = (() => game.Told.Add("refresh"), () => game.Told.Add("update"));
        my.onSSP_ChangeCheck = open => game.Told.Add($"open={open}");
        my.SetSeasonPass(new() { point = 140 });
        my.SetSeasonMissionRewards([1, 2]);
        my.SetReceptibleMissionRewardCnt();
        my.UpdateSeasonPass(new() { point = 9999 });
        Assert.Equal([3, 1, 0], my.sspReceptibleStepCnt);
        Assert.Equal(
            (4, 6, 1, false),
            (my.sspReceptibleTotalCnt, my.GetSeasonPassRewardCnt(), my.GetMyPointMissionPageNum(), my.GetDeckEnable(2)));

        my.UpdateSeasonPass(new() { pass = true, point = 140 });
        Assert.Equal((10, true), (my.sspReceptibleTotalCnt, my.GetDeckEnable(2)));
        my.ChangeSeasonMissionCheck(open: true);
        Assert.Equal(
            (0, false, "refresh update update open=True"), (my.sspReceptibleTotalCnt, my.GetDeckEnable(2), game.TakeTold()));
    }

    [Fact]
    public void The_list_of_members_knows_better_than_the_login()
    {
        my.onChangeGuildInfo += () => game.Told.Add(my.guildName!);
        my.UpdateGuildMission(new GuildMissionInfo { wmValue = 5 });
        my.SetGuildInfo(new GuildInfoForTown { g_name = "Gulls", memberGrade = 1, myWmRewardStep = 1 });
        Assert.Equal((1, 2), (my.guildInfo!.GetMyGrade(), my.guildInfo.weeklyMissionStep));
        my.UpdateGuildInfo(
            new Net.Struct.GuildInfo { g_name = "Terns", memberCnt = 9 },
            [null, new GuildMemeberInfo { uid = 5 }, new GuildMemeberInfo { uid = my.uid, memberGrade = 3, wmGMValue = -1 }]);
        Assert.Equal((3, 2, true), (my.guildInfo.GetMyGrade(), my.guildInfo.memberCount, my.guildInfo.isWeeklyMissionCompleted));
        my.UpdateBattleRecord([new() { att = "F", end = NetTimer.Now }]);
        my.RetireGuild();
        Assert.Equal((false, 0, "Gulls Terns null"), (my.joinedGuild, my.frdRecords.Count, game.TakeTold()));
    }

    [Theory]
    [InlineData(false, 3, 0, 77, true)]
    [InlineData(false, 0, 6, 3000, true)]
    [InlineData(false, 7, 0, 77, false)]
    [InlineData(true, 28, 0, 77, true)]
    public void A_gift_is_claimed_once_a_day(bool isMonthly, int granted, int last, int gold, bool comesTomorrow)
    {
        var line = new TestLine();
        MyAttendance calendar = isMonthly ? my.attendanceMonthly : my.attendanceNew;
        calendar.Check(answer => game.Told.Add($"{answer?.result}"));
        line.Answer(new Packet.Attendance.AnsAttendance(), RESULT_CODE.DUP_NICK);
        calendar.Check(answer => game.Told.Add($"{answer?.result}"));
        line.Answer(new Packet.Attendance.AnsAttendance { reward = granted, last = last, money = new(gold: 77) });
        calendar.Check(answer => game.Told.Add(answer is null ? "none" : "again"));
        Assert.Equal(("DUP_NICK SUCCESS none", 2, gold), (game.TakeTold(), line.Sent.Count, my.resources[ResHelper.GOLD]));
        Assert.Equal(granted + last, calendar.LoadRecorder().dayIndex);

        ((PretendedClock)game.Stage.Clock).Advance(TimeSpan.FromDays(1));
        game.Stage.RunFrame();
        Assert.Equal(comesTomorrow, calendar.NeedCheck());
    }
}
