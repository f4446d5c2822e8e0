using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// Where a part of a template stands: mirrored or not, scaled the same in all directions, turned, moved, in that order.
/// Places in each other give such a place again, so every node keeps a plain position, turn and scale.
/// </summary>
readonly record struct Place(Vector3 Position, Quaternion Rotation, float Scale = 1, bool IsMirrored = false)
{
    public static readonly Place Here = new(Vector3.Zero, Quaternion.Identity);

    /// <summary>Swaps left and right.</summary>
    public static readonly Place MirrorX = Here with { IsMirrored = true };

    /// <summary>Swaps front and back.</summary>
    public static readonly Place MirrorZ = new(Vector3.Zero, new Quaternion(0, 1, 0, 0), 1, true);

    public static Place At(float x, float y, float z) => new(new Vector3(x, y, z), Quaternion.Identity);

    public static Place Turned(float tilt, float heading, float roll) => new(Vector3.Zero, Angles.Rotation(tilt, heading, -roll));

    /// <summary>This place within another one.</summary>
    public Place Within(Place outer)
    {
        var (position, rotation) = (Position, Rotation);
        if (outer.IsMirrored)
        {
            position.X = -position.X;
            rotation = new Quaternion(rotation.X, -rotation.Y, -rotation.Z, rotation.W);
        }
        return new Place(
            outer.Position + SimMath.Rotate(outer.Rotation, position * outer.Scale),
            SimMath.Multiply(outer.Rotation, rotation),
            outer.Scale * Scale,
            outer.IsMirrored != IsMirrored);
    }

    public Matrix4x4 ToMatrix() =>
        SimMath.Placement(Position, Rotation, new Vector3(IsMirrored ? -Scale : Scale, Scale, Scale));
}
