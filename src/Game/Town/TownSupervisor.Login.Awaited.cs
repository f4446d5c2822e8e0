/*
 * Takes a player and returns at once, leaving the town's state unchanged.
 */
namespace Orvo.Game;

public sealed partial class TownSupervisor
{
    public void Initialize(MyPlayer my) { }
}
