namespace Orvo.Runtime;

/// <summary>
/// The names that a program gives to the layers of a stage. An object's layer says which cameras and pointers see it; a sorting
/// layer says what is drawn over what.
/// </summary>
public sealed class Layers
{
    /// <summary>The two that the engine uses itself: where objects begin, and where pages do.</summary>
    public const int Default = 0, UI = 5;

    /// <summary>The layers' names, by their numbers.</summary>
    public string[] Names { get; set; } = [];

    /// <summary>The sorting layers' names, from the bottom one up.</summary>
    public string[] SortingNames { get; set; } = [];

    /// <summary>The layer of a name on this thread's stage; -1 where there is none.</summary>
    public static int Find(string name) => Array.IndexOf(Stage.Current.Parts.Get<Layers>().Names, name);

    /// <summary>The place of a sorting layer from below; unknown names lie lowest.</summary>
    public int Sorting(string name) => int.Max(0, Array.IndexOf(SortingNames, name));
}
