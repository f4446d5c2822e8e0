/*
 * Takes the layouts and returns at once, leaving the slots unchanged.
 */
namespace Orvo.Game;

public sealed partial class TownSupervisor
{
    public void InitSlotMapEditInfo(MapInfo[] mapInfos) { }
}
