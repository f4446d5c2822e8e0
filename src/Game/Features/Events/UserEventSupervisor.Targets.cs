namespace Orvo.Game;

/// <summary>The buildings that give points of an event in a battle. While no event runs there are none.</summary>
public sealed partial class UserEventSupervisor
{
    /// <summary>Chooses them among the enemy's.</summary>
    public void SetEventBuildingIds(OrvoC.BattleType battleType, List<OwnBuildingInfo> buildings) { }

    /// <summary>The template that marks a building for the last event that has chosen it; null where none has.</summary>
    public string? GetEventMarker(long buildingUID) => null;
}
