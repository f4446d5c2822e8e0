using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The range of a defence: a ring on the ground, or the part of it that looks to the sea, along -z.</summary>
/// <param name="min">The distance beyond which targets must be.</param>
/// <param name="max">The distance within which they must be; a target exactly that far counts.</param>
/// <param name="angle">The opening angle of the range; 0 is all around.</param>
public sealed class DefenseRange(float min, float max, float angle = 0)
{
    public Vector3 center { get; private set; }
    public float minRadius => min;
    public float maxRadius => max;
    public float angle { get; } = angle;
    public float halfAngle => angle * 0.5f;

    public void Rebuild(Vector3 at) => center = at;

    public bool Contains(Vector3 pos)
    {
        float distance = Math.DistanceOnYFlat(center, pos);
        return distance <= max && distance > min
            && (angle is 0 or >= 360 || Math.InnerHAngleFromBackward(pos - center) <= halfAngle);
    }
}

/// <summary>
/// A circle on the ground that the battle watches for a listener. Two circles are equal if they have the same owner.
/// </summary>
public readonly record struct RangeCollider(SceneObject key, Vector3 position, float range)
{
    public bool Equals(RangeCollider other) => key == other.key;

    public override int GetHashCode() => key?.GetHashCode() ?? 0;

    public override string ToString() => $"RangeCollider : pos[{position}], range[{range}]";
}

/// <summary>Receives the actors that enter and leave a circle.</summary>
public interface RangeColliderListener
{
    RangeCollider GetCollider();

    /// <summary>Whether the listener is interested in an actor at all.</summary>
    bool Filtering(FSMActor actor);

    void OnRangeEnter(FSMActor actor);

    void OnRangeLeave(FSMActor actor);

    /// <summary>Called when the circle is no longer watched, with the actors that are still inside.</summary>
    void OnRangeUnregistered(List<FSMActor> actors);
}

/// <summary>The interface of all defences, mines included, that town and battle use.</summary>
public interface IDefenseNotify
{
    bool isRenderDefensiveAreas { get; set; }

    /// <summary>Whether the defence wants to be told of aircraft.</summary>
    bool defensible { get; }

    /// <summary>Called when an aircraft is launched.</summary>
    void Defense(AircraftActor aircraft);
}
