/*
 * Gives the tutorial direct control over the town page's buttons, in two independent ways:
 * visibility through SetActive and response to presses through IsInteractable. Switch joins the
 * two for the buttons that a lesson points at, and Lock sets the second for a whole group. Badge
 * setters that run later, such as SetDailyMission, can change the visibility again.
 */
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The methods with which the tutorial shows, hides and locks single buttons. Some return the target for its arrow.
/// </summary>
public sealed partial class UI2D_TownMain
{
    public void SetActiveControls(bool active)
    {
        SetEventButtons(active);
        SetBtnActiveMeta(active);
        foreach (var button in new[] { btnQuest, btnChat, btnBuildingShop, btnShop, btnGuild, btnMapEditor, btnBattle })
            button.Object.SetActive(active);
        if (!active)
            return;
        // The loop has just shown the guild button unconditionally; this hides it again if the
        // town has no alliance controller.
        SetGuildButton();
        ForceRebuild();
    }

    /// <summary>
    /// Doesn't test IsLearning, unlike SetEventButton, so a lesson can show these buttons. The
    /// event and season pass buttons still need their own conditions.
    /// </summary>
    public void SetEventButtons(bool active)
    {
        btnEvent.Object.SetActive(active && Director.userEvent.isUserEventEnable);
        btnAttendance.Object.SetActive(active);
        btnDailyMission.Object.SetActive(active);
        SetSeasonPassButton(active);
    }

    public SceneObject SetBtnQuestActive(bool active) => Switch(btnQuest, active, objTutorPt_QuestBt);

    public SceneObject SetBtnBuildingShop(bool active) => Switch(btnBuildingShop, active, objTutorPt_BuildingShopBt);

    public SceneObject SetBtnActiveBattle(bool active) => Switch(btnBattle, active, objTutorPt_WorldMapBt);

    public void SetBtnChatActive(bool active) => btnChat.Object.SetActive(active);

    public void SetBtnActiveShop(bool active) => btnShop.Object.SetActive(active);

    public void SetBtnActiveGuild(bool active) => btnGuild.Object.SetActive(active);

    public void SetBtnActiveMapEditor(bool active) => btnMapEditor.Object.SetActive(active);

    public void SetBtnActiveMeta(bool active)
    {
        btnMeta.Object.SetActive(active);
        objMeta.SetActive(active);
    }

    public void SetInteractable(bool on) => Lock(
        !on, btnQuest, btnAttendance, btnSeasonPass, btnEvent, btnChat, btnBuildingShop, btnShop, btnGuild, btnMapEditor,
        btnBattle, btnMeta);

    public void MetaTutorialBtnInteractable(bool on)
    {
        Lock(!on, btnActionRecord, btnOption, btnPostBox, btnLeaderBoard, btnZephNews, btnInventory);
        // The recording buttons keep their state on devices without casting, and the streaming
        // button also needs broadcasting.
        if (Director.cast.isAvailable)
            Lock(!on, btnRecording);
        if (Director.cast is { isAvailable: true, isBroadcastable: true })
            Lock(!on, btnStreaming);
    }

    /// <summary>
    /// Showing a button also unlocks it, whereas hiding leaves its lock as it was.
    /// </summary>
    static SceneObject Switch(Button button, bool active, SceneObject arrowPoint)
    {
        button.Object.SetActive(active);
        button.IsInteractable |= active; // a lesson may have locked all the others
        return arrowPoint;
    }

    static void Lock(bool isLocked, params ReadOnlySpan<Button> buttons)
    {
        foreach (var button in buttons)
            button.IsInteractable = !isLocked;
    }
}
