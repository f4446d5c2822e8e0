using Orvo.Game;

namespace Orvo.App;

/// <summary>
/// The steps of the developers' tools, for a walk that begins with "dev".
/// <code>
/// more "Islands"               opens the list "More" in the town and presses that entry
/// </code>
/// </summary>
public sealed partial class Walk
{
    /// <summary>Null for words that are none of them.</summary>
    static Action<Pilot>? ToolStep(string[] words, Func<int, float> number) => words switch
    {
        ["more", var entry] => pilot => pilot.OpenMore(entry),
        _ => null,
    };
}
