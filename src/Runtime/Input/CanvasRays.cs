using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// Finds what lies under a point of the window on all canvases: those of the screen first, and on each what is drawn last.
/// </summary>
sealed class CanvasRays
{
    readonly Stage stage = Stage.Current;

    public void Cast(Vector2 position, List<PointerHit> found)
    {
        CastOn(position, found, areInWorld: false);
        CastOn(position, found, areInWorld: true);
    }

    /// <summary>The place of a window point on the plane of an element, in the element's own space.</summary>
    public Vector2 PointOn(UIRect rect, Vector2 position)
    {
        if (Canvas.Above(rect.Object) is not { } canvas || !TryFind(canvas, position, out var point, out _))
            return default;
        var own = rect.Object.ToLocal(canvas.Object.ToWorld(new Vector3(point, 0)));
        return new Vector2(own.X, own.Y);
    }

    void CastOn(Vector2 position, List<PointerHit> found, bool areInWorld)
    {
        var canvases = stage.Parts.Get<Canvases>().All;
        for (int i = canvases.Count - 1; i >= 0; i--)
        {
            var canvas = canvases[i];
            if (!canvas.TakesPointers || canvas.IsInWorld != areInWorld || !canvas.IsRoot || !TryFind(canvas, position, out var point, out float distance))
                continue;
            var graphics = canvas.Graphics;
            for (int j = graphics.Count - 1; j >= 0; j--)
            {
                if (graphics[j] is { IsTarget: true } graphic && canvas.Touches(graphic, point))
                    found.Add(new PointerHit(graphic.Object, null, distance, graphic, canvas.Object.ToWorld(new Vector3(point, 0))));
            }
        }
    }

    /// <summary>A window point in a canvas's own space. One in the world is seen by the last camera that shows its layer.</summary>
    bool TryFind(Canvas canvas, Vector2 position, out Vector2 point, out float distance)
    {
        distance = 0;
        if (!canvas.IsInWorld)
        {
            point = canvas.FromScreen(position with { Y = stage.Parts.Get<Display>().Size.Y - position.Y });
            return true;
        }
        point = default;
        if (FindCamera(canvas.Object.Layer) is not { } camera)
            return false;
        var ray = camera.ScreenPointToRay(position * stage.Parts.Get<Display>().Density);
        if (!ray.Hits(canvas.Object.Position, canvas.Object.Forward, out distance))
            return false;
        var own = canvas.Object.ToLocal(ray.At(distance));
        point = new Vector2(own.X, own.Y);
        return true;
    }

    Camera? FindCamera(int layer)
    {
        var cameras = stage.Parts.Get<ScenePicture>().Cameras;
        return cameras.FindLast(camera => camera.Target is null && (camera.Layers & 1 << layer) != 0);
    }
}
