namespace Orvo.Game;

// What the title calls and what is still to be built. Whoever builds one of these takes it out here.

public sealed partial class AccountPlatform
{
    public bool isGameCenterAuthenticated => false;

    /// <summary>Signs the player in, in the way that was chosen before, or asks for one.</summary>
    public void LoginConditionCheck() => SystemUI.ShowSignUp();

    public void AccountPlatformGoogleConnect(bool isAccessOption) { }

    public void AccountPlatformFacebookConnect(bool isAccessOption) { }

    public void AccountPlatformGameCenterConnect(bool isAccessOption) { }

    public void GuestLogin() { }

    public void RequestPlatformLogin(string? token, PLATFORM_TYPE platformType) { }

    public void RequestPlatformCreateAndLogin(string? token, PLATFORM_TYPE platformType) { }
}

public sealed partial class ServiceSupervisor
{
    public bool NeedTerms() => false;

    public string GetTermsURL(int index) => "";
}

public static partial class SystemUI
{
    public static void GameCenterLogoutState(bool isAccessOption) { }

    /// <summary>A table is missing or broken: nothing can be done but to start again.</summary>
    public static void ShowDataErrorMessage() => MessageBox(new SystemMessageParam
    {
        title = LocalHelper.GetText("SYSTEMPOPUP_TITLE_DATAERROR"),
        desc = LocalHelper.GetText("SYSTEMPOPUP_DESC_DATAERROR"),
        okAction = Kernel.QuitApplication,
    });
}
