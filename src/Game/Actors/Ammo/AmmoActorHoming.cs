using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A rocket that chases an aircraft. It can hit only that aircraft, and ends when its target does.</summary>
public sealed class AmmoActorHoming : AmmoActor
{
    /// <summary>Seconds after which the rocket is displayed on its way to the displayed target.</summary>
    const float Alignment = 0.3f;

    Actor? mAirTarget;
    Vector3 mMoveDir, mMoveVec;
    float mFireForce;

    /// <summary>Its way has no known length, as the target moves.</summary>
    protected override float wayLeft => MathF.Max(0, 1 - elapsed / Alignment);

    bool hasValidTarget => mInfo.targetRef?.actor is { canBeTargeted: true };

    /// <summary>The direction in which to accelerate by <paramref name="a"/> to meet a target that keeps its course.</summary>
    public static Vector3 TrackHeading(
        Vector3 pos, Vector3 vel, Vector3 targetPos, Vector3 targetVel, float a, out float dist, out float eta)
    {
        dist = SimMath.Distance(targetPos, pos);
        var relative = targetVel - vel;
        float closing = SimMath.Dot(-relative, targetPos - pos);
        eta = MathF.Sqrt(closing * closing / (a * a) + 2 * dist / a) - closing / a;
        return targetPos + relative * eta - pos;
    }

    public override void Play(AmmoFireInfo info)
    {
        base.Play(info);
        if (!hasValidTarget)
        {
            DestructSelf();
            return;
        }
        mAirTarget = info.targetRef!.actor!;
        mAirTarget.onDeadOrAlive += OnTargetDeadOrAlive;
        mMoveVec = mMoveDir = info.muzzleDir;
        (mFireForce, speed) = (Director.mainProps.HomingFireForce, Director.mainProps.HomingFirstSpeed);
        Face(mMoveDir);
        ApplyRotation();
    }

    protected override bool MoveNext(float deltaTime, out Vector3 nextPos)
    {
        var props = Director.mainProps;
        var aim = mAirTarget!.position + ((mAirTarget as AircraftActor)?.velocity ?? default);
        speed = MathF.Min(speed + props.HomingAccel * deltaTime, props.HomingMaxSpeed);
        mMoveDir = Turn(SimMath.Normalize(mMoveVec), SimMath.Normalize(aim - position), props.HomingSensitivity);
        mMoveVec = mMoveDir * (speed * deltaTime);
        if (mFireForce > 0)
        {
            mMoveVec += mInfo.muzzleDir * mFireForce;
            mFireForce -= deltaTime;
        }
        bool hasArrived = SimMath.Distance(aim, position) <= SimMath.Length(mMoveVec);
        nextPos = hasArrived ? aim : position + mMoveVec;
        return hasArrived;
    }

    protected override void OnMoving(Vector3 currPos, Vector3 nextPos) => Face(mMoveDir);

    protected override void OnReach()
    {
        if (hasValidTarget)
            base.OnReach();
        else
            DestructSelf();
    }

    protected override void DoDamage()
    {
        if (!hasValidTarget)
            return;
        battle!.Damage(launcherData, mInfo.targetRef!.actor!, damage);
        PlaySound(ammoData.explosionSound, position);
    }

    /// <summary>
    /// Stops following the target, so that a rocket reused from the pool does not end when an earlier target dies.
    /// </summary>
    protected override void OnDestructed(bool bySelf)
    {
        mAirTarget?.onDeadOrAlive -= OnTargetDeadOrAlive;
        mAirTarget = null;
        base.OnDestructed(bySelf);
    }

    protected override void OnTerminate() => DestructSelf();

    void OnTargetDeadOrAlive(Actor target, bool bySelf) => DestructSelf();

    /// <summary>Turns a direction towards another by a share of the angle between them.</summary>
    static Vector3 Turn(Vector3 from, Vector3 to, float share)
    {
        float cosine = SimMath.Dot(from, to), turn = SimMath.Acos(cosine) * share;
        var aside = SimMath.Normalize(to - from * cosine);
        return aside == default ? to : SimMath.Normalize(from * SimMath.Cos(turn) + aside * SimMath.Sin(turn));
    }
}
