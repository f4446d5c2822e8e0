using Microsoft.Data.Sqlite;
using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>The rows of guild wars, and the players' vaults.</summary>
sealed partial class Store
{
    /// <summary>The number of finished wars that a guild remembers.</summary>
    const int WarsInHistory = 20;

    /// <summary>The war that a guild has called, from its search to the end of its result; null in the step none.</summary>
    public War? CurrentWar(long guild) =>
        All(ReadWar, "SELECT id, state FROM wars WHERE guild = $1 AND due IS NOT NULL", guild).FirstOrDefault();

    /// <summary>The current wars that were called before this one.</summary>
    public List<War> CurrentWarsBefore(War war) =>
        All(ReadWar, "SELECT id, state FROM wars WHERE id < $1 AND due IS NOT NULL", war.Id);

    public War LoadWar(long id) => War.Read(id, One<byte[]>("SELECT state FROM wars WHERE id = $1", id)!);

    /// <summary>The war in which something happens next.</summary>
    public (long Id, long Due)? NextWar() => All<(long, long)?>(
        row => (row.GetInt64(0), row.GetInt64(1)),
        "SELECT id, due FROM wars WHERE due IS NOT NULL ORDER BY due, id LIMIT 1").FirstOrDefault();

    /// <summary>The wars in which something is due, the earliest first.</summary>
    public List<War> DueWars(long now) => All(ReadWar, "SELECT id, state FROM wars WHERE due <= $1 ORDER BY due, id", now);

    /// <summary>Drops finished wars that are no longer in the history of either guild.</summary>
    void DropOldWars() => Run(
        """
        DELETE FROM wars WHERE due IS NULL AND id NOT IN (
            SELECT id FROM (
                SELECT id, row_number() OVER (PARTITION BY side ORDER BY id DESC) AS place
                FROM (SELECT id, due, guild AS side FROM wars UNION ALL SELECT id, due, rival FROM wars)
                WHERE due IS NULL AND side IN (SELECT id FROM guilds))
            WHERE place <= $1)
        """,
        WarsInHistory);

    /// <summary>The decided wars of a guild, whichever side it was on; newest first.</summary>
    public List<War> PastWars(long guild) => All(
        ReadWar,
        """
        SELECT id, state FROM wars WHERE (guild = $1 OR rival = $1) AND json_extract(CAST(state AS TEXT), '$.Ended') > 0
        ORDER BY id DESC LIMIT $2
        """,
        guild, WarsInHistory);

    /// <summary>The rival in the last war that a guild has called; 0 for none.</summary>
    public long LastRival(long guild) =>
        One<long>("SELECT rival FROM wars WHERE guild = $1 AND rival != 0 ORDER BY id DESC LIMIT 1", guild);

    /// <summary>Saves a war. A new one gets its id here.</summary>
    public void Save(War war) => war.Id = One<long>(
        "INSERT OR REPLACE INTO wars VALUES (nullif($1, 0), $2, $3, $4, $5) RETURNING id",
        war.Id, war.Caller.Guild, war.Rival.Guild, (object?)war.Due ?? DBNull.Value, war.Write());

    public void Drop(War war) => Run("DELETE FROM wars WHERE id = $1", war.Id);

    /// <summary>The winnings that a player has not collected, by resource.</summary>
    public int[] VaultOf(long uid) => All<int[]>(
        row => [row.GetInt32(0), row.GetInt32(1), row.GetInt32(2), 0, 0],
        "SELECT gold, wood, titanium FROM vaults WHERE uid = $1", uid).FirstOrDefault() ?? new int[ResHelper.MAX];

    public void SetVault(long uid, int[] held) => Run(
        "INSERT OR REPLACE INTO vaults VALUES ($1, $2, $3, $4)",
        uid, held[ResHelper.GOLD], held[ResHelper.WOOD], held[ResHelper.TITANIUM]);

    static War ReadWar(SqliteDataReader row) => War.Read(row.GetInt64(0), row.GetFieldValue<byte[]>(1));
}
