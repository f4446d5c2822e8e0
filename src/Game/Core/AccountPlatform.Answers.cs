using static Orvo.Game.Packet.Account;
using static Orvo.Game.PLATFORM_TYPE;

namespace Orvo.Game;

// The game server's part of signing in: the login, a registration if the server does not know the player, then the player's
// state.
public sealed partial class AccountPlatform
{
    /// <summary>Whether the login under way belongs to an account that was just created.</summary>
    bool mIsNewAccount;

    /// <summary>Logs in with a service's token, a guest id or, for developers, a typed id.</summary>
    public void RequestPlatformLogin(string? token, PLATFORM_TYPE platformType)
    {
        mIsNewAccount = false;
        var then = passes.Then<AnsLogin>(answer => PCK_AccountLogin(answer, platformType, token));
        var (key, player, bundle, signature, salt, time) = gameCenterInfo;
        switch (platformType)
        {
            case NONE: ReqLogin.Send(token ?? "", then); break;
            case FACEBOOK: ReqLogin_FB.Send(token ?? "", then); break;
            case GUEST: ReqLogin_Guest.Send(token ?? "", then); break;
            case GAME_CENTER: ReqLogin_GameCenter.Send(key, player, bundle, signature, salt, time, then); break;
            case GOOGLE: ReqLogin_Google.Send(token ?? "", then); break;
        }
    }

    /// <summary>Creates a new account and logs in to it.</summary>
    public void RequestPlatformCreateAndLogin(string? token, PLATFORM_TYPE platformType)
    {
        FirebaseManager.Intro.AccountSignBegin(platformType.ToString());
        var then = passes.Then<AnsRegist>(answer => PCK_AccountRegist(answer, platformType, token));
        var (key, player, bundle, signature, salt, time) = gameCenterInfo;
        switch (platformType)
        {
            case NONE: ReqRegist.Send(token ?? "", then); break;
            case FACEBOOK: ReqRegist_FB.Send(token ?? "", then); break;
            case GUEST: ReqRegist_Guest.Send(KeepGuest + then); break; // even if the title has started over
            case GAME_CENTER: ReqRegist_GameCenter.Send(key, player, bundle, signature, salt, time, then); break;
            case GOOGLE: ReqRegist_Google.Send(token ?? "", then); break;
        }
    }

    void KeepGuest(AnsRegist answer)
    {
        if (answer is { result: RESULT_CODE.SUCCESS, id: { } id } && id != GetGuestId())
            SetGuestId(id);
    }

    public void PCK_AccountRegist(AnsRegist answer, PLATFORM_TYPE platformType, string? token)
    {
        if (answer.result != RESULT_CODE.SUCCESS)
        {
            GiveUp();
            return;
        }
        if (platformType == GUEST)
            KeepGuest(answer);
        RequestPlatformLogin(platformType == GUEST ? answer.id : token, platformType);
        mIsNewAccount = true;
        FirebaseManager.Intro.AccountSignEnd();
    }

    public void PCK_AccountLogin(AnsLogin answer, PLATFORM_TYPE platformType, string? token)
    {
        switch (answer.result)
        {
            case RESULT_CODE.SUCCESS:
                NetTimer.Inititalize(answer.now);
                if (platformType == GUEST && token is { Length: > 0 })
                    SetGuestId(token);
                SystemUI.TellIfRestored(passes.Then(() => OnLoggedIn(answer, platformType)));
                break;
            case RESULT_CODE.NO_ACCOUNT when platformType == NONE:
                SystemUI.ShowLogin();
                break;
            case RESULT_CODE.NO_ACCOUNT when mIsNewAccount: // or one account after the other would be made
                SystemUI.ErrorMessage(answer.result);
                break;
            case RESULT_CODE.NO_ACCOUNT when platformType == GUEST:
                if (GuestKeys.All().SkipWhile(id => id != token).ElementAtOrDefault(1) is { } former)
                    RequestPlatformLogin(former, GUEST);
                else
                    SystemUI.AskIfTownIsMissing(passes.Then(() => RequestPlatformCreateAndLogin(token, GUEST)));
                break;
            case RESULT_CODE.NO_ACCOUNT:
                RequestPlatformCreateAndLogin(token, platformType);
                break;
            case RESULT_CODE.ACC_BAN or RESULT_CODE.ACC_FULLBAN:
                SystemUI.ShowBanMsg(answer);
                break;
            default:
                GiveUp();
                break;
        }
    }

    void OnLoggedIn(AnsLogin answer, PLATFORM_TYPE platformType)
    {
        NetTimer.Update(); // the next request carries the server's time already
        connectAccountPlatforms = [.. answer.platforms];
        if (connectAccountPlatforms.Exists(static platform => platform != NONE))
            SetPlatformLogOut("false");
        SetConnectAccountPlatformNames();
        Outbox.SendAgain();
        ReqUserInfo.Send(Director.product.GetRefreshProductIDs(), passes.Then<AnsUserInfo>(state => mPCK_User?.Invoke(state)));
        currentPlatformType = platformType;
        if (platformType == GAME_CENTER)
            gameCenterPlayerId = gameCenterInfo.playerID;
        if (platformType != NONE)
            MarketingManager.SetFbIntroFirstEvent(platformType == GUEST
                ? MarketingManager.FbFirstEvent.GuestLogin
                : MarketingManager.FbFirstEvent.AutoSigningComplete);
    }

    /// <summary>
    /// Ends a failed sign-in, and makes sure that a message is shown: only the player can start the next attempt.
    /// </summary>
    public static void GiveUp()
    {
        if (!SystemUI.IsShowMessage() && !SystemUI.IsShowInvadedMessage())
            SystemUI.ShowConnectErrorMessage();
    }
}
