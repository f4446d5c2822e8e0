using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The choices of the sign-up screen as a popup of the game.</summary>
public sealed class UI2D_SignUpPopup : UIPopupBase
{
    Button? mBtnAos, mBtnIos, mBtnFaceBook, mBtnGuest;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(mBtnAos ??= GetUIComponent<Button>("bt_aos"), OnAos);
        AddListenerToButton(mBtnIos ??= GetUIComponent<Button>("bt_ios"), OnIos);
        AddListenerToButton(mBtnFaceBook ??= GetUIComponent<Button>("bt_facebook"), OnFacebook);
        AddListenerToButton(mBtnGuest ??= GetUIComponent<Button>("bt_guest"), OnGuest);
        mBtnIos?.Object.SetActive(false);
    }

    void OnAos() => SignUpWays.Google(Hide);

    void OnIos() => SignUpWays.GameCenter(Hide);

    void OnFacebook() => SignUpWays.Facebook();

    void OnGuest() => SignUpWays.Guest(Hide);

    public override void OnBackButton() => SystemUI.QuitApplication(null);
}
