using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The sea of the chart: a drum that turns about its X axis, with a sky and a water for each level.</summary>
public sealed class World : Component
{
    [Wired] public SceneObject WorldTM = null!, StageTM = null!, MapBgTM = null!;
    [Wired] SceneObject[] _levelSky = [], _levelWater = [];
    [Wired] SceneObject _homeWaters = null!;

    /// <summary>The drum's rotation in degrees. The islands at this angle are on top.</summary>
    public float WorldMapRotationX { get; private set; }

    public void UpdateWorldMapRotationX(float angle)
    {
        WorldMapRotationX = angle;
        WorldTM.LocalRotation = Angles.Rotation(angle, 0, 0);
        _homeWaters.SetActive(angle < 90); // the chart is longer than one turn
    }

    public void ShowLevel(int level)
    {
        foreach (var part in _levelSky.Concat(_levelWater))
            part.SetActive(false);
        _levelSky[level].SetActive(true);
        _levelWater[level].SetActive(true);
    }
}

/// <summary>
/// An island of the chart. Its object stands on the drum's axis, so that turning it carries the island over the sea.
/// </summary>
public sealed class WorldStage : Component
{
    public const int LineLock = 0, LineOpen = 1, LineClear = 2;
    const string TriggerTouch = "Touch";

    /// <summary>
    /// The number of straight pieces in a route, and the distance that it keeps from the middle of its islands.
    /// </summary>
    const int RoutePieces = 8;
    const float Shore = 4.6f;

    /// <summary>The scale of the last island of a sea, compared with the others.</summary>
    const float LastSize = 1.45f;

    /// <summary>The place of the island's label: on the shore that faces the camera.</summary>
    [Wired] public SceneObject tag = null!;

    /// <summary>The routes from the stages that this one requires, in their order.</summary>
    [Wired] public LineRenderer[] Lines = [];

    [Setting("lineMaterials")] public Material[] LineMaterials = [];

    /// <summary>Everything of the island that is above the sea, and the landmarks, one of which stands in its middle.</summary>
    [Wired] SceneObject island = null!, seats = null!;

    /// <summary>For an island that several themes share: its trees for each theme, named as the theme's woods.</summary>
    [Wired] SceneObject? woods = null;

    Animator[]? mClickAni;
    List<MeshRenderer>? mMeshes;
    bool? mIsTaken;

    public bool active { get; set; }
    public uint dataID { get; private set; }
    public float DataTableStageRotationX { get; private set; }

    /// <summary>The island's angle around the drum.</summary>
    public float drgee { get; private set; }

    public void InitWotldStageData(WorldmapData data)
    {
        (dataID, DataTableStageRotationX) = (data.id, data.rotationX);
        SetPosition(data.positionX);
        SetRotationX(data.rotationX);
        HideLines();
        mClickAni ??= [.. Object.GetAllInChildren<Animator>().Where(static animator => animator.HasParameter(TriggerTouch))];
    }

    /// <summary>Gives the island the trees of its theme and a landmark, so that neighbours differ.</summary>
    public void Dress(WorldmapData data, bool isLast)
    {
        int last = seats.Children.Count - 1, chosen = isLast ? last : (data.level - 1) % last;
        for (int i = 0; i <= last; i++)
            seats.Children[i].SetActive(i == chosen);
        foreach (var trees in woods?.Children ?? [])
            trees.SetActive(trees.Name == DataHelper.GetTheme(data.themeId)?.obstacleAsset);
        float size = isLast ? LastSize : 1;
        island.LocalScale = new Vector3(size);
        tag.LocalPosition = tag.LocalPosition with { Z = Shore * size };
    }

    /// <summary>Finds the distance at which a ray meets the island. Returns false if it passes by.</summary>
    public bool IsHit(in Ray ray, out float distance) =>
        (island.Get<ModelBase>() ?? island.Add<ModelBase>()).IsHit(ray, out distance);

    /// <summary>Colours the island's flags and roofs once it is won.</summary>
    public void ShowTaken(bool isTaken)
    {
        if (mIsTaken == isTaken)
            return;
        mIsTaken = isTaken;
        foreach (var mesh in mMeshes ??= island.GetAllInChildren<MeshRenderer>(inactiveToo: true))
            mesh.SideColour = isTaken ? MeshRenderer.Amber : MeshRenderer.Coral;
    }

    public void SetPosition(float x) => Object.LocalPosition = new Vector3(x, 0, 0);

    public void SetRotationX(float x) => Object.LocalRotation = Angles.Rotation(-(drgee = x), 0, 0);

    public void PlayClickAction()
    {
        foreach (var animator in mClickAni ?? [])
            animator.SetTrigger(TriggerTouch);
    }

    /// <summary>
    /// Draws the route from another stage, shore to shore. It follows the drum's curve; a straight line would run under water.
    /// </summary>
    public void ShowLine(int index, WorldmapData from, int material)
    {
        var line = Lines[index];
        line.SharedMaterial = LineMaterials[material];
        if (line.Enabled)
            return;
        line.Enabled = true;
        float radius = line.Object.LocalPosition.Y;
        var way = new Vector2(from.positionX - Object.LocalPosition.X, float.DegreesToRadians(drgee - from.rotationX));
        float margin = Shore / (way with { Y = way.Y * radius }).Length();
        for (int i = 0; i <= RoutePieces; i++)
        {
            float share = float.Lerp(margin, 1 - margin, (float)i / RoutePieces);
            var (sin, cos) = float.SinCos(way.Y * share);
            line.SetPoint(i, new Vector3(way.X * share, (cos - 1) * radius, sin * radius));
        }
    }

    public void HideLines()
    {
        foreach (var line in Lines)
            line.Enabled = false;
    }
}

/// <summary>A quarter of the sea around the islands: reefs, sails and clouds.</summary>
public sealed class WorldBg : Component
{
    public bool active { get; set; }

    public void InitWorldBgData(float drgee, float postionX)
    {
        SetRotation(drgee);
        SetPosition(postionX);
    }

    public void SetRotation(float drgee) => Object.LocalRotation = Angles.Rotation(-drgee, 0, 0);

    public void SetPosition(float postionX) => Object.LocalPosition = new Vector3(postionX, 0, 0);
}
