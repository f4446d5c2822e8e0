using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A projectile that flies straight to its target point.</summary>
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

/// <summary>A bullet drawn as a flat streak, whose model flies along its x axis.</summary>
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

/// <summary>A projectile that flies along a curve, in the time that the straight way would take.</summary>
public abstract class AmmoActorCurved : AmmoActor
{
    protected float distance { get; private set; }

    public override void Play(AmmoFireInfo info)
    {
        distance = SimMath.Distance(info.muzzlePos, info.targetPos);
        base.Play(info);
    }

    /// <summary>The position on the curve after a share of the flight time.</summary>
    protected abstract Vector3 At(float t);

    protected override bool MoveNext(float deltaTime, out Vector3 nextPos)
    {
        bool hasArrived = speed <= 0 || speed * elapsed > distance;
        nextPos = hasArrived ? targetPos : At(speed * elapsed / distance);
        return hasArrived;
    }
}

/// <summary>A mortar shell. Its arc is as high as it is long.</summary>
public sealed class AmmoActorMortar : AmmoActorCurved
{
    /// <summary>The direction in which a shell leaves on its way.</summary>
    [OnlyShows]
    public static Vector3 Launch(Vector3 way) => way + Vector3.UnitY * (MathF.PI * way.Length());

    public override void Play(AmmoFireInfo info)
    {
        base.Play(info);
        if (Stage.HasPicture) // the simulated angle counts in a record's checksum, and stays as it was until the first step
            model?.angle = Math.AngleVH(Vector3.UnitZ, Launch(targetPos - startPos));
    }

    protected override Vector3 At(float t) =>
        SimMath.Lerp(startPos, targetPos, t) + Vector3.UnitY * (SimMath.Sin(t * MathF.PI) * distance);

    protected override void OnMoving(Vector3 currPos, Vector3 nextPos) => FaceWay(currPos, nextPos);
}

/// <summary>A falling bomb: begins level and ends in a dive.</summary>
public sealed class AmmoActorBomb : AmmoActorCurved
{
    protected override Vector3 At(float t) => FreefallMovements.Arc(t, startPos, targetPos);
}

/// <summary>
/// A projectile that first flies half the distance in the muzzle's direction, then to its target point. It damages nobody.
/// </summary>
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

/// <summary>An explosion: hits where it was created, in its first step.</summary>
public sealed class AmmoActorExplosion : AmmoActor;

/// <summary>A shot without a flight: it has hit before its first step.</summary>
public sealed class AmmoActorImmediately : AmmoActor
{
    protected override void OnPlay()
    {
        OnReach();
        DoDamage();
    }
}
