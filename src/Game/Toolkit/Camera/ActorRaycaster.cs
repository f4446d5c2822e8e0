using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Finds the scene object that is seen under a pointer. Only what can be selected counts: people who walk past a building do not
/// keep a click from it.
/// </summary>
public sealed class ActorRaycaster : Raycaster
{
    readonly List<RayHit> passed = new(16);

    /// <summary>The objects that are preferred where several are equally near, such as buildings on the same tiles.</summary>
    public IReadOnlyList<SceneObject>? prioritySelection { get; set; }

    public override void Raycast(PointerEvent e, List<PointerHit> hits)
    {
        if (hits.Count > 0 || Object.Get<Camera>() is not { } camera)
            return;
        var ray = camera.ScreenPointToRay(e.Position);
        Stage.Colliders.Cast(ray, passed, camera.Far, camera.Layers);
        if (Choose(ray) is { } seen)
            hits.Add(new PointerHit(seen));
    }

    SceneObject? Choose(in Ray ray)
    {
        SceneObject? nearest = null;
        ISelectableObject? last = null;
        float least = float.MaxValue;
        foreach (var hit in passed)
        {
            var thing = hit.Collider.Object;
            if (thing.Get<IPreferredByPointers>() is not null)
                return thing;
            if (thing.GetInParents<ISelectableObject>() is not { } owner || owner == last)
                continue;
            last = owner; // its other colliders come next, and lead to the same shape
            if (owner.IsMet(ray, out float distance) && (distance < least || distance == least && IsPreferred(thing)))
                (nearest, least) = (thing, distance);
        }
        return nearest;
    }

    bool IsPreferred(SceneObject thing)
    {
        for (int i = 0; i < (prioritySelection?.Count ?? 0); i++)
        {
            if (prioritySelection![i] == thing)
                return true;
        }
        return false;
    }
}

/// <summary>Marks a component whose object pointers prefer wherever it lies on their ray.</summary>
public interface IPreferredByPointers;
