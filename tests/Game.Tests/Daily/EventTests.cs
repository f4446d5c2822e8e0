using Orvo.Game.Net.Struct;
using Orvo.Runtime;
using static Orvo.Fixtures.TestWorld;
using static Orvo.Game.OrvoC;
using static Orvo.Game.Packet.EventSystem;

namespace Orvo.Game.Tests;

public sealed class EventTests : IDisposable
{
    readonly TestTown town = new();

    static UserEventSupervisor Events => Director.userEvent;
    static EventData Row => Events.CurEventInfos[0].data;
    static UIBase Page => Director.ui.GetUI("ui_eventSystem")!;
    static UIBase Summary => Page.GetUIComponent<UI2D_EventSystem_SummaryItem>("_summaryItem")!;
    static UIBase Box => Page.GetUIComponent<UI2D_EventSystem_RewardItem>("_rewardItem")!;

    public void Dispose() => town.Dispose();

    /// <summary>A record of the event in which the first sections are full and their rewards taken.</summary>
    static EventInfo Record(int pennants, int full = 0) => new()
    {
        idx = Row.id, pt = pennants,
        sec =
        [
            .. EventRules.SectionsOf(Row).Select((section, i) => new EventSectionInfo
            {
                idx = section.id, pt = i < full ? section.requiredSectionPointValue : 0, rw = i < full,
            }),
        ],
    };

    void Tell(EventInfo record)
    {
        Events.ReqStatus(null);
        town.Line.Answer(new AnsStatus { eventInfos = [record] });
        town.TakeSent();
    }

    [Theory]
    [InlineData(250, 2, "ui_receivePopup")]
    [InlineData(100, 1, "ui_eventBoxReward")]
    public void Open_all_shows_what_came_and_the_panel_follows_at_once(int pennants, int boxes, string display)
    {
        Tell(Record(pennants));
        Page.Show();
        Box.Press("_btnOpenAll");
        Assert.Equal(boxes, Assert.IsType<ReqOpenEventBox>(Assert.Single(town.TakeSent())).REPEAT);
        var gain = new IncrEventPointInfo { idx = EventRules.SectionsOf(Row).First().id, incr = 9 };
        town.Line.Answer(new AnsRewards { eventInfo = Record(pennants % 100), incrEventPointInfos = [gain] });
        town.Run();
        Assert.Contains("9|Set the sails", Director.ui.GetUI(display)!.Reads());
        Assert.False(Box.GetUIComponent<Button>("_btnOpen")!.IsUsable);
    }

    [Fact]
    public void A_refused_box_is_told_and_the_status_is_fetched_again()
    {
        Tell(Record(100));
        Page.Show();
        Box.Press("_btnOpen");
        town.Line.Answer(new AnsRewards(), RESULT_CODE.FAIL_TO_ACHIEVE);
        Assert.Equal("event/open_eventbox event/status", town.TakePaths());
        Assert.Contains("cannot be taken now", Director.ui.GetUI("ui_alarm")!.Reads());
    }

    [Theory]
    [InlineData(5, true)]
    [InlineData(1, false)]
    public void After_its_end_only_finished_legs_count_and_without_any_it_is_listed_no_more(int full, bool isListed)
    {
        var record = Record(500, full);
        Tell(record);
        Page.Show();
        Assert.False(Events.IsAnyRewardable());
        uint id = Row.id;
        town.Skip(NetTimer.ToSec(Row.endDate) - NetTimer.Now + 1);
        town.Line.AnswerLast<ReqStatus>(new AnsStatus { eventInfos = [record] });
        Assert.Equal((isListed, isListed), (Events.IsAnyRewardable(), Events.GetCurEventInfo(id) is not null));
        if (isListed)
            Assert.EndsWith("Legs for this reward: 2|25|1|Take", Summary.Reads());
        Assert.False(Box.GetUIComponent<Button>("_btnOpen")!.IsUsable);
    }

    [Theory]
    [InlineData(BattleType.Plunder, 8, 4)]
    [InlineData(BattleType.Single, 8, 2)]
    [InlineData(BattleType.Plunder, 3, 3)]
    [InlineData(BattleType.Plunder, 1, 1)]
    public void Targets_are_distinct_and_end_with_the_lighthouse_and_are_never_mines(BattleType type, int towers, int targets)
    {
        uint mine = ActorDataCollection.inst.FirstRows().First(row => row is BuildingData { defenseType: DEFENSE_TYPE.MINE }).id;
        uint[] ids = [HQ, mine, mine, .. Enumerable.Repeat(Tower, towers)];
        List<OwnBuildingInfo> island = [.. ids.Select((id, i) => new OwnBuildingInfo { uid = i + 1, dataID = id, level = 1 })];
        Events.RefreshEventPoint(isWin: true);
        Events.SetEventBuildingIds(type, island);
        var chosen = Events.CurEventInfos[0].targetBuildingIds;
        Assert.Equal((targets, targets, 1L, 0), (chosen.Count, chosen.Distinct().Count(), chosen[^1], Events.GetEventPts()[0]));
        Assert.All(chosen[..^1], uid => Assert.InRange(uid, 4, ids.Length - 1));
    }
}
