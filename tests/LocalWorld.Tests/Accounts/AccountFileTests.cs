using System.Text;
using Microsoft.Data.Sqlite;
using Orvo.Game;
using Orvo.Runtime;
using static Orvo.Game.Packet.Account;
using static Orvo.Game.RESULT_CODE;
using static Orvo.Game.WorldTrouble;

namespace Orvo.LocalWorld.Tests;

/// <summary>Damages the database of a world with a guild and a war, and opens it again.</summary>
public sealed class AccountFileTests : IDisposable
{
    readonly TestWorld world = new("town=Dagny", "guild=own", "war=prepare");
    readonly string folder = Directory.CreateTempSubdirectory("orvo-").FullName;
    readonly byte[] sound, spare;
    readonly string contents;

    public AccountFileTests()
    {
        world.Restart(); // on a pretended clock the file stays closed until the next request
        sound = File.ReadAllBytes(Path.Combine(world.Folder, AccountFile.Name));
        spare = File.ReadAllBytes(Path.Combine(world.Folder, AccountFile.SpareName));
        Assert.False(IsRestored(sound));
        contents = Dump(AccountFile.Name);
    }

    public void Dispose()
    {
        world.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>"ORVO_DAMAGES=5000" tries more bytes.</summary>
    [Fact]
    public void No_damaged_byte_reaches_the_world_or_its_spare_copy()
    {
        const int header = 100;
        int count = int.Parse(Environment.GetEnvironmentVariable("ORVO_DAMAGES") ?? "60"), restored = 0;
        var chance = new RandomSource(30);
        int[] used = [.. Enumerable.Range(header, sound.Length - header).Where(at => sound[at] != 0)];
        int[][] pages = [.. used.GroupBy(at => at / 4096).Select(page => page.ToArray())]; // small tables count like large ones
        var places = Enumerable.Range(0, count).Select(i => pages[i % pages.Length])
            .Select(page => page[chance.Range(0, page.Length)]);
        Assert.All(Enumerable.Range(0, header).Concat(places), at =>
        {
            byte[] damaged = [.. sound];
            damaged[at] ^= (byte)(1 << chance.Range(0, 8));
            try
            {
                restored += IsRestored(damaged) ? 1 : 0;
                Assert.Equal(contents, Dump(AccountFile.Name));
            }
            catch (Exception fault) when (at < header && AccountFile.TroubleOf(fault) is Newer or Unwritable)
            {
                Assert.Equal(damaged, File.ReadAllBytes(Path.Combine(folder, AccountFile.Name))); // a version in the header
            }
            Assert.Equal(contents, Dump(AccountFile.SpareName));
        });
        Assert.InRange(restored, count / 2, count + header);
    }

    [Theory]
    [InlineData(1)] // SQLite takes such a file for a new database
    [InlineData(100)]
    [InlineData(4096)]
    public void A_database_that_is_cut_short_does_not_replace_its_spare_copy(int length)
    {
        Assert.True(IsRestored(sound[..length]));
        Assert.Equal(contents, Dump(AccountFile.Name));
    }

    /// <summary>After a kill the database has no seal.</summary>
    [Theory]
    [InlineData("UPDATE guilds SET state = CAST('{\"Members\":7}' AS BLOB)")]
    [InlineData("UPDATE wars SET state = CAST('{\"Attacks\":7}' AS BLOB)")]
    [InlineData("PRAGMA user_version = 1")]
    public void Damage_that_would_fail_every_login_is_found_without_the_seal(string damage)
    {
        using (var database = Connect(AccountFile.Name))
            Run(database, damage);
        Assert.True(IsRestored(File.ReadAllBytes(Path.Combine(folder, AccountFile.Name))));
        Assert.Equal(contents, Dump(AccountFile.Name));
    }

    [Theory]
    [InlineData("UPDATE guilds SET state = 'a text'")]
    [InlineData("DROP TABLE wars")]
    public void Damage_that_the_end_finds_costs_the_new_copy_and_nothing_else(string damage)
    {
        Assert.False(IsRestored(sound));
        using var store = AccountFile.Open(folder, _ => { });
        store.Script(damage);
        List<string> said = [];
        AccountFile.KeepSpareAtEnd(store, folder, new Log { Listener = said.Add });
        Assert.StartsWith("The accounts got no new spare copy", Assert.Single(said));
        Assert.Equal(contents, Dump(AccountFile.SpareName));
    }

    [Theory]
    [InlineData("", ".trial.new")]
    [InlineData("", ".trial", ".trial-wal", ".trial-shm")]
    [InlineData("-journal", ".trial")]
    [InlineData("-wal", "-shm", ".trial")]
    [InlineData(".trial")]
    public void A_restore_that_was_killed_is_made_again(params string[] leftOver)
    {
        Assert.True(IsRestored([.. leftOver.Select(ending => (ending, sound[..5000]))]));
        Assert.Equal(contents, Dump(AccountFile.Name));
        Assert.Empty(Directory.GetFiles(folder, "*.trial*"));
    }

    /// <summary>Exchanging the files of two worlds every day must not fill the disk.</summary>
    [Fact]
    public void Of_each_world_the_first_copy_that_was_put_aside_is_kept_and_the_latest()
    {
        using var other = new TestWorld();
        other.Restart();
        byte[] others = File.ReadAllBytes(Path.Combine(other.Folder, AccountFile.Name));
        Assert.False(IsRestored(sound));
        string[] firstTwo = [];
        for (int day = 0; day < 40; day++)
        {
            File.WriteAllBytes(Path.Combine(folder, AccountFile.Name), day % 2 == 0 ? others : sound);
            AccountFile.Open(folder, _ => Assert.Fail("nothing was damaged")).Dispose();
            if (day == 1)
                firstTwo = PutAside();
        }
        Assert.Equal(2 * (1 + AccountFile.LatestPutAside), PutAside().Length);
        Assert.Equal(firstTwo, PutAside()[..2]);
        Assert.Equal(contents, Dump(Path.GetFileName(firstTwo[0])));

        string[] PutAside() => [.. Directory.GetFiles(folder, "*.replaced-*").Order()];
    }

    /// <summary>Once the backup has been played on, it seems to include the copy of the newest town.</summary>
    [Fact]
    public void A_town_outlasts_a_backup_that_was_put_in_while_the_disk_was_full()
    {
        Assert.False(IsRestored(sound));
        using (var town = Connect(AccountFile.SpareName))
            Run(town, "UPDATE accounts SET seen = seen + 1000");
        string newest = Dump(AccountFile.SpareName);
        OpenOnFullDisk(backup => backup.BookedUntil = backup.LatestTime() + 2000);
        AccountFile.Open(folder, _ => Assert.Fail("nothing was damaged")).Dispose();
        Assert.Equal(newest, Dump(Path.GetFileName(Assert.Single(Directory.GetFiles(folder, "*.replaced-*")))));
    }

    [Fact]
    public void Without_room_for_a_spare_copy_the_one_that_was_put_aside_last_takes_its_place()
    {
        using var other = new TestWorld();
        other.Restart();
        Assert.False(IsRestored(sound));
        File.Copy(Path.Combine(other.Folder, AccountFile.Name), Path.Combine(folder, AccountFile.Name), overwrite: true);
        OpenOnFullDisk(_ => { });
        File.Delete(Path.Combine(folder, AccountFile.Name));
        bool isRestored = false;
        AccountFile.Open(folder, _ => isRestored = true).Dispose();
        Assert.Equal((true, contents), (isRestored, Dump(AccountFile.Name)));
    }

    /// <summary>The start would wait for it, and then put the copy aside as one that cannot be read.</summary>
    [Fact]
    public void A_program_that_locks_the_spare_copy_does_not_matter()
    {
        Assert.False(IsRestored(sound));
        using var program = Connect(AccountFile.SpareName);
        Run(program, "BEGIN EXCLUSIVE");
        AccountFile.Open(folder, _ => Assert.Fail("nothing was damaged")).Dispose();
        Assert.Empty(Directory.GetFiles(folder, "*.replaced-*"));
    }

    /// <summary>
    /// Lets each single change on the disk fail once, from the start of a session to its end, and then plays on without a fault.
    /// </summary>
    [Theory]
    [InlineData("newest", "newest")]
    [InlineData("backup", "newest")]
    [InlineData("damaged", "newest")]
    [InlineData("missing", "newest")]
    [InlineData("damaged", "damaged")] // a copy that was put aside holds the town
    public void No_change_that_fails_costs_the_newest_town(string database, string copy)
    {
        const long uid = 1001;
        const int newestGold = 4321;
        Assert.False(IsRestored(sound));
        Play(new FailingDisk(0), newestGold);
        byte[] newest = File.ReadAllBytes(Path.Combine(folder, AccountFile.Name));
        var disk = new FailingDisk(0);
        for (int fails = 1; disk.Changes >= disk.Fails; fails++)
        {
            Array.ForEach(Directory.GetFiles(folder), File.Delete);
            Put(AccountFile.Name, database);
            Put(AccountFile.SpareName, copy);
            if (copy == "damaged")
                Put(AccountFile.SpareName + ".replaced-20260101-000000-000", "newest");
            Play(disk = new FailingDisk(fails));
            Play(new FailingDisk(0));
            Assert.True(IsNewest() || Directory.GetFiles(folder, "*.replaced-*").Any(IsNewestOnceRenamed), $"change {fails}");
        }
        Assert.InRange(disk.Changes, 10, 100);

        void Put(string name, string state)
        {
            if (state != "missing")
                File.WriteAllBytes(Path.Combine(folder, name), state switch
                {
                    "newest" => newest,
                    "backup" => sound,
                    _ => newest[..5000],
                });
        }

        bool IsNewest()
        {
            using var store = AccountFile.Open(folder, _ => { });
            return store.Load(uid)!.Stock[0] == newestGold;
        }

        bool IsNewestOnceRenamed(string file)
        {
            File.Move(file, Path.Combine(folder, AccountFile.Name), overwrite: true);
            return IsNewest();
        }

        // A start, a day and an end.
        void Play(AccountDisk disk, int? gold = null)
        {
            GameContext.Current.Parts.Set(disk);
            try
            {
                using var store = AccountFile.Open(folder, _ => { });
                var account = store.Load(uid)!;
                account.Seen = store.LatestTime() + 1000;
                account.Stock[0] = gold ?? account.Stock[0];
                store.Save(account);
                AccountFile.RenewSpare(store, folder);
                AccountFile.KeepSpareAtEnd(store, folder, new Log { Listener = static _ => { } });
            }
            catch (IOException fault)
            {
                Assert.Equal(Locked, AccountFile.TroubleOf(fault)); // the player is told that another program holds the file
            }
            GameContext.Current.Parts.Set(new AccountDisk());
        }
    }

    /// <summary>An account is removed when the server starts, or when somebody signs in to it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void No_spare_copy_keeps_an_account_whose_deletion_is_final(bool signsIn)
    {
        using var left = new TestWorld();
        left.Wait(Calendar.Week);
        left.Me.LogIn();
        left.Me.Do(new ReqUnreg_Account { url = ReqUnreg_Account._URL2_ });
        left.Restart(); // now the spare copy has the account
        left.Wait(Calendar.Week + 1);
        if (signsIn)
            Assert.Equal(NO_ACCOUNT, left.Me.Ask(new ReqLogin_Guest { ID = left.Me.GuestId, device = Caller.Device }).result);
        left.Restart();
        left.Host.Inspect(realm => realm.Time);
        left.Restart();
        string copy = Assert.Single(Directory.GetFiles(left.Folder, AccountFile.SpareName + "*"));
        Assert.DoesNotContain(SignInDesk.FirstName, Encoding.Latin1.GetString(File.ReadAllBytes(copy)));
    }

    /// <summary>Fails to make one change, as if another program held the file.</summary>
    /// <param name="fails">The number of that change; 0 for none.</param>
    sealed class FailingDisk(int fails) : AccountDisk
    {
        public int Fails => fails;
        public int Changes { get; private set; }

        public override void Change(Action change)
        {
            if (++Changes == fails)
                throw Assert.Throws<IOException>(OpenTwice);
            change();
        }

        static void OpenTwice()
        {
            string file = Path.GetTempFileName();
            using var held = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.None, 1, FileOptions.DeleteOnClose);
            File.OpenRead(file).Dispose();
        }
    }

    /// <summary>Opens the accounts while no copy of them can be written.</summary>
    void OpenOnFullDisk(Action<Store> play)
    {
        string obstacle = Path.Combine(folder, AccountFile.SpareName + ".new");
        Directory.CreateDirectory(obstacle);
        using (var store = AccountFile.Open(folder, _ => Assert.Fail("nothing was damaged")))
            play(store);
        Directory.Delete(obstacle);
    }

    bool IsRestored(byte[] database) => IsRestored([("", database)]);

    /// <summary>Whether the town is restored in a folder that holds the spare copy and these files of the database.</summary>
    bool IsRestored((string Ending, byte[] Bytes)[] files)
    {
        Array.ForEach(Directory.GetFiles(folder), File.Delete);
        File.WriteAllBytes(Path.Combine(folder, AccountFile.SpareName), spare);
        foreach (var (ending, bytes) in files)
            File.WriteAllBytes(Path.Combine(folder, AccountFile.Name + ending), bytes);
        bool isRestored = false;
        AccountFile.Open(folder, _ => isRestored = true).Dispose();
        return isRestored;
    }

    SqliteConnection Connect(string name)
    {
        var database = new SqliteConnection($"Data Source={Path.Combine(folder, name)};Pooling=False");
        database.Open();
        return database;
    }

    static void Run(SqliteConnection database, string sql)
    {
        using var command = new SqliteCommand(sql, database);
        command.ExecuteNonQuery();
    }

    /// <summary>The schema and every row of a database as text.</summary>
    string Dump(string name)
    {
        using var database = Connect(name);
        var tables = Values("SELECT name FROM sqlite_schema WHERE type = 'table' AND name != 'seal' ORDER BY 1");
        return string.Join('\n', tables.SelectMany(table => Values($"SELECT * FROM {table}"))
            .Concat(Values("SELECT sql FROM sqlite_schema ORDER BY name")));

        List<string> Values(string sql)
        {
            using var command = new SqliteCommand(sql, database);
            using var rows = command.ExecuteReader();
            List<string> values = [];
            while (rows.Read())
            {
                for (int i = 0; i < rows.FieldCount; i++)
                    values.Add(rows[i] is byte[] bytes ? Encoding.Latin1.GetString(bytes) : $"{rows[i]}");
            }
            return values;
        }
    }
}
