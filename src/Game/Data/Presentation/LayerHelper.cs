using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The layers by which cameras and pointers tell things apart, and those that decide what is drawn over what.</summary>
public static class LayerHelper
{
    public static readonly int DEFAULT = Layers.Find("Default");
    public static readonly int MAP = Layers.Find("Map");
    public static readonly int OBJECT = Layers.Find("Object");
    public static readonly int UI3D = Layers.Find("3DUI");
    public static readonly int IMAGE = Layers.Find("Image");
    public static readonly int RENDER_TEXTURE = Layers.Find("RenderTextureTarget");

    public const string S_GROUND = "Ground";
    public const string S_GRID = "Grid";
    public const string S_DECAL = "Decal";
    public const string S_ACTOR = "Actor";
    public const string S_FX = "Fx";

    /// <summary>Puts an object and all below it on a layer, also what is switched off.</summary>
    public static void SetLayerRecursively(SceneObject go, int layer) => go.SetLayer(layer);
}
