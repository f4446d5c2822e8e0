using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Help: the ways to reach support, the terms and credits, and the numbers for which support will ask.</summary>
public sealed class UI2D_Option_Credit : OptionPanel
{
    [Wired("txt_version")] Text mTxtVersion = null!;
    [Wired("bt_copy")] Button mBtnCopy = null!;
    [Wired("bt_coupon")] Button mBtnCoupon = null!;
    [Wired("bt_notice")] Button mBtnNotice = null!;
    [Wired("bt_cs")] Button mBtnCs = null!;
    [Wired("bt_agreement")] Button mBtnAgreement = null!;
    [Wired("bt_terms")] Button mBtnTerms = null!;
    [Wired("bt_forum")] Button mBtnForum = null!;
    [Wired("bt_credit")] Button mBtnCredit = null!;
    [Wired("img_noticeAlram")] SceneObject mObjImgNoticeAlarm = null!;
    [Wired("img_csAlram")] SceneObject mObjImgCsAlarm = null!;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(mBtnCopy, OnCopy);
        AddListenerToButton(mBtnCoupon, OnCoupon);
        AddListenerToButton(mBtnNotice, OnNoticeList);
        AddListenerToButton(mBtnCs, OnCs);
        AddListenerToButton(mBtnAgreement, OnAgreement);
        AddListenerToButton(mBtnTerms, OnTerms);
        AddListenerToButton(mBtnCredit, OnCredit);
        mBtnCoupon.Object.SetActive(false);
        mBtnForum.Object.SetActive(false);
        mObjImgNoticeAlarm.SetActive(false);
        SetCsAlarm(false);
        mBtnNotice.Object.SetActive(Director.service.IsEnableNotice());
        HelpShiftManager.instance?.setCsAlarm += SetCsAlarm;
    }

    protected override void Refresh()
    {
        if (Kernel.version is { } version)
            mTxtVersion.Value = LocalHelper.GetTextFormat("UI_OPTION_DESC_MANAGEMENT", version.ToFullString(), Director.my!.uid);
        mBtnCs.Object.SetActive(Options.language != "Japanese");
        if (mBtnCs.Object.Active)
            HelpShiftManager.instance?.RequestUnreadMessagesCount();
    }

    public void OnForum() => Director.service.OpenForum();

    public void OnManagement() => OnForum();

    static void OnCoupon() => Director.ui.Show("ui_redeem");

    static void OnNoticeList() => HelpShiftManager.instance?.ShowInbox();

    static void OnCs() => HelpShiftManager.instance?.ShowFAQs();

    static void OnAgreement() => Director.service.OpenPrivacy();

    static void OnTerms() => Director.service.OpenTermsOfService();

    static void OnCredit() => Director.ui.Show("ui_credit");

    void SetCsAlarm(bool value) => mObjImgCsAlarm.SetActive(value);

    void OnCopy()
    {
        var input = Stage.Parts.Get<Input>();
        input.Clipboard = Director.my!.uid.ToString();
        if (input.Clipboard.Length > 0)
            Director.ui.Alarm(LocalHelper.GetText("ONETEXT_COPY_COMPLETE"), true);
    }
}
