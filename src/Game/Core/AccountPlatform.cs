using static Orvo.Game.PLATFORM_TYPE;

namespace Orvo.Game;

/// <summary>
/// Signs the player in: through a service, as a guest, or in whatever way they choose. The choice is remembered for the next
/// start.
/// </summary>
public sealed partial class AccountPlatform
{
    Action<Packet.Account.AnsUserInfo>? mPCK_User;

    static SignInServices Services => GameContext.Of<SignInServices>();

    /// <summary>Wraps the callbacks of a sign-in, so that they are dropped when the title starts over.</summary>
    public Passes passes { get; } = new();

    /// <summary>Whether the current sign-in links a service to the account instead of logging in.</summary>
    public bool accessOptionCheck { get; private set; }

    /// <summary>The platform for the next sign-in; without one, the saved platforms decide.</summary>
    public PLATFORM_TYPE changePlatformType { get; set; }

    /// <summary>The platform with which the player signed in last.</summary>
    public PLATFORM_TYPE currentPlatformType { get; private set; }

    public bool deleteAccount { get; set; }

    public void Initialize()
    {
        if (!Facebook.IsInitialized)
            Facebook.Initialize(FbInitComplete);
    }

    /// <summary>Sets the callback that receives the player's state after a login.</summary>
    public void InitPlatformUser(Action<Packet.Account.AnsUserInfo> callback) => mPCK_User = callback;

    /// <summary>
    /// Signs in with the platform that was chosen or saved. A first start tries Google silently, then asks the player.
    /// </summary>
    public void LoginConditionCheck()
    {
        MarketingManager.SetFbIntroFirstEvent(MarketingManager.FbFirstEvent.AutoSigningStart);
        var chosen = changePlatformType;
        changePlatformType = NONE;
        switch (chosen)
        {
            case NONE when GetPlatformLogOut() == "true":
                DeleteChangeLoadAccount();
                ConnectGoogle(isAccessOption: false, silently: true);
                break;
            case NONE:
                PlatformConnectedCheckConnect();
                break;
            case FACEBOOK:
                AccountPlatformFacebookConnect(false);
                break;
            case GAME_CENTER:
                AccountPlatformGameCenterConnect(false);
                break;
            case GOOGLE:
                AccountPlatformGoogleConnect(false);
                break;
        }
    }

    /// <summary>
    /// Signs in with a saved platform: Google before Facebook before a guest. Without any, the player is asked.
    /// </summary>
    public void PlatformConnectedCheckConnect()
    {
        var saved = GetConnectAccountPlatformNames();
        if (saved.Count == 0)
            LoginPlatformSelectPopup();
        else if (saved.Contains(GOOGLE) && GetChangeLoadAccount() != FACEBOOK)
            AccountPlatformGoogleConnect(false);
        else if (saved.Contains(GOOGLE) || saved.Contains(FACEBOOK))
            AccountPlatformFacebookConnect(false);
        else
            GuestLoginStart();
    }

    public void LoginPlatformSelectPopup()
    {
        if (Services.TakesTypedIds)
            SystemUI.ShowLogin();
        else
            SystemUI.ShowSignUp();
    }

    /// <summary>Asks the player to confirm that a guest's town exists on this device only.</summary>
    public void GuestLogin() => SystemUI.GuestLogin(passes.Then(GuestLoginStart));

    public void GuestLoginStart()
    {
        GuestKeys.AdoptShared();
        if (GetGuestId() is { Length: > 0 } id)
            RequestPlatformLogin(id, GUEST);
        else
            RequestPlatformCreateAndLogin(null, GUEST);
    }
}
