namespace Orvo.Game;

/// <summary>An item of the inventory.</summary>
public sealed class EquipmentData : TableRow
{
    [StoredId] public uint id { get; init; }
    [IconKey] public string? sid { get; init; }
    [TextKey(1)] public string? nameKey { get; init; }
    [TextKey(3)] public string? descKey { get; init; }
    public EQUIPMENT_TYPE equipmentType { get; init; }
    public REWARD_BOOSTER_TYPE rewardBoosterType { get; init; }
    public TICKET_TYPE ticketType { get; init; }
    public VARIATION_TYPE variationType { get; init; }
    public USE_ITEM_TYPE useType { get; init; }
    public ITEM_GRADE_TYPE itemGrade { get; init; } = ITEM_GRADE_TYPE.NORMAL;
    public int sortPriority { get; init; }
    public int limitLevel { get; init; }

    /// <summary>The item's duration, or the time that it saves, in seconds.</summary>
    public float timeValue { get; init; }

    public int[]? resourcesValue { get; init; }

    /// <summary>The actor that a SUMMON skill brings into battle.</summary>
    [IdOf<ActorData>] public uint referenceID { get; init; }

    public int referenceLv { get; init; } = 1;
    public int itemValue { get; init; }
    [IdOf<BuffData>] public uint referBuffId { get; init; }
    public SKILL_TYPE skillType { get; init; }
    public SKILL_USE_TYPE skillUseType { get; init; }
}

/// <summary>A material of the laboratory.</summary>
public sealed class MaterialData : TableRow
{
    [StoredId] public uint id { get; init; }
    [IconKey] public string? sid { get; init; }
    [TextKey] public string? nameSid { get; init; }
    [TextKey] public string? descSid { get; init; }
    public METERIAL_TYPE materialType { get; init; }

    /// <summary>The material's ingredients; a first id of 0 stands for none. Their amounts are in the next column.</summary>
    [IdOf<MaterialData>, Filled] public uint[] requiredMaterialId { get; init; } = [0];

    [ParallelTo(nameof(requiredMaterialId)), Filled] public int[] requiredMaterialAmount { get; init; } = [0];
    public RESOURCE_TYPE requiredResourceType { get; init; }

    /// <summary>The cost of one piece in resources.</summary>
    public int requiredResourceCost { get; init; }

    /// <summary>The largest number of pieces in a batch.</summary>
    [Between(1)] public int maxProductionAmount { get; init; } = 10;

    public float ProductionCooltime { get; init; }
    public GRADE_TYPE grade { get; init; } = GRADE_TYPE.NORMAL;
    public int sortPriority { get; init; }
    public int productionUnlockLabLv { get; init; }
    public int goldPerMaterial { get; init; }

    /// <summary>The price in gems of one piece that is missing as an ingredient.</summary>
    public int cashPerMaterial { get; init; }

    /// <summary>The arms that need the material. The build makes the list from their rows.</summary>
    [IdOf<ActorData>] public uint[]? useArmsId { get; init; }
}
