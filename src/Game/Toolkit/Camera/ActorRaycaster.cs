using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Finds the scene objects under a pointer: preferred ones first, else the farthest, so that a small object behind a large one
/// can be reached.
/// </summary>
public sealed class ActorRaycaster : Raycaster
{
    readonly List<RayHit> passed = new(16);

    /// <summary>The objects that are preferred wherever they lie on the ray.</summary>
    public IReadOnlyList<SceneObject>? prioritySelection { get; set; }

    public override void Raycast(PointerEvent e, List<PointerHit> hits)
    {
        if (hits.Count > 0 || Object.Get<Camera>() is not { } camera)
            return;
        Stage.Colliders.Cast(camera.ScreenPointToRay(e.Position), passed, camera.Far, camera.Layers);
        if (Choose() is { } hit)
            hits.Add(new PointerHit(hit.Collider.Object));
    }

    RayHit? Choose()
    {
        RayHit? farthest = null;
        foreach (var hit in passed)
        {
            if (IsPreferred(hit.Collider.Object))
                return hit;
            if (hit.Distance > (farthest?.Distance ?? 0))
                farthest = hit;
        }
        return farthest;
    }

    bool IsPreferred(SceneObject thing)
    {
        for (int i = 0; i < (prioritySelection?.Count ?? 0); i++)
        {
            if (prioritySelection![i] == thing)
                return true;
        }
        return thing.Get<IPreferredByPointers>() is not null;
    }
}

/// <summary>Marks a component whose object pointers prefer wherever it lies on their ray.</summary>
public interface IPreferredByPointers;
