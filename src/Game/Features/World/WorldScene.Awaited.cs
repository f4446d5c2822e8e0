/*
 * Carries the settings handed to the world scene, and answers a cutscene check by invoking its
 * callback at once, whatever the type.
 */
namespace Orvo.Game;

public sealed class WorldSceneParam : SceneParam
{
    public OrvoC.BattleType rematchType;
    public bool checkFuel;
    public OrvoC.PveNextState nextState;
}

public sealed partial class WorldSupervisor
{
    public void PveCutSceneCheck(CUTSCENE_SCREEN_TYPE type, Action? end) => end?.Invoke();
}
