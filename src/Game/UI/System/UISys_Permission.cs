using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Explains why the game needs a permission, before the device asks for it.</summary>
public sealed class UISys_Permission : UIPage, IBackButton
{
    [Wired] Button _btnConfirm = null!;
    Action? mOnConfirm;

    protected override void OnInitialize() => AddToListener(_btnConfirm, OnConfirm);

    protected override void OnShow()
    {
        SetActive(true);
        Object.MoveToFront();
    }

    protected override void OnHide() => SetActive(false);

    public void Show(Action? on_confirm)
    {
        mOnConfirm = on_confirm;
        Show();
    }

    /// <summary>Continues to the device's question. The button can be pressed again if the answer was no.</summary>
    void OnConfirm() => mOnConfirm?.Invoke();

    public void OnClickBackButton() { }
}
