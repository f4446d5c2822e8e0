namespace Orvo.Runtime.Tests;

public class PngTests
{
    /// <summary>Pictures of another program, one for each kind of colours; the first has a line with each filter.</summary>
    [Theory]
    [InlineData(
        "iVBORw0KGgoAAAANSUhEUgAAAAMAAAAFCAYAAACAcVaiAAAATElEQVR4nAFBAL7/AEQggjz95vHCazD5DgHH3QHkwZgzvoeW2WIC/JHXKulrydWha"
            + "2PnAzPUaSzd"
        + "IlRVUdtFxwRrvjzCfQXDY+MoWIhKOyCclvV4QQAAAABJRU5ErkJggg==",
        "4420823CFDE6F1C26B30F90EC7DD01E4887534A20F0B0D04C36ED80E71E0FD77B07670EB940BD5335F973DAAD8619B91FFC911F57CCED458B"
            + "BBF2CE0")]
    [InlineData(
        "iVBORw0KGgoAAAANSUhEUgAAAAIAAAABCAIAAAB7QOjdAAAAD0lEQVR4nGNgZGJmYWUDAAA/ABYhutRUAAAAAElFTkSuQmCC", "010203FF040506FF")]
    [InlineData(
        "iVBORw0KGgoAAAANSUhEUgAAAAIAAAABCAAAAADRSSBWAAAAC0lEQVR4nGNgZAIAAAcABHZJ4ygAAAAASUVORK5CYII=", "010101FF020202FF")]
    [InlineData(
        "iVBORw0KGgoAAAANSUhEUgAAAAIAAAABCAQAAABeK7cBAAAADUlEQVR4nGNgZGJmAQAAGQAL51pGpAAAAABJRU5ErkJggg==", "0101010203030304")]
    [InlineData(
        "iVBORw0KGgoAAAANSUhEUgAAAAIAAAABCAMAAADD/I+4AAAABlBMVEUJCAcGBQRRWNeRAAAAAXRSTlNkCjl9JwAAAAtJREFUeJxjYGQAAAAFAALRZjN4AAAA"
        + "AElFTkSuQmCC",
        "060504FF09080764")]
    public void Every_kind_of_colours_is_read(string file, string pixels) =>
        Assert.Equal(pixels, Convert.ToHexString(Png.Read(Convert.FromBase64String(file)).Bytes));

    [Theory]
    [InlineData("colour beyond the palette",
        "iVBORw0KGgoAAAANSUhEUgAAAAIAAAABCAMAAADD/I+4AAAABlBMVEUJCAcGBQRRWNeRAAAAC0lEQVR4nGNgZAIAAAcABHZJ4ygAAAAASUVORK5CYII=")]
    [InlineData("16 bits", "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABEAAAAABq7kcWAAAAAElFTkSuQmCC")]
    [InlineData("a gigabyte that is not there",
        "iVBORw0KGgoAAAANSUhEUgAAPoAAAD6ACAYAAABBft/eAAAADElEQVR4nGNgoDkAAABjAAF3ZA6jAAAAAElFTkSuQmCC")]
    [InlineData("no header", "iVBORw0KGgoAAAAASUVORK5CYII=")]
    public void What_cannot_be_read_is_refused(string _, string file) =>
        Assert.Throws<InvalidDataException>(() => Png.Read(Convert.FromBase64String(file)));

    [Fact]
    public void What_is_written_is_read_again_and_damage_is_noticed_everywhere()
    {
        var picture = new Pixels(5, 4);
        for (int i = 0; i < picture.Bytes.Length; i++)
            picture.Bytes[i] = (byte)(i * i * 7 + i);
        byte[] file = Png.Write(picture);
        Assert.Equal(picture.Bytes, Png.Read(file).Bytes);
        for (int i = 0; i < file.Length; i++)
        {
            Assert.Throws<InvalidDataException>(() => Png.Read(file.AsSpan(0, i)));
            file[i] ^= 16;
            Assert.Throws<InvalidDataException>(() => Png.Read(file));
            file[i] ^= 16;
        }

        for (int i = 3; i < picture.Bytes.Length; i += 4)
            picture.Bytes[i] = 255;
        Assert.Equal(picture.Bytes, Png.Read(Png.Write(picture, opaque: true, small: true)).Bytes);
    }
}
