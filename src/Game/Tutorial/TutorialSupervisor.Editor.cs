namespace Orvo.Game;

/// <summary>The lesson on the layout editor. It has no guide yet, so every player counts as one who has had it.</summary>
public sealed partial class TutorialSupervisor
{
    /// <summary>Whether the page of slots must lead the player to the editor.</summary>
    [Awaited]
    public bool isMapEditLessonDue => false;

    /// <summary>The editor has opened: begins the lesson or goes on with it, if it is due.</summary>
    [Awaited]
    public void PartTutorialMapEditCheck() { }
}
