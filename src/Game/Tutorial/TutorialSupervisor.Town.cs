namespace Orvo.Game;

/// <summary>Hides, locks and shows the town's buttons for a lesson.</summary>
public sealed partial class TutorialSupervisor
{
    static UI2D_TownMain? TownMain => Director.ui.IsLoaded<UI2D_TownMain>("ui_townMain");
    static UI2D_Resources? Resources => Director.ui.IsLoaded<UI2D_Resources>("ui_resource");

    /// <summary>Shows or hides the pages around the town, except for the counters, which are only locked.</summary>
    public void TownUI_Active(bool active)
    {
        Director.ui.GetUI("ui_user")?.SetView(active);
        Director.ui.GetUI("ui_etcBt")?.SetView(active);
        SetResourcesAndButtons(active);
    }

    public void TownBtnActivate(bool active) => TownMain?.SetActiveControls(active);

    public void TownAllBtnInteractable(bool interactable)
    {
        Director.ui.IsLoaded<UIBase>("ui_user")?.interactable = interactable;
        Director.ui.IsLoaded<UI2D_EtcBt>("ui_etcBt")?.SetBtnInteractable(interactable);
        Resources?.SetInteractable(interactable);
        TownMain?.SetInteractable(interactable);
    }

    public void SetBtnBuildingShop(bool active) => TownMain?.SetBtnBuildingShop(active);

    public void SetBtnQuest(bool active) => TownMain?.SetBtnQuestActive(active);

    public void SetFocusBuildingShop() => SetTutorialArrow2D(TownMain?.SetBtnBuildingShop(true), is3D: false);

    public void SetFocusBattle() => SetTutorialArrow2D(TownMain?.SetBtnActiveBattle(true), is3D: false);

    public void SetFocusQuest() => SetTutorialArrow2D(TownMain?.SetBtnQuestActive(true), is3D: false);

    void SetResourcesAndButtons(bool active)
    {
        Resources?.SetInteractable(active);
        Resources?.SetActiveCashLink(active);
        TownBtnActivate(active);
    }
}
