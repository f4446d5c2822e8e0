using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Customer support. It has no desk within the game yet: its ways lead to the service's web pages.</summary>
public sealed partial class HelpShiftManager : Component
{
    sealed class State
    {
        public HelpShiftManager? Instance;
    }

    /// <summary>Told whether answers wait to be read.</summary>
    public Action<bool>? setCsAlarm;

    /// <summary>Null until the program has made it.</summary>
    public static HelpShiftManager? instance => GameContext.Of<State>().Instance;

    protected override void OnWake() => GameContext.Of<State>().Instance = this;

    /// <summary>Tells the support service who plays.</summary>
    public void Initialize()
    {
        if (Director.my is { } my)
            Reports.Add(Reports.Support, "login", ("id", my.uid));
    }

    public void ShowFAQs() => Director.service.OpenCustomerService();

    public void ShowInbox() => Director.ui.GetUI<UI2D_NoticePopup>("ui_noticePopup")?.Show(false, null);

    public void RequestUnreadMessagesCount() => setCsAlarm?.Invoke(false);

    public void RequestCampaignsUnreadMessageCount() { }

    public void RefreshCampaignProperties() { }
}
