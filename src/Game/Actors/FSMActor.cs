using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// An actor that acts by itself: a building, a unit, an aircraft. What it does is a routine that takes one step with each of its
/// own; a routine that yields another one waits for that one's end.
/// </summary>
public class FSMActor : Actor
{
    const float HitSeconds = 0.2f;

    readonly Stack<IEnumerator> mStates = [];
    IEnumerator? mNextState;

    /// <summary>Null for a row that is no building's, unit's or aircraft's.</summary>
    public AffectModule? affectModule { get; private set; }

    public bool IsAffected => affectModule is { affectCount: > 0 };
    public override bool isActiveActor => affectModule is not { isPause: true };
    public virtual bool isMoving => false;
    public virtual MOBILITY_TYPE mobility => MOBILITY_TYPE.GROUND;
    public int currentMuzzleIndex { get; private set; }

    /// <summary>How long the step is that a routine takes now.</summary>
    protected float fsmDeltaTime { get; private set; }

    public void AddAffect(AffectData data, int group, bool lifeAffect, float lifeTime) =>
        affectModule?.Add(data, group, isRendered, lifeAffect, lifeTime);

    public void RemoveAffect(AffectData data, int group) => affectModule?.Remove(data, group);

    public void ClearAffects() => affectModule?.Clear();

    /// <summary>One of its values, with all that changes it now.</summary>
    public float GetStateValue(AFFECT_STATE type) =>
        affectModule?.GetStateValue(type) ?? (data is null ? 1 : AffectHelper.GetValue(data, type));

    public virtual SceneObject? GetMuzzleTM() => posedModel?.GetMuzzleTM(currentMuzzleIndex);

    public virtual Vector3 GetMuzzlePoint() => GetMuzzleTM()?.Position ?? position;

    public virtual Vector3 GetMuzzleDir() => (GetMuzzleTM() ?? Object).Forward;

    /// <summary>Barrels take turns.</summary>
    public virtual Vector3 GetNextMuzzlePoint()
    {
        if (model is { muzzlePointCount: > 0 and var count })
            currentMuzzleIndex = (currentMuzzleIndex + 1) % count;
        return GetMuzzlePoint();
    }

    /// <summary>Whether somebody is of another side and on its island.</summary>
    protected internal bool IsFoe(Actor other) => other.team != team && other.curMap == curMap;

    /// <summary>The nearest on the ground of those that count; of equals, the first.</summary>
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

    /// <summary>The order for a shot of its own, to be given to the battle.</summary>
    protected internal AmmoFireInfo Order(
        AmmoData? ammo, Vector3 from, Vector3 to, float damage, ActorRef? target = null) => new()
        {
            map = curMap, team = team, enemy = enemy, launcherData = data,
            data = ammo, muzzlePos = from, targetPos = to, targetRef = target, damage = damage, encount = true,
        };

    /// <summary>Draws a beam from its muzzle to somebody. The beam only shows: the damage is the caller's affair.</summary>
    protected internal AmmoActorConnected? Connect(AmmoData? ammo, FSMActor target, bool flatHeight)
    {
        var beam = creator.CreateActor(true, ammo, ammo?.lv ?? 1, team, 0, GetMuzzlePoint(), enemy) as AmmoActorConnected;
        beam?.Play(this, target, flatHeight);
        return beam;
    }

    /// <summary>
    /// Asks for a routine, which begins in the next step. The one that runs waits for its end, unless it ends first.
    /// </summary>
    protected void SetState(IEnumerator routine) => mNextState = routine;

    /// <summary>Gives up whatever it does, for a new routine.</summary>
    protected void SwitchState(IEnumerator routine)
    {
        ClearStates();
        SetState(routine);
    }

    /// <summary>Whether no other routine was asked for.</summary>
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
