namespace Orvo.Game;

/// <summary>Items and materials as players read them.</summary>
public static partial class DataHelper
{
    /// <summary>The items that shorten a building's time, in the order of their list.</summary>
    public static List<EquipmentData> GetEquipmentAcceleratorData() => GameContext.Of<Kept<List<EquipmentData>>>().Value ??=
    [
        .. EquipmentDataCollection.inst.FirstRows()
            .Where(item => item.equipmentType == EQUIPMENT_TYPE.BUILD_ACCELERATOR)
            .OrderBy(item => item.sortPriority),
    ];

    public static string GetEquipmentName(uint dataID) => GetEquipmentData(dataID) is { } data ? GetEquipmentName(data) : "";

    public static string GetEquipmentName(EquipmentData data) => data.equipmentType switch
    {
        EQUIPMENT_TYPE.BUILD_ACCELERATOR or EQUIPMENT_TYPE.BARRIER => LocalHelper.GetTextFormat(data.nameKey, DurationOf(data)),
        EQUIPMENT_TYPE.REWARD_BOOSTER => LocalHelper.GetTextFormat(data.nameKey, data.itemValue),
        _ when SummonedBy(data) is { } actor => LocalHelper.GetTextFormat(data.nameKey, LocalHelper.GetText(actor.nameKey)),
        _ => LocalHelper.GetText(data.nameKey),
    };

    public static string GetEquipmentDesc(EquipmentData data) => data.equipmentType switch
    {
        EQUIPMENT_TYPE.BUILD_ACCELERATOR or EQUIPMENT_TYPE.BARRIER => LocalHelper.GetTextFormat(data.descKey, DurationOf(data)),
        EQUIPMENT_TYPE.REWARD_BOOSTER => LocalHelper.GetTextFormat(data.descKey, DurationOf(data), data.itemValue),
        _ when SummonedBy(data) is { } actor =>
            LocalHelper.GetTextFormat(data.descKey, LocalHelper.GetText(actor.nameKey), actor.lv),
        _ => LocalHelper.GetText(data.descKey),
    };

    /// <inheritdoc cref="GetGradeIndex(ActorData)"/>
    public static int GetGradeIndex(EquipmentData data) => (int)data.itemGrade - 1;

    /// <inheritdoc cref="GetGradeIndex(ActorData)"/>
    public static int GetGradeIndex(MaterialData data) => (int)data.grade - 1;

    static string DurationOf(EquipmentData data) => TextHelper.GetTimeText2Digit((long)data.timeValue, false);

    static ActorData? SummonedBy(EquipmentData data) => data is { equipmentType: EQUIPMENT_TYPE.SKILL, skillType: SKILL_TYPE.SUMMON }
        ? GetActorData(data.referenceID, data.referenceLv)
        : null;
}
