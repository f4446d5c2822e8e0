using System.Collections;
using Orvo.Runtime;
using static Orvo.Game.TutorialSupervisor;

namespace Orvo.Game;

/// <summary>
/// A tab for battles against other players. It is locked below a certain level, and plays its unlock animation once.
/// </summary>
public abstract class LockedModeItem : UI2D_BattleMode.ModeItem
{
    const string ani_open = "open";
    const float UnlockTime = 2;

    [Wired] SceneObject _body = null!, _locked = null!;
    [Setting] Animator _lockedAni = null!;
    [Setting] Text _lockedDesc = null!;

    public override void Show(Action? onClick)
    {
        base.Show(onClick);
        bool hasLevel = My.level >= Constants.REQUIRED_PVP_USER_LEVEL;
        bool isLessonDue = hasLevel && !Director.tutorial.IsTutorialCompletionIdCheck((int)TutorialStep.PartStep_PvpOpen);
        SetLocked(!hasLevel || isLessonDue);
        if (isLessonDue)
            Director.tutorial.PartTutorialPvpOpenCheck(PlayPVPUnlock);
    }

    /// <summary>Fills the contents of the open tab.</summary>
    protected abstract void Fill();

    void SetLocked(bool isLocked)
    {
        _locked.SetActive(isLocked);
        _body.SetActive(!isLocked);
        interactable = !isLocked;
        _lockedDesc.Value = LocalHelper.GetTextFormat("UI_WORLDMAP_DESC_REQUIRED_PLAYERLEVEL", Constants.REQUIRED_PVP_USER_LEVEL);
        if (!isLocked)
            Fill();
    }

    void PlayPVPUnlock(TutorialStep step) => Director.PlayTask(Unlock());

    IEnumerator Unlock()
    {
        _lockedAni.SetTrigger(ani_open);
        yield return Wait.Seconds(UnlockTime);
        if (isShow && !interactable) // else the player has turned to another tab, and this one is filled when it shows again
            SetLocked(false);
    }
}
