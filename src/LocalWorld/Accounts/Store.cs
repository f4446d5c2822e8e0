using Microsoft.Data.Sqlite;

namespace Orvo.LocalWorld;

/// <summary>
/// The database of the game server. What a transaction has written is on the disk when it ends, or nothing of it. All stands in
/// the file itself, which stays locked until it is closed.
/// </summary>
sealed partial class Store : IDisposable
{
    /// <summary>The statements that lead from each version of the schema to the next. Add steps; never change one.</summary>
    static readonly string[] schema =
    [
        """
        CREATE TABLE accounts (
            uid INTEGER PRIMARY KEY AUTOINCREMENT, nick TEXT NOT NULL UNIQUE COLLATE NOCASE, seen INTEGER NOT NULL,
            state BLOB NOT NULL);
        CREATE TABLE identities (
            platform INTEGER NOT NULL, digest TEXT NOT NULL, uid INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
            PRIMARY KEY (platform, digest), UNIQUE (uid, platform));
        CREATE TABLE purchases (
            tx INTEGER PRIMARY KEY AUTOINCREMENT, uid INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
            product INTEGER NOT NULL);
        CREATE TABLE receipts (
            uid INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE, key TEXT NOT NULL, answer TEXT NOT NULL,
            expires INTEGER NOT NULL, PRIMARY KEY (uid, key));
        CREATE TABLE replays (
            key TEXT PRIMARY KEY, uid INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE, bytes BLOB NOT NULL);
        CREATE TABLE world (ahead INTEGER NOT NULL);
        INSERT INTO world VALUES (0);
        """,
        """
        ALTER TABLE world ADD born INTEGER NOT NULL DEFAULT 0;
        ALTER TABLE world ADD lag INTEGER NOT NULL DEFAULT 0;
        ALTER TABLE world ADD booked INTEGER NOT NULL DEFAULT 0;
        CREATE INDEX accounts_by_seen ON accounts (seen);

        CREATE TABLE scores (
            round INTEGER NOT NULL, uid INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE, league INTEGER NOT NULL,
            points INTEGER NOT NULL, battles INTEGER NOT NULL, PRIMARY KEY (round, uid));

        CREATE TABLE guilds (
            id INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT NOT NULL UNIQUE COLLATE NOCASE, due INTEGER, state BLOB NOT NULL);
        CREATE INDEX guilds_by_due ON guilds (due);
        CREATE TABLE members (uid INTEGER PRIMARY KEY, guild INTEGER NOT NULL, left INTEGER NOT NULL, excluded INTEGER NOT NULL);
        CREATE TRIGGER members_go_with_accounts AFTER DELETE ON accounts BEGIN DELETE FROM members WHERE uid = old.uid; END;

        CREATE TABLE wars (
            id INTEGER PRIMARY KEY AUTOINCREMENT, guild INTEGER NOT NULL, rival INTEGER NOT NULL, due INTEGER,
            state BLOB NOT NULL);
        CREATE INDEX wars_by_due ON wars (due);
        CREATE INDEX wars_by_guild ON wars (guild);
        CREATE INDEX wars_by_rival ON wars (rival);
        CREATE TABLE vaults (
            uid INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE, gold INTEGER NOT NULL, wood INTEGER NOT NULL,
            titanium INTEGER NOT NULL);

        CREATE TABLE lines (
            id INTEGER PRIMARY KEY AUTOINCREMENT, guild INTEGER NOT NULL, time INTEGER NOT NULL, state BLOB NOT NULL);
        CREATE INDEX lines_by_guild ON lines (guild);
        CREATE TABLE shows (
            key TEXT NOT NULL, guild INTEGER NOT NULL, version INTEGER NOT NULL, expires INTEGER NOT NULL, bytes BLOB NOT NULL,
            PRIMARY KEY (key, guild));
        """,
        """
        ALTER TABLE accounts ADD checksum BLOB;
        ALTER TABLE purchases ADD opened INTEGER NOT NULL DEFAULT 0;
        UPDATE purchases SET opened = (SELECT seen FROM accounts WHERE accounts.uid = purchases.uid);
        ALTER TABLE world ADD id TEXT NOT NULL DEFAULT '';
        UPDATE world SET id = lower(hex(randomblob(8)));
        """,
        "CREATE TABLE seal (digest TEXT NOT NULL);",
    ];

    readonly SqliteConnection database;
    readonly Dictionary<string, SqliteCommand> commands = [];

    /// <param name="file">The database; null to keep it in memory only.</param>
    /// <param name="mayBeNew">False for a file that has held accounts: if it is blank now, it is damaged.</param>
    /// <exception cref="SqliteException">The file is damaged, or cannot be written.</exception>
    /// <exception cref="NewerAccountsException">A newer program has written it.</exception>
    public Store(string? file, bool mayBeNew = true)
    {
        var where = new SqliteConnectionStringBuilder { DataSource = file ?? ":memory:", Pooling = false, DefaultTimeout = 2 };
        database = new SqliteConnection(where.ToString());
        try
        {
            database.Open();
            // As SQLite keeps the lock, it clears the journal after each save instead of deleting it. A power cut can bring a
            // deleted file back. The lock comes first: without it, an older game's file opens only with room for a "-shm".
            Script("""
                PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = DELETE; PRAGMA synchronous = FULL; PRAGMA foreign_keys = ON
                """);
            Migrate(mayBeNew);
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <summary>
    /// Runs the work in a transaction, which is rolled back if it throws. A nested call joins the outer transaction.
    /// </summary>
    public T Transact<T>(Func<T> work)
    {
        if (IsInTransaction)
            return work();
        Run("BEGIN EXCLUSIVE");
        try
        {
            var result = work();
            Run("COMMIT");
            return result;
        }
        catch when (IsInTransaction) // after some faults SQLite has rolled back by itself
        {
            Run("ROLLBACK");
            throw;
        }
    }

    bool IsInTransaction => SQLitePCL.raw.sqlite3_get_autocommit(database.Handle) == 0;

    void Migrate(bool mayBeNew)
    {
        const int firstWithSeal = 4;
        long version = Transact(() => One<long>("PRAGMA user_version"));
        if (version > schema.Length)
            throw new NewerAccountsException();
        if (version < (mayBeNew ? 0 : 1))
            throw new DamagedAccountsException("The file holds no accounts.");
        if (version == schema.Length)
            return;
        if (version >= firstWithSeal)
            Unseal(); // before the steps begin: still sealed, a file in which a kill has cut them short could pass for whole
        Transact(() =>
        {
            for (; version < schema.Length; version++)
                Script($"{schema[version]} PRAGMA user_version = {version + 1}");
            return version;
        });
    }

    /// <summary>Runs statements that have no values and give none.</summary>
    public void Script(string sql)
    {
        using var command = database.CreateCommand();
        command.CommandText = sql;
        command.ExecuteNonQuery();
    }

    void Run(string sql, params ReadOnlySpan<object> values) => Command(sql, values).ExecuteNonQuery();

    /// <summary>The first value of the first row; the default where there is no row.</summary>
    T? One<T>(string sql, params ReadOnlySpan<object> values) =>
        Command(sql, values).ExecuteScalar() is T value ? value : default;

    List<T> All<T>(Func<SqliteDataReader, T> read, string sql, params ReadOnlySpan<object> values)
    {
        using var rows = Command(sql, values).ExecuteReader();
        List<T> all = [];
        while (rows.Read())
            all.Add(read(rows));
        return all;
    }

    /// <summary>The command for a statement, whose values are $1, $2 and so on. Each statement is prepared only once.</summary>
    SqliteCommand Command(string sql, ReadOnlySpan<object> values)
    {
        if (!commands.TryGetValue(sql, out var command))
        {
            commands[sql] = command = database.CreateCommand();
            command.CommandText = sql;
            for (int i = 0; i < values.Length; i++)
                command.Parameters.Add(new SqliteParameter { ParameterName = $"${i + 1}" });
        }
        for (int i = 0; i < values.Length; i++)
            command.Parameters[i].Value = values[i];
        return command;
    }

    public void Dispose()
    {
        foreach (var command in commands.Values)
            command.Dispose();
        database.Dispose();
    }
}
