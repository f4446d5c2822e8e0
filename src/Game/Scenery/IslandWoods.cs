using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>One randomly chosen plant, at a position in tiles from the corner of the grid.</summary>
public readonly record struct Sapling(Plant Kind, Vector2 Place, float Height, float Heading, float Size, float Variation)
{
    public Vector3 Position => new(Place.X, Height, Place.Y);

    /// <summary>Makes a renderer show the plant, at a position below its parent.</summary>
    public void Show(MeshRenderer renderer, ObstacleTileSet theme, Vector3 position)
    {
        renderer.Object.SetLocalPlacement(position, Angles.Rotation(0, Heading, 0), new Vector3(Size));
        (renderer.Mesh, renderer.Variation, renderer.Phase) = (theme.MeshOf(Kind), Variation, Place.X);
    }
}

/// <summary>
/// The plants of an island. Every place has its own random seed, so that trees stay where they are when a section beside them is
/// opened, and are the same ones when it closes again.
/// </summary>
[OnlyShows]
public static class IslandWoods
{
    const float Nearest = 1, Rim = -0.25f;
    const string TreeName = "tree";

    /// <summary>
    /// The number of trees that fit on an obstacle piece, and the spots on which they can stand, before the piece is rotated.
    /// </summary>
    static (int Count, Func<Vector2, bool> IsOnTop) RoomOn(TileSides side) => side switch
    {
        TileSides.Fill => (4, static _ => true),
        >= TileSides.BottomRightCorner and <= TileSides.TopLeftCorner => (3, static spot => spot.X >= 0 || spot.Y >= 0),
        TileSides.LeftEdge or TileSides.RightEdge or TileSides.TopEdge or TileSides.BottomEdge =>
            (2, static spot => spot.X >= Rim),
        _ => (1, static spot => spot.X >= Rim && spot.Y >= Rim),
    };

    /// <summary>Creates an object for each tree that a piece of closed ground can carry.</summary>
    public static void MakeRoom(SceneObject piece, TileSides side)
    {
        for (int i = 0; i < RoomOn(side).Count; i++)
            new SceneObject(TreeName, piece).Add<MeshRenderer>();
    }

    /// <summary>Shows the trees of the place where a piece lies now, except where another object stands.</summary>
    public static void Fill(ObstacleTileSet theme, SceneObject piece, TileSides side, Vector2 middle, List<SceneObject> others)
    {
        var isOnTop = RoomOn(side).IsOnTop;
        var chance = ChanceOf(middle);
        Span<Vector2> spots = stackalloc Vector2[piece.Children.Count];
        int found = 0, attempts = 30;
        foreach (var child in piece.Children)
        {
            if (child.Name != TreeName || child.Get<MeshRenderer>() is not { } renderer)
                continue;
            renderer.Mesh = null;
            while (attempts-- > 0)
            {
                var spot = new Vector2(chance.Range(-1.15f, 1.15f), chance.Range(-1.15f, 1.15f));
                if (!isOnTop(spot) || !IsClear(spots[..found], spot))
                    continue;
                var local = new Vector3(spot.X, IslandShape.HighGround, spot.Y);
                spots[found++] = spot;
                if (Tree(middle + Math.ToVector2YFlat(SimMath.Rotate(piece.LocalRotation, local)), chance) is { } tree
                    && IsClear(others, piece.ToWorld(local)))
                    tree.Show(renderer, theme, local);
                break;
            }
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

    static bool IsClear(List<SceneObject> others, Vector3 place)
    {
        foreach (var other in others)
        {
            float reach = other.Get<MeshRenderer>()?.Mesh?.Bounds.Extents.X ?? 0;
            if (Math.DistanceOnYFlat(other.Position, place) < reach + Nearest / 2)
                return false;
        }
        return true;
    }

    /// <summary>
    /// The tree at a place on high ground: pines, round and tall trees in broad regions, palms and gaps near the sea.
    /// </summary>
    public static Sapling? Tree(Vector2 place, RandomSource chance)
    {
        bool isNearSea = IslandShape.FromSquare(place, IslandShape.Middle, 0) < 0.2f;
        if (isNearSea && chance.Unit() < 0.2f)
            return null;
        float region = LandNoise.At(place, 0.018f) + 0.5f, stony = LandNoise.At(place + new Vector2(40, 9), 0.03f);
        float c = chance.Unit();
        var kind = isNearSea ? Seaside(c)
            : stony > 0.17f && c < 0.35f ? c < 0.06f ? Plant.Crag : Plant.Boulder
            : c > 0.93f ? Plant.Bush
            : region > 0.56f ? c < 0.8f ? Plant.TreePine : Plant.TreeTall
            : region < 0.36f ? c < 0.62f ? Plant.TreeTall : c < 0.86f ? Plant.TreeRound : Plant.TreeBlossom
            : c < 0.72f ? Plant.TreeRound : c < 0.86f ? Plant.TreeTall : Plant.TreePine;
        return Grow(kind, place, IslandShape.HighGround, chance, 0.85f, 1.25f);
    }

    static Plant Seaside(float c) => c < 0.52f ? Plant.TreePalm : c < 0.83f ? Plant.Bush : Plant.Boulder;

    /// <summary>The palms and stones on the beach.</summary>
    public static IEnumerable<Sapling> Coast(IslandShape shape)
    {
        const float width = LandMap.Size * LandMap.Texel;
        var low = shape.BareLand.Center - new Vector2(width / 2);
        var chance = ChanceOf(low);
        for (int i = 0; i < width * width * 0.159f; i++)
        {
            var place = low + new Vector2(chance.Unit(), chance.Unit()) * width;
            float shore = shape.BareLand.ShoreAt(place);
            if (shore is >= 0.9f and <= 6 && !(IslandShape.FromSquare(place, 31, 5) > -3 && shape.CliffAt(place) > -0.9f)
                && chance.Unit() > 0.45f)
                yield return Grow(Seaside(chance.Unit()), place, Landscape.HeightAt(shore), chance, 0.9f, 1.3f);
        }
    }

    /// <summary>The grass or flowers of a tile; they grow in loose groups, and half as dense on high ground.</summary>
    public static Sapling? Meadow(Point2 tile, bool isHigh)
    {
        var chance = ChanceOf(new Vector2(tile.x, tile.y));
        var place = new Vector2(tile.x + chance.Unit(), tile.y + chance.Unit());
        if (chance.Unit() > (isHigh ? 0.41f : 0.83f) || LandNoise.At(place, 0.09f) < 0.03f)
            return null;
        var kind = chance.Unit() < 0.16f ? Plant.Flowers : Plant.Tuft;
        return Grow(kind, place, isHigh ? IslandShape.HighGround : 0, chance, 0.8f, 1.3f);
    }

    static Sapling Grow(Plant kind, Vector2 place, float height, RandomSource chance, float smallest, float largest) =>
        new(kind, place, height, chance.Range(0f, 360f), chance.Range(smallest, largest), chance.Range(-0.5f, 0.5f));

    /// <summary>The random numbers of a place. They are the same on every machine, unlike .NET's hashes.</summary>
    public static RandomSource ChanceOf(Vector2 place) =>
        new((uint)((int)(place.X * 4 + 4096) * 73856093 ^ (int)(place.Y * 4 + 4096) * 19349663));
}
