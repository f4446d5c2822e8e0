namespace Orvo.Runtime;

/// <summary>
/// The named layers. An object's layer says which cameras and pointers see it; a sorting layer says what is drawn over what.
/// </summary>
public static class Layers
{
    public const int Default = 0;
    public const int UI = 5;

    static readonly string[] names = ["Default", "Map", "Object", "3DUI", "Image", "UI", "RenderTextureTarget"];
    static readonly string[] sorting = ["Default", "Ground", "Grid", "Decal", "Actor", "Fx"];

    /// <summary>The layer of a name; -1 where there is none.</summary>
    public static int Find(string name) => Array.IndexOf(names, name);

    /// <summary>The place of a sorting layer from below; unknown names lie lowest.</summary>
    public static int Sorting(string name) => int.Max(0, Array.IndexOf(sorting, name));
}
