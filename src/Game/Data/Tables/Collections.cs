/*
 * Declares the collections of the game's data rows, binding each row type to the property that
 * identifies a row. The classes have no bodies: they differ in the type arguments and the key name
 * that they hand to DataCollection. The first argument is the class itself, which gives each
 * collection its own closed base type and so its own copy of any static member there. The others
 * are the type of the key and the type of the row. The name is passed as text, so the compiler
 * does not check that the property has the key's type.
 */
namespace Orvo.Game;

/// <summary>
/// Keyed by the text in sid, so a lookup takes a string and not a number. Because nameof is used,
/// renaming the property without changing this line fails to compile instead of failing when the
/// data is loaded.
/// </summary>
public sealed class LanguageDataCollection()
    : DataCollection<LanguageDataCollection, string, LanguageData>(nameof(LanguageData.sid));

public sealed class LocalSystemTextDataCollection()
    : DataCollection<LocalSystemTextDataCollection, string, LocalSystemTextData>(nameof(LocalSystemTextData.sid));

public sealed class TipDataCollection() : DataCollection<TipDataCollection, uint, TipData>(nameof(TipData.id));

public sealed class LocalTextDataCollection()
    : DataCollection<LocalTextDataCollection, string, LocalTextData>(nameof(LocalTextData.sid));

public sealed class LocalArtDataCollection()
    : DataCollection<LocalArtDataCollection, string, LocalArtData>(nameof(LocalArtData.sid));

public sealed class BanTextDataCollection() : DataCollection<BanTextDataCollection, uint, BanTextData>(nameof(BanTextData.id));

public sealed class SoundDataCollection() : DataCollection<SoundDataCollection, string, SoundData>(nameof(SoundData.id));

/// <summary>
/// The key is the level itself and is an int, unlike the uint ids of most collections here; C# does
/// not convert a uint to it without a cast.
/// </summary>
public sealed class LevelDataCollection() : DataCollection<LevelDataCollection, int, LevelData>(nameof(LevelData.level));

public sealed class BuffDataCollection() : DataCollection<BuffDataCollection, uint, BuffData>(nameof(BuffData.id));

public sealed class MaterialDataCollection()
    : DataCollection<MaterialDataCollection, uint, MaterialData>(nameof(MaterialData.id));

/// <summary>
/// The one collection that hands over further types after the key's name, six of them besides
/// ActorData. Rows elsewhere refer to arms through ActorData, as recommendedArmsId in WorldmapData
/// does, so these ids belong to a single set of keys.
/// </summary>
public sealed class ActorDataCollection()
    : DataCollection<ActorDataCollection, uint, ActorData>(
        nameof(ActorData.id),
        typeof(BuildingData), typeof(ArmsData), typeof(UnitData), typeof(AircraftData), typeof(AmmoData), typeof(GeneratorData));

public sealed class AffectDataCollection() : DataCollection<AffectDataCollection, uint, AffectData>(nameof(AffectData.id));

public sealed class IconDataCollection() : DataCollection<IconDataCollection, string, IconData>(nameof(IconData.IconName));

/// <summary>
/// WorldmapData refers to these ids in four columns: randomboxId and rewardBox1 to rewardBox3.
/// Changing an id here means changing it there too.
/// </summary>
public sealed class RandomboxDataCollection()
    : DataCollection<RandomboxDataCollection, uint, RandomboxData>(nameof(RandomboxData.id));

public sealed class EquipmentDataCollection()
    : DataCollection<EquipmentDataCollection, uint, EquipmentData>(nameof(EquipmentData.id));

public sealed class EffectDataCollection() : DataCollection<EffectDataCollection, string, EffectData>(nameof(EffectData.name));

public sealed class MemberPowerDataCollection()
    : DataCollection<MemberPowerDataCollection, uint, MemberPowerData>(nameof(MemberPowerData.id));

public sealed class LocationDataCollection()
    : DataCollection<LocationDataCollection, uint, LocationData>(nameof(LocationData.id));

public sealed class MarkDataCollection() : DataCollection<MarkDataCollection, uint, MarkData>(nameof(MarkData.id));

/// <summary>
/// Obstacles can require other obstacles: requiredObstacleId holds ids from this same collection.
/// </summary>
public sealed class ObstacleDataCollection()
    : DataCollection<ObstacleDataCollection, uint, ObstacleData>(nameof(ObstacleData.id));

public sealed class InvadePVPClassDataCollection()
    : DataCollection<InvadePVPClassDataCollection, uint, InvadePVPClassData>(nameof(InvadePVPClassData.id));

public sealed class CutsceneDataCollection()
    : DataCollection<CutsceneDataCollection, uint, CutsceneData>(nameof(CutsceneData.id));

/// <summary>
/// Keyed by groupIdx, so a lookup needs the number of the group; the rows of AchievementSubData
/// have their own key, Id.
/// </summary>
public sealed class AchievementDataCollection()
    : DataCollection<AchievementDataCollection, uint, AchievementData>(nameof(AchievementData.groupIdx));

public sealed class AchievementSubDataCollection()
    : DataCollection<AchievementSubDataCollection, uint, AchievementSubData>(nameof(AchievementSubData.Id));

public sealed class GuideQuestDataCollection()
    : DataCollection<GuideQuestDataCollection, uint, GuideQuestData>(nameof(GuideQuestData.id));

public sealed class ProductDataCollection() : DataCollection<ProductDataCollection, uint, ProductData>(nameof(ProductData.id));

public sealed class PostDescDataCollection()
    : DataCollection<PostDescDataCollection, uint, PostDescData>(nameof(PostDescData.id));

public sealed class PostItemDataCollection()
    : DataCollection<PostItemDataCollection, uint, PostItemData>(nameof(PostItemData.id));

/// <summary>
/// A stage names the stages that open it by ids of this same collection, in requiredStageId, where
/// one star in any of them is enough. Its themeId and cutscene ids lead to the collections of those
/// rows.
/// </summary>
public sealed class WorldmapDataCollection()
    : DataCollection<WorldmapDataCollection, uint, WorldmapData>(nameof(WorldmapData.id));

public sealed class WorldmapQuestDataCollection()
    : DataCollection<WorldmapQuestDataCollection, uint, WorldmapQuestData>(nameof(WorldmapQuestData.id));

/// <summary>
/// The id is the key, but models are numbered by the order of their rows. Moving a row therefore
/// changes its number even if its id stays the same.
/// </summary>
public sealed class WorldmapStageResourceDataCollection()
    : DataCollection<WorldmapStageResourceDataCollection, uint, WorldmapStageResourceData>(nameof(WorldmapStageResourceData.id));

/// <summary>
/// The order of the rows matters here as well, since WorldmapBackgroundData refers to backgrounds
/// by position from 1: an easyBackgroundId of 2 means the second row, whatever id that row has.
/// </summary>
public sealed class WorldmapBackgroundResourceDataCollection()
    : DataCollection<WorldmapBackgroundResourceDataCollection, uint, WorldmapBackgroundResourceData>(
        nameof(WorldmapBackgroundResourceData.id));

public sealed class WorldmapBackgroundDataCollection()
    : DataCollection<WorldmapBackgroundDataCollection, uint, WorldmapBackgroundData>(nameof(WorldmapBackgroundData.id));

/// <summary>
/// The ids that themeId in WorldmapData refers to.
/// </summary>
public sealed class ThemeDataCollection() : DataCollection<ThemeDataCollection, uint, ThemeData>(nameof(ThemeData.id));

public sealed class LoginBonusDataCollection()
    : DataCollection<LoginBonusDataCollection, uint, LoginBonusData>(nameof(LoginBonusData.id));

public sealed class AttendanceLoginDataCollection()
    : DataCollection<AttendanceLoginDataCollection, uint, AttendanceLoginData>(nameof(AttendanceLoginData.id));

public sealed class BattleMissionDataCollection()
    : DataCollection<BattleMissionDataCollection, uint, BattleMissionData>(nameof(BattleMissionData.id));

public sealed class BattleMissionRewardDataCollection()
    : DataCollection<BattleMissionRewardDataCollection, uint, BattleMissionRewardData>(nameof(BattleMissionRewardData.id));

public sealed class BattleMissionPageDataCollection()
    : DataCollection<BattleMissionPageDataCollection, uint, BattleMissionPageData>(nameof(BattleMissionPageData.id));

public sealed class WeeklyMissionDataCollection()
    : DataCollection<WeeklyMissionDataCollection, uint, WeeklyMissionData>(nameof(WeeklyMissionData.id));

public sealed class EventDataCollection() : DataCollection<EventDataCollection, uint, EventData>(nameof(EventData.id));

public sealed class EventSectionGroupDataCollection()
    : DataCollection<EventSectionGroupDataCollection, uint, EventSectionGroupData>(nameof(EventSectionGroupData.id));

public sealed class EventSectionDataCollection()
    : DataCollection<EventSectionDataCollection, uint, EventSectionData>(nameof(EventSectionData.id));

public sealed class EventRewardDataCollection()
    : DataCollection<EventRewardDataCollection, uint, EventRewardData>(nameof(EventRewardData.id));

public sealed class DailyMissionDataCollection()
    : DataCollection<DailyMissionDataCollection, uint, DailyMissionData>(nameof(DailyMissionData.id));

/// <summary>
/// Keyed by the alliance's level as an int, so a lookup takes the level and not an id.
/// </summary>
public sealed class AllianceDataCollection()
    : DataCollection<AllianceDataCollection, int, AllianceData>(nameof(AllianceData.allianceLv));

public sealed class RandomboxItemDataCollection()
    : DataCollection<RandomboxItemDataCollection, uint, RandomboxItemData>(nameof(RandomboxItemData.id));

/// <summary>
/// The property is spelled Id here, as in AchievementSubData. Names of properties are
/// case-sensitive, so id would not compile.
/// </summary>
public sealed class RoundRewardDataCollection()
    : DataCollection<RoundRewardDataCollection, uint, RoundRewardData>(nameof(RoundRewardData.Id));

/// <summary>
/// Keyed by the text in prefabName, so a lookup must pass the name as the row has it.
/// </summary>
public sealed class UILayerDataCollection()
    : DataCollection<UILayerDataCollection, string, UILayerData>(nameof(UILayerData.prefabName));
