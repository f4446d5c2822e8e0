namespace Orvo.Game;

public enum RewardType { Resource, Materia, Equipment, EventSection }

/// <summary>A reward that the player has received.</summary>
/// <param name="rewardType">The kind of reward.</param>
/// <param name="type">The resource, or the id of the material, the item or the event's section.</param>
/// <param name="value">The amount.</param>
public record struct RewardInfo(RewardType rewardType, uint type, int value)
{
    public readonly string Icon => IconOf(rewardType, type);

    /// <summary>The reward's name for the player; empty for an id without a row.</summary>
    public readonly string Name => rewardType switch
    {
        RewardType.Resource => ResHelper.GetName((RESOURCE_TYPE)type),
        RewardType.Materia when DataHelper.GetMateriaData(type) is { } part => LocalHelper.GetText(part.nameSid),
        RewardType.Equipment => DataHelper.GetEquipmentName(type),
        _ => "",
    };

    /// <summary>The key of a reward's icon; empty for an id without a row.</summary>
    public static string IconOf(RewardType kind, uint id) => kind switch
    {
        RewardType.Resource => ResHelper.IconName((int)id),
        RewardType.Materia => DataHelper.GetMateriaData(id)?.sid,
        RewardType.Equipment => DataHelper.GetEquipmentData(id)?.sid,
        _ => EventSectionDataCollection.inst.First(id)?.sid,
    } ?? "";

    /// <summary>The rewards in an amount of resources, one for each resource that is not 0.</summary>
    public static RewardInfo[] Of(Money money) =>
    [
        .. ResHelper.Money2Res(money).Index().Where(static each => each.Item > 0)
            .Select(static each => new RewardInfo(RewardType.Resource, (uint)each.Index, each.Item)),
    ];

    public static RewardInfo[] Of(params Materia[] parts) =>
        [.. parts.Where(part => part.isValid).Select(part => new RewardInfo(RewardType.Materia, part.idx, part.cnt))];

    public static RewardInfo[] Of(params Equipment[] items) =>
        [.. items.Where(item => item.isValid).Select(item => new RewardInfo(RewardType.Equipment, item.idx, item.cnt))];

    public static RewardInfo[] Of(Money money, Equipment[] items, Materia[] parts) => [.. Of(money), .. Of(items), .. Of(parts)];

    public static RewardInfo[] Of(Randombox chest) => Of(chest.resource, [chest.item], [chest.materia]);

    /// <summary>Converts the reward to a card of a chest.</summary>
    public readonly Randombox ToCard(uint chest) => rewardType switch
    {
        RewardType.Resource =>
            new() { idx = chest, resource = ResHelper.Res2Money(ResHelper.GetResArray((RESOURCE_TYPE)type, value)) },
        RewardType.Materia => new() { idx = chest, materia = new() { idx = type, cnt = value } },
        _ => new() { idx = chest, item = new() { idx = type, cnt = value } },
    };
}
