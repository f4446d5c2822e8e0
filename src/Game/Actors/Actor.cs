using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Anything that is simulated in the town or in a battle. Its state, and all that moves below it, changes only in its creator's
/// fixed steps; frames only interpolate the display.
/// </summary>
public partial class Actor : Component, IAnchorObject
{
    Pacer mPacer = null!;
    bool mActivated;

    public Map? curMap { get; set; }
    public OrvoC.ActorState state { get; private set; }
    public IActorCreator creator { get; private set; } = null!;
    public bool isPlaying { get; private set; }
    public ActorRef actRef { get; private set; } = null!;
    public ActorData data { get; protected set; } = null!;
    public OrvoC.Team team { get; private set; }

    /// <summary>Whether the actor belongs to the viewer's opponent.</summary>
    public bool enemy { get; private set; }

    /// <summary>The number that all actors from one use of an arm or a skill share.</summary>
    public int group { get; private set; }

    public bool hasLifeTime => data.lifeTime > 0;

    /// <summary>How much of the actor's limited life is left, from 1 to 0.</summary>
    public virtual float lifeTimeAmount => 0;

    /// <summary>An inactive actor is paused in whatever it was doing.</summary>
    public virtual bool isActiveActor => true;

    /// <summary>The battle that the actor takes part in; null in the town.</summary>
    protected internal BattleSupervisor? battle { get; private set; }

    /// <summary>Begins a new life of the actor, with a new handle and all hit points.</summary>
    public void Initialize(
        OrvoC.ActorState state, IActorCreator creator, int battleID, ActorData data, OrvoC.Team team, int group, bool enemy,
        float timeScale)
    {
        mPacer = Object.Get<Pacer>() ?? Object.Add<Pacer>();
        mPacer.FollowsFrames = state == OrvoC.ActorState.Default; // the town is seen for a while before its first step
        InitModel();
        (this.state, this.creator, this.data, this.team, this.group, this.enemy) = (state, creator, data, team, group, enemy);
        battle = creator as BattleSupervisor;
        actRef = new ActorRef(battleID, this);
        isPlaying = false;
        InitPlacement();
        mPacer.Seed = (uint)(battleID + (int)(position.X * 7 + position.Z * 389));
        SetTimeScale(timeScale);
        ForgetListeners();
        SetRenderIsDirty();
        InitHP();
        OnInitialize();
    }

    public void Play(Map? map)
    {
        curMap = map;
        OnPlay();
        isPlaying = true;
        UpdateRender();
        creator.ActivateActor(this);
        mActivated = isActiveActor;
    }

    /// <summary>Updates what the actor displays. Called once a frame, before <see cref="Lerp"/>.</summary>
    public void Frame(float deltaTime)
    {
        if (actRef.isDestroyed)
            return;
        PutShownPoseBack();
        OnFrame(deltaTime);
    }

    /// <summary>Advances the actor by one fixed step.</summary>
    public void Simulate(float deltaTime)
    {
        if (actRef.isDestroyed)
        {
            isPlaying = false;
            creator.DestroyActor(this);
            OnDestroyActor();
            return;
        }
        if (mRenderIsDirty)
        {
            mRenderIsDirty = false;
            UpdateRender();
        }
        OnSimulate(deltaTime);
        if (mModel is not null && isActiveActor != mActivated)
        {
            mActivated = !mActivated;
            if (mActivated)
                mModel.PlayAnimator();
            else
                mModel.PauseAnimator();
        }
        if (isShownElsewhere && Stage.HasPicture) // smoke is left where it was at each step
            TakePosition(shownPosition);
        mPacer.FollowsFrames = false;
        mPacer.Advance(deltaTime);
    }

    /// <summary>Called when the creator ends the whole scene.</summary>
    public void Terminate()
    {
        isPlaying = false;
        ForgetListeners();
        OnTerminate();
    }

    /// <summary>Ends this life of the actor. The next step takes it out of its creator's lists.</summary>
    public virtual void Dispose() => actRef.SetDestroyActor();

    public virtual void SetTimeScale(float scale) => mModel?.SetTimeScale(scale);

    /// <summary>Adds the actor's simulated state to a checksum, and nothing of the picture.</summary>
    public void AddTo(ref Checksum sum)
    {
        sum.Add(actRef.battleID);
        sum.Add(position);
        sum.Add(angleV);
        sum.Add(angleH);
        sum.Add(hp);
    }

    protected virtual void OnInitModel() { }

    protected virtual void OnInitialize() { }

    protected virtual void OnPlay() { }

    protected virtual void OnFrame(float deltaTime) { }

    protected virtual void OnSimulate(float deltaTime) { }

    protected virtual void OnTerminate() { }

    protected virtual void OnDestroyActor() => Object.Despawn();

    void ForgetListeners() => (onChangeRender, onChangeHP, onDeadOrAlive) = (null, null, null);
}
