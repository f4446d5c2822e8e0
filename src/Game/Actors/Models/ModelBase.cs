using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A model that can be hidden as a whole and restored: scenery, ruins, scaffolds.</summary>
public class ModelBase : Component
{
    [Setting] bool mAutoDestructActorByFx;
    bool mRenderable = true;

    /// <summary>The solid meshes, with the way from the model's space to theirs when they were first asked for.</summary>
    (Mesh Mesh, Matrix4x4 ToMesh)[]? mStillShape;

    /// <summary>All renderers of the model, and whether the template has each switched on.</summary>
    protected (Renderer Renderer, bool IsWanted)[] mRenderers = [];

    /// <summary>Whether the actor ends when its last effect has ended.</summary>
    public bool autoDestructActorByFx => mAutoDestructActorByFx;

    public SceneObject TM => Object;
    public SceneObject GO => Object;
    public Vector3 originPos { get; private set; }
    public Vector3 originScale { get; private set; } = Vector3.One;

    public virtual bool renderable
    {
        get => mRenderable;
        set
        {
            if (mRenderable == value)
                return;
            mRenderable = value;
            UpdateRender();
        }
    }

    /// <summary>Finds the distance at which a ray meets what is seen of the model. Returns false if it passes by.</summary>
    [OnlyShows]
    public bool IsHit(in Ray ray, out float distance)
    {
        distance = float.MaxValue;
        foreach (var (renderer, _) in mRenderers)
        {
            if (renderer is MeshRenderer mesh && mesh.IsHit(ray, out float found))
                distance = MathF.Min(distance, found);
        }
        return distance < float.MaxValue;
    }

    /// <summary>
    /// As <see cref="IsHit"/>, but as if the model's parts had never moved: while it turns its head, the same ray meets the same
    /// point.
    /// </summary>
    [OnlyShows]
    public bool IsHitStill(in Ray ray, out float distance)
    {
        distance = float.MaxValue;
        if (!mRenderable || !IsOn)
            return false;
        var toModel = Object.WorldToLocal;
        foreach (var (mesh, toMesh) in mStillShape ??= TakeShape())
        {
            if (mesh.IsHit(ray, toModel * toMesh, out float found))
                distance = MathF.Min(distance, found);
        }
        return distance < float.MaxValue;
    }

    /// <summary>Shortens a distance to the one at which a ray meets a model, if there is a model and it is nearer.</summary>
    [OnlyShows]
    public static void Meet(ModelBase? model, in Ray ray, ref float nearest, bool isStill = false)
    {
        if (model is not null && (isStill ? model.IsHitStill(ray, out float distance) : model.IsHit(ray, out distance)))
            nearest = MathF.Min(nearest, distance);
    }

    public void SetSortingLayer(string layerName)
    {
        foreach (var (renderer, _) in mRenderers)
            renderer.SortingLayer = layerName;
    }

    public void SetSortingOrder(int order)
    {
        foreach (var (renderer, _) in mRenderers)
            renderer.SortingOrder = order;
    }

    protected override void OnWake()
    {
        (originPos, originScale) = (Object.LocalPosition, Object.LocalScale);
        InitRenderer();
        if (!mRenderable)
            UpdateRender();
    }

    protected virtual void InitRenderer() => mRenderers = RenderersOf(Object);

    protected virtual void UpdateRender() => Switch(mRenderers, mRenderable);

    [OnlyShows]
    (Mesh, Matrix4x4)[] TakeShape() =>
    [
        .. mRenderers.Select(static entry => entry.Renderer).OfType<MeshRenderer>()
            .Where(static part => part is { IsOn: true, Mesh: not null, SharedMaterial.Surface: Surface.Solid })
            .Select(part => (part.Mesh!, Object.LocalToWorld * part.Object.WorldToLocal)),
    ];

    protected static (Renderer, bool)[] RenderersOf(SceneObject part) =>
        [.. part.GetAllInChildren<Renderer>(inactiveToo: true).Select(renderer => (renderer, renderer.Enabled))];

    protected static void Switch((Renderer Renderer, bool IsWanted)[] renderers, bool on)
    {
        foreach (var (renderer, isWanted) in renderers)
            renderer.Enabled = isWanted && on;
    }
}
