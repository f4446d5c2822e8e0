using static Orvo.Game.Packet.Building;
using static Orvo.Game.TutorialSupervisor;

namespace Orvo.Game;

/// <summary>The consequences of a building's new level, whether it was reached by time or for gems.</summary>
public sealed partial class TownSupervisor
{
    void OnBuildingCompleted(BuildingController ctrl, long now, bool build_up)
    {
        UpdateHQBuildingDataForProductData(ctrl.info.data, now);
        if (ctrl.buildingType == BUILDING_TYPE.HQ && !build_up)
        {
            MarketingManager.SetFbHqLevelEvent(ctrl.info.level);
            FirebaseManager.Level.HQ(ctrl.info.level);
        }
        if (ctrl.buildingType == BUILDING_TYPE.OFFICE && build_up)
            MarketingManager.SetFbOfficeBuildUpEvent(mBuildingCtrls.Count(IsOffice));
        CallBuildCompleteEvents(ctrl, build_up);
    }

    void CallBuildCompleteEvents(BuildingController ctrl, bool isBuildUp)
    {
        RefreshBuildingUpgradeInfos();
        mPlayer.UpdateMaxResources();
        EngineerWorkEnd(ctrl);
        RefreshAllInfo();
        RefreshSpecialCtrls();
        RefreshStorageCtrls();
        Director.UpdateSelectionPriority(ctrl.actor);
        onBuildingConstructionComplete?.Invoke(ctrl, isBuildUp);
    }

    /// <summary>Tells the server that a construction's time has run out.</summary>
    void ConfirmConstruction(BuildingController ctrl, long now, bool isBuildUp)
    {
        if (isBuildUp)
            ReqBuildConfirm.Send(now, ctrl.info.uid, PCK_BuildingBuildConfirm);
        else
            ReqUpgradeConfirm.Send(now, ctrl.info.uid, PCK_BuildingUpgradeConfirm);
    }

    static void PCK_BuildingBuildConfirm(AnsBuildConfirm ans)
    {
        if (ans.result == RESULT_CODE.SUCCESS && Director.tutorial.tutorialUseStepId == TutorialStep.NewStep3)
            Director.tutorial.GeneralTutorialStart();
    }

    void PCK_BuildingUpgradeConfirm(AnsUpgradeConfirm ans)
    {
        if (ans.result != RESULT_CODE.SUCCESS)
            return;
        var tutorial = Director.tutorial;
        if (tutorial.tutorialUseStepId == TutorialStep.NewStep4)
        {
            Director.ui.CloseMessageBox();
            if (tutorial.subStepCurr == 2)
                tutorial.ReqTutorialInfo((int)TutorialStep.NewStep4, 0, 0);
        }
        TakeHQLevel(ans.buildings, ans.now);
    }

    void PCK_BuildingUpgradeInstant(AnsUpgradeInstant ans)
    {
        if (ans.result == RESULT_CODE.SUCCESS)
            TakeHQLevel([ans.building], ans.now);
    }

    /// <summary>
    /// Applies a new level of the headquarters, built or bought: its pack in the shop, its daily missions and its chest in the
    /// post.
    /// </summary>
    void TakeHQLevel(Net.Struct.Building[] upgraded, long now)
    {
        if (!ApplyBuildingdataForProduct(upgraded, now))
            return;
        Director.userEvent.RefreshDailyMissions();
        mPlayer.postboxLastUpdatedTime = 0;
    }
}
