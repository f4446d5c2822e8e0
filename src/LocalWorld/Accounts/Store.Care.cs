using System.Security.Cryptography;
using System.Text.Json;
using Microsoft.Data.Sqlite;

namespace Orvo.LocalWorld;

/// <summary>Checking, copying and tidying the database as a whole.</summary>
sealed partial class Store
{
    /// <summary>A store delivers what was paid at the player's next start; a month later nothing more will come.</summary>
    const long PurchaseKeeps = 30 * Calendar.Day;

    /// <summary>Tells this world from all others. It is no secret.</summary>
    public string WorldId => One<string>("SELECT id FROM world")!;

    /// <exception cref="DamagedAccountsException">Something is not as it was written.</exception>
    public void Check()
    {
        try
        {
            if (One<string>("PRAGMA integrity_check(1)") is not "ok" and var finding)
                throw new DamagedAccountsException(finding!);
            All(ReadAccount, "SELECT state, checksum FROM accounts");
            if (One<long>("""
                SELECT count(*) FROM (SELECT state FROM guilds UNION ALL SELECT state FROM wars UNION ALL SELECT state FROM lines)
                WHERE NOT json_valid(CAST(state AS TEXT))
                """) > 0)
                throw new DamagedAccountsException("A guild's record cannot be read.");
        }
        catch (SqliteException fault) when (fault.SqliteErrorCode == SQLitePCL.raw.SQLITE_ERROR) // a table or column is gone
        {
            throw new DamagedAccountsException(fault.Message);
        }
    }

    /// <param name="file">It must be empty or not there.</param>
    public void CopyTo(string file) => Run("VACUUM INTO $1", file);

    /// <summary>Removes accounts whose deletion can no longer be taken back, and old store transactions.</summary>
    public void Sweep(long now)
    {
        Run("""
            DELETE FROM accounts
            WHERE CAST(state AS TEXT) ->> 'Status' = 'U' AND CAST(state AS TEXT) ->> 'DeletedAt' <= $1
            """, now);
        Run("DELETE FROM purchases WHERE opened + $1 < (SELECT seen FROM accounts WHERE uid = purchases.uid)", PurchaseKeeps);
    }

    /// <summary>The database checks its own structure, but not what stands in a row.</summary>
    static byte[] ChecksumOf(byte[] state) => SHA256.HashData(state)[..8];

    /// <summary>From the columns state and checksum. Rows of earlier versions have no checksum yet.</summary>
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
