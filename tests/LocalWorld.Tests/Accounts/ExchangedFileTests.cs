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
    enum End { Closed, Killed, KilledInSave, KilledInSeal }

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
    /// needed or all files were exchanged. Who overwrites the file of a killed game gets the town of that session's start.
    /// </param>
    [Theory]
    [InlineData("nothing", "3333", "0000")]
    [InlineData("an old backup", "111", "322")]
    [InlineData("the last backup", "222", "300")]
    [InlineData("the spare copy", "322", "000")]
    [InlineData("another world", "555", "322")]
    [InlineData("another world, killed", "663", "322")] // where both were killed, and this one within a save, the files get mixed
    [InlineData("another world, killed by an older game", "666", "322")]
    [InlineData("another folder", "555", "000")]
    [InlineData("another folder, killed", "666", "000")]
    [InlineData("a damaged file", "322", "000")]
    [InlineData("no file", "322", "000")]
    public void The_town_in_an_exchanged_file_opens_and_the_one_before_is_kept(string put, string opens, string kept)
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
    [InlineData("an old backup", 1, 2)]
    [InlineData("another folder", 5, 0)]
    [InlineData("a damaged file", 2, 0)]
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
            Assert.Empty(Directory.GetFiles(here, "*.trial*"));
        });
    }

    /// <summary>Older games wrote their log into the file whenever 4 MB had come together.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_newest_town_of_an_older_game_that_was_killed_opens(bool isLogWritten)
    {
        Play(here, 1);
        PlayOlder(here, 2, isLogWritten);
        string index = Path.Combine(here, AccountFile.Name + "-shm");
        File.Delete(index);
        Directory.CreateDirectory(index); // on a full disk SQLite cannot make this file
        Assert.Equal((2, 0), (Open(), OpenPutAside()));
    }

    /// <summary>Nor can it make a request wait. Only while it is reading, the game does not start.</summary>
    [Fact]
    public void Another_program_that_has_the_accounts_open_cannot_spoil_them()
    {
        Play(here, 1);
        using var program = Connect(here);
        Run(program, "BEGIN; SELECT * FROM accounts");
        var fault = Assert.Throws<SqliteException>(() => Play(here, 2));
        Assert.Equal(WorldTrouble.Locked, AccountFile.TroubleOf(fault));
        Run(program, "COMMIT");
        using (var store = AccountFile.Open(here, _ => Assert.Fail("nothing was damaged")))
        {
            Assert.Throws<SqliteException>(() => Run(program, "SELECT * FROM accounts"));
            Save(store, 3);
        }
        program.Dispose();
        Assert.Equal(3, Open());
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
        if (what.EndsWith("older game"))
            PlayOlder(other, 6, isLogWritten: false);
        else if (what.EndsWith("killed"))
            Play(other, 6, End.Killed);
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
            case "another world" or "another world, killed":
                File.Copy(others, file, overwrite: true);
                break;
            case "another world, killed by an older game":
                File.Copy(others, file, overwrite: true);
                File.Copy(others + "-wal", file + "-wal");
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
        using (var store = AccountFile.Open(folder, _ => Assert.Fail("nothing was damaged")))
        {
            Save(store, gold);
            switch (end)
            {
                case End.Closed:
                    AccountFile.KeepSpareAtEnd(store, folder, new Log());
                    return;
                case End.Killed:
                    Copy(folder, folder + " killed");
                    break;
                case End.KilledInSave or End.KilledInSeal:
                    store.Script("PRAGMA cache_size = 2"); // so SQLite must write into the file before the end
                    store.Transact(() =>
                    {
                        if (end == End.KilledInSeal)
                            store.Script("INSERT INTO seal VALUES ('half a dig')"); // as a power cut can leave it
                        Save(store, 9);
                        store.AddReplay("long", Store.FirstUid, new byte[99_999]);
                        Copy(folder, folder + " killed");
                        return true;
                    });
                    break;
            }
        }
        Replace(folder);
    }

    /// <summary>Plays as older games did, which kept their changes in a log beside the file, and is killed.</summary>
    void PlayOlder(string folder, int gold, bool isLogWritten)
    {
        var account = new Account { Uid = Store.FirstUid, Nick = "Amber" };
        account.Stock[0] = gold;
        using (var database = Connect(folder))
        {
            Run(database, "PRAGMA journal_mode = WAL; PRAGMA wal_autocheckpoint = 0; DELETE FROM seal");
            if (isLogWritten)
                Run(database, "PRAGMA wal_checkpoint(RESTART)");
            using var save = new SqliteCommand("UPDATE accounts SET seen = $1, state = $2, checksum = NULL", database);
            save.Parameters.AddWithValue("$1", ++now);
            save.Parameters.AddWithValue("$2", account.Write());
            save.ExecuteNonQuery();
            Copy(folder, folder + " killed");
        }
        Replace(folder);
    }

    static void Replace(string folder)
    {
        Directory.Delete(folder, recursive: true);
        Directory.Move(folder + " killed", folder);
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

    static SqliteConnection Connect(string folder)
    {
        string file = Path.Combine(folder, AccountFile.Name);
        var database = new SqliteConnection($"Data Source={file};Pooling=False;Default Timeout=1");
        database.Open();
        return database;
    }

    static void Run(SqliteConnection database, string sql)
    {
        using var command = new SqliteCommand(sql, database);
        command.ExecuteNonQuery();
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
