/*
 * Runs FileHelper against a real temporary folder that is made for each test and removed with it.
 * At turns a short name into a path in that folder, and Names lists what lies directly in one of
 * its folders. The blocking methods are checked by their results and by what is on disk; the task
 * versions need a stage whose frames are run by hand. Names that differ only in case are used as
 * different files, which needs a file system that tells them apart.
 */
using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game.Tests;

public sealed class FileHelperTests : IDisposable
{
    readonly Stage stage = new();
    readonly string folder = Directory.CreateTempSubdirectory("orvo-").FullName;

    public void Dispose()
    {
        stage.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    string At(string name) => Path.Combine(folder, name);

    /// <summary>
    /// The names are sorted because a directory is listed in no guaranteed order.
    /// </summary>
    string[] Names(string name) =>
        [.. Directory.EnumerateFileSystemEntries(At(name)).Select(path => Path.GetFileName(path)).Order()];

    [Fact]
    public void Files_are_replaced_and_folders_made()
    {
        Assert.Null(FileHelper.ReadFile(At("a/b/c")));
        Assert.True(FileHelper.WriteFile(At("a/b/c"), [1, 2, 3]));
        // Writing nothing leaves an empty file, which reads as an empty array, whereas a missing
        // file reads as null. The folder must then hold only c, with no helper file beside it.
        Assert.True(FileHelper.WriteFile(At("a/b/c"), []));
        Assert.Equal([], FileHelper.ReadFile(At("a/b/c"))!);
        Assert.Equal(["c"], Names("a/b"));
        Assert.False(FileHelper.WriteFile(At("a/b/c/below-a-file"), [1]));
        // The result is 1 for a file, -1 for a folder and 0 for nothing.
        Assert.Equal((1, -1, 0), (FileHelper.Exists(At("a/b/c")), FileHelper.Exists(At("a")), FileHelper.Exists(At("x"))));
        FileHelper.WriteFile(At("data"), [7]);
        Assert.Equal([7], FileHelper.ReadFileWWW("file://" + At("data")));
        Assert.Equal([7], FileHelper.ReadFileWWW(At("data")));
    }

    [Fact]
    public void Folders_are_emptied_but_for_the_files_named()
    {
        foreach (string name in (string[])["a/keep", "a/Keep", "a/other", "a/below/keep"])
            FileHelper.WriteFile(At(name), []);
        // Names to keep are compared with their case and only at the top: Keep goes, and below
        // goes along with the keep inside it.
        Assert.True(FileHelper.DeleteAllDirectoryEx(At("a"), ["keep"]));
        Assert.Equal(["keep"], Names("a"));
        // A folder that does not exist counts as success and is there afterwards, empty.
        Assert.True(FileHelper.DeleteAllDirectory(At("new")));
        Assert.Empty(Names("new"));
    }

    [Fact]
    public void Folders_are_copied_by_extension()
    {
        foreach (string name in (string[])["a/x.bytes", "a/x.BYTES", "a/x.txt", "a/below/y.bytes", "b/x.bytes"])
            FileHelper.WriteFile(At(name), [(byte)name.Length]);
        // The extension is compared with its case, so x.BYTES stays behind, and the folder below
        // is copied too. Without an extension x.BYTES and x.txt join the two entries, which makes
        // 4.
        FileHelper.CopyAllFiles(At("a"), At("b"), ".bytes");
        Assert.Equal(["below", "x.bytes"], Names("b"));
        Assert.Equal([9], FileHelper.ReadFile(At("b/x.bytes"))!);
        FileHelper.CopyAllFiles(At("a"), At("b"));
        Assert.Equal(4, Names("b").Length);
    }

    [Fact]
    public void Tasks_read_and_write_while_frames_go_on()
    {
        var node = JSONNode.Object();
        node["Name"] = "Größe";
        string? name = null;
        int absent = 0;
        bool isDone = false;
        IEnumerator All()
        {
            yield return FileHelper.WriteJSONAsync(At("a/list"), node);
            yield return FileHelper.ReadJSONAsync(At("a/list"), read => name = read["Name"].Text);
            // A callback that must not run, or that gets bytes where null is due, adds 10. The two
            // reads that should give null add 1 each, so exactly 2 means that all three went as
            // expected.
            yield return FileHelper.ReadJSONAsync(At("none"), _ => absent += 10);
            yield return FileHelper.ReadFileAsync(At("none"), bytes => absent += bytes is null ? 1 : 10);
            // This write cannot succeed, as a/list is a file; the failure must not stop the steps
            // after it.
            yield return FileHelper.WriteFileAsync(At("a/list/below-a-file"), [1]);
            // The file stays open without sharing until the read inside the block has finished, so
            // that read meets a locked file and yields null.
            using (File.Open(At("a/list"), FileMode.Open, FileAccess.ReadWrite, FileShare.None))
                yield return FileHelper.ReadFileAsync(At("a/list"), bytes => absent += bytes is null ? 1 : 10);
            isDone = true;
        }
        new SceneObject("Tasks").Add<SimpleTask>().AddTask(All());
        // The deadline makes a task that never ends fail at the check below and not hang the run.
        for (var end = DateTime.UtcNow.AddSeconds(10); !isDone && DateTime.UtcNow < end;)
            stage.RunFrame();
        Assert.True(isDone);
        Assert.Equal(("Größe", 2), (name, absent));
    }
}
