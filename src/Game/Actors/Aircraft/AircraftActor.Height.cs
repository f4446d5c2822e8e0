using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The height at which an aircraft is displayed: above the buildings on its way and the soldiers below it. The simulation lets it
/// fly through them. It rises and sinks with a limited acceleration, so it cannot jump, whatever is uncovered or destroyed on its
/// way. A wreck never rises.
/// </summary>
public partial class AircraftActor
{
    /// <summary>The acceleration up and down, in tiles per second squared. The aircraft brakes with half of it.</summary>
    const float Thrust = 80;

    /// <summary>The degrees by which a barge that has landed levels out in a second.</summary>
    const float Levelling = 120;

    bool mHasAppeared, mIsWreck; // a wreck was shot down, and has not left by itself
    float mClimbSpeed;
    Vector3? mLastHull;

    /// <summary>Whether the aircraft avoids buildings.</summary>
    protected virtual bool fliesOverRoofs => true;

    /// <summary>The height from which the clip of a wreck falls to the ground.</summary>
    protected virtual float fallHeight => aircraftData.flightHeight;

    /// <summary>Updates by how much the aircraft is displayed higher than it is simulated. Called after each step.</summary>
    [OnlyShows]
    public void KeepAbove(List<BuildingActor> buildings, List<UnitActor> units)
    {
        if (!fliesOverRoofs)
            return;
        var (hull, step) = (position, velocity);
        if (!isAlive) // its clip moves it
        {
            hull = bodyPos;
            step = hull - (mLastHull ?? hull);
            mLastHull = hull;
            LagBehind(step);
        }
        tilt = SimMath.MoveTowards(tilt, 0, Levelling * Clock.Step);
        float lift = MathF.Min(fallHeight - position.Y, 0);
        if (!mIsWreck)
        {
            var course = Course(Math.ToVector3YFlat(step) / Clock.Step);
            lift = HeadRoom(units);
            foreach (var building in buildings)
                lift = MathF.Max(lift, LiftOver(building, hull, course));
        }
        if (!mHasAppeared)
        {
            (aside, mHasAppeared) = (Vector3.UnitY * lift, true);
            ApplyPosition();
            return;
        }
        Climb(lift);
        if (mIsWreck && fallHeight > 0 && aside.Y < -hull.Y)
            aside = Vector3.UnitY * -hull.Y; // a plane lies on the ground, a barge sinks into it
    }

    /// <summary>How high the aircraft must hover so as not to stand in soldiers.</summary>
    [OnlyShows]
    protected virtual float HeadRoom(List<UnitActor> units) => 0;

    /// <summary>The velocity over the ground with which the aircraft is about to fly.</summary>
    [OnlyShows]
    protected virtual Vector3 Course(Vector3 velocity) => velocity;

    /// <summary>
    /// How much higher the aircraft must be to get over a building, or to stand on its roof; 0 until it is time to rise.
    /// </summary>
    [OnlyShows]
    float LiftOver(BuildingActor building, Vector3 hull, Vector3 course)
    {
        if (building is BuildingActorMine or { isAlive: false })
            return 0;
        float side = building.bodySize + bodySize, speed = course.Length();
        var room = new Box(Math.ToVector3YFlat(building.position), new Vector3(side, 1, side));
        bool isGoal = room.Contains(Math.ToVector3YFlat(reachPos)), arrives = isAlive && movements.factor < 1;
        if (!isGoal && !building.isRendered) // it must not tell what the fog hides, unless it is about to uncover it
            return 0;
        var ahead = new Ray(Math.ToVector3YFlat(hull), speed > 0 ? course / speed : default);
        if (!ahead.Hits(room, out float distance) || arrives && distance > Math.DistanceOnYFlat(hull, reachPos))
            return 0;
        float height = hull.Y;
        if (arrives) // lower by the time it leaves the building behind
        {
            float way = Math.DistanceOnYFlat(startPos, hull) + distance + 2 * side;
            height = movements.GetPosFromFactor(MathF.Min(way / Math.DistanceOnYFlat(startPos, reachPos), 1)).Y;
        }
        float roof = building.anchorPos.Y + (isGoal && reachPos.Y <= 0 ? 0 : ActorFactory.Overheight);
        float lift = MathF.Max(roof - height, 0), secondsToRise = MathF.Sqrt(6 * lift / Thrust);
        return distance <= speed * secondsToRise ? lift : 0;
    }

    /// <summary>Rises or sinks as far towards the wanted height as the aircraft can in a step.</summary>
    [OnlyShows]
    void Climb(float lift)
    {
        float left = lift - aside.Y, speed = MathF.Min(MathF.Sqrt(Thrust * MathF.Abs(left)), MathF.Abs(left) / Clock.Step);
        mClimbSpeed = SimMath.MoveTowards(mClimbSpeed, MathF.CopySign(speed, left), Thrust * Clock.Step);
        if (mIsWreck)
            mClimbSpeed = MathF.Min(mClimbSpeed, 0);
        aside += Vector3.UnitY * (mClimbSpeed * Clock.Step);
    }
}
