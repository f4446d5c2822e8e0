using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The layers by which cameras and pointers distinguish objects, and the sorting layers that determine the drawing order.
/// </summary>
public static class LayerHelper
{
    public const int DEFAULT = Layers.Default, MAP = 1, OBJECT = 2, UI3D = 3, IMAGE = 4, RENDER_TEXTURE = 6;

    public const string S_GROUND = "Ground";
    public const string S_GRID = "Grid";
    public const string S_DECAL = "Decal";
    public const string S_ACTOR = "Actor";
    public const string S_FX = "Fx";

    /// <summary>Registers the layers' names, as templates use them, with a stage.</summary>
    internal static void Name(Layers layers)
    {
        layers.Names = ["Default", "Map", "Object", "3DUI", "Image", "UI", "RenderTextureTarget"];
        layers.SortingNames = ["Default", S_GROUND, S_GRID, S_DECAL, S_ACTOR, S_FX];
    }

    /// <summary>Puts an object and everything below it on a layer, inactive objects included.</summary>
    public static void SetLayerRecursively(SceneObject go, int layer) => go.SetLayer(layer);
}
