using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// An actor with a state machine: a building, a unit or an aircraft. Each state is a coroutine that advances once per simulation
/// step; one that yields another coroutine waits for its end.
/// </summary>
public class FSMActor : Actor
{
    const float HitSeconds = 0.2f;

    readonly Stack<IEnumerator> mStates = [];
    IEnumerator? mNextState;

    /// <summary>The effects on this actor. Null if its row is not a building's, unit's or aircraft's.</summary>
    public AffectModule? affectModule { get; private set; }

    public bool IsAffected => affectModule is { affectCount: > 0 };
    public override bool isActiveActor => affectModule is not { isPause: true };
    public virtual bool isMoving => false;
    public virtual MOBILITY_TYPE mobility => MOBILITY_TYPE.GROUND;
    public int currentMuzzleIndex { get; private set; }

    /// <summary>The length of the current simulation step, in seconds.</summary>
    protected float fsmDeltaTime { get; private set; }

    public void AddAffect(AffectData data, int group, bool lifeAffect, float lifeTime) =>
        affectModule?.Add(data, group, isRendered, lifeAffect, lifeTime);

    public void RemoveAffect(AffectData data, int group) => affectModule?.Remove(data, group);

    public void ClearAffects() => affectModule?.Clear();

    /// <summary>One of the actor's values, with all current effects applied.</summary>
    public float GetStateValue(AFFECT_STATE type) =>
        affectModule?.GetStateValue(type) ?? (data is null ? 1 : AffectHelper.GetValue(data, type));

    public virtual SceneObject? GetMuzzleTM() => posedModel?.GetMuzzleTM(currentMuzzleIndex);

    public virtual Vector3 GetMuzzlePoint() => GetMuzzleTM()?.Position ?? position;

    public virtual Vector3 GetMuzzleDir() => (GetMuzzleTM() ?? Object).Forward;

    /// <summary>The muzzle for the next shot; barrels fire in turn.</summary>
    public virtual Vector3 GetNextMuzzlePoint()
    {
        if (model is { muzzlePointCount: > 0 and var count })
            currentMuzzleIndex = (currentMuzzleIndex + 1) % count;
        return GetMuzzlePoint();
    }

    /// <summary>Whether an actor is of another team and on the same map.</summary>
    protected internal bool IsFoe(Actor other) => other.team != team && other.curMap == curMap;

    /// <summary>The nearest actor that passes the filter, measured on the ground. The first one wins a tie.</summary>
    protected FSMActor? Nearest(List<FSMActor>? actors, Predicate<FSMActor>? counts = null)
    {
        FSMActor? nearest = null;
        float least = float.MaxValue;
        for (int i = 0; i < actors?.Count; i++)
        {
            float distance = Math.DistanceOnYFlat(position, actors[i].position);
            if (distance < least && (counts is null || counts(actors[i])))
                (nearest, least) = (actors[i], distance);
        }
        return nearest;
    }

    /// <summary>Builds the parameters of a shot by this actor, to be passed to the battle.</summary>
    protected internal AmmoFireInfo Order(
        AmmoData? ammo, Vector3 from, Vector3 to, float damage, ActorRef? target = null) => new()
        {
            map = curMap, team = team, enemy = enemy, launcherData = data,
            data = ammo, muzzlePos = from, targetPos = to, targetRef = target, damage = damage, encount = true,
            aside = aside,
        };

    /// <summary>Draws a beam from the muzzle to an actor. The beam is only visual: the caller deals the damage.</summary>
    protected internal AmmoActorConnected? Connect(AmmoData? ammo, FSMActor target, bool flatHeight)
    {
        var beam = creator.CreateActor(true, ammo, ammo?.lv ?? 1, team, 0, GetMuzzlePoint(), enemy) as AmmoActorConnected;
        beam?.Play(this, target, flatHeight);
        return beam;
    }

    /// <summary>
    /// Starts a state in the next step. The current one is suspended until the new one ends, unless it has ended by then.
    /// </summary>
    protected void SetState(IEnumerator routine) => mNextState = routine;

    /// <summary>Abandons the current states and starts a new one.</summary>
    protected void SwitchState(IEnumerator routine)
    {
        ClearStates();
        SetState(routine);
    }

    /// <summary>Whether no other state was requested.</summary>
    protected bool IsStateOn() => mNextState is null;

    protected void ClearStates()
    {
        mStates.Clear();
        mNextState = null;
    }

    protected IEnumerator WaitforSec(float time)
    {
        while ((time -= fsmDeltaTime) > 0)
            yield return null;
    }

    protected override void OnInitialize()
    {
        affectModule = AffectHelper.CreateAffectModule(this, OnChangedAffect);
        currentMuzzleIndex = 0;
    }

    protected override void OnPlay()
    {
        ClearStates();
        ClearAffects();
    }

    protected override void OnSimulate(float deltaTime)
    {
        affectModule?.Update(deltaTime);
        if (isActiveActor)
            SimulateFSM(deltaTime);
    }

    protected override void OnTerminate()
    {
        ClearStates();
        ClearAffects();
    }

    protected override void UpdateRender()
    {
        base.UpdateRender();
        affectModule?.SetVisible(isRendered);
    }

    protected override void OnChangedHP()
    {
        if (isAlive && hp < preHP)
            modelColorFn?.PlayHit(HitSeconds);
    }

    protected override void OnDestructed(bool bySelf) => ClearAffects();

    protected virtual void OnChangedAffect()
    {
        model?.SetAniFloat("FireSpeed", affectModule!.GetAffectValue(AFFECT_STATE.CHARGESPEED));
        model?.SetAniFloat("MoveSpeed", affectModule!.GetAffectValue(AFFECT_STATE.MOVEMENTSPEED));
    }

    void SimulateFSM(float deltaTime)
    {
        fsmDeltaTime = deltaTime;
        if (mStates.TryPeek(out var routine))
        {
            bool goesOn = routine.MoveNext();
            bool wasGivenUp = mStates.Count == 0;
            if (!goesOn && !wasGivenUp)
                mStates.Pop();
            else if (!wasGivenUp && routine.Current is IEnumerator inner)
                mStates.Push(inner);
        }
        if (mNextState is null)
            return;
        mStates.Push(mNextState);
        mNextState = null;
    }
}
