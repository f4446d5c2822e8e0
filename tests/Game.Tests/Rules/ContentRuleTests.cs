using Orvo.Runtime;
using static Orvo.Game.MemberActions;

namespace Orvo.Game.Tests;

/// <summary>The edges of the rules of products, chests, events, the season pass, guilds and the chart.</summary>
public sealed class ContentRuleTests : IDisposable
{
    readonly GameContext context = new();

    public void Dispose() => context.Dispose();

    [Theory]
    [InlineData("20240101000000", 3)]
    [InlineData("20240102235959", 7)]
    [InlineData("20240103000000", 9)]
    [InlineData("20241231120000", 9)]
    [InlineData("20250101120000", 9)] // the day after a leap year repeats
    public void Products_of_a_group_take_turns_by_day(string date, uint offered)
    {
        ProductData[] tab =
        [
            .. new uint[] { 7, 3, 9 }.Select(
                id => new ProductData { id = id, todayType = SHOP_TODAY_TYPE.TODAY, todayGroupID = 1 }),
            new() { id = 20, todayType = SHOP_TODAY_TYPE.TODAY, todayGroupID = 2 }, new() { id = 21, todayGroupID = 1 },
        ];
        Assert.Equal([offered, 20, 21], tab.Select(row => row.id).Except(ProductRules.RestingToday(tab, NetTimer.ToSec(date))));
    }

    [Theory]
    [InlineData(PURCHASE_LIMIT_TYPE.COUNT, 0, 99, 0, true)]
    [InlineData(PURCHASE_LIMIT_TYPE.COUNT, 2, 1, 0, true)]
    [InlineData(PURCHASE_LIMIT_TYPE.COUNT, 2, 2, 999_999, false)]
    [InlineData(PURCHASE_LIMIT_TYPE.DAY, 2, 2, 86_399, false)]
    [InlineData(PURCHASE_LIMIT_TYPE.DAY, 2, 2, 86_400, true)]
    public void Limits_count_for_ever_or_until_midnight(PURCHASE_LIMIT_TYPE kind, int limit, int bought, long now, bool isOpen) =>
        Assert.Equal(
            isOpen, ProductRules.IsBelowLimit(new() { purchaseLimitType = kind, purchaseLimitValue = limit }, bought, 0, now));

    [Theory]
    [InlineData(ITEM_COUNT_TYPE.ADD_RATIO, 1001, 750, 251, true)]
    [InlineData(ITEM_COUNT_TYPE.ADD_RATIO, 1001, 751, 251, false)]
    [InlineData(ITEM_COUNT_TYPE.ADD_RATIO, 400_000_000, 0, 100_000_000, true)] // more than 32 bits on the way
    [InlineData(ITEM_COUNT_TYPE.ADD_VALUE, 1000, 1000, 250, true)]
    [InlineData(ITEM_COUNT_TYPE.FIX_RATIO, 1000, 400, 600, true)]
    [InlineData(ITEM_COUNT_TYPE.FIX_RATIO, 1000, 1000, 0, false)]
    [InlineData(ITEM_COUNT_TYPE.FIX_RATIO, 1000, 1200, 0, false)]
    public void Resources_are_sold_by_the_size_of_the_stores(ITEM_COUNT_TYPE kind, int cap, int held, int amount, bool fits)
    {
        var wood = new ProductData { itemCountType = kind, itemCountValue = [0, 25, 0, 0, 0] };
        Assert.Equal(amount, ProductRules.ResourceAmount(wood, cap, held));
        Assert.Equal(fits, ProductRules.HasRoom(wood, amount, price: int.Sign(amount), cap, held));
    }

    [Fact]
    public void Every_chest_keeps_its_promise_and_draws_by_the_weights()
    {
        DataTables.LoadAll();
        const int Chests = 2000;
        foreach (var chest in RandomboxDataCollection.inst.FirstRows())
        {
            var chance = new RandomSource(chest.id);
            var drawn = Enumerable.Range(0, Chests).SelectMany(_ => ChestRules.Draw(chest, chance)).ToLookup(card => card.Thing);
            Assert.Equal(chest.totalCount * Chests, drawn.Sum(cards => cards.Count()));
            foreach (var thing in ChestRules.ThingsOf(chest))
            {
                double expected =
                    (double)Chests * ChestRules.CardCounts(chest)[thing.itemGrade - DROP_GRADE_TYPE.NORMAL] * thing.rate
                    / ChestRules.ThingsOf(chest).Where(other => other.itemGrade == thing.itemGrade).Sum(other => other.rate);
                Assert.InRange(drawn[thing].Count(), expected * 0.85, expected * 1.15);
                Assert.All(drawn[thing], card => Assert.InRange(card.Count, thing.minCnt, thing.maxCnt));
                Assert.True(thing.maxCnt > 10 || drawn[thing].Any(card => card.Count == thing.maxCnt));
            }
        }
    }

    [Theory]
    [InlineData(9, "")]
    [InlineData(10, "current")]
    [InlineData(20, "current started playing")]
    [InlineData(30, "current started")]
    [InlineData(31, "current started ended")]
    [InlineData(40, "ended")]
    public void An_event_goes_by_its_four_dates(long now, string state)
    {
        var row = new EventData
        {
            promoteDate = "19700101000010", startDate = "19700101000020", endDate = "19700101000030",
            closeDate = "19700101000040",
        };
        (string Name, bool Holds)[] states =
        [
            ("current", EventRules.IsCurrent(row, now)), ("started", EventRules.IsStarted(row, now)),
            ("playing", EventRules.IsInPlay(row, now)), ("ended", EventRules.IsEnded(row, now)),
        ];
        Assert.Equal(state, string.Join(' ', states.Where(one => one.Holds).Select(one => one.Name)));
    }

    [Fact]
    public void A_group_of_an_event_fails_only_when_its_time_is_over()
    {
        DataTables.LoadAll();
        var group = EventSectionGroupDataCollection.inst.FirstRows()[0];
        long end = NetTimer.ToSec(group.endDate);
        int target = EventRules.TargetOf(group);
        Assert.Equal((true, false, true),
            (EventRules.IsValid(group, 0, end - 1), EventRules.IsValid(group, target - 1, end),
                EventRules.IsValid(group, target, end)));
        var row = EventDataCollection.inst.First(group.eventDataId)!;
        Assert.NotEmpty(EventRules.TotalRewards(row, 1));
        Assert.Empty(EventRules.TotalRewards(row, 0));
        Assert.NotEmpty(EventRules.Rewards(EventRules.ConsolationRewards));
    }

    [Fact]
    public void The_season_pass_has_pages_lines_and_two_tracks()
    {
        BattleMissionPageDataCollection.inst.Fill(
            new BattleMissionPageData { id = 1, maxScore = 100 },
            new BattleMissionPageData { id = 2, minScore = 100, maxScore = 200 });
        BattleMissionRewardDataCollection.inst.Fill(
            Reward(1, 50), Reward(2, 50), Reward(3, 50, isPremium: true), Reward(4, 100, kind: MISSION_REWARD_TYPE.NONE));
        Assert.Equal([0, 1, 1], new[] { 100, 101, 999 }.Select(SeasonPassRules.PageOf));
        Assert.Equal((true, false), (SeasonPassRules.CanJump(1, 200, true), SeasonPassRules.CanJump(1, 201, true)));
        Assert.Equal(
            ["50 2 3", "100  "], SeasonPassRules.LinesOf(0).Select(line => $"{line.Score} {line.Free?.id} {line.Premium?.id}"));
        Assert.Equal([2u], SeasonPassRules.Receivable(100, hasPass: false, [1]).Select(reward => reward.id));
        Assert.Equal([2u, 3u], SeasonPassRules.Receivable(50, hasPass: true, [1]).Select(reward => reward.id));

        static BattleMissionRewardData Reward(
            uint id, int score, bool isPremium = false, MISSION_REWARD_TYPE kind = MISSION_REWARD_TYPE.GEM) =>
            new() { id = id, step = 1, requiredScore = score, isPremium = isPremium, missionRewardType = kind };
    }

    [Theory]
    [InlineData(3, 2, Exclude | Demote | HandOver)]
    [InlineData(3, 0, Exclude | Promote | HandOver)]
    [InlineData(2, 1, Exclude | Demote | Promote)]
    [InlineData(2, 2, None)]
    [InlineData(1, 0, None)]
    [InlineData(9, 0, None)]
    public void Grades_decide_what_members_may_do_to_others(uint own, uint target, MemberActions actions)
    {
        DataTables.LoadAll();
        Assert.Equal(actions, GuildRules.ActionsOn(target, own));
    }

    [Fact]
    public void A_guilds_week_counts_the_steps_that_it_has_reached()
    {
        WeeklyMissionDataCollection.inst.Fill(
            new WeeklyMissionData { id = 5, value = 10 }, new WeeklyMissionData { id = 2, value = 30 });
        Assert.Equal([0, 1, 2, 2], new[] { 0, 29, 30, 99 }.Select(GuildRules.WeeklyChestsReached));
        Assert.Equal([null, 5u, 2u, null], new[] { -1, 0, 1, 2 }.Select(step => DataHelper.GetGuildWeeklyMissionData(step)?.id));
    }

    [Fact]
    public void Stars_open_the_whole_chart_stage_by_stage()
    {
        DataTables.LoadAll();
        Dictionary<uint, int?> stars = [];
        Assert.False(ChartRules.IsOpen(DataHelper.GetWorldmapData(2)!, id => id == 1 ? 0 : null));
        foreach (var stage in DataHelper.GetWorldmapDataList())
        {
            Assert.True(ChartRules.IsOpen(stage, stars.GetValueOrDefault), $"stage {stage.id}");
            stars[stage.id] = 1;
        }
    }

    [Theory]
    [InlineData(DIFFICULTY_TYPE.EASY, 0, 7, 500)]
    [InlineData(DIFFICULTY_TYPE.EASY, 2, 0, 500)]
    [InlineData(DIFFICULTY_TYPE.EASY, 3, 0, 50)]
    [InlineData(DIFFICULTY_TYPE.NORMAL, 0, 0, 500)]
    public void A_stage_tells_its_story_once_and_pays_less_after_three_stars(
        DIFFICULTY_TYPE difficulty, int bestStars, uint cutscene, int gold)
    {
        const CUTSCENE_SCREEN_TYPE moment = CUTSCENE_SCREEN_TYPE.MATCH;
        var stage = new WorldmapData
        {
            difficultyType = difficulty, cutscene2ScreenType = moment, cutscene2Id = 7, reward2 = [500], rewardValue = [50],
        };
        int[] loot = ChartRules.Loot(stage, bestStars, hqLevel: 1);
        Assert.Equal((cutscene, gold), (ChartRules.CutsceneAt(stage, moment, bestStars), loot[0]));
    }

    [Theory]
    [InlineData(4, 0)]
    [InlineData(5, 40)]
    public void A_stage_pays_titanium_only_to_a_lighthouse_that_can_store_it(int lighthouse, int titanium)
    {
        DataTables.LoadAll();
        Assert.Equal([1200, 1200, titanium], ChartRules.Loot(new WorldmapData { reward2 = [1200, 1200, 40] }, 0, lighthouse));
    }

    [Fact]
    public void The_emblem_of_no_guild_is_not_offered_and_stands_in_for_unknown_ones()
    {
        DataTables.LoadAll();
        Assert.DoesNotContain(GuildHelper.GetGuildMark(0), GuildRules.OfferedMarks().Select(mark => mark.sid));
        Assert.Equal(GuildHelper.GetGuildMark(0), GuildHelper.GetGuildMark(uint.MaxValue));
    }
}
