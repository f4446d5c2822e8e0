using Orvo.Game;

namespace Orvo.App;

/// <summary>Uses the developers' tools.</summary>
public sealed partial class Pilot
{
    /// <summary>Presses an entry of "More", and waits for the curtain if it leads to another scene.</summary>
    public void OpenMore(string entry)
    {
        ClickElement("_btnMore");
        Sleep(0.3);
        Click(entry);
        Sleep(0.4);
        WaitUntil(() => !Director.sceneChanging, 20, () => "The curtain does not open.");
    }
}
