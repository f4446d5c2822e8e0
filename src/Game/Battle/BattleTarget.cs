using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The mark at the place where an aircraft is going to work. Its clip takes as long as the flight, and the mark disappears when
/// that is over.
/// </summary>
[OnlyShows]
public class BattleTarget : Component
{
    /// <summary>The length of the marks' clips in seconds.</summary>
    const float ClipSeconds = 2;

    float mSpeed = 1;

    public AircraftActor? actor { get; private set; }
    public Vector3 targetPos { get; private set; }

    public virtual void Play(AircraftActor aircraft, Vector3 target, float timeScale)
    {
        actor = aircraft;
        Object.Position = targetPos = target;
        aircraft.onReached += OnReached;
        aircraft.onDeadOrAlive += OnDeadOrAlive;
        mSpeed = ClipSeconds / MathF.Max(aircraft.GetReachDuration(), Clock.Step);
        SetTimeScale(timeScale);
    }

    public void SetTimeScale(float timeScale) => Object.Get<Animator>()?.Speed = mSpeed * timeScale;

    protected override void OnDisabled()
    {
        actor?.onReached -= OnReached;
        actor?.onDeadOrAlive -= OnDeadOrAlive;
        actor = null;
    }

    void OnReached(Actor aircraft) => this.Despawn();

    void OnDeadOrAlive(Actor aircraft, bool bySelf)
    {
        if (aircraft.isAlive)
            return;
        if (!bySelf)
            aircraft.PlayFx("MissileGuide_Bloken", targetPos);
        this.Despawn();
    }
}

public sealed class BattleTargetCircle : BattleTarget
{
    public override void Play(AircraftActor aircraft, Vector3 target, float timeScale)
    {
        base.Play(aircraft, target, timeScale);
        float radius = MathF.Max(1, aircraft.workingRadius);
        Object.LocalScale = new Vector3(radius, radius, 1); // it lies on its back
    }
}

public sealed class BattleTargetRect : BattleTarget
{
    public override void Play(AircraftActor aircraft, Vector3 target, float timeScale)
    {
        base.Play(aircraft, target, timeScale);
        var (field, rect) = (Object.Children[0], aircraft.workingRect);
        field.LocalPosition = new Vector3(rect.Center.X - target.X, 0.1f, rect.Center.Y - target.Z);
        field.LocalScale = new Vector3(rect.Width, 1, rect.Height);
    }
}

/// <summary>A mark that flashes where a tap was refused.</summary>
public sealed class BattleInvalidMark : Component
{
    const float TreeTops = 7;

    /// <summary>
    /// The point above the trees that covers a point of the ground on the screen: most refused clicks are in the woods.
    /// </summary>
    [OnlyShows]
    public static Vector3 AboveWoods(Vector3 ground)
    {
        var eye = Director.cam.ctrl.position;
        return eye.Y > TreeTops ? Vector3.Lerp(ground, eye, TreeTops / eye.Y) : ground;
    }

    public void Play(Vector3 pos)
    {
        Object.Position = AboveWoods(pos);
        Object.Get<Animator>()?.SetTrigger("Play");
    }
}
