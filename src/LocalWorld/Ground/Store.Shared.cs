using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>The guild that somebody belongs to, and how the last membership has ended.</summary>
/// <param name="Guild">The guild's id; 0 for none.</param>
/// <param name="Left">When the last guild was left; 0 for never.</param>
/// <param name="IsExcluded">Whether it has ended with an exclusion of which the player has not been told yet.</param>
readonly record struct Membership(long Guild, long Left = 0, bool IsExcluded = false);

/// <summary>The rows that several features share.</summary>
sealed partial class Store
{
    /// <summary>The second of the world's first start; 0 until then.</summary>
    public long Born
    {
        get => One<long>("SELECT born FROM world");
        set => Run("UPDATE world SET born = $1", value);
    }

    /// <summary>Seconds by which developers have moved the world's time on.</summary>
    public long Ahead
    {
        get => One<long>("SELECT ahead FROM world");
        set => Run("UPDATE world SET ahead = $1", value);
    }

    /// <summary>Seconds by which the device's clock is behind the world's.</summary>
    public long Lag
    {
        get => One<long>("SELECT lag FROM world");
        set => Run("UPDATE world SET lag = $1", value);
    }

    /// <summary>When something that had fallen due was last booked.</summary>
    public long BookedUntil
    {
        get => One<long>("SELECT booked FROM world");
        set => Run("UPDATE world SET booked = $1", value);
    }

    /// <summary>The latest time that is recorded in the database.</summary>
    public long LatestTime() => long.Max(One<long>("SELECT max(seen) FROM accounts"), long.Max(Born, BookedUntil));

    /// <summary>The membership of a player or a computer captain. This table alone says who is in which guild.</summary>
    public Membership MembershipOf(long uid) => All(
        row => new Membership(row.GetInt64(0), row.GetInt64(1), row.GetBoolean(2)),
        "SELECT guild, left, excluded FROM members WHERE uid = $1", uid).FirstOrDefault();

    /// <summary>The id of somebody's guild; 0 for none.</summary>
    public long GuildOf(long uid) => One<long>("SELECT guild FROM members WHERE uid = $1", uid);

    public void SetMembership(long uid, Membership membership) => Run(
        "INSERT OR REPLACE INTO members VALUES ($1, $2, $3, $4)", uid, membership.Guild, membership.Left, membership.IsExcluded);

    /// <summary>
    /// Keeps a replay for a guild to watch. Showing it again keeps it for longer. A guild has as many replays as its chat has
    /// lines; those that would expire first make room.
    /// </summary>
    public void AddShow(string key, long guild, int version, long expires, byte[] bytes)
    {
        Run(
            "INSERT INTO shows VALUES ($1, $2, $3, $4, $5) ON CONFLICT DO UPDATE SET expires = max(expires, $4)",
            key, guild, version, expires, bytes);
        Run(
            """
            DELETE FROM shows WHERE rowid IN (
                SELECT rowid FROM shows WHERE guild = $1 ORDER BY expires DESC, rowid DESC LIMIT -1 OFFSET $2)
            """,
            guild, Constants.GUILD_CHAT_SAVE_MAX_NUMBER);
    }

    /// <summary>The bytes of a replay that was shared with a guild; null unless the guild may watch it now.</summary>
    public byte[]? FindShow(string key, long guild, long now) =>
        One<byte[]>("SELECT bytes FROM shows WHERE key = $1 AND guild = $2 AND expires > $3", key, guild, now);

    public void DropShows(long now) => Run("DELETE FROM shows WHERE expires <= $1", now);
}
