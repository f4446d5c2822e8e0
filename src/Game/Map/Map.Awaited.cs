/*
 * Describes an island's tiles and areas, and answers what actors ask about positions, heights and
 * movement. Lookups of a single tile can return null, while those of several return an empty array
 * or list, so callers check for each case differently.
 */
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Self is the space of the map's object, in which the grid's mesh and the fog's clouds are laid
/// out.
/// </summary>
public enum GridSpace { World, Self }

public readonly record struct RectInt(int x, int y, int width, int height);

public sealed class TileM
{
    public Vector3 position { get; init; }
    public Point2 point { get; init; }
}

public sealed class IslandModel : ModelBase
{
    /// <summary>
    /// These are relative to the model; CreateMapModel adds the map's position to each centre
    /// before the map exposes them.
    /// </summary>
    [Setting] public Box bounds, townBounds, battleBounds;
    [Setting] public SceneObject[] anchorPoints = [];
}

/// <summary>What actors ask of their island.</summary>
public sealed partial class Map : Component
{
    public OrvoC.Team team { get; set; }
    public Rect rect => default;
    public Box bounds => default;
    public Box battleBounds => default;
    public IslandModel? islandModel => null;

    public Point2 Position_To_BuildPoint(Vector3 pos, GridSpace space) => default;
    public Vector3 BuildPoint_To_Position(Point2 point, GridSpace space) => default;
    public Point2 Position_To_MovePoint(Vector3 worldPos) => default;
    public TileM? GetMoveTile(Vector3 worldPos) => null;
    /// <summary>
    /// The assignment sets the out parameter to 0, and comparing its result with 0 makes the return
    /// value false.
    /// </summary>
    public bool GetHeight(Vector3 worldPos, out float height) => (height = 0) != 0;
    public bool IsCovered(Point2 point) => false;
    public void AddMoveMark(Point2 point, ActorRef actor) { }
    public void RemoveMoveMark(Point2 point, ActorRef actor) { }
    public void SetBlockMoveTileFromBuildPoints(Point2[] points, bool block) { }
    public TileM[] GetInnerRectMoveTile(Vector3 target, int size, bool movableOnly) => [];
    public TileM? GetApproachingMoveTile(Vector3 position, Vector3 target, float radius, bool movableOnly) => null;
    public List<TileM> GetMoveTilesInRange(Vector3 pos, float radius, bool enableOnly) => [];
    public void AddPointOfImpact(Vector3 pos, OrvoC.PointOfImpactType type, int value) { }
}
