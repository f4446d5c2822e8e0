using Orvo.Game;
using static Orvo.Game.Packet.EventSystem;

namespace Orvo.LocalWorld;

/// <summary>The status of events, their boxes and their rewards.</summary>
sealed class EventDesk : Desk
{
    /// <summary>
    /// An event may end, or another device may claim, while its page is open. Unlike ERROR this code does not send the player to
    /// the title: the page tells it and asks for the status again.
    /// </summary>
    const RESULT_CODE NotNow = RESULT_CODE.FAIL_TO_ACHIEVE;

    public AnsStatus Status(ReqStatus ask) => new()
    {
        eventInfos =
        [
            .. EventRules.Current(Now).Where(row => ask.EIDX?.Contains(row.id) == true)
                .Select(row => Me.ProgressIn(row).ToRecord(row)),
        ],
    };

    public AnsRewards Open(ReqOpenEventBox ask)
    {
        var (row, progress) = Started(ask.EIDX);
        Refusal.Unless(
            EventRules.IsInPlay(row, Now) && ask.REPEAT > 0 && ask.REPEAT <= EventRules.BoxesFor(row, progress.Pennants), NotNow);
        progress.Pennants -= ask.REPEAT * row.requiredPointForBox;
        var (gains, gems) = (new OrderedDictionary<uint, int>(), new List<EventRewardData>());
        var consolation = EventRules.Rewards(EventRules.ConsolationRewards);
        for (int box = 0; box < ask.REPEAT; box++)
        {
            if (EventRules.SectionsOf(row).FirstOrDefault(section => !progress.IsFull(section)) is not { } open)
            {
                gems.AddRange(consolation);
                continue;
            }
            // Each box has its own random draw, so that it makes no difference how many are opened at once.
            int[] amounts = open.sectionPointNumByBox ?? [1];
            int gain = int.Min(amounts[Me.NextChance().Range(0, amounts.Length)], progress.Missing(open));
            progress.Points.Put(open.id, gain);
            gains[open.id] = gains.GetValueOrDefault(open.id) + gain;
        }
        var answer = Pay(row, gems);
        answer.incrEventPointInfos = [.. gains.Select(gain => new Wire.IncrEventPointInfo { idx = gain.Key, incr = gain.Value })];
        return answer;
    }

    public AnsRewards Take(ReqSectionReward ask)
    {
        var (row, progress) = Started(ask.EIDX);
        var section = EventRules.GroupsOf(row).Where(group => group.id == ask.GIDX).SelectMany(EventRules.SectionsOf)
            .FirstOrDefault(section => section.id == ask.SIDX);
        Refusal.Unless(section is not null && progress.IsFull(section) && progress.TakenSections.Add(section.id), NotNow);
        return Pay(row, EventRules.Rewards(section.eventRewardId));
    }

    public AnsRewards Take(ReqEventReward ask)
    {
        var (row, progress) = Started(ask.EIDX);
        var rewards = progress.TotalRewards(row);
        Refusal.Unless(EventRules.IsEnded(row, Now) && rewards.Count > 0 && !progress.IsTaken, NotNow);
        progress.IsTaken = true;
        return Pay(row, rewards);
    }

    (EventData, EventProgress) Started(uint id)
    {
        var row = EventDataCollection.inst.First(id);
        Refusal.Unless(row is not null && EventRules.IsStarted(row, Now), NotNow);
        return (row, Me.JoinEvent(row));
    }

    /// <summary>Chests are opened here: the client books only the resources, parts and items of the answer.</summary>
    AnsRewards Pay(EventData row, List<EventRewardData> rewards)
    {
        var cards = rewards.Where(reward => reward.rewardType == REWARD_TYPE.RANDOM_BOX)
            .SelectMany(chest => Draw(chest.rewardId, chest.rewardValue)).ToList();
        var goods = Goods.Of(cards);
        foreach (var reward in rewards.Select(EventRules.GoodsOf).OfType<RewardInfo>())
            goods.Add(reward);
        Me.Receive(goods);
        return new()
        {
            eventInfo = Me.ProgressIn(row).ToRecord(row), bill = goods.Resources.ToMoney(), money = Money,
            ps = goods.Materials.ToMaterials(), equipments = goods.Items.ToItems(), rboxes = cards.ToBoxes(),
        };
    }
}
