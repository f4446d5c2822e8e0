using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Asks a new player how to sign in. Each choice is passed to the account platform.</summary>
public sealed class UISys_SignUp : UIPage, IBackButton
{
    Animator _animator = null!;
    [Wired] Button _signAOS = null!;
    [Wired] Button _signIOS = null!;
    [Wired] Button _signFaceBook = null!;
    [Wired] Button _signGuest = null!;

    protected override void OnInitialize()
    {
        SetActive(true);
        _animator = Object.Get<Animator>()!;
        AddToListener(_signAOS, () => SignUpWays.Google(Hide));
        AddToListener(_signIOS, () => SignUpWays.GameCenter(Hide));
        AddToListener(_signFaceBook, SignUpWays.Facebook);
        AddToListener(_signGuest, () => SignUpWays.Guest(Hide));
        _signIOS.Object.SetActive(false);
        _signAOS.Object.SetActive(true);
    }

    protected override void OnShow()
    {
        Object.MoveToFront();
        _animator.SetTrigger(PageMotion.openSID);
        SystemUI.ShowTitleWork(false);
    }

    protected override void OnHide()
    {
        _animator.SetTrigger(PageMotion.closeSID);
        SystemUI.ShowTitleWork(true);
    }

    public void OnClickBackButton() => SystemUI.QuitApplication(null);
}

/// <summary>The actions of a sign-up screen's buttons, including when the screen closes.</summary>
static class SignUpWays
{
    public static void Google(Action close)
    {
        Director.accountPlatform.AccountPlatformGoogleConnect(false);
        close();
    }

    public static void GameCenter(Action close)
    {
        if (GameContext.Of<SignInServices>().GameCenter.IsSignedIn)
            Director.accountPlatform.AccountPlatformGameCenterConnect(false);
        else
            SystemUI.GameCenterLogoutState(false);
        close();
    }

    /// <summary>Signs in with Facebook. The screen stays until that has reached the game's own login.</summary>
    public static void Facebook() => Director.accountPlatform.AccountPlatformFacebookConnect(false);

    public static void Guest(Action close)
    {
        Director.accountPlatform.GuestLogin();
        close();
    }
}
