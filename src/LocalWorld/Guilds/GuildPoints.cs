namespace Orvo.LocalWorld;

/// <summary>Guild points of this week and the last, which is as far back as chests can be opened.</summary>
sealed class PointsByDay
{
    /// <summary>The points of each day, by its beginning.</summary>
    public Dictionary<long, int> Days = [];

    public void Add(long time, int points)
    {
        long day = Calendar.DayOf(time), oldest = Calendar.WeekOf(time) - Calendar.Week;
        Days[day] = Days.GetValueOrDefault(day) + points;
        Days = Days.Where(each => each.Key >= oldest).ToDictionary();
    }

    public int In(long from, long length) =>
        Days.Where(each => each.Key >= from && each.Key < from + length).Sum(each => each.Value);
}

/// <summary>
/// The guild points of computer captains: 0 to 16 once a day, at the captain's usual hour. Every 17 days hold each of these
/// numbers once, in an order that <see cref="Fortune"/> decides. So ten years are added up as fast as ten days.
/// </summary>
static class CaptainPoints
{
    const int Cycle = 17, PerCycle = Cycle * (Cycle - 1) / 2;

    /// <param name="until">The first second that does not count.</param>
    public static int Between(long uid, long from, long until) =>
        until > from ? (int)(Before(uid, until) - Before(uid, from)) : 0;

    static long Before(long uid, long time)
    {
        long days = (time - ComputerCaptain.HabitOf(uid) + Calendar.Day - 1) / Calendar.Day;
        var (cycles, rest) = long.DivRem(days, Cycle);

        // The cycle is a prime, so any stride visits each number once.
        var dice = Fortune.Of("guild points", uid, cycles);
        var (first, stride) = (dice.Range(0, Cycle), dice.Range(1, Cycle));
        long sum = cycles * PerCycle;
        for (int day = 0; day < rest; day++)
            sum += (first + day * stride) % Cycle;
        return sum;
    }
}
