using System.Numerics;

namespace Orvo.Game;

/// <summary>
/// Circles on the ground whose listeners are told which actors enter and leave. Only actors that move are checked again.
/// </summary>
public sealed partial class BattleSupervisor
{
    sealed class RangeWatch(RangeColliderListener listener)
    {
        public readonly RangeColliderListener Listener = listener;
        public readonly List<FSMActor> Inside = [];

        /// <summary>Set when the listener is unregistered. It gets no more calls, and is removed before the next pass.</summary>
        public bool IsOver;
    }

    readonly List<RangeWatch> mRangeCollisionList = [];
    readonly List<FSMActor> mMoving = [];

    public static bool IsPointedActor(ActorData data) => data.objectType is OBJECT_TYPE.UNIT or OBJECT_TYPE.AIRCRAFT;

    /// <summary>
    /// Whether an actor is inside a circle, edge included. Units and aircraft count as points, a building as its square.
    /// </summary>
    public bool IncludeInRange(Actor actor, float x, float z, float radius) => actor is BuildingActor building
        ? Math.IntersectCircleSquare(building.battleBounds, new Vector2(x, z), radius)
        : IsPointedActor(actor.data) && Math.IntersectCirclePoint(Math.ToVector2YFlat(actor.position), new Vector2(x, z), radius);

    public bool IncludeInRangeFlatY(Actor actor, Vector3 centre, float radius) =>
        IncludeInRange(actor, centre.X, centre.Z, radius);

    public bool IncludeInSphere(Actor actor, Vector3 centre, float radius) =>
        IsPointedActor(actor.data) && Math.IntersectSpherePoint(actor.position, centre, radius);

    /// <summary>Watches a listener's circle, and tells it at once of the actors that are already inside.</summary>
    public void RegisterRangeListener(RangeColliderListener listener)
    {
        var watch = new RangeWatch(listener);
        mRangeCollisionList.Add(watch);
        Check(watch, mFSMActorList);
    }

    /// <summary>Tells a listener once of the actors in its circle, without registering it.</summary>
    public void RunRangeListener(RangeColliderListener listener) => Check(new RangeWatch(listener), mFSMActorList);

    public void UnRegisterRangeListener(RangeColliderListener listener)
    {
        if (mRangeCollisionList.Find(watch => watch.Listener == listener && !watch.IsOver) is not { } known)
            return;
        known.IsOver = true;
        listener.OnRangeUnregistered(known.Inside);
    }

    /// <summary>Checks an actor against all circles again after it has landed or taken off.</summary>
    public void NotifyChangeMobility(FSMActor actor) => CheckRangeColliders(actor);

    public void CheckRangeColliders(FSMActor actor)
    {
        for (int i = 0; i < mRangeCollisionList.Count; i++)
            Check(mRangeCollisionList[i], mRangeCollisionList[i].Listener.GetCollider(), actor);
    }

    void UnregisterActorRangeCollider(FSMActor actor)
    {
        foreach (var watch in mRangeCollisionList)
            watch.Inside.Remove(actor);
    }

    void UpdateRangeColliders()
    {
        mRangeCollisionList.RemoveAll(static watch => watch.IsOver);
        mMoving.Clear();
        foreach (var unit in mUnits) // nobody else counts as moving
        {
            if (unit.isMoving)
                mMoving.Add(unit);
        }
        for (int i = 0; i < mRangeCollisionList.Count && mMoving.Count > 0; i++)
            Check(mRangeCollisionList[i], mMoving);
    }

    void Check(RangeWatch watch, List<FSMActor> actors)
    {
        var circle = watch.Listener.GetCollider();
        for (int i = 0; i < actors.Count; i++)
            Check(watch, circle, actors[i]);
    }

    void Check(RangeWatch watch, in RangeCollider circle, FSMActor actor)
    {
        bool isInside = IncludeInRangeFlatY(actor, circle.position, circle.range);
        if (watch.IsOver || isInside == (watch.Inside.Count > 0 && watch.Inside.Contains(actor))
            || !watch.Listener.Filtering(actor))
            return;
        if (isInside)
        {
            watch.Inside.Add(actor);
            watch.Listener.OnRangeEnter(actor);
        }
        else
        {
            watch.Inside.Remove(actor);
            watch.Listener.OnRangeLeave(actor);
        }
    }
}
