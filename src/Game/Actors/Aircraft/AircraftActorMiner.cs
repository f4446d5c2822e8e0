using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The sawmill's drone: flies to a place in the woods, hovers there, comes back and rests in its dock. Only for the eye.
/// </summary>
public sealed class AircraftActorMiner : FSMActor, ITownWorker
{
    /// <summary>Degrees and height that are near enough, and how fast it climbs and settles.</summary>
    public const float angle_approx = 5, docking_approx = 0.2f, floating_delta = 0.4f;

    /// <summary>Seconds in the woods, and in the dock.</summary>
    public const float demand_min_duration = 3, demand_max_duration = 5, supply_duration = 5;

    public const string sound_supply_name = "signature_wooddron";

    /// <summary>It leaves and arrives flying this way.</summary>
    static readonly Vector3 sweep = new(0, 0, 10);

    BuildingActorProduce mHome = null!;
    IReadOnlyList<SceneObject> mTargets = [];
    bool mDocking;
    bool mWorking;
    bool mIsOnRound;

    public AircraftData aircraftData => (AircraftData)data;

    Vector3 dock => mHome.GetMuzzlePoint();
    Vector3 anySpot => mTargets.Count > 0 ? mTargets[whim.Range(0, mTargets.Count)].Position : dock + sweep;

    /// <summary>Begins in its dock, or, if the mill is at work, perhaps in the woods.</summary>
    public void StartWork(BuildingActorProduce home, IReadOnlyList<SceneObject> targets)
    {
        (mHome, mTargets, mDocking) = (home, targets, false);
        bool isOut = home.producing && whim.Range(0, 2) == 1;
        Place(isOut ? anySpot : dock);
        angle = new Vector2(0, isOut ? whim.Range(0f, 360) : 0);
        ApplyRotation();
        model?.PlayShadowUpdates(home.curMap);
        Begin(isOut ? Hover() : Rest());
    }

    /// <summary>A round that has begun is flown to its end either way.</summary>
    public void Working(bool working)
    {
        mWorking = working;
        if (working && !mIsOnRound && visible)
            Begin(GoToSpot());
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
        Begin(GoToSpot());
    }

    protected override void OnFrame(float deltaTime)
    {
        if (mDocking && mHome.Exists())
            Place(dock);
    }

    protected override void OnDestroyActor() => Object.SetActive(false);

    void Begin(IEnumerator routine)
    {
        mIsOnRound = true;
        SwitchState(routine);
    }

    IEnumerator GoToSpot()
    {
        mDocking = false;
        float from = position.Y;
        for (float t = 0; t < 1;)
        {
            t += fsmDeltaTime * floating_delta;
            position = position with { Y = SimMath.Lerp(from, aircraftData.flightHeight, t) };
            yield return null;
        }
        yield return Fly(anySpot);
        SetState(Hover());
    }

    IEnumerator Hover()
    {
        yield return WaitforSec(whim.Range(demand_min_duration, demand_max_duration));
        SetState(GoBack());
    }

    /// <summary>The mill may be moved at any time: it waits until that stands again, and flies after it.</summary>
    IEnumerator GoBack()
    {
        var known = Point2.invalid;
        while (true)
        {
            if (!mHome.isOnGround)
            {
                yield return null;
            }
            else if (mHome.centerPoint != known)
            {
                known = mHome.centerPoint;
                yield return Fly(dock with { Y = aircraftData.flightHeight });
            }
            else if (Settle(fsmDeltaTime))
            {
                break;
            }
            else
            {
                yield return null;
            }
        }
        (position, angle) = (dock, Vector2.Zero);
        SetState(Rest());
    }

    /// <summary>Sinks and turns a little towards the dock; true once it is there.</summary>
    bool Settle(float dt)
    {
        float height = dock.Y;
        position = position with { Y = SimMath.Lerp(position.Y, height, dt * floating_delta) };
        if (MathF.Max(MathF.Abs(Angles.Between(angleV, 0)), MathF.Abs(Angles.Between(angleH, 0))) > angle_approx)
            angle = new Vector2(Angles.Lerp(angleV, 0, 2 * dt), Angles.Lerp(angleH, 0, dt));
        return MathF.Abs(height - position.Y) <= docking_approx;
    }

    IEnumerator Rest()
    {
        mDocking = true;
        PlaySound(sound_supply_name, Object);
        yield return WaitforSec(supply_duration);
        mIsOnRound = mWorking;
        if (mWorking)
            SetState(GoToSpot());
    }

    IEnumerator Fly(Vector3 to)
    {
        model?.SetAniBool("Engine", true);
        var from = position;
        float acceleration = aircraftData.acceleration > 0 ? aircraftData.acceleration : 1;
        float length = 2 * sweep.Z + SimMath.Distance(from + sweep, to - sweep), flown = 0, speed = 0;
        while ((flown += speed * fsmDeltaTime) < length)
        {
            bool brakes = speed * speed / (2 * acceleration) >= length - flown;
            speed = SimMath.MoveTowards(speed, brakes ? 0 : aircraftData.moveSpeed, acceleration * fsmDeltaTime);
            position = At(flown / length);
            angle = RotTowards(angle, Math.AngleVH(Vector3.UnitZ, At(flown / length + 0.1f) - position), fsmDeltaTime);
            yield return null;
        }
        model?.SetAniBool("Engine", false);
        position = to;

        Vector3 At(float t) => Math.Bezier(t, from, from + sweep, to - sweep, to);
    }
}
