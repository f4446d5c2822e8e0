/*
 * Builds the island's scenery once at the start, then works out the camera's orbit from the clock
 * alone at each animation step.
 */
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The island behind the title, with a camera that goes round it slowly.</summary>
public sealed class TitleIsland : Component
{
    const float SecondsRound = 240, Pitch = 24, Distance = 62, FirstHeading = 45;

    static readonly Vector3 middle = new(12, 3.5f, 22);

    Camera eye = null!;
    IslandScenery? island;

    /// <summary>Called once there is something to see.</summary>
    public Action? Stands { get; set; }

    protected override void OnWake() => eye = new SceneObject("eye", Object).Add(new Camera { Near = 4, Far = 560, FieldOfView = 32, Enabled = false });

    protected override void OnEnabled() => Director.cam.ctrl.main.Enabled = false;

    protected override void OnDisabled() => Director.cam.ctrl.main.Enabled = true;

    protected override void OnStart()
    {
        var assets = Assets.Current;
        island = new IslandScenery(assets.Resource<IslandPlan>("island")!, new ModelShelf(assets.BuiltIn!).Get, Object);
        // The eye was created disabled, so it shows nothing before the scenery is built.
        eye.Enabled = true;
        Stands?.Invoke();
    }

    protected override void OnAnimate()
    {
        // At 60 seconds the fraction is 0.25, which gives 45 + 90 = 135 degrees.
        float heading = FirstHeading + (float)(Stage.Clock.Time / SecondsRound % 1) * 360;
        eye.Object.Rotation = Angles.Rotation(Pitch, heading, 0);
        // Needs the rotation set just before: stepping back along the new view direction keeps the
        // middle centred.
        eye.Object.Position = middle - eye.Forward * Distance;
    }
}
