using System.Numerics;

namespace Orvo.Runtime;

/// <summary>Finds what lies under a point of the window on all canvases: what is drawn last comes first.</summary>
sealed class CanvasRays
{
    readonly Canvases canvases = Stage.Current.Parts.Get<Canvases>();

    public void Cast(Vector2 position, List<PointerHit> found)
    {
        var all = canvases.All;
        for (int i = all.Count - 1; i >= 0; i--)
        {
            if (all[i] is { TakesPointers: true, IsRoot: true } canvas)
                Search(canvas, canvas.FromScreen(position), found);
        }
    }

    /// <summary>The place of a window point on the plane of an element, in the element's own space.</summary>
    public Vector2 PointOn(UIRect rect, Vector2 position)
    {
        if (rect.Object.GetInParents<Canvas>() is not { } canvas)
            return default;
        var point = rect.Object.ToLocal(canvas.Object.ToWorld(new Vector3(canvas.FromScreen(position), 0)));
        return new Vector2(point.X, point.Y);
    }

    static void Search(Canvas canvas, Vector2 point, List<PointerHit> found)
    {
        var graphics = canvas.Graphics;
        for (int i = graphics.Count - 1; i >= 0; i--)
        {
            if (canvas.Touches(graphics[i], point))
                found.Add(new PointerHit(graphics[i].Object, Graphic: graphics[i], Point: canvas.Object.ToWorld(new Vector3(point, 0))));
        }
    }
}
