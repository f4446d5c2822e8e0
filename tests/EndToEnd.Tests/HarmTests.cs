/*
 * Checks what the game makes of its data folder when files are lost, harmed, swapped or locked
 * between two starts. The constructor plays a first life that leaves a known amount of gold. A
 * test then changes the files, and Play starts the game again on the same folder. The gold that
 * Play returns tells which town was reached. xUnit makes a new instance for each case, so no case
 * sees the folder of another.
 */
using System.Text;
using Microsoft.Data.Sqlite;
using Orvo.App;
using Orvo.Game;
using Orvo.LocalWorld;
using Orvo.Runtime;

namespace Orvo.EndToEnd.Tests;

/// <summary>
/// Harms the files of a data folder. Whatever happens to them, the player reaches the same town, or is told and nothing is
/// overwritten.
/// </summary>
public sealed class HarmTests : IDisposable
{
    /// <summary>
    /// Paths are relative to the data folder and go through PathOf or Read.
    /// </summary>
    const string Accounts = "world/accounts.db", Spare = "world/accounts.spare.db", Key = "world/guest.key";
    const string Settings = "settings.json", LastSettings = "settings.json.last";
    /// <summary>
    /// The amount marks the first town. Its digits are also what the "digit" harm looks for in the
    /// files.
    /// </summary>
    const int Gold = 4321;

    readonly string folder = Directory.CreateTempSubdirectory("orvo-").FullName;

    public HarmTests() => Play($"world gold={Gold}\nenter");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Theory]
    [InlineData("lost", false, Settings, LastSettings)]
    [InlineData("cut", false, Settings, LastSettings)]
    [InlineData("id", false, Settings, LastSettings)]
    [InlineData("lost", false, Key)]
    [InlineData("id", false, Key)]
    [InlineData("cut", false, Spare)]
    [InlineData("lost", true, Accounts)]
    [InlineData("empty", true, Accounts)]
    [InlineData("cut", true, Accounts)]
    [InlineData("digit", true, Accounts)]
    public void The_same_town_is_reached(string harm, bool isRestored, params string[] files)
    {
        Harm(harm, files);
        // The harmed bytes are read before the start that replaces them. A lost or empty file
        // leaves nothing to compare, so the check for a damaged copy is skipped then.
        byte[] harmed = File.Exists(PathOf(Accounts)) ? Read(Accounts) : [];
        Assert.Equal(Gold, Play(isRestored ? $"{UntilAsked("Your town is back")}\nclick _confirm\nenter" : "enter"));
        // Several files may match the pattern. The one with the shortest name must hold the harmed
        // database byte for byte.
        if (isRestored && harmed.Length > 0)
            Assert.Equal(harmed, Read(Directory.GetFiles(PathOf("world"), "*.damaged-*").MinBy(name => name.Length)!));
        // Files that were made anew must again be open to their owner alone. The comparison is
        // exact, so one more permission bit fails it.
        foreach (string file in (string[])[Accounts, Spare, Key])
        {
            if (!OperatingSystem.IsWindows())
                Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(PathOf(file)));
        }
    }

    [Theory]
    [InlineData("cut", "is damaged", Accounts, Spare)]
    [InlineData("digit", "is damaged", Accounts, Spare)]
    [InlineData("newer", "newer version", Accounts)]
    public void The_player_is_told_and_nothing_is_overwritten(string harm, string words, params string[] files)
    {
        Harm(harm, files);
        // All three files are compared, also those that the case has not harmed: with "newer" the
        // spare is intact, and still must not replace the accounts.
        byte[][] before = [Read(Accounts), Read(Spare), Read(Key)];
        Play($"{UntilAsked(words)}\nexpect \"{Path.GetFileName(folder)}\"\nexpect-not \"Connection lost\"");
        Assert.Equal(before, [Read(Accounts), Read(Spare), Read(Key)]);
    }

    [Fact]
    public void A_locked_database_is_named_and_works_again_when_it_is_free()
    {
        // BEGIN IMMEDIATE takes SQLite's write lock, which lasts while the connection is open.
        // Leaving the using block closes it and rolls the transaction back.
        using (Run("BEGIN IMMEDIATE"))
            Play(UntilAsked("Another program"));
        Assert.Equal(Gold, Play("enter"));
    }

    [Fact]
    public void A_backup_helps_even_after_a_new_town_was_begun()
    {
        byte[] backup = Read(Accounts);
        // The key stays, so the player who finds nothing here is still the one to whom the backup
        // belongs.
        Harm("lost", Accounts, Spare);
        Assert.NotEqual(Gold, Play($"{UntilAsked("Your town is not here")}\nclick \"Begin a new town\"\nenter"));
        File.WriteAllBytes(PathOf(Accounts), backup);
        Assert.Equal(Gold, Play("enter"));
    }

    /// <summary>The town that was played here until then is kept in a single file that is put aside.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_old_backup_or_the_accounts_of_another_player_do_not_cost_the_town(bool isAnothers)
    {
        byte[] put = isAnothers ? AccountsOfAnother() : Read(Accounts);
        // From here on 99 gold marks the newer town, against 4321 in the older copy of the
        // accounts.
        Assert.Equal(99, Play("world gold=99 skip=1h\nenter"));
        File.WriteAllBytes(PathOf(Accounts), put);
        // The second start must not put another file aside, or Assert.Single below would find two.
        for (int starts = 0; starts < 2; starts++)
            Assert.NotEqual(99, Play(isAnothers ? UntilAsked("Your town is not here") : "enter"));
        File.Move(Assert.Single(Directory.GetFiles(PathOf("world"), "*.replaced-*")), PathOf(Accounts), overwrite: true);
        Assert.Equal(99, Play("enter"));
    }

    [Fact]
    public void A_timed_ban_does_not_cost_the_town()
    {
        Play("enter\nworld ban=1h");
        // Two hours outlast the ban of one, so the same guest can enter again.
        Assert.Equal(Gold, Play($"{UntilAsked("until")}\nclick _confirm\nwait \"Play as guest\" 20\nworld skip=2h\nenter"));
    }

    [Fact]
    public void Each_world_has_a_guest_of_its_own_whatever_its_port()
    {
        string otherFolder = Path.Combine(folder, "other");
        List<RESULT_CODE> refusals = [];
        // The second visit gives no orders, so its 7 gold can only come from what the first one
        // left in the other folder.
        Assert.Equal(7, Visit("gold=7"));
        Assert.Equal(Gold, Play("enter"));
        Assert.Equal(7, Visit());
        Assert.DoesNotContain(RESULT_CODE.NO_ACCOUNT, refusals); // it has never heard the id of another world

        int Visit(params string[] orders)
        {
            using var other = new LocalWorldHost(new PretendedClock(), new Log(), accountFolder: otherFolder);
            other.ServesOthers = true;
            other.Refused += (_, code, _) => refusals.Add(code);
            other.Order(orders);
            return Play("enter", other.Endpoint);
        }
    }

    byte[] AccountsOfAnother()
    {
        string other = Path.Combine(folder, "other");
        using (var host = new LocalWorldHost(new PretendedClock(), new Log(), accountFolder: other))
        {
            host.ServesOthers = true;
            Play("enter", host.Endpoint);
        }
        // The file is read only after its host has been disposed.
        return File.ReadAllBytes(Path.Combine(other, Path.GetFileName(Accounts)));
    }

    /// <summary>
    /// Gives the first steps of a walk, up to the moment when the words are shown. Callers add what
    /// follows after a line break.
    /// </summary>
    static string UntilAsked(string words) => $"sleep 1\nclick 640 360\nwait \"{words}\" 30\nsleep 0.5";

    /// <summary>Plays the steps of a walk.</summary>
    /// <returns>The player's gold at the end.</returns>
    int Play(string steps, string? server = null)
    {
        using var host = new GameHost(new HostSettings
        {
            Screen = Screen.None, DataFolder = folder, IsPretended = true, Begin = FirstScene.Begin, Server = server,
        });
        host.RunFrame();
        host.Stage.Log.Listener = static _ => { };
        // Follow returns null when all steps went through and a description of the fault
        // otherwise, so a failed expect or wait ends the test here.
        Assert.Null(new Walk("steps", steps).Follow(new Pilot(host)));
        // Without a player the result is 0.
        return Director.my?.GetResource(RESOURCE_TYPE.GOLD) ?? 0;
    }

    void Harm(string harm, params string[] files)
    {
        // The id is the first line of the key file. It is read before the loop, which may delete
        // that very file.
        string id = File.ReadLines(PathOf(Key)).First();
        foreach (string file in files)
        {
            byte[] bytes = Read(file);
            switch (harm)
            {
                case "lost": File.Delete(PathOf(file)); break;
                case "empty": File.WriteAllBytes(PathOf(file), []); break;
                case "cut": File.WriteAllBytes(PathOf(file), bytes[..(bytes.Length / 2)]); break;
                case "id": Change(id); break;
                // The text "4321," becomes "1321,". Latin-1 turns each byte into one character and
                // back, so the length and all other bytes stay as they were.
                case "digit": Change($"{Gold},"); break;
                // This changes the accounts, whichever file is named. Disposing the connection
                // frees the file for the next start.
                case "newer": Run("PRAGMA user_version = 99").Dispose(); break;
            }

            // Replaces one letter, wherever the text stands: a database keeps old rows in its free pages.
            void Change(string text) => File.WriteAllBytes(PathOf(file), Encoding.Latin1.GetBytes(
                Encoding.Latin1.GetString(bytes).Replace(text, (text[0] == '1' ? '2' : '1') + text[1..])));
        }
    }

    /// <summary>
    /// The caller owns the open connection and must dispose it. Pooling is off so that disposing
    /// really closes the file and ends its locks.
    /// </summary>
    SqliteConnection Run(string sql)
    {
        var database = new SqliteConnection($"Data Source={PathOf(Accounts)};Pooling=False");
        database.Open();
        using var command = new SqliteCommand(sql, database);
        command.ExecuteNonQuery();
        return database;
    }

    string PathOf(string file) => Path.Combine(folder, file);

    byte[] Read(string file) => File.ReadAllBytes(PathOf(file));
}
