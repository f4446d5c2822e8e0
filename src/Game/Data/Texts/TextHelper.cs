using System.Globalization;
using System.Text;

namespace Orvo.Game;

/// <summary>Formats numbers, durations and amounts for players.</summary>
public static class TextHelper
{
    // The formats for positive, negative and zero.
    const string Whole = "#,###,###,##0;-#,###,###,##0;0";
    const string Real = "#,###,##0.##;-#,###,##0.##;0";

    public static string GetTimeText2Digit(long seconds, bool viewZero) => GetTimeSpanText(Span(seconds), 2, viewZero);

    /// <summary>Formats a duration with at most this number of units, the largest first; units that are 0 are left out.</summary>
    public static string GetTimeSpanText(TimeSpan span, int digit, bool viewZero) =>
        WriteTimeSpan(new StringBuilder(), span, digit, viewZero).ToString();

    /// <summary>
    /// Writes the same text as <see cref="GetTimeText2Digit"/> into a builder, whose contents it replaces: for running clocks.
    /// </summary>
    public static StringBuilder WriteTime2Digit(StringBuilder to, long seconds, bool viewZero) =>
        WriteTimeSpan(to.Clear(), Span(seconds), 2, viewZero);

    static StringBuilder WriteTimeSpan(StringBuilder to, TimeSpan span, int digit, bool viewZero)
    {
        var text = new Units(to, digit);
        if (span.Days != 0)
            text.Add("COMMON_DAY", span.Days);
        if (span.Hours != 0)
            text.Add("COMMON_HOUR", span.Hours);
        if (span.Minutes != 0)
            text.Add("COMMON_MINUTE", span.Minutes);
        if (text.Count == 0 || span.Seconds != 0 || viewZero)
            text.Add("COMMON_SECOND", span.Seconds);
        return to;
    }

    public static string GetTimeTextAll(long seconds, int digit, bool viewZero) =>
        GetTimeSpanTextAll(Span(seconds), digit, viewZero);

    /// <summary>
    /// Formats a duration from the largest unit that is not 0 down to the smallest wanted: 1 stands for days, 2 for hours, 3 for
    /// minutes, 4 for seconds.
    /// </summary>
    public static string GetTimeSpanTextAll(TimeSpan span, int digit, bool viewZero)
    {
        var text = new Units(int.MaxValue);
        if (digit >= 1 && span.Days >= 1)
            text.Add("COMMON_DAY", span.Days);
        if (digit >= 2 && (text.Count > 0 || span.Hours >= 1))
            text.Add("COMMON_HOUR", span.Hours);
        if (digit >= 3 && (text.Count > 0 || span.Minutes >= 1))
            text.Add("COMMON_MINUTE", span.Minutes);
        if (digit >= 4 && (viewZero || span.Seconds > 0))
            text.Add("COMMON_SECOND", span.Seconds);
        return text.ToString();
    }

    /// <summary>Formats how long ago a second of the server's clock was.</summary>
    public static string Ago(long time) => NetTimer.Now - time < 60
        ? LocalHelper.GetText("COMMON_JUST_NOW")
        : LocalHelper.GetTextFormat("COMMON_AGO", GetMinuteTime(NetTimer.Now - time, false));

    /// <summary>
    /// Formats a duration roughly, with one or two units and without seconds: less than a minute becomes a minute, or nothing.
    /// </summary>
    public static string GetMinuteTime(long seconds, bool hideMinute) =>
        WriteMinuteTime(new StringBuilder(), seconds, hideMinute).ToString();

    /// <summary>Writes the same text as <see cref="GetMinuteTime"/> into a builder, whose contents it replaces.</summary>
    public static StringBuilder WriteMinuteTime(StringBuilder to, long seconds, bool hideMinute)
    {
        var span = Span(seconds);
        var text = new Units(to.Clear(), 2);
        if (span.Days != 0)
        {
            text.Add("COMMON_DAY", span.Days);
            text.Add("COMMON_HOUR", span.Hours == 0 ? 1 : span.Hours);
        }
        else if (span.Hours >= 1)
        {
            text.Add("COMMON_HOUR", span.Hours);
            text.Add("COMMON_MINUTE", span.Minutes);
        }
        else if (!hideMinute)
            text.Add("COMMON_MINUTE", span.Minutes == 0 ? 1 : span.Minutes);
        else if (span.Minutes >= 1)
            text.Add("COMMON_MINUTE", span.Minutes);
        return to;
    }

    /// <summary>Formats the battle clock: 185 s become 3:05.</summary>
    public static string GetTimeDigitalType(long seconds) => Format("{0}:{1:00}", seconds / 60, seconds % 60);

    static TimeSpan Span(long seconds) =>
        TimeSpan.FromSeconds(long.Clamp(seconds, (long)TimeSpan.MinValue.TotalSeconds, (long)TimeSpan.MaxValue.TotalSeconds));

    // Integers have methods of their own: as a float, a large one would lose its last digits.

    public static string NumberText(long number) => number.ToString(Whole, CultureInfo.InvariantCulture);

    public static string NumberText(float number) => number.ToString(Real, CultureInfo.InvariantCulture);

    public static string SignedNumberText(long number) =>
        number.ToString("+#,###,###,##0;-#,###,###,##0;+0", CultureInfo.InvariantCulture);

    public static string SignedNumberText(float number) =>
        number.ToString("+#,###,##0.##;-#,###,##0.##;+0", CultureInfo.InvariantCulture);

    public static string NonZeroSignedNumberText(int number) =>
        number.ToString("+#,###,###,##0;-#,###,###,##0;0", CultureInfo.InvariantCulture);

    public static string ZeroSignedNumberText(int number) =>
        number.ToString("+#,###,###,##0;-#,###,###,##0;-0", CultureInfo.InvariantCulture);

    public static string SlashNumberText(int own, int need) => $"{NumberText(own)}/{NumberText(need)}";

    /// <summary>The progress towards a goal, which never exceeds it.</summary>
    public static string ProgressText(long reached, long goal, string between = "/") =>
        NumberText(long.Min(reached, goal)) + between + NumberText(goal);

    public static string SlashNumberText(
        int own, int need, Runtime.Colour enough, Runtime.Colour lacked, Runtime.Colour normal) =>
        UIHelper.ColorHashCode(NumberText(own), own >= need ? enough : lacked)
        + UIHelper.ColorHashCode("/" + NumberText(need), normal);

    public static string GetMMRText(int mmr) => "o " + NonZeroSignedNumberText(mmr);

    public static string GetResourceTypeText(RESOURCE_TYPE type) => type switch
    {
        RESOURCE_TYPE.GOLD => LocalHelper.GetText("COMMON_GOLD"),
        RESOURCE_TYPE.WOOD => LocalHelper.GetText("COMMON_WOOD"),
        RESOURCE_TYPE.TITANIUM => LocalHelper.GetText("COMMON_TITANIUM"),
        RESOURCE_TYPE.FUEL => LocalHelper.GetText("COMMON_FUEL"),
        RESOURCE_TYPE.CASH => LocalHelper.GetText("COMMON_CASH"),
        _ => "",
    };

    /// <summary>An amount with its resource's name, in the order of the player's language.</summary>
    public static string GetAmountText(RESOURCE_TYPE type, int amount) =>
        LocalHelper.GetTextFormat("COMMON_AMOUNT", NumberText(amount), GetResourceTypeText(type));

    /// <summary>The letter that stands for a resource in an icon font; null for any other type.</summary>
    public static string? GetResourceIcon(RESOURCE_TYPE type) => GetResourceIcon((int)type);

    public static string? GetResourceIcon(int type) => type is >= 0 and < 5 ? "abcde".Substring(type, 1) : null;

    public static string GetResourceText(int need, int own) => RedIf(own < need, NumberText(need));

    public static string GetResourceText(RESOURCE_TYPE type, int amount) => NumberText(amount);

    public static string GetResourceTextWithIcon(RESOURCE_TYPE type, int need, int own) =>
        $"{GetResourceIcon(type)} {GetResourceText(need, own)}";

    public static string GetResourceTextWithIcon(RESOURCE_TYPE type, int amount) =>
        $"{GetResourceIcon(type)} {NumberText(amount)}";

    public static string GetResourcesTextWithIcon(int[] needed, int[] owned, bool isLineFeed) =>
        Join(needed, isLineFeed, (type, need) => RedIf(owned[type] < need, NumberText(need)));

    public static string GetResourcesTextWithIcon(int[] amounts, bool isLineFeed) =>
        Join(amounts, isLineFeed, (_, amount) => RedIf(amount < 0, NumberText(amount)));

    public static string GetResourcesSignedTextWithIcon(int[] amounts, bool isLineFeed) =>
        Join(amounts, isLineFeed, (_, amount) => SignedNumberText(amount));

    static string Join(int[] amounts, bool isLineFeed, Func<int, int, string> text) =>
        string.Join(isLineFeed ? '\n' : ' ', Enumerable.Range(0, int.Min(amounts.Length, 5)).Where(type => amounts[type] != 0)
            .Select(type => $"{GetResourceIcon(type)} {text(type, amounts[type])}"));

    static string RedIf(bool lacks, string text) => lacks ? UIHelper.ColorHashCode(text, "common_red") : text;

    public static string GetCurrencySymbol(int systemLanguage, float amount) =>
        $"{GetCurrencySymbol(systemLanguage)} {NumberText(amount)}";

    public static string GetCurrencySymbol(int systemLanguage) => systemLanguage switch { 10 => "＄", 23 => "￦", _ => "" };

    public static string GetArmsLevel(ArmsInfo info) => GetArmsLevel(info.curData, checkMax: info.isMaxLevel);

    public static string GetArmsLevel(ArmsData data, bool checkMax) =>
        checkMax && DataHelper.GetNextLevelActorData(data) is null
            ? LocalHelper.GetText("COMMON_MAX")
            : Format("{0}", data.lv);

    public static string GetRoundPointType(OrvoC.BattleRoundPointType type) => type switch
    {
        OrvoC.BattleRoundPointType.Star => LocalHelper.GetText("UI_BATTLE_RESULT_STAR_SCORE"),
        OrvoC.BattleRoundPointType.Building => LocalHelper.GetText("UI_BATTLE_RESULT_BUILDING_SCORE"),
        OrvoC.BattleRoundPointType.LeftTime => LocalHelper.GetText("UI_BATTLE_RESULT_TIME_SCORE"),
        _ => "",
    };

    static string Format(string format, params ReadOnlySpan<object?> args) =>
        string.Format(CultureInfo.InvariantCulture, format, args);

    /// <summary>Formats a duration in the player's language, unit by unit, until the maximum number is reached.</summary>
    struct Units(StringBuilder text, int most)
    {
        const string Number = "{0}";

        public Units(int most) : this(new StringBuilder(), most) { }

        public int Count { get; private set; }

        public void Add(string key, int number)
        {
            if (Count >= most)
                return;
            if (Count++ > 0)
                text.Append(' ');
            var unit = LocalHelper.GetText(key).AsSpan();
            if (unit.IndexOf(Number) is >= 0 and var at) // by hand, since formatting would box the number
                text.Append(unit[..at]).Append(number).Append(unit[(at + Number.Length)..]);
            else
                text.Append(LocalHelper.GetTextFormat(key, number));
        }

        public override readonly string ToString() => text.ToString();
    }
}
