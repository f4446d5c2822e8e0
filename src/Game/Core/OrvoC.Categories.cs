/*
 * Repeats several enumerations as integer constants, so that a page can index an array or loop up
 * to a count without casts, and adds the shop's text keys and a few ids. Nothing ties a constant
 * to its enumeration member: a member that is inserted or moved needs the same change here. The
 * counts follow by themselves, because they come from OrvoC.CountOf, directly or through the MAX
 * fields.
 */
using System.Collections.Immutable;

namespace Orvo.Game;

// The categories again as plain numbers, which pages use for counting and indexing.
public static partial class OrvoC
{
    public static class BattleMissionTypeEx
    {
        public const int PVPWIN = 0, REVENGE_BATTLE = 1, DESTROY_DEFENSE_BUILDING = 2, REMAINTIME_AFTER_VICTORY = 3;
    }

    public static class MissionCategoryEx
    {
        public const int MISSION1 = 0, MISSION2 = 1, MISSION3 = 2, MISSION4 = 3, MISSION5 = 4, MISSION6 = 5;
        public static int Count => MAX_Mission_CATEGORY;
    }

    /// <summary>
    /// NONE lies outside the enumeration, which starts at 0, so Count is 5 and a loop from 0 up to
    /// Count leaves it out. Check for it before using a category as an index.
    /// </summary>
    public static class PostCategoryEx
    {
        public const int NONE = -1, RESOURCES = 0, GEM = 1, EQUIPMENT_ITEM = 2, MATERIAL = 3, SYSTEM_RANDOMBOX = 4;
        public static int Count => MAX_POST_CATEGORY;
    }

    public static class InventoryCategoryEx
    {
        public const int NONE = -1, ITEM = 0, MATERIAL = 1;
        public static int Count => MAX_INVENTORY_CATEGORY;
    }

    public static class ItemInventoryItemGradeEx
    {
        public const int NORMAL = 0, RARE = 1, EPIC = 2, UNIQUE = 3, LEGEND = 4;
    }

    public static class WorldMapDifficultyTypeEx
    {
        public const int EASY = 0, NORMAL = 1, HARD = 2;

        /// <summary>The last stage of each difficulty.</summary>
        public const int EasyStageMax = 60, NormalStageMax = 120, HardStageMax = 180;
    }

    public static class AdsTypeEx
    {
        public static readonly int Count = CountOf<AD_TYPE>();
    }

    /// <summary>
    /// The values index MAIN_CATEGORY_NAME: ZEPH_COIN is 7 and finds "UI_SHOP_BT_ZEPHCOIN". Value 4
    /// has no constant here, yet its key must keep its place, or the later tabs would show their
    /// neighbour's text.
    /// </summary>
    public static class ShopCategoryEx
    {
        public const int NONE = 0, TODAY = 1, PACKAGE = 2, BOX = 3, CONVENIENCE = 5, TOKEN = 6, ZEPH_COIN = 7;
        public const int BUILDING_ECONOMY = 8, BUILDING_BATTLE = 9, BUILDING_SUPPORT = 10;
        public static readonly int Count = CountOf<SHOP_CATEGORY>();

        /// <summary>Text keys of the tabs.</summary>
        public static readonly ImmutableArray<string> MAIN_CATEGORY_NAME =
        [
            "", "UI_SHOP_BT_TODAY", "UI_SHOP_BT_PACKAGE", "UI_SHOP_BT_PARTS", "UI_SHOP_BT_GEMS", "UI_SHOP_BT_ETC", "token",
            "UI_SHOP_BT_ZEPHCOIN", "UI_SHOP_BT_ECONOMY", "UI_SHOP_BT_BATTLE", "UI_SHOP_BT_SUPPORT",
        ];

        /// <summary>Text keys of the tabs below PACKAGE.</summary>
        public static readonly ImmutableArray<string> PACKAGE_CATEGORY_NAME =
        [
            "", "UI_SHOP_SUB_BT_SEASON", "UI_SHOP_SUB_BT_HQLV", "UI_SHOP_SUB_BT_ARMSSKILL", "UI_SHOP_SUB_BT_DAILYPACK",
            "UI_SHOP_SUB_BT_SPECIAL",
        ];
    }

    public static class TutorialUseInfo
    {
        public const int MultiMisailID = 1002, ScannerID = 101, DroneID = 2000;
    }
}
