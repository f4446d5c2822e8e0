namespace Orvo.Game;

/// <summary>
/// A requirement: at least this number of buildings of an id, all of them at this level. With the id 0 it requires nothing.
/// </summary>
public readonly record struct RequiredBuildingInfo(uint id, int lv, int count);

/// <summary>The part of a requirement that is not met. Disable means that it was not checked.</summary>
public enum RequiredBuildingState { Nothing, Level, Count, Disable }

/// <summary>Checks whether a town has the buildings that a level of a building or an arm requires.</summary>
public static class RequiredHelper
{
    public static RequiredBuildingInfo[] GetRequiredInfos(ActorData data)
    {
        var infos = new RequiredBuildingInfo[data.requiredBuildingId?.Length ?? 0];
        for (int i = 0; i < infos.Length; i++)
            infos[i] = GetRequiredInfo(data, i);
        return infos;
    }

    static RequiredBuildingInfo GetRequiredInfo(ActorData data, int i) => new(
        data.requiredBuildingId![i],
        ResHelper.GetArrayValueSafe(data.requiredBuildingLv, i),
        ResHelper.GetArrayValueSafe(data.requiredBuildingCount, i));

    /// <summary>The state of the first requirement that is not met.</summary>
    public static RequiredBuildingState CheckState(ReadOnlySpan<RequiredBuildingInfo> infos, Player owner)
    {
        foreach (var info in infos)
        {
            if (CheckState(info, owner.buildings) is var state and not RequiredBuildingState.Nothing)
                return state;
        }
        return RequiredBuildingState.Nothing;
    }

    /// <summary>Checks all requirements of a row; the first one that is not met decides.</summary>
    public static RequiredBuildingState CheckState(ActorData data, IReadOnlyList<OwnBuildingInfo> buildings)
    {
        for (int i = 0; i < data.requiredBuildingId?.Length; i++)
        {
            if (CheckState(GetRequiredInfo(data, i), buildings) is var state and not RequiredBuildingState.Nothing)
                return state;
        }
        return RequiredBuildingState.Nothing;
    }

    /// <summary>Checks each requirement. In the overall result, too few buildings take precedence over too low ones.</summary>
    public static RequiredBuildingState[] CheckStates(
        ReadOnlySpan<RequiredBuildingInfo> infos, Player owner, out RequiredBuildingState result)
    {
        var states = new RequiredBuildingState[infos.Length];
        result = RequiredBuildingState.Nothing;
        for (int i = 0; i < states.Length; i++)
        {
            states[i] = CheckState(infos[i], owner.buildings);
            if (states[i] > result)
                result = states[i];
        }
        return states;
    }

    public static RequiredBuildingState CheckState(RequiredBuildingInfo info, IReadOnlyList<OwnBuildingInfo> buildings)
    {
        if (info.id == 0)
            return RequiredBuildingState.Nothing;
        int count = 0;
        bool isAnyLow = false;
        for (int i = 0; i < buildings.Count; i++)
        {
            if (buildings[i].dataID != info.id)
                continue;
            count++;
            isAnyLow |= buildings[i].level < info.lv;
        }
        return count < info.count ? RequiredBuildingState.Count
            : isAnyLow ? RequiredBuildingState.Level
            : RequiredBuildingState.Nothing;
    }
}
