using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Flies straight to its point.</summary>
public abstract class AmmoActorStraight : AmmoActor
{
    protected override bool MoveNext(float deltaTime, out Vector3 nextPos)
    {
        nextPos = SimMath.MoveTowards(position, targetPos, speed * deltaTime);
        return nextPos.IsEqual(targetPos);
    }
}

/// <summary>A bullet. One that is meant to miss vanishes without an impact.</summary>
public sealed class AmmoActorBullet : AmmoActorStraight
{
    public override void Play(AmmoFireInfo info)
    {
        base.Play(info);
        Face(targetPos == startPos ? info.muzzleDir : targetPos - startPos);
        ApplyRotation();
    }

    protected override void OnReach()
    {
        if (mInfo.encount)
            base.OnReach();
        else
            DestructSelf();
    }

    protected override void DoDamage()
    {
        if (mInfo.encount)
            base.DoDamage();
    }
}

/// <summary>A flat streak, whose model flies along its x.</summary>
public sealed class AmmoActorRifle : AmmoActorStraight
{
    public override void Play(AmmoFireInfo info)
    {
        base.Play(info);
        var way = targetPos - startPos;
        angle = new Vector2(90, SimMath.Atan2(-way.Z, way.X) * SimMath.Degrees);
        ApplyRotation();
    }
}

/// <summary>Flies a curve, in the time that the straight way would take.</summary>
public abstract class AmmoActorCurved : AmmoActor
{
    protected float distance { get; private set; }

    public override void Play(AmmoFireInfo info)
    {
        distance = SimMath.Distance(info.muzzlePos, info.targetPos);
        base.Play(info);
    }

    /// <summary>Where it is after a share of its time.</summary>
    protected abstract Vector3 At(float t);

    protected override bool MoveNext(float deltaTime, out Vector3 nextPos)
    {
        bool hasArrived = speed <= 0 || speed * elapsed > distance;
        nextPos = hasArrived ? targetPos : At(speed * elapsed / distance);
        return hasArrived;
    }
}

/// <summary>An arc as high as it is long.</summary>
public sealed class AmmoActorMortar : AmmoActorCurved
{
    protected override Vector3 At(float t) =>
        SimMath.Lerp(startPos, targetPos, t) + Vector3.UnitY * (SimMath.Sin(t * MathF.PI) * distance);

    protected override void OnMoving(Vector3 currPos, Vector3 nextPos) => FaceWay(currPos, nextPos);
}

/// <summary>Leaves level and arrives diving.</summary>
public sealed class AmmoActorBomb : AmmoActorCurved
{
    protected override Vector3 At(float t) => FreefallMovements.Arc(t, startPos, targetPos);
}

/// <summary>Goes half the distance the way its muzzle looks, then to its point, and hurts nobody.</summary>
public sealed class AmmoActorFireNet : AmmoActorCurved
{
    public const float PathFactor = 0.5f;

    public override void Play(AmmoFireInfo info)
    {
        base.Play(info);
        FaceWay(startPos, targetPos);
        ApplyRotation();
    }

    protected override Vector3 At(float t)
    {
        var bend = startPos + mInfo.muzzleDir * (distance * PathFactor);
        float first = SimMath.Distance(startPos, bend), way = t * (first + SimMath.Distance(bend, targetPos));
        return way < first ? SimMath.MoveTowards(startPos, bend, way) : SimMath.MoveTowards(bend, targetPos, way - first);
    }

    protected override void OnMoving(Vector3 currPos, Vector3 nextPos) => FaceWay(currPos, nextPos);

    protected override void DoDamage() { }
}

/// <summary>Bursts where it was made, in its first step.</summary>
public sealed class AmmoActorExplosion : AmmoActor;

/// <summary>Has hit before its first step.</summary>
public sealed class AmmoActorImmediately : AmmoActor
{
    protected override void OnPlay()
    {
        OnReach();
        DoDamage();
    }
}
