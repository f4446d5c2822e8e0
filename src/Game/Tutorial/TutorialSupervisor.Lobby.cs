namespace Orvo.Game;

public sealed partial class TutorialSupervisor
{
    /// <summary>
    /// The lesson on battles against other players has no guide yet: it counts as done, and its end is told at once.
    /// </summary>
    public void PartTutorialPvpOpenCheck(Action<TutorialStep> on_end)
    {
        if (IsTutorialCompletionIdCheck((int)TutorialStep.PartStep_PvpOpen))
            return;
        ReqTutorialInfo((int)TutorialStep.PartStep_PvpOpen, 0, 0);
        on_end(TutorialStep.PartStep_PvpOpen);
    }
}
