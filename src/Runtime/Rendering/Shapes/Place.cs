using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// The transform of a template's part: mirrored or not, uniformly scaled, rotated, moved, in that order. Nested transforms
/// combine to such a transform again, so every node keeps a plain position, rotation and scale.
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

    /// <summary>This transform followed by that of a parent.</summary>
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
