using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The small marks on buttons and tabs. A red one means that there is something for the player to collect or to answer now. A
/// pale one only means that something is new or can still be done.
/// </summary>
static class Dots
{
    /// <summary>Shows or hides a mark that can be red or pale.</summary>
    public static void Mark(SceneObject dot, bool isShown, bool isGift)
    {
        dot.SetActive(isShown);
        dot.Get<Image>()!.Skin = isGift ? "dot" : "hint";
    }
}
