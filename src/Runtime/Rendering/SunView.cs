using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// The sun's view for the shadow map: a square around the ground in the camera's view. It moves in steps of whole texels, so that
/// no shadow's edge flickers while the camera moves.
/// </summary>
static class SunView
{
    /// <summary>
    /// The greatest height of objects that cast shadows, and the distance that the map covers towards the sun and away from it.
    /// </summary>
    const float Highest = 5, Reach = 120;

    public static Matrix4x4 Fit(in Matrix4x4 back, Vector3 eye, Vector3 forward, Vector3 towardsSun, int mapSize)
    {
        var ray = new Ray(eye, forward);
        float distance = ray.Hits(Vector3.Zero, Vector3.UnitY, out float toGround) && toGround < 400 ? toGround : 40;
        var target = ray.At(distance);
        var look = LookFromOrigin(-towardsSun);
        Vector2 low = new(float.MaxValue), high = new(float.MinValue);
        for (int corner = 0; corner < 8; corner++)
        {
            float x = (corner & 1) * 2 - 1, y = (corner & 2) - 1, height = (corner & 4) != 0 ? Highest : 0;
            var ground = OnGround(Unproject(back, x, y, -1), Unproject(back, x, y, 1), height);
            var off = ground - target;
            float most = distance * 1.3f;
            if (off.Length() > most)
                ground = target + off / off.Length() * most;
            var seen = Vector3.Transform(ground, look);
            low = Vector2.Min(low, new(seen.X, seen.Y));
            high = Vector2.Max(high, new(seen.X, seen.Y));
        }
        float side = MathF.Ceiling(MathF.Max(high.X - low.X, high.Y - low.Y) / 4 + 1) * 4, texel = side / mapSize;
        var middle = (low + high) / 2;
        middle = new(MathF.Floor(middle.X / texel) * texel, MathF.Floor(middle.Y / texel) * texel);
        float depth = Vector3.Transform(target, look).Z;
        var half = new Vector2(side / 2);
        return look * Projection.Box(middle - half, middle + half, depth - Reach, depth + Reach);
    }

    /// <summary>The point where a line of sight meets a height; the line's far end if it does not.</summary>
    static Vector3 OnGround(Vector3 near, Vector3 far, float height)
    {
        float share = (height - near.Y) / (far.Y - near.Y);
        return share is >= 0 and <= 1 ? near + (far - near) * share : far;
    }

    static Vector3 Unproject(in Matrix4x4 back, float x, float y, float z)
    {
        var point = Vector4.Transform(new Vector4(x, y, z, 1), back);
        return point.AsVector3() / point.W;
    }

    static Matrix4x4 LookFromOrigin(Vector3 direction)
    {
        var right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, direction));
        var up = Vector3.Cross(direction, right);
        return new Matrix4x4(
            right.X, up.X, direction.X, 0,
            right.Y, up.Y, direction.Y, 0,
            right.Z, up.Z, direction.Z, 0,
            0, 0, 0, 1);
    }
}
