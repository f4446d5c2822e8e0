using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// The settings of a template for its particles. Pairs are ranges: each particle gets its own value between the two.
/// </summary>
public sealed partial class ParticleSystem
{
    /// <summary>The duration of emission in seconds, and whether it repeats.</summary>
    [Setting] float duration = 1;
    [Setting] bool loops = true;
    [Setting] float delay;
    [Setting] bool playsAtOnce = true;

    /// <summary>Whether the system begins as if it had already played for a while.</summary>
    [Setting] bool isWarm;

    /// <summary>
    /// The number of births a second, that for each unit of the object's movement, and bursts with their time and number.
    /// </summary>
    [Setting] float rate;
    [Setting] float rateByWay;
    [Setting] Vector2[] bursts = [];
    [Setting] int most = 200;

    [Setting] ParticleShape shape;
    [Setting] float radius;
    [Setting] float angle = 20;
    [Setting] Vector3 extent;

    /// <summary>Whether particles appear only on the shape's rim or surface.</summary>
    [Setting] bool isHollow;

    [Setting] Vector2 life = Vector2.One;
    [Setting] Vector2 speed;
    [Setting] Vector2 width = Vector2.One;
    [Setting] Vector2 turn;
    [Setting] Vector2 turning;

    /// <summary>Whether particles begin with a random rotation around all axes, for small solid ones.</summary>
    [Setting] bool tumbles;

    [Setting] Colour colour = Colour.White;

    /// <summary>The other end of the range of colours, if there is one.</summary>
    [Setting] Colour? colourTo;

    /// <summary>Factors of size, colour and rotation speed over the particle's life.</summary>
    [Setting] Curve? growth;
    [Setting] Gradient? colours;
    [Setting] Curve? turningOverLife;

    /// <summary>Additional speeds along each axis over the particle's life.</summary>
    [Setting] Curve? driftX;
    [Setting] Curve? driftY;
    [Setting] Curve? driftZ;

    /// <summary>The downward acceleration, in units a second for each second.</summary>
    [Setting] float gravity;

    /// <summary>
    /// The share of their speed that particles lose in a second, and the share of the scene's wind that moves them.
    /// </summary>
    [Setting] float drag;
    [Setting] float wind;

    /// <summary>The share of their speed that particles keep when they hit the ground; below 0 there is no ground.</summary>
    [Setting] float bounce = -1;

    [Setting] ParticleSpace space;
    [Setting] float simulationSpeed = 1;

    /// <summary>The random seed, with which the particles are the same each time; 0 for different ones each time.</summary>
    [Setting] uint seed;

    /// <summary>
    /// The columns and rows of a sheet of pictures, the picture over the particle's life (0 to 1), the number of repetitions, and
    /// the row.
    /// </summary>
    [Setting] Vector2 tiles = Vector2.One;
    [Setting] Curve frames = Curve.Linear;
    [Setting] int cycles = 1;
    [Setting] SheetRows rows;
    [Setting] int sheetRow;

    public float SimulationSpeed { get => simulationSpeed; set => simulationSpeed = value; }

    /// <summary>The colour of particles that appear from now on.</summary>
    public Colour StartColour
    {
        get => colour;
        set => (colour, colourTo) = (value, null);
    }

    /// <summary>The rotation towards the camera of particles that appear from now on, in radians.</summary>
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

    /// <summary>The velocity that is added to a particle's own at a part of its life.</summary>
    public Vector3 DriftAt(float age) => new(driftX?.AtShare(age) ?? 0, driftY?.AtShare(age) ?? 0, driftZ?.AtShare(age) ?? 0);
}
