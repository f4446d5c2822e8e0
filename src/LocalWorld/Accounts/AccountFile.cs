using System.Text.Json;
using Microsoft.Data.Sqlite;
using Orvo.Game;
using Orvo.Runtime;
using static SQLitePCL.raw;

namespace Orvo.LocalWorld;

/// <summary>The accounts are not as they were written.</summary>
sealed class DamagedAccountsException(string message) : Exception(message);

/// <summary>The accounts were written by a newer program, and this one would spoil them.</summary>
sealed class NewerAccountsException() : Exception("They were written by a newer version of the game.");

/// <summary>
/// The database in its folder, and its spare copy. The copy is made of a database that has just been found sound, at each start
/// and end. It takes the place of one that is damaged, empty or missing; what it replaces is put aside, never overwritten.
/// </summary>
static class AccountFile
{
    public const string Name = "accounts.db", SpareName = "accounts.spare.db";

    /// <summary>The files of one database, by their endings.</summary>
    static readonly string[] endings = ["-wal", "-shm", ""];

    /// <param name="folder">Null for accounts that are gone at the end.</param>
    /// <param name="restored">Hears the date of the spare copy, if that was taken.</param>
    public static Store Open(string? folder, Action<DateTime> restored)
    {
        if (folder is null)
            return new Store(null);
        string file = Path.Combine(Directory.CreateDirectory(folder).FullName, Name), spare = Path.Combine(folder, SpareName);
        bool hasSpare = File.Exists(spare), isGone = new FileInfo(file) is { Exists: false } or { Length: 0 };
        try
        {
            if (!(isGone && hasSpare))
                return OpenAndCopy(file, spare);
        }
        catch (Exception fault) when (hasSpare && TroubleOf(fault) == WorldTrouble.Damaged)
        {
            // The spare copy follows.
        }
        var date = File.GetLastWriteTimeUtc(spare);
        Restore(file, spare);
        restored(date);
        return OpenSound(file);
    }

    /// <summary>So that a first evening has its copy too.</summary>
    public static void KeepSpareAtEnd(Store store, string folder, Log log)
    {
        try
        {
            store.Check();
            KeepSpare(store, Path.Combine(folder, SpareName));
        }
        catch (Exception fault) when (TroubleOf(fault) != WorldTrouble.None)
        {
            log.Once($"The accounts got no new spare copy: {fault.Message}");
        }
    }

    /// <summary>None for an exception that has nothing to do with the files.</summary>
    public static WorldTrouble TroubleOf(Exception fault) => fault switch
    {
        DamagedAccountsException or JsonException => WorldTrouble.Damaged,
        NewerAccountsException => WorldTrouble.Newer,
        SqliteException { SqliteErrorCode: SQLITE_CORRUPT or SQLITE_NOTADB } => WorldTrouble.Damaged,
        SqliteException { SqliteErrorCode: SQLITE_BUSY or SQLITE_LOCKED } => WorldTrouble.Locked,
        SqliteException { SqliteErrorCode: SQLITE_FULL } => WorldTrouble.DiskFull,
        SqliteException { SqliteErrorCode: SQLITE_READONLY or SQLITE_CANTOPEN or SQLITE_IOERR or SQLITE_PERM } =>
            WorldTrouble.Unwritable,
        IOException or UnauthorizedAccessException => Disk.IsFull(fault) ? WorldTrouble.DiskFull : WorldTrouble.Unwritable,
        _ => WorldTrouble.None,
    };

    static Store OpenAndCopy(string file, string spare)
    {
        var store = OpenSound(file);
        try
        {
            KeepSpare(store, spare);
        }
        catch (Exception fault) when (TroubleOf(fault) is WorldTrouble.DiskFull or WorldTrouble.Unwritable)
        {
            // The older copy stays. One can play without room for a second database.
        }
        return store;
    }

    static Store OpenSound(string file)
    {
        Disk.KeepPrivate(file);
        var store = new Store(file);
        try
        {
            store.Check();
            return store;
        }
        catch
        {
            store.Dispose();
            throw;
        }
    }

    static void KeepSpare(Store store, string spare)
    {
        string written = spare + ".new";
        File.Delete(written);
        try
        {
            Disk.KeepPrivate(written);
            store.CopyTo(written);
            Disk.Flush(written);
            File.Move(written, spare, overwrite: true);
        }
        finally
        {
            File.Delete(written);
        }
    }

    /// <summary>Nothing is moved unless the copy is sound. The copy itself is only read.</summary>
    static void Restore(string file, string spare)
    {
        string trial = file + ".trial", aside = $"{file}.damaged-{DateTime.UtcNow:yyyyMMdd-HHmmss-fff}";
        try
        {
            byte[] bytes = File.ReadAllBytes(spare);
            Disk.Replace(trial, bytes.Length > 0 ? bytes : throw new DamagedAccountsException("The spare copy is empty."));
            OpenSound(trial).Dispose();
            foreach (string ending in endings.Where(ending => File.Exists(file + ending)))
                File.Move(file + ending, aside + ending);
            File.Move(trial, file);
        }
        finally
        {
            Array.ForEach(endings, ending => File.Delete(trial + ending));
        }
    }
}
