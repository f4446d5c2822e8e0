/*
 * Holds the values that callers must agree on: markers for a missing id or index, limits,
 * preference keys, sound names and the enumerations of battles and pages. The static fields below
 * take their counts and names from these enumerations once, when the type is initialised, so a new
 * member needs no second edit there. The nested Ex classes, however, repeat some enumerations as
 * written-out numbers and must be changed together with them.
 */
using System.Collections.Immutable;

namespace Orvo.Game;

/// <summary>Constants and small enumerations that the whole client shares.</summary>
public static partial class OrvoC
{
    public const string COMPANY_NAME = "Ombrel Studio";
    public const string PROJECT_NAME = "Project Orvo";
    public const string PROJECT_SMALL_NAME = "Tarnwick";
    public const string BUNDLE_IDENTIFIER = "com.ombrel.qz";

    /// <summary>
    /// Options.UserUID also returns 0 when no uid, or no readable number, is stored, so a device
    /// without a known account yields this value without a special case.
    /// </summary>
    public const long INVALID_UID = 0;
    public const uint INVALID_ID = 0;
    /// <summary>
    /// Negative because 0 is already the first position of an array. The NONE constants of
    /// PostCategoryEx and InventoryCategoryEx have the same value.
    /// </summary>
    public const int INVALID_INDEX = -1;
    public const int INVALID_BATTLEID = 0;
    public const int INVALID_GROUP = 0;
    public const string NULL_STR = "null";
    public const string ERROR = "Error";

    // Island
    public const float MAP_SECTION_SIZE_PER_GRID = 0.2f;
    public const int BUILDING_BUY_LEVEL = 1;
    public const int MAX_BUILDING_SIZE = 6;
    public const int MAX_SEARCH_MOVABLE_SIZE = 14;
    /// <summary>
    /// The square of the size, 14 * 14 = 196, so it follows when the size is changed.
    /// </summary>
    public const int MAX_SEARCH_MOVABLE_RANGE = MAX_SEARCH_MOVABLE_SIZE * MAX_SEARCH_MOVABLE_SIZE;

    // Battles and their rewards
    public const int MAX_STARPOINT = 3;
    public const int MAX_PVE_REWARD_STARPOINT = 2;
    public const int MAX_POINT_OF_IMPACT_COUNT = 10;
    public const int MAX_POINT_OF_IMPACT_BY_TYPE_COUNT = 5;
    public const int MAX_ACHIEVEMENT_VALUE = 5;
    public const int MAX_VictoryPoint_VALUE = 5;
    public const int DailyVictoryRewardComplete = 1;
    public const int TIER_PROMOTION_CONDITION = 2;
    public const int MAX_TIER_POINT = 100;
    public const int MAX_LevelBox = 10;

    // Pages
    public const int UILayerMask = 5;
    public const string ST_WHITE = "common_white";
    public const string ST_RED = "common_red";
    public const string ST_YELLOW = "Text_Yellow";
    public const string TIMER_ICON_NAME = "ResourceIconTime";
    public const int CUTSCENE_POSITION_LEFT = 0;
    public const int CUTSCENE_POSITION_RIGHT = 1;
    public const int CUTSCENE_TXTBG_OURSIDE = 0;
    public const int CUTSCENE_TXTBG_ENEMY = 1;

    // The keys under which the player's preferences keep notices and the answer to a request for a rating
    public const string gameNoticeRecordSign = "/OmbrelOrvoGameNotice/";
    /// <summary>
    /// Like the other keys here, this text must stay as it is: under a changed key, what a device
    /// has already stored is no longer found.
    /// </summary>
    public const string eventNoticeRecordedSign = "/OmbrelOrvoEventNotice/";
    public const string promotionNoticeRecordedSign = "/OmbrelOrvopromotionNotice/";
    public const string remindMeLater = "RemindMeLater";
    public const string everPlayed = "EverPlayed";
    public const string reviewed = "Reviewed";

    /// <summary>The number of sounds for each resource that is collected, which are named with 1, 2 and 3 at the end.</summary>
    public const int audio_collect_count = 3;
    public const string audio_collect_xp = "collect_xp";
    public const string audio_reach_xp = "ding_xp";

    /// <summary>The sounds of collecting, by <see cref="RESOURCE_TYPE"/>.</summary>
    public static readonly ImmutableArray<string> audio_collect_res =
        ["collect_gold", "collect_wood", "collect_stone", "collect_gas", "collect_cash"];

    /// <summary>The sounds of icons that reach their counter, by <see cref="RESOURCE_TYPE"/>.</summary>
    public static readonly ImmutableArray<string> audio_reach_res =
        ["ding_gold", "ding_wood", "ding_stone", "ding_gas", "ding_cash"];

    /// <summary>
    /// Counted at run time, 4 in this case, so these fields cannot serve where C# demands a
    /// constant, such as a case label.
    /// </summary>
    public static readonly int MAX_BattleMissionType = CountOf<BattleMissionType>();
    public static readonly int MAX_Mission_CATEGORY = CountOf<MissionCategory>();
    public static readonly int MAX_POST_CATEGORY = CountOf<PostCategory>();
    public static readonly int MAX_INVENTORY_CATEGORY = CountOf<InventoryCategory>();
    public static readonly int MAX_WorldMapDifficultyType = CountOf<WorldMapDifficulty>();
    public static readonly int MAX_ItemInventoryItemGrade = CountOf<ItemInventoryItemGrade>();
    /// <summary>
    /// Enum.GetNames sorts by value and the members run from 0 without gaps, so a member's value is
    /// its index here: Building is 1 and finds "Building". Renaming a member changes the text too.
    /// </summary>
    public static readonly ImmutableArray<string> BattleRoundPointNames = [.. Enum.GetNames<BattleRoundPointType>()];
    /// <summary>
    /// Must stay below BattleRoundPointNames. Static fields are set in the order of the text, and
    /// the Length of an array that is not yet set would throw and make the whole type unusable.
    /// </summary>
    public static readonly int MAX_BattleRoundPointType = BattleRoundPointNames.Length;

    /// <summary>
    /// Counts the declared members, not the highest value. The result is an upper bound for indexes
    /// only if the values run from 0 without gaps, as in MissionCategory with 0 to 5 and a count of
    /// 6. A closing member such as Team.Max would be counted as well.
    /// </summary>
    static int CountOf<T>() where T : struct, Enum => Enum.GetValues<T>().Length;

    public enum Scenes { Invalid, Title, Town, World, Battle, Replay, TutorialDefense, StageEditor, WarEditor }

    /// <summary>The kinds of battle. Servers use these names, so they must not change.</summary>
    public enum BattleType { Unknown, Single, Plunder, Revenge, Ranked, ClanWar, MapTest, Friendly }

    public enum BattleEndType { Normal, TimeOver, GiveUp }

    public enum BattleGoal { Pillaged, Destruction }

    /// <summary>
    /// BattleMissionTypeEx repeats this order as 0 to 3, so add new members at the end or change
    /// both.
    /// </summary>
    public enum BattleMissionType { PvpWin, RevengeBattle, DestroyDefenseBuilding, RemainTimeAfterVictory }

    public enum BattleRoundPointType { Star, Building, LeftTime }

    /// <summary>
    /// Max is no team: as the last member it equals the number of entries before it, 3, and can
    /// size an array that is indexed by team. A new team belongs above it.
    /// </summary>
    public enum Team { Neutral, Attack, Defense, Max }

    public enum ActorState { Default, Battle }

    public enum MapType { Town, Battle }

    public enum Direction { Front, Back }

    public enum Anchor { TOPLEFT, TOP, TOPRIGHT, LEFT, CENTER, RIGHT, BOTTOMLEFT, BOTTOM, BOTTOMRIGHT }

    public enum CoordSpace { World, UI }

    public enum PointOfImpactType { Nothing, UnitLanding, MissileImpact }

    public enum PopupTypes { CONFIRM, OK, CASHOK, OKCANCEL, YESNO }

    public enum PveNextState { ReMatch, NextStage, WorldMap }

    public enum ReplayFrom { None, BattleRecord, Chatting, ClanWar }

    public enum RevengeExceptionType { none, inBarrier, inLoginShield, inBattle }

    /// <summary>
    /// Enable comes first and is therefore the default: a state that was never set reads as an
    /// upgrade that is allowed.
    /// </summary>
    public enum UpgradeState
    {
        Enable, LackResource, LackMateria, RequireBuildingLevel, RequireBuildingCount, RequirePlayerLevel, MaxLevel, Disable,
    }

    public enum WorldMapDifficulty { Easy, Normal, Hard }

    public enum InventoryCategory { Item, Material }

    public enum ItemInventoryItemGrade { Normal, Rare, Epic, Unique, Legend }

    /// <summary>
    /// Has no member for "no category"; integer code uses PostCategoryEx.NONE, -1, for that. A
    /// member added here raises MAX_POST_CATEGORY and with it PostCategoryEx.Count.
    /// </summary>
    public enum PostCategory { Resources, Gem, EquipmentItem, Material, SystemRandomBox }

    public enum MissionCategory { Mission1, Mission2, Mission3, Mission4, Mission5, Mission6 }

    /// <summary>
    /// MAX equals 3, the number of categories before it, and has to remain last.
    /// </summary>
    public enum LeaderBoardCategory { SeasonInfo, TierRank, TopRank, MAX }

    public enum LevelUpPopupIconType { hq, obstacle }

    public enum ATTENDANCE_TYPE { NEW_7DAY, MONTLY }

    public enum CrossPromotionMissionType { typeOne, typeTwo }

    public enum TextFilterType { Name, Chat }

    public enum WebViewType { Terms, Notice }
}
