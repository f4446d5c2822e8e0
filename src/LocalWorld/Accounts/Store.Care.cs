using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Microsoft.Data.Sqlite;

namespace Orvo.LocalWorld;

/// <summary>Checking, copying and tidying the database as a whole.</summary>
sealed partial class Store
{
    /// <summary>
    /// Seconds for which a store transaction is kept. A store delivers a paid one at the player's next start, so after a month of
    /// play nothing more will come.
    /// </summary>
    const long PurchaseKeeps = 30 * Calendar.Day;

    /// <summary>The id that distinguishes this world from all others. It is no secret.</summary>
    public string WorldId => One<string>("SELECT id FROM world")!;

    /// <summary>Reads the whole database to find damage.</summary>
    /// <exception cref="DamagedAccountsException">Something is not as it was written.</exception>
    public void Check()
    {
        if (One<string>("PRAGMA integrity_check(1)") is not "ok" and var finding)
            throw new DamagedAccountsException(finding!);
        if (One<string>("SELECT digest FROM seal") is { } seal && seal != DigestOfAll())
            throw new DamagedAccountsException("The file has changed since it was closed.");
        All(ReadAccount, "SELECT state, checksum FROM accounts");
        AllGuilds();
        All(ReadWar, "SELECT id, state FROM wars");
        LinesAfter(0);
    }

    /// <summary>
    /// Stores a digest of the whole database before it is closed. With it the next <see cref="Check"/> also finds a changed byte
    /// that leaves everything readable, such as one in the world's clock or in the name of a column.
    /// </summary>
    public void Seal() => Run("INSERT OR REPLACE INTO seal (rowid, digest) VALUES (1, $1)", DigestOfAll());

    /// <summary>Removes the digest of a sealed database, which any other change would make wrong.</summary>
    public void Unseal() => Run("DELETE FROM seal");

    /// <summary>Copies the database, and seals the copy.</summary>
    /// <param name="file">The copy, which must be empty or missing.</param>
    public void CopyTo(string file)
    {
        Run("VACUUM INTO $1", file);
        using var copy = new Store(file);
        copy.Seal();
    }

    /// <summary>
    /// Removes accounts whose deletion can no longer be taken back, and all else that nobody can ask for any more. So a world
    /// does not grow with its age.
    /// </summary>
    public void Sweep(long now, Calendar calendar)
    {
        DropDeletedAccounts(now);
        Run("DELETE FROM purchases WHERE opened + $1 < (SELECT seen FROM accounts WHERE uid = purchases.uid)", PurchaseKeeps);
        DropShows(now);
        DropOldWars();
        DropScoresBefore(calendar.Season(calendar.SeasonAt(now).Number - 1)); // the page of a season shows the one before, too
    }

    /// <summary>
    /// Removes accounts whose deletion can no longer be taken back, with all their rows. Their uids are never given again.
    /// </summary>
    public void DropDeletedAccounts(long now) => Transact(() =>
    {
        int before = Changes;
        Run("""
            DELETE FROM accounts
            WHERE CAST(state AS TEXT) ->> 'Status' = 'U' AND CAST(state AS TEXT) ->> 'DeletedAt' <= $1
            """, now);
        if (Changes != before)
            BookedUntil = now; // without the latest player's time, the spare copy would seem to be newer, and be put aside
        return true;
    });

    /// <summary>
    /// A digest of the schema and all rows. Their places in the file do not count, so a copy has the same digest.
    /// </summary>
    string DigestOfAll()
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        All(AddRow, "SELECT name, sql FROM sqlite_schema ORDER BY name");
        const string tables = """
            SELECT format('"%w"', name) FROM sqlite_schema WHERE type = 'table' AND name != 'seal' ORDER BY name
            """;
        foreach (string table in All(row => row.GetString(0), tables))
            All(AddRow, $"SELECT * FROM {table} ORDER BY rowid");
        return Convert.ToHexStringLower(hash.GetHashAndReset());

        bool AddRow(SqliteDataReader row)
        {
            for (int column = 0; column < row.FieldCount; column++)
            {
                object value = row[column];
                hash.AppendData(value as byte[] ?? Encoding.UTF8.GetBytes(FormattableString.Invariant($"{value}")));
                hash.AppendData([(byte)Convert.GetTypeCode(value)]);
            }
            return true;
        }
    }

    /// <summary>The checksum of an account. SQLite checks its own structure, but not the contents of a row.</summary>
    static byte[] ChecksumOf(byte[] state) => SHA256.HashData(state)[..8];

    /// <summary>Reads an account from the columns state and checksum. Rows of earlier versions have no checksum yet.</summary>
    static Account ReadAccount(SqliteDataReader row)
    {
        bool hasChecksum = !row.IsDBNull(1);
        if (row[0] is not byte[] state || hasChecksum && !(row[1] is byte[] sum && sum.SequenceEqual(ChecksumOf(state))))
            throw new DamagedAccountsException("An account is not as it was saved.");
        try
        {
            return Account.Read(state);
        }
        catch (JsonException) when (hasChecksum)
        {
            throw new NewerAccountsException();
        }
    }
}
