namespace Orvo.Game;

/// <summary>
/// Classes that templates name already and that the game is still to get. Whoever writes one takes it off: from then on the
/// content build proves that its page has all that it wires.
/// </summary>
public static class AwaitedClasses
{
    public static readonly IReadOnlyList<string> Names = [];
}
