using Orvo.Game;

namespace Orvo.Piloting;

/// <summary>
/// The steps of the developers' tools, for a walk that begins with "dev".
/// <code>
/// more "Islands"               opens the list "More" in the town and presses that entry
/// tile 24 31                   taps a tile in an editor; "tile 24 31 30 28" drags from one to another
/// write _name "Twin rocks"     replaces what a field says, and presses Enter
/// </code>
/// </summary>
public sealed partial class Walk
{
    /// <summary>Parses a step of the developers' tools; null if the words are not one.</summary>
    static Action<Pilot>? ToolStep(string[] words, Func<int, float> number) => words switch
    {
        ["more", var entry] => pilot => pilot.OpenMore(entry),
        ["tile", _, _] => Stroke(Tile(1, number), Tile(1, number)),
        ["tile", _, _, _, _] => Stroke(Tile(1, number), Tile(3, number)),
        ["write", var field, var text] => pilot => pilot.Rewrite(field, text),
        _ => null,
    };

    static Point2 Tile(int word, Func<int, float> number) => new((int)number(word), (int)number(word + 1));

    static Action<Pilot> Stroke(Point2 from, Point2 to) => pilot => pilot.StrokeTiles(from, to);
}
