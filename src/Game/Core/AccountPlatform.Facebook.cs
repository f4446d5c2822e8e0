using Orvo.Runtime;
using static Orvo.Game.PLATFORM_TYPE;

namespace Orvo.Game;

// Signing in with Facebook. Its library is started with the game, and started again when it is needed if that has failed.
public sealed partial class AccountPlatform
{
    /// <summary>How many times in a row Facebook is asked while it answers with errors.</summary>
    const int FacebookTries = 3;

    static FacebookService Facebook => Services.Facebook;

    /// <summary>The address of the link through which the player came here. It leads nowhere in the game.</summary>
    public string? appLink { get; private set; }

    void FbInitComplete()
    {
        if (!Facebook.IsInitialized)
            return;
        Facebook.ActivateApp();
        Facebook.GetAppLink(DeepLinkCallback);
        Facebook.FetchDeferredAppLink(DeferredAppLink);
        MarketingManager.SetFbIntroFirstEvent(MarketingManager.FbFirstEvent.TarnwickStart);
    }

    void DeepLinkCallback(string? address) => appLink = address;

    void DeferredAppLink(string? address) => appLink ??= address;

    public void AccountPlatformFacebookConnect(bool isAccessOption)
    {
        accessOptionCheck = isAccessOption;
        if (!Facebook.IsInitialized)
            Facebook.Initialize(InitCallback, OnHideGameView);
        else if (Facebook.IsSignedIn)
            FacebookPlatformGameLoginCheck();
        else
            AskFacebook();
    }

    public void AccountPlatformFacebookLogOut() => Facebook.SignOut();

    void InitCallback()
    {
        if (Facebook.IsInitialized)
            AskFacebook();
        else
            TellOfFacebookError();
    }

    static void OnHideGameView(bool isGameShown) => Stage.Current.Clock.Scale = isGameShown ? 1 : 0;

    void AskFacebook()
    {
        Facebook.ActivateApp();
        FBLoginProcess(FacebookTries);
    }

    void FBLoginProcess(int tries) =>
        Facebook.SignIn(silently: false, passes.Then<bool>(isSignedIn => AuthCallback(isSignedIn, tries - 1)));

    void AuthCallback(bool isSignedIn, int triesLeft)
    {
        if (isSignedIn)
            FacebookPlatformGameLoginCheck();
        else if (Facebook.HasFailed && triesLeft > 0)
            FBLoginProcess(triesLeft);
        else if (Facebook.HasFailed)
            TellOfFacebookError();
        else if (accessOptionCheck)
            DeleteAccountPlatform(FACEBOOK);
        else
            TryNext(FACEBOOK);
    }

    /// <summary>Tells the player of an error. Since an error is no refusal, the saved link to the account stays.</summary>
    void TellOfFacebookError() => SystemUI.Tell(
        "SYSTEMPOPUP_TITLE_CONNECTERROR", "SYSTEMPOPUP_DESC_CONNECTERROR", accessOptionCheck ? null : SystemUI.GoToTitleScene);

    void FacebookPlatformGameLoginCheck()
    {
        SystemUI.HideSignUp();
        if (!isTokenExpirationTimeCheck())
            Proceed(Facebook.Token, FACEBOOK);
    }

    /// <summary>Whether Facebook's token has expired. The player must then sign in again.</summary>
    bool isTokenExpirationTimeCheck()
    {
        if (!Facebook.IsExpired)
            return false;
        AccountPlatformFacebookLogOut();
        AskFacebook();
        return true;
    }
}
