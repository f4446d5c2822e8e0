using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>Four weeks of ranked battles, less a break at their end.</summary>
/// <param name="Number">The season in which the world was born is 1.</param>
readonly record struct Season(int Number, long Opens)
{
    public long Closes => NextOpens - Calendar.Break;
    public long NextOpens => Opens + Calendar.SeasonLength;
    public Season Next => new(Number + 1, NextOpens);

    public bool IsOpenAt(long time) => time >= Opens && time < Closes;

    /// <param name="number">The number of the round in this season, from 1.</param>
    public Round Round(int number) => new(this, number);

    public Wire.SeasonInfo ToRecord(long now) => new()
    {
        season = Number, name = Number.ToString(), openTime = Opens, closeTime = Closes,
        seasonRound = (int)long.Clamp((now - Opens) / Calendar.Week + 1, 1, Calendar.RoundsInSeason),
    };
}

/// <summary>One week of a season. The last one ends with the season.</summary>
/// <param name="Number">The number of the round in its season, from 1.</param>
readonly record struct Round(Season Season, int Number)
{
    /// <summary>The number of the round across all seasons, from 1.</summary>
    public int Id => (Season.Number - 1) * Calendar.RoundsInSeason + Number;

    public long Begins => Season.Opens + (Number - 1) * Calendar.Week;
    public long Ends => long.Min(Begins + Calendar.Week, Season.Closes);
    public Round Next => Number < Calendar.RoundsInSeason ? new(Season, Number + 1) : new(Season.Next, 1);
}

/// <summary>Days, weeks, seasons and rounds, all in UTC. Weeks begin on Monday.</summary>
/// <param name="born">The second of the world's first start.</param>
sealed class Calendar(long born)
{
    public const int RoundsInSeason = 4;
    public const long Minute = 60, Hour = 3600, Day = 24 * Hour, Week = 7 * Day;
    public const long SeasonLength = RoundsInSeason * Week, Break = 2 * Hour;

    /// <summary>The opening of the first possible season: Monday, 12 January 1970.</summary>
    const long FirstOpening = 11 * Day;

    public long Born => born;

    /// <summary>The beginning of the day.</summary>
    public static long DayOf(long time) => time - time % Day;

    /// <summary>The beginning of the week.</summary>
    public static long WeekOf(long time) => Floor(time, Week);

    /// <summary>The season at a time. The break at its end belongs to it.</summary>
    public Season SeasonAt(long time) => new(
        (int)((Floor(time, SeasonLength) - Floor(born, SeasonLength)) / SeasonLength) + 1, Floor(time, SeasonLength));

    public Season Season(int number) => new(number, Floor(born, SeasonLength) + (number - 1) * SeasonLength);

    /// <summary>The round at a time. The break at the season's end belongs to its last round.</summary>
    public Round RoundAt(long time) => SeasonAt(time).Round((int)((time - Floor(time, SeasonLength)) / Week) + 1);

    public Round Round(int id) => Season((id - 1) / RoundsInSeason + 1).Round((id - 1) % RoundsInSeason + 1);

    static long Floor(long time, long period) => time - ((time - FirstOpening) % period + period) % period;
}
