/*
 * Checks how SV takes its values from a StaticTable by key name and turns each text into the type
 * of its property. The constructor gives every key an entry; a test then changes or removes single
 * entries and calls SV.Initialize afterwards, because the values are read during that call. The
 * stage supplies the display and the pointers that the drag threshold depends on.
 */
using System.Globalization;
using Orvo.Runtime;

namespace Orvo.Game.Tests;

public sealed class ClientValueTests : IDisposable
{
    readonly Stage stage = new();
    readonly GameContext game = new();
    readonly StaticTable table = new();

    public ClientValueTests()
    {
        // Running numbers make the entries differ, so a value read from another key's entry would
        // be noticed.
        int value = 0;
        foreach (var key in SV.GetKeys())
            table.InsertData(key.Name)!.data = (++value).ToString(CultureInfo.InvariantCulture);
    }

    public void Dispose()
    {
        game.Dispose();
        stage.Dispose();
    }

    [Fact]
    public void Every_value_comes_from_the_entry_of_its_name()
    {
        SV.Initialize(table);
        Assert.NotEmpty(table.dataList);
        Assert.All(SV.GetKeys(), key => Assert.Equal(table[key.Name], $"{key.GetValue(null)}"));
    }

    /// <summary>
    /// 7.9 becomes 0 for a whole number and is not cut to 7. 9007199254740993 is 2^53 + 1, which a
    /// double cannot hold, so it has to be read as a long.
    /// </summary>
    [Theory]
    [InlineData("GamePlayTimeWarning", "abc", 0f)]
    [InlineData("GamePlayTimeWarning", "7.5", 7.5f)]
    [InlineData("ComparePageRevisionFactor", "7.9", 0)]
    [InlineData("NetworkRequestDelayTime", "9007199254740993", 9007199254740993L)]
    [InlineData("NetworkTopRankerRequestWaitTime", null, 0.0)]
    public void What_does_not_fit_its_type_is_zero(string key, string? text, object value)
    {
        table.FindData(key)!.data = text;
        SV.Initialize(table);
        Assert.Equal(value, typeof(SV).GetProperty(key)!.GetValue(null));
    }

    [Fact]
    public void Distances_follow_from_the_values()
    {
        table.FindData("CameraMinDistance")!.data = "1.5";
        table.FindData("CameraMaxDistance")!.data = "4";
        table.FindData("DragThresholdCM")!.data = "0.5";
        // 0.5 cm at 326 points per inch is 0.5 / 2.54 * 326 = 64.2, hence 64, and the pointers
        // must receive the same threshold.
        stage.Parts.Get<Display>().PointsPerInch = 326;
        SV.Initialize(table);
        Assert.Equal((2.5f, 64), (SV.ui3DDistanceDelta, SV.DragThreshold));
        Assert.Equal(64, stage.Parts.Get<Pointers>().DragThreshold);
    }

    [Fact]
    public void A_missing_value_is_named()
    {
        table.RemoveData("MissileMissTime");
        Assert.Contains("MissileMissTime", Assert.Throws<InvalidDataException>(() => SV.Initialize(table)).Message);
        // A value that has its entry is set even though the call ends in an exception.
        Assert.Equal(table["MissileMissAccel"], $"{SV.MissileMissAccel}");
        Assert.Throws<InvalidDataException>(() => SV.Initialize(null));
    }

    [Theory]
    [InlineData("yes", true)]
    [InlineData(" FALSE ", false)]
    [InlineData("", false)]
    [InlineData(null, false)]
    public void Flags_are_true_unless_they_say_otherwise(string? text, bool flag) =>
        Assert.Equal(flag, new StaticData { data = text }.AsBool);
}
