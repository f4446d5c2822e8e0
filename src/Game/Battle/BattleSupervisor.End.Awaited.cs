namespace Orvo.Game;

public sealed partial class BattleResult;

public sealed partial class BattleSupervisor
{
    /// <summary>Tells the server how it has ended, and hands the result to the scene. The battle has stopped by now.</summary>
    void ReportEnd() => mOnResult?.Invoke(null);
}
