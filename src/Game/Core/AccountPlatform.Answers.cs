using Orvo.Runtime;
using static Orvo.Game.PLATFORM_TYPE;

namespace Orvo.Game;

// The game server's part of signing in.
public sealed partial class AccountPlatform
{
    /// <summary>Logs in with what a service gave, a guest's id or, for developers, a typed one.</summary>
    public void RequestPlatformLogin(string? token, PLATFORM_TYPE platformType) => MissServer($"log in as {platformType}");

    /// <summary>Makes a new account and logs in to it.</summary>
    public void RequestPlatformCreateAndLogin(string? token, PLATFORM_TYPE platformType) =>
        MissServer($"register as {platformType}");

    /// <summary>Asks whether a service belongs to an account already, or links it to the one that plays.</summary>
    public void RequestPlatformAccountConnect(string? token, string cookie, PLATFORM_TYPE platformType, bool isConnect) =>
        MissServer($"link {platformType}");

    /// <summary>Has the account deleted after a while, or keeps it after all.</summary>
    public void RequestUnregister(string cookie, bool isCancel) =>
        MissServer(isCancel ? "keep the account" : "delete the account");

    /// <summary>Asks for all that the server knows of the player.</summary>
    void RequestUserInfo()
    {
        MissServer("get the player's state");
        mPCK_User?.Invoke(new Packet.Account.AnsUserInfo());
    }

    /// <summary>There is no server for accounts yet, so none of these requests goes out.</summary>
    static void MissServer(string request)
    {
        Stage.Current.Log.Line($"No server was asked to {request}.");
        SystemUI.ShowConnectErrorMessage();
    }

    public void PCK_AccountLogin(Packet.Account.AnsLogin answer, PLATFORM_TYPE platformType, string? token)
    {
        switch (answer.result)
        {
            case RESULT_CODE.SUCCESS:
                OnLoggedIn(answer, platformType);
                break;
            case RESULT_CODE.NO_ACCOUNT when platformType == NONE:
                SystemUI.ShowLogin();
                break;
            case RESULT_CODE.NO_ACCOUNT:
                RequestPlatformCreateAndLogin(token, platformType);
                break;
            case RESULT_CODE.ACC_BAN or RESULT_CODE.ACC_FULLBAN:
                SystemUI.ShowBanMsg(answer);
                break;
        }
    }

    void OnLoggedIn(Packet.Account.AnsLogin answer, PLATFORM_TYPE platformType)
    {
        NetTimer.Inititalize(answer.now);
        connectAccountPlatforms = [.. answer.platforms];
        if (connectAccountPlatforms.Exists(static platform => platform != NONE))
            SetPlatformLogOut("false");
        SetConnectAccountPlatformNames();
        currentPlatformType = platformType;
        RequestUserInfo();
        if (platformType != NONE)
            MarketingManager.SetFbIntroFirstEvent(platformType == GUEST
                ? MarketingManager.FbFirstEvent.GuestLogin
                : MarketingManager.FbFirstEvent.AutoSigningComplete);
    }

    public void PCK_AccountRegist(Packet.Account.AnsRegist answer, PLATFORM_TYPE platformType, string? token)
    {
        if (answer.result != RESULT_CODE.SUCCESS)
            return;
        if (platformType == GUEST)
            SetGuestId(token = answer.id ?? "");
        RequestPlatformLogin(token, platformType);
    }
}
