using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// A soldier. Once landed, it attacks the enemy with the shortest path, lifts the fog on its way, and fires until that enemy has
/// fallen. The model's clip sets the moment of each shot.
/// </summary>
public class UnitActorStriker : UnitActor
{
    public const string ani_fire = "Fire";

    readonly List<Vector3> mWay = [];
    Hunt mHunt = null!;
    BattleSupervisor.SearchFSMItem mSearch = null!;
    Action<Point2, Point2>? mLookAround;
    MOBILITY_TYPE mMobility;
    float mChargeTime;

    protected Vector3 mFireMuzzlePos, mFireTargetPos;

    public AmmoData? ammoData => mHunt.Ammo;
    public FSMActor? target => mHunt.Target;
    public override MOBILITY_TYPE mobility => mMobility;

    /// <summary>The point to aim at: the side of the target that faces the shooter, at the muzzle's height.</summary>
    public static Vector3 GetTargetPos(Vector3 src, Vector3 muzzle, Vector3 target, float size)
    {
        var back = Math.DirOnYFlat(target, src);
        return (target with { Y = muzzle.Y }) + SimMath.Normalize(back) * (size < SimMath.Length(back) ? size : 0);
    }

    public float GetDistanceWithSize(Actor other) => Math.DistanceOnYFlat(position, other.position) - other.bodySize;

    protected override void OnInitialize()
    {
        base.OnInitialize();
        mMobility = MOBILITY_TYPE.AIR;
        mHunt = new Hunt(this, unitData.ammoId, GiveUp, OnTargetChangeCover);
        Func<List<FSMActor>, Predicate<FSMActor>, bool> take = SearchTarget;
        mSearch = new()
        {
            requester = actRef, team = team, condition = handle => !handle.isDestroyed && isAlive,
            listProcedure = foes => mChargeTime = mHunt.Choose(foes, take) ? mChargeTime : 0,
        };
    }

    protected override void OnPlay()
    {
        base.OnPlay();
        mChargeTime = data.chargeTime;
        PlaySound(unitData.unitDropSound, Object);
        if (battle is { isPlaying: true })
        {
            LookAround();
            SetState(unitData.standby > 0 ? StandBy() : Idle());
        }
        if (unitData.standby <= 0)
            SkipDrop();
        model?.RemoveAllCallActions();
        if (!mHunt.HasBeam)
            model?.onCallAction += _ => Fire();
        model?.PlayShadowUpdates(curMap);
    }

    protected override void OnDestructed(bool bySelf)
    {
        mHunt.ReleaseTarget();
        ClearStates();
        if (isPlaying)
        {
            PlayFx(unitData.destroyFxResName, shownPosition);
            PlaySound(unitData.unitDieSound, position);
        }
        base.OnDestructed(bySelf);
    }

    protected override void OnTerminate()
    {
        mHunt.ReleaseTarget();
        base.OnTerminate();
    }

    protected virtual void Attack()
    {
        mFireMuzzlePos = GetNextMuzzlePoint();
        mFireTargetPos = GetTargetPos(position, mFireMuzzlePos, target!.position, target.modelSize);
        TurnTowards(mFireTargetPos);
        if (mHunt.HasBeam)
            mHunt.DoConnectAttack(unitData.damage, flatHeight: true);
        model?.SetAniTrigger(ani_fire);
        mChargeTime = 0;
    }

    protected virtual void Fire()
    {
        if (target is { canBeDamaged: true })
            mHunt.Shoot(mFireMuzzlePos, mFireTargetPos, unitData.damage);
    }

    protected virtual bool MoveTo(TileM tile, Action<bool> onReached) =>
        MoveTo(tile, moveSound, onReached, mLookAround ??= (_, _) => LookAround());

    /// <summary>Sets whether it is on the ground or in the air, and has the defences check their targets again.</summary>
    protected void SetMobility(MOBILITY_TYPE value)
    {
        mMobility = value;
        battle!.NotifyChangeMobility(this);
    }

    IEnumerator StandBy()
    {
        for (float left = unitData.standby; (left -= fsmDeltaTime) > 0;)
            yield return null;
        SetState(Idle());
    }

    IEnumerator Idle()
    {
        model?.StopShadowUpdates();
        curMap?.AddPointOfImpact(position, OrvoC.PointOfImpactType.UnitLanding, 1);
        SetMobility(MOBILITY_TYPE.GROUND);
        battle!.PushArmsUsageLog(group, 2);
        while (true)
        {
            mChargeTime += fsmDeltaTime * GetStateValue(AFFECT_STATE.CHARGESPEED);
            if (mHunt.HasLostTarget)
                GiveUp();
            if (mChargeTime >= data.chargeTime)
            {
                if (!mHunt.IsChasing)
                    battle.RegisterSearchQueue(mSearch);
                if (mHunt.IsChasing)
                    AttackPhase();
            }
            yield return null;
        }
    }

    void LookAround() => battle!.Uncover(curMap, team, position, unitData.detectRange);

    /// <summary>Chooses the target with the shortest path.</summary>
    bool SearchTarget(List<FSMActor> foes, Predicate<FSMActor> counts)
    {
        FSMActor? choice = null;
        float shortest = float.MaxValue;
        foreach (var foe in foes)
        {
            if (SimMath.Distance(position, foe.position) < shortest && counts(foe) && WayTo(foe) is var way && way < shortest)
                (choice, shortest) = (foe, way);
        }
        if (choice is null || !Trace(choice))
            return false;
        mHunt.GrabTarget(choice);
        return true;
    }

    /// <summary>The length of the path to an actor, or to a building's nearest corner. Infinite if there is no path.</summary>
    float WayTo(FSMActor foe)
    {
        var goal = foe.position;
        float least = float.MaxValue;
        foreach (var corner in (foe as BuildingActor)?.cornerMoveTiles ?? [])
        {
            if (corner is not null && SimMath.Distance(position, corner.position) is var distance && distance < least)
                (goal, least) = (corner.position, distance);
        }
        if (navigation.FindPath(position, goal, mWay) != PathStatus.Complete)
            return float.PositiveInfinity;
        float length = 0;
        for (int i = 1; i < mWay.Count; i++)
            length += SimMath.Distance(mWay[i - 1], mWay[i]);
        return length;
    }

    /// <summary>
    /// Walks to where the soldier can fire at an enemy, or see one in the fog. Returns false if there is no place to stand.
    /// </summary>
    bool Trace(FSMActor foe)
    {
        float radius = foe.bodySize + (foe.covered ? unitData.detectRange - 0.5f : unitData.attackRange);
        if (Math.DistanceOnYFlat(position, foe.position) < radius)
        {
            TurnTowards(foe.position);
            SetTargetUncovered(foe);
            return true;
        }
        var tile = Approach(radius, true) ?? (foe.bodySize < radius - 1 ? Approach(radius - 1, true) : null)
            ?? Approach(radius, false);
        if (tile is null)
            return false;
        MoveTo(tile, reached =>
        {
            if (reached)
                SetTargetUncovered(foe);
        });
        return true;

        TileM? Approach(float distance, bool isFree) => curMap!.GetApproachingMoveTile(position, foe.position, distance, isFree);
    }

    void SetTargetUncovered(FSMActor foe)
    {
        if (foe.covered)
            battle!.Uncover(curMap, foe);
    }

    void AttackPhase()
    {
        if (!CanAttack())
        {
            if (!isMoving)
                mHunt.ReleaseTarget();
            return;
        }
        if (!unitData.canAttackWhileWalking)
            StopMove();
        Attack();
    }

    bool CanAttack() => target is { covered: false } foe
        && GetDistanceWithSize(foe) <= (unitData.canAttackWhileWalking ? unitData.movingAttackRange : unitData.attackRange);

    void GiveUp()
    {
        StopMove();
        mHunt.ReleaseTarget();
    }

    void OnTargetChangeCover(FSMActor foe)
    {
        StopMove();
        if (Trace(foe))
            return;
        mHunt.ReleaseTarget();
        mChargeTime = 0;
    }
}

/// <summary>A soldier who hovers while moving, out of reach of weapons that hit only the ground.</summary>
public sealed class UnitActorRocketMan : UnitActorStriker
{
    protected override bool MoveTo(TileM tile, Action<bool> onReached)
    {
        SetMobility(MOBILITY_TYPE.HOVER_GROUND);
        return base.MoveTo(tile, reached =>
        {
            SetMobility(MOBILITY_TYPE.GROUND);
            onReached(reached);
        });
    }

    protected override void Attack()
    {
        if (mobility != MOBILITY_TYPE.GROUND)
            SetMobility(MOBILITY_TYPE.GROUND);
        base.Attack();
    }
}

/// <summary>
/// A soldier that dies when it attacks, and attacks when it dies. Each hit costs one hit point, whatever its damage.
/// </summary>
public sealed class UnitActorSuicider : UnitActorStriker
{
    public override float PostProcessingDamage(float damage) => base.PostProcessingDamage(damage) > 0 ? 1 : 0;

    protected override void Fire() => DestructSelf();

    protected override void OnDestructed(bool bySelf)
    {
        mFireTargetPos = mFireMuzzlePos = GetNextMuzzlePoint();
        base.Fire();
        base.OnDestructed(bySelf);
    }
}
