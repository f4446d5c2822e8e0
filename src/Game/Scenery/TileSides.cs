using System.Collections.Immutable;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The look of a quarter of a closed section, by the sides on which there is open ground. At a corner only the section across is
/// open, at a link all but that one.
/// </summary>
public enum TileSides
{
    Blank, TopLeftEdge, TopEdge, TopRightEdge, LeftEdge, Fill, RightEdge, BottomLeftEdge, BottomEdge, BottomRightEdge,
    BottomRightCorner, BottomLeftCorner, TopRightCorner, TopLeftCorner, TopLeftLink, TopRightLink, BottomLeftLink,
    BottomRightLink,
}

/// <summary>The rule by which the edges of closed sections join. Quarters count left to right, bottom to top.</summary>
public static class TileSidesEx
{
    public static readonly ImmutableArray<string> Names = [.. Enum.GetNames<TileSides>()];
    public static readonly int Count = Names.Length;

    /// <summary>The look of each quarter, by which of its three neighbours are open.</summary>
    static readonly (TileSides Across, TileSides Beside, TileSides Above, TileSides All, TileSides AllButAcross)[] quarters =
    [
        (TileSides.BottomLeftCorner, TileSides.LeftEdge, TileSides.BottomEdge, TileSides.BottomLeftEdge,
            TileSides.BottomLeftLink),
        (TileSides.BottomRightCorner, TileSides.RightEdge, TileSides.BottomEdge, TileSides.BottomRightEdge,
            TileSides.BottomRightLink),
        (TileSides.TopLeftCorner, TileSides.LeftEdge, TileSides.TopEdge, TileSides.TopLeftEdge, TileSides.TopLeftLink),
        (TileSides.TopRightCorner, TileSides.RightEdge, TileSides.TopEdge, TileSides.TopRightEdge, TileSides.TopRightLink),
    ];

    /// <summary>
    /// Chooses the look for a quarter of a section in a grid, or in the ring around it, whose outer half shows nothing.
    /// </summary>
    public static TileSides Choose(Point2 section, int quarter, Point2 sections, Func<Point2, bool> isOpen)
    {
        var towards = Towards(quarter);
        var across = section + towards;
        if (isOpen(section) || across.x < -1 || across.y < -1 || across.x > sections.x || across.y > sections.y)
            return TileSides.Blank;
        var kinds = quarters[quarter];
        return (isOpen(section with { x = across.x }), isOpen(section with { y = across.y })) switch
        {
            (false, false) => isOpen(across) ? kinds.Across : TileSides.Fill,
            (true, false) => kinds.Beside,
            (false, true) => kinds.Above,
            (true, true) => isOpen(across) ? kinds.All : kinds.AllButAcross,
        };
    }

    static Point2 Towards(int quarter) => new(quarter % 2 * 2 - 1, quarter / 2 * 2 - 1);

    /// <summary>The vector from the middle of a section to that of one of its quarters.</summary>
    public static Vector2 OffsetOf(int quarter) =>
        new Vector2(Towards(quarter).x, Towards(quarter).y) * MapSection.OBSTACLE_PIECE_HALFSIZE;

    /// <summary>The middle of a quarter, in tiles from the corner of the grid.</summary>
    public static Vector2 MiddleOf(Point2 section, int quarter) =>
        IslandGrid.MiddleOf(section) * IslandGrid.Section + OffsetOf(quarter);

    /// <summary>
    /// The rotation of a piece. Pieces are modelled open to the left, or to the lower left, and rotated, so four of them serve
    /// for all sides.
    /// </summary>
    public static Quaternion Rotation(this TileSides side) => Angles.Rotation(0, side switch
    {
        TileSides.TopEdge or TileSides.TopLeftEdge or TileSides.TopLeftLink or TileSides.TopLeftCorner => 90,
        TileSides.RightEdge or TileSides.TopRightEdge or TileSides.TopRightLink or TileSides.TopRightCorner => 180,
        TileSides.BottomEdge or TileSides.BottomRightEdge or TileSides.BottomRightLink or TileSides.BottomRightCorner => 270,
        _ => 0,
    }, 0);
}

/// <summary>The plants and rocks of an island; each theme has its own look for all of them.</summary>
public enum Plant { TreeRound, TreeTall, TreePine, TreeBlossom, TreePalm, Bush, Boulder, Crag, Tuft, Flowers }

/// <summary>The closed ground of a theme: a piece for each of the <see cref="TileSides"/>, and the theme's plants.</summary>
public sealed class ObstacleTileSet : Asset
{
    [Setting] SceneObject[] plants = [];

    [field: Setting("tiles")] public SceneObject[] tiles { get; private set; } = [];

    public SceneObject? Get(TileSides side) => tiles.ElementAtOrDefault((int)side);

    public Mesh? MeshOf(Plant plant) => (int)plant < plants.Length ? plants[(int)plant]?.Get<MeshRenderer>()?.Mesh : null;
}
