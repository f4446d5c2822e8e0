using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The idle check: after a while without input the game asks whether the player is still there, and returns to the title if
/// nobody answers.
/// </summary>
public static partial class Director
{
    sealed class IdleState
    {
        public float Seconds;
        public bool IsAsking;
        public bool IsOut;
    }

    static IdleState Idle => GameContext.Of<IdleState>();

    static void CheckKickOut(float deltaTime)
    {
        var idle = Idle;
        if (!Constants.isLoaded || idle.IsOut || tutorial.isGeneralTutorialState)
            return;
        if (!idle.IsAsking && Kernel.input.input)
        {
            idle.Seconds = 0;
            return;
        }
        idle.Seconds += deltaTime;
        if (!idle.IsAsking && Constants.KICKOUT_TIME[0] < idle.Seconds)
        {
            idle.IsAsking = true;
            idle.Seconds = 0;
            SystemUI.Tell("SYSTEMPOPUP_TITLE_THERE", "SYSTEMPOPUP_DESC_THERE", ResetKickOut);
        }
        if (idle.IsAsking && !idle.IsOut && Constants.KICKOUT_TIME[1] < idle.Seconds)
        {
            idle.IsOut = true;
            SystemUI.CloseAllMessages();
            SystemUI.Tell("SYSTEMPOPUP_TITLE_OOPS", "SYSTEMPOPUP_DESC_OOPS", ExcutionKickOut);
        }
    }

    public static void ResetKickOut()
    {
        var idle = Idle;
        idle.Seconds = 0;
        idle.IsAsking = idle.IsOut = false;
    }

    public static void ExcutionKickOut()
    {
        ResetKickOut();
        Change.Current?.OnKickOut();
    }
}
