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
    /// Asks whether to change to another account, because the service that was to be linked already belongs to that one.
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

    /// <summary>Tells the player that the other account is selected; the title then signs in to it.</summary>
    public static void SelectConnection() => Tell("ACCOUNT_TITLE_LOAD_SUCCESS", "ACCOUNT_DESC_LOAD_SUCCESS", LeaveForTitle);

    public static void ConnectionSuccess() => Tell(
        "ACCOUNT_TITLE_CONNECT_SUCCESS", "ACCOUNT_DESC_CONNECT_SUCCESS",
        static () => Director.ui.IsLoaded<UI2D_Option>("ui_optionN")?.AccountOptionRefresh());

    public static void PlatformLogOut() => Ask(
        "GAMEPOPUP_OPTION_TITLE_LOGOUT", "GAMEPOPUP_OPTION_DESC_LOGOUT", static () => LogOut(ofServicesToo: true));

    /// <summary>Asks a guest whether to log out, because that loses the town.</summary>
    public static void GuestLogOut() => Ask(
        "GAMEPOPUP_OPTION_TITLE_LOGOUTGUEST", "GAMEPOPUP_OPTION_DESC_LOGOUTGUEST", static () => LogOut(ofServicesToo: false),
        ok: "GAMEPOPUP_OPTION_BT_LOGOUTGUEST", isLoss: true);

    public static void DeleteAccount() => Ask(
        "GAMEPOPUP_OPTION_TITLE_SIGNOUT", "GAMEPOPUP_OPTION_DESC_SIGNOUT",
        static () => Account.RequestUnregister(Packet.cookie, isCancel: false), ok: "GAMEPOPUP_OPTION_BT_SIGNOUT", isLoss: true);

    public static void DeleteAccountConfirmation() => Tell(
        "GAMEPOPUP_SIGNOUT_TITLE_COMPLETE", "GAMEPOPUP_SIGNOUT_DESC_COMPLETE", static () => LogOut(ofServicesToo: true));

    /// <summary>Asks whether to keep an account that waits to be deleted, when somebody logs in to it.</summary>
    public static void DeleteAccountCancel() => Ask(
        "GAMEPOPUP_SIGNOUT_TITLE_CANCEL", "GAMEPOPUP_SIGNOUT_DESC_CANCEL",
        static () => Account.RequestUnregister(Packet.cookie, isCancel: true), static () => LogOut(ofServicesToo: true),
        "GAMEPOPUP_SIGNOUT_BT_CANCEL");

    public static void RecoveryAccount() =>
        Tell("GAMEPOPUP_SIGNOUT_TITLE_RESTORE", "GAMEPOPUP_SIGNOUT_DESC_RESTORE", SignInAgain);

    /// <summary>Asks whether to change the language, for which the game returns to the title.</summary>
    /// <param name="languageReFresh">Updates the list of languages, whatever the answer.</param>
    /// <param name="sid">The new language.</param>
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

    /// <summary>
    /// Tells the player that Game Center does not know them. If they wanted to log in with it, they can choose another way.
    /// </summary>
    public static void GameCenterLogoutState(bool isAccessOprion)
    {
        if (isAccessOprion)
            Tell("SYSTEMPOPUP_TITLE_REQUIRED_LOGIN_GAMECENTER", "SYSTEMPOPUP_DESC_REQUIRED_LOGIN_GAMECENTER");
        else
            Tell("SYSTEMPOPUP_TITLE_NOCONNECTION_GAMECENTER", "SYSTEMPOPUP_DESC_NOCONNECTION_GAMECENTER", ShowSignUp);
    }

    public static void GooglePlayService_AuthToken_NULL() => Tell(
        "SYSTEMPOPUP_TITLE_NO_TOKEN", "SYSTEMPOPUP_DESC_NO_TOKEN", Account.accessOptionCheck ? null : ShowSignUp);

    /// <summary>Tells the player that the game needs the store's services, then opens their page and ends the game.</summary>
    public static void GooglePlayService_SERVICE_MISSING(string txtTitle, string txtSub, string txtBtn) =>
        Tell(txtTitle, txtSub, static () =>
        {
            if (GameContext.Of<DeviceSettings>().PlayServicesPackage is { Length: > 0 } package)
                AddressOpener.OpenURL($"{AddressOpener.StoreScheme}://details?id={package}");
            Kernel.QuitApplication();
        }, txtBtn);

    public static void GooglePlayService_SERVICE_DISABLED(string txtTitle, string txtSub) =>
        Tell(txtTitle, txtSub, Kernel.QuitApplication);

    /// <summary>Tells the player that the first film cannot be played.</summary>
    public static void MovieErrorReceived(Action okAction) =>
        Tell("GAMEPOPUP_TITLE_SKIP_TUTORIAL_CINEMATIC", "GAMEPOPUP_DESC_SKIP_TUTORIAL_CINEMATIC", okAction);

    /// <summary>Forgets how the player signed in and returns to the title.</summary>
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
