/*
 * Connects the town's buttons with the pages they open, and runs the page's life cycle for the
 * badges, tickers and tutorial methods of the same class. Initialize attaches the listeners once.
 * Show subscribes to the game's events, then fills in chats, badges and shop banners; Hide undoes
 * this in turn. The fold-out menu has a state of its own, mMetaShow, which changes only through
 * SetShowMeta so that it agrees with the animation.
 */
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The town's main interface: the buttons that lead to all other pages. It contains no game state.</summary>
public sealed partial class UI2D_TownMain : UIMainBase
{
    const string ani_bottom_out = "out";

    [Wired] SceneObject objTutorPt_BuildingShopBt = null!, objTutorPt_WorldMapBt = null!, objTutorPt_QuestBt = null!;
    [Wired] Button btnDailyMission = null!, btnQuest = null!, btnAttendance = null!, btnSeasonPass = null!, btnEvent = null!;
    [Wired] Button btnChat = null!, btnBuildingShop = null!, btnShop = null!, btnBattle = null!;
    [Wired] Button btnGuild = null!, btnMapEditor = null!, btnMeta = null!;
    [Wired] Button btnActionRecord = null!, btnAchievement = null!, btnPostBox = null!, btnInventory = null!;
    [Wired] Button btnZephNews = null!, btnOption = null!, btnLeaderBoard = null!, btnRecording = null!, btnStreaming = null!;
    [Wired] UIRect rtmQuest = null!;
    [Wired] SceneObject objMeta = null!;
    [Wired] Animator aniMeta = null!, aniBottomMenu = null!;
    [Wired] public SceneObject objTutorPt_MapEditBt = null!;
    bool mMetaShow;

    public UIRect guideQuestRect => rtmQuest;
    public bool isMetaShown => mMetaShow;
    /// <summary>
    /// Requires a player to be present, so the page can only be used while Director.my is set.
    /// </summary>
    static MyPlayer My => Director.my!;
    static bool IsLearning => Director.tutorial.isGeneralTutorialState;

    public override void Initialize()
    {
        base.Initialize();
        Opens(btnDailyMission, "ui_dailyMission");
        Opens(btnAttendance, "ui_attendance_monthly");
        Opens(btnSeasonPass, "ui_seasonPass");
        Opens(btnChat, "ui_chatting");
        Opens(btnBuildingShop, "ui_shopBuilding");
        Opens(btnShop, "ui_shop2");
        Opens(btnGuild, "ui_guildMain");
        Opens(btnMapEditor, "ui_mapMain");
        Opens(btnActionRecord, "ui_battleRecord");
        Opens(btnAchievement, "ui_achievment");
        Opens(btnOption, "ui_optionN");
        AddListenerToButton(btnQuest, OnClickGuideQuest);
        AddListenerToButton(btnEvent, OnClickEvent);
        AddListenerToButton(btnBattle, OnClickBattle);
        AddListenerToButton(btnMeta, ToggleMeta);
        AddListenerToButton(btnPostBox, static () => Director.ui.OpenUserInfos(UI2D_UserInfos.Page.POSTBOX));
        AddListenerToButton(btnInventory, static () => Director.ui.OpenUserInfos(UI2D_UserInfos.Page.INVENTORY));
        AddListenerToButton(btnZephNews, static () => HelpShiftManager.instance?.ShowInbox());

        // Looks the page up by its name at each press, so the target needn't exist yet when the
        // listener is added.
        void Opens(Button button, string page) => AddListenerToButton(button, () => Director.ui.Show(page));
    }

    public override void Show()
    {
        // Show may be called again on an open page to refresh it. Testing isShow before base.Show
        // keeps such a call from subscribing twice.
        if (!isShow)
            Subscribe();
        base.Show();
        InitChatting();
        SetAllBadges();
        SetGameCast();
        SetShowMeta(false);
        HelpShiftManager.instance?.RequestCampaignsUnreadMessageCount();
        // Has to follow base.Show, because the banner routine runs its rounds only while isShow is
        // true. It also drops the banners of an earlier call, so repeated calls don't start a
        // second routine.
        InitShopEvent();
    }

    public override void Hide()
    {
        // Without this, hiding a closed page would run Unsubscribe without a matching Subscribe.
        if (!isShow)
            return;
        base.Hide();
        ReleaseShopEvent();
        Unsubscribe();
        SetShowMeta(false);
    }

    public void ToggleMeta()
    {
        SetShowMeta(!mMetaShow);
        Stage.Parts.Get<Input>().TakeBurstAsOne();
    }

    /// <summary>
    /// Sends a trigger only when the state changes, so callers such as Show, Hide and SetBottomMenu
    /// can ask for a closed menu without replaying its closing motion.
    /// </summary>
    public void SetShowMeta(bool show)
    {
        if (show != mMetaShow)
            aniMeta.SetTrigger(show ? PageMotion.openSID : PageMotion.closeSID);
        mMetaShow = show;
    }

    /// <summary>Slides the lower menu out, to make room for the action bar.</summary>
    public void BottomMenuOut() => SetBottomMenu(isOut: true);

    public void BottomMenuIn() => SetBottomMenu(isOut: false);

    public void OnClickLeaderBoard()
    {
        if (My.level >= Constants.REQUIRED_PVP_USER_LEVEL)
            Director.ui.Show("ui_leaderBoard");
        else
            Director.ui.Refuse(LocalHelper.GetText("UI_LEADERBOARD_DESC_NOT_USED"), true);
    }

    public void OnClickForum() => Director.service.OpenForum();

    public void OnClickRecording() => OpenRecorder(Gamecast.Type.Record);

    public void OnClickStreaming() => OpenRecorder(Gamecast.Type.Broadcast);

    /// <summary>Hides the buttons for recording and broadcasting, which no device here supports.</summary>
    public void SetGameCast()
    {
        btnRecording.Object.SetActive(false);
        btnStreaming.Object.SetActive(false);
    }

    /// <summary>
    /// Closes the town page first, which also ends its subscriptions and banners, before the
    /// recorder opens.
    /// </summary>
    void OpenRecorder(Gamecast.Type type)
    {
        Hide();
        Director.ui.OpenRecordUI(type);
    }

    /// <summary>
    /// Folds the menu in both directions, so it is closed whether the lower bar leaves or returns.
    /// </summary>
    void SetBottomMenu(bool isOut)
    {
        aniBottomMenu.SetBool(ani_bottom_out, isOut);
        SetShowMeta(false);
    }

    void OnClickGuideQuest()
    {
        // In the general tutorial a press counts only at the step that waits for it; otherwise it
        // would open the quests and move the tutorial on too early.
        if (IsLearning && !Director.tutorial.awaitsCompass)
            return;
        Director.ui.Show("ui_quest");
        Director.tutorial.GeneralTutorialStart();
    }

    void OnClickEvent()
    {
        Director.ui.Show("ui_eventSystem");
        // The time must be stored before the badge is updated, since SetEventBadge reads the same
        // recorder.
        EventRecorder.SetRecord(NetTimer.Now.ToString());
        SetEventBadge(true);
    }

    void OnClickBattle()
    {
        // Marks the present war step as seen. The following call then finds both steps equal and
        // turns the alarm off, until the war reaches another step that needs attention.
        mGuildWarStep = Director.guild.war.step;
        OnChangeGuildWarInfo(false);
        Director.ui.Show("ui_battleMode");
    }
}
