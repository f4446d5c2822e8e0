using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// The transform of an object: y is up, x right, z forward, and headings are clockwise from above. Its world matrix is computed
/// on demand, with arithmetic that gives the same bits on every machine.
/// </summary>
public sealed partial class SceneObject
{
    Vector3 localPosition;
    Quaternion localRotation = Quaternion.Identity;
    Vector3 localScale = Vector3.One;
    Matrix4x4 world = Matrix4x4.Identity;
    bool isWorldKnown;
    MeshRenderer? watcher;

    /// <summary>A counter that increases whenever the world transform changes, also through a parent.</summary>
    public int MoveStamp { get; private set; }

    public Vector3 LocalPosition
    {
        get => localPosition;
        set
        {
            localPosition = value;
            NoteMove();
        }
    }

    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            localRotation = value;
            NoteMove();
        }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            localScale = value;
            NoteMove();
        }
    }

    /// <summary>The rotation in degrees around z, then x, then y. A positive x looks down.</summary>
    public Vector3 LocalEulerAngles
    {
        get => Angles.Of(localRotation);
        set => LocalRotation = Angles.Rotation(value);
    }

    /// <summary>Transforms the object's own space to the world's, for row vectors.</summary>
    public ref readonly Matrix4x4 LocalToWorld
    {
        get
        {
            if (!isWorldKnown)
            {
                var local = SimMath.Placement(localPosition, localRotation, localScale);
                world = parent is null ? local : SimMath.Multiply(local, parent.LocalToWorld);
                isWorldKnown = true;
            }
            return ref world;
        }
    }

    public Matrix4x4 WorldToLocal => SimMath.Invert(LocalToWorld);

    public Vector3 Position
    {
        get
        {
            ref readonly var m = ref LocalToWorld;
            return new Vector3(m.M41, m.M42, m.M43);
        }
        set => LocalPosition = parent is null ? value : parent.ToLocal(value);
    }

    public Quaternion Rotation
    {
        get => parent is null ? localRotation : SimMath.Multiply(parent.Rotation, localRotation);
        set => LocalRotation = parent is null ? value : SimMath.Multiply(Quaternion.Conjugate(parent.Rotation), value);
    }

    public Vector3 EulerAngles
    {
        get => Angles.Of(Rotation);
        set => Rotation = Angles.Rotation(value);
    }

    /// <summary>
    /// The object's scale multiplied by those of all its parents; exact unless one in between is both rotated and unevenly
    /// scaled.
    /// </summary>
    public Vector3 LossyScale => parent is null ? localScale : parent.LossyScale * localScale;

    public Vector3 Right => SimMath.Rotate(Rotation, Vector3.UnitX);
    public Vector3 Up => SimMath.Rotate(Rotation, Vector3.UnitY);
    public Vector3 Forward => SimMath.Rotate(Rotation, Vector3.UnitZ);

    /// <summary>Converts a point of the object's own space to the world's.</summary>
    public Vector3 ToWorld(Vector3 point) => SimMath.Transform(point, LocalToWorld);

    /// <summary>Converts a point of the world to the object's own space.</summary>
    public Vector3 ToLocal(Vector3 point) => SimMath.Transform(point, WorldToLocal);

    /// <summary>Sets position, rotation and scale at once.</summary>
    public void SetLocalPlacement(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        localPosition = position;
        localRotation = rotation;
        localScale = scale;
        NoteMove();
    }

    public void SetWorldPlacement(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        if (parent is null)
        {
            SetLocalPlacement(position, rotation, scale);
            return;
        }
        var above = parent.LossyScale;
        SetLocalPlacement(
            parent.ToLocal(position),
            SimMath.Multiply(Quaternion.Conjugate(parent.Rotation), rotation),
            new Vector3(Part(scale.X, above.X), Part(scale.Y, above.Y), Part(scale.Z, above.Z)));

        static float Part(float whole, float by) => by == 0 ? whole : whole / by;
    }

    /// <summary>
    /// Invalidates the world matrices here and below. If an object's matrix is already invalid, so are all below it, so the walk
    /// stops there.
    /// </summary>
    void NoteMove()
    {
        MoveStamp++;
        if (!isWorldKnown)
            return;
        isWorldKnown = false;
        TellWatchers();
        Rect?.NoteMoved();
        foreach (var child in children)
            child.NoteMove();
    }

    /// <summary>Notifies a renderer from now on when the object moves: once, until its world matrix is computed again.</summary>
    internal void Watch(MeshRenderer renderer)
    {
        renderer.NextOnObject = watcher;
        watcher = renderer;
    }

    internal void Unwatch(MeshRenderer renderer)
    {
        if (watcher == renderer)
        {
            watcher = renderer.NextOnObject;
            return;
        }
        for (var at = watcher; at is not null; at = at.NextOnObject)
        {
            if (at.NextOnObject == renderer)
                at.NextOnObject = renderer.NextOnObject;
        }
    }

    void TellWatchers()
    {
        for (var at = watcher; at is not null; at = at.NextOnObject)
            at.OnMoved();
    }
}
