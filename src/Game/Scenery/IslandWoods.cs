using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// What grows on an island. Every place has a chance of its own, so that trees stay where they are when a section beside them
/// is opened.
/// </summary>
public sealed class IslandWoods(IslandShape shape, Action<string, Vector3, float, float, float> put)
{
    const float Nearest = 1;

    /// <summary>Trees of one quarter of a closed section.</summary>
    /// <param name="middle">The quarter's middle.</param>
    /// <param name="count">How many fit.</param>
    /// <param name="isOnTop">Whether a spot, as the piece of ground lies before it is turned, is on the high ground.</param>
    /// <param name="heading">How the piece is turned.</param>
    public void Fill(Vector2 middle, int count, Func<Vector2, bool> isOnTop, float heading)
    {
        var chance = ChanceOf(middle);
        Span<Vector2> spots = stackalloc Vector2[count];
        int found = 0;
        for (int attempt = 0; attempt < 30 && found < count; attempt++)
        {
            var spot = new Vector2(chance.Range(-1.15f, 1.15f), chance.Range(-1.15f, 1.15f));
            if (!isOnTop(spot))
                continue;
            var (sin, cos) = MathF.SinCos(heading * SimMath.Radians);
            var place = middle + new Vector2(spot.X * cos + spot.Y * sin, spot.Y * cos - spot.X * sin);
            if (IsClear(spots[..found], place))
                Plant(spots[found++] = place, IslandShape.HighGround, chance);
        }
    }

    static bool IsClear(ReadOnlySpan<Vector2> taken, Vector2 place)
    {
        foreach (var other in taken)
        {
            if ((other - place).LengthSquared() < Nearest * Nearest)
                return false;
        }
        return true;
    }

    /// <summary>The tree, bush or rock of a place: pines, round and tall trees in broad regions, palms near the sea.</summary>
    public void Plant(Vector2 place, float height, RandomSource chance)
    {
        bool isNearSea = IslandShape.FromSquare(place, IslandShape.Middle, 0) < 0.2f;
        if (isNearSea && chance.Unit() < 0.2f)
            return;
        float region = LandNoise.At(place, 0.018f) + 0.5f, stony = LandNoise.At(place + new Vector2(40, 9), 0.03f);
        float c = chance.Unit();
        string kind = isNearSea ? Seaside(c)
            : stony > 0.17f && c < 0.35f ? c < 0.06f ? "Crag" : "Boulder"
            : c > 0.93f ? "Bush"
            : region > 0.56f ? c < 0.8f ? "TreePine" : "TreeTall"
            : region < 0.36f ? c < 0.62f ? "TreeTall" : c < 0.86f ? "TreeRound" : "TreeBlossom"
            : c < 0.72f ? "TreeRound" : c < 0.86f ? "TreeTall" : "TreePine";
        Put(kind, place, height, chance, 0.85f, 1.25f);
    }

    static string Seaside(float c) => c < 0.5f ? "TreePalm" : c < 0.85f ? "Bush" : "Boulder";

    /// <summary>Palms and stones on the sand all around.</summary>
    public void Coast(Vector2 low, Vector2 high)
    {
        var chance = ChanceOf(low);
        float tries = (high - low).X * (high - low).Y * 0.159f;
        for (int i = 0; i < tries; i++)
        {
            var place = new Vector2(chance.Range(low.X, high.X), chance.Range(low.Y, high.Y));
            float shore = shape.ShoreAt(place);
            bool isHigh = shape.CliffAt(place) > -0.9f && IslandShape.FromSquare(place, 31, 5) > -3;
            if (shore is >= 0.9f and <= 6 && !isHigh && chance.Unit() > 0.45f)
                Put(Coastal(chance.Unit()), place, Landscape.HeightAt(shore), chance, 0.9f, 1.3f);
        }
    }

    static string Coastal(float c) => c < 0.55f ? "TreePalm" : c < 0.8f ? "Bush" : "Boulder";

    /// <summary>Grass and flowers in loose groups, wherever the ground's height is known.</summary>
    public void Meadow(Func<Vector2, float?> heightAt)
    {
        for (int x = -3; x < IslandGrid.Size + 3; x++)
        {
            for (int z = -3; z < IslandGrid.Size + 3; z++)
            {
                var chance = ChanceOf(new Vector2(x, z));
                var place = new Vector2(x + chance.Unit(), z + chance.Unit());
                if (chance.Unit() > 0.83f || LandNoise.At(place, 0.09f) < 0.03f || heightAt(place) is not { } height)
                    continue;
                if (height == 0 || chance.Unit() < 0.5f)
                    Put(chance.Unit() < 0.16f ? "Flowers" : "Tuft", place, height, chance, 0.8f, 1.3f);
            }
        }
    }

    void Put(string kind, Vector2 place, float height, RandomSource chance, float smallest, float largest) =>
        put(
            kind, new Vector3(place.X, height, place.Y), chance.Range(0f, 360f), chance.Range(smallest, largest),
            chance.Range(-0.5f, 0.5f));

    public static RandomSource ChanceOf(Vector2 place) => new((uint)HashCode(place));

    /// <summary>The same on every machine, unlike the system's own.</summary>
    static int HashCode(Vector2 place) => (int)(place.X * 4 + 4096) * 73856093 ^ (int)(place.Y * 4 + 4096) * 19349663;
}
