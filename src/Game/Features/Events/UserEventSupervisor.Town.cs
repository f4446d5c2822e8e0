namespace Orvo.Game;

/// <summary>What the town tells and asks of events and daily missions. The player has none of either.</summary>
public sealed partial class UserEventSupervisor
{
    [Awaited]
    public bool IsEventPeriod() => false;

    [Awaited]
    public void Update() { }

    /// <summary>Fetches how the player stands in the current events.</summary>
    public void ReqStatus(Action? action) => action?.Invoke();

    public void ReqDailyMissionInfo(Action? onAns) => onAns?.Invoke();

    /// <summary>Picks the missions that fit the level of the headquarters.</summary>
    [Awaited]
    public void RefreshDailyMissions() { }

    [Awaited]
    public void AddDailyMissionValue(DAILYMISSION_TYPE type, int value) { }
}
