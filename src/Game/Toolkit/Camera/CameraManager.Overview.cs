using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Computes the camera position that shows all of some land.</summary>
public sealed partial class CameraManager
{
    /// <summary>The shares of the screen's height that pages cover at the lower and upper edge.</summary>
    public readonly record struct Covered(float Below, float Above);

    /// <summary>
    /// Finds the shortest distance from which all of some land is visible between the pages, and the point to look at. If the
    /// mode's greatest distance is not enough, the far shore is cut off.
    /// </summary>
    /// <param name="tiles">The middles of the land's tiles.</param>
    /// <param name="wanted">The preferred point to look at; the result differs from it only as far as necessary.</param>
    /// <param name="nearest">The shortest distance that is allowed.</param>
    /// <param name="covered">The parts of the screen that pages cover.</param>
    public (Vector3 Ground, float Distance) FindOverview(
        IEnumerable<Vector3> tiles, Vector3 wanted, float nearest, Covered covered)
    {
        const float step = 0.5f;
        var view = mCurrInfo!.prop;
        Vector3 right = Direction(0, view.hAngle + 90), ahead = Direction(0, view.hAngle);
        Vector2[] land =
            [.. tiles.Select(tile => new Vector2(Vector3.Dot(tile - wanted, right), Vector3.Dot(tile - wanted, ahead)))];
        for (float distance = nearest; ; distance += step)
        {
            distance = float.Min(distance, view.maxDistance);
            if (Frame(land, distance, covered, out var point) || distance == view.maxDistance)
                return (wanted + right * point.X + ahead * point.Y, distance);
        }
    }

    /// <summary>Whether all of the land is visible from a distance, and the point nearest to 0 from which it is.</summary>
    bool Frame(ReadOnlySpan<Vector2> land, float distance, Covered covered, out Vector2 point)
    {
        const float halfTile = 0.5f, sideMargin = 0.02f;
        float pitch = (mCamProps.verticalAngleCurve?.Get(distance) ?? 0) * SimMath.Radians;
        float lens = MathF.Tan((mCamProps.fieldOfViewCurve?.Get(distance) ?? ctrl.fieldOfView) / 2 * SimMath.Radians);
        var (height, behind) = (distance * MathF.Sin(pitch), distance * MathF.Cos(pitch));
        float near = GroundAt(-(1 - 2 * covered.Below)), far = GroundAt(1 - 2 * covered.Above);

        float first = float.MaxValue, last = float.MinValue;
        foreach (var tile in land)
            (first, last) = (float.Min(first, tile.Y - halfTile), float.Max(last, tile.Y + halfTile));
        point.Y = float.Min(float.Max(0, last - far), first - near);

        float least = float.MinValue, most = float.MaxValue;
        foreach (var tile in land)
        {
            float depth = distance + (tile.Y - point.Y) * MathF.Cos(pitch);
            float room = depth * lens * Director.screenRatio * (1 - sideMargin) - halfTile;
            (least, most) = (float.Max(least, tile.X - room), float.Min(most, tile.X + room));
        }
        point.X = least > most ? (least + most) / 2 : float.Clamp(0, least, most);
        return last - far <= first - near && least <= most;

        // The distance from the middle of the view to the ground that appears at a height of the screen, -1 to 1.
        float GroundAt(float screen) => height / MathF.Tan(pitch - MathF.Atan(screen * lens)) - behind;
    }
}
