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
    }

    /// <summary>The balloon over the guild's hall may have to come or go.</summary>
    public Action? RefreshBalloon { get; set; }

    public WarProcedure war { get; } = new();

    /// <summary>Whether a chest of the guild's missions is waiting.</summary>
    public bool CheckMissionRewardEnable() => false;
}
