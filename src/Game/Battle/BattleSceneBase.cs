using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The common part of the scenes of a battle and of a replay: they drive the supervisor and show the battle's interface over it.
/// </summary>
[OnlyShows]
public abstract class BattleSceneBase : SceneBase
{
    /// <summary>Seconds between the end of the battle and its result.</summary>
    public const float battle_result_delay = 1.5f;

    /// <summary>
    /// The most steps that a battle takes in one frame. After a longer frame, such as one in which the computer has slept, it
    /// goes on where it stood, so that the player misses nothing.
    /// </summary>
    const int MostStepsInAFrame = 50;

    long mFrame;
    int mStepsInFrame;

    protected static BattleSupervisor Battle => Director.battle;

    /// <summary>The battle's interface; null until it was first opened.</summary>
    protected UI2D_BattleMain? mUIBattle { get; private set; }

    public override bool IsNeedLoad => true;

    public override void OnUpdate(float deltaTime) => Battle.Update(deltaTime);

    public override void OnFixedUpdate(float deltaTime)
    {
        long frame = Stage.Current.Clock.Frame;
        (mFrame, mStepsInFrame) = (frame, frame == mFrame ? mStepsInFrame + 1 : 1);
        if (mStepsInFrame <= MostStepsInAFrame)
            Battle.FixedUpdate(deltaTime);
    }

    public override void OnClickBackButton()
    {
        if (Battle.isPlaying)
            mUIBattle?.GiveUp();
    }

    public override void OnStartChange()
    {
        Director.ui.CloseMessageBox();
        Battle.Terminate();
    }

    public override void OnRelease()
    {
        mUIBattle?.Release();
        mUIBattle?.Hide();
        Battle.Release();
    }

    /// <summary>Prepares the effects and sets a battle up.</summary>
    protected internal static IEnumerator Load(IEnumerator setUp)
    {
        const int stepsPerFrame = 12;
        return Tasks.Hurry(Both(), stepsPerFrame);

        IEnumerator Both()
        {
            yield return Director.fx.Initialize(town: false, battle: true, worldmap: false);
            yield return setUp;
        }
    }

    /// <summary>
    /// Opens the battle's interface. The battle starts after that has introduced the opponent, unless the scene is being left.
    /// </summary>
    protected void OpenDisplay(UI2D_BattleMain.Type type, BattleSceneParam param)
    {
        Director.audio.PlayBGM("BGM_battle", loop: true);
        mUIBattle ??= Director.ui.GetUI<UI2D_BattleMain>("ui_battle");
        mUIBattle?.Show(type, param, () =>
        {
            if (!IsLeaving)
                Battle.StartPlaying(OnEndBattle, result => Queue(ShowResult(result)));
        });
    }

    protected abstract void OnEndBattle(OrvoC.BattleEndType type);

    /// <summary>
    /// Shows the result of the battle. Runs after all tasks that its end has queued. The result is null if the report has failed.
    /// </summary>
    protected abstract IEnumerator ShowResult(BattleResult? result);

    /// <summary>
    /// Queues a task with the director. It is dropped if a scene change is queued, since it would run in the wrong scene.
    /// </summary>
    protected void Queue(IEnumerator task)
    {
        if (!IsLeaving)
            Director.AddTask(task);
    }

    /// <summary>Whether a scene change is queued: the director's current key names the next scene from that moment on.</summary>
    protected bool IsLeaving => Director.FindScene(Director.curSceneKey) != this;
}
