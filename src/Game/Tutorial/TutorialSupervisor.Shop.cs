namespace Orvo.Game;

/// <summary>What the shop asks of the tutorial. A player who has finished it gets no lesson there.</summary>
public sealed partial class TutorialSupervisor
{
    /// <summary>Makes the lesson about offices the next one, for those who have not had it.</summary>
    [Awaited]
    public void PartTutorialOfficeCheck() { }

    /// <summary>Whether the lesson about free chests has taken over the page of rewards.</summary>
    [Awaited]
    public bool PartTutorialFreeChestCheck(bool freechestReward) => false;
}
