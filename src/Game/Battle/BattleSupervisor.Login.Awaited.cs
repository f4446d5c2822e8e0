/*
 * Holds a parameterless Initialize with an empty body, which changes no state.
 */
namespace Orvo.Game;

public sealed partial class BattleSupervisor
{
    public void Initialize() { }
}
