using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Customer support: opens the questions and the news, and shows a badge for unread entries of each.</summary>
public sealed class HelpShiftManager : Component
{
    sealed class State
    {
        public HelpShiftManager? Instance;
    }

    /// <summary>Receives whether there are unread replies.</summary>
    public Action<bool>? setCsAlarm;

    /// <summary>The player's session; null until somebody has signed in.</summary>
    SupportSession? mHelpShiftSdk;

    /// <summary>The manager of this game; null until the program has created it.</summary>
    public static HelpShiftManager? instance => GameContext.Of<State>().Instance;

    static SupportPage? Page => Director.ui.GetUI<SupportPage>("ui_support");

    protected override void OnWake() => GameContext.Of<State>().Instance ??= this;

    /// <summary>Signs the player in at the support service, after every login.</summary>
    public void Initialize()
    {
        if (Director.my is not { } my)
            return;
        var account = GameContext.Of<SupportSettings>();
        Reports.Add(
            Reports.Support, "install", ("domain", account.Domain), ("app", account.AppId), ("enableInAppNotification", "yes"),
            ("enableLogging", "yes"), ("notificationIcon", "ic_push"), ("largeNotificationIcon", "ic_push"),
            ("screenOrientation", 1), ("hasPushToken", PluginDevice.pushToken is not null));
        mHelpShiftSdk = new SupportSession(my.uid, new CampaignsDelegate());
        Reports.Add(Reports.Support, "login", ("id", my.uid), ("name", my.nickName));
    }

    public void ShowFAQs()
    {
        if (mHelpShiftSdk is not { } session || Director.my is not { } my)
            return;
        string platforms = string.Concat(Director.accountPlatform.GetConnectAccountPlatformNames().Select(type => $"{type} "));
        Reports.Add(
            Reports.Support, "metadata", ("UID : ", my.uid), ("HQ Level : ", my.hqLevel), ("USER Level : ", my.level),
            ("Platform Type : ", platforms), ("Client Version : ", Kernel.version));
        Page?.ShowQuestions(session, RequestUnreadMessagesCount);
    }

    public void ShowInbox()
    {
        if (mHelpShiftSdk is not { } session)
            return;
        session.Campaigns.SessionBegan();
        Page?.ShowNews(session, session.Campaigns.SessionEnded);
    }

    /// <summary>Sends the player's data by which the service chooses news.</summary>
    public void RefreshCampaignProperties()
    {
        if (Director.my is not { } my)
            return;
        int offices = Director.town.buildingCtrls.Count(static ctrl => ctrl.buildingType == BUILDING_TYPE.OFFICE);
        Reports.Add(
            Reports.Support, "properties", ("User ID", my.uid), ("hqLevel", my.hqLevel), ("level", my.level), ("Guild", "no"),
            ("officeCount", offices), ("EventPush", Options.EventPush), ("NightPush", Options.NightPush));
    }

    public void RequestUnreadMessagesCount() => mHelpShiftSdk?.RequestUnreadRepliesCount(count => OnSetCsAlarm(count > 0));

    public void RequestCampaignsUnreadMessageCount() => mHelpShiftSdk?.RequestUnreadNewsCount();

    public void OnSetCsAlarm(bool value) => setCsAlarm?.Invoke(value);

    public void OnSetZephNewsAlarm(int count) => Director.my?.zephNews.OnUpdateBadge(count);
}

/// <summary>Passes the number of unread news on to the town's badge.</summary>
public sealed class CampaignsDelegate : ICampaignsDelegate
{
    public void DidReceiveUnreadMessagesCount(int count) => HelpShiftManager.instance?.OnSetZephNewsAlarm(count);

    public void SessionBegan() { }

    public void SessionEnded() { }
}
