using System.Numerics;

namespace Orvo.Runtime;

/// <summary>Finds what lies under a point of the window on all canvases: what is drawn last comes first.</summary>
sealed class CanvasRays
{
    readonly Stage stage = Stage.Current;
    readonly List<Canvas> canvases = [];

    public void Cast(Vector2 position, List<PointerHit> found)
    {
        canvases.Clear();
        foreach (var root in stage.Roots)
            root.Collect(canvases);
        canvases.Sort(static (a, b) => b.Order.CompareTo(a.Order));
        foreach (var canvas in canvases)
        {
            if (canvas.TakesPointers && canvas.IsOn)
                Search(canvas.Object, ToWorld(canvas, position), found);
        }
    }

    /// <summary>The place of a window point on the plane of an element, in the element's own space.</summary>
    public Vector2 PointOn(UIRect rect, Vector2 position)
    {
        if (rect.Object.GetInParents<Canvas>() is not { } canvas)
            return default;
        var point = rect.Object.ToLocal(ToWorld(canvas, position));
        return new Vector2(point.X, point.Y);
    }

    Vector3 ToWorld(Canvas canvas, Vector2 position)
    {
        var rect = canvas.Object.Rect!.Rect;
        return canvas.Object.ToWorld(new Vector3(rect.Min + position / stage.Parts.Get<Input>().ScreenSize * rect.Size, 0));
    }

    static void Search(SceneObject at, Vector3 point, List<PointerHit> found)
    {
        if (!at.Active || at.Get<CanvasGroup>() is { BlocksPointers: false, Enabled: true })
            return;
        for (int i = at.Children.Count - 1; i >= 0; i--)
            Search(at.Children[i], point, found);
        foreach (var component in at.Components)
        {
            if (component is not Graphic { IsTarget: true, IsOn: true } graphic)
                continue;
            var local = at.ToLocal(point);
            if (graphic.Contains(new Vector2(local.X, local.Y)))
                found.Add(new PointerHit(at, Graphic: graphic, Point: point));
        }
    }
}
