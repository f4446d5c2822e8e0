using System.Numerics;
using System.Runtime.CompilerServices;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The course of an island's shore and of the edge of its high ground, as distances: above 0 is within. The town's square lies in
/// the middle, headlands join it softly, islets lie apart.
/// </summary>
public sealed class IslandShape : Asset
{
    /// <summary>A round piece of land, such as a headland or an islet.</summary>
    public sealed class Land
    {
        [field: Setting("x")] public float X { get; set; }
        [field: Setting("z")] public float Z { get; set; }
        [field: Setting("radius")] public float Radius { get; set; }
    }

    public const float Middle = IslandGrid.Size / 2f;

    /// <summary>The height of closed ground above the town.</summary>
    public const float HighGround = 0.7f;

    [field: Setting("headland")] public List<Land> Headlands { get; set; } = [];
    [field: Setting("islet")] public List<Land> Islets { get; set; } = [];

    /// <summary>
    /// The island's land with nothing painted on it. Creating it takes a while, once; any thread may ask for it.
    /// </summary>
    public LandMap BareLand => field ??= new LandMap(new Vector2(Middle), ShoreAt);

    internal IslandCollar Collar => field ??= new IslandCollar(this);

    /// <summary>The distance to the nearest shore.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)] // it ends before tiered compilation would optimise it
    public float ShoreAt(Vector2 place)
    {
        float shore = FromSquare(place, 32, 9);
        foreach (var headland in Headlands)
            shore = Join(shore, From(headland, place), 5);
        shore += LandNoise.At(place, 0.023f) * 3.2f;
        foreach (var islet in Islets)
            shore = MathF.Max(shore, From(islet, place) + LandNoise.At(place, 0.05f) * 2);
        return shore;
    }

    /// <summary>The distance to the cliff that ends the high ground, some way before the water.</summary>
    public float CliffAt(Vector2 place) => MathF.Min(
        FromSquare(place, 29.4f, 4) + MathF.Max(-0.5f, LandNoise.At(place, 0.031f) * 5),
        ShoreAt(place) - 1.9f + LandNoise.At(place, 0.04f) * 1.5f);

    /// <summary>How far inside a square around the middle a place lies, with rounded corners.</summary>
    public static float FromSquare(Vector2 place, float half, float round)
    {
        var beyond = Vector2.Abs(place - new Vector2(Middle)) - new Vector2(half - round);
        return round - Vector2.Max(beyond, Vector2.Zero).Length() - MathF.Min(MathF.Max(beyond.X, beyond.Y), 0);
    }

    static float From(Land land, Vector2 place) => land.Radius - (place - new Vector2(land.X, land.Z)).Length();

    /// <summary>A smooth maximum of two distances.</summary>
    static float Join(float a, float b, float softness)
    {
        float share = SimMath.Clamp01(0.5f + 0.5f * (a - b) / softness);
        return float.Lerp(b, a, share) + softness * share * (1 - share);
    }
}
