using System.Globalization;
using System.Text.RegularExpressions;

namespace Orvo.ContentBuilder;

/// <summary>
/// Computes the value of one level from a text such as "400 *1.25", "10 +5", "30s|5m|30m *2" or "sand|snow|...": one for each
/// level, the last one growing from then on, or all again from the start.
/// </summary>
static partial class Growth
{
    /// <summary>Computes the value of a level.</summary>
    /// <param name="text">The text of the source, for all levels.</param>
    /// <param name="level">The level, counted from 0.</param>
    /// <param name="levels">The number of levels.</param>
    /// <param name="isWhole">Whether the column takes whole numbers only.</param>
    public static string ValueAt(string text, int level, int levels, bool isWhole = false)
    {
        string[] values = text.Split('|', StringSplitOptions.TrimEntries);
        bool repeats = values[^1] == "...";
        if (repeats)
            return values[level % (values.Length - 1)];
        var rule = GrowthRule().Match(values[^1]);
        if (rule.Success)
            values[^1] = values[^1][..rule.Index].TrimEnd();
        if (level < values.Length)
            return Plain(values[level]);
        if (!rule.Success && values.Length > 1)
            throw new FormatException(
                $"{values.Length} values for {levels} levels; \"|...\" repeats them, \" *1.2\" lets the last one grow");
        if (!rule.Success)
            return Plain(values[0]);
        double by = double.Parse(rule.Groups[2].Value, CultureInfo.InvariantCulture);
        int steps = level - (values.Length - 1);
        return string.Join(',', values[^1].Split(',', StringSplitOptions.TrimEntries)
            .Select(part => Grow(part, rule.Groups[1].Value == "*", by, steps, isWhole)));
    }

    static string Grow(string part, bool multiplied, double by, int steps, bool isWhole)
    {
        double first = Number(part, out bool isTime);
        if (first == 0)
            return "0";
        double value = multiplied ? first * Math.Pow(by, steps) : first + by * steps;
        value = isTime ? RoundTime(value) : multiplied ? Round(value, isWhole) : isWhole ? Math.Round(value) : value;
        return value.ToString("0.####", CultureInfo.InvariantCulture);
    }

    /// <summary>Rounds to numbers that people like to read: 3,840 becomes 3,800.</summary>
    static double Round(double value, bool isWhole)
    {
        if (!isWhole)
            return Math.Round(value, 3);
        double unit = value < 100 ? 1 : value < 1000 ? 5 : Math.Pow(10, Math.Floor(Math.Log10(value)) - 1) / 2;
        return Math.Round(value / unit) * unit;
    }

    static double RoundTime(double seconds)
    {
        double unit = seconds < 60 ? 1 : seconds < 600 ? 30 : seconds < 7200 ? 300 : seconds < 86400 ? 1800 : 21600;
        return Math.Round(seconds / unit) * unit;
    }

    /// <summary>Converts a time with a unit to seconds, which tables hold.</summary>
    static string Plain(string value) =>
        !value.Any(char.IsAsciiDigit) ? value
        : string.Join(',', value.Split(',', StringSplitOptions.TrimEntries).Select(part =>
            TimeText().IsMatch(part) ? Number(part, out _).ToString("0.####", CultureInfo.InvariantCulture) : part));

    static double Number(string part, out bool isTime)
    {
        var time = TimeText().Match(part);
        isTime = time.Success;
        string digits = isTime ? time.Groups[1].Value : part;
        if (!double.TryParse(digits, NumberStyles.Float, CultureInfo.InvariantCulture, out double number))
            throw new FormatException($"\"{part}\" is no number that could grow");
        return number * (isTime ? time.Groups[2].Value switch { "s" => 1, "m" => 60, "h" => 3600, _ => 86400 } : 1);
    }

    [GeneratedRegex(@"\s([*+])(\d+(?:\.\d+)?)$")]
    private static partial Regex GrowthRule();

    [GeneratedRegex(@"^(\d+(?:\.\d+)?)([smhd])$")]
    private static partial Regex TimeText();
}
