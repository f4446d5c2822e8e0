using System.Text.RegularExpressions;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.ContentBuilder;

/// <summary>
/// Loads every page, thing and data file as the game does, with the game's own classes. A page is therefore right or does not
/// build.
/// </summary>
sealed partial class TemplateCheck(Places places, Build build, Faults faults)
{
    /// <summary>Components and data types that templates name already and that the game is still to get.</summary>
    static readonly HashSet<string> awaited =
    [
        "BuildableArea", "ConsolePage", "DecoSet", "GridRenderer", "IslandModel", "Model", "Model+AnimatorActionEventDelegate",
        "ObstacleTileSet", "RangeModel", "SectorModel", "StageToolPage", "SupportPage", "SupportRow", "TexOffsetAnimation", "TextsToolPage",
        "ToolFilesPage", "UI2D_Achievement", "UI2D_Achievement_Item", "UI2D_Alarm", "UI2D_Alarm_Item", "UI2D_Armory", "UI2D_Armory_Arms",
        "UI2D_Armory_ArmsState", "UI2D_Armory_Skill", "UI2D_Arms", "UI2D_ArmsLvUp", "UI2D_ArmsLvUp+StatItem", "UI2D_Arms_Res",
        "UI2D_Arms_State", "UI2D_Arms_StateGroup", "UI2D_AttendanceMonthly", "UI2D_AttendanceMonthly_Item", "UI2D_AttendanceNew",
        "UI2D_AttendanceNew_Item", "UI2D_BattleCount", "UI2D_BattleMain", "UI2D_BattleMain+Base", "UI2D_BattleMain+Base+DisableArmsSlot",
        "UI2D_BattleMain+Base+EnemyInfo", "UI2D_BattleMain+Base+EventSldr", "UI2D_BattleMain+Base+PlayArmsSlot",
        "UI2D_BattleMain+Base+PlaySkillSlot", "UI2D_BattleMain+Base+RankEnemyInfo", "UI2D_BattleMain+Base+ReplaySkill",
        "UI2D_BattleMain+Base+ReplaySlot", "UI2D_BattleMode", "UI2D_BattleMode_GuildWar", "UI2D_BattleMode_PVE", "UI2D_BattleMode_Plunder",
        "UI2D_BattleMode_Rank", "UI2D_BattleMode_Rank_Player", "UI2D_BattleMode_Rank_Round", "UI2D_BattleRecord",
        "UI2D_BattleRecord+AtkItem", "UI2D_BattleRecord+AtkItem+Resource", "UI2D_BattleRecord+DefItem", "UI2D_BattleRecord+FrdItem",
        "UI2D_BattleRecord+Item+Arms", "UI2D_BattleResultBuffItem", "UI2D_BattleResultInfo", "UI2D_BattleResultInfo_Control",
        "UI2D_BattleResultInfo_Dialogue", "UI2D_BattleResultInfo_Materials", "UI2D_BattleResultInfo_Rank",
        "UI2D_BattleResultInfo_Resources", "UI2D_BattleResultInfo_RoundPoint", "UI2D_BattleResultInfo_RoundPoint_PointItem",
        "UI2D_BattleResultInfo_SeasonPass", "UI2D_BattleResultInfo_Title", "UI2D_BattleResultInfo_ZephCoin",
        "UI2D_BattleResultPageMaterialItem", "UI2D_BattleStartMatch", "UI2D_Battle_Slot_N", "UI2D_BuildSelect", "UI2D_BuildSelect_Type1",
        "UI2D_BuildSelect_Type2", "UI2D_BuildSelect_Type3", "UI2D_Building", "UI2D_Building+RequireItem", "UI2D_Building+Resource",
        "UI2D_Building+StatItem", "UI2D_Building+UnlockItem", "UI2D_BuildingTimeReduction", "UI2D_BuildingTimeUseItem", "UI2D_BuyPopup",
        "UI2D_Chatting", "UI2D_ChestOpen", "UI2D_ChestOpen_Item", "UI2D_Credit", "UI2D_CutScene", "UI2D_DailyMission",
        "UI2D_DailyMission_Item", "UI2D_EtcBt", "UI2D_EventBoxReward", "UI2D_EventSystem", "UI2D_EventSystem_Item",
        "UI2D_EventSystem_ProgressItem", "UI2D_EventSystem_RewardItem", "UI2D_EventSystem_Slot", "UI2D_EventSystem_SummaryItem",
        "UI2D_GuildLocationSelect", "UI2D_GuildLocationSelectItem", "UI2D_GuildMain", "UI2D_GuildMain_WarInfo",
        "UI2D_GuildMain_WarRecordItem", "UI2D_GuildMarkSelect", "UI2D_GuildMarkSelectItem", "UI2D_GuildMember_Item",
        "UI2D_GuildMember_MyItem", "UI2D_GuildMissionPage_InfoItem", "UI2D_GuildPageApplicationList", "UI2D_GuildPageFoundation",
        "UI2D_GuildPageInformation", "UI2D_GuildPageInformationSub", "UI2D_GuildPageInformationSubApplicationList",
        "UI2D_GuildPageInformationSubMemberList", "UI2D_GuildPageInformationSubWarRecordList", "UI2D_GuildPageMission",
        "UI2D_GuildPageMissionSubMemeberList", "UI2D_GuildPageRank", "UI2D_GuildPageRank_Item", "UI2D_GuildPageSearch", "UI2D_GuildPageWar",
        "UI2D_GuildSearchFilter", "UI2D_GuildSearchPage_Item", "UI2D_GuildStorage", "UI2D_GuildStorage_Res", "UI2D_GuildWarMain",
        "UI2D_GuildWarMain_EntryMemberItem", "UI2D_GuildWarMain_Player", "UI2D_GuildWarMain_Record", "UI2D_GuildWarMatch",
        "UI2D_GuildWarMatch_TargetMemberItem", "UI2D_HqPackageGet", "UI2D_HqPackageGet_MatItem", "UI2D_HqPackageGet_ResItem",
        "UI2D_InduceAlarm", "UI2D_InduceAlarm_Item", "UI2D_InputFieldPopup", "UI2D_InvadedRecord", "UI2D_InvadedRecord_BestItem",
        "UI2D_InvadedRecord_NormalItem", "UI2D_Inventory", "UI2D_InventoryInfoPopup", "UI2D_LeaderBoard", "UI2D_LeaderBoard_Rank_Item",
        "UI2D_LeaderBoard_Ranker_Item", "UI2D_LeaderBoard_Season_Item", "UI2D_LeaderBoard_TierRank_Item", "UI2D_LevelUpPopup",
        "UI2D_MapEditor", "UI2D_MapEditorInventorySlot", "UI2D_MapMain", "UI2D_MapMainSlot", "UI2D_Match", "UI2D_Match_Arms",
        "UI2D_Match_Skill", "UI2D_Match_StageLimit", "UI2D_MaterialLab", "UI2D_MaterialLab_Item", "UI2D_MaterialResultPopup",
        "UI2D_MessageBox", "UI2D_MessageBox+ResItem", "UI2D_Nickname", "UI2D_NoticePopup", "UI2D_Option", "UI2D_Option_Account",
        "UI2D_Option_Credit", "UI2D_Option_Language", "UI2D_Option_Language_Item", "UI2D_Option_Setting", "UI2D_PVPMatchResult",
        "UI2D_PVPMatchResult_Reward", "UI2D_PackagePopup", "UI2D_PopupShop", "UI2D_PostBox", "UI2D_Quest", "UI2D_Quest_Item",
        "UI2D_RankGuide", "UI2D_RankGuide_RoundRank", "UI2D_RankGuide_SeasonRank", "UI2D_Rec", "UI2D_ReceivePopup",
        "UI2D_ReceivePopup_Item", "UI2D_ReceivePopup_Materia", "UI2D_Redeem", "UI2D_ReplayResult", "UI2D_Resources", "UI2D_Review",
        "UI2D_RewardPopup", "UI2D_Reward_Item", "UI2D_SeasonInfoPopup", "UI2D_SeasonInfoPopup_Item", "UI2D_SeasonPass",
        "UI2D_SeasonPassUpgrade", "UI2D_SeasonPass_EarnItem", "UI2D_SeasonPass_Reward", "UI2D_SeasonPass_RewardItem",
        "UI2D_SeasonRoundNotice", "UI2D_Shop", "UI2D_Shop2", "UI2D_Shop2Popup", "UI2D_Shop2Popup_Goods", "UI2D_Shop2_ProductItem",
        "UI2D_ShopBuilding", "UI2D_Shop_ArmsPackItem", "UI2D_Shop_BuildingItem", "UI2D_Shop_CategoryTab", "UI2D_Shop_DailyPackItem",
        "UI2D_Shop_DefaultPackItem", "UI2D_Shop_ProductItem", "UI2D_Shop_SeasonPassItem", "UI2D_Timeup", "UI2D_Tooltip",
        "UI2D_TooltipEventSystem", "UI2D_TooltipEventSystem_Item", "UI2D_TooltipGuildAdmin", "UI2D_TooltipPart", "UI2D_TooltipPart2",
        "UI2D_TooltipRandomBox", "UI2D_Tooltip_Item", "UI2D_TownMain", "UI2D_TutorialArrow", "UI2D_TutorialCniema", "UI2D_TutorialSkip",
        "UI2D_UnLockArms", "UI2D_User", "UI2D_UserInfos", "UI2D_UserProfile", "UI2D_WorldMapLevel", "UI2D_WorldMapNew",
        "UI2D_WorldMapRewardNew", "UI3D_BalloonDialogue", "UI3D_BalloonFreechest", "UI3D_BalloonNew", "UI3D_BalloonNew_ArmsItem",
        "UI3D_BalloonResource", "UI3D_BalloonTextOnly", "UI3D_BattleGauge", "UI3D_BuildSelect", "UI3D_BuildSelect_Confirm",
        "UI3D_BuildSelect_Info", "UI3D_BuildTime", "UI3D_ObstacleCost", "UI3D_PopGT", "UI3D_PopSP", "UI3D_TutoralArrow",
        "UI3D_TutoralBalloon", "UI3D_WorldMapNew", "UIDEV_MapTest", "UIEX_ChatView", "UIInfiniteScroll", "UIPS_ArmsCard",
        "UIPS_CategoryTab", "UIPS_ChatBox", "UIPS_ChatButton_BattleLog", "UIPS_ChatButton_GuildJoin", "UIPS_ItemSlot", "UIPS_MaterialItem",
        "UIPS_PlayerBuffInfo", "UIPS_PostBoxSlot", "UIPS_ResourceItem", "UIPS_SelectBox", "UIPS_ShopGoodsItem", "UIPS_TierCard",
        "UISnapScroll", "WarToolPage", "World", "WorldStage",
    ];

    Assets? assets;

    public void Run()
    {
        string[] shared = [.. Documents(Build.BuiltIn), .. TableRecipe.Code, typeof(Assets).Assembly.Location];
        foreach (string folder in Directory.GetDirectories(places.Made).Order(StringComparer.Ordinal))
        {
            string package = Path.GetFileName(folder);
            build.Prove($"templates|{package}", Documents(package).Concat(shared), () => Load(package));
        }
    }

    IEnumerable<string> Documents(string package) => places.Files(Path.Combine(places.Made, package), "*.xml");

    void Load(string package)
    {
        assets ??= Open();
        (package == Build.BuiltIn ? assets.BuiltIn : AssetPackage.Open(Path.Combine(places.Made, package)))?.LoadAll(".xml");
    }

    Assets Open()
    {
        var opened = Assets.Current;
        opened.IsStrict = true;
        opened.Fault = Tell;
        GameWords.Add(opened);
        opened.BuiltIn = AssetPackage.Open(Path.Combine(places.Made, Build.BuiltIn));
        return opened;
    }

    void Tell(string fault)
    {
        var parts = FaultText().Match(fault);
        if (MissingType().Match(parts.Groups[4].Value) is { Success: true } missing && awaited.Contains(missing.Groups[1].Value))
            return;
        string line = parts.Groups[2].Value + parts.Groups[3].Value;
        faults.Add(SourceOf(parts.Groups[1].Value), line == "" ? 1 : int.Parse(line), parts.Groups[4].Value);
    }

    /// <summary>The file that a person edits for one that was made, whose name is in lower case.</summary>
    string SourceOf(string made)
    {
        string inside = Path.GetRelativePath(places.Made, made);
        string[] sources = [inside, Path.Combine("packages", inside), Path.GetRelativePath(Build.BuiltIn, inside)];
        return places.Files("content")
            .FirstOrDefault(file => sources.Contains(Path.GetRelativePath(places.Content, file), StringComparer.OrdinalIgnoreCase)) ?? made;
    }

    [GeneratedRegex(@"^(.*?\.\w+):(?:(\d+):| line (\d+):)? (.*)$", RegexOptions.Singleline)]
    private static partial Regex FaultText();

    [GeneratedRegex("^(?:unknown component|there is no data type) (.*)$")]
    private static partial Regex MissingType();
}
