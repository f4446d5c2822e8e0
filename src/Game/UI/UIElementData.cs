namespace Orvo.Game;

public enum UI_ELEMENT_TYPE { UNKNOWN, SYSTEM, TITLE, MAIN }

/// <summary>A row of the page table: a page that is requested by its name, which is also the name of its template.</summary>
/// <param name="templateName">The page's name. Some are misspelt, and are kept that way.</param>
/// <param name="is2D">Whether the page is on the screen's canvas, and not on the one in the world.</param>
/// <param name="firstInit">Whether the page is created at the start, and not on first use.</param>
/// <param name="visibleResource">Whether the resource bar is above the page while it is the topmost open popup with this
/// flag.</param>
/// <param name="attached">The class that code adds to the page's copy; for the others it is in the template.</param>
/// <param name="isHeavy">Whether the page is too large to be loaded in the frame in which it opens, so that its template and
/// images are preloaded.</param>
/// <param name="isSystems">Whether the page is on the system's canvas, above the pages of the game.</param>
/// <param name="eType">The kind of element. The registry creates only MAIN pages.</param>
public sealed record UIElementData(
    string templateName, bool is2D = true, bool firstInit = false, bool visibleResource = false, string? attached = null,
    bool isHeavy = false, bool isSystems = false, UI_ELEMENT_TYPE eType = UI_ELEMENT_TYPE.MAIN)
{
    public static readonly IReadOnlyList<UIElementData> All =
    [
        new("ui_3battle", is2D: false),
        new("ui_3time", is2D: false, attached: "UI3D_PopGT"),
        new("ui_3sp", is2D: false),
        new("ui_3buildTime", is2D: false, firstInit: true),
        new("ui_3balloonResource", is2D: false, firstInit: true),
        new("ui_3balloonNew", is2D: false, firstInit: true),
        new("ui_3worldMap", is2D: false),
        new("ui_3buildSelect", is2D: false),
        new("ui_3balloonDialogue", is2D: false, firstInit: true),
        new("ui_3balloonTextOnly", is2D: false, firstInit: true),
        new("ui_tutorialCutScene", attached: "UI2D_CutScene"),
        new("ui_tutorialSkip", attached: "UI2D_TutorialSkip"),
        new("ui_tutorialArrow"),
        new("ui_tutorialCinema"),
        new("ui_battle", attached: "UI2D_BattleMain", isHeavy: true),
        new("ui_battleReplayResult", attached: "UI2D_ReplayResult"),
        new("ui_timeup", isHeavy: true),
        new("ui_guildMain", visibleResource: true, isHeavy: true),
        new("ui_guildLocation"),
        new("ui_guildMark"),
        new("ui_chatting", visibleResource: true),
        new("ui_inputFieldPopup"),
        new("ui_seasonPass", visibleResource: true),
        new("ui_credit"),
        new("ui_support"),
        new("ui_hqPackage", isHeavy: true),
        new("ui_receivePopup", isSystems: true),
        new("ui_gasBuy", visibleResource: true, attached: "UI2D_BuyPopup"),
        new("ui_gasPackage", visibleResource: true, attached: "UI2D_PackagePopup"),
        new("ui_review"),
        new("ui_materialResultPopup"),
        new("ui_redeem"),
        new("ui_eventSystem", isHeavy: true),
        new("ui_rewardPopup", attached: "UI2D_RewardPopup"),
        new("ui_lvUpPopup", isHeavy: true),
        new("ui_armsLvUp", attached: "UI2D_ArmsLvUp"),
        new("ui_gamePopup", visibleResource: true, attached: "UI2D_MessageBox"),
        new("ui_seasonInfoPopup"),
        new("ui_nickname"),
        new("ui_invadedPopup", isHeavy: true),
        new("ui_unlockArms", isHeavy: true),
        new("ui_battleRecord", firstInit: true, attached: "UI2D_BattleRecord", isHeavy: true),
        new("ui_leaderBoard"),
        new("ui_eventBoxReward"),
        new("ui_mapMain", visibleResource: true),
        new("ui_tooltipEventSystem"),
        new("ui_battleStartMatch"),
        new("ui_achievment", visibleResource: true, isHeavy: true),
        new("ui_pvpMatchResult", visibleResource: true),
        new("ui_optionN", attached: "UI2D_Option"),
        new("ui_quest"),
        new("ui_dailyMission"),
        new("ui_building", visibleResource: true, attached: "UI2D_Building", isHeavy: true),
        new("ui_match", visibleResource: true, isHeavy: true),
        new("ui_arms", visibleResource: true, isHeavy: true),
        new("ui_armory", firstInit: true, visibleResource: true, isHeavy: true),
        new("ui_seasonPassUpgrade"),
        new("ui_materialLab", visibleResource: true, isHeavy: true),
        new("ui_shop2", visibleResource: true, isHeavy: true),
        new("ui_shop2Popup", visibleResource: true),
        new("ui_shopBuilding", visibleResource: true, isHeavy: true),
        new("ui_worldMap", visibleResource: true),
        new("ui_townMain", isHeavy: true),
        new("ui_battleMode", visibleResource: true, isHeavy: true),
        new("ui_guildWarMatch"),
        new("ui_guildWarMain", isHeavy: true),
        new("ui_guildStorage", visibleResource: true),
        new("ui_etcBt"),
        new("ui_buildSelect", isHeavy: true),
        new("ui_mapEdit", attached: "UI2D_MapEditor"),
        new("ui_user", isHeavy: true),
        new("ui_resource", visibleResource: true, attached: "UI2D_Resources", isHeavy: true),
        new("ui_tooltipTop", visibleResource: true),
        new("ui_tooltipPart2", visibleResource: true),
        new("ui_tooltipGuildAdmin", visibleResource: true),
        new("ui_tooltipPart", visibleResource: true),
        new("ui_alarm"),
        new("ui_induceAlram"),
        new("ui_attendance"),
        new("ui_attendance_monthly"),
        new("ui_buildingTimeReduction"),
        new("ui_battleResultInfo", visibleResource: true, isHeavy: true),
        new("ui_userInfos", isHeavy: true),
        new("ui_chestOpen", isHeavy: true),
        new("ui_tooltipRandomBox"),
        new("ui_popupShop", isHeavy: true),
        new("ui_terms", eType: UI_ELEMENT_TYPE.TITLE),
        new("ui_rankGuide"),
        new("ui_seasonRoundNotice"),
        new("ui_noticePopup"),
    ];

    /// <summary>Whether <see cref="UIManager"/> creates a page with this name.</summary>
    public static bool IsPage(string name) =>
        All.Any(row => row.templateName == name && row.eType == UI_ELEMENT_TYPE.MAIN);
}
