using System.Text.Json;
using Microsoft.Data.Sqlite;
using Orvo.Game;
using Orvo.Runtime;
using static SQLitePCL.raw;

namespace Orvo.LocalWorld;

/// <summary>The database is damaged: it no longer holds what was written.</summary>
sealed class DamagedAccountsException(string message) : Exception(message);

/// <summary>The accounts were written by a newer program, and this one would spoil them.</summary>
sealed class NewerAccountsException() : Exception("They were written by a newer version of the game.");

/// <summary>
/// The database in its folder, and its spare copy. The copy is made of a database that has just been found sound: at each start,
/// each end and every ten minutes between. It takes the place of one that is damaged, empty or missing; what it replaces is put
/// aside, never overwritten. So is the copy itself when somebody has exchanged the database for another one. No change on the
/// disk that fails costs a town.
/// </summary>
static class AccountFile
{
    public const string Name = "accounts.db", SpareName = "accounts.spare.db";

    /// <summary>How many replaced copies of one world are kept besides the first.</summary>
    internal const int LatestPutAside = 7;

    /// <summary>
    /// The files of one database, by their endings; an older game had the last two. The main file is moved first: left without
    /// the others by a kill, it could pass for sound and lack the last changes.
    /// </summary>
    static readonly string[] endings = ["", JournalEnding, "-wal", "-shm"];

    const string JournalEnding = "-journal";

    /// <summary>The ending of a copy that is opened to find out whether it is sound.</summary>
    const string TrialEnding = ".trial";

    /// <summary>Opens the accounts. Damaged or missing ones are restored from the spare copy.</summary>
    /// <param name="folder">The folder of the database; null to keep the accounts in memory only.</param>
    /// <param name="restored">Called with the date of the spare copy, if that had to be restored.</param>
    public static Store Open(string? folder, Action<DateTime> restored)
    {
        if (folder is null)
            return new Store(null);
        string file = Path.Combine(Directory.CreateDirectory(folder).FullName, Name), spare = Path.Combine(folder, SpareName);
        DropForeignJournal(file);
        bool hasCopy = Copies(spare).Any(), isGone = new FileInfo(file) is { Exists: false } or { Length: 0 };
        try
        {
            if (!(isGone && hasCopy))
                return OpenSound(file, mayBeNew: !hasCopy, store => RenewCheckedSpare(store, spare));
        }
        catch (Exception fault) when (hasCopy && TroubleOf(fault) == WorldTrouble.Damaged)
        {
            // A copy replaces the damaged database below.
        }
        restored(Restore(file, Copies(spare)));
        return OpenSound(file, mayBeNew: false, store => RenewCheckedSpare(store, spare));
    }

    /// <summary>Checks and copies a database that is in use.</summary>
    public static void RenewSpare(Store store, string folder)
    {
        Check(store);
        RenewCheckedSpare(store, Path.Combine(folder, SpareName));
    }

    /// <summary>
    /// Checks, seals and copies the database at the exit, so that the spare copy includes the session that has just ended.
    /// </summary>
    public static void KeepSpareAtEnd(Store store, string folder, Log log)
    {
        string spare = Path.Combine(folder, SpareName);
        try
        {
            Check(store);
            Change(store.Seal);
            PutAsideUnlessIncluded(store, spare);
            KeepSpare(store, spare);
        }
        catch (Exception fault) when (TroubleOf(fault) != WorldTrouble.None)
        {
            log.Once($"The accounts got no new spare copy: {fault.Message}");
        }
    }

    /// <summary>What an exception means for the player; None if it has nothing to do with the files.</summary>
    public static WorldTrouble TroubleOf(Exception fault) => fault switch
    {
        DamagedAccountsException or JsonException => WorldTrouble.Damaged,
        NewerAccountsException => WorldTrouble.Newer,
        SqliteException { SqliteErrorCode: SQLITE_CORRUPT or SQLITE_NOTADB } => WorldTrouble.Damaged,
        SqliteException { SqliteErrorCode: SQLITE_BUSY or SQLITE_LOCKED } => WorldTrouble.Locked,
        SqliteException { SqliteErrorCode: SQLITE_FULL } => WorldTrouble.DiskFull,
        SqliteException { SqliteErrorCode: SQLITE_READONLY or SQLITE_CANTOPEN or SQLITE_IOERR or SQLITE_PERM } =>
            WorldTrouble.Unwritable,
        IOException held when Disk.IsHeld(held) => WorldTrouble.Locked,
        IOException or UnauthorizedAccessException => Disk.IsFull(fault) ? WorldTrouble.DiskFull : WorldTrouble.Unwritable,
        _ => WorldTrouble.None,
    };

    /// <summary>
    /// Whether a fault means damage where the statements work on every sound database: a table is missing, or a value has the
    /// wrong type.
    /// </summary>
    static bool IsDamage(Exception fault) => TroubleOf(fault) == WorldTrouble.None
        && fault is SqliteException or InvalidCastException or InvalidOperationException or ArgumentException;

    static void Check(Store store)
    {
        try
        {
            store.Check();
        }
        catch (Exception fault) when (IsDamage(fault))
        {
            throw new DamagedAccountsException(fault.Message);
        }
    }

    /// <summary>
    /// Deletes the journal of a save that a kill has cut short, if somebody has exchanged the database since: SQLite would take
    /// the save back in whatever file lies there. A file that is sealed and sound needs no journal.
    /// </summary>
    static void DropForeignJournal(string file)
    {
        string journal = file + JournalEnding, trial = file + TrialEnding;
        if (!File.Exists(journal) || Look(file, "SELECT digest FROM seal", row => row[0] as string) is null)
            return;
        bool isWhole = IsSound(file, trial);
        DeleteTrial(trial); // before the journal, without which no later start would come here and delete it
        if (isWhole)
            Change(() => File.Delete(journal));
    }

    /// <summary>
    /// Copies a database that was found sound, and prepares it for play. An exchanged one must not be played on while another
    /// program holds the old copy: later it would seem to include that copy. So this throws if the old copy cannot be put aside.
    /// </summary>
    static void RenewCheckedSpare(Store store, string spare)
    {
        PutAsideUnlessIncluded(store, spare);
        TryTo(() => KeepSpare(store, spare));
        Change(store.Unseal);
    }

    static void Change(Action change) => GameContext.Of<AccountDisk>().Change(change);

    /// <summary>Makes or deletes a copy if the disk allows it. One can play without that.</summary>
    static void TryTo(Action work)
    {
        try
        {
            work();
        }
        catch (Exception fault) when (TroubleOf(fault) is WorldTrouble.DiskFull or WorldTrouble.Locked or WorldTrouble.Unwritable)
        {
            // The older copies stay, and the next one is due in ten minutes.
        }
    }

    /// <summary>
    /// False for a spare copy that may be the last one of a town: the database is that of another world, or an older backup.
    /// </summary>
    static bool Includes(Store store, string spare) => Describe(spare) is var (world, seen)
        && (seen == 0 || world == store.WorldId && seen <= store.LatestTime());

    /// <summary>
    /// All that can take the place of the database, the best first: the spare copy, then those that were put aside, from the
    /// latest to the oldest.
    /// </summary>
    static IEnumerable<string> Copies(string spare) => CopiesPutAside(spare).Append(spare).Reverse().Where(File.Exists);

    /// <summary>The copies that were put aside, the oldest first.</summary>
    static IEnumerable<string> CopiesPutAside(string spare) =>
        Directory.GetFiles(Path.GetDirectoryName(spare)!, $"{SpareName}.replaced-*").Order();

    /// <summary>
    /// Renames a spare copy that the next one would not include. Of each world the first such copy is kept, which is from before
    /// any exchange, and the latest: exchanging files every day must not fill the disk.
    /// </summary>
    static void PutAsideUnlessIncluded(Store store, string spare)
    {
        if (!File.Exists(spare) || Includes(store, spare))
            return;
        string? world = Describe(spare)?.World;
        Change(() => File.Move(spare, $"{spare}.replaced-{DateTime.UtcNow:yyyyMMdd-HHmmss-fff}"));
        var copies = CopiesPutAside(spare).Where(copy => Describe(copy)?.World == world);
        foreach (string copy in copies.Skip(1).SkipLast(LatestPutAside))
            TryTo(() => Change(() => File.Delete(copy)));
    }

    /// <summary>
    /// The id of the world that a copy is of, and when a player was last there: 0 for never. Null if it cannot be read.
    /// </summary>
    static (string World, long Seen)? Describe(string copy) => Look<(string, long)?>(
        copy, "SELECT id, (SELECT ifnull(max(seen), 0) FROM accounts) FROM world", row => (row.GetString(0), row.GetInt64(1)));

    /// <summary>
    /// Reads one row of a file as it lies on the disk, whatever locks other programs have on it. Default if there is none, or the
    /// file is damaged.
    /// </summary>
    static T? Look<T>(string file, string sql, Func<SqliteDataReader, T> read)
    {
        string name = file.Replace("%", "%25").Replace("?", "%3f").Replace("#", "%23");
        var where = new SqliteConnectionStringBuilder
        {
            DataSource = $"file:{name}?immutable=1", Mode = SqliteOpenMode.ReadOnly, Pooling = false,
        };
        using var database = new SqliteConnection(where.ToString());
        try
        {
            database.Open();
            using var command = new SqliteCommand(sql, database);
            using var row = command.ExecuteReader();
            return row.Read() ? read(row) : default;
        }
        catch (Exception fault) when (fault is SqliteException || IsDamage(fault))
        {
            return default;
        }
    }

    /// <summary>Opens and checks a database, and prepares it for use. If any of that fails, it is closed again.</summary>
    static Store OpenSound(string file, bool mayBeNew, Action<Store>? prepare = null)
    {
        Disk.KeepPrivate(file);
        Store? store = null;
        try
        {
            store = new Store(file, mayBeNew);
            store.Check();
            prepare?.Invoke(store);
            return store;
        }
        catch (Exception fault)
        {
            store?.Dispose();
            if (IsDamage(fault))
                throw new DamagedAccountsException(fault.Message);
            throw;
        }
    }

    static void KeepSpare(Store store, string spare)
    {
        string written = spare + ".new";
        Change(() => File.Delete(written));
        try
        {
            Change(() => Disk.KeepPrivate(written));
            Change(() => store.CopyTo(written));
            Change(() => Disk.Flush(written));
            Change(() => File.Move(written, spare, overwrite: true));
        }
        finally
        {
            Change(() => File.Delete(written));
        }
    }

    /// <summary>
    /// Replaces the database by the first of its copies that is sound. Nothing is moved before one was found, and the copies are
    /// only read.
    /// </summary>
    /// <returns>The date of that copy.</returns>
    static DateTime Restore(string file, IEnumerable<string> copies)
    {
        string trial = file + TrialEnding, aside = $"{file}.damaged-{DateTime.UtcNow:yyyyMMdd-HHmmss-fff}";
        try
        {
            string copy = copies.FirstOrDefault(copy => IsSound(copy, trial))
                ?? throw new DamagedAccountsException("All copies are damaged, too.");
            foreach (string ending in endings.Where(ending => File.Exists(file + ending)))
                Change(() => File.Move(file + ending, aside + ending));
            Change(() => File.Move(trial, file));
            return File.GetLastWriteTimeUtc(copy);
        }
        finally
        {
            DeleteTrial(trial);
        }
    }

    /// <summary>Opens a copy of a database, without its journal, to see whether it is sound.</summary>
    /// <param name="trial">Where the copy is made. It stays there.</param>
    static bool IsSound(string database, string trial)
    {
        DeleteTrial(trial); // a start that was killed may have left its journal
        Change(() => Disk.Replace(trial, File.ReadAllBytes(database)));
        try
        {
            OpenSound(trial, mayBeNew: false).Dispose();
            return true;
        }
        catch (Exception fault) when (TroubleOf(fault) == WorldTrouble.Damaged)
        {
            return false;
        }
    }

    static void DeleteTrial(string trial) =>
        Array.ForEach([.. endings, ".new"], ending => Change(() => File.Delete(trial + ending)));
}
