namespace Orvo.Game;

/// <summary>A product of the shop.</summary>
public sealed class ProductData : TableRow
{
    [StoredId] public uint id { get; init; }
    [IconKey] public string? sid { get; init; }

    /// <summary>The arms in a pack.</summary>
    [IdOf<ActorData>] public uint[]? armsIconId { get; init; }

    public int country { get; init; }
    [TextKey] public string? nameKey { get; init; }
    [TextKey(1)] public string? titleKey { get; init; }
    [TextKey(1)] public string? shopDescKey { get; init; }
    public SHOP_CATEGORY shopCategory { get; init; }
    public SHOP_PACKAGE_CATEGORY shopPackageCategory { get; init; }
    public SALES_METHOD salesMethodType { get; init; }

    /// <summary>
    /// The number of a series. Of the products with the same number, only those for the highest level are offered.
    /// </summary>
    public int salesMethodValue { get; init; }

    public int sortPriority { get; init; }
    public SHOP_TODAY_TYPE todayType { get; init; }

    /// <summary>The number of a group of which only one product is offered each day; 0 stands for none.</summary>
    public int todayGroupID { get; init; }

    public int todaySortPriority { get; init; }
    public SHOP_POPUP_TYPE popupShopType { get; init; }
    public int popupShopSortPriority { get; init; }
    public PRODUCT_TYPE productType { get; init; }
    public STORE_TYPE storeType { get; init; }

    /// <summary>The id of the product in the store, if it is sold for real money.</summary>
    public string? storePurchaseCode { get; init; }

    /// <summary>The price in gems; if it is 0, the price is in <see cref="productPrice"/>.</summary>
    public int cashPrice { get; init; }

    /// <summary>The start of the sale. The server can change the time of sale and the product that is disabled by it.</summary>
    [DateText, Filled] public string startDate { get; set; } = "";

    [DateText, Filled] public string endDate { get; set; } = "";
    public string? shopRegDate { get; init; }

    /// <summary>Another product that is not sold because of this one.</summary>
    [IdOf<ProductData>] public uint disableId { get; set; }

    public float purchasePriceKr { get; init; }
    public float purchasePriceEn { get; init; }
    public EFFICIENCY_TYPE efficiencyType { get; init; }
    public int efficiencyValue { get; init; }

    /// <summary>The product whose price is shown as the original one.</summary>
    [IdOf<ProductData>] public uint efficiencyOriginalID { get; init; }

    /// <summary>The part of the amount that is shown as a bonus.</summary>
    [PerResource] public int[] bonusResourceValue { get; init; } = new int[5];

    /// <summary>Seconds until a barrier can be bought again.</summary>
    public float rebuyCoolTime { get; init; }

    public ITEM_TYPE itemType { get; init; }
    public ITEM_COUNT_TYPE itemCountType { get; init; }

    /// <summary>The amounts that the buyer gets; for resources other than gems, in percent of the player's cap.</summary>
    [PerResource] public int[] itemCountValue { get; init; } = new int[5];

    /// <summary>The shield's duration, in seconds.</summary>
    public float barrierTime { get; init; }

    public LIMIT_TYPE limitType { get; init; }
    public int limitValue { get; init; }
    [IdOf<RandomboxData>] public uint randomboxId { get; init; }
    public int randomboxIdValue { get; init; }
    [IdOf<MaterialData>] public uint materialId { get; init; }
    public int materialValue { get; init; }
    [IdOf<EquipmentData>] public uint equipmentId { get; init; }
    public int equipmentValue { get; init; }

    /// <summary>Seconds for which a limited offer is open.</summary>
    public float productDisplayTime { get; init; }

    /// <summary>Another product that is hidden while this one is listed.</summary>
    [IdOf<ProductData>] public uint productDisplayDisableId { get; init; }

    public PURCHASE_LIMIT_TYPE purchaseLimitType { get; init; }

    /// <summary>The most purchases that are allowed; 0 stands for no limit.</summary>
    public int purchaseLimitValue { get; init; }

    [PerResource] public int[] productPrice { get; init; } = new int[5];
    public bool isRefundable { get; init; } = true;
    public bool isSpecialOffer { get; init; }
    public int dailyMaxCount { get; init; }

    /// <summary>
    /// The number of a group of daily packs. None of the group is sold while one of them is running; 0 stands for no group.
    /// </summary>
    public int purchaseLimitGroup { get; init; }

    [IdOf<BuffData>] public uint referBuffId { get; init; }
    public int productPriceCoin { get; init; }
}

/// <summary>A chest. The server draws its contents; the counts tell what the player can expect.</summary>
public sealed class RandomboxData : TableRow
{
    public uint id { get; init; }
    [IconKey] public string? sid { get; init; }
    [TextKey] public string? nameKey { get; init; }
    [TextKey] public string? descKey { get; init; }

    /// <summary>The package of the chest's model, without folder and extension.</summary>
    public string? bundleName { get; init; }

    [AssetOf(nameof(bundleName))] public string? artResourceModel { get; init; }
    public int[]? rate { get; init; }
    public DROP_GRADE_TYPE grade { get; init; }
    public int normalCount { get; init; }
    public int rareCount { get; init; }
    public int epicCount { get; init; }
    public int uniqueCount { get; init; }
    public int legendCount { get; init; }
    public int totalCount { get; init; }
}

/// <summary>An item that can be drawn from a chest.</summary>
public sealed class RandomboxItemData : TableRow
{
    public uint id { get; init; }
    [IdOf<RandomboxData>] public uint randomboxId { get; init; }
    [Filled] public RB_ITEM_TYPE itemType { get; init; }

    [IdOf<MaterialData>(When = nameof(itemType), Is = RB_ITEM_TYPE.RB_MATERIAL, IsPosted = true)]
    [IdOf<EquipmentData>(When = nameof(itemType), Is = RB_ITEM_TYPE.RB_EQUIPMENT, IsPosted = true)]
    public uint itemId { get; init; }

    public int minCnt { get; init; }
    public int maxCnt { get; init; }
    public int rate { get; init; }
    public DROP_GRADE_TYPE itemGrade { get; init; }
}

/// <summary>The text of a kind of mail.</summary>
public sealed class PostDescData : TableRow
{
    [StoredId] public uint id { get; init; }
    [TextKey(1)] public string? descSid { get; init; }
    public string? imageName { get; init; }
}

/// <summary>The attachment of a letter.</summary>
public sealed class PostItemData : TableRow
{
    [StoredId] public uint id { get; init; }

    /// <summary>
    /// The type of the attachment. The post box turns CASH_NORMAL into CASH, which is handled the same everywhere.
    /// </summary>
    [Filled] public POST_ITEM_TYPE itemType { get; set; }

    [IdOf<MaterialData>(When = nameof(itemType), Is = POST_ITEM_TYPE.MATERIAL)]
    [IdOf<RandomboxData>(When = nameof(itemType), Is = new[] { POST_ITEM_TYPE.RANDOM_BOX, POST_ITEM_TYPE.SYSTEMRANDOM_BOX })]
    [IdOf<EquipmentData>(When = nameof(itemType), Is = new[]
    {
        POST_ITEM_TYPE.EQUIPMENT_ITEM, POST_ITEM_TYPE.RESOURCES_ITEM, POST_ITEM_TYPE.BARRIER_ITEM, POST_ITEM_TYPE.RANDOMBOX_ITEM,
        POST_ITEM_TYPE.PACKAGEBOX_ITEM, POST_ITEM_TYPE.TICKET_ITEM, POST_ITEM_TYPE.REWARD_RES_ITEM, POST_ITEM_TYPE.CARDARMS_ITEM,
    })]
    public uint itemId { get; init; }

    /// <summary>The level of the headquarters that is needed to open the chest.</summary>
    public int openLimitLv { get; init; }

    public int[]? nextGivePostId { get; init; }
}
