using System.Numerics;

namespace Orvo.Runtime;

/// <summary>A cyclic movement that begins when its component is activated.</summary>
public abstract class Cycle : Component, IAdvancing
{
    protected double Time { get; private set; }

    public virtual void Advance(float seconds) => Time += seconds;

    public abstract void Pose();

    protected internal override void OnEnabled() => Time = 0;
}

/// <summary>Rotates its object continuously, for wheels, propellers and rotors.</summary>
public sealed class Spinning : Cycle
{
    [Setting] Vector3 speed;
    Quaternion rest;

    /// <summary>The speed in degrees a second: forward, clockwise from above, to the right.</summary>
    public Vector3 Speed { get => speed; set => speed = value; }

    protected internal override void OnWake() => rest = Object.LocalRotation;

    public override void Pose()
    {
        float time = (float)(Time % 3600); // all speeds are whole numbers, so an hour is a whole number of turns
        Object.LocalRotation = SimMath.Multiply(rest, Angles.Rotation(speed.X * time, speed.Y * time, -speed.Z * time));
    }
}

/// <summary>Swings its object to and fro, for cranes, pumps and dishes.</summary>
public sealed class Swinging : Cycle
{
    [Setting] Rocking swing;
    Quaternion rest;
    float ahead;

    public Rocking Swing { get => swing; set => swing = value; }

    protected internal override void OnWake() => rest = Object.LocalRotation;

    public override void Advance(float seconds)
    {
        if (Time == 0) // neighbours of one kind do not swing as one
            ahead = Pacer is { } pacer ? pacer.Seed % 16 : Object.Position.X;
        base.Advance(seconds);
    }

    public override void Pose()
    {
        if (swing.Seconds <= 0)
            return;
        double part = (Time + ahead) / swing.Seconds % 1;
        float angle = swing.Degrees * SimMath.Sin((float)part * MathF.Tau + swing.Phase);
        var turn = new Vector3(swing.Axis == 0 ? angle : 0, swing.Axis == 1 ? angle : 0, swing.Axis == 2 ? angle : 0);
        Object.LocalRotation = SimMath.Multiply(rest, Angles.Rotation(turn));
    }
}
