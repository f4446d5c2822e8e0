using SaleProduct = Orvo.Game.TownSupervisor.SaleProduct;

namespace Orvo.Game;

/// <summary>Converts products to what players read: icon, name, description and contents.</summary>
public static class ProductHelper
{
    /// <summary>One line of a product's contents.</summary>
    public readonly record struct Goods(string? Icon, string Name, int Amount)
    {
        public static Goods Of(RESOURCE_TYPE type, int amount) => new(ResHelper.IconName(type), ResHelper.GetName(type), amount);

        public static Goods Of(MaterialData data, int amount) => new(data.sid, LocalHelper.GetText(data.nameSid), amount);

        public static Goods Of(EquipmentData data, int amount) => new(data.sid, DataHelper.GetEquipmentName(data), amount);
    }

    public const int SeasonPassBenefits = 3;

    static readonly string[] SI_Icons = ["SeasonPassMission", "SeasonPassMulti", "SeasonPassBoost"];

    static readonly string[] SI_Descs =
        ["SHOP_PACKAGE_SEASONPASS_SUB_DESC_01", "SHOP_PACKAGE_SEASONPASS_SUB_DESC_02", "SHOP_PACKAGE_SEASONPASS_SUB_DESC_03"];

    public static string GetSeasonPassInfoIcon(int index) => SI_Icons[index];

    public static string GetSeasonPassInfoDesc(int index) => LocalHelper.GetText(SI_Descs[index]);

    public static string GetCardGradeIcon(int grade) => CardGrade(grade).Icon;

    public static string GetCardGradeName(int grade) => LocalHelper.GetText(CardGrade(grade).Name);

    /// <summary>The grade that a chest's card shows. Gems have none of their own, so they are shown as its best card.</summary>
    public static int GetCardGrade(Randombox card) =>
        ResHelper.Money2Res(card.resource)[(int)RESOURCE_TYPE.CASH] > 0 && DataHelper.GetRandomboxData(card.idx) is { } chest
            ? int.Max(0, Array.FindLastIndex(ChestRules.CardCounts(chest), static count => count > 0))
            : DataHelper.GetRandomBoxItemInfo(card).gradeIndex;

    static (string Icon, string Name) CardGrade(int grade) => grade switch
    {
        1 => ("CardRare", "EQUIPMENT_GRADE_RARE"),
        2 => ("CardEpic", "EQUIPMENT_GRADE_EPIC"),
        3 => ("CardUnique", "EQUIPMENT_GRADE_UNIQUE"),
        4 => ("CardLegend", "EQUIPMENT_GRADE_LEGEND"),
        _ => ("CardNormal", "EQUIPMENT_GRADE_NORMAL"),
    };

    public static string? GetIcon(SaleProduct info) => info.productData switch
    {
        { salesMethodType: SALES_METHOD.ARMS_GENERAL or SALES_METHOD.ARMS_MAX_LEVEL } pack => ArmsOf(pack).FirstOrDefault()?.sid,
        var other => other?.sid,
    };

    public static string GetName(SaleProduct info)
    {
        var data = info.productData!;
        return data.itemType switch
        {
            ITEM_TYPE.RESOURCE => LocalHelper.GetTextFormat(data.titleKey, data.itemCountValue[(int)info.purchaseResourceType]),
            ITEM_TYPE.BARRIER => LocalHelper.GetTextFormat(data.titleKey, DaysOf(data)),
            ITEM_TYPE.PACKAGE when data.shopPackageCategory == SHOP_PACKAGE_CATEGORY.HQ =>
                LocalHelper.GetTextFormat(data.titleKey, data.limitValue),
            ITEM_TYPE.SEASON_TICKET => GetSeasonPassName(),
            ITEM_TYPE.DAILY_PACK => LocalHelper.GetTextFormat(data.titleKey, data.dailyMaxCount),
            _ => LocalHelper.GetText(data.titleKey),
        };
    }

    public static string GetSeasonPassName() =>
        LocalHelper.GetTextFormat("UI_BATTLE_MISSION_SEASON_PASS", Director.ranking.curSeasonInfo.name).Trim();

    public static string? GetDesc(SaleProduct info)
    {
        var data = info.productData!;
        if (string.IsNullOrEmpty(data.shopDescKey))
            return null;
        if (data.salesMethodType == SALES_METHOD.DAILY_PACK && data.itemCountValue[ResHelper.CASH] is > 0 and var each)
            return LocalHelper.GetTextFormat("UI_SHOP_DAILY_GEMS", each, TextHelper.NumberText(each * data.dailyMaxCount));
        object? filling = data.salesMethodType switch
        {
            SALES_METHOD.GEM or SALES_METHOD.GEM_DOUBLE => data.itemCountValue[(int)info.purchaseResourceType],
            SALES_METHOD.GAS or SALES_METHOD.ARMS_GENERAL => null,
            SALES_METHOD.HQ_GENERAL or SALES_METHOD.HQ_MAX_LEVEL =>
                data.limitType == LIMIT_TYPE.HQ_LEVEL ? data.limitValue : null,
            SALES_METHOD.ARMS_MAX_LEVEL => LocalHelper.GetText(ArmsOf(data).FirstOrDefault()?.nameKey),
            SALES_METHOD.DAILY_PACK => data.dailyMaxCount,
            _ when data.itemType == ITEM_TYPE.BARRIER => DaysOf(data),
            _ when data.itemType == ITEM_TYPE.RESOURCE => ResourceSold(info),
            _ => null,
        };
        return filling is null ? LocalHelper.GetText(data.shopDescKey) : LocalHelper.GetTextFormat(data.shopDescKey, filling);
    }

    /// <summary>
    /// The name of a product in the question before its purchase. A share of the stores is named after its resource alone.
    /// </summary>
    public static string GetNameInQuestion(SaleProduct info) =>
        info.productData!.itemType == ITEM_TYPE.RESOURCE && !IsGems(info.productData) ? ResourceSold(info) : GetName(info);

    static string ResourceSold(SaleProduct info) =>
        TextHelper.GetAmountText(info.purchaseResourceType, info.purchaseResourceValue);

    static double DaysOf(ProductData barrier) => barrier.barrierTime / NetTimer.DAY2SEC;

    /// <summary>The arms of a pack, at their first level.</summary>
    public static IEnumerable<ArmsData> ArmsOf(ProductData data) =>
        (data.armsIconId ?? []).Select(id => DataHelper.GetActorData(id, 1)).OfType<ArmsData>();

    /// <summary>The contents of a pack: chest, material, item, resources.</summary>
    public static IEnumerable<Goods> GoodsOf(ProductData data)
    {
        if (DataHelper.GetRandomboxData(data.randomboxId) is { } box)
            yield return new Goods(box.sid, LocalHelper.GetText(box.nameKey), data.randomboxIdValue);
        if (DataHelper.GetMateriaData(data.materialId) is { } material)
            yield return Goods.Of(material, data.materialValue);
        if (DataHelper.GetEquipmentData(data.equipmentId) is { } item)
            yield return Goods.Of(item, data.equipmentValue);
        foreach (var resource in GoodsOf(data.itemCountValue))
            yield return resource;
    }

    public static IEnumerable<Goods> GoodsOf(int[] resources) =>
        ResHelper.GetValidResourceTypeIndexes(resources).Select(slot => Goods.Of((RESOURCE_TYPE)slot, resources[slot]));

    public static bool IsGems(ProductData data) => data.salesMethodType is SALES_METHOD.GEM or SALES_METHOD.GEM_DOUBLE;

    /// <summary>The price of a product that is paid with gems.</summary>
    public static int GetGemPrice(SaleProduct info) =>
        info.productData!.itemType == ITEM_TYPE.RESOURCE ? info.price : ProductRules.GemPrice(info.productData);
}
