using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The living island behind the title, with a camera that circles it slowly. All its assets are built into the program.
/// </summary>
public sealed class TitleIsland : Component
{
    [Setting] Vector3 target = new(16, 0, 22);
    [Setting] float distance = 62;
    [Setting] float pitch = 36;
    [Setting] float heading = 45;
    [Setting] float secondsAround = 240;
    double start;

    /// <summary>The camera that shows the island.</summary>
    public Camera Camera { get; private set; } = null!;

    /// <summary>The point that the camera looks at, and its distance from that point.</summary>
    public Vector3 Target { get => target; set => target = value; }
    public float Distance { get => distance; set => distance = value; }

    /// <summary>The angle at which the camera looks down, and the direction in which it looks at first, in degrees.</summary>
    public float Pitch { get => pitch; set => pitch = value; }
    public float Heading { get => heading; set => heading = value; }

    /// <summary>The seconds in which the camera circles the island once; with 0 it stands still.</summary>
    public float SecondsAround { get => secondsAround; set => secondsAround = value; }

    /// <summary>Called when the island is ready. If set, the island is built over several frames to keep them short.</summary>
    public Action? Stands { get; set; }

    protected override void OnWake() => Camera = new SceneObject("view", Object).Add(new Camera { Enabled = false });

    protected override void OnStart() => StartTask(Make());

    IEnumerator Make()
    {
        yield return null;
        if (Assets.Current.BuiltIn is not { } builtIn || builtIn.Find<IslandPlan>("island") is not { } plan)
            yield break;
        yield return null;
        var shelf = new ModelShelf(builtIn);
        yield return null;
        var town = new PlannedTown(plan, shelf, Object);
        if (Stands is null)
            town.MakeNow();
        else
            yield return town.MakeSlowly();
        start = Stage.Clock.Time;
        Camera.Enabled = true;
        Stands?.Invoke();
    }

    protected override void OnLateFrame()
    {
        float turned = secondsAround > 0 ? (float)((Stage.Clock.Time - start) / secondsAround % 1) * 360 : 0;
        var view = Camera.Object;
        var size = Camera.TargetSize;
        float away = distance * MathF.Max(1, 16 / 9f * size.Y / size.X); // high windows see as much from side to side
        view.LocalRotation = Angles.Rotation(pitch, heading + turned, 0);
        view.LocalPosition = target - SimMath.Rotate(view.LocalRotation, Vector3.UnitZ) * away;
        Camera.Near = 0.12f * away;
        Camera.Far = 4 * away + 400;
    }
}
