using static Orvo.Game.PLATFORM_TYPE;

namespace Orvo.Game;

// Google, Facebook and Game Center. With isAccessOption they link the service to the account that plays, else they log in.
public sealed partial class AccountPlatform
{
    /// <summary>How often Facebook is asked in a row while it answers with errors.</summary>
    const int FacebookTries = 3;

    /// <summary>Whether Game Center was asked in this run.</summary>
    public bool isGamecenterOneAuthenticateCheck { get; private set; }

    /// <summary>Who has logged in by Game Center last.</summary>
    public string gameCenterPlayerId { get; private set; } = "";

    /// <summary>What Game Center gave to prove the player to the game server.</summary>
    public GameCenterInfo gameCenterInfo { get; set; }

    public void AccountPlatformGoogleConnect(bool isAccessOption) => ConnectGoogle(isAccessOption, silently: false);

    void ConnectGoogle(bool isAccessOption, bool silently)
    {
        accessOptionCheck = isAccessOption;
        if (Services.Google.IsSignedIn)
            OnAuthCodeLoaded(Services.Google.Token);
        else
            Services.Google.SignIn(silently, passes.Then<bool>(isSignedIn =>
            {
                if (isSignedIn)
                    OnAuthCodeLoaded(Services.Google.Token);
                else if (!isAccessOption)
                    TryNext(GOOGLE);
            }));
    }

    /// <summary>Goes on with what Google gave for the game server. An empty code proves nothing.</summary>
    void OnAuthCodeLoaded(string token)
    {
        if (token.Length > 0)
        {
            Proceed(token, GOOGLE);
            LoadGoogleAchievements();
            return;
        }
        AccountPlatformGoogleLogOut();
        SystemUI.GooglePlayService_AuthToken_NULL();
    }

    public void AccountPlatformGoogleLogOut() => Services.Google.SignOut();

    public void AccountPlatformFacebookConnect(bool isAccessOption)
    {
        accessOptionCheck = isAccessOption;
        if (Services.Facebook.IsSignedIn)
            FacebookPlatformGameLoginCheck();
        else
            FBLoginProcess();
    }

    void FBLoginProcess(int tries = FacebookTries) =>
        Services.Facebook.SignIn(silently: false, passes.Then<bool>(isSignedIn => AuthCallback(isSignedIn, tries - 1)));

    void AuthCallback(bool isSignedIn, int triesLeft)
    {
        if (isSignedIn)
            FacebookPlatformGameLoginCheck();
        else if (Services.Facebook.HasFailed && triesLeft > 0)
            FBLoginProcess(triesLeft);
        else if (Services.Facebook.HasFailed) // that is no refusal: the saved link stays
            SystemUI.Tell("SYSTEMPOPUP_TITLE_CONNECTERROR", "SYSTEMPOPUP_DESC_CONNECTERROR",
                accessOptionCheck ? null : SystemUI.GoToTitleScene);
        else if (accessOptionCheck)
            DeleteAccountPlatform(FACEBOOK);
        else
            TryNext(FACEBOOK);
    }

    void FacebookPlatformGameLoginCheck()
    {
        SystemUI.HideSignUp();
        if (!isTokenExpirationTimeCheck())
            Proceed(Services.Facebook.Token, FACEBOOK);
    }

    /// <summary>Whether Facebook's token is too old. The player is asked in again then.</summary>
    bool isTokenExpirationTimeCheck()
    {
        if (!Services.Facebook.IsExpired)
            return false;
        AccountPlatformFacebookLogOut();
        FBLoginProcess();
        return true;
    }

    public void AccountPlatformFacebookLogOut() => Services.Facebook.SignOut();

    public void AccountPlatformGameCenterConnect(bool isAccessOption)
    {
        accessOptionCheck = isAccessOption;
        if (Services.GameCenter.IsSignedIn)
            GameCenterSignature.Generate(OnSucceeded, OnFailed);
        else if (isGamecenterOneAuthenticateCheck && !isAccessOption)
            PlatformConnectedCheckConnect();
        else
            Services.GameCenter.SignIn(silently: isAccessOption, passes.Then<bool>(isSignedIn =>
            {
                isGamecenterOneAuthenticateCheck = true;
                if (isSignedIn)
                    GameCenterSignature.Generate(OnSucceeded, OnFailed);
                else if (isAccessOption)
                    SystemUI.GameCenterLogoutState(true);
                else
                    TryNext(GAME_CENTER);
            }));
    }

    void OnSucceeded(string publicKeyUrl, ulong timestamp, string signature, string salt, string playerID, string bundleID)
    {
        gameCenterInfo = new GameCenterInfo(publicKeyUrl, playerID, bundleID, signature, salt, (long)timestamp);
        Proceed(null, GAME_CENTER);
    }

    void OnFailed(string reason) => TryNext(GAME_CENTER);

    /// <summary>The service has vouched for the player: now the game server is asked.</summary>
    void Proceed(string? token, PLATFORM_TYPE platform)
    {
        if (accessOptionCheck)
            RequestPlatformAccountConnect(token, Packet.cookie, platform, isConnect: false);
        else
            RequestPlatformLogin(token, platform);
    }

    /// <summary>Gives up a service that refused and signs in with what else was saved.</summary>
    void TryNext(PLATFORM_TYPE refused)
    {
        DeleteAccountPlatform(refused);
        if (GetChangeLoadAccount() == refused)
            DeleteChangeLoadAccount(); // or it would be asked again and again
        PlatformConnectedCheckConnect();
    }
}
