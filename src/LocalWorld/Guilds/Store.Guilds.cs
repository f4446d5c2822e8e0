using System.Text.Json;
using Microsoft.Data.Sqlite;

namespace Orvo.LocalWorld;

sealed partial class Store
{
    /// <summary>The highest id that any guild has had; 0 before the first guild. Ids are never given again.</summary>
    public long LastGuildId() => One<long>("SELECT seq FROM sqlite_sequence WHERE name = 'guilds'");

    public Guild? FindGuild(long id) => All(ReadGuild, "SELECT id, state FROM guilds WHERE id = $1", id).FirstOrDefault();

    /// <summary>All guilds, oldest first.</summary>
    public List<Guild> AllGuilds() => All(ReadGuild, "SELECT id, state FROM guilds ORDER BY id");

    /// <summary>The guild in which something happens next, and when; null if nothing is to come.</summary>
    public (long Id, long Time)? NextDueGuild() => All<(long, long)?>(
        row => (row.GetInt64(0), row.GetInt64(1)),
        "SELECT id, due FROM guilds WHERE due IS NOT NULL ORDER BY due, id LIMIT 1").FirstOrDefault();

    /// <summary>Adds a guild, or replaces its row.</summary>
    public void SaveGuild(Guild guild) => Run(
        "INSERT INTO guilds VALUES ($1, $2, $3, $4) ON CONFLICT (id) DO UPDATE SET due = $3, state = $4",
        guild.Id, guild.Name, (object?)guild.Due ?? DBNull.Value,
        JsonSerializer.SerializeToUtf8Bytes(guild, GuildJson.Default.Guild));

    /// <summary>Deletes a guild with its chat messages and replays.</summary>
    public void DropGuild(long id)
    {
        Run("DELETE FROM guilds WHERE id = $1", id);
        Run("DELETE FROM lines WHERE guild = $1", id);
        Run("DELETE FROM shows WHERE guild = $1", id);
    }

    static Guild ReadGuild(SqliteDataReader row)
    {
        var guild = JsonSerializer.Deserialize((byte[])row.GetValue(1), GuildJson.Default.Guild)!;
        guild.Id = row.GetInt64(0);
        return guild;
    }
}
