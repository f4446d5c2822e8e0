using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// One particle. Position and velocity are in the space of its system. Size and colour are the initial ones; the system computes
/// the current ones.
/// </summary>
public struct Particle
{
    public Vector3 Position;
    public Vector3 Velocity;

    /// <summary>The rotation in degrees around each axis. A particle that faces the camera rotates around z alone.</summary>
    public Vector3 Rotation;

    /// <summary>The speed of the rotation in degrees a second.</summary>
    public float Turning;

    public Vector3 StartSize;
    public Colour StartColour;
    public float StartLifetime;
    public float RemainingLifetime;
    public uint Seed;

    /// <summary>The share of the particle's life that is over, 0 to 1.</summary>
    public readonly float Age => 1 - RemainingLifetime / StartLifetime;
}

/// <summary>The shape in which particles appear.</summary>
public enum ParticleShape
{
    /// <summary>One point, from which they fly in all directions.</summary>
    Point,

    /// <summary>The inside of a sphere, out of which they fly.</summary>
    Ball,

    /// <summary>The upper half of a sphere, out of which they fly.</summary>
    Dome,

    /// <summary>A disc, from which they fly upwards within an angle.</summary>
    Cone,

    /// <summary>A disc, along which they fly outwards.</summary>
    Disc,

    /// <summary>A box, in which they fly upwards.</summary>
    Box,
}

/// <summary>The space in which particles move after their birth.</summary>
public enum ParticleSpace
{
    /// <summary>The object's: they move with it.</summary>
    Local,

    /// <summary>The world's: they stay behind when the object moves on.</summary>
    World,
}

/// <summary>The rows of a sheet whose pictures a particle shows one after the other.</summary>
public enum SheetRows
{
    /// <summary>All pictures, row by row from the top.</summary>
    All,

    /// <summary>The pictures of one fixed row.</summary>
    One,

    /// <summary>The pictures of one row, chosen at random for each particle.</summary>
    Any,
}

/// <summary>
/// A place where code emits particles: a point of the world, and whether to spread them over the system's shape.
/// </summary>
public readonly record struct ParticleBirth(Vector3 Position, bool AppliesShape = false);
