using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Places of the town that camera and walkers ask for.</summary>
public sealed partial class TownSupervisor
{
    /// <summary>The headquarters' position for which its front yard was last worked out.</summary>
    Point2 mHQPt = Point2.invalid;

    List<TileM> mTiles = [];

    /// <summary>The middle of all open ground.</summary>
    public Vector3 GetEnableCenterPos() => mMap.middleOfOpenGround ?? default;

    public bool IsHQOnGround() => hqController?.actor is { isStabled: true } hq && !Director.IsDragging(hq);

    public TileM? GetHQDoorPos() => (hqController?.actor as BuildingActorHeadquarter)?.GetDoorTile();

    /// <summary>A random tile near the headquarters, on the side that the player sees; null if there is none.</summary>
    public TileM? GetHQFrontyard()
    {
        if (hqController?.actor is not { } hq || Director.cam.GetCurrInfo() is not { } view)
            return null;
        if (mHQPt != hq.centerPoint)
        {
            mHQPt = hq.centerPoint;
            var toEye = (view.position - view.ground) with { Y = 0 };
            mTiles = mMap.GetMoveTilesInRange(hq.position, hq.buildingData.gridSize, enableOnly: true);
            mTiles.RemoveAll(tile => SimMath.Dot(toEye, tile.position - hq.position) < 0);
        }
        return mTiles.Count == 0 ? null : mTiles[Chance.Range(0, mTiles.Count)];
    }
}
