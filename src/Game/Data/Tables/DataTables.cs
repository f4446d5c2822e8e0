namespace Orvo.Game;

/// <summary>The data tables of a game, in the order in which they load.</summary>
public static partial class DataTables
{
    /// <summary>
    /// The tables that are part of the program itself, so that texts and hints are available before any package.
    /// </summary>
    public static DataCollection[] BuiltIn =>
        [LanguageDataCollection.inst, LocalSystemTextDataCollection.inst, TipDataCollection.inst];

    /// <summary>The tables that are loaded again with every change of the language, each from a file of that language.</summary>
    public static DataCollection[] OfLanguage =>
        [LocalTextDataCollection.inst, LocalArtDataCollection.inst, BanTextDataCollection.inst];

    /// <summary>The tables that are loaded once, from the package of the data tables.</summary>
    public static DataCollection[] Main =>
    [
        SoundDataCollection.inst, LevelDataCollection.inst, BuffDataCollection.inst, MaterialDataCollection.inst,
        ActorDataCollection.inst, AffectDataCollection.inst, IconDataCollection.inst, RandomboxDataCollection.inst,
        EquipmentDataCollection.inst, EffectDataCollection.inst, MemberPowerDataCollection.inst, LocationDataCollection.inst,
        MarkDataCollection.inst, ObstacleDataCollection.inst, InvadePVPClassDataCollection.inst, CutsceneDataCollection.inst,
        AchievementDataCollection.inst, AchievementSubDataCollection.inst, GuideQuestDataCollection.inst,
        ProductDataCollection.inst, PostDescDataCollection.inst, PostItemDataCollection.inst, WorldmapDataCollection.inst,
        WorldmapQuestDataCollection.inst, WorldmapStageResourceDataCollection.inst,
        WorldmapBackgroundResourceDataCollection.inst, WorldmapBackgroundDataCollection.inst, ThemeDataCollection.inst,
        LoginBonusDataCollection.inst, AttendanceLoginDataCollection.inst, BattleMissionDataCollection.inst,
        BattleMissionRewardDataCollection.inst, BattleMissionPageDataCollection.inst, WeeklyMissionDataCollection.inst,
        EventDataCollection.inst, EventSectionGroupDataCollection.inst, EventSectionDataCollection.inst,
        EventRewardDataCollection.inst, DailyMissionDataCollection.inst,
    ];

    /// <summary>The tables that the game never loads. A server can use them.</summary>
    public static DataCollection[] Spare =>
    [
        AllianceDataCollection.inst, RandomboxItemDataCollection.inst, RoundRewardDataCollection.inst,
        UILayerDataCollection.inst,
    ];

    public static DataCollection[] All => [.. BuiltIn, .. OfLanguage, .. Main, .. Spare];
}
