using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The clouds on the fog of a battle. <see cref="GridRenderer"/> paints the covered tiles flat; these give that floor height,
/// drift and a ragged edge. Each cloud belongs to one tile and goes with it, and shrinks so as not to hide uncovered ground.
/// </summary>
[OnlyShows]
public sealed class FogBank : Component
{
    /// <summary>Tiles between large clouds. Where the processor draws, their overlap is most of what a frame costs.</summary>
    const int Spacing = 4, RowSpacing = 3;

    /// <summary>
    /// How far a cloud may reach beyond the middle of the nearest woods' tile, and how far it stays away from that of an
    /// uncovered one.
    /// </summary>
    const float OverWoods = 1.3f, OffClearing = 0.1f;

    /// <summary>Distances to the fog's edge are measured up to this; no cloud is larger.</summary>
    public const float Far = 4;

    /// <summary>
    /// The distance from an edge within which small clouds lie on every other tile; right beside it, they lie on every tile.
    /// </summary>
    const float Fringe = 2;

    /// <summary>The speed at which a cloud shrinks, in its own radii a second.</summary>
    const float ShrinkSpeed = 1.8f;

    /// <summary>How far a cloud sways, and how much it swells, as shares of its radius.</summary>
    const float Sway = 0.16f, Swell = 0.07f;

    /// <summary>The sway is so slow that a cloud is moved only once in this many frames.</summary>
    const int Turns = 4;

    /// <summary>How much nearer to the camera a cloud beside the woods comes, to hide their cliff.</summary>
    const float OverCliff = 1.4f * IslandShape.HighGround;

    struct Cloud
    {
        public Point2 Tile;
        public Vector3 Home;
        public bool IsSmall;

        /// <summary>The cloud's radius: with room all around, as the fog allows it now, and as it is shown.</summary>
        public float Full, Wanted, Radius;

        /// <summary>The cloud's brightness: 0 in a valley between the banks, 1 on top of one.</summary>
        public float Light;

        public float Phase;
    }

    Map mMap = null!;
    Cloud[] mClouds = [];
    float[,] mToClearing = new float[0, 0], mToWoods = new float[0, 0];

    BillboardRenderer mRenderer => field ??= Object.Get<BillboardRenderer>()!;

    /// <summary>The clouds as they are drawn, in the map's space.</summary>
    public ReadOnlySpan<Billboard> shown => mRenderer.Items;

    /// <summary>
    /// Whether the clouds lie flat below the buildings. That is for the island's owner, whose buildings are shown in the fog too.
    /// </summary>
    public bool isLow { get => mRenderer.LiesFlat; set => mRenderer.LiesFlat = value; }

    public void Build(Map map)
    {
        mMap = map;
        (mToClearing, mToWoods) = (new float[map.size.x, map.size.y], new float[map.size.x, map.size.y]);
        Measure(mToWoods, static tile => !tile.isEnable);
        var chance = IslandWoods.ChanceOf(Vector2.Zero);
        List<Cloud> clouds = [];
        for (int y = 1; y < map.size.y; y += RowSpacing)
        {
            for (int x = y % 2 * Spacing / 2; x < map.size.x; x += Spacing)
                Add(new Point2(x, y), isSmall: false);
        }
        foreach (var tile in map.buildTiles)
            Add(tile.point, isSmall: true);

        mClouds = [.. clouds];
        var (low, high) = (PlaceOf(Vector2.Zero), PlaceOf(new Vector2(map.size.x, map.size.y)));
        mRenderer.Set([.. clouds.Select(BillboardOf)], Box.Between(low - new Vector3(Far), high + new Vector3(Far)));

        Billboard BillboardOf(Cloud cloud) => new()
        {
            Place = cloud.Home, Cell = (int)(chance.Unit() * mRenderer.Cells),
            Nearer = mToWoods[cloud.Tile.x, cloud.Tile.y] < Fringe ? OverCliff : 0,
        };

        Vector3 PlaceOf(Vector2 at) =>
            map.BuildPoint_To_Position(0, 0, GridSpace.Self) + new Vector3(at.X - 0.5f, 0, at.Y - 0.5f);

        void Add(Point2 tile, bool isSmall)
        {
            if (map.GetBuildTile(tile.x, tile.y) is not { isEnable: true })
                return;
            var at = new Vector2(tile.x + chance.Range(0.25f, 0.75f), tile.y + chance.Range(0.25f, 0.75f));
            float bank = SimMath.Clamp01(0.5f + 2.4f * LandNoise.At(at, 0.03f) + chance.Range(-0.15f, 0.15f));
            float toWoods = mToWoods[tile.x, tile.y];
            float radius = isSmall ? chance.Range(1.1f, 2f) : MathF.Min(2.6f + 0.5f * bank, toWoods + OverWoods);
            clouds.Add(new Cloud
            {
                Tile = tile, Home = PlaceOf(at) with { Y = GridRenderer.FogHeight }, IsSmall = isSmall, Full = radius,
                Light = bank, Phase = at.X * 0.35f + at.Y * 0.2f + chance.Range(0f, 2f), // a slow wave runs through them
            });
        }
    }

    /// <summary>Updates the clouds to the tiles that are covered now.</summary>
    /// <param name="atOnce">Whether the clouds jump to their new sizes; otherwise they dissolve.</param>
    public void Refresh(bool atOnce)
    {
        if (mClouds.Length == 0)
            return;
        Measure(mToClearing, static tile => tile is { isEnable: true, uncovered: true });
        foreach (ref var cloud in mClouds.AsSpan())
        {
            float toClearing = mToClearing[cloud.Tile.x, cloud.Tile.y];
            float toEdge = MathF.Min(toClearing, mToWoods[cloud.Tile.x, cloud.Tile.y]);
            bool isEveryOther = (cloud.Tile.x + cloud.Tile.y) % 2 == 0;
            bool shows = toClearing > 0 && (!cloud.IsSmall || toEdge == 1 || isEveryOther && toEdge <= Fringe);
            cloud.Wanted = shows ? MathF.Min(cloud.Full, toClearing - OffClearing) : 0;
        }
        if (atOnce)
            Advance(float.PositiveInfinity, all: true);
    }

    /// <summary>Dissolves all clouds within a circle of the world.</summary>
    public void Clear(Vector3 centre, float radius)
    {
        centre -= Object.Position;
        foreach (ref var cloud in mClouds.AsSpan())
        {
            if (Vector3.Distance(cloud.Home, centre) < radius + cloud.Radius)
                cloud.Wanted = 0;
        }
    }

    protected override void OnLateFrame() => Advance(Stage.Clock.Delta, all: false);

    void Advance(float seconds, bool all)
    {
        var mood = Stage.Parts.Get<ScenePicture>().Mood;
        float time = (float)(Stage.Clock.Time % 7200), step = seconds * ShrinkSpeed;
        long turn = Stage.Clock.Frame % Turns;
        var billboards = mRenderer.Items;
        for (int i = 0; i < mClouds.Length; i++)
        {
            ref var cloud = ref mClouds[i];
            if (!all && cloud.Radius == cloud.Wanted && (cloud.Radius == 0 || i % Turns != turn))
                continue;
            cloud.Radius = float.Clamp(cloud.Wanted, cloud.Radius - step * cloud.Full, cloud.Radius + step * cloud.Full);
            Show(cloud, mood, time, ref billboards[i]);
        }
    }

    static void Show(in Cloud cloud, Mood mood, float time, ref Billboard billboard)
    {
        var (sin, cos) = MathF.SinCos(time * 0.55f - cloud.Phase);
        float left = cloud.Wanted > 0 ? 1 : cloud.Radius / cloud.Full; // a dissolving cloud rises and fades
        billboard.Place = cloud.Home + new Vector3(sin, 0, -0.6f * cos) * (Sway * cloud.Radius) + Vector3.UnitY * (1 - left);
        billboard.Radius = cloud.Radius * (1 + Swell * cos);
        billboard.Top = Colour.Lerp(mood.CloudShade, mood.Cloud, 0.62f + 0.38f * cloud.Light).WithAlpha(left);
        billboard.Bottom = Colour.Lerp(mood.CloudShade, mood.Cloud, 0.45f * cloud.Light).WithAlpha(left);
    }

    /// <summary>
    /// Computes for each tile the distance to the nearest tile of a kind, in one sweep forwards and one backwards.
    /// </summary>
    void Measure(float[,] distance, Func<TileB, bool> isOfKind)
    {
        const float Diagonal = 1.4f;
        int width = distance.GetLength(0), height = distance.GetLength(1);
        for (int x = 0; x < width; x++)
        {
            for (int y = 0; y < height; y++)
                distance[x, y] = isOfKind(mMap.buildTiles[x, y]) ? 0 : Nearest(x, y, -1, Far);
        }
        for (int x = width - 1; x >= 0; x--)
        {
            for (int y = height - 1; y >= 0; y--)
                distance[x, y] = Nearest(x, y, 1, distance[x, y]);
        }

        float Nearest(int x, int y, int side, float known) => MathF.Min(
            MathF.Min(known, 1 + MathF.Min(At(x + side, y), At(x, y + side))),
            Diagonal + MathF.Min(At(x + side, y - 1), At(x + side, y + 1)));

        // The area beyond the map counts as woods.
        float At(int x, int y) => (uint)x < width && (uint)y < height ? distance[x, y] : distance == mToWoods ? 0 : Far;
    }
}
