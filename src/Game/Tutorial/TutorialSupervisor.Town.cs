namespace Orvo.Game;

/// <summary>What the town tells and asks of the tutorial. A player who has finished it is led nowhere.</summary>
public sealed partial class TutorialSupervisor
{
    const uint SecondStage = 2;

    /// <summary>How far the current step has come.</summary>
    public int subStepCurr { get; set; }

    /// <summary>Whether the player has put back the building that was to be placed.</summary>
    public bool subStepCancel { get; set; }

    /// <summary>The piece of the woods that the player is to clear.</summary>
    public uint obstacleSelectId { get; set; }

    public void PartTutorialCancel() => (isPartTutorialState, tutorialUseStepId) = (false, TutorialStep.StepEnd);

    /// <summary>Notes a step as done, here and on the server.</summary>
    public void ReqTutorialInfo(int tutorialIdx, uint vilIdx, uint mIdx)
    {
        mServerTutoriId |= 1 << tutorialIdx;
        Packet.Account.ReqTutorialInfo.Send(mServerTutoriId, vilIdx, mIdx, static ans =>
        {
            if (ans is { result: RESULT_CODE.SUCCESS, vidx: > 0 })
                Director.battle.PCK_TutorialPveEnd(ans);
        });
    }

    /// <summary>Whoever has fought at the second stage needs no lesson about it.</summary>
    public bool IsPartTutorialPveStage2ClearCheck()
    {
        if (Director.my?.FindStageInfo(SecondStage) is null)
            return false;
        ReqTutorialInfo((int)TutorialStep.PartStep_PveStage2, 0, 0);
        return true;
    }

    /// <summary>The laboratory has no lesson: it only counts as done.</summary>
    public bool IsPartTutorialMaterialCheck()
    {
        if (!IsTutorialCompletionIdCheck((int)TutorialStep.PartStep_Material))
            ReqTutorialInfo((int)TutorialStep.PartStep_Material, 0, 0);
        return false;
    }

    // A step hides or locks the buttons that would lead away from it.

    [Awaited]
    public void TownUI_Active(bool active) { }

    [Awaited]
    public void TownAllBtnInteractable(bool interactable) { }

    [Awaited]
    public void SetBtnBuildingShop(bool active) { }
}
