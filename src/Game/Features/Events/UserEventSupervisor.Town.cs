namespace Orvo.Game;

/// <summary>What the town tells and asks of events and daily missions. The player has none of either.</summary>
public sealed partial class UserEventSupervisor
{
    public bool IsEventPeriod() => false;

    public void Update() { }

    /// <summary>Fetches how the player stands in the current events.</summary>
    public void ReqStatus(Action? action) => action?.Invoke();

    public void ReqDailyMissionInfo(Action? onAns) => onAns?.Invoke();

    /// <summary>Picks the missions that fit the level of the headquarters.</summary>
    public void RefreshDailyMissions() { }

    public void AddDailyMissionValue(DAILYMISSION_TYPE type, int value) { }
}
