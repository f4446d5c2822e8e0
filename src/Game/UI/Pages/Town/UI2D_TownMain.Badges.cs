/*
 * Keeps the town page's badges, and the buttons that come and go, in step with the player, the
 * town, the chats and the guild war. Show calls Subscribe and then SetAllBadges, which reads the
 * present values once. After that, events lead to setters such as SetShopBadges and SetMetaBadge,
 * which read the values anew and ignore the event's arguments, until Hide calls Unsubscribe.
 * Several setters check IsLearning, because the general tutorial switches those buttons itself. A
 * changed goal is the exception: OnEachFrame polls a flag for it.
 */
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The badges that show where something is waiting. They follow the game's events while the page is shown.</summary>
public sealed partial class UI2D_TownMain
{
    [Wired] SceneObject objDailyMissionNew = null!, objDailyMissionRewardable = null!, imgQuestBadge = null!;
    [Wired] SceneObject imgSeasonPassNorm = null!, imgSeasonPassVip = null!, imgSeasonPass = null!, imgEventBadge = null!;
    [Wired] SceneObject imgChatBadge = null!, imgBuildingShopBadge = null!, imgShopBadge = null!, objBattleAlarm = null!;
    [Wired] SceneObject imgMetaBadge = null!, imgAchievementBadge = null!, imgPostboxBadge = null!;
    [Wired] SceneObject imgInventoryBadge = null!, imgZephNewsBadge = null!;
    [Wired] Text txtObstacleCount = null!, txtBattleAlarm = null!;

    /// <summary>The step of the guild's war that the player has seen.</summary>
    GUILD_WAR_STATE_TYPE mGuildWarStep;

    /// <summary>
    /// SetEventBadge asks this recorder whether its time has passed, and OnClickEvent writes the
    /// time of the last visit to it.
    /// </summary>
    static PlayerPrefsManager.EventSystemRecorder EventRecorder =>
        Director.playerPrefs.GetRecorder<PlayerPrefsManager.EventSystemRecorder>(PlayerPrefsManager.eventSystem);

    /// <summary>
    /// Must run once per showing, which Show ensures by testing isShow: a second run would add the
    /// handlers again and call them twice per event. Each line here needs its counterpart in
    /// Unsubscribe.
    /// </summary>
    void Subscribe()
    {
        var (town, my) = (Director.town, My);
        town.onBuildingConstructionStart += SetChangeBuildings;
        town.onBuildingConstructionCancel += SetChangeBuildings;
        town.onBuildingConstructionComplete += SetChangeBuildings;
        town.onRefreshShopInfo += BuildShopEvent;
        my.onChangeExp += SetSeasonpass_MapEditor;
        my.onChangeObstacle += SetMapEditorBadge;
        my.onChangeGuideQuest += SetGuideQuest;
        my.onAchievement_Update += SetMetaBadge;
        my.onPostbox_Update += SetMetaBadge;
        my.onInventory_Update += SetMetaBadge;
        my.zephNews.onUpdateBadge += SetMetaBadge;
        // Assigned rather than added, so it replaces any handler set before; Unsubscribe
        // accordingly sets null.
        my.onSSP_Update = OnUpdateSeasonPass;
        Director.userEvent.onChangeDailyMission += SetDailyMission;
        Director.userEvent.onChangeEvents += SetEventButton;
        Director.generalChat.OnUI_ChatLastMessage += SetChatlineLastMessage;
        Director.guildChat.OnUI_ChatLastMessage += SetChatlineLastMessage;
        Director.guildChat.onRelease += ClearGuildChatLines;
        // The image's own method serves as the handler. Unsubscribe can remove it because two
        // delegates with the same target and method are equal; a lambda here could not be removed
        // that way.
        Director.guildChat.unreadMsg.OnUpdateBadge += imgChatBadge.SetActive;
        Director.ads.onFreechestUpdated += imgShopBadge.SetActive;
        Director.guild.war.onChangeInfo += OnChangeGuildWarInfo;
    }

    /// <summary>
    /// Reads the town and the player afresh, so both must still be the objects that Subscribe used;
    /// otherwise the handlers would stay on the former ones.
    /// </summary>
    void Unsubscribe()
    {
        var (town, my) = (Director.town, My);
        town.onBuildingConstructionStart -= SetChangeBuildings;
        town.onBuildingConstructionCancel -= SetChangeBuildings;
        town.onBuildingConstructionComplete -= SetChangeBuildings;
        town.onRefreshShopInfo -= BuildShopEvent;
        my.onChangeExp -= SetSeasonpass_MapEditor;
        my.onChangeObstacle -= SetMapEditorBadge;
        my.onChangeGuideQuest -= SetGuideQuest;
        my.onAchievement_Update -= SetMetaBadge;
        my.onPostbox_Update -= SetMetaBadge;
        my.onInventory_Update -= SetMetaBadge;
        my.zephNews.onUpdateBadge -= SetMetaBadge;
        my.onSSP_Update = null;
        Director.userEvent.onChangeDailyMission -= SetDailyMission;
        Director.userEvent.onChangeEvents -= SetEventButton;
        Director.generalChat.OnUI_ChatLastMessage -= SetChatlineLastMessage;
        Director.guildChat.OnUI_ChatLastMessage -= SetChatlineLastMessage;
        Director.guildChat.onRelease -= ClearGuildChatLines;
        Director.guildChat.unreadMsg.OnUpdateBadge -= imgChatBadge.SetActive;
        Director.ads.onFreechestUpdated -= imgShopBadge.SetActive;
        Director.guild.war.onChangeInfo -= OnChangeGuildWarInfo;
    }

    void SetAllBadges()
    {
        // Forgetting the seen step must come before the next call, which compares with it. A war
        // step that calls for attention is therefore announced again at each showing, until the
        // player presses the battle button.
        mGuildWarStep = GUILD_WAR_STATE_TYPE.none;
        OnChangeGuildWarInfo(false);
        SetSeasonPassButton(true);
        SetEventButton();
        imgChatBadge.SetActive(Director.guildChat.unreadMsg.viewBadge);
        SetMetaBadge(0);
        SetMapEditorBadge();
        SetDailyMission();
        SetGuildButton();
        SetShopBadges();
    }

    void SetChangeBuildings(TownSupervisor.BuildingController controller) => SetShopBadges();

    /// <summary>
    /// The delegate type of each building event picks one of the two overloads. This one also
    /// updates the guild button, since the change may have affected the alliance building.
    /// </summary>
    void SetChangeBuildings(TownSupervisor.BuildingController controller, bool buildUp)
    {
        SetShopBadges();
        SetGuildButton();
    }

    /// <summary>
    /// Runs at every gain of experience, not just at a new level, and computes both results from
    /// the player's present state.
    /// </summary>
    void SetSeasonpass_MapEditor(int prev, int now, bool levelUp)
    {
        SetMapEditorBadge();
        SetSeasonPassButton(true);
    }

    void OnUpdateSeasonPass() => SetSeasonPassButton(true);

    public void SetShopBadges()
    {
        // The sale alarm is held back during the general tutorial, while the free chest's badge
        // below is not.
        imgBuildingShopBadge.SetActive(!IsLearning && Director.town.totalSaleBuildingAlarm > 0);
        imgShopBadge.SetActive(Director.ads.isFreechestAcquirable);
        SetGuideQuest();
    }

    public void SetGuildButton() => btnGuild.Object.SetActive(Director.town.allianceController is not null);

    public void SetSeasonPassButton(bool active)
    {
        // A caller can hide the button at any level but can't show it below the required one.
        btnSeasonPass.Object.SetActive(active && My.level >= Constants.REQUIRED_PVP_USER_LEVEL);
        imgSeasonPassNorm.SetActive(!My.seasonPassInfo.pass);
        imgSeasonPassVip.SetActive(My.seasonPassInfo.pass);
        // The reward badge is left as it was while the button is hidden; the next call with a
        // visible button updates it.
        if (btnSeasonPass.Object.Active)
            imgSeasonPass.SetActive(My.sspReceptibleTotalCnt > 0);
    }

    void SetEventButton()
    {
        btnEvent.Object.SetActive(!IsLearning && Director.userEvent.isUserEventEnable);
        // Passing the button's resulting state turns the badge off together with a hidden button.
        SetEventBadge(btnEvent.Object.Active);
    }

    public void SetEventBadge(bool active)
    {
        bool hasReward = Director.userEvent.IsAnyRewardable();
        // Either reason lights the badge. A visit to the event page renews only the recorded time,
        // so an uncollected reward keeps the badge lit afterwards.
        Dots.Mark(imgEventBadge, active && (hasReward || EventRecorder.IsTimePassed()), hasReward);
    }

    /// <summary>Updates the badges in the menu, and the one on its button that combines them.</summary>
    void SetMetaBadge(int count)
    {
        imgAchievementBadge.SetActive(My.achvCount > 0);
        Dots.Mark(imgPostboxBadge, My.postboxCount > 0, My.hasTakeablePost);
        imgInventoryBadge.SetActive(My.inventory_ItemCount > 0);
        imgZephNewsBadge.SetActive(My.zephNews.newCount > 0);
        // The sum lights the combined badge if at least one counter is above 0: with 0
        // achievements, 2 posts, 0 items and 1 piece of news it is 3. The last argument is
        // narrower: in this example it is true only if one of the posts can be taken.
        Dots.Mark(
            imgMetaBadge, My.achvCount + My.postboxCount + My.inventory_ItemCount + My.zephNews.newCount > 0,
            My.achvCount > 0 || My.hasTakeablePost);
    }

    public void SetMapEditorBadge()
    {
        int count = My.GetRemovableObstacleCount();
        txtObstacleCount.Value = count.ToString();
        // The text's object must carry a ColorSet with at least two colours: 0 obstacles pick
        // index 1, and 3 obstacles pick index 0.
        txtObstacleCount.Colour = txtObstacleCount.Object.Get<ColorSet>()![count < 1 ? 1 : 0];
    }

    /// <summary>
    /// Also runs at the end of SetShopBadges, so building events refresh the quest button too.
    /// During the general tutorial the badge is off, even if the tutorial has made the button
    /// visible.
    /// </summary>
    public void SetGuideQuest()
    {
        bool isShown = !IsLearning && My.hasGuideQuest;
        if (!IsLearning) // else the lesson says when the compass comes
            btnQuest.Object.SetActive(isShown);
        imgQuestBadge.SetActive(isShown && My.guideQuestComplete);
    }

    /// <summary>Shows a goal that has changed: at once if its panel is open, else as an announcement.</summary>
    protected override void OnEachFrame()
    {
        // The flag stays set until ShowChangedGoal clears it. A change that arrives while the page
        // is hidden, the tutorial holds the back key or there is no quest therefore isn't lost,
        // but waits for a later frame.
        if (!isShow || !My.isGuideQuestUpdated || Director.tutorial.holdsBackKey || !My.hasGuideQuest)
            return;
        if (Director.ui.IsShow("ui_quest"))
            ShowChangedGoal();
        else
            Director.ui.Announce(Announcement.Goal, ShowChangedGoal);
    }

    static void ShowChangedGoal()
    {
        // An announced call can come after the goal has already been shown, for example because
        // the panel was opened meanwhile and OnEachFrame called this directly. The cleared flag
        // then makes the later call do nothing.
        if (!My.isGuideQuestUpdated)
            return;
        My.isGuideQuestUpdated = false;
        var panel = Director.ui.GetUI<UI2D_Quest>("ui_quest")!;
        // An open panel is redrawn in place, while a closed one opens only if it has news. The
        // change counts as handled in both cases, as the flag is already cleared.
        if (panel.isShow)
            panel.Refresh();
        else if (panel.hasNews)
            panel.Show();
    }

    public void SetDailyMission()
    {
        btnDailyMission.Object.SetActive(!IsLearning);
        objDailyMissionNew.SetActive(Director.userEvent.hasNewDailyMission);
        objDailyMissionRewardable.SetActive(Director.userEvent.hasRewardableDailyMission);
    }

    void OnChangeGuildWarInfo(bool changeStep)
    {
        var war = Director.guild.war;
        // Lights for guild members when the war is in a step that needs attention and differs from
        // the one last seen. After a press on the battle button in REQ_MATCH both are equal and
        // the alarm goes out; a later matched step differs and lights it again.
        objBattleAlarm.SetActive(
            My.joinedGuild && mGuildWarStep != war.step && (war.step == GUILD_WAR_STATE_TYPE.REQ_MATCH || war.InMatchedStep()));
        txtBattleAlarm.Value = war.GetWarStepText();
    }
}
