using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// Shows the view of an orthographic camera on the raw image of its object, as sharp as the window is. The camera sees a single
/// layer, and works only while the picture is visible.
/// </summary>
public sealed class CameraPicture : Component
{
    [Wired] Camera camera = null!;
    [Setting] string sees = "";
    [Setting] SceneObject? stand; // the last child of this object is the model that fills the picture, however large it is
    [Setting] float share = 0.86f; // of the picture that a model fills; what opens or shines needs room around it
    RenderTexture? picture;
    SceneObject? model;

    protected internal override void OnLateFrame()
    {
        float scale = (Canvas.Above(Object)?.Scale ?? 1) * Stage.Parts.Get<Display>().Density;
        var size = Vector2.Max(Vector2.One, Object.Rect!.Size * scale);
        var (width, height) = ((int)MathF.Ceiling(size.X), (int)MathF.Ceiling(size.Y));
        if (picture?.Width != width || picture.Height != height)
            Show(new RenderTexture(width, height));
        if (stand is { Children.Count: > 0 } && stand.Children[^1] != model)
            Fit(model = stand.Children[^1], size.X / size.Y);
    }

    protected internal override void OnDisabled() => Show(null);

    void Show(RenderTexture? next)
    {
        picture?.Dispose();
        picture = next;
        if (Object.Get<RawImage>() is { } image)
            image.Texture = next;
        if (camera.Exists())
            (camera.Target, camera.Layers, camera.Enabled) = (next, 1 << Layers.Find(sees), next is not null);
    }

    void Fit(SceneObject seen, float proportion)
    {
        var eye = camera.Object;
        Vector2 low = new(float.MaxValue), high = new(float.MinValue);
        foreach (var renderer in seen.GetAllInChildren<MeshRenderer>())
        {
            foreach (ref readonly var corner in renderer.Mesh is { } mesh ? mesh.Corners : [])
            {
                var away = renderer.Object.ToWorld(corner.Place) - eye.Position;
                var place = new Vector2(Vector3.Dot(away, eye.Right), Vector3.Dot(away, eye.Up));
                (low, high) = (Vector2.Min(low, place), Vector2.Max(high, place));
            }
        }
        if (low.X > high.X)
            return;
        var (middle, size) = ((low + high) / 2, high - low);
        eye.Position += eye.Right * middle.X + eye.Up * middle.Y;
        camera.FlatHeight = MathF.Max(size.Y, size.X / proportion) / share;
    }
}
