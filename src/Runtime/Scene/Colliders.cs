using System.Numerics;

namespace Orvo.Runtime;

/// <summary>An axis-aligned box that rays can hit. It follows its object's position and scale, but not its rotation.</summary>
public sealed class BoxCollider : Component, IEnrolled
{
    [Setting] Vector3 center;
    [Setting] Vector3 size = Vector3.One;
    [Setting] bool isTrigger;

    public Vector3 Center { get => center; set => center = value; }
    public Vector3 Size { get => size; set => size = value; }

    /// <summary>Whether the collider is a trigger, which only marks an area. Rays pass through it.</summary>
    public bool IsTrigger { get => isTrigger; set => isTrigger = value; }

    int IEnrolled.Slot { get; set; }

    public Box WorldBox
    {
        get
        {
            var scale = Vector3.Abs(Object.LossyScale);
            return new Box(Object.Position + center * scale, size * scale / 2);
        }
    }

    protected internal override void OnEnabled() => Stage.Colliders.Add(this);

    protected internal override void OnDisabled() => Stage.Colliders.Remove(this);
}

/// <summary>A collider that a ray has hit, and its distance.</summary>
public readonly record struct RayHit(BoxCollider Collider, float Distance);

/// <summary>The enabled colliders of a stage.</summary>
public sealed class Colliders
{
    readonly Roster<BoxCollider> all = new();

    internal ReadOnlySpan<BoxCollider> All => all.Span;

    internal void Add(BoxCollider collider) => all.Add(collider);

    internal void Remove(BoxCollider collider) => all.Remove(collider);

    /// <summary>Lists all colliders that a ray hits, in the order in which they were enabled. Triggers are never hit.</summary>
    public void Cast(Ray ray, List<RayHit> hits, float reach = float.MaxValue, int layers = -1)
    {
        hits.Clear();
        foreach (var collider in All)
        {
            if (!collider.IsTrigger && (layers & 1 << collider.Object.Layer) != 0
                && ray.Hits(collider.WorldBox, out float distance) && distance <= reach)
                hits.Add(new RayHit(collider, distance));
        }
    }
}
