namespace Orvo.Game;

/// <summary>The player's guild and its wars.</summary>
public sealed partial class GuildSupervisor
{
    /// <summary>Takes the state of the guild's war at a login. A player without a guild has none.</summary>
    public void Initialize(
        GUILD_WAR_STATE_TYPE state, string warSession, long nextStepDate, GuildWarInfo? myGuild, GuildWarInfo? oppGuild,
        Money reward) => war.Initialize(state, warSession, nextStepDate, myGuild, oppGuild);
}
