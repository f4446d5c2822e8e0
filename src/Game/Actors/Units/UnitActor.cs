using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// A unit on foot. It takes the shortest path around buildings and woods and does not avoid other units. In a battle it reserves
/// its destination tile, so that no two stop on the same one.
/// </summary>
public class UnitActor : FSMActor
{
    public const string ani_move = "Move";

    /// <summary>How far a unit that stands on blocked ground may be moved to reach free ground.</summary>
    const float Rescue = 6;

    List<Vector3> mNavPath = new(capacity: 32), mTriedPath = new(capacity: 32);
    PathStatus mNavStatus;
    int mNavPathTrackIndex;
    float mNavPathTrackDistance, mNavPathMoveDistance;
    Point2 mMoveTarget, mLastUncoveredPoint;
    bool mMoving;
    float mLifeTime;
    Action? mOnMoving;
    Action<bool>? mOnReached;
    Action<Point2, Point2>? mOnChangeBuildTilePoint;
    FootStepController? mFootStepController;

    public UnitActor() => moveSound = () => PlaySound(unitData.unitMoveSound, Object);

    public UnitData unitData => (UnitData)data;
    public Point2 curMoveTilePoint { get; private set; }
    public Point2 curBuildTilePoint { get; private set; }
    public override bool isMoving => mMoving;
    public override float lifeTimeAmount => data.lifeTime == 0 ? 1 : SimMath.Clamp01(mLifeTime / data.lifeTime);

    protected Navigation navigation => Stage.Parts.Get<Navigation>();

    /// <summary>Plays the unit's step sounds for as long as it is called.</summary>
    protected Action moveSound { get; }

    public bool IsHereMovePoint(Point2 point) => curMoveTilePoint == point;

    public bool NeedMark() => state == OrvoC.ActorState.Battle;

    /// <summary>Starts the walk to a tile, or to the nearest reachable place. Returns false if there is no way.</summary>
    /// <param name="moveTile">The destination.</param>
    /// <param name="onMoving">Called in each step of the walk.</param>
    /// <param name="onReached">Called at the end of the walk, with whether the tile itself was reached.</param>
    /// <param name="onChangeBuildTilePoint">Called with each new tile that the unit enters, and the previous one.</param>
    public bool MoveTo(TileM moveTile, Action? onMoving, Action<bool>? onReached, Action<Point2, Point2>? onChangeBuildTilePoint)
    {
        if (curMap is null || FindPath(moveTile.position) is var status && status == PathStatus.Invalid)
            return false;
        (mNavPath, mTriedPath, mNavStatus) = (mTriedPath, mNavPath, status);
        (mOnMoving, mOnReached, mOnChangeBuildTilePoint) = (onMoving, onReached, onChangeBuildTilePoint);
        var target = status == PathStatus.Complete ? moveTile.point : curMap.Position_To_MovePoint(mNavPath[^1]);
        MoveMark(target);
        mMoveTarget = target;
        (mNavPathTrackIndex, mNavPathMoveDistance, mLastUncoveredPoint) = (-1, 0, curBuildTilePoint);
        NextSegment();
        SetMoving(true);
        return true;
    }

    /// <summary>Stops where it is, without calling the arrival callback.</summary>
    public virtual void StopMove()
    {
        if (curMap is null || !mMoving)
            return;
        var here = curMap.Position_To_MovePoint(position);
        MoveMark(here);
        curMoveTilePoint = here;
        InitNav();
    }

    /// <summary>Clears the callbacks and the path of any walk.</summary>
    public void InitNav()
    {
        (mOnMoving, mOnReached, mOnChangeBuildTilePoint) = (null, null, null);
        SetMoving(false);
    }

    /// <summary>Starts the model on the ground. Otherwise it would drop from the sky.</summary>
    protected void SkipDrop() => model?.SetAniState("Blank", 2);

    protected override void OnInitialize()
    {
        base.OnInitialize();
        bodySize = model?.bodySize ?? 0;
        mLifeTime = data.lifeTime;
        mFootStepController = Object.GetInChildren<FootStepController>();
        InitNav();
    }

    protected override void OnPlay()
    {
        base.OnPlay();
        if (curMap is not null)
        {
            curMoveTilePoint = curMap.Position_To_MovePoint(position);
            curBuildTilePoint = curMap.Position_To_BuildPoint(position, GridSpace.World);
            MoveMark(curMoveTilePoint);
        }
        angleH = 0;
        ApplyRotation();
    }

    protected override void OnSimulate(float deltaTime)
    {
        base.OnSimulate(deltaTime);
        if (mMoving)
            UpdateMove(deltaTime);
        if (curMap is not null)
            covered = team == curMap.team && curMap.IsCovered(curBuildTilePoint);
        if (data.lifeTime != 0 && (mLifeTime -= deltaTime) <= 0)
            DestructSelf();
    }

    protected override void OnTerminate()
    {
        SetMoving(false);
        base.OnTerminate();
    }

    protected override void OnDestructed(bool bySelf)
    {
        if (isPlaying)
            MoveMark(null);
        InitNav();
        base.OnDestructed(bySelf);
        Dispose();
    }

    PathStatus FindPath(Vector3 to)
    {
        var status = navigation.FindPath(position, to, mTriedPath);
        if (status != PathStatus.Invalid || navigation.FindNearest(position, Rescue) is not { } free)
            return status;
        position = free;
        return navigation.FindPath(position, to, mTriedPath);
    }

    /// <summary>Moves the unit's tile reservation to another tile.</summary>
    void MoveMark(Point2? to)
    {
        if (curMap is null || !NeedMark())
            return;
        curMap.RemoveMoveMark(mMoving ? mMoveTarget : curMoveTilePoint, actRef);
        if (to is { } point)
            curMap.AddMoveMark(point, actRef);
    }

    void SetMoving(bool moving)
    {
        mMoving = moving;
        model?.SetAniBool(ani_move, moving);
        if (moving)
            mFootStepController?.Play();
        else
            mFootStepController?.Stop();
    }

    /// <summary>Turns the unit into the next straight section of its path. Returns false if there is none.</summary>
    bool NextSegment()
    {
        if (++mNavPathTrackIndex + 1 >= mNavPath.Count)
            return false;
        var way = mNavPath[mNavPathTrackIndex + 1] - mNavPath[mNavPathTrackIndex];
        mNavPathTrackDistance = SimMath.Length(way);
        angleH = Math.AngleFromForward(way);
        mFootStepController?.SetAngle(angleH);
        return true;
    }

    void UpdateMove(float delta)
    {
        mOnMoving?.Invoke();
        mNavPathMoveDistance += GetStateValue(AFFECT_STATE.MOVEMENTSPEED) * delta;
        if (mNavPathMoveDistance >= mNavPathTrackDistance)
        {
            mNavPathMoveDistance -= mNavPathTrackDistance;
            if (!NextSegment())
            {
                Arrive();
                return;
            }
        }
        float share = mNavPathTrackDistance > 0 ? mNavPathMoveDistance / mNavPathTrackDistance : 1;
        position = SimMath.Lerp(mNavPath[mNavPathTrackIndex], mNavPath[mNavPathTrackIndex + 1], share);
        UpdateBuildTilePoint();
    }

    void Arrive()
    {
        position = mNavPath[^1];
        curMoveTilePoint = mMoveTarget;
        SetMoving(false);
        UpdateBuildTilePoint();
        mOnReached?.Invoke(mNavStatus == PathStatus.Complete);
    }

    void UpdateBuildTilePoint()
    {
        var before = mLastUncoveredPoint;
        mLastUncoveredPoint = curBuildTilePoint = curMap!.Position_To_BuildPoint(position, GridSpace.World);
        if (curBuildTilePoint != before)
            mOnChangeBuildTilePoint?.Invoke(curBuildTilePoint, before);
    }
}
