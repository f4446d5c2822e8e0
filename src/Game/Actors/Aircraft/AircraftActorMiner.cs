using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The sawmill's drone: flies to a place in the woods, hovers there, comes back and rests in its dock. It is only decoration.
/// </summary>
public sealed class AircraftActorMiner : FSMActor, ITownWorker
{
    /// <summary>
    /// The error in degrees and in height at which the drone counts as arrived, and the speed at which it climbs and settles.
    /// </summary>
    public const float angle_approx = 5, docking_approx = 0.2f, floating_delta = 0.4f;

    /// <summary>Seconds that the drone stays in the woods, and in the dock.</summary>
    public const float demand_min_duration = 3, demand_max_duration = 5, supply_duration = 5;

    public const string sound_supply_name = "signature_wooddron";

    /// <summary>The distance at which the drone begins to rise over a high building, and its speed up and down.</summary>
    const float Foresight = 5, Climb = 6;

    /// <summary>The distance and direction from which the drone leaves and arrives.</summary>
    static readonly Vector3 sweep = new(0, 0, 10);

    /// <summary>The parts of the drone's round.</summary>
    enum Leg { Out, Woods, Dock }

    BuildingActorProduce mHome = null!;
    IReadOnlyList<SceneObject> mTargets = [];
    bool mDocking;
    bool mWorking;
    Vector3 mStartPosition, mTargetPosition;
    float mFlown, mSpeed;

    public AircraftData aircraftData => (AircraftData)data;

    Vector3 dock => mHome.GetMuzzlePoint();
    Vector3 anySpot => mTargets.Count > 0 ? mTargets[whim.Range(0, mTargets.Count)].Position : dock + sweep;

    /// <summary>Lets the drone begin in its dock, or, if the mill is at work, perhaps in the woods.</summary>
    public void StartWork(BuildingActorProduce home, IReadOnlyList<SceneObject> targets)
    {
        (mHome, mTargets, mDocking) = (home, targets, false);
        bool isOut = home.producing && whim.Range(0, 2) == 1;
        Place(isOut ? anySpot : dock);
        angle = new Vector2(0, isOut ? whim.Range(0f, 360) : 0);
        ApplyRotation();
        model?.PlayShadowUpdates(home.curMap);
        PrepareSounds(sound_supply_name);
        Begin(isOut ? Leg.Woods : Leg.Dock);
    }

    /// <summary>
    /// Sets whether the mill is working. If so, the drone leaves at once; if not, it finishes its round and stays in the dock.
    /// </summary>
    public void Working(bool working)
    {
        mWorking = working;
        if (working)
            Begin(Leg.Out);
    }

    public void WorkPause()
    {
        visible = false;
        SetRenderIsDirtyImmediately();
        ClearStates();
    }

    public void WorkResume()
    {
        visible = mWorking = true;
        Begin(Leg.Out);
    }

    protected override void OnFrame(float deltaTime)
    {
        if (mDocking && mHome.Exists())
            Place(dock);
    }

    protected override void OnDestroyActor() => Object.SetActive(false);

    void Begin(Leg leg) => SwitchState(Rounds(leg));

    /// <summary>
    /// Flies one round after the other. A single coroutine does all of them, so that a town at rest allocates nothing.
    /// </summary>
    IEnumerator Rounds(Leg first)
    {
        for (var leg = first; ; leg = Leg.Out)
        {
            if (leg == Leg.Out)
            {
                mDocking = false;
                model?.SetAniBool("Engine", false); // a flight may have been cut off
                for (float t = 0, from = position.Y; t < 1;)
                {
                    t += fsmDeltaTime * floating_delta;
                    position = position with { Y = SimMath.Lerp(from, aircraftData.flightHeight, t) };
                    yield return null;
                }
                for (TakeOff(anySpot); FlyOn(fsmDeltaTime);)
                    yield return null;
            }
            if (leg != Leg.Dock)
            {
                for (float left = whim.Range(demand_min_duration, demand_max_duration); left > 0; left -= fsmDeltaTime)
                    yield return null;

                // The mill may be moved at any time: the drone waits until it is put down, and flies to its new place.
                for (var known = Point2.invalid; !mHome.isOnGround || mHome.centerPoint != known || !Settle(fsmDeltaTime);)
                {
                    if (mHome.isOnGround && mHome.centerPoint != known)
                    {
                        known = mHome.centerPoint;
                        for (TakeOff(dock with { Y = aircraftData.flightHeight }); FlyOn(fsmDeltaTime);)
                            yield return null;
                    }
                    yield return null;
                }
                (position, angle, aside) = (dock, Vector2.Zero, position - dock);
            }
            mDocking = true;
            PlaySound(sound_supply_name, Object);
            for (float left = supply_duration; left > 0 || !mWorking; left -= fsmDeltaTime)
            {
                Rise(0, fsmDeltaTime * floating_delta / Climb); // the last bit down into the dock
                yield return null;
            }
        }
    }

    /// <summary>Sinks and turns a little towards the dock. Returns true once the drone is there.</summary>
    bool Settle(float dt)
    {
        float height = dock.Y;
        Rise(0, dt);
        position = position with { Y = SimMath.Lerp(position.Y, height, dt * floating_delta) };
        if (MathF.Max(MathF.Abs(Angles.Between(angleV, 0)), MathF.Abs(Angles.Between(angleH, 0))) > angle_approx)
            angle = new Vector2(Angles.Lerp(angleV, 0, 2 * dt), Angles.Lerp(angleH, 0, dt));
        return MathF.Abs(height - position.Y) <= docking_approx;
    }

    void TakeOff(Vector3 to)
    {
        (mStartPosition, mTargetPosition, mFlown, mSpeed) = (position, to, 0, 0);
        model?.SetAniBool("Engine", true);
    }

    /// <summary>Flies on towards the target. Returns false once the drone has arrived.</summary>
    bool FlyOn(float dt)
    {
        var (from, to) = (mStartPosition, mTargetPosition);
        float length = 2 * sweep.Z + SimMath.Distance(from + sweep, to - sweep);
        if ((mFlown += mSpeed * dt) >= length)
        {
            model?.SetAniBool("Engine", false);
            position = to;
            return false;
        }
        float acceleration = aircraftData.acceleration > 0 ? aircraftData.acceleration : 1;
        bool brakes = mSpeed * mSpeed / (2 * acceleration) >= length - mFlown;
        mSpeed = SimMath.MoveTowards(mSpeed, brakes ? 0 : aircraftData.moveSpeed, acceleration * dt);
        position = At(mFlown / length);
        if (Stage.HasPicture)
            Rise(FindLift(), dt);
        angle = RotTowards(angle, Math.AngleVH(Vector3.UnitZ, At(mFlown / length + 0.1f) - position), dt);
        return true;

        Vector3 At(float t) => Math.Bezier(t, from, from + sweep, to - sweep, to);
    }

    /// <summary>How much higher the drone must be displayed for the buildings around it.</summary>
    [OnlyShows]
    float FindLift()
    {
        float lift = 0;
        for (int i = 0; i < Director.town.buildingCtrls.Count; i++)
        {
            var building = Director.town.buildingCtrls[i].actor;
            var way = Vector3.Abs(building.position - position) - new Vector3(building.bodySize + Foresight);
            if (way.X < 0 && way.Z < 0)
                lift = MathF.Max(lift, building.anchorPos.Y + ActorFactory.Overheight - position.Y);
        }
        return lift;
    }

    [OnlyShows]
    void Rise(float lift, float dt) => aside = Vector3.UnitY * SimMath.MoveTowards(aside.Y, lift, Climb * dt);
}
