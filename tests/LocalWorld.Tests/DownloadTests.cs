/*
 * Checks how a device fetches packages, by serving a small shelf of three and comparing what then
 * lies on the device. The constructor offers the packages and publishes their list; xUnit builds
 * the class anew for each test case, so that setting is the common start. A test changes the list
 * or the shelf, publishes if the list has changed, then runs Check, which fills Kernel.patch with
 * what is needed, and Download, which acts on it. OnDevice and Noted read the results from disk,
 * not from the program's memory.
 */
using Orvo.Game;

namespace Orvo.LocalWorld.Tests;

public sealed class DownloadTests : IDisposable
{
    const string A = "packages/a.qzp", B = "packages/b.qzp", C = "packages/sub/c.qzp";

    readonly ServedGame game = new();
    /// <summary>
    /// The tests go on editing this one list, and an edit reaches the device only after another
    /// Publish.
    /// </summary>
    readonly FILE.Resource list = new() { Version = 7 };

    public DownloadTests()
    {
        game.Offer(list, A, "first a");
        game.Offer(list, B, "first b");
        game.Offer(list, C, "first c");
        game.Publish(list);
    }

    public void Dispose() => game.Dispose();

    /// <summary>
    /// A file that is not there gives null, so the comparisons can tell it from an empty one.
    /// </summary>
    static string? OnDevice(string file) =>
        File.Exists(ServedGame.DeviceFile(file)) ? File.ReadAllText(ServedGame.DeviceFile(file)) : null;

    /// <summary>The packages that the next start of the program would find in the list on the device.</summary>
    static List<string> Noted()
    {
        // Parsed afresh from the file into an object of its own, so that it shows what was saved
        // and not what the running program remembers.
        var own = new FILE.Resource();
        own.FromJson(FileHelper.ReadFile(Kernel.service.pathResourcesFile));
        return [.. own.Packages!.Select(info => info.File!)];
    }

    [Fact]
    public void A_device_fetches_all_and_later_only_what_has_changed()
    {
        Assert.True(game.Check());
        // 3 << 20 is 3,145,728, which comes to 1 << 20 for each package.
        Assert.Equal((true, 3, 3 << 20), (Kernel.patch.needPatch, Kernel.patch.patchCount, (int)Kernel.patch.totalPatchSize));
        List<string> steps = [];
        Assert.True(game.Download(steps));
        // A package reports twice: with "…" and the old count when it begins, then with the raised
        // count when it is there.
        Assert.Equal([$"0/3 {A}…", $"1/3 {A}", $"1/3 {B}…", $"2/3 {B}", $"2/3 {C}…", $"3/3 {C}"], steps);
        Assert.Equal(("first a", "first b", "first c"), (OnDevice(A), OnDevice(B), OnDevice(C)));
        Assert.Equal(7, Kernel.version.resource);

        // Nothing was published in between, so the same list must now ask for nothing.
        Assert.True(game.Check());
        Assert.False(Kernel.patch.needPatch);

        game.Offer(list, B, "second b");
        // Removal from the list neither counts as a patch nor deletes the file: only B is fetched
        // below, and C keeps "first c" on the device.
        list.RemovePackage(C);
        game.Publish(list);
        Assert.True(game.Check());
        Assert.Equal(1, Kernel.patch.patchCount);
        Assert.True(game.Download());
        Assert.Equal(("first a", "second b", "first c"), (OnDevice(A), OnDevice(B), OnDevice(C)));
    }

    [Theory]
    [InlineData("cut off")]
    [InlineData("with a wrong byte")]
    [InlineData("empty")]
    [InlineData("missing")]
    [InlineData("not packed")]
    [InlineData("longer than all that was told")]
    [InlineData("on a breaking line")]
    [InlineData("on a silent line")]
    [InlineData("from a stranger")]
    public void A_broken_package_is_fetched_again_and_harms_none(string damage)
    {
        // A complete first download comes before the damage, so the old texts can show which
        // packages were replaced and which were left alone.
        Assert.True(game.Check());
        Assert.True(game.Download());
        game.Offer(list, A, "second a");
        game.Offer(list, B, "second b");
        game.Offer(list, C, "second c");
        game.Publish(list);
        Assert.True(game.Check());

        string packed = Path.Combine(game.Shelf, "packages/b.qzz");
        // Kept to mend the shelf later, since the cases below overwrite or delete the packed file.
        byte[] whole = File.ReadAllBytes(packed);
        switch (damage)
        {
            case "cut off":
                File.WriteAllBytes(packed, whole[..^9]);
                break;
            case "with a wrong byte":
                // Inverts the sixth byte from the end and keeps the length, so a comparison of
                // sizes alone would not notice.
                File.WriteAllBytes(packed, [.. whole[..^6], (byte)~whole[^6], .. whole[^5..]]);
                break;
            case "empty":
                File.WriteAllBytes(packed, []);
                break;
            case "missing":
                File.Delete(packed);
                break;
            case "not packed":
                File.WriteAllText(packed, "second b, and not packed at all");
                break;
            case "longer than all that was told":
                // OpenWrite does not truncate: the right bytes still come first, and the file then
                // grows to 80 << 20, or 83,886,080 bytes, far above the 3 << 20 announced for
                // three packages in the test above.
                using (var file = File.OpenWrite(packed))
                    file.SetLength(80 << 20);
                break;
        }
        void Break(LineState line) => game.Set(new Conditions { Downloads = line });
        var broken = damage switch
        {
            "on a breaking line" => LineState.Breaking,
            "on a silent line" => LineState.Silent,
            "from a stranger" => LineState.Garbled,
            _ => LineState.Steady,
        };
        Break(broken);
        Assert.False(game.Download());
        bool isLine = broken != LineState.Steady; // then already the first one fails
        // Packages come in the order A, B, C and the first failure ends the download. A damaged B
        // therefore leaves A new and C old, while a bad line stops at A already.
        Assert.Equal((isLine ? "first a" : "second a", "first b", "first c"), (OnDevice(A), OnDevice(B), OnDevice(C)));
        Assert.Equal([A, B, C], Noted());
        // A package is written under a name ending in ".new" first, and a failed download must not
        // leave such a file behind.
        Assert.Empty(Directory.GetFiles(Kernel.service.pathMainFolder, "*.new", SearchOption.AllDirectories));

        Break(LineState.Steady);
        File.WriteAllBytes(packed, whole);
        Assert.True(game.Check());
        // An A that arrived before the failure is not fetched again, which leaves B and C; after a
        // bad line all three remain.
        Assert.Equal(isLine ? 3 : 2, Kernel.patch.patchCount);
        Assert.True(game.Download());
        Assert.Equal(("second a", "second b", "second c"), (OnDevice(A), OnDevice(B), OnDevice(C)));
    }

    [Theory]
    [InlineData("")]
    [InlineData("no JSON")]
    [InlineData("{ \"Packages\": [ { ")]
    [InlineData("{ \"Packages\": [ { \"File\": \"../../evil.qzp\" } ] }")]
    [InlineData("{ \"Packages\": [ { \"File\": \"/evil.qzp\" } ] }")]
    [InlineData(@"{ ""Packages"": [ { ""File"": ""..\\evil.qzp"" } ] }")]
    [InlineData("{ \"Packages\": [ { \"Hash\": \"12\" } ] }")]
    public void A_list_that_cannot_be_right_is_no_list(string text)
    {
        byte[] bytes = System.Text.Encoding.UTF8.GetBytes(text);
        // Encoded like a real list, so that the refusal is due to the content and not to a missing
        // encoding.
        EncryptRoll.Encode(bytes, bytes.Length, FileHelper.EncryptionKey);
        File.WriteAllBytes(Path.Combine(game.Shelf, "resources.json"), bytes);
        Assert.False(game.Check());
        Assert.False(Kernel.patch.needPatch);
        // A refused list must not stand in the way of a right one that follows.
        game.Publish(list);
        Assert.True(game.Check());
    }

    [Fact]
    public void A_device_whose_own_list_is_damaged_begins_anew()
    {
        Assert.True(game.Check());
        Assert.True(game.Download());
        File.WriteAllText(Kernel.service.pathResourcesFile, "?");
        Assert.True(game.Check());
        // The packages themselves are still intact on the device, but the comparison goes by the
        // list there, so without a readable one all three count as missing.
        Assert.Equal(3, Kernel.patch.patchCount);
    }

    [Fact]
    public void Packages_that_come_with_the_program_are_unpacked_and_not_fetched()
    {
        // The shelf doubles as the folder that comes with the program. Both settings must be made
        // before Check, because the unpacking is already done when Check returns, with no
        // Download.
        GameContext.Of<DeviceSettings>().StreamingFolder = game.Shelf;
        Kernel.patch.mUsePatchInAssetsBundles = true;
        Assert.True(game.Check());
        Assert.False(Kernel.patch.needPatch);
        Assert.Equal(("first a", "first c"), (OnDevice(A), OnDevice(C)));
    }

    [Fact]
    public void Nobody_needs_to_listen_and_a_package_without_a_hash_is_fetched_once()
    {
        list.FindPackage(B)!.Hash = null;
        game.Publish(list);
        // These are the bare steps in the order they need, with null for the listeners; a call on
        // one without a null check would fail here.
        game.Run(Kernel.service.CheckGameService());
        game.Run(Kernel.patch.CheckResourcesTask(null));
        game.Run(Kernel.patch.DownloadProcessor(null, null, null));
        Assert.Equal("first c", OnDevice(C));
        Assert.True(game.Check());
        Assert.False(Kernel.patch.needPatch);
    }

    [Fact]
    public void A_full_disk_is_called_a_full_disk()
    {
        Assert.SkipUnless(File.Exists("/dev/full"), "This system has no device that is always full.");
        Assert.True(game.Check());
        Directory.CreateDirectory(ServedGame.DeviceFile("packages"));
        // B's temporary file leads to a device that refuses writes for lack of space, so A
        // succeeds and B fails. The folder has to be made first, as nothing has been downloaded
        // yet.
        File.CreateSymbolicLink(ServedGame.DeviceFile(B + ".new"), "/dev/full");
        Director.service.PatchResources((_, _, _, _) => { }, _ => { }, null);
        // The limit of 20,000 frames turns a message that never comes into a failed assertion
        // instead of an endless loop.
        for (int i = 0; game.Game.Message is null && i < 20_000; i++)
            game.Game.Stage.RunFrame();
        Assert.Equal("The disk is full", game.Game.Message?.Title);
        // The list on the device is saved after a package arrives, not just at the end, so A is
        // noted although the download failed.
        Assert.Equal([A], Noted());
    }
}
