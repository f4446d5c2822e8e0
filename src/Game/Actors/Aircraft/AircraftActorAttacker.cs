/*
 * Runs an attack aircraft from its arrival on as a loop of charging, searching, chasing and
 * shooting. OnReached fills the charge; OnReaching then refills it, drops a lost target, searches
 * or attacks once the charge is full, and last moves and turns. Hunt holds the target and delivers
 * the shots, while the aircraft decides where to fly and when to fire. Search results come back
 * through mSearch to SearchTarget and Trace, which sets the goal and heading that later steps work
 * off.
 */
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// An aircraft that stops above its target point and attacks from there, the nearest enemy first, until it is shot down.
/// </summary>
public class AircraftActorAttacker : AircraftActor
{
    /// <summary>How far inside its range the aircraft stops, and how many degrees its heading may be off when it fires.</summary>
    public const float approachEpsilon = 0.1f, approximateDegree = 10;

    public const string ani_arrival = "Arrival", ani_charge = "Charge", ani_chargeCancel = "ChargeCancel", ani_fire = "Fire";

    Hunt mHunt = null!;
    BattleSupervisor.SearchFSMItem mSearch = null!;
    float mChargeTime;
    float mSpeed;
    bool mMoving;
    Vector3? mTracePosition;
    float mTargetHAngle;

    /// <summary>Seconds for which the current shot has been charging; null if none is.</summary>
    float? mChargeAttackTime;

    public AmmoData? ammoData => mHunt.Ammo;
    public FSMActor? target => mHunt.Target;

    public override void Play(Vector3 target, Map map)
    {
        base.Play(target, map);
        (mMoving, mTargetHAngle) = (true, 0);
        // Move reports only changes of mMoving, so the start of the flight in has to be reported
        // by hand.
        OnChangeMoving(true);
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        mHunt = new Hunt(this, aircraftData.airdropId, ReleaseTarget, Trace);
        mChargeAttackTime = null;
        // Held in a local so that one delegate serves all searches; naming the method inside the
        // callback would create a new one each time.
        Func<List<FSMActor>, Predicate<FSMActor>, bool> take = SearchTarget;
        // Built once and queued again for each search. If Choose returns false, the charge falls
        // to 0 and the next search waits until it is full again; otherwise the charge is kept for
        // the first shot.
        mSearch = new()
        {
            requester = actRef, team = team, condition = handle => !handle.isDestroyed && isAlive,
            listProcedure = foes => mChargeTime = mHunt.Choose(foes, take) ? mChargeTime : 0,
        };
    }

    protected override void OnDestructed(bool bySelf)
    {
        mHunt.ReleaseTarget();
        base.OnDestructed(bySelf);
    }

    protected override void OnTerminate()
    {
        mHunt.ReleaseTarget();
        base.OnTerminate();
    }

    protected override Vector3 GenReachPos(Vector3 target) => target with { Y = aircraftData.flightHeight };

    protected override Movements InitMovements(MOVE_TYPE type, Vector3 start, Vector3 target, float speed) =>
        new LandingMovements(start, target, speed, aircraftData.acceleration);

    /// <summary>
    /// The charge starts full, so the aircraft need not wait for its first search. Goal and speed
    /// are cleared because an earlier life may have left them set.
    /// </summary>
    protected override void OnReached()
    {
        LookAroundOnNewTile(isFirst: true);
        (mChargeTime, mTracePosition, mSpeed) = (data.chargeTime, null, 0);
        model?.SetAniTrigger(ani_arrival);
        LogSuccess();
        TellReached();
    }

    protected override void OnReaching(float deltaTime)
    {
        // The state value scales the refill: at 2, a chargeTime of 3 is reached after 1.5 seconds.
        mChargeTime += GetStateValue(AFFECT_STATE.CHARGESPEED) * deltaTime;
        // Has to come before the search and the attack, which both go by the target that mHunt
        // holds at that moment.
        if (mHunt.HasLostTarget)
            ReleaseTarget();
        if (mChargeTime >= data.chargeTime)
        {
            if (!mHunt.IsChasing)
                battle!.RegisterSearchQueue(mSearch);
            // A target out of reach is kept only while there is a goal to fly to. If the goal is
            // used up and the target still cannot be hit, for example because it walked on, it is
            // released so that another can be chosen.
            if (CanAttack())
                Attack(deltaTime);
            else if (mTracePosition is null)
                ReleaseTarget();
        }
        Move(deltaTime);
        angle = RotTowards(angle, new Vector2(0, mTargetHAngle), deltaTime);
    }

    protected virtual void Attack(float deltaTime)
    {
        // The aircraft turns at the end of OnReaching, so a shot may wait here for several steps.
        // A charging shot pauses meanwhile and keeps its time.
        if (MathF.Abs(Angles.Between(angleH, mTargetHAngle)) >= approximateDegree)
            return;
        if (mHunt.HasBeam)
        {
            model?.SetAniTrigger(ani_fire);
            mHunt.DoConnectAttack(aircraftData.damage, flatHeight: false);
            mChargeTime = 0;
        }
        else if (aircraftData.isChargeAttack)
        {
            // mChargeTime is not reset here, so Attack keeps being called and mChargeAttackTime
            // alone sets the pace of these shots.
            Charge(deltaTime);
        }
        else
        {
            Fire();
            mChargeTime = 0;
        }
    }

    protected virtual void OnChangeMoving(bool moving) { }

    protected virtual void MovingProcedure() => LookAroundOnNewTile();

    /// <summary>
    /// Measures on the ground plane to the target's edge: with damageRadius 5 and modelSize 1, a
    /// target 6 away is still in range. Fire relies on this check for a target that is not null.
    /// </summary>
    bool CanAttack() =>
        target is { covered: false } foe
            && Math.DistanceOnYFlat(position, foe.position) - foe.modelSize <= aircraftData.damageRadius;

    void Charge(float deltaTime)
    {
        if (mChargeAttackTime is null)
            model?.SetAniTrigger(ani_charge);
        mChargeAttackTime = (mChargeAttackTime ?? 0) + deltaTime;
        if (mChargeAttackTime < data.chargeTime)
            return;
        mChargeAttackTime = null;
        Fire();
    }

    void Fire()
    {
        var (muzzle, middle) = (GetNextMuzzlePoint(), target!.position);
        // Aims at the side of the target that faces the muzzle, modelSize away from its middle and
        // at the middle's height.
        mHunt.Shoot(muzzle, SimMath.MoveTowards(middle, muzzle with { Y = middle.Y }, target.modelSize), aircraftData.damage);
        model?.SetAniTrigger(ani_fire);
    }

    bool SearchTarget(List<FSMActor> foes, Predicate<FSMActor> counts)
    {
        if (Nearest(foes, counts) is not { } foe)
            return false;
        Trace(foe);
        mHunt.GrabTarget(foe);
        return true;
    }

    /// <summary>Flies to where it can fire at the target, or see it if the target is in the fog.</summary>
    void Trace(FSMActor foe)
    {
        // With damageRadius 5 and modelSize 1, reach is 6. From 10 away the goal is set 5.9 from
        // the target, so that rounding cannot leave the aircraft just out of range; from 4 away no
        // goal is set and it only turns.
        float reach = foe.modelSize + (foe.covered ? aircraftData.detectRadius - 0.5f : aircraftData.damageRadius);
        var back = Math.DirOnYFlat(foe.position, position);
        if (SimMath.Length(back) >= reach)
            mTracePosition =
                (foe.position + SimMath.Normalize(back) * (reach - approachEpsilon)) with { Y = aircraftData.flightHeight };
        else if (foe.covered)
            battle!.Uncover(curMap, foe);
        // The goal lies on the line to the target, so this heading still fits on arrival if the
        // target has not moved.
        mTargetHAngle = Math.AngleFromForward(-back);
    }

    void ReleaseTarget()
    {
        // Must be asked before the time is cleared, since only a charge that has begun has an
        // animation to cancel.
        if (mChargeAttackTime is not null)
            model?.SetAniTrigger(ani_chargeCancel);
        (mChargeAttackTime, mTracePosition) = (null, null);
        mHunt.ReleaseTarget();
    }

    void Move(float dt)
    {
        float acceleration = aircraftData.acceleration;
        if (mTracePosition is { } goal)
        {
            var way = Math.DirOnYFlat(position, goal);
            float left = SimMath.Length(way);
            // Brakes once the distance left is no more than the braking distance, speed² / (2 ·
            // acceleration): at speed 4 and acceleration 2, that is 4 units before the goal.
            mSpeed = SimMath.MoveTowards(
                mSpeed, left > mSpeed * mSpeed / (2 * acceleration) ? aircraftData.moveSpeed : 0, acceleration * dt);
            // Snaps to the goal if braking ended a little short or the next step would overshoot.
            // This also catches a distance of 0, which must not reach the division below.
            if (mSpeed == 0 || left <= mSpeed * dt)
                (position, mSpeed, mTracePosition) = (goal, 0, null);
            else
                position += way / left * (mSpeed * dt);
        }
        else
        {
            mSpeed = SimMath.MoveTowards(mSpeed, 0, acceleration * dt);
        }
        // Speed decides, not the goal: after a release mMoving stays true until the speed has run
        // down to 0. Overrides of OnChangeMoving are called from here only when the flag flips.
        if (mMoving != (mSpeed != 0))
            OnChangeMoving(mMoving = !mMoving);
        if (mMoving)
            MovingProcedure();
    }
}

/// <summary>An attack aircraft that cannot be targeted while it moves.</summary>
public sealed class AircraftActorStealth : AircraftActorAttacker
{
    public const string CloakAniSID = "Cloak";

    bool mStealth = true;

    public override bool canBeTargeted => !mStealth && base.canBeTargeted;

    protected override void OnChangeMoving(bool moving) => model?.SetAniBool(CloakAniSID, mStealth = moving);
}
