using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// An aircraft that a card sends to the island. It appears before the coast, flies along its path, does the work of its kind, and
/// leaves or is shot down.
/// </summary>
public partial class AircraftActor : FSMActor
{
    public const string CompleteAniSID = "Complete", DestructAniSID = "Dead";
    const string sound_shot_down = "flyer_down";

    /// <summary>The shape of the mark that shows where the aircraft is going to work.</summary>
    public enum WorkingType { Radius, Army, Rect, Line, Horiz }

    public delegate void ReachedHandler(Actor actor);

    bool mWorking;
    Point2 mLastUncoveredPoint;

    /// <summary>Raised when the aircraft has reached the place of its mark.</summary>
    public event ReachedHandler? onReached;

    public AircraftData aircraftData => (AircraftData)data;
    public Vector3 startPos { get; private set; }
    public Vector3 targetPos { get; private set; }

    /// <summary>The end of the flight path.</summary>
    public Vector3 reachPos { get; private set; }

    /// <summary>The aircraft's movement in its last step, as a vector.</summary>
    public Vector3 velocity { get; private set; }

    public Movements movements { get; private set; } = null!;
    public override bool canBeTargeted => mWorking && base.canBeTargeted && !aircraftData.untargetable;
    public override MOBILITY_TYPE mobility => MOBILITY_TYPE.AIR;
    public virtual WorkingType workingType => WorkingType.Radius;

    /// <summary>The area on the ground in which the aircraft works. The rectangle's height runs along z.</summary>
    public Rect workingRect { get; private set; }

    public virtual float workingRadius => 0;

    public virtual void Play(Vector3 target, Map map)
    {
        Play(map);
        (startPos, targetPos, reachPos, velocity) = (GenStartPos(target), target, GenReachPos(target), default);
        workingRect = WorkingRectOf(aircraftData, target, map) ?? default;
        Place(startPos);
        movements = InitMovements(aircraftData.moveType, startPos, reachPos, aircraftData.entrySpeed);
        PlaySound(aircraftData.fireSound, startPos);
        angle = Vector2.Zero;
        ApplyRotation();
        model?.PlayShadowUpdates(map);
        SetState(IdleState());
    }

    /// <summary>The area in which an aircraft of this row would work at a target; null if it works in a circle.</summary>
    public static Rect? WorkingRectOf(AircraftData row, Vector3 target, Map map)
    {
        float sight = 2 * row.detectRadius;
        return row.aircraftType switch
        {
            AIRCRAFT_TYPE.RECON => Strip(sight % 2 == 0 ? sight + 1 : sight), // its own column, and as many on each side
            AIRCRAFT_TYPE.CRUISE => Strip(1),
            AIRCRAFT_TYPE.BOMBER => Drops.Area(row, target, DIRECTION_TYPE.FRONT),
            AIRCRAFT_TYPE.MISSILE or AIRCRAFT_TYPE.MULTI_WARHEAD when Drops.AreCarriedBy(row) =>
                Drops.Area(row, target, row.airdropFireDirection),
            _ => null,
        };

        Rect Strip(float width) => map.rect with { X = Snap(target, map).X - width / 2, Width = width };
    }

    /// <summary>Seconds until the aircraft's mark disappears.</summary>
    public virtual float GetReachDuration() => movements.duration;

    protected virtual Vector3 GenStartPos(Vector3 target) =>
        new(target.X, aircraftData.createHeight, -Constants.MISSILE_CREATE_LINE_POSITION_X);

    protected virtual Vector3 GenReachPos(Vector3 target) => target;

    protected virtual Movements InitMovements(MOVE_TYPE type, Vector3 start, Vector3 target, float speed) => type switch
    {
        MOVE_TYPE.HORIZONTAL_MOVE => new HorizontalMovements(start, target, speed),
        MOVE_TYPE.FREE_FALL => new FreefallMovements(start, target, speed),
        _ => new LinefallMovements(start, target, speed),
    };

    protected virtual void OnMoving(Vector3 currPos, Vector3 nextPos) => Face(nextPos - currPos);

    /// <summary>Called once, at the end of the flight path.</summary>
    protected virtual void OnReached() => TellReached();

    /// <summary>Called in each step after the end of the flight path.</summary>
    protected virtual void OnReaching(float deltaTime) { }

    /// <summary>Called in each step, also during the approach.</summary>
    protected virtual void OnWorking(float deltaTime) { }

    protected void TellReached() => onReached?.Invoke(this);

    /// <summary>Notes for the battle's report that this use of the card has done its work.</summary>
    protected void LogSuccess() => battle!.PushArmsUsageLog(group, 2);

    protected void LookAround(float radius) => battle!.Uncover(curMap, team, position, radius);

    /// <summary>Lifts the fog around the aircraft, once for each tile that it reaches.</summary>
    protected void LookAroundOnNewTile(bool isFirst = false)
    {
        var tile = curMap!.Position_To_BuildPoint(position, GridSpace.World);
        if (isFirst || tile != mLastUncoveredPoint)
            LookAround(aircraftData.detectRadius);
        mLastUncoveredPoint = tile;
    }

    /// <summary>The middle of the tile that a point lies on.</summary>
    protected static Vector3 Snap(Vector3 point, Map map) =>
        map.BuildPoint_To_Position(map.Position_To_BuildPoint(point, GridSpace.World), GridSpace.World);

    protected override void OnInitialize()
    {
        base.OnInitialize();
        (bodySize, onReached, mWorking, workingRect) = (model?.bodySize ?? 0, null, false, default);
        (mHasAppeared, mIsWreck, mClimbSpeed, mLastHull) = (false, false, 0, null);
    }

    protected override void OnDestructed(bool bySelf)
    {
        base.OnDestructed(bySelf);
        (mWorking, mIsWreck) = (false, !bySelf);
        if (!bySelf && !invincible) // a cruise missile ends this way too, at its target
            PlaySound(sound_shot_down, shownPosition);
        SwitchState(bySelf ? EndState(CompleteAniSID, null) : EndState(DestructAniSID, aircraftData.destroyFxResName));
    }

    IEnumerator IdleState()
    {
        mWorking = true;
        for (bool isOnCurve = true; ;)
        {
            var last = position;
            if (isOnCurve)
                isOnCurve = Fly();
            else
                OnReaching(fsmDeltaTime);
            velocity = position - last;
            OnWorking(fsmDeltaTime);
            yield return null;
        }
    }

    /// <summary>Advances along the flight path. Returns false at its end.</summary>
    bool Fly()
    {
        var last = position;
        bool goesOn = movements.MoveNext(fsmDeltaTime, out var next) < 1;
        position = next;
        if (goesOn)
            OnMoving(last, next);
        else
            OnReached();
        return goesOn;
    }

    /// <summary>Lets the model fly off or fall. A model without such an animation disappears at once.</summary>
    IEnumerator EndState(string trigger, string? effect)
    {
        PlayFx(effect, shownPosition);
        var clip = model?.PlayAniByTrigger(trigger);
        while (clip?.Update(fsmDeltaTime) == true)
            yield return null;
        PutOut();
        while (waitsForFx)
            yield return null;
        Dispose();
    }
}
