using Microsoft.Data.Sqlite;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.LocalWorld.Tests;

/// <summary>
/// Exchanges the files of a world by hand, as players do with backups. The gold tells the towns apart: here it is 1, 2 and 3
/// after three sessions, on another machine 5, and 6 after a kill.
/// </summary>
public sealed class ExchangedFileTests : IDisposable
{
    const string LogEnding = "-wal";

    enum End { Closed, Killed, KilledWithoutLog, OlderKilled, OlderKilledLate }

    readonly GameContext context = new();
    readonly string home = Directory.CreateTempSubdirectory("orvo-").FullName;
    readonly string here, other;
    long now;

    public ExchangedFileTests() => (here, other) = (Path.Combine(home, "here"), Path.Combine(home, "other"));

    public void Dispose()
    {
        context.Dispose();
        Directory.Delete(home, recursive: true);
    }

    /// <param name="put">What is put into the folder after the last session.</param>
    /// <param name="opens">The towns that open then, one for each <see cref="End"/> of that session.</param>
    /// <param name="kept">
    /// The towns that open after that when the latest copy that was put aside is renamed; 0 where there is none, as it is not
    /// needed or all files were exchanged.
    /// </param>
    [Theory]
    [InlineData("nothing", "33233", "00000")]
    [InlineData("an old backup", "11111", "33222")]
    [InlineData("the last backup", "222", "330")] // an older game leaves its file as that backup is, with all changes in the log
    [InlineData("the spare copy", "32222", "03000")]
    [InlineData("another world", "55555", "33222")]
    [InlineData("another world, killed", "66666", "32222")]
    [InlineData("another world, killed, without its log", "55555", "33222")]
    [InlineData("another world, killed by an older game", "66666", "32222")]
    [InlineData("another world, killed, as an older game copies it", "66666", "33222")]
    [InlineData("another folder", "55555", "03000")]
    [InlineData("another folder, killed", "66666", "00000")]
    [InlineData("a damaged file", "33222", "00000")]
    [InlineData("no file", "33222", "00000")]
    public void The_town_in_an_exchanged_file_opens_and_the_newest_is_kept(string put, string opens, string kept)
    {
        List<string> found = [.. Enumerable.Range(0, opens.Length).Select(end =>
        {
            Prepare((End)end);
            Put(put);
            return $"{Open()}{OpenPutAside()}";
        })];
        Assert.Equal(opens.Zip(kept, (town, copy) => $"{town}{copy}"), found);
    }

    /// <summary>Lets a start end before each single change that it makes on the disk.</summary>
    [Theory]
    [InlineData("nothing", 3, 0)]
    [InlineData("an old backup", 1, 3)]
    [InlineData("another folder", 5, 3)]
    [InlineData("a damaged file", 3, 0)]
    public void A_start_that_is_killed_loses_nothing(string put, int opens, int kept)
    {
        Prepare(End.Killed);
        Put(put);
        var disk = new CopyingDisk(here, Path.Combine(home, "states"));
        GameContext.Current.Parts.Set<AccountDisk>(disk);
        AccountFile.Open(here, _ => { }).Dispose();
        GameContext.Current.Parts.Set(new AccountDisk());
        Assert.InRange(disk.States.Count, 5, 100);
        Assert.All(disk.States, state =>
        {
            Directory.Delete(here, recursive: true);
            Directory.Move(state, here);
            Assert.Equal((opens, kept), (Open(), OpenPutAside()));
        });
    }

    /// <summary>When it ends, SQLite writes its changes into the file that it has open.</summary>
    [Fact]
    public void A_program_that_has_changed_the_accounts_and_stays_open_cannot_spoil_them()
    {
        Play(here, 1);
        using (var program = new Store(Path.Combine(here, AccountFile.Name)))
        {
            Save(program, 7);
            Play(here, 2);
        }
        Assert.Equal(2, Open());
    }

    /// <summary>
    /// A database program writes a long log into the file with any change that it makes. If nobody were reading, the next change
    /// would then begin the log anew, and nothing in it would tell whose it is.
    /// </summary>
    [Theory]
    [InlineData("BEGIN; SELECT * FROM accounts")]
    [InlineData("SELECT * FROM accounts")]
    public void A_log_that_another_program_has_written_into_the_file_stays_its_own(string reading)
    {
        string killed = here + " killed", file = Path.Combine(here, AccountFile.Name);
        Play(here, 1);
        using (var store = AccountFile.Open(here, _ => Assert.Fail("nothing was damaged")))
        {
            Save(store, 2);
            using var program = Run(file, reading);
            WriteLog(file);
            for (int i = 0; i < 50; i++)
                Save(store, 3);
            Copy(here, killed);
        }
        Directory.Delete(here, recursive: true);
        Directory.Move(killed, here);
        Assert.Equal((3, 0), (Open(), OpenPutAside()));
    }

    /// <summary>Plays three sessions here, of which the last ends like this.</summary>
    void Prepare(End end)
    {
        Array.ForEach(Directory.GetDirectories(home), folder => Directory.Delete(folder, recursive: true));
        Play(here, 1);
        Copy(here, here + " 1");
        Play(here, 2);
        Copy(here, here + " 2");
        Play(here, 3, end);
    }

    void Put(string what)
    {
        string file = Path.Combine(here, AccountFile.Name), others = Path.Combine(other, AccountFile.Name);
        Play(other, 5);
        if (what.Contains("killed"))
            Play(other, 6, what.Contains("older") ? End.OlderKilled : End.Killed);
        switch (what)
        {
            case "an old backup":
                File.Copy(Path.Combine(here + " 1", AccountFile.Name), file, overwrite: true);
                break;
            case "the last backup":
                File.Copy(Path.Combine(here + " 2", AccountFile.Name), file, overwrite: true);
                break;
            case "the spare copy":
                File.Move(Path.Combine(here, AccountFile.SpareName), file, overwrite: true);
                break;
            case "another world" or "another world, killed, without its log":
                File.Copy(others, file, overwrite: true);
                break;
            case "another world, killed" or "another world, killed by an older game":
                File.Copy(others, file, overwrite: true);
                File.Copy(others + LogEnding, file + LogEnding, overwrite: true);
                break;
            case "another world, killed, as an older game copies it":
                using (var store = new Store(others))
                    store.CopyTo(others + ".copy");
                File.Copy(others + ".copy", file, overwrite: true);
                break;
            case "another folder" or "another folder, killed":
                Copy(other, here);
                break;
            case "a damaged file":
                File.WriteAllText(file, new string('x', 9000));
                break;
            case "no file":
                File.Delete(file);
                break;
        }
    }

    /// <summary>The gold of the town that opens here.</summary>
    int Open()
    {
        using var store = AccountFile.Open(here, _ => { });
        AccountFile.KeepSpareAtEnd(store, here, new Log());
        return store.Load(Store.FirstUid)!.Stock[0];
    }

    int OpenPutAside()
    {
        if (Directory.GetFiles(here, "*.replaced-*").Max() is not { } latest)
            return 0;
        File.Move(latest, Path.Combine(here, AccountFile.Name), overwrite: true);
        return Open();
    }

    /// <summary>Plays a session. A killed one leaves the files as they were while it went on.</summary>
    void Play(string folder, int gold, End end = End.Closed)
    {
        string killed = folder + " killed", file = Path.Combine(folder, AccountFile.Name);
        bool isOlder = end is End.OlderKilled or End.OlderKilledLate;
        using (var store = isOlder ? new Store(file) : AccountFile.Open(folder, _ => Assert.Fail("nothing was damaged")))
        {
            if (isOlder)
                store.Unseal();
            Save(store, gold);
            if (end == End.OlderKilledLate)
            {
                WriteLog(file);
                Save(store, gold);
            }
            if (end == End.Closed)
                AccountFile.KeepSpareAtEnd(store, folder, new Log());
            else
                Copy(folder, killed);
        }
        if (end == End.Closed)
            return;
        Directory.Delete(folder, recursive: true);
        Directory.Move(killed, folder);
        if (end == End.KilledWithoutLog)
            File.Delete(file + LogEnding);
    }

    void Save(Store store, int gold)
    {
        if (store.Load(Store.FirstUid) is not { } account)
            store.Add(account = new Account { Uid = Store.FirstUid, Nick = "Amber" });
        (account.Stock[0], account.Seen) = (gold, ++now);
        store.Save(account);
    }

    static void Copy(string folder, string to)
    {
        Directory.CreateDirectory(to);
        foreach (string file in Directory.GetFiles(folder))
            File.Copy(file, Path.Combine(to, Path.GetFileName(file)), overwrite: true);
    }

    /// <summary>Writes the log into the file, as an older game did whenever 4 MB had come together.</summary>
    static void WriteLog(string file) => Run(file, "PRAGMA wal_checkpoint(RESTART)").Dispose();

    static SqliteConnection Run(string file, string sql)
    {
        var database = new SqliteConnection($"Data Source={file};Pooling=False");
        database.Open();
        using var command = new SqliteCommand(sql, database);
        command.ExecuteNonQuery();
        return database;
    }

    /// <summary>Copies the folder before each change, which is how a kill would leave it.</summary>
    sealed class CopyingDisk(string folder, string copies) : AccountDisk
    {
        public List<string> States { get; } = [];

        public override void Change(Action change)
        {
            States.Add(Path.Combine(copies, $"{States.Count}"));
            Copy(folder, States[^1]);
            change();
        }
    }
}
