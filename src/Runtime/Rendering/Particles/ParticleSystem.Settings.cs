using System.Numerics;

namespace Orvo.Runtime;

/// <summary>What a template says of its particles. Pairs are ranges: each particle takes its own value between the two.</summary>
public sealed partial class ParticleSystem
{
    /// <summary>Seconds of one round of births, and whether the next one follows.</summary>
    [Setting] float duration = 1;
    [Setting] bool loops = true;
    [Setting] float delay;
    [Setting] bool playsAtOnce = true;

    /// <summary>Begins as if it had played for a while.</summary>
    [Setting] bool isWarm;

    /// <summary>Births a second, births for each unit that its object moves, and bursts: their time and how many.</summary>
    [Setting] float rate;
    [Setting] float rateByWay;
    [Setting] Vector2[] bursts = [];
    [Setting] int most = 200;

    [Setting] ParticleShape shape;
    [Setting] float radius;
    [Setting] float angle = 20;
    [Setting] Vector3 extent;

    /// <summary>Only from the shape's rim or surface.</summary>
    [Setting] bool isHollow;

    [Setting] Vector2 life = Vector2.One;
    [Setting] Vector2 speed;
    [Setting] Vector2 width = Vector2.One;
    [Setting] Vector2 turn;
    [Setting] Vector2 turning;

    /// <summary>Turned around all axes from the beginning: for small solid things.</summary>
    [Setting] bool tumbles;

    [Setting] Colour colour = Colour.White;

    /// <summary>The other end of the range of colours, if there is one.</summary>
    [Setting] Colour? colourTo;

    /// <summary>Over the life: factors of size, colour and turning.</summary>
    [Setting] Curve? growth;
    [Setting] Gradient? colours;
    [Setting] Curve? turningOverLife;

    /// <summary>Speeds that are added along each axis over the life.</summary>
    [Setting] Curve? driftX;
    [Setting] Curve? driftY;
    [Setting] Curve? driftZ;

    /// <summary>Downwards, in units a second for each second.</summary>
    [Setting] float gravity;

    /// <summary>How fast the air slows them down, as a share a second, and how much of the scene's wind blows there.</summary>
    [Setting] float drag;
    [Setting] float wind;

    /// <summary>How much of their speed is left when they hit the ground; below 0 there is none.</summary>
    [Setting] float bounce = -1;

    [Setting] ParticleSpace space;
    [Setting] float simulationSpeed = 1;

    /// <summary>The same particles each time it begins; 0 makes others each time.</summary>
    [Setting] uint seed;

    /// <summary>A sheet's pictures across and down, which one over the life (0 to 1), how often, and in which row.</summary>
    [Setting] Vector2 tiles = Vector2.One;
    [Setting] Curve frames = Curve.Linear;
    [Setting] int cycles = 1;
    [Setting] SheetRows rows;
    [Setting] int sheetRow;

    public float SimulationSpeed { get => simulationSpeed; set => simulationSpeed = value; }

    /// <summary>The colour of those that are born from now on.</summary>
    public Colour StartColour
    {
        get => colour;
        set => (colour, colourTo) = (value, null);
    }

    /// <summary>How those that are born from now on are turned for the camera, in radians.</summary>
    public float StartRotation
    {
        get => turn.X * SimMath.Radians;
        set => turn = new Vector2(value * SimMath.Degrees);
    }

    public ParticleSpace Space => space;

    public bool HasSheet => tiles != Vector2.One;
    public int TilesAcross => int.Max(1, (int)tiles.X);
    public int TilesDown => int.Max(1, (int)tiles.Y);
    public SheetRows Rows => rows;
    public int SheetRow => sheetRow;
    public int Cycles => int.Max(1, cycles);
    public Curve Frames => frames;

    /// <summary>What is added to a particle's own velocity at a part of its life.</summary>
    public Vector3 DriftAt(float age) => new(driftX?.AtShare(age) ?? 0, driftY?.AtShare(age) ?? 0, driftZ?.AtShare(age) ?? 0);
}
