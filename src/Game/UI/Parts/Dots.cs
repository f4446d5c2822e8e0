using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The small marks on buttons and tabs. Red means that there is something for the player to take or to answer, now. A pale one
/// only says that something is new or can still be done.
/// </summary>
static class Dots
{
    /// <summary>Switches a mark that can mean either.</summary>
    public static void Mark(SceneObject dot, bool isShown, bool isGift)
    {
        dot.SetActive(isShown);
        dot.Get<Image>()!.Skin = isGift ? "dot" : "hint";
    }
}
