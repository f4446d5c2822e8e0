/*
 * Checks the daily missions of one caller: how progress is counted, when a reward is paid, and
 * what midnight resets. Host.Order sets progress directly where a test is about claims, while the
 * last test earns it through a battle. Progress and Complete ask the server afresh with ReqInfo,
 * so they show its present state, and Claim returns the result code so that refusals can be
 * compared.
 */
using Orvo.Game;
using static Orvo.Fixtures.TestWorld;
using static Orvo.Game.DAILYMISSION_TYPE;
using static Orvo.Game.Packet.DailyMission;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.LocalWorld.Tests;

public sealed class MissionServerTests : IDisposable
{
    readonly TestWorld world = new("town=Dagny", "fuel=500", "gems=5000");

    Caller Me => world.Me;

    public void Dispose() => world.Dispose();

    /// <summary>The oldest mission of a type, whichever are added.</summary>
    static DailyMissionData Mission(DAILYMISSION_TYPE type) =>
        DataHelper.GetDailyMissionDataList().Where(row => row.dailyMissionType == type).MinBy(row => row.id)!;

    /// <summary>
    /// The missionType of an answer carries the id of a mission's row, not the enum value, hence
    /// the way through Mission. Single fails if the mission is not listed.
    /// </summary>
    int Progress(DAILYMISSION_TYPE type) =>
        Me.Do(new ReqInfo()).dmInfos.Single(info => info.missionType == Mission(type).id).value;

    /// <summary>How many of the listed missions are complete, apart from those that count the others.</summary>
    int Complete => Me.Do(new ReqInfo()).dmInfos.Count(info =>
        DataHelper.GetDailyMissionDataList().Single(row => row.id == info.missionType) is var mission
        && mission.dailyMissionType != DISPLAYMISSIONCLEAR && info.value >= mission.dailyMissionValue);

    RESULT_CODE Claim(DAILYMISSION_TYPE type) => Me.Ask(new ReqReward { DMType = Mission(type).id }).result;

    [Fact]
    public void A_reward_is_paid_once_and_not_after_midnight()
    {
        world.Host.Order("mission=PVPPLAY:2", "mission=ITEMUSE:9");
        Assert.Equal(LACK_DAILY_MISSION_VALUE, Claim(PVPPLAY));
        var paid = Me.Do(new ReqReward { DMType = Mission(ITEMUSE).id });
        Assert.Equal((Rope, 3, 3), (paid.materia.idx, paid.materia.cnt, world.Account.Materials[Rope]));
        Assert.Equal(ALREADY_TAKE_DAILY_MISSION_REWARD, Claim(ITEMUSE));
        // The 9 ordered above shows as 2, so progress stops at the mission's goal. The mission
        // that counts the others must agree with a count made here.
        Assert.Equal((2, Complete), (Progress(ITEMUSE), Progress(DISPLAYMISSIONCLEAR)));

        // Waits for the rest of the day: at 10:00 that is 14 hours, or 50,400 seconds.
        world.Wait(Calendar.DayOf(Me.Now) + Calendar.Day - Me.Now);
        Assert.Equal(LACK_DAILY_MISSION_VALUE, Claim(DISPLAYMISSIONCLEAR));
        // The old progress is gone, but entering the game already counts for the new day.
        Assert.Equal((0, 1), (Progress(PVPPLAY), Progress(GAMEENTER)));
        world.Host.Order("mission=ITEMUSE:2");
        Assert.Equal(SUCCESS, Claim(ITEMUSE));
    }

    [Fact]
    public void Only_the_missions_of_the_lighthouse_are_listed_and_paid_and_asking_changes_nothing()
    {
        const int lighthouse = 3;
        world.Host.Order($"lighthouse={lighthouse}", "mission=PVPPLAY:6");
        string before = world.Books;
        var listed = Me.Do(new ReqInfo()).dmInfos;
        // Both sides are sorted, so the order of the answer does not matter.
        Assert.Equal(
            DataHelper.GetDailyMissionDataList().Where(row => row.missionConditionLv <= lighthouse).Select(row => row.id).Order(),
            listed.Select(info => info.missionType).Order());
        Assert.All(listed, info => Assert.Equal(Calendar.DayOf(Me.Now), info.latestResetTime));
        // Progress of 6 does not help when the lighthouse is too low for the mission, and an
        // unknown id gets the same code.
        Assert.Equal(LACK_DAILY_MISSION_VALUE, Claim(PVPPLAY));
        Assert.Equal(LACK_DAILY_MISSION_VALUE, Me.Ask(new ReqReward { DMType = 999 }).result);
        Assert.Equal(before, world.Books);
    }

    [Fact]
    public void A_stage_counts_its_loot_its_chests_and_each_skill_once_but_is_no_battle_against_a_captain()
    {
        world.Host.Order($"item={Beacon}:2", "gold=0", "wood=0");
        string key = Me.Do(new Packet.PVE.ReqStart { VIDX = 1 }).battle_session_key;
        // Beacon is reported twice but counts as one use, which is why ITEMUSE stands at 1 below.
        var report = new Packet.PVE.ReqEnd
        {
            VIDX = 1, STAR = 3, BATTLE_SESSION_KEY = key, info = new() { USEDSKILL = [Beacon, Beacon] },
        };
        int loot = ResHelper.GetTotalValue(ResHelper.Money2Res(Me.Do(report).bill));
        // Sending the report again must not count its loot or chest twice.
        Me.Do(report);
        // The lower bound keeps the next comparison from passing on a battle without loot.
        Assert.InRange(loot, 400, 2999);
        Assert.Equal((loot, 1, 1, 0), (Progress(RESOURCERAID), Progress(CHESTOPEN), Progress(ITEMUSE), Progress(PVPPLAY)));
    }
}
