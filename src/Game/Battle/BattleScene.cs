/*
 * Runs a battle scene from its parameters to the choice of the next scene. Loading builds the
 * battle, OnBegin starts Intro, and Intro opens the display, whose callback starts the fight. When
 * the battle ends, OnEndBattle queues EndSequence and Outro, and ShowResult follows them with the
 * result page. Closing that page calls OnResultClose, which picks the next scene. OnStartChange
 * stops the opening and drops the event handlers before the base class terminates the battle.
 */
using System.Collections;
using System.Numerics;
using Orvo.Runtime;
using static Orvo.Game.OrvoC;

namespace Orvo.Game;

/// <summary>A battle on an enemy's island: its opening, the player's taps, its end, and the way on from its result.</summary>
[OnlyShows]
public sealed class BattleScene : BattleSceneBase
{
    const float CloseUpTime = 0.5f, StillTime = 0.5f, SlowMotion = 0.1f, OutroTime = 1;

    BattleSceneParam? mParam;
    /// <summary>
    /// Kept so that OnStartChange can stop the opening if the scene is left while it still runs.
    /// </summary>
    SceneTask? mIntro;

    /// <summary>Whether there is a battle to fight. Without one, the game returns to the previous scene.</summary>
    public override bool IsLoadSucceeded => !IsInvalidParam(mParam);

    static bool IsLearning => Director.tutorial.isGeneralTutorialState;
    /// <summary>
    /// True only for a single battle that is neither a trial nor part of the general tutorial;
    /// false without parameters.
    /// </summary>
    bool HasStory => mParam is { battleType: BattleType.Single, isTrial: false } && !IsLearning;

    /// <summary>
    /// The pattern describes a valid parameter and is negated as a whole: null, an Unknown type or
    /// a missing enemy each make it invalid.
    /// </summary>
    public static bool IsInvalidParam(BattleSceneParam? param) =>
        param is not { battleType: not BattleType.Unknown, enemy: not null };

    /// <summary>
    /// A parameter of another type becomes null here, which IsLoadSucceeded later reports as a
    /// failed load.
    /// </summary>
    public override void InitParam(SceneParam? param) => mParam = param as BattleSceneParam;

    public override IEnumerator Loading()
    {
        if (mParam is not { } param || IsInvalidParam(param))
            yield break;

        // A ranked battle counts for the round in which it ends. That may have begun since, so the battle always collects points.
        bool collectsPoints = param.battleType == BattleType.Ranked;
        yield return Load(Battle.BuildPlay(
            param.battleType, param.isRankingSeason, collectsPoints, param.preRoundPoint, param.enemy!, param.stageDataID,
            param.battleSession, param.revengeSession));
        Battle.RehearseReport();
        // The returned pages are not kept. EndSequence and ShowResult ask for the same two by name
        // when the battle is over.
        Director.ui.GetUI("ui_timeup");
        Director.ui.GetUI("ui_battleResultInfo");
    }

    public override void OnBegin()
    {
        base.OnBegin();
        Battle.InitCamera();
        mIntro = Director.PlayTask(Intro());
    }

    public override void OnUpdate(float deltaTime)
    {
        base.OnUpdate(deltaTime);
        Director.uxNavi.Update();
    }

    public override void OnGroundClick(Vector3 pos) => Battle.OnClickPos(BattleAim.FindPlace(pos));

    public override void OnClickObject(ISelectableObject obj, Type type)
    {
        if (obj is BuildingActor building)
            Battle.OnClickBuilding(building);
    }

    public override void OnStartChange()
    {
        // The opening is stopped first, as it could otherwise subscribe the two handlers after
        // they were removed. If it never got that far, removing them does nothing.
        Director.StopTask(mIntro);
        Battle.onTimeGained -= OnTimeGained;
        Battle.onEventPointGained -= OnEventPointGained;
        base.OnStartChange();
    }

    public override void OnRelease()
    {
        string[] pages = ["ui_tutorialCutScene", "ui_resource", "ui_hqPackage", "ui_quest", "ui_battleResultInfo"];
        foreach (string page in pages)
            Director.ui.IsLoaded<UIBase>(page)?.Hide();
        base.OnRelease();
    }

    /// <summary>
    /// The display is opened before the handlers are subscribed, because both handlers need
    /// mUIBattle. The fight does not start here but in the callback that OpenDisplay hands to the
    /// display.
    /// </summary>
    IEnumerator Intro()
    {
        if (HasStory)
            yield return Story(CUTSCENE_SCREEN_TYPE.BATTLE_BEFORE);
        OpenDisplay(UI2D_BattleMain.Type.Play, mParam!);
        Battle.onTimeGained += OnTimeGained;
        Battle.onEventPointGained += OnEventPointGained;
        yield return Battle.IntroCamera();
        if (IsLearning && Director.tutorial.tutorialUseStepId == TutorialSupervisor.TutorialStep.NewStep6)
            Director.tutorial.GeneralTutorialStart();
    }

    /// <summary>Plays the opening of a battle for the next tier, in place of the usual one.</summary>
    public IEnumerator RankIntro()
    {
        if (Director.ui.GetUI<UI2D_BattleStartMatch>("ui_battleStartMatch") is { } banner)
        {
            yield return Tasks.Await(banner.Show);
            banner.Hide();
        }
        yield return Intro();
    }

    void OnTimeGained(Vector3 position, float seconds)
    {
        // The cast drops the fraction, so a gain of 2.9 seconds is shown as 2.
        if (mUIBattle is { } display)
            Director.resObj.FireTime(
                CoordSpace.World, position, display.GetTimeTransform(), (int)seconds, display.PlayTimeAddAnimation);
    }

    void OnEventPointGained(Vector3 position, BuildingActor building)
    {
        if (!Director.userEvent.IsRefreshEventPoint(building) || mUIBattle is not { } display)
            return;
        // The points on the display are refreshed in the callback given to the effect, not at the
        // moment of the gain.
        Director.resObj.FireEvent(CoordSpace.World, position, display.GetEventTransform(), (_, sound) =>
        {
            Director.userEvent.OnRefreshEventBattleUi(building);
            Director.audio.Play(sound, display.GetEventGO());
        });
    }

    protected override void OnEndBattle(BattleEndType type)
    {
        Director.audio.StopBGM();
        // The order matters: EndSequence sets the time scale back to 1 before Outro moves the
        // camera away.
        Queue(EndSequence(type));
        Queue(Outro());
    }

    IEnumerator EndSequence(BattleEndType type)
    {
        Director.ui.CloseMessageBox();
        // Only a normal end gets the close-up: the battle freezes while the camera moves to the
        // last event for half a second and rests there for another half. Other ends go straight to
        // closing the display.
        if (type == BattleEndType.Normal)
        {
            Battle.timeScale = 0;
            yield return Director.cam.Translate(
                Battle.lastEventPosition, Director.cam.props.battle.minDistance, CloseUpTime, Curve.Smooth);
            yield return Wait.Seconds(StillTime);
            // The battle now runs at a tenth of its speed through the delay, the banner and any
            // story, until the reset at the end of this method.
            Battle.timeScale = SlowMotion;
        }
        mUIBattle?.Close();
        yield return Wait.Seconds(battle_result_delay);
        if (Director.ui.GetUI<UI2D_Timeup>("ui_timeup") is { } banner)
            yield return Tasks.Await(closed => banner.Show(type, closed));
        // The closing story needs at least one star, so a lost stage skips it.
        if (HasStory && Battle.gainedStarPoint >= 1)
            yield return Story(CUTSCENE_SCREEN_TYPE.COMPLETE_BEFORE);
        Battle.timeScale = 1;
    }

    static IEnumerator Outro()
    {
        // This reads the battle's map, so it has to run before the battle is released.
        yield return Director.cam.Translate(
            Battle.map!.battleBounds.Center, Director.cam.props.battle.maxDistance, OutroTime, Curve.Smooth);
    }

    protected override IEnumerator ShowResult(BattleResult? result)
    {
        yield return null;
        if (result is not null && Director.ui.GetUI<UI2D_BattleResultInfo>("ui_battleResultInfo") is { } page)
        {
            if (mParam!.isTrial)
                result.battleType = BattleType.MapTest; // the result is shown as that of a test
            page.Show(result, OnResultEnd, OnResultClose);
            yield break;
        }
        // Most messages lead to the title, and this scene change is then skipped. Without it the player could be stuck here.
        while (SystemUI.HasMessages && !IsLeaving)
            yield return null;
        // Reached when there is no result or no page to show it. The town is chosen only if the
        // network layer holds no error; otherwise the title is.
        Director.ChangeScene(
            Kernel.net.lastError == ErrorCode.Nothing ? Scenes.Town : Scenes.Title, release: true, new TownSceneParam());
    }

    static void OnResultEnd(BattleResult result) => Battle.CallBattleResultEndEvent(true);

    void OnResultClose(BattleResult result, Scenes next, bool rematch)
    {
        // A trial must return before the type is read, since ShowResult has overwritten it with
        // MapTest. Without this the town would receive a BattleMapTest request.
        if (mParam!.isTrial)
        {
            Director.ChangeScene(Scenes.Town, release: true);
            return;
        }
        if (!IsLearning)
            Director.my!.SetBattleStatusForReview(result.starPoint > 0);
        var type = result.battleType;
        // A map test goes back to the town whatever next says. For other types, a next scene that
        // is neither World nor Town changes nothing here.
        if (type == BattleType.MapTest)
        {
            Director.ChangeScene(Scenes.Town, release: true, new TownSceneParam { reqType = TownSceneRequestType.BattleMapTest });
        }
        else if (next == Scenes.World)
        {
            Director.ChangeScene(next, release: true,
                new WorldSceneParam { rematchType = type, checkFuel = true, nextState = result.pveNextState });
        }
        else if (next == Scenes.Town)
        {
            // The rematch flag matters only on the way to the town; the branch for the world
            // ignores it.
            var request = rematch ? TownSceneRequestType.Rematch : TownSceneRequestType.Nothing;
            Director.ChangeScene(
                next, release: true, new TownSceneParam { reqType = request, rematchType = type, checkFuel = true });
        }
    }

    /// <summary>
    /// The task lasts until PveCutSceneCheck calls end, so whatever yields on it waits for that
    /// call.
    /// </summary>
    static IEnumerator Story(CUTSCENE_SCREEN_TYPE screen) =>
        Tasks.Await(end => Director.worldSupervisor.PveCutSceneCheck(screen, end));
}
