using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The player's name, the services to which the account is linked, and the buttons to log out or delete it.</summary>
public sealed class UI2D_Option_Account : OptionPanel
{
    [Wired("txt_nickname")] Text mTxtNickName = null!;
    [Wired("txt_nicknameNotice")] Text mTxtNicknameNotice = null!;
    [Wired("bt_nickname")] Button mBtnNickName = null!;
    [Wired("bt_facebook")] Button mBtnFaceBook = null!;
    [Wired("bt_deviceSignup")] Button mBtnDeviceSignup = null!;
    [Wired("img_deviceIcon")] Image mImgDeviceIcon = null!;
    [Wired("txt_deviceSignup")] Text mTxtDeviceSignUp = null!;
    [Wired("txt_facebook")] Text mTxtFacebook = null!;
    [Wired("bt_logout")] Button mBtnLogOut = null!;
    [Wired("bt_deleteAccount")] Button mBtnDeleteAccount = null!;

    static bool IsGuest => !IsLinked(PLATFORM_TYPE.GOOGLE) && !IsLinked(PLATFORM_TYPE.FACEBOOK);

    static bool IsLinked(PLATFORM_TYPE platform) => Director.accountPlatform.connectAccountPlatforms.Contains(platform);

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(mBtnNickName, OnNickName);
        AddListenerToButton(mBtnDeviceSignup, OnGoogle_GameCenter);
        AddListenerToButton(mBtnFaceBook, OnFaceBook);
        AddListenerToButton(mBtnLogOut, OnLogOut);
        AddListenerToButton(mBtnDeleteAccount, OnDeleteAccount);
        if (mImgDeviceIcon.Object.Get<ImageSetOld>() is { } icons)
            mImgDeviceIcon.Sprite = icons[1];
        mBtnDeleteAccount.Object.SetActive(PluginDevice.countryCode == "KR");
    }

    protected override void Refresh()
    {
        RefreshUserInfo();
        RefreshPlatformInfo();
        NickNameChangeCntCheck();
    }

    public void RefreshPlatformInfo()
    {
        bool hasGoogle = IsLinked(PLATFORM_TYPE.GOOGLE), hasFacebook = IsLinked(PLATFORM_TYPE.FACEBOOK);
        (mBtnDeviceSignup.IsInteractable, mBtnFaceBook.IsInteractable) = (!hasGoogle, !hasFacebook);
        mBtnDeleteAccount.IsInteractable = !IsGuest;
        mTxtDeviceSignUp.Value =
            LocalHelper.GetText(hasGoogle ? "UI_OPTION_BT_GOOGLEPLAYCONNECT" : "UI_OPTION_BT_GOOGLEPLAYDISCONNECT");
        mTxtFacebook.Value =
            LocalHelper.GetText(hasFacebook ? "UI_OPTION_BT_FACEBOOKCONNECT" : "UI_OPTION_BT_FACEBOOKDISCONNECT");
    }

    void RefreshUserInfo() => mTxtNickName.Value = Director.my!.nickName;

    void NickNameChangeCntCheck()
    {
        var my = Director.my!;
        mBtnNickName.IsInteractable = my.nickMode != 0;
        mTxtNicknameNotice.Value = my.nickMode != 0
            ? LocalHelper.GetTextFormat("UI_OPTION_DESC_NICKNAMENOTICE", my.nickMode)
            : LocalHelper.GetText("UI_NICKNAME_DESC_UNCHANGEABLE");
    }

    void OnNickName() => Director.ui.GetUI<UI2D_Nickname>("ui_nickname")?.Show(NickNameComplete);

    void NickNameComplete()
    {
        RefreshUserInfo();
        NickNameChangeCntCheck();
        Director.ui.Show("ui_user");
    }

    static void OnGoogle_GameCenter() => Director.accountPlatform.AccountPlatformGoogleConnect(true);

    static void OnFaceBook() => Director.accountPlatform.AccountPlatformFacebookConnect(true);

    static void OnDeleteAccount() => SystemUI.DeleteAccount();

    static void OnLogOut()
    {
        if (IsGuest)
            SystemUI.GuestLogOut();
        else
            SystemUI.PlatformLogOut();
    }
}
