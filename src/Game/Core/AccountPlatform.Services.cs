using static Orvo.Game.PLATFORM_TYPE;

namespace Orvo.Game;

// Signing in with Google and Game Center. With isAccessOption the service is linked to the current account; otherwise it logs the
// player in.
public sealed partial class AccountPlatform
{
    /// <summary>Whether Game Center was asked in this run.</summary>
    public bool isGamecenterOneAuthenticateCheck { get; private set; }

    /// <summary>The player id of the last login through Game Center.</summary>
    public string gameCenterPlayerId { get; private set; } = "";

    /// <summary>The data with which Game Center proves the player's identity to the game server.</summary>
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

    /// <summary>Continues with the code that Google gave for the game server. An empty code proves nothing.</summary>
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

    /// <summary>Forgets that the player has declined Game Center.</summary>
    public void InitGameCenterPlatform() => Director.playerPrefs
        .GetRecorder<PlayerPrefsManager.SigningFailRecorder>(PlayerPrefsManager.signingFail).RefreshRecords();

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
        LoginGameCenter();
    }

    public void LoginGameCenter() => Proceed(null, GAME_CENTER);

    void OnFailed(string reason) => TryNext(GAME_CENTER);

    /// <summary>Continues with the game server, after the service has confirmed who the player is.</summary>
    void Proceed(string? token, PLATFORM_TYPE platform)
    {
        if (accessOptionCheck)
            RequestPlatformAccountConnect(token, Packet.cookie, platform, isConnect: false);
        else
            RequestPlatformLogin(token, platform);
    }

    /// <summary>
    /// Gives up a service that refused, and signs in with another saved platform. If none knows the player here, he is asked.
    /// </summary>
    void TryNext(PLATFORM_TYPE refused)
    {
        DeleteAccountPlatform(refused);
        if (GetChangeLoadAccount() == refused)
            DeleteChangeLoadAccount(); // or it would be asked again and again
        if (GetGuestId().Length == 0)
            DeleteAccountPlatform(GUEST); // the town's guest belongs to another device, so a new town would be begun here
        PlatformConnectedCheckConnect();
    }
}
