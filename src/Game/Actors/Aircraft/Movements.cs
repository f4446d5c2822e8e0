using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The flight path of an aircraft, from where it appears to where it works.</summary>
public interface Movements
{
    Vector3 destPos { get; }

    /// <summary>The planned flight time in seconds.</summary>
    float duration { get; }

    /// <summary>The length of the path from which the flight time was worked out.</summary>
    float moveDistance { get; }

    /// <summary>The share of the path that was flown; 1 or more at its end.</summary>
    float factor { get; }

    /// <summary>Flies on, and returns the new <see cref="factor"/>.</summary>
    float MoveNext(float deltaTime, out Vector3 nextPos);

    Vector3 GetPosFromFactor(float factor);
}

/// <summary>A path whose factor grows evenly with time. With a speed of 0 it ends in the first step.</summary>
public abstract class TimedMovements(Vector3 start, Vector3 target, float speed) : Movements
{
    float mTimeStep;

    public Vector3 destPos => target;
    public float moveDistance { get; } = SimMath.Distance(start, target);
    public float duration => speed > 0 ? moveDistance / speed : 0;
    public float factor { get; protected set; }
    protected Vector3 startPos => start;

    public virtual float MoveNext(float deltaTime, out Vector3 nextPos)
    {
        mTimeStep += deltaTime;
        factor = duration > 0 ? mTimeStep * (speed / moveDistance) : 1;
        nextPos = factor < 1 ? GetPosFromFactor(factor) : target;
        return factor;
    }

    public virtual Vector3 GetPosFromFactor(float factor) => SimMath.Lerp(start, target, factor);
}

public sealed class LinefallMovements(Vector3 start, Vector3 target, float speed) : TimedMovements(start, target, speed);

/// <summary>A path that keeps its starting height.</summary>
public sealed class HorizontalMovements(Vector3 start, Vector3 target, float speed)
    : TimedMovements(start, target with { Y = start.Y }, speed);

/// <summary>A falling path that begins level and ends in a dive.</summary>
public sealed class FreefallMovements(Vector3 start, Vector3 target, float speed) : TimedMovements(start, target, speed)
{
    public static Vector3 Arc(float t, Vector3 from, Vector3 to) =>
        Math.Bezier(t, from, from + Math.DirOnYFlat(from, to) * 0.5f, to);

    public override Vector3 GetPosFromFactor(float factor) => Arc(factor, startPos, destPos);
}

/// <summary>A path that overshoots its end and comes back to it.</summary>
public sealed class EaseOutBackMovements(Vector3 start, Vector3 target, float speed) : TimedMovements(start, target, speed)
{
    public const float s = 1.70158f;

    public override float MoveNext(float deltaTime, out Vector3 nextPos) =>
        factor = MathF.Min(base.MoveNext(deltaTime, out nextPos), 1);

    public override Vector3 GetPosFromFactor(float factor)
    {
        float g = factor - 1;
        return startPos + (destPos - startPos) * (g * g * ((s + 1) * g + s) + 1);
    }
}

/// <summary>
/// A falling path on which the aircraft brakes so as to stand still at its end. Without a deceleration it arrives at full speed.
/// </summary>
public sealed class LandingMovements(Vector3 start, Vector3 target, float speed, float deceleration) : Movements
{
    float mFlown;
    float mBraked;

    public Vector3 destPos => target;
    public float moveDistance { get; } = Math.DistanceOnYFlat(start, target);
    public float duration => speed > 0 ? (moveDistance + BrakingWay(speed)) / speed : 0;
    public float factor { get; private set; }

    public float MoveNext(float deltaTime, out Vector3 nextPos)
    {
        float left = moveDistance - mFlown;
        if (left <= BrakingWay(speed - mBraked))
            mBraked += deceleration * deltaTime;
        float step = (speed - mBraked) * deltaTime;
        mFlown += step;
        factor = step <= 0 || left < step ? 1 : mFlown / moveDistance;
        nextPos = factor < 1 ? GetPosFromFactor(factor) : target;
        return factor;
    }

    public Vector3 GetPosFromFactor(float factor) => FreefallMovements.Arc(factor, start, target);

    float BrakingWay(float from) => deceleration > 0 ? from * from / (2 * deceleration) : 0;
}
