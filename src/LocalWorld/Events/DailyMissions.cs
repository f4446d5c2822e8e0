using Orvo.Game;
using static Orvo.Game.DAILYMISSION_TYPE;
using static Orvo.Game.OrvoC;

namespace Orvo.LocalWorld;

/// <summary>Counts battles for the missions of the day. Other deeds are counted by their desks.</summary>
sealed class DailyMissions : Feature
{
    public override IEnumerable<(string Word, Func<string, Order> Read)> Orders =>
    [
        ("mission", Order.Player(ReadCount, (me, _, count) =>
            (me.Missions = me.MissionsToday()).Counts[count.Type] = count.Value)),
        ("attended", Order.Player(Order.Number, (me, _, days) => Attend(me, days))),
        ("letters", Order.Player(Order.Number, (me, _, count) => Mail(me, count))),
    ];

    public override void Count(Account me, Fought battle, PacketAnsWeb answer)
    {
        if (battle.Type is not (BattleType.Single or BattleType.Plunder or BattleType.Revenge or BattleType.Ranked))
            return;
        me.CountMission(PVPPLAY, battle.Type == BattleType.Single ? 0 : 1);
        me.CountMission(SEASONSCOREAQUIRE, Realm.Get<SeasonPass>().PointsOf(me, battle));
        me.CountMission(ITEMUSE, battle.Skills.Distinct().Count());
        me.CountMission(RESOURCERAID, ResHelper.GetTotalValue(battle.Loot));
        me.CountMission(CHESTOPEN, battle.HasChests ? 1 : 0);
    }

    /// <summary>For developers: marks so many days of both login calendars as taken, the last one yesterday.</summary>
    static void Attend(Account me, int days)
    {
        me.FirstWeek = new Tally(int.Min(days, MyAttendanceNew.maxDay), Now - Calendar.Day);
        me.Month = new Tally((days - 1) % MyAttendanceMonthly.maxDay + 1, Now - Calendar.Day);
    }

    /// <summary>Sends so many letters, with every kind of parcel in turn.</summary>
    static void Mail(Account me, int count)
    {
        var parcels = PostItemDataCollection.inst.FirstRows().FindAll(parcel => parcel.openLimitLv == 0);
        foreach (var parcel in Enumerable.Range(0, count).Select(i => parcels[i % parcels.Count]))
            me.Mail("POST_THANKS", parcel, ResHelper.IsResType(parcel.itemType) ? 50 : 1, Now);
    }

    /// <summary>Reads a type of mission and a count, such as "PVPPLAY:3".</summary>
    static (DAILYMISSION_TYPE Type, int Value) ReadCount(string text) => text.Split(':') is [var type, var value]
        ? (Conditions.Word<DAILYMISSION_TYPE>(type), Order.Number(value))
        : throw new FormatException($"\"{text}\" is no type of mission with its count, such as PVPPLAY:3.");
}
