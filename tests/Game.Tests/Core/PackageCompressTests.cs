using System.IO.Compression;
using System.Text;

namespace Orvo.Game.Tests;

public sealed class PackageCompressTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("orvo-").FullName;
    readonly byte[] content = [.. Enumerable.Range(0, 9000).Select(i => (byte)(i * i / 7))];

    public void Dispose() => Directory.Delete(folder, recursive: true);

    string At(string name) => Path.Combine(folder, name);

    byte[] Packed()
    {
        File.WriteAllBytes(At("a.qzp"), content);
        Assert.Equal(content.Length, PackageCompress.CompressGZip(At("a.qzp")));
        Assert.Equal([At("a.qzz")], Directory.GetFiles(folder));
        return File.ReadAllBytes(At("a.qzz"));
    }

    [Fact]
    public void What_was_packed_comes_back_in_place_of_an_older_file()
    {
        byte[] packed = Packed();
        string target = At("new/packages/a.qzp");
        Assert.True(PackageCompress.UncompressGZip(packed, target));
        File.WriteAllText(target, "old");
        Assert.True(PackageCompress.UncompressGZip(packed, target));
        Assert.Equal(content, File.ReadAllBytes(target));
    }

    [Theory]
    [InlineData("empty")]
    [InlineData("cut off")]
    [InlineData("without its trailer")]
    [InlineData("with a wrong byte")]
    [InlineData("of another kind")]
    public void Damaged_streams_leave_no_file(string damage)
    {
        byte[] packed = Packed();
        byte[] damaged = damage switch
        {
            "empty" => [],
            "cut off" => packed[..(packed.Length / 2)],
            "without its trailer" => packed[..^8],
            "with a wrong byte" => [.. packed[..300], (byte)~packed[300], .. packed[301..]],
            _ => content,
        };
        Assert.False(PackageCompress.UncompressGZip(damaged, At("b.qzp")));
        Assert.False(File.Exists(At("b.qzp")));
    }

    [Fact]
    public void Archives_unpack_into_their_folder_and_spare_what_is_there()
    {
        WriteArchive("x.qzz", ("new.txt", "1"), ("there.txt", "2"), (@"deep\er.txt", "3"), ("folder/", ""));
        File.WriteAllText(At("there.txt"), "mine");
        Assert.True(PackageCompress.UncompressFile(At("x.qzz"), deleteZipFile: true));
        Assert.Equal("1", File.ReadAllText(At("new.txt")));
        Assert.Equal("mine", File.ReadAllText(At("there.txt")));
        Assert.Equal("3", File.ReadAllText(At("deep/er.txt")));
        Assert.True(Directory.Exists(At("folder")));
        Assert.False(File.Exists(At("x.qzz")));
    }

    [Theory]
    [InlineData("../out.txt")]
    [InlineData(@"..\out.txt")]
    [InlineData("/out.txt")]
    [InlineData("a/../../out.txt")]
    public void Archives_cannot_write_elsewhere(string name)
    {
        Directory.CreateDirectory(At("in"));
        WriteArchive("in/x.qzz", (name, "!"));
        Assert.False(PackageCompress.UncompressFile(At("in/x.qzz"), deleteZipFile: true));
        Assert.False(File.Exists(At("out.txt")));
        Assert.False(File.Exists("/out.txt"));
    }

    [Fact]
    public void A_file_packed_as_an_archive_comes_back()
    {
        File.WriteAllBytes(At("a.qzp"), content);
        Assert.InRange(PackageCompress.CompressFile(folder, "a.qzp"), 1, new FileInfo(At("a.qzz")).Length);
        Assert.True(PackageCompress.UncompressFile(At("a.qzz"), deleteZipFile: false));
        Assert.Equal(content, File.ReadAllBytes(At("a.qzp")));
        Assert.False(PackageCompress.UncompressFile(At("none.qzz"), deleteZipFile: false));
    }

    void WriteArchive(string name, params (string Name, string Text)[] entries)
    {
        using var archive = ZipFile.Open(At(name), ZipArchiveMode.Create);
        foreach (var (entry, text) in entries)
        {
            using var stream = archive.CreateEntry(entry).Open();
            stream.Write(Encoding.UTF8.GetBytes(text));
        }
    }
}
