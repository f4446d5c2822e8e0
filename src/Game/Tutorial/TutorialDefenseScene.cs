/*
 * Runs a scene in one of two modes, fixed in InitParam and kept in mIsRaid until OnRelease. For
 * the film, Loading fetches a page and OnEndChange shows it. For the raid, Loading turns the
 * script into a queue and builds the battle, OnBegin starts the intro, and each step then hands
 * control to the next through a callback until the queue is empty and the town follows. The raid's
 * routines are started through Play, which records them so that StopDirection can end them when
 * the scene is left.
 */
using System.Collections;
using System.Numerics;
using Orvo.Runtime;
using WarInfo = Orvo.Game.WarDirectionData.WarInfo;

namespace Orvo.Game;

/// <summary>The parameters of a staged raid that does not come from the package: its script and its defender.</summary>
public sealed class StagedRaidParam(WarDirectionData script, EnemyPlayer enemy) : SceneParam
{
    public WarDirectionData Script => script;
    public EnemyPlayer Enemy => enemy;
}

/// <summary>
/// Shows the intro film or, with <see cref="MainProperties.testWarDirection"/>, the staged raid: a battle that a script plays
/// without the player.
/// </summary>
[OnlyShows]
public sealed class TutorialDefenseScene : SceneBase
{
    const float FarDistance = 450, IntroWait = 2, IntroTime = 2, EndWait = 3;

    readonly Queue<WarInfo> mDirectionSeqInfos = [];

    /// <summary>The raid's waits and camera moves, which must not outlast the scene.</summary>
    readonly List<SceneTask> mTasks = [];

    StagedRaidParam? mParam;
    WarDirectionData? mWardirectionData;
    Player mPlayer = null!;
    EnemyPlayer mEnemy = null!;
    Map mEnemyMap = null!;
    UI2D_TutorialCniema? mTutorialCniema;
    /// <summary>
    /// mIsLeaving makes Play refuse new routines from StopDirection until the next InitParam.
    /// </summary>
    bool mIsRaid, mIsLeaving;

    public override bool IsNeedLoad => true;
    public override bool IsCheckKickOut => false;
    public override bool IsLoadSucceeded => mIsRaid ? mWardirectionData is not null : mTutorialCniema is not null;

    static BattleSupervisor Battle => Director.battle;

    /// <summary>
    /// The property alone chooses the mode: a StagedRaidParam without it still leads to the film.
    /// Any other parameter becomes null, and InitDirection then loads the script from the package.
    /// </summary>
    public override void InitParam(SceneParam? param) =>
        (mParam, mIsRaid, mIsLeaving) = (param as StagedRaidParam, Director.mainProps.testWarDirection, false);

    public override IEnumerator Loading()
    {
        if (!mIsRaid)
        {
            mTutorialCniema ??= Director.ui.GetUI<UI2D_TutorialCniema>("ui_tutorialCinema");
            yield return null;
        }
        else if (InitDirection())
        {
            yield return BattleSceneBase.Load(
                Battle.TutorialBuildPlay(OrvoC.BattleType.Single, mEnemy, mPlayer, mWardirectionData!.replayCover));
        }
        else
        {
            // mIsRaid stays true here, so the null script is what makes IsLoadSucceeded false.
            // Clearing the property lets the next InitParam choose the film.
            Stage.Current.Log.Line("The staged raid has no script, or its island is missing.");
            (mWardirectionData, Director.mainProps.testWarDirection) = (null, false);
        }
    }

    public override void OnBegin()
    {
        base.OnBegin();
        Director.audio.PlayBGM("BGM_battle", loop: true);
        if (!mIsRaid)
        {
            MarketingManager.SetEventCineMatic(MarketingManager.CinematicEventStep.Entry);
            Director.cam.ctrl.main.Enabled = false; // there is no world behind the film
            return;
        }
        Director.cam.SetBattleCam(Battle.bounds.Center, Director.cam.props.battle.defaultDistance, Battle.bounds);
        // Puts the camera at the far distance, from which Intro closes in to the default one.
        Play(CamMove(Battle.bounds.Center, FarDistance, 0));
        Director.AddTask(WaitForIntro());
    }

    public override void OnEndChange()
    {
        if (!mIsRaid)
            mTutorialCniema!.Show();
    }

    public override void OnUpdate(float deltaTime)
    {
        if (mIsRaid)
            Battle.Update(deltaTime);
    }

    public override void OnFixedUpdate(float deltaTime)
    {
        if (mIsRaid)
            Battle.FixedUpdate(deltaTime);
    }

    public override void OnClickBackButton()
    {
        if (mIsRaid)
            GoToTown();
    }

    public override void OnStartChange()
    {
        // The script stops before the battle is terminated, so that no later step acts on a battle
        // that has ended.
        StopDirection();
        if (mIsRaid)
            Battle.Terminate();
        else
            Director.movie.Pause();
    }

    /// <summary>Releases everything, even if the scene change does not ask for that: this scene is always loaded anew.</summary>
    public override void OnEnd()
    {
        base.OnEnd();
        OnRelease();
        Director.cam.ctrl.main.Enabled = true;
        Director.mainProps.testWarDirection = false; // while set, it blocks all camera input
    }

    public override void OnRelease()
    {
        mTutorialCniema?.Hide();
        Director.ui.IsLoaded<UI2D_TutorialSkip>("ui_tutorialSkip")?.Hide();
        if (mIsRaid)
            Battle.Release();
        // Cleared last, because the check above needs it. A second call, such as the one from
        // OnEnd after a release, then leaves the battle alone.
        mIsRaid = false;
    }

    /// <summary>
    /// Reads the script and gives the attacker the arms of its strikes. Returns false if the script cannot be played.
    /// </summary>
    bool InitDirection()
    {
        mWardirectionData = mParam?.Script ?? WarDirectionHelper.Load(OrvoPath.BUNDLE_NAME_WARDIRECTION);
        if (mWardirectionData is not { mapName: not null, warInfos: { } actions })
            return false;
        mEnemy = mParam?.Enemy ?? EnemyHelper.Create(mWardirectionData.mapName);
        mPlayer = new Player { curDeck = new ArmsDeck(0) };
        mDirectionSeqInfos.Clear();
        foreach (var info in actions)
        {
            // Queued before the check below, so an entry keeps its place in the script even if it
            // adds no arms. Of two strikes with the same armsID at levels 3 and 5, only the first
            // adds arms, and both fly at level 3.
            mDirectionSeqInfos.Enqueue(info);
            if (info.actionType != WarDirectionActionType.Arms || mPlayer.Find_ArmsInfo(info.armsID) is not null
                || DataHelper.GetActorData(info.armsID, info.armsLv) is not ArmsData)
                continue;
            mPlayer.Add_ArmsInfo(new OwnArmsInfo { dataID = info.armsID, level = info.armsLv });
            mPlayer.curDeck.armsIDs.Add(info.armsID);
        }
        return mEnemy.stageAsset is not null;
    }

    /// <summary>
    /// Plays the intro and waits for its end, which holds the director's queue. The intro is a task of its own, so that leaving
    /// the scene can cut it short.
    /// </summary>
    IEnumerator WaitForIntro()
    {
        yield return Play(Intro());
    }

    IEnumerator Intro()
    {
        yield return Wait.Seconds(IntroWait);
        // Set before the first step, because TargetOf and the strikes need the map.
        mEnemyMap = Battle.map!;
        var view = Director.cam.props.battle;
        yield return Director.cam.Translate(mEnemyMap.battleBounds.Center, view.defaultDistance, IntroTime, view.introCurve);
        DirectionSeqStepStart();
    }

    /// <summary>
    /// Takes one entry and passes itself on as the callback. With two entries it runs three times:
    /// the third call finds the queue empty and starts the closing wait.
    /// </summary>
    void DirectionSeqStepStart() => Play(
        mDirectionSeqInfos.TryDequeue(out var info) ? WaitDirectionSeqAction(info, DirectionSeqStepStart) : WaitForEnd());

    IEnumerator WaitDirectionSeqAction(WarInfo info, Action endAction)
    {
        yield return Wait.Seconds(info.delayTime);
        // Set only after the delay: until then the battle keeps the time scale of the entry
        // before, and the new one lasts until another entry replaces it.
        Battle.timeScale = info.timeScale;
        switch (info.actionType)
        {
            case WarDirectionActionType.Arms:
                DirectionArms(info, endAction);
                break;
            case WarDirectionActionType.CutScene:
                DirectionCutScene(info, endAction);
                break;
            case WarDirectionActionType.Camera:
                DirectionCamera(info, endAction);
                break;
            default:
                // An entry of any other type ends the raid: endAction is not called, so the
                // entries after it are never played.
                Play(WaitForEnd());
                break;
        }
    }

    void DirectionArms(WarInfo info, Action endAction)
    {
        var aircraft = Battle.GetProc(OrvoC.Team.Attack)!.GetArmsData(info.armsID) as AircraftData;
        Battle.UseAircraft(OrvoC.Team.Attack, true, aircraft, TargetOf(info), mEnemyMap);
        // Goes on without waiting for the strike to finish, so the delay of the next entry counts
        // from the launch.
        endAction();
    }

    /// <summary>
    /// Unlike strikes and camera moves, a cutscene holds the script back: the next entry is taken
    /// only when the callback runs, after the effect volume is set back to the player's option.
    /// </summary>
    static void DirectionCutScene(WarInfo info, Action endAction) =>
        Director.tutorial.PlayTutorialCutScene((uint)info.cutSceneID, () =>
        {
            Director.audio.SetEffectSoundVolume(Options.EffectSound);
            endAction();
        });

    void DirectionCamera(WarInfo info, Action endAction)
    {
        // The move is not awaited. If it takes 3 seconds and the next entry has a delay of 1, that
        // entry acts while the camera is still moving.
        Play(CamMove(TargetOf(info), info.cameraDistance, info.cameraDuration));
        endAction();
    }

    static IEnumerator CamMove(Vector3 position, float distance, float duration) =>
        Director.cam.Translate(position, distance, duration, null);

    Vector3 TargetOf(WarInfo info) => mEnemyMap.BuildPoint_To_Position(info.targetPos, GridSpace.World);

    IEnumerator WaitForEnd()
    {
        yield return Wait.Seconds(EndWait);
        Director.ChangeScene(OrvoC.Scenes.Town, release: true);
    }

    void GoToTown()
    {
        // Also stops a closing wait that is still running, which would otherwise ask for the town
        // a second time.
        StopDirection();
        Director.ChangeScene(OrvoC.Scenes.Town, release: true);
    }

    void StopDirection()
    {
        // Must come first: if skipping the cutscene runs its callback, the next step reaches Play,
        // which now returns null instead of starting a routine that outlives the scene.
        mIsLeaving = true;
        Director.tutorial.SkipTutorialCutScene();
        mTasks.ForEach(static task => task.Stop());
        mTasks.Clear();
    }

    SceneTask? Play(IEnumerator routine)
    {
        // Null means that nothing was started. WaitForIntro then yields that null and ends, rather
        // than waiting for an intro.
        if (mIsLeaving || Director.PlayTask(routine) is not { } task)
            return null;
        // Finished tasks stay in the list too, until StopDirection empties it.
        mTasks.Add(task);
        return task;
    }
}
