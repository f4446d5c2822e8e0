using System.Numerics;

namespace Orvo.Runtime;

/// <summary>Turns its object all the time: wheels, screws, rotors.</summary>
public sealed class Spinning : Component
{
    [Setting] Vector3 speed;
    Quaternion rest;

    /// <summary>Degrees a second forward, clockwise from above, to the right.</summary>
    public Vector3 Speed { get => speed; set => speed = value; }

    protected internal override void OnWake() => rest = Object.LocalRotation;

    protected internal override void OnAnimate()
    {
        float time = (float)(Stage.Clock.Time % 3600); // all speeds are whole numbers, so an hour is a whole number of turns
        Object.LocalRotation = SimMath.Multiply(rest, Angles.Rotation(speed.X * time, speed.Y * time, -speed.Z * time));
    }
}

/// <summary>Swings its object to and fro: cranes, pumps, dishes.</summary>
public sealed class Swinging : Component
{
    [Setting] Rocking swing;
    Quaternion rest;
    float ahead;

    public Rocking Swing { get => swing; set => swing = value; }

    protected internal override void OnWake() => rest = Object.LocalRotation;

    protected internal override void OnStart() => ahead = Object.Position.X; // neighbours of one kind do not swing as one

    protected internal override void OnAnimate()
    {
        if (swing.Seconds <= 0)
            return;
        double part = (Stage.Clock.Time + ahead) / swing.Seconds % 1;
        float angle = swing.Degrees * SimMath.Sin((float)part * MathF.Tau + swing.Phase);
        var turn = new Vector3(swing.Axis == 0 ? angle : 0, swing.Axis == 1 ? angle : 0, swing.Axis == 2 ? angle : 0);
        Object.LocalRotation = SimMath.Multiply(rest, Angles.Rotation(turn));
    }
}
