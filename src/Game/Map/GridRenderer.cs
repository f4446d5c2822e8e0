using System.Numerics;
using System.Runtime.InteropServices;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Shows a set of tiles with a soft edge: the free ones of a town, the fog of a battle. It is one mesh with a quad on each corner
/// of the grid; which of the four tiles around a corner are set chooses its cell of a texture of 4 x 4.
/// </summary>
[OnlyShows]
public sealed class GridRenderer : Component
{
    /// <summary>The inset of the fog within its texture cells. Without it, the soft edges would sample the next cell.</summary>
    public const float TEXTURE_MAGIC_DELTA = 0.02f;

    const int Corners = 4;
    const float Cell = 0.25f;

    /// <summary>
    /// The fog's height above the grass, and how far it sinks where buildings show, so as not to hide their plinths.
    /// </summary>
    public const float FogHeight = 0.42f, Sinking = 0.26f;

    const float TileHeight = 0.05f;

    [Setting] Material? buildMtrl, battleMtrl, battleDispMtrl;
    [Setting] float uncoverSpeed = 20;
    [Setting] ParticleSystem? breakFx;
    [Setting] int breakFxParticleCount;
    [Setting] FogBank? clouds;

    readonly Mesh mMesh = new();
    readonly List<Point2> mUpdateGrids = new(128);
    bool[,] mIsQueued = new bool[0, 0];
    OrvoC.MapType mType;
    int mXSize = 50, mYSize = 50;
    Map mMap = null!;
    bool mApplyAll, mDisappearFxPlaying;
    float mDisappearRadius;

    static ReadOnlySpan<uint> Triangles => [1, 2, 0, 1, 0, 3];

    MeshRenderer mRenderer => field ??= Object.Get<MeshRenderer>()!;

    public bool visible
    {
        get => mRenderer.Enabled;
        set
        {
            mRenderer.Enabled = value;
            clouds?.Object.SetActive(value && mType == OrvoC.MapType.Battle);
        }
    }

    protected override void OnWake() => mRenderer.SortingLayer = LayerHelper.S_GRID;

    public void Initialize(int xs, int ys, Map map, OrvoC.MapType type)
    {
        (mXSize, mYSize, mMap, mType) = (xs, ys, map, type);
        GenMesh();
        if (type == OrvoC.MapType.Battle && Stage.HasPicture)
            clouds?.Build(map);
        Use(type == OrvoC.MapType.Battle ? battleMtrl : buildMtrl);
        ApplyGrids();
        UpdateMesh();
    }

    /// <summary>
    /// Uses a copy of the material, so that this island's light and hole in the fog do not carry over to the next.
    /// </summary>
    void Use(Material? material)
    {
        if (material is not null)
            mRenderer.SharedMaterial = material;
        var mood = Stage.Parts.Get<ScenePicture>().Mood;
        if (mType == OrvoC.MapType.Battle)
            mRenderer.Material.Colour = Colour.Lerp(mood.CloudShade, mood.Cloud, 0.25f);
        breakFx?.StartColour = mood.Cloud;
    }

    public void GenMesh()
    {
        mIsQueued = new bool[mXSize + 1, mYSize + 1];
        mUpdateGrids.Clear();
        var corners = new MeshCorner[mIsQueued.Length * Corners];
        float height = mType == OrvoC.MapType.Battle ? FogHeight : TileHeight;
        for (int quad = 0; quad < mIsQueued.Length; quad++)
        {
            var middle = mMap.BuildPoint_To_Position(quad / (mYSize + 1), quad % (mYSize + 1), GridSpace.Self);
            for (int v = 0; v < Corners; v++)
                corners[quad * Corners + v].Place = middle + new Vector3(IsRight(v) ? 0 : -1, height, IsTop(v) ? 0 : -1);
        }
        mMesh.Set(corners, new uint[mIsQueued.Length * Triangles.Length], new Vector2[corners.Length]);
        mRenderer.Mesh = mMesh;
    }

    /// <summary>Has all corners of the grid updated at the end of the frame.</summary>
    public void ApplyGrids() => mApplyAll = true;

    /// <summary>Has the corners of a tile updated at the end of the frame.</summary>
    public void ApplyGrids(Point2 point)
    {
        for (int x = int.Max(point.x, 0); x <= int.Min(point.x + 1, mXSize); x++)
        {
            for (int y = int.Max(point.y, 0); y <= int.Min(point.y + 1, mYSize); y++)
            {
                if (!mIsQueued[x, y])
                    mUpdateGrids.Add(new Point2(x, y));
                mIsQueued[x, y] = true;
            }
        }
    }

    public void ApplyGrids(ReadOnlySpan<Point2> points)
    {
        foreach (var point in points)
            ApplyGrids(point);
    }

    public void ApplyGrids(List<Point2> points) => ApplyGrids(CollectionsMarshal.AsSpan(points));

    protected override void OnLateFrame()
    {
        if (mDisappearFxPlaying)
            UpdateDisappearFx();
        else if (mApplyAll || mUpdateGrids.Count > 0)
            UpdateMesh();
    }

    public void UpdateMesh()
    {
        if (mType == OrvoC.MapType.Battle)
            UpdateMeshBattle();
        else
            UpdateMeshTown();
    }

    public void UpdateMeshTown() => Rewrite(isFog: false);

    public void UpdateMeshBattle() => Rewrite(isFog: true);

    void Rewrite(bool isFog)
    {
        for (int quad = 0; mApplyAll && quad < mIsQueued.Length; quad++)
            Write(quad / (mYSize + 1), quad % (mYSize + 1), isFog);
        foreach (var corner in mUpdateGrids)
            Write(corner.x, corner.y, isFog);
        clouds?.Refresh(atOnce: mApplyAll);
        mUpdateGrids.Clear();
        mApplyAll = false;
        mMesh.Repainted();
    }

    void Write(int x, int y, bool isFog)
    {
        mIsQueued[x, y] = false;
        int index = CalcTileIndex(x, y, isFog), quad = x * (mYSize + 1) + y, first = quad * Corners;
        for (int i = 0; i < Triangles.Length; i++) // empty quads are collapsed, so they cost no pixels
            mMesh.Indices[quad * Triangles.Length + i] = (uint)first + (index == TILE.MI_NONE ? 0 : Triangles[i]);
        for (int v = 0; v < Corners; v++)
        {
            ref var corner = ref mMesh.Corners[first + v];
            corner.Colour = index == TILE.MI_NONE ? Colour.Clear : Colour.White;
            var uv = CalcUV(index, v, isFog ? TEXTURE_MAGIC_DELTA : 0);
            mMesh.TexturePoints[first + v] = uv with { Y = 1 - uv.Y }; // meshes count from the top
        }
    }

    public int CalcTileIndex_Town(int x, int y) => CalcTileIndex(x, y, isFog: false);

    public int CalcTileIndex_Battle(int x, int y) => CalcTileIndex(x, y, isFog: true);

    int CalcTileIndex(int x, int y, bool isFog)
    {
        return Bit(x, y - 1, TILE.MI_LT) | Bit(x - 1, y - 1, TILE.MI_RT) | Bit(x, y, TILE.MI_LB) | Bit(x - 1, y, TILE.MI_RB);

        int Bit(int tx, int ty, int bit) => (isFog ? mMap.IsFOW(tx, ty) : mMap.IsBuildable(tx, ty)) ? bit : 0;
    }

    public static void CalcTown_UV(int index, int vertex, out Vector2 uv) => uv = CalcUV(index, vertex, 0);

    public static void CalcBattle_UV(int index, int vertex, out Vector2 uv) => uv = CalcUV(index, vertex, TEXTURE_MAGIC_DELTA);

    /// <summary>
    /// The texture coordinates of a cell's corner, counted from the lower left. The last column is reached from the left of the
    /// first, since the texture repeats.
    /// </summary>
    static Vector2 CalcUV(int index, int vertex, float inset)
    {
        float left = (index % 4 - 1) * Cell, top = (4 - (index - 1) / 4) * Cell;
        return new Vector2(
            IsRight(vertex) ? left + Cell - inset : left + inset,
            IsTop(vertex) ? top - inset : top - Cell + inset);
    }

    static bool IsRight(int vertex) => vertex % Corners is 0 or 3;

    static bool IsTop(int vertex) => vertex % Corners is 0 or 2;

    /// <summary>Starts to open the fog around a point of the world, until all of it is gone.</summary>
    public void StartDisappearFx(Vector3 center)
    {
        (mDisappearFxPlaying, mDisappearRadius) = (true, 0);
        Use(battleDispMtrl);
        mRenderer.Material.SetVector(Material.CenterProperty, new Vector4(center, 0));
    }

    public void UpdateDisappearFx()
    {
        if (mDisappearRadius >= 2 * mXSize)
        {
            visible = mDisappearFxPlaying = false;
            return;
        }
        mDisappearRadius += Stage.Clock.Delta * uncoverSpeed;
        mRenderer.Material.SetFloat(Material.DistanceProperty, mDisappearRadius);
        clouds?.Clear(mRenderer.Material.GetVector(Material.CenterProperty).AsVector3(), mDisappearRadius);
    }

    /// <summary>Whether the opening circle is still far from a point of the world. Clouds dissolve a little before it.</summary>
    public bool IsWaiting(Vector3 point)
    {
        var center = mRenderer.Material.GetVector(Material.CenterProperty).AsVector3();
        return mDisappearFxPlaying && Vector3.Distance(point, center) > mDisappearRadius + FogBank.Far;
    }

    /// <summary>Emits wisps where the fog has opened.</summary>
    public void BreakFx(Vector3 position) => breakFx?.Emit(new ParticleBirth(position, AppliesShape: true), breakFxParticleCount);
}

/// <summary>The tiles below a building that is being placed. Their colour tells whether the building may stand there.</summary>
public sealed class BuildableArea : Component
{
    [Setting] Colour possible, impossible;
    BuildingActor? mActor;

    List<SpriteRenderer> mTiles => field ??= Object.GetAllInChildren<SpriteRenderer>(inactiveToo: true);

    public void SetActor(BuildingActor? actor)
    {
        PutDown();
        mActor = actor;
        actor?.isLifted = true;
        int size = actor?.buildingData.gridSize ?? 0;
        for (int i = 0; i < mTiles.Count; i++)
        {
            var tile = mTiles[i].Object;
            tile.SetActive(i < size * size);
            if (tile.Active)
                tile.LocalPosition = new Vector3(i % size - (size - 1) / 2f, tile.LocalPosition.Y, i / size - (size - 1) / 2f);
        }
        SetColor(true);
    }

    public void SetColor(bool buildable)
    {
        foreach (var tile in mTiles)
            tile.Colour = buildable ? possible : impossible;
        mActor?.modelColorFn?.isWarning = !buildable;
    }

    void PutDown()
    {
        mActor?.isLifted = false;
        mActor?.modelColorFn?.isWarning = false;
        mActor = null;
    }

    protected override void OnDisabled() => PutDown();

    protected override void OnLateFrame()
    {
        if (mActor.Exists())
            Object.Position = Math.ToVector3YFlat(mActor.Object.Position);
    }
}
