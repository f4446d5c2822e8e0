/*
 * Covers the small records that describe files: versions, the resource list and the encrypted
 * header. Most tests write a value out, read it into a fresh object and compare the two. Others
 * pin down what happens to short, odd or wrongly keyed input.
 */
namespace Orvo.Game.Tests;

public sealed class FileRecordTests : IDisposable
{
    readonly GameContext context = new();

    public void Dispose() => context.Dispose();

    /// <summary>
    /// Three parts are the least: "1.2" gives zero throughout. A part that is no number becomes 0
    /// by itself, a missing fourth part or revision is 0, and spaces separate as dots do.
    /// </summary>
    [Theory]
    [InlineData("1.2.3", "1.2.3.0.r0")]
    [InlineData("1.2.3.45", "1.2.3.45.r0")]
    [InlineData("1 2 3.45.r6", "1.2.3.45.r6")]
    [InlineData("1.2", "0.0.0.0.r0")]
    [InlineData("", "0.0.0.0.r0")]
    [InlineData("1.x.3", "1.0.3.0.r0")]
    public void Versions_are_read_from_texts(string text, string expected) =>
        Assert.Equal(expected, new Version(text).ToNameString());

    /// <summary>
    /// The number is made of the digits of the first three parts and the revision, without the
    /// fourth part: 1, 10, 3 and r7 give 11037. The last case exceeds an int and wraps round to
    /// -1192843840, which must not throw.
    /// </summary>
    [Theory]
    [InlineData("0.5.0.1.r1", 501)]
    [InlineData("1.10.3.9.r7", 11037)]
    [InlineData("1.2.3.0.r45", 12345)]
    [InlineData("3.10.2.0.r123456", unchecked((int)3_102_123_456))] // no two versions may share a number
    public void Replays_know_their_version(string text, int expected)
    {
        var version = new Version("9.9.9");
        // Reading it once before Set makes sure that a value worked out earlier does not survive
        // the change.
        Assert.Equal(9990, version.replayVersion);
        version.Set(text);
        Assert.Equal(expected, version.replayVersion);
    }

    [Fact]
    public void A_version_has_many_forms()
    {
        var version = new Version();
        Assert.Equal("0.5.0.1|0.5.0|Ver 0.5.0.1.r1 |Ver 0.5.0.1.r1  rev1|000.005.000.0000001.r0000001", string.Join('|',
            version, version.ToSmallString(), version.ToMarkString(), version.ToFullString(), version.ToFolderString()));
        var read = new Version("");
        Assert.True(read.Deserialize(JSONNode.Parse(JsonHelper.SerializeString(version)!)));
        Assert.Equal(version.ToFullString(), read.ToFullString());
    }

    [Fact]
    public void A_resource_list_comes_back_as_it_was()
    {
        // The size does not fit into 32 bits and the checksum does not fit into a signed int, so a
        // narrower type on the way would show.
        var list = new FILE.Resource { Version = 3, Date = "2026-01-01 00:00" };
        list.AddPackage(new FILE.PackageInfo
        {
            File = "packages/ui.qzp", Compress = true, Size = 5_000_000_000, Hash = "ab", CRC = uint.MaxValue,
        });
        // A second package with the same File must not make a second entry.
        list.AddPackage(new FILE.PackageInfo { File = "packages/ui.qzp", Size = 1 });
        Assert.Single(list.Packages!);
        var read = new FILE.Resource();
        Assert.True(read.FromJson(list.ToJsonBuffer()));
        Assert.Equal(JsonHelper.SerializeString(list), JsonHelper.SerializeString(read));
        // Names are compared with their case.
        Assert.Null(read.FindPackage("packages/UI.qzp"));
        Assert.True(read.RemovePackage("packages/ui.qzp"));
        // Once the last package is gone, the list is left out of the JSON altogether.
        Assert.DoesNotContain("Packages", JsonHelper.SerializeString(read));
    }

    [Fact]
    public void A_header_needs_the_right_key()
    {
        var header = new FILE.Header { Type = FILE.COMMON.Type.MAP, Version = FILE.COMMON.VERSION_MAP };
        byte[] bytes = header.ToJsonBuffer();
        var read = new FILE.Header();
        // FromJson gets a copy, so the second attempt starts from the same bytes and can fail only
        // because of the key.
        Assert.True(read.FromJson([.. bytes]));
        Assert.Equal((header.Type, 4, header.Company), (read.Type, read.Version, read.Company));
        GameContext.Of<CipherKeys>().File = "another key";
        Assert.False(read.FromJson(bytes));
        // Empty input gives false and no exception.
        Assert.False(read.FromJson(""));
    }
}
