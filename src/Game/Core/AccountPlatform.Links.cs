using static Orvo.Game.Packet.Account;
using static Orvo.Game.PLATFORM_TYPE;

namespace Orvo.Game;

// Changes to the account of a signed-in player: linking a service to it, or having it deleted.
public sealed partial class AccountPlatform
{
    /// <summary>Asks whether a service already belongs to an account, or links the service to the current account.</summary>
    public void RequestPlatformAccountConnect(string? token, string? cookie, PLATFORM_TYPE platformType, bool isConnect)
    {
        if (platformType is not (FACEBOOK or GOOGLE or GAME_CENTER))
            return;
        var then = SystemUI.Waiting(passes.Then<AnsLogin>(isConnect
            ? answer => PCK_AccountConnect(answer, platformType, token)
            : answer => PCK_AccountConnectList(answer, platformType, token)));
        var (key, player, bundle, signature, salt, time) = gameCenterInfo;
        switch (platformType)
        {
            case FACEBOOK: ReqAccountConnect_FB.Send(token ?? "", cookie ?? "", then, isConnect); break;
            case GOOGLE: ReqAccountConnect_Google.Send(token ?? "", cookie ?? "", then, isConnect); break;
            case GAME_CENTER when isConnect: ReqConn_GameCenter.Send(key, player, bundle, signature, salt, time, then); break;
            case GAME_CENTER: ReqConn_GameCenterList.Send(key, player, bundle, signature, salt, time, then); break;
        }
    }

    public void PCK_AccountConnectList(AnsLogin answer, PLATFORM_TYPE platformType, string? token)
    {
        if (answer.result != RESULT_CODE.SUCCESS)
            return;
        if (answer.platforms.Contains(platformType))
            SystemUI.ConnectionPlatformSame(platformType);
        else
            RequestPlatformAccountConnect(token, answer.cookie, platformType, isConnect: true);
    }

    public void PCK_AccountConnect(AnsLogin answer, PLATFORM_TYPE platformType, string? token)
    {
        if (answer.result != RESULT_CODE.SUCCESS)
            return;
        connectAccountPlatforms = [.. answer.platforms];
        SetConnectAccountPlatformNames();
        SystemUI.ConnectionSuccess();
    }

    /// <summary>Requests the deletion of the current account, or withdraws that request.</summary>
    public void RequestUnregister(string cookie, bool isCancel) => ReqUnreg_Account.Send(
        Packet.cookie, passes.Then<AnsUnreg_Account>(answer => PCK_UnAccount(answer, isCancel)), isCancel);

    /// <summary>
    /// Handles the answer to a deletion. It confirms only a success, because logging out loses a guest's account for good.
    /// </summary>
    public void PCK_UnAccount(AnsUnreg_Account answer, bool isCancel)
    {
        if (answer.result != RESULT_CODE.SUCCESS)
        {
            Action? wayOn = isCancel ? SystemUI.GoToTitleScene : null;
            SystemUI.ErrorMessage(answer.result);
            if (!SystemUI.IsShowMessage())
                SystemUI.Tell("GAMEPOPUP_OPTION_TITLE_SIGNOUT", "ACCOUNT_DESC_REFUSED", wayOn);
        }
        else if (isCancel)
            SystemUI.RecoveryAccount();
        else
        {
            Director.playerPrefs.DeletePlayerPrefs();
            Director.clientNet.Disconnect();
            SystemUI.DeleteAccountConfirmation();
        }
    }
}
