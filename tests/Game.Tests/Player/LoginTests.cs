/*
 * Feeds login answers, plain, enriched or untidy, to MyPlayer and checks what its listeners hear,
 * what it keeps, and what is left of an account once another one enters. LogIn can be called
 * repeatedly within one game, and what the device remembers lasts from one login to the next.
 * Several tests depend on that order: they log in, change something, and log in again. Describe
 * turns a player into lines of text, so that two players can be compared as a whole.
 */
using System.Collections;
using System.Reflection;
using static Orvo.Fixtures.SamplePlayer;

namespace Orvo.Game.Tests;

public sealed class LoginTests : IDisposable
{
    readonly TestGame game = new();

    public void Dispose() => game.Dispose();

    /// <summary>Fills all fields of a login answer that are empty for a plain player.</summary>
    static void Enrich(Packet.Account.AnsUserInfo ans)
    {
        (ans.zephCoin, ans.postCnt, ans.barrierEndTime, ans.atkWin, ans.lastBonusDays, ans.quest_end_cnt) = (7, 3, 99, 4, 2, 5);
        (ans.obs, ans.quests, ans.stages) = ([1, 2], [1], [new() { vidx = 1, star = 2 }]);
        ans.achievements = [new() { idx = 700, value = 12 }];
        ans.guideQuestInfos = [new() { id = 3 }];
        ans.productsCool = [new() { idx = 1, cnt = 1 }];
        ans.battleRecords = [new() { bsk = "late", att = "D", end = NetTimer.Now }];
        (ans.damagedGroundInfos, ans.damagedBattleSession) = ([1, 4, 5, 9, 2, 6, 7, 8, 1], "late");
        (ans.damagedBuildingIDs, ans.damagedBuildingHPs) = ([1, 999], [100, 5]);
        (ans.curr_stier, ans.prev_stier) = (new() { tierPoint = 500 }, new() { tierPoint = 150 });
        ans.season_pass = new() { pass = true, point = 120 };
        ans.guildInfoForTown = new() { guildIdx = 4, g_name = "Gulls", emblemIdx = 2 };
    }

    [Fact]
    public void Listeners_hear_of_a_login_in_order_and_only_of_what_is_no_plain_number()
    {
        var my = LogIn();
        // Sets the player back before the listeners are added, so that the answer below meets an
        // empty one.
        Director.InitMyPlayer();
        var told = game.Told;
        my.onChangeResource += (_, _, _) => told.Add("resource");
        my.onChangeExp += (_, _, _) => told.Add("exp");
        my.onChangeBarrier += () => told.Add("barrier");
        my.onChangeMateria += () => told.Add("materia");
        my.onChangeEquipment += () => told.Add("equipment");
        my.onChangeGuideQuest += () => told.Add("quest");
        my.onSSP_Update += () => told.Add("pass");
        my.onChangeZephCoin += (_, now) => told.Add($"coins={now}");
        my.onChangeObstacle += () => told.Add("obstacle");
        my.onInventory_Update += flag => told.Add($"badge={flag}");
        my.onAchievement_Update += count => told.Add($"achievements={count}");
        my.onPostbox_Update += count => told.Add($"post={count}");
        my.onChangeTier += () => told.Add("tier");
        my.onChangeGuildInfo += () => told.Add($"guild={my.guildName}");
        var ans = Answer(5);
        Enrich(ans);
        my.Parse(ans);
        // Resources, experience, shield, materials, equipment, quests and pass have listeners too,
        // but a login does not call them.
        Assert.Equal("coins=7 obstacle obstacle badge=1 achievements=1 post=3 tier guild=Gulls", game.TakeTold());

        LogIn(5);
        // The listeners are still attached after the second login. The name of the guild is the
        // word "null" here, as a real null would leave nothing behind the equals sign.
        Assert.Equal("badge=1 tier guild=null", game.TakeTold());
    }

    [Fact]
    public void An_untidy_answer_makes_a_tidy_player()
    {
        var my = LogIn(5, ans =>
        {
            Enrich(ans);
            // A second headquarters with a higher level; the first one has to win.
            ans.buildings = [.. ans.buildings, ans.buildings[0] with { lv = 9 }];
            ans.arms = [new() { bidx = Rocket, lv = 2 }, new() { bidx = Rocketeers, lv = 1 }, new() { bidx = Rocket, lv = 5 }];
            ans.materia = [new() { idx = Rope, cnt = 1 }, new() { idx = Rope, cnt = 2 }];
            ans.decks = [new() { arms = [Rocket, Drone, 0, Rocketeers] }];
            ans.skillDecks = [new() { skillsIdx = 1, skills = [RainSkill, BeaconSkill] }];
            ans.battleRecords = [.. ans.battleRecords, new() { att = "X", end = NetTimer.Now }, new() { att = "A", end = 1 }];
        });
        // Doubles are settled by kind: for buildings and arms the first entry counts, for
        // materials the last, which gives two ropes and not three.
        Assert.Equal((5, 1), (my.hqLevel, my.GetCurrentBuildingCount((int)HQ)));
        Assert.Equal([(Rocketeers, 1), (Rocket, 2)], my.arms.Select(arm => (arm.dataID, arm.level)));
        Assert.Equal(2, my.GetMateriaCount(Rope));
        // The deck keeps its places: an arm that the player lacks and an empty slot both become
        // null, and the row is filled up to five.
        Assert.Equal([Rocket, null, null, Rocketeers, null], my.Get_ArmsInfoFromDeckIncludeEmpty().Select(arm => arm?.dataID));
        // The skills were sent for deck 1, so that deck must be chosen before they can be read.
        my.formation.SelectDeck(1);
        Assert.Equal([(BeaconSkill, 2)], my.Get_SkillFromDeck().Select(skill => (skill.equipDataID, skill.count)));
        // Of three records only the recent defence is kept; one of unknown kind "X" and an attack
        // that ended at 1 are dropped.
        Assert.Equal((1, 0, 0), (my.defRecords.Count, my.atkRecords.Count, my.frdRecords.Count));

        // The answer gives the hit points that are left, 100, while damagedHP holds those that are
        // lost. The damage to building 999, which the player does not have, is passed over.
        Assert.Equal(my.hqInfo!.data.hp - 100, my.hqInfo.damagedHP);
        // The numbers come in rows of four, with the point second and third: 1,4,5,9 gives (4, 5)
        // and 2,6,7,8 gives (6, 7). The single 1 at the end makes no row.
        Assert.Equal([new(4, 5), new(6, 7)], my.PopPointOfImpact().Select(mark => mark.sectPt));
        // Reading the impacts takes them away, so they are given out only once.
        Assert.Empty(my.PopPointOfImpact());
        Assert.True(my.NeedCheckInvaded());
        Assert.Equal("late", my.PopLateDefBattleRecord().bsk);
        // Taking the late record also ends the need to check for an invasion.
        Assert.False(my.NeedCheckInvaded());
    }

    /// <summary>
    /// Deck 1 opens with headquarters level 5 and deck 2 with the pass, whatever the level. Deck 3
    /// stays shut even with both, and a shut deck gives way to deck 0.
    /// </summary>
    [Theory]
    [InlineData(1, 5, false, 1)]
    [InlineData(1, 4, true, 0)]
    [InlineData(2, 1, true, 2)]
    [InlineData(2, 5, false, 0)]
    [InlineData(3, 5, true, 0)]
    public void The_remembered_deck_is_chosen_if_it_is_open(int remembered, int hqLevel, bool hasPass, int chosen)
    {
        // Choosing a deck is what makes the device remember it; the next login reads it back.
        LogIn().formation.SelectDeck(remembered);
        Assert.Equal(chosen, LogIn(hqLevel, ans => ans.season_pass.pass = hasPass).curDeckIndex);
    }

    [Fact]
    public void Another_account_keeps_nothing_of_the_one_before()
    {
        var my = LogIn(10, Enrich);
        var line = new TestLine();
        // Fills as many corners of the player as possible, so that anything the change of account
        // forgets shows up as a difference below.
        my.attendanceNew.Send(null);
        line.Answer(new Packet.Attendance.AnsAttendance { last = 2 });
        my.formation.SelectDeck(1);
        my.SetSeasonMissionRewards([1]);
        my.SetSeasonBattleMissionCompletions([1]);
        my.SetReceptibleMissionRewardCnt();
        my.SetBattleStatusForReview(won: true);
        my.UseWorkbench(0, 5, 5);
        my.EarnExp(5);
        my.zephNews.OnUpdateBadge(2);
        my.Postbox_Update([new() { idx = 1 }]);
        (my.curWorkbenchMatId, my.postBoxshortCutTab, my.remindMeLater, my.isGuideQuestUpdated) = (Rope, 2, true, true);
        // Notes all items as seen, which would otherwise keep the badge of the next account dark.
        foreach (var (id, count) in my.materias.Concat(my.equipments))
            my.Inventory_AlramSave(0, id, count);

        Director.InitMyPlayer().Parse(Answer(5, uid: 2));
        // Wipes what the device remembers before the fresh player is made, and OnRecordsWiped lets
        // the old player drop its share of it. Without this the two could differ by more than what
        // the change of account left behind.
        Director.playerPrefs.DeletePlayerPrefs();
        my.OnRecordsWiped();
        var fresh = new MyPlayer();
        fresh.Parse(Answer(5, uid: 2));
        // Compares field by field, with the path in front of each value, so a failure names the
        // field that was kept. Fields of type MyPlayer are left out, which keeps a part that
        // points back to its player from leading round in a circle.
        Assert.Equal(Describe(fresh, "my"), Describe(my, "my"));
    }

    /// <summary>
    /// A uid alone does not identify an account: every world gives out the same ones, and the built-in world once more when it is
    /// lost.
    /// </summary>
    [Theory]
    [InlineData(100, 1, 100, 7)]
    [InlineData(100, 2, 100, 0)]
    [InlineData(100, 1, 200, 0)]
    [InlineData(0, 1, 200, 7)] // an earlier version of the game did not note when the account was made
    public void The_calendar_on_the_device_is_that_of_one_account(long noted, long uid, long made, int day)
    {
        LogIn();
        Enter(1, noted);
        // Day 7 is the mark to look for: it is found again if the calendar still belongs to the
        // account, and otherwise the index is 0.
        Director.my!.attendanceNew.LoadRecorder().Write(7, NetTimer.Now);
        Enter(uid, made);
        Assert.Equal(day, Director.my.attendanceNew.LoadRecorder().dayIndex);

        // Enters by way of the title scene, with the time at which the account was made set in the
        // answer.
        static void Enter(long uid, long made)
        {
            var answer = Answer(5, uid);
            answer.reg = made;
            TitleScene.TakePlayer(answer);
        }
    }

    /// <summary>Lists all that an object holds, private or not, one value a line. Rows of tables are not described.</summary>
    static IEnumerable<string> Describe(object? value, string path) => value switch
    {
        null or TableRow => [],
        string or ValueType and not (ArmsDeck or KeyValuePair<int, ArmsDeck>) => [$"{path}={value}"],
        IEnumerable items => items.Cast<object>().SelectMany((item, i) => Describe(item, $"{path}[{i}]")),
        _ => new[] { value.GetType(), value.GetType().BaseType! }
            .SelectMany(type => type.GetTypeInfo().DeclaredFields)
            .Where(field => !field.IsStatic && field.FieldType != typeof(MyPlayer))
            .SelectMany(field => Describe(field.GetValue(value), $"{path}.{field.Name}")),
    };
}
