/*
 * Checks the texts that TextHelper makes of times, numbers, amounts and prices, and the colours
 * that UIHelper reads from hex digits. The constructor loads short unit texts, so a result such as
 * "1d 1h" shows which units were chosen. SampleTexts, at the end, serves other tests too: it
 * builds a table's content with Save and hands it to Load, and the context that holds the tables
 * must exist by then.
 */
using Orvo.Runtime;

namespace Orvo.Game.Tests;

public sealed class TextHelperTests : IDisposable
{
    readonly Stage stage = new();
    readonly GameContext context = new();

    public TextHelperTests() => SampleTexts.Load(
        ("COMMON_DAY", "{0}d"), ("COMMON_HOUR", "{0}h"), ("COMMON_MINUTE", "{0}m"), ("COMMON_SECOND", "{0}s"),
        ("COMMON_GOLD", "Gold"));

    public void Dispose()
    {
        context.Dispose();
        stage.Dispose();
    }

    /// <summary>
    /// Takes the two largest units that are not zero: 3725 is 1h 2m 5s and loses its seconds, while
    /// 86,405 skips hours and minutes and gives "1d 5s". With viewZero, a lone unit is followed by
    /// "0s".
    /// </summary>
    [Theory]
    [InlineData(0, false, "0s")]
    [InlineData(59, false, "59s")]
    [InlineData(60, false, "1m")]
    [InlineData(3600, false, "1h")]
    [InlineData(3600, true, "1h 0s")]
    [InlineData(3725, false, "1h 2m")]
    [InlineData(90_000, false, "1d 1h")]
    [InlineData(86_405, false, "1d 5s")]
    public void Two_units_at_most(long seconds, bool viewZero, string expected) =>
        Assert.Equal(expected, TextHelper.GetTimeText2Digit(seconds, viewZero));

    /// <summary>
    /// The digit is the smallest unit shown, from 1 for days to 4 for seconds. Zeros after the
    /// first unit are kept, except for seconds, which need viewZero. 59 seconds down to minutes
    /// leave nothing, hence the empty text.
    /// </summary>
    [Theory]
    [InlineData(90_061, 4, false, "1d 1h 1m 1s")]
    [InlineData(86_400, 4, false, "1d 0h 0m")]
    [InlineData(86_400, 4, true, "1d 0h 0m 0s")]
    [InlineData(86_400, 1, false, "1d")]
    [InlineData(3_600, 3, false, "1h 0m")]
    [InlineData(59, 3, false, "")]
    [InlineData(59, 4, false, "59s")]
    public void Down_to_the_wanted_unit(long seconds, int digit, bool viewZero, string expected) =>
        Assert.Equal(expected, TextHelper.GetTimeTextAll(seconds, digit, viewZero));

    /// <summary>
    /// Less than a minute counts as "1m", or as nothing with hideMinute. That flag does not touch
    /// longer times: 150 seconds still give "2m".
    /// </summary>
    [Theory]
    [InlineData(86_400, false, "1d 1h")]
    [InlineData(7_200, false, "2h 0m")]
    [InlineData(30, false, "1m")]
    [InlineData(30, true, "")]
    [InlineData(150, true, "2m")]
    public void Roughly(long seconds, bool hideMinute, string expected) =>
        Assert.Equal(expected, TextHelper.GetMinuteTime(seconds, hideMinute));

    /// <summary>
    /// Only the seconds are padded: 185 is 3 * 60 + 5, so "3:05".
    /// </summary>
    [Theory]
    [InlineData(65, "1:05")]
    [InlineData(185, "3:05")]
    [InlineData(600, "10:00")]
    public void The_battle_clock(long seconds, string expected) => Assert.Equal(expected, TextHelper.GetTimeDigitalType(seconds));

    /// <summary>
    /// The type of the boxed number picks the overload: 1234567 is an int, 123_456_789_012 a long
    /// and 0.5f a float. int.MinValue is here because its positive value does not fit into an int.
    /// </summary>
    [Theory]
    [InlineData("NumberText", 1234567, "1,234,567")]
    [InlineData("NumberText", -1234, "-1,234")]
    [InlineData("NumberText", int.MinValue, "-2,147,483,648")]
    [InlineData("NumberText", 0, "0")]
    [InlineData("NumberText", 123_456_789_012, "123,456,789,012")]
    [InlineData("NumberText", 1234.567f, "1,234.57")]
    [InlineData("NumberText", 0.5f, "0.5")]
    [InlineData("SignedNumberText", 1500, "+1,500")]
    [InlineData("SignedNumberText", 0, "+0")]
    [InlineData("SignedNumberText", 2.5f, "+2.5")]
    [InlineData("NonZeroSignedNumberText", 7, "+7")]
    [InlineData("NonZeroSignedNumberText", 0, "0")]
    [InlineData("ZeroSignedNumberText", 0, "-0")]
    [InlineData("GetMMRText", 25, "o +25")]
    public void Numbers(string operation, object number, string expected) =>
        Assert.Equal(expected, typeof(TextHelper).GetMethod(operation, [number.GetType()])!.Invoke(null, [number]));

    /// <summary>
    /// What was reached is cut to the goal, so 36 of 10 reads "10/10".
    /// </summary>
    [Theory]
    [InlineData(1500, 2000, "1,500/2,000")]
    [InlineData(36, 10, "10/10")]
    public void Progress_never_passes_its_goal(int reached, int goal, string expected) =>
        Assert.Equal(expected, TextHelper.ProgressText(reached, goal));

    [Fact]
    public void Amounts_that_are_lacking_are_red()
    {
        // Having exactly the amount is enough, so 1200 of 1200 has no colour. 5 of 4 is lacking,
        // but shows white as long as the table has no red.
        Assert.Equal("a 1,200 <color=#FFFFFF>5</color>",
            $"{TextHelper.GetResourceTextWithIcon(RESOURCE_TYPE.GOLD, 1200, 1200)} {TextHelper.GetResourceText(5, 4)}");
        ColorTable.inst = new ColorTable();
        ColorTable.inst.InsertData("common_red")!.color = new Colour(1, 0.5f, 0);
        // Amounts of zero are left out. The first needs 5 of 9 and stays plain; the fourth needs 7
        // of 6 and gets the colour set above, whose green of 0.5 becomes 80 in hex. The last
        // argument puts each on its own line.
        Assert.Equal(
            "a 5\nd <color=#FF8000>7</color>", TextHelper.GetResourcesTextWithIcon([5, 0, 0, 7, 0], [9, 9, 9, 6, 9], true));
        Assert.Equal("b +3 c -2", TextHelper.GetResourcesSignedTextWithIcon([0, 3, -2, 0, 0], false));
        Assert.Equal("Gold", TextHelper.GetResourceTypeText(RESOURCE_TYPE.GOLD));
        Assert.Equal("￦ 1,200", TextHelper.GetCurrencySymbol(23, 1200));
        // Number 15 yields no symbol, but the space before the amount stays.
        Assert.Equal(" 9.99", TextHelper.GetCurrencySymbol(15, 9.99f));
    }

    /// <summary>
    /// Eight digits end with the alpha, where hex 80 is 128 of 255; with six it is 1. The "#" may
    /// be missing, and text that is no hex colour gives white.
    /// </summary>
    [Theory]
    [InlineData("#FF000080", 1, 0, 0, 128 / 255f)]
    [InlineData("00FF00", 0, 1, 0, 1)]
    [InlineData("green", 1, 1, 1, 1)]
    public void Colours_from_digits(string text, float red, float green, float blue, float alpha) =>
        Assert.Equal(new Colour(red, green, blue, alpha), UIHelper.GetColorFromHex(text));
}

/// <summary>Replaces the tables of texts by a few sample texts.</summary>
static class SampleTexts
{
    public static void Load(params (string Key, string Text)[] texts)
    {
        var table = LocalTextDataCollection.inst;
        table.Load(table.Save("", [.. texts.Select(text => new LocalTextData { sid = text.Key, text = text.Text })]));
    }

    public static void LoadSystem(params (string Key, string Text)[] texts)
    {
        var table = LocalSystemTextDataCollection.inst;
        table.Load(table.Save("", [.. texts.Select(text => new LocalSystemTextData { sid = text.Key, text = text.Text })]));
    }
}
