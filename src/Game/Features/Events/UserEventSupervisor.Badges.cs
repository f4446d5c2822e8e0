namespace Orvo.Game;

/// <summary>What the town's buttons show of events and daily missions, for a player who takes part in none.</summary>
public sealed partial class UserEventSupervisor
{
    public Action? onChangeDailyMission;

    public bool isUserEventEnable { get; private set; }
    public bool hasNewDailyMission { get; private set; }
    public bool hasRewardableDailyMission { get; private set; }

    [Awaited]
    public bool IsAnyRewardable() => false;
}
