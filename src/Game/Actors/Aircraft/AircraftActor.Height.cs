using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The height at which an aircraft is displayed: above the buildings on its way and the soldiers below it. The simulation lets it
/// fly through them.
/// </summary>
public partial class AircraftActor
{
    /// <summary>The seconds before a building in which the aircraft rises above it.</summary>
    const float RisingSeconds = 0.45f;

    /// <summary>How far the aircraft rises above soldiers in a step.</summary>
    const float Climb = 0.04f;

    /// <summary>The share of its additional height that it gives up in a step, once it no longer needs it.</summary>
    const float Descent = 0.06f;

    Vector3 mLastHull;

    /// <summary>Whether the aircraft avoids buildings.</summary>
    protected virtual bool fliesOverRoofs => true;

    /// <summary>Updates by how much the aircraft is displayed higher than it is simulated. Called after each step.</summary>
    [OnlyShows]
    public void KeepAbove(List<BuildingActor> buildings, List<UnitActor> units)
    {
        if (!fliesOverRoofs)
            return;
        var hull = isAlive ? position : bodyPos; // one that leaves or falls is moved by its clip
        var step = Math.DirOnYFlat(mLastHull, hull);
        mLastHull = hull;
        float overRoofs = 0;
        foreach (var building in buildings)
            overRoofs = MathF.Max(overRoofs, LiftOver(building, hull, step));
        float height = aside.Y, wanted = MathF.Max(overRoofs, HeadRoom(units));
        float next = float.Clamp(wanted, height - MathF.Max(height * Descent, Climb), height + Climb);
        aside = Vector3.UnitY * MathF.Max(next, overRoofs);
    }

    /// <summary>How high the aircraft must hover so as not to stand in soldiers.</summary>
    [OnlyShows]
    protected virtual float HeadRoom(List<UnitActor> units) => 0;

    /// <summary>How much higher the aircraft must be now to get over a building, or to stand on its roof.</summary>
    [OnlyShows]
    float LiftOver(BuildingActor building, Vector3 hull, Vector3 step)
    {
        if (building is BuildingActorMine or { isAlive: false })
            return 0;
        float side = building.bodySize + bodySize;
        var room = new Box(Math.ToVector3YFlat(building.position), new Vector3(side, 1, side));
        bool isGoal = room.Contains(Math.ToVector3YFlat(reachPos));
        if (!isGoal && !building.isRendered) // it must not tell what the fog hides, unless it is about to uncover it
            return 0;
        bool lands = isGoal && reachPos.Y <= 0;
        float lift = building.anchorPos.Y + (lands ? 0 : ActorFactory.Overheight) - hull.Y, speed = step.Length();
        var course = new Ray(Math.ToVector3YFlat(hull), speed > 0 ? step / speed : default);
        if (lift <= 0 || !course.Hits(room, out float distance)
            || movements.factor < 1 && distance > Math.DistanceOnYFlat(hull, reachPos))
            return 0;
        float near = speed > 0 ? 1 - distance / speed * Clock.Step / RisingSeconds : 1;
        return near > 0 ? lift * near * near * (3 - 2 * near) : 0;
    }
}
