namespace Orvo.Runtime;

/// <summary>Finds the box colliders that the camera on its object shows under the pointer.</summary>
public class ColliderRaycaster : Raycaster
{
    readonly List<RayHit> passed = [];
    [Setting] int layers = -1;

    /// <summary>The layers that it looks at, a bit each.</summary>
    public int Layers { get => layers; set => layers = value; }

    public override void Raycast(PointerEvent e, List<PointerHit> hits)
    {
        if (Object.Get<Camera>() is not { } camera)
            return;
        Stage.Colliders.Cast(camera.ScreenPointToRay(e.Position * Stage.Parts.Get<Display>().Density), passed, layers: layers);
        passed.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
        foreach (var hit in passed)
            hits.Add(new PointerHit(hit.Collider.Object, this, hit.Distance, null, hit.Point));
    }
}
