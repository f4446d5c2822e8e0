namespace Orvo.Runtime;

/// <summary>
/// The names of a stage's layers. An object's layer determines which cameras and pointers see it; a sorting layer determines the
/// drawing order.
/// </summary>
public sealed class Layers
{
    /// <summary>The two layers that the engine uses itself: the default one of objects, and that of pages.</summary>
    public const int Default = 0, UI = 5;

    /// <summary>The layers' names, by their numbers.</summary>
    public string[] Names { get; set; } = [];

    /// <summary>The sorting layers' names, from the bottom one up.</summary>
    public string[] SortingNames { get; set; } = [];

    /// <summary>The layer with a name on this thread's stage; -1 if there is none.</summary>
    public static int Find(string name) => Array.IndexOf(Stage.Current.Parts.Get<Layers>().Names, name);

    /// <summary>The index of a sorting layer from the bottom; unknown names are at the bottom.</summary>
    public int Sorting(string name) => int.Max(0, Array.IndexOf(SortingNames, name));
}
