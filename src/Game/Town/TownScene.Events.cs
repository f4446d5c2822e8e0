/*
 * Turns events of buildings, the armory and the stock of resources into timers, signs, sounds,
 * effects, alarms and tutorial steps. Most handlers end up in UI2_UpdateBuildSelect, which redraws
 * the building bar only while it is open; they pass a controller if the event concerns one
 * building, and null if whatever the bar shows may be affected. Cancelling and completing a
 * construction share ClearSite, which takes down what the start has put up.
 */
using static Orvo.Game.TownSupervisor;
using static Orvo.Game.TutorialSupervisor;

namespace Orvo.Game;

/// <summary>The sounds, effects and page updates that follow when something has happened to a building.</summary>
public sealed partial class TownScene
{
    const string audio_building_start = "construct_start", audio_building_complete = "construct_finish";
    const string audio_equipment_timer_collect = "timer_collect", audio_equipment_timer_use = "timer_use";
    const string txt_building_complete = "ONETEXT_BUILD_COMPLETE", txt_building_upgrade = "ONETEXT_UPGRADE_COMPLETE";
    const float PopLife = 5;

    void OnBuildingConstructionStart(BuildingController ctrl)
    {
        UI3_BeginBuildTimer(ctrl);
        UI2_UpdateBuildSelect(ctrl);
        AddConstructObject(ctrl);
        RemoveUpgradeSign(ctrl);
        Director.audio.Play(audio_building_start, ctrl.actor.position);
        // A new building may be selected before its construction starts, so no further selection
        // event would come. The handler is run again to open the bar, since a refresh leaves a
        // hidden bar hidden.
        if (ctrl.isBuildUp && Director.IsSelected(ctrl.actor))
            OnSelectBuilding(ctrl.actor);
        // The office lesson goes on only when an office is begun, while NewStep3 accepts the start
        // of any building.
        if (Tutorial.tutorialUseStepId == TutorialStep.PartStep_Office && ctrl.buildingType == BUILDING_TYPE.OFFICE)
        {
            Tutorial.PartTutorialStart();
        }
        else if (Tutorial.tutorialUseStepId == TutorialStep.NewStep3)
        {
            Tutorial.SetBtnBuildingShop(false);
            Tutorial.ReqTutorialInfo((int)TutorialStep.NewStep3, 0, 0);
        }
    }

    void OnBuildingConstructionCancel(BuildingController ctrl)
    {
        ClearSite(ctrl);
        // At level 0 it was the first construction that was cancelled. A cancelled upgrade leaves
        // a higher level, and the balloon stays.
        if (ctrl.info.level == 0 && mUI3NewBalloon?.GetActorControl() == ctrl)
            TakeDown(mUI3NewBalloon, TagAnchor._NEW_BALLOON_); // the armory is gone
    }

    void OnBuildingConstructionChange(BuildingController ctrl)
    {
        PlayAt(ctrl, OrvoPath.FX_CONSTRUCT_BOOST_N, audio_equipment_timer_use);
        // A building without a shown timer is simply passed over.
        mUI3BuildTimers.Shown.GetValueOrDefault(ctrl)?.ChangeStartTime(ctrl.buildStartTime);
        UI2_UpdateBuildSelect(ctrl);
    }

    void OnBuildingConstructionComplete(BuildingController ctrl, bool isBuildUp)
    {
        var data = ctrl.info.data;
        ClearSite(ctrl);
        mUI3BuildSelect?.Refresh(ctrl);
        Director.resObj.FireExp(OrvoC.CoordSpace.World, ctrl.actor.position, data.xpGain);
        PlayAt(ctrl, OrvoPath.FX_CONSTRUCT_COMPLETE_N, audio_building_complete);
        if (!isBuildUp)
            ShowUnlockedArms(data);
        string news = isBuildUp ? txt_building_complete : txt_building_upgrade;
        Director.ui.Alarm(LocalHelper.GetTextFormat(news, LocalHelper.GetText(data.nameKey), data.lv));
        // The comparison includes later levels: if the limit is n, the upgrades to n and to n + 1
        // each raise this alarm. A first construction never does.
        if (!isBuildUp && data.buildingType == BUILDING_TYPE.ARMORY && data.lv >= Constants.MULTIDECK_LIMIT_LEVEL)
            Director.ui.Alarm(LocalHelper.GetText("GAMEPOPUP_MULTIDECK_HQ"));
    }

    /// <summary>
    /// Removes the timer and the construction object, then has the upgrade state checked again,
    /// because the start of the construction took the upgrade sign away.
    /// </summary>
    void ClearSite(BuildingController ctrl)
    {
        mUI3BuildTimers.Remove(ctrl);
        UI2_UpdateBuildSelect(ctrl);
        RemoveConstructObject(ctrl);
        OnBuildingChangeUpgradable(ctrl);
    }

    static void ShowUnlockedArms(BuildingData data)
    {
        // A missing list counts as empty, and unlocked ids that are not arms are dropped. If none
        // remain, no page opens.
        uint[] arms = [.. (data.unlockedId ?? []).Where(static id => DataHelper.IsArmsData(DataHelper.GetActorData(id, 1)))];
        if (arms.Length == 0)
            return;
        if (Tutorial.isGeneralTutorialState)
            Show(); // without a button that closes it: the lesson about the lighthouse does so
        else
            Director.ui.Announce(Announcement.NewArms, Show);

        void Show() => Director.ui.GetUI<UI2D_UnLockArms>("ui_unlockArms")?.Show(arms);
    }

    /// <summary>
    /// Plays a sound and an effect at a building. Such effects come in four sizes, of which the building gets the one that fits.
    /// </summary>
    static void PlayAt(BuildingController ctrl, string effect, string sound)
    {
        // The size is appended to the effect's name and kept between 3 and 6: a grid size of 2
        // gives 3, 5 stays 5, and 8 gives 6.
        Director.fx.Play($"{effect}{int.Clamp(ctrl.info.data.gridSize, 3, 6)}", ctrl.actor.position);
        Director.audio.Play(sound, ctrl.actor.position);
    }

    void OnBuildingChangeHarvestable(BuildingController ctrl)
    {
        UI3_UpdateResBalloons(ctrl);
        UI2_UpdateBuildSelect(ctrl);
    }

    void OnBuildingHarvested(BuildingController ctrl, int value)
    {
        // Equipment gets only a sound here, whereas a resource flies off as icons for the
        // harvested value.
        if (ctrl.buildingType == BUILDING_TYPE.EQUIP)
            Director.audio.Play(audio_equipment_timer_collect, ctrl.actor.position);
        else
            Director.resObj.FireRes(ctrl.info.data.produceResource, OrvoC.CoordSpace.World, ctrl.actor.position, value);
        OnBuildingChangeHarvestable(ctrl);
        if (mUI3PopSPPrefab is not null)
            UI3D_PopTxt.SpawnAt(mUI3PopSPPrefab, ctrl.actor.anchorPos).ShowTemp(value, PopLife);
    }

    void OnBuildingRepaired(BuildingController ctrl)
    {
        mUI3Gauges.Remove(ctrl);
        CheckBuildingControllerIndicate(ctrl);
        UI2_UpdateBuildSelect(ctrl);
    }

    void OnChangeArmoryState(ArmoryState state)
    {
        UI2_UpdateBuildSelect(null);
        UI3_UpdateNewBalloon(Town.FindArmoryController(), state);
    }

    /// <summary>
    /// Type and amounts are ignored, as a change in stock calls for the same refresh as a change in
    /// capacity.
    /// </summary>
    void OnChangeResource(RESOURCE_TYPE type, int prev, int now) => OnChangeMaxResources();

    void OnChangeMaxResources()
    {
        UI3_UpdateResBalloons();
        UI2_UpdateBuildSelect(null);
    }

    void OnChangeEquipment() => UI2_UpdateBuildSelect(null);
}
