using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The dialogs about accounts, sign-in services and the language.</summary>
public static partial class SystemUI
{
    static AccountPlatform Account => Director.accountPlatform;

    /// <summary>
    /// The action of a message's button that retries the sign-in. It does nothing once the title has restarted, which signs in by
    /// itself.
    /// </summary>
    static Action SignInAgain => Account.passes.Then(Account.LoginConditionCheck);

    /// <summary>
    /// A service that was to be linked belongs to an account already: does the player want to change to that one?
    /// </summary>
    public static void ConnectionPlatformSame(PLATFORM_TYPE platformType) => Ask(
        "ACCOUNT_TITLE_LOAD", "ACCOUNT_DESC_LOAD", () => LoadAccountOf(platformType), () => LogOutOf(platformType),
        "ACCOUNT_BT_LOAD");

    static void LoadAccountOf(PLATFORM_TYPE platform)
    {
        Account.SetChangeLoadAccount(platform);
        Account.changePlatformType = platform;
        Account.DeleteAccountPlatformAll();
        Account.connectAccountPlatforms = [platform];
        Account.SetConnectAccountPlatformNames();
        SelectConnection();
    }

    static void LogOutOf(PLATFORM_TYPE platform)
    {
        if (platform == PLATFORM_TYPE.FACEBOOK)
            Account.AccountPlatformFacebookLogOut();
        else if (platform == PLATFORM_TYPE.GOOGLE)
            Account.AccountPlatformGoogleLogOut();
    }

    /// <summary>The other account is chosen; the title signs in to it.</summary>
    public static void SelectConnection() => Tell("ACCOUNT_TITLE_LOAD_SUCCESS", "ACCOUNT_DESC_LOAD_SUCCESS", LeaveForTitle);

    public static void ConnectionSuccess() => Tell(
        "ACCOUNT_TITLE_CONNECT_SUCCESS", "ACCOUNT_DESC_CONNECT_SUCCESS",
        static () => Director.ui.IsLoaded<UI2D_Option>("ui_optionN")?.AccountOptionRefresh());

    public static void PlatformLogOut() => Ask(
        "GAMEPOPUP_OPTION_TITLE_LOGOUT", "GAMEPOPUP_OPTION_DESC_LOGOUT", static () => LogOut(ofServicesToo: true));

    /// <summary>A guest who logs out loses the town.</summary>
    public static void GuestLogOut() => Ask(
        "GAMEPOPUP_OPTION_TITLE_LOGOUTGUEST", "GAMEPOPUP_OPTION_DESC_LOGOUTGUEST", static () => LogOut(ofServicesToo: false),
        ok: "GAMEPOPUP_OPTION_BT_LOGOUTGUEST", isLoss: true);

    public static void DeleteAccount() => Ask(
        "GAMEPOPUP_OPTION_TITLE_SIGNOUT", "GAMEPOPUP_OPTION_DESC_SIGNOUT",
        static () => Account.RequestUnregister(Packet.cookie, isCancel: false), ok: "GAMEPOPUP_OPTION_BT_SIGNOUT", isLoss: true);

    public static void DeleteAccountConfirmation() => Tell(
        "GAMEPOPUP_SIGNOUT_TITLE_COMPLETE", "GAMEPOPUP_SIGNOUT_DESC_COMPLETE", static () => LogOut(ofServicesToo: true));

    /// <summary>Somebody logs in to an account that waits to be deleted.</summary>
    public static void DeleteAccountCancel() => Ask(
        "GAMEPOPUP_SIGNOUT_TITLE_CANCEL", "GAMEPOPUP_SIGNOUT_DESC_CANCEL",
        static () => Account.RequestUnregister(Packet.cookie, isCancel: true), static () => LogOut(ofServicesToo: true),
        "GAMEPOPUP_SIGNOUT_BT_CANCEL");

    public static void RecoveryAccount() =>
        Tell("GAMEPOPUP_SIGNOUT_TITLE_RESTORE", "GAMEPOPUP_SIGNOUT_DESC_RESTORE", SignInAgain);

    /// <summary>The game goes back to the title to speak another language.</summary>
    /// <param name="languageReFresh">Shows the list of languages anew, whatever the answer.</param>
    /// <param name="sid">The language.</param>
    public static void LanguageChange(Action languageReFresh, string sid) => Ask(
        "GAMEPOPUP_OPTION_TITLE_LANGUEGECHANGE", "GAMEPOPUP_OPTION_DESC_LANGUEGECHANGE",
        () =>
        {
            Options.language = sid;
            languageReFresh();
            Main.LoadSystemTexts();
            Director.ParseLocalData();
            RefreshTexts();
            LeaveForTitle();
            Director.clientNet.Disconnect();
        },
        languageReFresh, "COMMON_CHANGE");

    /// <summary>Translates the texts that are already on the screen into the new language.</summary>
    static void RefreshTexts()
    {
        foreach (var shown in Stage.Current.Parts.Get<Canvases>().All)
        {
            foreach (var text in shown.Object.GetAllInChildren<UILocalizationText>())
                text.RefreshText();
        }
    }

    public static void GuestLogin(Action guestLoginStart) =>
        Ask("SYSTEMPOPUP_TITLE_GUEST", "SYSTEMPOPUP_DESC_GUEST_GOOGLE", guestLoginStart, GoToTitleScene);

    public static void ShowAskToLoginGameCenterMsg() =>
        Tell("SYSTEMPOPUP_TITLE_GUEST", "SYSTEMPOPUP_DESC_GUEST_APPLE", Director.tutorial.PartTutorialPveStage2Start);

    /// <summary>Game Center does not know the player. Whoever wanted to log in by it may choose another way.</summary>
    public static void GameCenterLogoutState(bool isAccessOprion)
    {
        if (isAccessOprion)
            Tell("SYSTEMPOPUP_TITLE_REQUIRED_LOGIN_GAMECENTER", "SYSTEMPOPUP_DESC_REQUIRED_LOGIN_GAMECENTER");
        else
            Tell("SYSTEMPOPUP_TITLE_NOCONNECTION_GAMECENTER", "SYSTEMPOPUP_DESC_NOCONNECTION_GAMECENTER", ShowSignUp);
    }

    public static void GooglePlayService_AuthToken_NULL() => Tell(
        "SYSTEMPOPUP_TITLE_NO_TOKEN", "SYSTEMPOPUP_DESC_NO_TOKEN", Account.accessOptionCheck ? null : ShowSignUp);

    /// <summary>The game cannot run without the store's services: their page opens, and the game ends.</summary>
    public static void GooglePlayService_SERVICE_MISSING(string txtTitle, string txtSub, string txtBtn) =>
        Tell(txtTitle, txtSub, static () =>
        {
            if (GameContext.Of<DeviceSettings>().PlayServicesPackage is { Length: > 0 } package)
                AddressOpener.OpenURL($"{AddressOpener.StoreScheme}://details?id={package}");
            Kernel.QuitApplication();
        }, txtBtn);

    public static void GooglePlayService_SERVICE_DISABLED(string txtTitle, string txtSub) =>
        Tell(txtTitle, txtSub, Kernel.QuitApplication);

    /// <summary>The first film does not play.</summary>
    public static void MovieErrorReceived(Action okAction) =>
        Tell("GAMEPOPUP_TITLE_SKIP_TUTORIAL_CINEMATIC", "GAMEPOPUP_DESC_SKIP_TUTORIAL_CINEMATIC", okAction);

    /// <summary>Forgets how the player signed in and begins anew.</summary>
    static void LogOut(bool ofServicesToo, bool keepsGuest = false)
    {
        if (ofServicesToo)
        {
            Account.AccountPlatformGoogleLogOut();
            Account.AccountPlatformFacebookLogOut();
        }
        Account.SetPlatformLogOut("true", keepsGuest);
        LeaveForTitle();
        Director.my?.ClearAchievements();
        Director.clientNet.Disconnect();
    }

    static void LeaveForTitle()
    {
        Director.ui.IsLoaded<UIBase>("ui_optionN")?.Hide();
        GoToTitleScene();
    }
}
