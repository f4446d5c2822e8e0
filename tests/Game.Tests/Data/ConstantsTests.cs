/*
 * Writes constants with Constants.Save, loads them back and compares the static properties that
 * Load fills. Load sets properties that the file leaves empty as well, so they do not keep older
 * values. Plain and Enciphered take the cipher off and put it on again, which lets a test change
 * single bytes in between.
 */
namespace Orvo.Game.Tests;

public sealed class ConstantsTests : IDisposable
{
    readonly GameContext game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void Every_constant_has_its_own_place_in_the_file()
    {
        int seed = 0;
        // The growing seed gives the cells different samples, so that two constants that swapped
        // places would show up.
        var values = Constants.GetCells().ToDictionary(cell => cell.Name, cell => SampleRows.Sample(cell, ++seed));
        Assert.NotEmpty(values);
        Assert.Equal("rules", Constants.Load(Constants.Save("rules", values)));
        Assert.True(Constants.isLoaded);
        Assert.All(values, value => Assert.Equal(value.Value, typeof(Constants).GetProperty(value.Key)!.GetValue(null)));
    }

    [Fact]
    public void What_a_file_leaves_empty_is_zero_or_empty()
    {
        // Before a load the list is null; after one it is empty, while a text that was left out
        // stays null.
        Assert.Equal((0, null, null), (Constants.BATTLE_READY_TIME, Constants.ARMS_IDS, Constants.DEFAULT_STAGE_FILENAME));
        Constants.Load(Constants.Save("", new Dictionary<string, object?> { ["BATTLE_TIME"] = 180f }));
        Assert.Equal((180f, 0, null), (Constants.BATTLE_TIME, Constants.BATTLE_READY_TIME, Constants.DEFAULT_STAGE_FILENAME));
        Assert.Empty(Constants.ARMS_IDS);
    }

    [Fact]
    public void The_last_repetition_counts_and_none_changes_nothing()
    {
        var plain = Plain(Constants.Save("", new Dictionary<string, object?> { ["BATTLE_READY_TIME"] = 5 }));
        // The 2 announces two repetitions. The second copy of the body begins with 7 in place of
        // the saved 5, and the later one wins.
        byte[] twice = [0, 2, 0, 0, 0, .. plain[5..], 7, .. plain[6..]];
        Constants.Load(Enciphered(twice));
        Assert.Equal(7, Constants.BATTLE_READY_TIME);
        Constants.Load(Enciphered([0, 0, 0, 0, 0]));
        Assert.Equal(7, Constants.BATTLE_READY_TIME);
        Assert.Null(Constants.Load(null));
    }

    [Fact]
    public void A_damaged_file_names_itself_and_changes_nothing()
    {
        byte[] file = Constants.Save("", new Dictionary<string, object?> { ["BATTLE_READY_TIME"] = 5 });
        var error = Assert.Throws<DamagedTableException>(() => Constants.Load(file[..300]));
        Assert.StartsWith("DT_Consts is damaged at byte ", error.Message);
        // The file is cut off after 300 bytes. The 0 in place of 5 shows that values read before
        // the break are not applied.
        Assert.Equal((0, false), (Constants.BATTLE_READY_TIME, Constants.isLoaded));
    }

    /// <summary>
    /// Decoding works on the array itself, so the caller's array is changed and handed back.
    /// </summary>
    static byte[] Plain(byte[] file)
    {
        EncryptRoll.Decode(file, file.Length, DTJK._EncryptionKey);
        return file;
    }

    static byte[] Enciphered(byte[] plain)
    {
        EncryptRoll.Encode(plain, plain.Length, DTJK._EncryptionKey);
        return plain;
    }
}
