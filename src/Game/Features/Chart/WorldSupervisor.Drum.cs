using System.Numerics;

namespace Orvo.Game;

/// <summary>The movement of the drum: dragging, inertia after the release, and the return from beyond its ends.</summary>
public sealed partial class WorldSupervisor
{
    const float WorldMapRotationSpeed = 1.8f, ElapsedSpeed = 10, ElapsedRotationX_Max = 80;

    /// <summary>
    /// In degrees a second: how much the swing loses in a frame, and how fast the drum returns from beyond an end.
    /// </summary>
    const float Friction = 0.5f, SwingBack = 10;

    /// <summary>The frame length for which the drum's size keeps a dragging finger on the same spot of the water.</summary>
    const float DragFrame = 1 / 60f;

    /// <summary>
    /// The degrees in one frame, and in total, by which a press must turn the drum to count as a drag and not as a tap.
    /// </summary>
    const float FastDrag = 1, LongDrag = 2;

    /// <summary>
    /// The swing for a unit of the wheel's zoom: a notch goes half the way to the next island. As in a list, rolling the wheel
    /// away brings what lies above.
    /// </summary>
    const float WheelSwing = 4;

    float mWorldMapRotationX;

    /// <summary>The swing, in degrees a second towards the first stage.</summary>
    float mElapsedRotationX;

    Vector3 mMoveDelta;
    float mDragged;

    /// <summary>Called when the drum has turned.</summary>
    public Action? OnUpdateWorld3dUI;

    /// <summary>Whether the press is a drag, which opens no island.</summary>
    public bool IsWorldMapPressed { get; set; }

    /// <summary>Whether the drum is turning by itself and not by the player's input.</summary>
    public bool isWorldRotationAni { get; set; }

    float MaxRotationX => Stages[^1].data.rotationX;

    public void Update(float deltaTime)
    {
        if (world is not { Object.Active: true } || isWorldRotationAni)
            return;
        var input = Kernel.input;
        if (input.clickable)
            IsWorldMapPressed = false;
        if (Director.tutorial.tutorialUseStepId == TutorialSupervisor.TutorialStep.NewStep6)
            return;
        if (input.pressed && !input.pinching)
        {
            Drag(input.position - input.deltaPos, input.position);
            return;
        }
        mDragged = 0;
        mElapsedRotationX = Limited(mElapsedRotationX - input.deltaScroll * WheelSwing);
        Coast(deltaTime);
    }

    /// <summary>Brings a stage of the level on show to the top, and lets the drum rest there.</summary>
    public void WorldMapRotationX(uint id)
    {
        mElapsedRotationX = 0;
        TurnTo(AngleOf(id));
    }

    public float AngleOf(uint id) => Find(Stages, id)?.data.rotationX ?? mWorldMapRotationX;

    public void TurnTo(float angle)
    {
        mWorldMapRotationX = angle;
        world?.UpdateWorldMapRotationX(angle);
        OnUpdateWorld3dUI?.Invoke();
        WorldMapBgCheck();
        WorldMapStageCheck();
    }

    void Drag(Vector3 from, Vector3 to)
    {
        var eye = Director.cam.ctrl;
        if (eye.GetRayPosWorldMap(from, out var before) && eye.GetRayPosWorldMap(to, out var now))
            mMoveDelta = before - now;
        float last = mWorldMapRotationX;
        TurnTo(float.Clamp(last + mMoveDelta.Y * DragFrame * WorldMapRotationSpeed, 0, MaxRotationX));
        float turned = last - mWorldMapRotationX;
        mElapsedRotationX = Limited(turned * ElapsedSpeed);
        mDragged += float.Abs(turned);
        IsWorldMapPressed |= float.Abs(turned) > FastDrag || mDragged > LongDrag;
    }

    void Coast(float deltaTime)
    {
        if (float.Abs(mElapsedRotationX) < 1)
            return;
        mElapsedRotationX -= float.CopySign(Friction, mElapsedRotationX);
        float angle = mWorldMapRotationX - mElapsedRotationX * float.Min(deltaTime, 4 * DragFrame); // a stall must not fling it
        if (angle <= 0)
            mElapsedRotationX = -SwingBack;
        else if (angle >= MaxRotationX)
            mElapsedRotationX = SwingBack;
        TurnTo(angle);
    }

    static float Limited(float swing) => float.Clamp(swing, -ElapsedRotationX_Max, ElapsedRotationX_Max);
}
