/*
 * Gathers the names by which packages, assets and materials are requested, and builds the paths of
 * the folders for the player's files. The names are plain constants that have to match the content
 * exactly as spelled, so changing one here without renaming the asset breaks the lookup. The
 * folder methods all go through Folder, which asks the current stage for the user's folder on each
 * call, so they work only once a stage with that part exists. GetReplayFile is the one method that
 * takes text from outside, and it checks that text before it becomes part of a path.
 */
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The names of packages, shared assets and folders, so that all ask for the same ones.</summary>
public static class OrvoPath
{
    /// <summary>
    /// Two forms stand side by side: the BUNDLE_NAME constants are bare names, while the others are
    /// relative paths with folder and extension, so one cannot replace the other. BUNDLE_NAME_SOUND
    /// is "Sound", for example, and BUNDLE_PATH_SOUND is "packages/Sound.qzp".
    /// </summary>
    public const string
        BUNDLE_NAME_UI = "UI",
        BUNDLE_NAME_DATATABLE = "DataTables",
        BUNDLE_NAME_ENVIRONMENTS = "Environments",
        BUNDLE_NAME_SPECIALOBJECTS = "SpecialObjects",
        BUNDLE_NAME_BUILDINGS = "Buildings",
        BUNDLE_NAME_SOUND = "Sound",
        BUNDLE_NAME_FX = "Effects",
        BUNDLE_NAME_STAGEDATA = "StageData",
        BUNDLE_NAME_WORLDMAP = "WorldMap",
        BUNDLE_NAME_WARDIRECTION = "WardirectionData",
        BUNDLE_TITLE = "packages/UI.qzp",
        BUNDLE_DATATABLE = "packages/DataTables.qzp",
        BUNDLE_PATH_ENVIRONMENTS = "packages/Environments.qzp",
        BUNDLE_PATH_SPECIALOBJECTS = "packages/SpecialObjects.qzp",
        BUNDLE_PATH_SOUND = "packages/Sound.qzp",
        BUNDLE_PATH_FX = "packages/Effects.qzp",
        BUNDLE_PATH_WORLDMAP = "packages/WorldMap.qzp",
        BUNDLE_PATH_STAGEDATA = "packages/StageData.qzp",
        BUNDLE_PATH_WARDIRECTIONDATA = "packages/WardirectionData.qzp",
        BUNDLE_PATH_MATERIAL = "packages/Materials.qzp",
        BUNDLE_PATH_ICON = "packages/ui.qzp",
        BUNDLE_PATH_UI = "packages/ui.qzp",
        BUNDLE_LOCALDATA = "packages/Localizations.qzp";

    // Settings and lists.
    public const string
        ASSET_STATIC_TABLE = "StaticTable",
        ASSET_COLOR_TABLE = "ColorTable",
        ASSET_SOUND_LIST = "SoundList",
        ASSET_ICON_TABLE = "IconTable";

    // Objects of scenes and maps.
    public const string
        ASSET_ENVIRONMENT = "Environment",
        ASSET_SKYPLANE = "SkyPlane",
        ASSET_WAR_ALARM = "DecoGround_alam",
        ASSET_GRID = "Grid",
        ASSET_BUILDABLE_TILE = "Buildable",
        ASSET_OBSTACLE_ENABLE = "ObstacleArea_1",
        ASSET_OBSTACLE_DISABLE = "ObstacleArea_0",
        ASSET_OBSTACLE_REMOVE = "ObstacleArea_2",
        ASSET_OBSTACLE_CHOSEN = "ObstacleChosen",
        ASSET_RANGE_AREA = "RangeModel",
        ASSET_SECTOR_AREA = "SectorModel",
        ASSET_RECT_AREA = "MDArea",
        ASSET_GROUNDS = "Ground",
        ASSET_RUINS = "Ruin_",
        ASSET_LEVELUP = "LevelUp",
        ASSET_CONSTRUCT = "Construct",
        ASSET_DUMMY = "Dummy",
        ASSET_TRIBUTESHIP = "TributeShip",
        ASSET_NEW_WORLDMAP = "WorldMap",
        devASSET_LOGIN = "ui_login_dev";

    // Icons that fly to counters, and fires.
    public const string
        ASSET_EXPOBJ = "Exp",
        ASSET_TIMEOBJ = "Time",
        ASSET_BUILDING_DAMAGE_FX = "Trace_Fire",
        ASSET_MISSILE_DAMAGE_FX = "Trace_Missile",
        ASSET_UNIT_DAMAGE_FX = "Trace_Trooper";

    // Materials.
    public const string
        SHOP_GRAY_MATERIAL = "SpriteGray_BuildingIcon",
        GRAY_MATERIAL = "SpriteGray_LabIcon",
        PALE_MATERIAL = "ui_arms_buy",
        SHAPE_MATERIAL = "ui_arms_disabled",
        WORLDMAL_TILE_DESELECT = "Tile_Diamond",
        WORLDMAL_TILE_SELECT = "Tile_Diamond_Select",
        HOLOGRAM_MATERIAL = "HologramBuilding";

    // Effects.
    public const string
        SELECT_ARROW = "SelectArrow",
        SKILL_RANGE = "Skill_Range_Invoke",
        FX_RESEARCH_COMPLETE = "Research_complete",
        FX_CONSTRUCT_COMPLETE_N = "Construct",
        FX_CONSTRUCT_BOOST_N = "ConstructBostFX",
        BATTLE_MARK_AIM = "MarkAim",
        BATTLE_MARK_ARMY = "MarkArmyTarget",
        BATTLE_MARK_MISSILE = "MarkMissileTarget",
        BATTLE_MARK_RECT = "MarkRectTarget",
        BATTLE_MARK_LINE = "MarkLineTarget",
        BATTLE_MARK_HORIZ = "MarkHorizTarget",
        BATTLE_MARK_IMPOSSIBLE = "MarkImpossibleTarget";

    // Files and folders on this device.
    public const string
        NAME_REPLAY = "Replay",
        NAME_OUTBOX = "Outbox",
        TEMP_REPLAY = "replay.json",
        NAME_MAPSAVE = "mapSave",
        TEMP_SLOT = "/slot.png";

    /// <summary>The icons that fly to the counters, by resource.</summary>
    public static readonly System.Collections.Immutable.ImmutableArray<string> ASSET_RESOBJ =
        ["Gold", "Wood", "Stone", "Gas", "Cash"];

    /// <summary>
    /// GetReplayFile places its files in this folder: the key "a1-B" gives "Replay/a1-B.rep" below
    /// the user's folder. The key "../a" gives null, since neither dot nor slash is among the
    /// permitted signs, and so does an empty key or one of more than 200 signs. Callers must handle
    /// that null.
    /// </summary>
    public static string GetReplayPath() => Folder(NAME_REPLAY);

    /// <summary>
    /// The file of a battle's replay. Keys come from outside, so there is no file for a key that could lead out of the folder.
    /// </summary>
    public static string? GetReplayFile(string? battleSessionKey) =>
        battleSessionKey is { Length: > 0 and <= 200 } key
            && key.All(sign => char.IsAsciiLetterOrDigit(sign) || sign is '-' or '_')
            ? $"{GetReplayPath()}/{key}.rep"
            : null;

    /// <summary>
    /// Only names the folder, as GetMapSavePath does; a caller that writes there has to make sure
    /// that it exists.
    /// </summary>
    public static string GetOutboxPath() => Folder(NAME_OUTBOX);

    public static string GetMapSavePath() => Folder(NAME_MAPSAVE);

    /// <summary>
    /// Joins text and touches no disk. The result has no slash at its end, so whoever appends a
    /// file name must supply one: TEMP_SLOT brings its own, as "/slot.png", but TEMP_REPLAY does
    /// not.
    /// </summary>
    static string Folder(string name) => Stage.Current.Parts.Get<UserFolder>().Path + "/" + name;
}
