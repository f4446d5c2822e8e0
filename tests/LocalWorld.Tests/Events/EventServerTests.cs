/*
 * Checks the server's timed events by playing as one caller in a test world: battles earn
 * pennants, pennants open boxes, boxes fill sections, and sections and the whole event pay
 * rewards. The tests set the account through Host.Order, move the clock with WaitUntil or Wait,
 * send requests through Me, and compare the answers with the account kept by the world. Time only
 * goes forward within a test, so what must happen in play comes before the wait for the end or the
 * closing. The last test needs no requests and examines the event tables themselves.
 */
using Orvo.Game;
using Orvo.Game.Net.Struct;
using static Orvo.Fixtures.TestWorld;
using static Orvo.Game.Packet.EventSystem;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.LocalWorld.Tests;

public sealed class EventServerTests : IDisposable
{
    /// <summary>The event of January and February 2026, its first group of sections, and that group's first section.</summary>
    const uint Regatta = 1, FirstLeg = 1, Sails = 1;

    readonly TestWorld world = new("town=Dagny", "fuel=500");

    Caller Me => world.Me;
    static EventData Row => EventDataCollection.inst.First(Regatta)!;

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Single and Value make this fail unless exactly one event is answered, so it suits only an id
    /// that the server lists at that moment.
    /// </summary>
    EventInfo Status(uint id = Regatta) => Me.Do(new ReqStatus { EIDX = [id] }).eventInfos.Single()!.Value;

    /// <summary>
    /// Turns a date into the seconds still to wait: with more = -10 the clock stops ten seconds
    /// before the date, with 1 it stops one second after.
    /// </summary>
    void WaitUntil(string date, long more = 0) => world.Wait(NetTimer.ToSec(date) + more - Me.Now);

    ReqSectionReward FirstSection() => new() { EIDX = Regatta, GIDX = FirstLeg, SIDX = Sails };

    /// <summary>
    /// Building the report already sends ReqStart to obtain the session key. The battle thus begins
    /// when this is called, and ends only when the caller sends the report.
    /// </summary>
    Packet.PVE.ReqEnd Stage(int stars, int claimed, uint id = Regatta) => new()
    {
        VIDX = 1, STAR = stars, info = new() { EVI = [id], EVP = [claimed] },
        BATTLE_SESSION_KEY = Me.Do(new Packet.PVE.ReqStart { VIDX = 1 }).battle_session_key,
    };

    /// <summary>
    /// The claim is limited to a sum that depends on the stars: 10 + 15 + 5 = 30 with three, 3 + 15
    /// + 5 = 23 with none. So 25 passes whole, int.MaxValue becomes 30, 999 becomes 23 and -40
    /// brings nothing.
    /// </summary>
    [Theory]
    [InlineData(3, 25, 25)]
    [InlineData(3, int.MaxValue, 10 + 15 + 5)]
    [InlineData(0, 999, 3 + 15 + 5)]
    [InlineData(3, -40, 0)]
    public void A_battle_brings_what_it_reports_up_to_what_it_could_have_won(int stars, int claimed, int pennants)
    {
        var report = Stage(stars, claimed);
        Me.Do(report);
        // The same report with the same session key must not be paid a second time.
        Me.Do(report);
        Assert.Equal(pennants, Status().pt);
    }

    [Fact]
    public void Only_battles_that_began_in_play_bring_pennants()
    {
        WaitUntil(Row.endDate, -10);
        Me.Do(Stage(3, 20, id: Regatta + 1));
        // Begun ten seconds before the end and reported fifty seconds after it, this battle still
        // counts. The next one begins after the end and adds nothing, so the total stays 20.
        var lastOne = Stage(3, 20);
        world.Wait(60);
        Me.Do(lastOne);
        Me.Do(Stage(3, 20));
        Assert.Equal((20, 0), (Status().pt, Status(Regatta + 1).pt));
    }

    [Fact]
    public void Seventy_boxes_at_once_equal_seventy_single_ones()
    {
        var results = new[] { 70, 1 }.Select(repeat =>
        {
            // Both rounds start from the same luck and stock, otherwise their results could not be
            // compared. 7050 pennants pay for 70 boxes at 100 each and leave 50.
            world.Host.Order("luck=7", "sections=0", "pennants=7050", "gems=0");
            var answers = Enumerable.Range(0, 70 / repeat)
                .Select(_ => Me.Do(new ReqOpenEventBox { EIDX = Regatta, REPEAT = repeat })).ToList();
            Assert.Equal(300, answers.SelectMany(answer => answer.incrEventPointInfos).Sum(gain => gain!.Value.incr));
            // The gems started at 0, so the last balance must equal the sum of the bills.
            Assert.Equal(answers[^1].money.cash, answers.Sum(answer => answer.bill.cash));
            string points = string.Join(' ', Status().sec.Select(section => section?.pt));
            return (world.Account.Luck, Gems: answers[^1].money.cash, Status().pt, points);
        }).ToList();
        // Luck is part of the result: one request for 70 must also leave the random state where 70
        // single ones do. The points 20 + 30 + 40 + 50 + 70 + 90 make the 300 counted above.
        Assert.Equal(results[0], results[1]);
        Assert.Equal((50, "20 30 40 50 70 90"), (results[0].pt, results[0].points));
        Assert.True(results[0].Gems > 0);
    }

    [Fact]
    public void What_is_not_earned_or_not_due_is_refused_and_changes_nothing()
    {
        world.Host.Order("pennants=250", "sections=2");
        string before = world.Books;
        // 250 pennants do not pay for three boxes at 100. The int.MaxValue case guards the price:
        // multiplied by 100 in 32 bits it would wrap to -100 and seem affordable. The others name
        // an unknown event, ids that do not belong together, or rewards not yet earned.
        PacketReqWeb<AnsRewards>[] asks =
        [
            new ReqOpenEventBox { EIDX = Regatta, REPEAT = 3 }, new ReqOpenEventBox { EIDX = Regatta, REPEAT = -1 },
            new ReqOpenEventBox { EIDX = Regatta, REPEAT = int.MaxValue }, new ReqOpenEventBox { EIDX = 9999, REPEAT = 1 },
            new ReqSectionReward { EIDX = Regatta, GIDX = 1001, SIDX = 2001 },
            new ReqSectionReward { EIDX = Regatta, GIDX = 1001, SIDX = Sails },
            new ReqSectionReward { EIDX = Regatta + 1, GIDX = FirstLeg, SIDX = Sails }, new ReqEventReward { EIDX = Regatta },
        ];
        Assert.All(asks, ask => Assert.Equal(FAIL_TO_ACHIEVE, Me.Ask(ask).result));
        // An id asked twice is answered once, and events that are unknown or not yet listed are
        // left out without an error.
        Assert.Single(Me.Do(new ReqStatus { EIDX = [Regatta, Regatta, Regatta + 1, 9999] }).eventInfos);
        Assert.Equal(before, world.Books);
        WaitUntil(Row.endDate);
        // The end is exclusive: at that very second a box is refused, although the 250 pennants
        // would pay for it.
        Assert.Equal(FAIL_TO_ACHIEVE, Me.Ask(new ReqOpenEventBox { EIDX = Regatta, REPEAT = 1 }).result);
    }

    [Theory]
    [InlineData(true, "Hammer 2, Gems 15, Casing 3, Chest 1")]
    [InlineData(false, "Hammer 2, Gems 15, Casing 3, Chest 1, Gems 25, Chest 1")]
    public void Each_reward_comes_once_by_claim_or_by_post(bool claimsTotal, string posted)
    {
        world.Host.Order("sections=4", "pennants=90");
        Assert.Equal(10, Me.Do(FirstSection()).ps.Single().cnt);
        Assert.Equal(FAIL_TO_ACHIEVE, Me.Ask(FirstSection()).result);
        // One second after the end the reward for the whole event can still be claimed, unlike a
        // box.
        WaitUntil(Row.endDate, 1);
        if (claimsTotal)
        {
            var before = world.Account;
            var paid = Me.Do(new ReqEventReward { EIDX = Regatta });
            var after = world.Account;
            Assert.NotEmpty(paid.rboxes);
            // What the answer says was paid must match what the account gained, for stock,
            // materials and items alike.
            Assert.Equal(ResHelper.SubtractSafe(after.Stock, before.Stock), ResHelper.Money2Res(paid.bill));
            Assert.Equal(after.Materials.Values.Sum() - before.Materials.Values.Sum(), paid.ps.Sum(part => part.cnt));
            Assert.Equal(after.Items.Values.Sum() - before.Items.Values.Sum(), paid.equipments.Sum(item => item.cnt));
            Assert.Equal(FAIL_TO_ACHIEVE, Me.Ask(new ReqEventReward { EIDX = Regatta }).result);
        }

        // A week passes after the closing, yet the letters below must bear the closing date and
        // not the time of asking.
        WaitUntil(Row.closeDate, Calendar.Week);
        var letters = Me.Do(new Packet.PostBox.ReqPostGetList()).postList
            .Where(post => DataHelper.GetPostDescData((uint)post.postIdx)!.descSid == "POST_EVENT")
            .OrderBy(post => post.idx).ToList();
        // The section claimed by hand is missing from the post in both cases. Claiming the total
        // as well takes away the last two letters, Gems 25 and Chest 1.
        Assert.Equal(posted, string.Join(", ", letters.Select(post => $"{NameOf(post)} {post.recvItemCnt}")));
        Assert.All(letters, post => Assert.Equal(NetTimer.ToSec(Row.closeDate), post.regTime));
        Assert.Empty(world.Account.Events);

        // An unexpected item falls through to its id, so a failed comparison shows which one came.
        static string NameOf(UserPostInfo post) => DataHelper.GetPostItemData((uint)post.postItemIdx)! switch
        {
            { itemType: POST_ITEM_TYPE.CASH } => "Gems",
            { itemType: POST_ITEM_TYPE.RANDOM_BOX } => "Chest",
            { itemId: Hammer1h } => "Hammer",
            { itemId: Casing } => "Casing",
            var other => other.id.ToString(),
        };
    }

    [Fact]
    public void Next_years_event_begins_at_nothing()
    {
        world.Host.Order("sections=6", "pennants=500");
        WaitUntil("20270115000000");
        var again = EventRules.Current(Me.Now).Single();
        Assert.Equal(Row.titleSid, again.titleSid);
        // The new row has the same title but an id of its own, so six sections and 500 pennants
        // from the year before must not show up under it.
        Assert.Equal((0, 6, 0), (Status(again.id).pt, Status(again.id).sec.Length, Status(again.id).sec.Sum(s => s?.pt)));
    }

    [Fact]
    public void Until_2065_an_event_is_listed_on_every_day_with_rows_of_its_own_and_rewards_that_the_post_can_bring()
    {
        var events = EventDataCollection.inst.FirstRows();
        Assert.Equal(("20251222000000", "20651228000000"), (events[0].promoteDate, events[^1].closeDate));
        // An event must already be current at the second its forerunner closes, which rules out a
        // gap between neighbours.
        Assert.All(events.Zip(events.Skip(1)), pair =>
            Assert.True(EventRules.IsCurrent(pair.Second, NetTimer.ToSec(pair.First.closeDate))));
        Assert.All(events, row => Assert.All(EventRules.GroupsOf(row), group =>
        {
            Assert.Equal((row.id, row.startDate, row.endDate), (group.eventDataId, group.startDate, group.endDate));
            // Expecting the group's id twice checks two things at once: there are exactly two
            // sections, and both point back to this group.
            Assert.Equal([group.id, group.id], EventRules.SectionsOf(group).Select(section => section.eventGroupDataId));
        }));
        Assert.All(EventRewardDataCollection.inst.FirstRows(), reward => Assert.NotNull(TimedEvents.ParcelOf(reward)));
    }
}
