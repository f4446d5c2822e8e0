using System.Collections;
using Orvo.Runtime;
using static Orvo.Game.OrvoC.TutorialUseInfo;
using static Orvo.Game.TutorialSupervisor.TutorialStep;

namespace Orvo.Game;

/// <summary>
/// Step 6, the first battle. It pauses three times for a cutscene, until the player has sent the indicated card to the indicated
/// place: the rocketeers, the scanner, the drone. After that the player fights freely.
/// </summary>
public sealed partial class TutorialSupervisor
{
    // The table ids of the defender's buildings that advance the lesson.
    const uint tutorialHqId = 2, GuardTowerId = 350, tutorialHouseId = 550;

    // Indexes of slots in the deck.
    const int RocketManSlot = 0, BattleDroneSlot = 2, ScannerSkillSlot = 0;

    // The sub-steps at which the lesson waits: for three cards and their effects, for the destruction of the headquarters, and
    // for the result.
    const int AwaitsLanding = 4, AwaitsScanner = 6, AwaitsDrone = 8, FreeAttack = 9, AwaitsResult = 11;

    /// <summary>Seconds for which the opening banner stays when the lesson begins.</summary>
    const float BannerSeconds = 0.9f;

    const float DroneFlightSeconds = 4;

    static readonly Point2 beach = new(12, 7), house = new(18, 13), tower = new(36, 13), beforeTower = new(37, 12);

    readonly List<SceneObject> mTransformBattleSlots = [], mTransformBattleSkillSlots = [];
    BattleProcedure? mDefense;
    SceneObject? mTutorialFreeAttackAlarm;

    /// <summary>The card that the player is asked to use; null once it was used.</summary>
    SceneObject? mAskedCard;

    /// <summary>Set by the battle's interface: frees or locks the card in a slot of the deck.</summary>
    public Action<int, bool>? OnTutorialUseSlot, OnTutorialUseSkillSlot;

    /// <summary>The tile that the player is to tap.</summary>
    public Point2 TutorialBattleTouchPoint { get; private set; }

    /// <summary>Whether taps on the island count only near that tile.</summary>
    public bool leadsBattleTaps => tutorialUseStepId == NewStep6 && subStepCurr <= AwaitsDrone;

    static BattleSupervisor Battle => Director.battle;

    /// <summary>Whether a tap is close enough to the tile.</summary>
    public bool IsTutorialBattleTouchCheck(Point2 touchPoint) =>
        touchPoint - TutorialBattleTouchPoint is { x: >= -5 and < 10, y: >= -5 and < 10 };

    /// <summary>Registers a slot for arms. The battle's interface calls it for each slot, in their order.</summary>
    public void SetTransformBattleSlot(SceneObject parent) => mTransformBattleSlots.Add(parent);

    /// <summary>Registers a slot for skills. The battle's interface calls it for each slot, in their order.</summary>
    public void SetTranformBattleSkillSlot(SceneObject parent) => mTransformBattleSkillSlots.Add(parent);

    /// <summary>Frees one slot for arms and locks the others.</summary>
    public void SelectUseSlot(int index) => Free(mTransformBattleSlots, OnTutorialUseSlot, slot => slot == index);

    public void SelectUseSkillSlot(int index) => Free(mTransformBattleSkillSlots, OnTutorialUseSkillSlot, slot => slot == index);

    public void AllUseSlot(bool interactable) => Free(mTransformBattleSlots, OnTutorialUseSlot, _ => interactable);

    public void AllUseskillSlot(bool interactable) => Free(mTransformBattleSkillSlots, OnTutorialUseSkillSlot, _ => interactable);

    /// <summary>Called when the player has selected a card: the arrow moves to the card's target on the island.</summary>
    public void BattleSlotSelect()
    {
        if (Director.cam.camLock)
            Director.cam.camLock = false;
        if (mAskedCard is not null)
            LookAt(TutorialBattleTouchPoint, showsArrow: true);
    }

    /// <summary>Called when the player has deselected the card: the arrow returns to it.</summary>
    public void BattleSlotDeselect()
    {
        if (mAskedCard is not null)
            SetTutorialArrow2D(mAskedCard, is3D: false);
    }

    /// <summary>Called when a card was used. No other can follow until the lesson asks for it.</summary>
    public void BattleSlotUsed()
    {
        if (mAskedCard is null)
            return;
        (mAskedCard, TutorialBattleTouchPoint, Battle.timeScale) = (null, Point2.zero, 1);
        HideArrows();
        AllUseSlot(false);
        AllUseskillSlot(false);
        if (subStepCurr == AwaitsDrone)
            Await(BattleDroneDestinationMoveTime());
    }

    /// <summary>Starts the last cutscene when the result has been shown, however far the lesson had come.</summary>
    public void BattleResultTold()
    {
        SkipTutorialCutScene();
        HideArrows();
        GoTo(AwaitsResult);
    }

    /// <summary>Shows or hides the notice that the player now attacks alone.</summary>
    public void SetTutorialFreeAttackAlarm(bool active)
    {
        if (active)
        {
            var template = Kernel.pack.GetObject<SceneObject>(OrvoPath.BUNDLE_PATH_UI, "ui_tutorialAlarm.prefab");
            mTutorialFreeAttackAlarm ??= ObjectHelper.Instantiate(template, Director.canvas2DTM, false);
            mTutorialFreeAttackAlarm?.MoveToFront();
        }
        mTutorialFreeAttackAlarm?.SetActive(active);
    }

    /// <summary>Makes the attacker's first card ready at once.</summary>
    public void RifleManSlotCoolTimeRest() => Battle.GetProc(OrvoC.Team.Attack)?.armsStats.FirstOrDefault()?.coolTime = 0;

    void NewStep6_Start()
    {
        switch (subStepCurr)
        {
            case 0 when !HasLessonArms:
                Begin(NewStep5);
                break;
            case 0:
                LendScanner();
                TellNow(1, 60, Newstep6_CutEnd);
                break;
            case 2:
                SetBuildingEventCall(true);
                AllUseSlot(false);
                AllUseskillSlot(false);
                (Battle.timeScale, Director.cam.camLock) = (0, true);
                Tell(3, 70, BannerSeconds, Newstep6_CutEnd, pausesBattle: true);
                break;
            case AwaitsLanding:
                Director.cam.camLock = true;
                LookAt(house, showsArrow: false);
                Tell(5, 71, 0, Newstep6_CutEnd, pausesBattle: true);
                break;
            case AwaitsScanner:
                LookAt(tower, showsArrow: false);
                Tell(7, 72, 0, Newstep6_CutEnd, pausesBattle: true);
                break;
            case AwaitsDrone:
                (subStepCurr, Battle.timeScale, Director.cam.camLock) = (FreeAttack, 1, false);
                AllUseSlot(true);
                SetTutorialFreeAttackAlarm(true);
                Director.PlayTask(CamMoveZoomOut());
                break;
            case FreeAttack:
                Tell(10, 75, 0.8f, Newstep6_CutEnd, pausesBattle: true);
                break;
            case AwaitsResult:
                Tell(12, 61, 1, Newstep6_CutEnd, pausesBattle: true);
                break;
        }
    }

    void Newstep6_CutEnd()
    {
        switch (subStepCurr)
        {
            case 1:
                subStepCurr = 2;
                SetFocusBattle();
                break;
            case 3:
                SelectUseSlot(RocketManSlot);
                AskFor(mTransformBattleSlots[RocketManSlot], beach, AwaitsLanding);
                break;
            case 5:
                SelectUseSkillSlot(ScannerSkillSlot);
                AskFor(mTransformBattleSkillSlots[ScannerSkillSlot], beforeTower, AwaitsScanner);
                break;
            case 7:
                SelectUseSlot(BattleDroneSlot);
                AskFor(mTransformBattleSlots[BattleDroneSlot], beforeTower, AwaitsDrone);
                break;
            case 10:
                (subStepCurr, Battle.timeScale) = (AwaitsResult, 1);
                break;
            case 12:
                ForgetBattle();
                (tutorialUseStepId, subStepCurr) = (NewStep7, 0);
                Director.ui.GetUI<UI2D_BattleResultInfo>("ui_battleResultInfo")?.TutorialGoTown();
                break;
        }
    }

    /// <summary>
    /// Gives the player the scanner, because the battle needs it in the deck, even if the last run was interrupted between the
    /// armory's two cards.
    /// </summary>
    static void LendScanner()
    {
        My.EarnEquipment(ScannerID, 1);
        if (!My.curDeck.skillIDs.Contains(ScannerID))
            My.SetSkillFormation(My.curDeckIndex, [ScannerID]);
    }

    void AskFor(SceneObject card, Point2 tile, int subStep)
    {
        (mAskedCard, TutorialBattleTouchPoint, subStepCurr) = (card, tile, subStep);
        SetTutorialArrow2D(card, is3D: false);
    }

    void LookAt(Point2 tile, bool showsArrow) => SetTutorialArrow3D(
        Director.canvas3DTM, mDefense!.map!.BuildPoint_To_Position(tile, GridSpace.World), NearestDistance, showsArrow);

    static void Free(List<SceneObject> slots, Action<int, bool>? set, Predicate<int> isFree)
    {
        for (int slot = 0; slot < slots.Count; slot++)
            set?.Invoke(slot, isFree(slot));
    }

    IEnumerator BattleDroneDestinationMoveTime()
    {
        yield return Wait.Seconds(DroneFlightSeconds);
        if (subStepCurr == AwaitsDrone && Battle.isPlaying)
            GeneralTutorialStart();
    }

    void SetBuildingEventCall(bool isAdd)
    {
        foreach (var building in mDefense?.buildings ?? [])
        {
            building.onChangeRender -= OnBuildingRender;
            building.onDeadOrAlive -= OnBuildingDead;
        }
        mDefense = isAdd ? Battle.GetProc(OrvoC.Team.Defense) : null;
        foreach (var building in mDefense?.buildings ?? [])
        {
            if (building.data.id == tutorialHouseId || building.data.id == GuardTowerId && building.centerPoint == tower)
                building.onChangeRender += OnBuildingRender;
            else if (building.data.id == tutorialHqId)
                building.onDeadOrAlive += OnBuildingDead;
        }
    }

    /// <summary>Starts the next cutscene when a card has uncovered the expected building.</summary>
    void OnBuildingRender(Actor obj)
    {
        if (obj is { isRendered: true, isAlive: true } && mAskedCard is null && subStepCurr is AwaitsLanding or AwaitsScanner)
            GeneralTutorialStart();
    }

    /// <summary>
    /// Starts the cutscene for the destroyed headquarters. If that was the last building, the battle is over and the cutscene is
    /// skipped.
    /// </summary>
    void OnBuildingDead(Actor obj, bool bySelf)
    {
        if (obj.isDead && subStepCurr == FreeAttack)
        {
            if (mDefense!.remainBuildingCount > 0)
                GeneralTutorialStart();
            else
                subStepCurr = AwaitsResult;
        }
    }

    void ForgetBattle()
    {
        SetBuildingEventCall(false);
        SetTutorialFreeAttackAlarm(false);
        mTransformBattleSlots.Clear();
        mTransformBattleSkillSlots.Clear();
        mAskedCard = null;
    }
}
