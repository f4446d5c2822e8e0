namespace Orvo.Game;

// The names and icons of resources. Their arithmetic is in the folder of the rules.
public static partial class ResHelper
{
    public const string roundScoreIcon = "ResourceIconScore", tierPointIcon = "ResourceIconMmr";
    public const string zephCoinIcon = "ResourceIconZephCoin";

    static readonly string[] iconNames =
        ["ResourceIconFirst", "ResourceIconSecond", "ResourceIconThird", "ResourceIconFuel", "ResourceIconGem"];

    static readonly string[] nameKeys = ["COMMON_GOLD", "COMMON_WOOD", "COMMON_TITANIUM", "COMMON_FUEL", "COMMON_CASH"];

    public static string IconName(RESOURCE_TYPE type) => (uint)type < MAX ? iconNames[(int)type] : "";

    public static string IconName(int type) => IconName((RESOURCE_TYPE)type);

    public static string LocalizationID(RESOURCE_TYPE type) => (uint)type < MAX ? nameKeys[(int)type] : "";

    public static string GetName(RESOURCE_TYPE type) => LocalHelper.GetText(LocalizationID(type));

    public static string PostTypeToString(POST_ITEM_TYPE type) => TextHelper.GetResourceTypeText(PostTypeToResType(type));

    /// <summary>The number of icons that fly out for a gain of experience.</summary>
    public static int ClampExpObjCount(int res) => CountIcons(res, Constants.RESOURCE_EXP_FX_PER_COUNT);

    /// <summary>The number of icons that fly out for a gain of a resource.</summary>
    public static int ClampResObjCount(RESOURCE_TYPE type, int res) => CountIcons(res, type switch
    {
        RESOURCE_TYPE.FUEL => Constants.RESOURCE_GAS_FX_PER_COUNT,
        RESOURCE_TYPE.CASH => Constants.RESOURCE_CASH_FX_PER_COUNT,
        _ => Constants.RESOURCE_FX_PER_COUNT,
    });

    static int CountIcons(int gain, int perIcon) =>
        int.Max(1, int.Min(perIcon == 0 ? 0 : gain / perIcon, Constants.RESOURCE_FX_MAX_COUNT));
}
