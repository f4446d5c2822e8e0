/*
 * Holds one attack notice; the OK button and the back key both reach OnOK, which hides the page
 * and runs the caller's action.
 */
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Tells the player that somebody is attacking the town now.</summary>
public sealed class UISys_InvadedMessage : UIPage, IBackButton
{
    Animator _Animator = null!;
    [Wired] Text _title = null!;
    [Wired] Text _desc = null!;
    [Wired] Button _ok = null!;
    Action? mOnConfirm;

    protected override void OnInitialize()
    {
        SetActive(true);
        _Animator = Object.Get<Animator>()!;
        UIHelper.AdjustTransformForSafeArea(RTM);
        AddToListener(_ok, OnOK);
    }

    protected override void OnHide() => PageMotion.SetOpen(_Animator, false);

    public void Show(string title, string desc, Action? onConfirm)
    {
        // No effect on an open page: a second call then replaces the texts and the action, and the
        // earlier action is lost.
        Show();
        Object.MoveToFront();
        _title.Value = title;
        _desc.Value = desc;
        mOnConfirm = onConfirm;
        PageMotion.SetOpen(_Animator, true);
    }

    void OnOK()
    {
        // Hides first, so that the action can show this page again.
        Hide();
        mOnConfirm?.Invoke();
    }

    public void OnClickBackButton() => OnOK();
}
