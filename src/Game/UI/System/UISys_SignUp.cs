using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Asks a new player how to sign in. Each choice is handed to the account platform.</summary>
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
        AddToListener(_signAOS, OnAos);
        AddToListener(_signIOS, OnIos);
        AddToListener(_signFaceBook, OnFacebook);
        AddToListener(_signGuest, OnGuest);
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

    void OnAos()
    {
        Director.accountPlatform.AccountPlatformGoogleConnect(false);
        Hide();
    }

    void OnIos()
    {
        if (GameContext.Of<SignInServices>().GameCenter.IsSignedIn)
            Director.accountPlatform.AccountPlatformGameCenterConnect(false);
        else
            SystemUI.GameCenterLogoutState(false);
        Hide();
    }

    /// <summary>The screen stays until that sign-in has got as far as the game's own login.</summary>
    void OnFacebook() => Director.accountPlatform.AccountPlatformFacebookConnect(false);

    void OnGuest()
    {
        Director.accountPlatform.GuestLogin();
        Hide();
    }

    public void OnClickBackButton() => SystemUI.QuitApplication(null);
}
