/*
 * Pauses the stage to minimise the window and compares the plan of the NotificationScheduler with
 * ids and delays worked out by hand. The class is itself the INotifier, so what is shown or
 * cleared while time is skipped lands in one list, in order. Tests shape the town first and call
 * Minimise afterwards, because the plan is read right after the pause.
 */
using Orvo.Runtime;
using static Orvo.Fixtures.SamplePlayer;
using static Orvo.Game.Tests.TestTown;

namespace Orvo.Game.Tests;

/// <summary>Tests which notifications are planned when the window is minimised, and which are shown while it stays so.</summary>
public sealed class NotificationTests : IDisposable, INotifier
{
    const uint Sawmill = 101, Tower = 350;
    const int Minute = 60, Hour = 3600, Day = 86400;

    readonly List<string> shown = [];
    /// <summary>
    /// Only these kinds of building are kept, all but the headquarters at level 1, so that no other
    /// one can add to the plan.
    /// </summary>
    readonly TestTown town = new(4, answer => answer.buildings =
    [
        .. answer.buildings.Where(b => b.bidx is HQ or GoldMill or Sawmill or Pump or GoldStore or Armory or Lab or Kiln or Tower)
            .Select(b => b with { lv = b.bidx == HQ ? b.lv : 1, harvest = 1 }), // all producers are full
    ]);

    public NotificationTests()
    {
        // Both settings matter to the plan: with the two choices the other way round, nothing is
        // planned at all.
        Scheduler.Notifier = this;
        Options.SetPushPrefs(PUSH_ALARM_TYPE.REFUSAL, INGAME_ALARM_TYPE.ALWAYS);
    }

    static NotificationScheduler Scheduler => GameContext.Of<NotificationScheduler>();

    public void Dispose() => town.Dispose();

    void INotifier.Show(LocalNotification notification) => shown.Add(notification.Message);

    void INotifier.Clear() => shown.Add("cleared");

    /// <summary>
    /// Moves the start and not the end: work that takes 1,000 seconds and shall end in 600 is given
    /// a start 400 seconds ago.
    /// </summary>
    static void EndWorkIn(uint building, long seconds) =>
        Building(building).info.buildStartTime = NetTimer.Now + seconds - Building(building).buildDurationTime;

    (int Id, long Seconds)[] Minimise()
    {
        town.Game.Stage.Pause(true);
        return [.. Scheduler.Planned.Select(planned => (planned.Id, (long)planned.Delay.TotalSeconds))];
    }

    [Fact]
    public void A_busy_town_plans_its_work_its_mills_and_its_timers()
    {
        EndWorkIn(Armory, 10 * Minute);
        EndWorkIn(Lab, 40 * Minute); // only half an hour after the armoury
        // One second more than half an hour after the armoury, 2,401 - 600 = 1,801, so this one is
        // kept while the lab is left out.
        EndWorkIn(Tower, 40 * Minute + 1);
        Building(Tower).info.level = 0;
        EndWorkIn(HQ, 3 * Day - 5 * Minute); // takes the place of the first call to come back
        Building(GoldMill).info.harvestTime = NetTimer.Now - 3 * Hour; // 840 of 2,400, at 280 an hour
        // This mill is full sooner: 1,000 more at 280 an hour take 12,857 seconds. The plan waits
        // for the last mill, whose missing 1,560 take 20,057.
        Building(GoldMill, 1).info.harvestTime = NetTimer.Now - 5 * Hour;
        Building(Pump).info.harvestTime = NetTimer.Now; // 60, at 6 an hour
        Building(Kiln).info.harvestTime = NetTimer.Now - Hour; // one hammer in 12 hours
        My.SetBarrierEndTime(NetTimer.Now + 11 * Minute);
        // The later bench sets the time, 720 seconds and not 60.
        My.workbenchInfos.AddRange(
            new WorkbenchInfo { endTime = NetTimer.Now + 12 * Minute }, new WorkbenchInfo { endTime = NetTimer.Now + Minute });

        Assert.Equal(
            [
                (12, 600), (8, 660), (9, 720), (13, 2401), (1, 20_057), (4, 10 * Hour), (11, 11 * Hour), (14, 3 * Day - 300),
                (6, 7 * Day), (7, 14 * Day),
            ],
            Minimise());
        Assert.Equal(
            ["Armoury: level 2 reached!", "Your shield is down. Raiders can land again."],
            Scheduler.Planned.Take(2).Select(planned => planned.Message));
        Assert.EndsWith("built and ready for work!", Scheduler.Planned.ElementAt(3).Message);
        Assert.StartsWith("Gold is piled up", Scheduler.Planned.ElementAt(4).Message);
    }

    [Fact]
    public void A_town_with_nothing_to_wait_for_only_calls_the_player_back()
    {
        // A shield that ends at this very moment is no longer worth a notification.
        My.SetBarrierEndTime(NetTimer.Now);
        Assert.Equal([(5, 3 * Day), (6, 7 * Day), (7, 14 * Day)], Minimise());
        Options.SetPushPrefs(PUSH_ALARM_TYPE.ALWAYS, INGAME_ALARM_TYPE.REFUSAL);
        Assert.Empty(Minimise());
    }

    [Fact]
    public void Each_comes_once_at_its_time_until_the_player_is_back()
    {
        My.SetBarrierEndTime(NetTimer.Now + 100);
        Minimise();
        PluginNotification.SendRepeatingNotification(50, 20, 60, "", "again", Colour.White, false, false, false, "");
        town.Skip(98);
        // The repeated message has come once after 98 seconds and twice after 159, with that of
        // the shield, due at 100, in between.
        Assert.Equal(["again"], shown);
        town.Skip(61);
        Assert.Equal(["again", "Your shield is down. Raiders can land again.", "again"], shown);
        town.Game.Stage.Pause(false);
        // Coming back clears what was shown and empties the plan, the repeated one included.
        Assert.Equal(("cleared", 0), (shown[^1], Scheduler.Planned.Count()));
    }

    [Fact]
    public void A_shield_without_an_end_breaks_no_date()
    {
        // The delay to such an end is too long for a date to hold, yet the shield must still be
        // planned, as the last of all.
        My.barrierEndTime = long.MaxValue;
        Assert.Equal(8, Minimise()[^1].Id);
    }
}
