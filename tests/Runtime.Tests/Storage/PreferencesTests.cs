/*
 * Checks when Preferences reach the disk and what survives when a write or the file goes wrong.
 * The constructor only works out the path in the stage's UserFolder; Open puts a fresh Preferences
 * on it, so that values read back come from the disk and not from memory. Disposing saves what is
 * still unsaved, which several tests use in place of running frames. Log lines are gathered to
 * count complaints.
 */
namespace Orvo.Runtime.Tests;

public sealed class PreferencesTests : IDisposable
{
    readonly Stage stage = new();
    readonly List<string> lines = [];
    readonly string file;

    public PreferencesTests()
    {
        stage.Log.Listener = lines.Add;
        file = Path.Combine(stage.Parts.Get<UserFolder>().Path, "preferences.json");
    }

    public void Dispose() => stage.Dispose();

    Preferences Open()
    {
        var preferences = new Preferences();
        preferences.Open(file);
        return preferences;
    }

    [Fact]
    public void Values_are_saved_by_themselves_soon_after_a_change_and_when_the_program_is_hidden()
    {
        using var preferences = Open();
        preferences.Set("name", "Ada \"오르보\"");
        preferences.Set("level", 7);
        preferences.Set("volume", 0.75f);
        stage.RunFrames(30);
        // The delay lies between 30 and 70 frames, so changes close together can share one write.
        Assert.False(File.Exists(file));
        stage.RunFrames(40);
        using (var read = Open())
        {
            Assert.Equal(("Ada \"오르보\"", 7, 0.75f), (read.GetText("name"), read.GetInt("level"), read.GetFloat("volume")));
            // A missing name gives the fallback, and so does a value of another kind: name holds
            // text, so GetInt returns 3.
            Assert.Equal(("", 3, 0.5f), (read.GetText("other"), read.GetInt("name", 3), read.GetFloat("other", 0.5f)));
        }
        preferences.Delete("level");
        stage.Pause(true);
        using (var read = Open())
            Assert.False(read.Has("level"));
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));
    }

    /// <summary>Every state of the folder in which a killed program can leave it, or a damaged disk.</summary>
    [Theory]
    [InlineData("killed while writing", 1)]
    [InlineData("killed between the two renames", 1)]
    [InlineData("damaged", 1)]
    [InlineData("whole", 2)]
    public void A_killed_write_leaves_the_values_before_it(string state, int expected)
    {
        // Two saves leave value 2 in the file and value 1 in .last, and the states below are made
        // from these.
        for (int value = 1; value <= 2; value++)
        {
            using var preferences = Open();
            preferences.Set("value", value);
        }
        string whole = File.ReadAllText(file);
        switch (state)
        {
            case "killed while writing":
                File.WriteAllText(file + ".new", whole[..5]);
                File.Move(file + ".last", file, overwrite: true);
                break;
            case "killed between the two renames":
                // The file itself is missing now, and the value comes from .last although .new is
                // whole: 1, not 2.
                File.Move(file, file + ".new");
                break;
            case "damaged":
                File.WriteAllText(file, whole[..5]);
                break;
        }
        using (var preferences = Open())
        {
            Assert.Equal(expected, preferences.GetInt("value"));
            preferences.Set("value", 3);
        }
        using (var preferences = Open())
            Assert.Equal(3, preferences.GetInt("value"));
        // Only damage puts the file aside and logs a line; the traces of a killed write are passed
        // over silently.
        Assert.Equal(state == "damaged", File.Exists(file + ".damaged"));
        Assert.Equal(state == "damaged" ? 1 : 0, lines.Count);
    }

    /// <summary>
    /// Assert.Throws wants exactly ArgumentException, not a subclass. The backslash has to be
    /// refused on systems where it is no separator, too.
    /// </summary>
    [Theory]
    [InlineData("../key.rep")]
    [InlineData("/etc/passwd")]
    [InlineData("Replay/../../key.rep")]
    [InlineData("..\\key.rep")]
    [InlineData("")]
    public void A_name_never_leads_out_of_the_folder(string name) =>
        Assert.Throws<ArgumentException>(() => stage.Parts.Get<UserFolder>().PathOf(name));

    [Fact]
    public void On_a_full_disk_no_unfinished_file_stays()
    {
        Assert.SkipUnless(File.Exists("/dev/full"), "This system has no device that is always full.");
        var folder = stage.Parts.Get<UserFolder>();
        // Write goes by way of replay.new, so the link sends its bytes to a device that refuses
        // them. Afterwards the folder must be empty, without even the link.
        File.CreateSymbolicLink(folder.PathOf("replay.new"), "/dev/full");
        Assert.True(Disk.IsFull(Assert.Throws<IOException>(() => folder.Write("replay", new byte[100]))));
        Assert.Empty(Directory.GetFiles(folder.Path));
    }

    [Fact]
    public void A_number_beyond_all_is_dropped_and_the_rest_can_be_saved_again()
    {
        // 1e999 exceeds the largest double, about 1.8e308, and JSON has no way to write infinity,
        // so the value is dropped on reading.
        File.WriteAllText(file, """{"volume": 1e999, "guest": "ada"}""");
        using (var preferences = Open())
            preferences.Set("level", 2);
        using var again = Open();
        Assert.Equal(("ada", 2, false), (again.GetText("guest"), again.GetInt("level"), again.Has("volume")));
    }

    [Fact]
    public void A_damaged_file_that_cannot_be_put_aside_does_not_stop_the_start()
    {
        File.WriteAllText(file, "{\"guest");
        File.WriteAllText(file + ".last", """{"guest": "ada"}""");
        // A folder of that name blocks the rename, yet the values still have to come from .last.
        Directory.CreateDirectory(file + ".damaged");
        using var preferences = Open();
        Assert.Equal("ada", preferences.GetText("guest"));
    }
}
