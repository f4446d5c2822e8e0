namespace Orvo.Runtime.Tests;

public sealed class StyleTests : IDisposable
{
    readonly Stage stage = new();

    public void Dispose() => stage.Dispose();

    [Theory]
    [InlineData("""<skin name="a" face="nowhere"/>""", "\"nowhere\" is no colour")]
    [InlineData("""<skin name="a" edge="ink"/>""", "\"ink\" wants a colour and 1 numbers")]
    [InlineData("""<skin name="a" like="b"/>""", "there is no \"b\" above")]
    [InlineData("""<skin name="a" colour="ink"/>""", "there is no attribute \"colour\"")]
    [InlineData("""<text name="a" size="large"/>""", "\"large\" is no number")]
    [InlineData("""<button size="1"/>""", "a name is missing")]
    public void Faults_are_named_with_their_line(string line, string fault)
    {
        var exception = Assert.Throws<InvalidDataException>(() => stage.Parts.Get<Styles>().Read($"<styles>\n{line}\n</styles>"));
        Assert.Equal($"styles.xml, line 2: {fault}.", exception.Message);
    }

    [Fact]
    public void A_sheet_finds_again_what_was_packed()
    {
        var packer = new SheetPacker();
        var random = new Random(5);
        for (int i = 0; i < 40; i++)
        {
            var pixels = new Pixels(random.Next(1, 40), random.Next(1, 40));
            random.NextBytes(pixels.Bytes);
            packer.Add($"icon{i % 20}", pixels, i < 20 ? 1 : 100, i == 0 ? new Border(1, 2, 3, 4) : default, page: i / 20);
        }
        var folder = Directory.CreateTempSubdirectory();
        foreach (var (name, bytes) in packer.Pack("icons"))
            File.WriteAllBytes(Path.Combine(folder.FullName, name), bytes);
        var package = AssetPackage.Open(folder.FullName)!;

        random = new Random(5);
        for (int i = 0; i < 40; i++)
        {
            var pixels = new Pixels(random.Next(1, 40), random.Next(1, 40));
            random.NextBytes(pixels.Bytes);
            var sprite = package.Find<Sprite>($"icon{i % 20}")!;
            var picture = sprite.At(i < 20 ? 0.5f : 90);
            Assert.Equal((pixels.Width, pixels.Height), (picture.Width, picture.Height));
            if (i >= 20)
                Assert.Equal(pixels.Bytes, sprite.ReadPixels().Bytes);
        }
        Assert.Equal(new Border(1, 2, 3, 4), package.Find<Sprite>("icon0")!.Border);
        folder.Delete(recursive: true);
    }
}
