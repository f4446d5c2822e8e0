/*
 * Checks the way of table rows to bytes and back: the cipher, the order of columns, damaged files,
 * and the text forms that people read and type. The usual path is Save to bytes, Load from them,
 * then Find or Rows on the same table. Where the format itself is at stake, the bytes are written
 * by hand and pass through Enciphered first. xunit makes a new instance for each case, so each one
 * starts with a GameContext of its own and tables that nothing has loaded.
 */
namespace Orvo.Game.Tests;

public sealed class TableTests : IDisposable
{
    readonly GameContext game = new();

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(0x96, 5, 0xB4)]
    [InlineData(0x96, 8, 0x96)]
    [InlineData(0x01, 1, 0x80)]
    [InlineData(0x80, 0xFF, 0x01)]
    public void Cipher_turns_bytes_by_the_low_bits_of_the_key(byte hidden, byte key, byte plain)
    {
        // Decode turns a byte right by the low three bits of its key byte: 0x96 by 5 gives 0xB4, 8
        // counts as 0 and 0xFF as 7. The 0x55 lies beyond the size of 1 and must stay.
        byte[] bytes = [hidden, 0x55];
        Assert.True(EncryptRoll.Decode(bytes, 1, [key]));
        Assert.Equal([plain, 0x55], bytes);
        EncryptRoll.Encode(bytes, 1, [key]);
        Assert.Equal([hidden, 0x55], bytes);
    }

    [Fact]
    public void Cipher_starts_its_key_again_and_does_nothing_for_no_size()
    {
        byte[] bytes = [1, 1, 1, 1];
        Assert.True(EncryptRoll.Encode(bytes, -3, "ab"));
        // The key has three bytes for four, so the ones turn left by 1, 2, 3 and again 1. A change
        // made by the negative size above would show up here too.
        EncryptRoll.Encode(bytes, 4, [1, 2, 3]);
        Assert.Equal([2, 4, 8, 2], bytes);
    }

    /// <summary>
    /// Values lie in a file in this order, so it is part of the format. By plain character codes
    /// buildTime would come before buildingCategory; in upper case eventBuildingCount would come
    /// before event_Notice, as the underscore lies between the two cases.
    /// </summary>
    [Theory]
    [InlineData("BuildingData", 80, "buildCost buildingCategory buildingType buildTime bundleName")]
    [InlineData("BuildingData", 80, "requiredBuildingLv requirePlayerLv resourceProtectionPercent")]
    [InlineData("UnitData", 56, "ammoId armsInstantCost")]
    [InlineData("ArmsData", 39, "lv lvGrade materialCost")]
    [InlineData("WorldmapData", 29, "reward1 reward2 reward3 rewardBox1")]
    [InlineData("EventData", 23, "event_Notice eventBuildingCount")]
    [InlineData("IconData", 9, "UIImg4 UIImgResource0")]
    [InlineData("BuffData", 4, "buffType id referId referTable")]
    public void Columns_follow_their_names_in_lower_case(string rowClass, int count, string inOrder)
    {
        var layout = DataTables.All.Select(table => table.FindLayout(rowClass)).Single(found => found is not null)!;
        Assert.Equal(count, layout.Columns.Count);
        Assert.Contains(inOrder, string.Join(' ', layout.Columns.Select(column => column.Name)));
    }

    [Fact]
    public void A_file_is_read_byte_by_byte_as_it_was_agreed()
    {
        // Numbers take four bytes, lowest first, and a text has its length before it. The row
        // follows in column order: buffType 2, id 7, referId 0x2C + 256 = 300, referTable 1. The
        // 99 left over at the end is no error.
        byte[] file =
        [
            1, (byte)'x', 1, 0, 0, 0,
            8, .. "BuffData"u8, 1, 0, 0, 0, 1, 0, 0, 0,
            2, 0, 0, 0, 7, 0, 0, 0, 0x2C, 1, 0, 0, 1, 0, 0, 0,
            99,
        ];
        Assert.Equal("x", BuffDataCollection.inst.Load(Enciphered(file)));
        var row = Assert.Single(BuffDataCollection.inst.Find(7)!);
        Assert.Equal("id : 7\nbuffType : REWARD_BOOSTER_RESOURCES\nreferTable : PRODUCT_DATA\nreferId : 300\n", row.ToString());
    }

    public static TheoryData<string> Tables()
    {
        // Member data is static and cannot use the field game, so it makes a context of its own.
        // That one is gone when a case runs, hence names are handed out and not tables.
        using var game = new GameContext();
        return [.. DataTables.All.Select(table => table.FileName)];
    }

    [Theory, MemberData(nameof(Tables))]
    public void Every_table_comes_back_as_it_was_written(string fileName)
    {
        var table = DataTables.All.Single(table => table.FileName == fileName);
        TableRow[] rows = [.. table.Layouts.SelectMany(layout => SampleRows.Of(layout, 3))];
        Assert.Equal("head", table.Load(table.Save("head", rows)));
        Assert.True(table.isLoaded);
        foreach (var layout in table.Layouts)
        {
            // The exact type is compared because row classes inherit: a BuildingData is also an
            // ActorData and would otherwise count for both layouts.
            TableRow[] read = [.. table.Rows.Where(row => row.GetType() == layout.RowClass)];
            Assert.Equal(3, read.Length);
            foreach (var (before, after) in rows.Where(row => row.GetType() == layout.RowClass).Zip(read))
                Assert.All(layout.Columns, column => Assert.Equal(column.Get(before), column.Get(after)));
        }
    }

    [Fact]
    public void Rows_of_a_key_stay_together_and_keys_in_the_order_of_the_file()
    {
        var table = EffectDataCollection.inst;
        EffectData[] rows = [new() { name = "Smoke", town = true }, new() { name = "Ash" }, new() { name = "Smoke" }];
        table.Load(table.Save("", rows));
        Assert.Equal(["Smoke", "Ash"], table.collection.Keys);
        Assert.Equal([true, false], table.Find("Smoke")!.Select(row => row.town));
        Assert.Null(table.Find("smoke"));

        Assert.Null(table.Load(null));
        Assert.Equal(2, table.collection.Count);
        table.ClearData();
        Assert.True(table.isLoaded);
        table.Load(table.Save("", []));
        Assert.Empty(table.collection);
    }

    [Fact]
    public void What_is_empty_in_a_file_is_absent_in_a_row()
    {
        // Empty texts and empty arrays come back as null, so a reader of rows cannot tell empty
        // from absent. An empty element keeps its place in the array.
        ThemeData row = new() { id = 1, islandModel = "", envObject = ["Clouds", ""], skyPlane = [] };
        var table = ThemeDataCollection.inst;
        table.Load(table.Save("", [row]));
        var read = table.Find(1)![0];
        Assert.Null(read.islandModel);
        Assert.Null(read.skyPlane);
        Assert.Equal(["Clouds", null], read.envObject);
    }

    [Fact]
    public void The_actor_table_holds_rows_of_all_its_classes()
    {
        var table = ActorDataCollection.inst;
        ActorData[] rows = [new BuildingData { id = 5, lv = 2 }, new() { id = 6 }, new BuildingData { id = 5 }];
        table.Load(table.Save("", rows));
        Assert.Equal([2, 1], table.Find(5)!.Cast<BuildingData>().Select(row => row.lv));
        Assert.Equal(typeof(ActorData), table.Find(6)![0].GetType());
    }

    /// <summary>
    /// The bytes are still plain here. A text length has seven bits to a byte, the top bit meaning
    /// that more follow: 200, 1 is 72 + 128 = 200 letters where one is left, and a run of 255 never
    /// ends. The bytes 255, 255, 255, 127 make 2147483647.
    /// </summary>
    public static TheoryData<string, byte[], string> Damage => new()
    {
        { "no groups", [0], "too early" },
        { "a text longer than the rest", [0, 1, 0, 0, 0, 200, 1, 65], "too early" },
        { "a length without end", [255, 255, 255, 255, 255, 255], "no length" },
        { "a row cut short", [.. Head("PostItemData"), 1, 0, 0, 0, 5, 0], "too early" },
        { "a long array", [.. Head("PostItemData"), .. new byte[12], 255, 255, 255, 127, 0, 0, 0, 0], "2147483647 elements" },
        { "rows of another table", [.. Head("MarkData"), .. new byte[40]], "MarkData" },
        { "more rows than there are", [0, 1, 0, 0, 0, 12, .. "PostItemData"u8, 1, 0, 0, 0, 255, 255, 255, 127], "too early" },
    };

    [Theory, MemberData(nameof(Damage))]
    public void A_damaged_file_names_itself_and_changes_nothing(string what, byte[] file, string why)
    {
        var table = PostItemDataCollection.inst;
        // The good row goes in first, so that the last check can prove a failed load left it
        // there. Load must therefore not replace rows before the whole file has been read.
        table.Load(table.Save("", [new PostItemData { id = 3 }]));
        var error = Assert.Throws<DamagedTableException>(() => table.Load(Enciphered(file)));
        Assert.Contains(why, error.Message);
        Assert.Equal("DT_PostItemData", error.Table);
        Assert.InRange(error.Position, 0, file.Length);
        Assert.True(table.Find(3) is [{ id: 3 }], what);
    }

    [Fact]
    public void A_row_without_its_key_is_damage()
    {
        var table = EffectDataCollection.inst;
        Assert.Throws<DamagedTableException>(() => table.Load(table.Save("", [new EffectData()])));
        Assert.False(table.isLoaded);
    }

    /// <summary>
    /// buildCost is filled up with zeros to its five places, while unlockedId gets as many elements
    /// as were written.
    /// </summary>
    [Theory]
    [InlineData("hp", "12", 12)]
    [InlineData("buildTime", "1.5", 1.5f)]
    [InlineData("buildingType", "HQ", BUILDING_TYPE.HQ)]
    [InlineData("isExposed", "true", true)]
    [InlineData("buildCost", "100, 20", new[] { 100, 20, 0, 0, 0 })]
    [InlineData("unlockedId", "1,2", new uint[] { 1, 2 })]
    public void People_write_values_as_they_read_them(string column, string text, object value) =>
        Assert.Equal(value, ActorDataCollection.inst.FindLayout("BuildingData")!.Find(column)!.Parse(text));

    [Theory]
    [InlineData("hp", "1.5", "a whole number")]
    [InlineData("buildTime", "1,5", "a number")]
    [InlineData("buildingType", "hq", "one of UNKNOWN, HQ")]
    [InlineData("buildingType", "1", "one of UNKNOWN, HQ")]
    [InlineData("isExposed", "yes", "true or false")]
    [InlineData("buildCost", "1,2,3,4,5,6", "5 resources")]
    public void What_they_write_wrong_is_explained(string column, string text, string why)
    {
        var layout = ActorDataCollection.inst.FindLayout("BuildingData")!;
        Assert.Contains(why, Assert.Throws<FormatException>(() => layout.Find(column)!.Parse(text)).Message);
    }

    [Fact]
    public void Text_form_lists_plain_columns_in_the_order_of_declaration()
    {
        var row = new BuffData { id = 7, buffType = BUFF_CATEGORY.DAILY_REWARD };
        Assert.Equal("id : 7\nbuffType : DAILY_REWARD\nreferTable : NONE\nreferId : 0\n", row.ToString());
        Assert.StartsWith("id : 0\nsid : \nlv : 1\n", new UnitData().ToString());
        Assert.DoesNotContain("buildCost", new UnitData().ToString());
    }

    /// <summary>
    /// Gives an empty head, one group and one announced row, so that a case adds just the bytes of
    /// the row.
    /// </summary>
    static byte[] Head(string rowClass) =>
        [0, 1, 0, 0, 0, (byte)rowClass.Length, .. rowClass.Select(letter => (byte)letter), 1, 0, 0, 0, 1, 0, 0, 0];

    static byte[] Enciphered(byte[] plain)
    {
        byte[] bytes = [.. plain];
        EncryptRoll.Encode(bytes, bytes.Length, DTJK._EncryptionKey);
        return bytes;
    }
}
