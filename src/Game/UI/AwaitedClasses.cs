namespace Orvo.Game;

/// <summary>
/// Classes that templates name already and that the game is still to get. Whoever writes one takes it off: from then on the
/// content build proves that its page has all that it wires.
/// </summary>
public static class AwaitedClasses
{
    public static readonly IReadOnlyList<string> Names =
    [
        "StageToolPage", "SupportPage", "SupportRow", "TextsToolPage", "ToolFilesPage", "UI2D_Achievement",
        "UI2D_Achievement_Item", "UI2D_AttendanceMonthly", "UI2D_AttendanceMonthly_Item", "UI2D_AttendanceNew",
        "UI2D_AttendanceNew_Item", "UI2D_Chatting", "UI2D_DailyMission", "UI2D_DailyMission_Item", "UI2D_EventBoxReward",
        "UI2D_EventSystem", "UI2D_EventSystem_Item", "UI2D_EventSystem_ProgressItem", "UI2D_EventSystem_RewardItem",
        "UI2D_EventSystem_Slot", "UI2D_EventSystem_SummaryItem", "UI2D_InputFieldPopup", "UI2D_Inventory",
        "UI2D_InventoryInfoPopup", "UI2D_PostBox", "UI2D_Rec", "UI2D_Shop", "UI2D_Shop_ProductItem", "UI2D_TooltipEventSystem",
        "UI2D_TooltipEventSystem_Item", "UI2D_TutorialArrow", "UI2D_TutorialCniema", "UI2D_TutorialSkip", "UI2D_UserInfos",
        "UI2D_UserProfile", "UIEX_ChatView", "UIPS_ChatBox", "UIPS_ChatButton_BattleLog", "UIPS_ChatButton_GuildJoin",
        "WarToolPage",
    ];
}
