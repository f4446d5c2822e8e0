using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Covers the screen while the game waits for an answer.</summary>
public sealed class UISys_Waiting : UIPage, IBackButton
{
    [Wired] Text _msg = null!;

    protected override void OnInitialize() => SetActive(false);

    protected override void OnShow()
    {
        SetActive(true);
        Director.ui?.AddBackButton(this);
    }

    protected override void OnHide()
    {
        SetActive(false);
        Director.ui?.RemoveBackButton(this);
    }

    public void Show(string msg)
    {
        Show();
        Object.MoveToFront();
        _msg.Value = msg;
    }

    public void OnClickBackButton() { }
}
