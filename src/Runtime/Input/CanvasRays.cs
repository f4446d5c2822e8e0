using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// Finds the graphics under a point of the window on all canvases: the screen's canvases come first, and on each canvas the
/// topmost graphic.
/// </summary>
sealed class CanvasRays
{
    readonly Canvases canvases = Stage.Current.Parts.Get<Canvases>();
    readonly ScenePicture picture = Stage.Current.Parts.Get<ScenePicture>();

    public CanvasRays() => canvases.FindRay ??= FindRay;

    public void Cast(Vector2 position, List<PointerHit> found)
    {
        Cast(position, found, areInWorld: false);
        Cast(position, found, areInWorld: true);
    }

    /// <summary>The position of a window point on the plane of an element, in the element's own space.</summary>
    public static Vector2 PointOn(UIRect rect, Vector2 position) =>
        Canvas.Above(rect.Object)?.PointOn(rect.Object, position) ?? default;

    /// <summary>
    /// Converts a point of the world to an element's own space, with a shortcut for elements that are not rotated out of the
    /// screen.
    /// </summary>
    public static Vector2 InPlaneOf(SceneObject element, Vector3 point)
    {
        ref readonly var m = ref element.LocalToWorld;
        float area = m.M11 * m.M22 - m.M12 * m.M21;
        if (m.M13 != 0 || m.M23 != 0 || area == 0)
        {
            var own = element.ToLocal(point);
            return new Vector2(own.X, own.Y);
        }
        float x = point.X - m.M41, y = point.Y - m.M42;
        return new Vector2((x * m.M22 - y * m.M21) / area, (y * m.M11 - x * m.M12) / area);
    }

    void Cast(Vector2 position, List<PointerHit> found, bool areInWorld)
    {
        var all = canvases.All;
        for (int i = all.Count - 1; i >= 0; i--)
        {
            if (all[i] is not { TakesPointers: true, IsRoot: true } canvas || canvas.IsInWorld != areInWorld)
                continue;
            var point = canvas.FromScreen(position);
            var graphics = canvas.Mesh.InSight;
            for (int j = graphics.Count - 1; j >= 0; j--)
            {
                var graphic = graphics[j];
                if (areInWorld ? canvas.Catches(graphic, position) : canvas.Touches(graphic, point))
                    found.Add(new PointerHit(graphic.Object, graphic));
            }
        }
    }

    /// <summary>The ray from a pointer into the world, through the last camera that draws to the window.</summary>
    Ray? FindRay(Vector2 position) => picture.Eye?.ScreenPointToRay(position);
}
