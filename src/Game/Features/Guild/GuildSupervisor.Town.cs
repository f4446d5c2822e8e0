namespace Orvo.Game;

/// <summary>What the town asks of the guild. The player is in none.</summary>
public sealed partial class GuildSupervisor
{
    /// <summary>The course of a guild war.</summary>
    public sealed partial class WarProcedure
    {
        /// <summary>Asks at short intervals how the war stands.</summary>
        public void UpdateState() { }

        /// <summary>The same at long ones.</summary>
        public void UpdateStateLazy() { }

        public void Clear() => Initialize(GUILD_WAR_STATE_TYPE.none, "", 0, null, null);
    }
}
