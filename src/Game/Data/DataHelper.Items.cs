/*
 * Builds the texts shown for items and the summary of a card from an opened chest. Names and
 * descriptions are chosen by equipment type, and the localized text is filled with a duration, a
 * value or the details of a summoned actor. The chest summary reuses these names and the grade
 * indexes, and falls back to resources.
 */
namespace Orvo.Game;

/// <summary>The names and descriptions of items and materials.</summary>
public static partial class DataHelper
{
    /// <summary>
    /// The default value, with null texts and zeros, stands for a card without content, so check
    /// the name before showing it.
    /// </summary>
    public readonly record struct RandomBoxItemInfo(string? name, string? iconSid, int gradeIndex, int cost);

    /// <summary>The items that shorten a construction, in the order of their table.</summary>
    public static List<EquipmentData> GetEquipmentAcceleratorData() => GameContext.Of<Kept<List<EquipmentData>>>().Value ??=
    [
        .. EquipmentDataCollection.inst.FirstRows()
            .Where(item => item.equipmentType == EQUIPMENT_TYPE.BUILD_ACCELERATOR)
            .OrderBy(item => item.sortPriority),
    ];

    /// <summary>
    /// An unknown id gives an empty text instead of null.
    /// </summary>
    public static string GetEquipmentName(uint dataID) => GetEquipmentData(dataID) is { } data ? GetEquipmentName(data) : "";

    /// <summary>
    /// The cases are tried in order, so SummonedBy runs only for types not matched above it. A
    /// summoning skill whose actor row is missing ends in the last case, with its text unformatted.
    /// </summary>
    public static string GetEquipmentName(EquipmentData data) => data.equipmentType switch
    {
        EQUIPMENT_TYPE.BUILD_ACCELERATOR or EQUIPMENT_TYPE.BARRIER => LocalHelper.GetTextFormat(data.nameKey, DurationOf(data)),
        EQUIPMENT_TYPE.REWARD_BOOSTER => LocalHelper.GetTextFormat(data.nameKey, data.itemValue),
        _ when SummonedBy(data) is { } actor => LocalHelper.GetTextFormat(data.nameKey, LocalHelper.GetText(actor.nameKey)),
        _ => LocalHelper.GetText(data.nameKey),
    };

    /// <summary>
    /// The order of the arguments is fixed by the placeholders in the texts. A booster's
    /// description takes duration, then value, while its name takes the value alone.
    /// </summary>
    public static string GetEquipmentDesc(EquipmentData data) => data.equipmentType switch
    {
        EQUIPMENT_TYPE.BUILD_ACCELERATOR or EQUIPMENT_TYPE.BARRIER => LocalHelper.GetTextFormat(data.descKey, DurationOf(data)),
        EQUIPMENT_TYPE.REWARD_BOOSTER => LocalHelper.GetTextFormat(data.descKey, DurationOf(data), data.itemValue),
        _ when SummonedBy(data) is { } actor => LocalHelper.GetTextFormat(
            data.descKey, LocalHelper.GetText(actor.nameKey), actor.lv, LocalHelper.GetText(actor.descKey)),
        _ => LocalHelper.GetText(data.descKey),
    };

    /// <inheritdoc cref="GetGradeIndex(ActorData)"/>
    public static int GetGradeIndex(EquipmentData data) => (int)data.itemGrade - 1;

    /// <inheritdoc cref="GetGradeIndex(ActorData)"/>
    public static int GetGradeIndex(MaterialData data) => (int)data.grade - 1;

    /// <summary>
    /// The content of one card of an opened chest: its item, else its material, else the first of its resources.
    /// </summary>
    public static RandomBoxItemInfo GetRandomBoxItemInfo(Randombox randombox)
    {
        if (randombox.item.isValid && GetEquipmentData(randombox.item.idx) is { } item)
            return new(GetEquipmentName(item), item.sid, GetGradeIndex(item), randombox.item.cnt);
        // A valid item without a row skips the material too and goes on to the resources.
        if (!randombox.item.isValid && randombox.materia.isValid && GetMateriaData(randombox.materia.idx) is { } material)
            return new(LocalHelper.GetText(material.nameSid), material.sid, GetGradeIndex(material), randombox.materia.cnt);
        int[] amounts = ResHelper.Money2Res(randombox.resource);
        var type = ResHelper.GetResourceType(amounts);
        // The type serves as index into the amounts. If even the chosen amount is 0, the card is
        // empty. Resources have no grade and use index 0.
        return amounts[(int)type] > 0 ? new(ResHelper.GetName(type), ResHelper.IconName(type), 0, amounts[(int)type]) : default;
    }

    static string DurationOf(EquipmentData data) => TextHelper.GetTimeText2Digit((long)data.timeValue, false);

    /// <summary>
    /// Null unless both types match and the actor has a row of that level. A referenceLv of 0 finds
    /// level 1.
    /// </summary>
    static ActorData? SummonedBy(EquipmentData data) =>
        data is { equipmentType: EQUIPMENT_TYPE.SKILL, skillType: SKILL_TYPE.SUMMON }
            ? GetActorData(data.referenceID, data.referenceLv)
            : null;
}
