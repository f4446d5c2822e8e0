/*
 * Takes the player's agreement to two documents and then runs the callback given to Show.
 * Show(Action) opens the page and starts a web view over each of the two image areas. The toggles
 * set one flag each, and OnOk acts when both are set: it records the agreement and starts
 * ShowAgreePopup, which closes the page and calls the callback. The back button hides page and web
 * views behind a message, whose callback ShowAgain brings both back.
 */
using System.Collections;
using System.Globalization;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Shows the terms of service and the privacy policy, and continues once the player agrees to both.</summary>
public sealed class UISys_Terms : UIPage, IBackButton
{
    Animator _animator = null!;
    [Wired] SceneObject _sheet = null!;
    [Wired] Image _policyImage = null!;
    [Wired] Image _privacyImage = null!;
    [Wired] Image _agreePopup = null!;
    [Wired] Text _notice = null!;
    [Wired] Toggle _policyToggle = null!;
    [Wired] Toggle _privacyToggle = null!;

    Action? mOnConfirm;
    PlayerPrefsManager.TermsRecorder? mTermsRecorder;
    /// <summary>
    /// The flags outlast a hide, so a player who agreed to one document before going back needs
    /// only the other.
    /// </summary>
    bool mIsAgreePrivacy;
    bool mIsAgreePolicy;

    protected override void OnInitialize()
    {
        _animator = Object.Get<Animator>()!;
        AddToListener(_privacyToggle, OnClickTglPrivacy);
        AddToListener(_policyToggle, OnClickTglPolicy);
        _notice.Value = LocalHelper.GetText("ONETEXT_PUSH_AGREE_AOS");
        mTermsRecorder ??= Director.playerPrefs.GetRecorder<PlayerPrefsManager.TermsRecorder>(PlayerPrefsManager.terms);
        SetActive(true);
    }

    protected override void OnShow()
    {
        Object.MoveToFront();
        PageMotion.SetOpen(_animator, true);
    }

    protected override void OnHide() => PageMotion.SetOpen(_animator, false);

    public void Show(Action? onConfirm)
    {
        mOnConfirm = onConfirm;
        Show();
        ShowPage(0, _policyImage);
        ShowPage(1, _privacyImage);

        void ShowPage(int index, Image area)
        {
            var rect = UIManager.GetRectFromRT(area.Rect);
            var view = Director.webView.CreateWebView(Director.service.GetTermsURL(index), rect, null);
            view.Follow(area.Rect);
            StartTask(view.CreateWebView()); // goes on while the player is told to agree
        }
    }

    /// <summary>Reopens the terms after the player was told that they must be accepted.</summary>
    void ShowAgain()
    {
        // The overload without a callback keeps mOnConfirm and the existing web views.
        Show();
        StartPageTask(ShowRoutine());
    }

    static IEnumerator ShowRoutine()
    {
        yield return Wait.Seconds(0.5f);
        Director.webView.SetVisibility(true);
    }

    void OnClickTglPrivacy(bool isOn)
    {
        mIsAgreePrivacy = isOn;
        OnOk();
    }

    void OnClickTglPolicy(bool isOn)
    {
        mIsAgreePolicy = isOn;
        OnOk();
    }

    void OnOk()
    {
        // Runs after either toggle changes; with one flag unset, or no callback to continue with,
        // nothing is recorded.
        if (!mIsAgreePrivacy || !mIsAgreePolicy || mOnConfirm is null)
            return;
        interactable = false;
        // The date is appended to the notice, so this step must run once per agreement.
        SetTxtNotice();
        StartPageTask(ShowAgreePopup());
        mTermsRecorder!.AddRecord(Director.service.termsRecord);
    }

    /// <summary>Adds the date on which the player agreed.</summary>
    void SetTxtNotice() =>
        _notice.Value += string.Create(CultureInfo.InvariantCulture, $" {NetTimer.NowDateTime():(yyyy-MM-dd)}");

    IEnumerator ShowAgreePopup()
    {
        yield return Wait.Seconds(1);
        SetObjsActive(true);
        Director.webView.DestroyWebView();
        yield return Wait.Seconds(3);
        // The callback runs about four seconds after the agreement, one before the popup and three
        // with it. It comes after Hide, so a page it opens is not affected by this closing.
        var next = mOnConfirm;
        Hide();
        next?.Invoke();
    }

    /// <summary>Shows the terms, or the short confirmation that replaces them.</summary>
    void SetObjsActive(bool active)
    {
        _agreePopup.Object.SetActive(active);
        _sheet.SetActive(!active);
    }

    public void OnClickBackButton()
    {
        // Once the current terms are recorded, going back does nothing, which leaves the closing
        // routine undisturbed.
        if (mTermsRecorder!.IsContained(Director.service.termsRecord))
            return;
        // Hidden and not destroyed, because ShowRoutine only makes the web views visible again.
        Director.webView.SetVisibility(false);
        Hide();
        SystemUI.Tell("SYSTEMPOPUP_TITLE_REQUIRED_AGREE", "SYSTEMPOPUP_DESC_REQUIRED_AGREE", ShowAgain);
    }
}
