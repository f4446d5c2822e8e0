using Orvo.Game;

namespace Orvo.LocalWorld;

sealed partial class Store
{
    /// <summary>The lowest uid of a player. Those below it belong to the computer's captains.</summary>
    public const long FirstUid = 1001;

    public long NextUid() => long.Max(FirstUid, One<long>("SELECT seq FROM sqlite_sequence WHERE name = 'accounts'") + 1);

    public Account? Load(long uid) =>
        All(ReadAccount, "SELECT state, checksum FROM accounts WHERE uid = $1", uid).FirstOrDefault();

    public void Add(Account account)
    {
        byte[] state = account.Write();
        Run("INSERT INTO accounts VALUES ($1, $2, $3, $4, $5)",
            account.Uid, account.Nick, account.Seen, state, ChecksumOf(state));
    }

    public event Action<Account>? Saved;

    public void Save(Account account)
    {
        account.Stored = account.Write();
        Run("UPDATE accounts SET seen = $2, state = $3, checksum = $4 WHERE uid = $1",
            account.Uid, account.Seen, account.Stored, ChecksumOf(account.Stored));
        Saved?.Invoke(account);
    }

    /// <summary>The uids of the players who played last, latest first.</summary>
    public List<long> LastSeen(int count) =>
        All(row => row.GetInt64(0), "SELECT uid FROM accounts ORDER BY seen DESC LIMIT $1", count);

    /// <summary>The number of rows that were changed since the database was opened.</summary>
    public int Changes => SQLitePCL.raw.sqlite3_total_changes(database.Handle);

    /// <summary>
    /// The uid of the account with this name, ignoring case; 0 for none. SQLite itself ignores the case of A to Z only.
    /// </summary>
    public long FindNick(string nick) =>
        All(row => (Uid: row.GetInt64(0), Nick: row.GetString(1)), "SELECT uid, nick FROM accounts")
            .Find(each => each.Nick.Equals(nick, StringComparison.OrdinalIgnoreCase)).Uid;

    public void Rename(long uid, string nick) => Run("UPDATE accounts SET nick = $2 WHERE uid = $1", uid, nick);

    // Whoever knows an identity is that player, so only its digest is kept.

    /// <summary>The uid of the account that an identity belongs to; 0 for none.</summary>
    public long FindIdentity(Identity identity) =>
        One<long>("SELECT uid FROM identities WHERE platform = $1 AND digest = $2", (int)identity.Platform, identity.Digest);

    /// <summary>Links an identity to an account, replacing the account's identity on the same platform.</summary>
    public void Link(Identity identity, long uid) =>
        Run("INSERT OR REPLACE INTO identities VALUES ($1, $2, $3)", (int)identity.Platform, identity.Digest, uid);

    public PLATFORM_TYPE[] PlatformsOf(long uid) =>
    [
        .. All(row => (PLATFORM_TYPE)row.GetInt32(0), "SELECT platform FROM identities WHERE uid = $1 ORDER BY 1", uid)
            .Where(platform => platform != PLATFORM_TYPE.NONE),
    ];

    public long OpenPurchase(long uid, uint product) =>
        One<long>("INSERT INTO purchases (uid, product, opened) VALUES ($1, $2, $3) RETURNING tx", uid, product, NetTimer.Now);

    /// <summary>The product that a player has begun to buy; 0 if the transaction is unknown or somebody else's.</summary>
    public uint ProductOf(long tx, long uid) =>
        (uint)One<long>("SELECT product FROM purchases WHERE tx = $1 AND uid = $2", tx, uid);

    /// <summary>The stored answer to a report that <see cref="Desk"/> books only once; null if it has not come before.</summary>
    public string? FindReceipt(long uid, string key) =>
        One<string>("SELECT answer FROM receipts WHERE uid = $1 AND key = $2", uid, key);

    public void AddReceipt(long uid, string key, string answer, long expires) =>
        Run("INSERT INTO receipts VALUES ($1, $2, $3, $4)", uid, key, answer, expires);

    public void DropReceipts(long uid, long now) => Run("DELETE FROM receipts WHERE uid = $1 AND expires < $2", uid, now);

    public byte[]? FindReplay(string key) => One<byte[]>("SELECT bytes FROM replays WHERE key = $1", key);

    /// <summary>Stores a battle's replay. A second upload for the same battle is ignored.</summary>
    public void AddReplay(string key, long uid, byte[] bytes) =>
        Run("INSERT OR IGNORE INTO replays VALUES ($1, $2, $3)", key, uid, bytes);

    public void DropReplay(string key) => Run("DELETE FROM replays WHERE key = $1", key);
}
