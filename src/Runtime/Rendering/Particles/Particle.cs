using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// One particle. Place and velocity are in the space of its system. Size and colour are those it was born with; what they are
/// now, its system tells.
/// </summary>
public struct Particle
{
    public Vector3 Position;
    public Vector3 Velocity;

    /// <summary>Degrees around each axis. One that faces the camera turns around z alone.</summary>
    public Vector3 Rotation;

    /// <summary>Degrees a second.</summary>
    public float Turning;

    public Vector3 StartSize;
    public Colour StartColour;
    public float StartLifetime;
    public float RemainingLifetime;
    public uint Seed;

    /// <summary>How much of its life is over, 0 to 1.</summary>
    public readonly float Age => 1 - RemainingLifetime / StartLifetime;
}

/// <summary>Where particles are born.</summary>
public enum ParticleShape
{
    /// <summary>In one point, flying anywhere.</summary>
    Point,

    /// <summary>Within a ball, flying out of it.</summary>
    Ball,

    /// <summary>Within the upper half of a ball, flying out of it.</summary>
    Dome,

    /// <summary>On a disc, flying upwards within an angle.</summary>
    Cone,

    /// <summary>On a disc, flying outwards along it.</summary>
    Disc,

    /// <summary>Within a box, flying upwards.</summary>
    Box,
}

/// <summary>What particles move with after their birth.</summary>
public enum ParticleSpace
{
    /// <summary>Their object.</summary>
    Local,

    /// <summary>Nothing: they stay behind when it moves on.</summary>
    World,
}

/// <summary>Which pictures of a sheet a particle shows one after the other.</summary>
public enum SheetRows
{
    /// <summary>All, row by row from the top.</summary>
    All,

    /// <summary>Those of one row.</summary>
    One,

    /// <summary>Those of one row, another for each particle.</summary>
    Any,
}

/// <summary>Where code lets particles appear: a point of the world, and whether the system's shape lies around it.</summary>
public readonly record struct ParticleBirth(Vector3 Position, bool AppliesShape = false);
