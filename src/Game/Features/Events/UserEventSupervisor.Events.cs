using static Orvo.Game.Packet.EventSystem;

namespace Orvo.Game;

/// <summary>The listed events, and the requests for their status, boxes and rewards.</summary>
public sealed partial class UserEventSupervisor
{
    /// <summary>Raised when an answer has brought new records.</summary>
    public event Action? onChangeEvents;

    /// <summary>The server's records of the player's progress in the events.</summary>
    public List<EventInfo> EventInfos { get; } = [];

    /// <summary>
    /// The events that were listed at the server's last answer, in the table's order. One that is over is listed only as long as
    /// the player has something to take.
    /// </summary>
    public List<CurEventInfo> CurEventInfos { get; } = [];

    /// <summary>Whether there is an event that the player can take part in or claim a reward from.</summary>
    public bool isUserEventEnable =>
        IsAnyRewardable() || RefreshCurEventDatas().Exists(static row => !EventRules.IsEnded(row, NetTimer.Now));

    /// <summary>The rows of the events that are listed now.</summary>
    public static List<EventData> RefreshCurEventDatas() => EventRules.Current(NetTimer.Now);

    public static EventSectionGroupData? GetEventSectionGroupData(uint id) => EventSectionGroupDataCollection.inst.First(id);

    public static EventSectionData? GetEventSectionData(uint id) => EventSectionDataCollection.inst.First(id);

    public static List<EventRewardData> GetEventRewardDatas(uint id) => EventRules.Rewards(id);

    /// <summary>The key of a reward's icon. The only item that events give is the hammer, whatever the id says.</summary>
    public static string GetRewardIconKey(REWARD_TYPE type, uint id) => type switch
    {
        REWARD_TYPE.CASH => ResHelper.IconName(RESOURCE_TYPE.CASH),
        REWARD_TYPE.MATERIAL => RewardInfo.IconOf(RewardType.Materia, id),
        REWARD_TYPE.RANDOM_BOX => DataHelper.GetRandomboxData(id)?.sid ?? "",
        REWARD_TYPE.EQUIPMENT_ITEM => RewardInfo.IconOf(RewardType.Equipment, (uint)Constants.BUILD_ACCELERATOR_EQUIPMENT_ID),
        _ => "",
    };

    /// <summary>Whether any event is listed now.</summary>
    public bool IsEventPeriod() => RefreshCurEventDatas().Count > 0;

    public CurEventInfo? GetCurEventInfo(uint id) =>
        CurEventInfos.Cast<CurEventInfo?>().FirstOrDefault(info => info?.data.id == id);

    public EventInfo? GetEventInfo(uint id) => EventInfos.Cast<EventInfo?>().FirstOrDefault(info => info?.idx == id);

    public EventSectionInfo? GetEventSectionInfo(uint id) =>
        EventInfos.SelectMany(static info => info.sec ?? []).FirstOrDefault(section => section?.idx == id);

    public bool IsAnyRewardable() => CurEventInfos.Exists(static info => info.IsRewardable);

    public void RefreshCurEventInfos()
    {
        CurEventInfos.Clear();
        foreach (var row in RefreshCurEventDatas())
            CurEventInfos.Add(new CurEventInfo(row, [.. EventRules.GroupsOf(row).Select(Join)], GetEventInfo(row.id), []));
        CurEventInfos.RemoveAll(static info => info is { IsEventEnd: true, IsRewardable: false });
        onChangeEvents?.Invoke();

        CurGroupInfo Join(EventSectionGroupData group) => new(
            group, [.. EventRules.SectionsOf(group).Select(row => new CurSectionInfo(row, GetEventSectionInfo(row.id)))]);
    }

    /// <summary>Fetches the player's progress in the listed events. The action runs only after a success.</summary>
    public void ReqStatus(Action? action) =>
        Packet.EventSystem.ReqStatus.Send([.. RefreshCurEventDatas().Select(static row => row.id)], ans =>
        {
            if (ans.result != RESULT_CODE.SUCCESS)
                return;
            PCK_ReqStatus(ans);
            action?.Invoke();
        });

    void PCK_ReqStatus(AnsStatus ans)
    {
        EventInfos.Clear();
        EventInfos.AddRange(ans.eventInfos.OfType<EventInfo>());
        RefreshCurEventInfos();
    }

    /// <summary>Opens boxes of an event.</summary>
    /// <param name="id">The event's id.</param>
    /// <param name="repeat">The number of boxes.</param>
    /// <param name="action1">Receives the event's id, the first section that has gained points, and its gain; if none has,
    /// section 0 and the gems.</param>
    /// <param name="action2">Receives the whole answer.</param>
    public void ReqOpenEventBox(uint id, int repeat, Action<uint, uint, int>? action1, Action<AnsRewards>? action2) =>
        Packet.EventSystem.ReqOpenEventBox.Send(id, repeat, AwaitRewards(ans =>
        {
            var first = ans.incrEventPointInfos.FirstOrDefault();
            action1?.Invoke(id, first?.idx ?? 0, first?.incr ?? ans.bill.cash);
            action2?.Invoke(ans);
        }));

    public void ReqEventReward(uint id, Action<AnsRewards>? action) =>
        Packet.EventSystem.ReqEventReward.Send(id, AwaitRewards(action));

    public void ReqSectionReward(uint eid, uint gid, uint sid, Action<AnsRewards>? action) =>
        Packet.EventSystem.ReqSectionReward.Send(eid, gid, sid, AwaitRewards(action));

    /// <summary>Blocks input until the answer has come, so that a double click claims nothing twice.</summary>
    Action<AnsRewards> AwaitRewards(Action<AnsRewards>? onSuccess) => SystemUI.Waiting<AnsRewards>(ans =>
    {
        if (ans.result == RESULT_CODE.SUCCESS)
        {
            PCK_ReqRewards(ans);
            onSuccess?.Invoke(ans);
        }
        else if (Director.ui.AlarmRefusal(ans.result))
        {
            ReqStatus(null);
        }
    });

    void PCK_ReqRewards(AnsRewards ans)
    {
        if (ans.eventInfo is { } fresh)
        {
            EventInfos.RemoveAll(info => info.idx == fresh.idx);
            EventInfos.Add(fresh);
        }
        Director.my!.SetResources(ans.money);
        if (ans.ps.Length > 0)
            Director.my.EarnMateria(ans.ps);
        if (ans.equipments.Length > 0)
            Director.my.EarnEquipment(ans.equipments);
        RefreshCurEventInfos();
    }
}
