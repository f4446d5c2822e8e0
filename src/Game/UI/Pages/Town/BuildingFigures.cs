using static Orvo.Game.LocalHelper;
using static Orvo.Game.TextHelper;
using StateValue = Orvo.Game.UI2D_Building.StateValue;

namespace Orvo.Game;

/// <summary>The figures of a building that its popup lists.</summary>
public static class BuildingFigures
{
    /// <summary>Lists the figures of a building.</summary>
    /// <param name="now">The row of the building's current level.</param>
    /// <param name="next">The row of the level whose gains are shown beside the figures; null for none.</param>
    public static IEnumerable<StateValue> Of(BuildingData now, BuildingData? next)
    {
        yield return Number("STATE_HP", static row => row.hp);
        switch (now.buildingType)
        {
            case BUILDING_TYPE.DEFENSE:
                yield return Number("STATE_ATTACK", static row => row.damage);
                yield return Row("STATE_DEFENSETYPE", GetDefenseBuildingLocale(now.targetMobilityType), "");
                yield return now.defenseType == DEFENSE_TYPE.MINE
                    ? Number("STATE_EXPLOSIONRANGE", static row => row.attackRange?[1] ?? 0)
                    : Reload(now.chargeTime, next?.chargeTime - now.chargeTime ?? 0);
                break;
            case BUILDING_TYPE.PRODUCE:
                yield return Number("STATE_PERHOUR", static row => row.producePerHour) with
                {
                    title = GetTextFormat("STATE_PERHOUR", GetResourceTypeText(now.produceResource)),
                };
                yield return Number("STATE_HOLDMAX", static row => row.produceMax);
                break;
            case BUILDING_TYPE.STORAGE:
                yield return Number("STATE_STORAGECAPACITY", static row =>
                    ResHelper.GetArrayValueSafe(row.storageResource, ResHelper.GetValidResourceTypeIndex(row.storageResource)));
                break;
            case BUILDING_TYPE.PROTECT:
                for (int type = 0; type < (Director.my!.IsActiveTitanium ? 3 : 2); type++)
                    yield return Protection(type, now, next);
                break;
            case BUILDING_TYPE.ARMORY:
                yield return Number("STATE_ARMS_LEVEL", HighestArmsLevel);
                break;
            case BUILDING_TYPE.LAB:
                yield return Number("STATE_PART_KINDS", static row =>
                    MateriaHelper.table.Values.Sum(grade => grade.Count(part => part.productionUnlockLabLv <= row.lv)));
                yield return Number("STATE_PART_BONUS", static row => row.productionBonusChance);
                break;
            case BUILDING_TYPE.EQUIP:
                yield return Number("STATE_HAMMERS_A_DAY", static row => (float)NetTimer.DAY2SEC / row.produceHourPerEquip);
                yield return Number("STATE_HOLDMAX", static row => row.equipProduceMax);
                break;
        }
        if (now.buildingType != BUILDING_TYPE.HQ && (next ?? now).bpChargeAmount > 0) // the lighthouse lists what it unlocks
            yield return Number("STATE_BP_A_MINUTE", static row => row.bpChargeAmount * 60);

        StateValue Number(string key, Func<BuildingData, float> figure)
        {
            float gain = figure(next ?? now) - figure(now);
            return Row(key, NumberText(figure(now)), gain > 0 ? SignedNumberText(gain) : "");
        }
    }

    static float HighestArmsLevel(BuildingData armory) => ActorDataCollection.inst.collection.Values
        .SelectMany(static levels => levels).OfType<ArmsData>()
        .Where(arms => arms.requiredBuildingId?[0] == armory.id && arms.requiredBuildingLv![0] <= armory.lv)
        .Max(static arms => arms.lv);

    static StateValue Row(string key, string value, string gain) => new(GetText(key), key, value, gain);

    static StateValue Reload(float seconds, float change) => Row(
        "STATE_DEFENSESPEED", seconds <= 0 ? GetText("STATE_INSTANT") : GetTextFormat("COMMON_SECOND", seconds),
        change != 0 ? GetTextFormat("COMMON_SECOND", SignedNumberText(change)) : "");

    static StateValue Protection(int type, BuildingData now, BuildingData? next)
    {
        const string key = "STATE_RESOURCE_PROTECTRATIO";
        int percent = ResHelper.GetArrayValueSafe(now.resourceProtectionPercent, type);
        int gain = ResHelper.GetArrayValueSafe(next?.resourceProtectionPercent, type) - percent;
        return new StateValue(
            GetTextFormat(key, GetText(ResHelper.LocalizationID((RESOURCE_TYPE)type))), key,
            GetTextFormat("COMMON_PERCENT", NumberText(percent)),
            next is null ? "" : GetTextFormat("COMMON_PERCENT", SignedNumberText(gain)));
    }

    static string GetDefenseBuildingLocale(MOBILITY_TYPE type) => type switch
    {
        MOBILITY_TYPE.ON_GROUND or MOBILITY_TYPE.GROUND => GetText("STATE_MOBILITYTYPE_GROUND"),
        MOBILITY_TYPE.AIR => GetText("STATE_MOBILITYTYPE_AIR"),
        MOBILITY_TYPE.ALL => GetText("STATE_MOBILITYTYPE_ALL"),
        _ => "",
    };
}
