using System.Text;
using Orvo.Game;

public class TableTests : IDisposable
{
    readonly GameContext game = new();

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(0x96, 5, 0xB4)]
    [InlineData(0x96, 8, 0x96)]
    [InlineData(0x01, 1, 0x80)]
    [InlineData(0x80, 0xFF, 0x01)]
    public void Cipher_turns_bytes_by_the_low_bits_of_the_key(byte plain, byte key, byte turned)
    {
        byte[] bytes = [plain, 0x55];
        Assert.True(EncryptRoll.Decode(bytes, 1, [key]));
        Assert.Equal([turned, 0x55], bytes);
        EncryptRoll.Encode(bytes, 1, [key]);
        Assert.Equal([plain, 0x55], bytes);
    }

    [Fact]
    public void Cipher_starts_its_key_again_and_takes_no_size_for_nothing()
    {
        byte[] bytes = [1, 1, 1, 1];
        Assert.True(EncryptRoll.Encode(bytes, -3, "ab"));
        EncryptRoll.Encode(bytes, 4, [1, 2, 3]);
        Assert.Equal([2, 4, 8, 2], bytes);
    }

    [Fact]
    public void Rows_come_back_as_they_were_written()
    {
        EffectData[] rows = [new() { name = "Smoke", town = true }, new() { name = "Spark" }, new() { name = "Smoke", battle = true }];
        byte[] file = EffectDataCollection.inst.Save("effects", rows);
        Assert.Equal("effects", EffectDataCollection.inst.Load(file));
        Assert.Equal(["Smoke", "Spark"], EffectDataCollection.inst.collection.Keys);
        Assert.Equal([true, false], EffectDataCollection.inst.Find("Smoke")!.Select(row => row.town));
        Assert.Null(EffectDataCollection.inst.Find("smoke"));
    }
}
