/*
 * Shows a cover with an optional message, and its empty back handler leaves closing to the code
 * that opened it.
 */
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Covers the screen while the game waits for an answer.</summary>
public sealed class UISys_Waiting : UIPage, IBackButton
{
    [Wired] Text _msg = null!;

    protected override void OnInitialize() => SetActive(false);

    protected override void OnShow() => SetActive(true);

    protected override void OnHide() => SetActive(false);

    public void Show(string msg)
    {
        Show();
        Object.MoveToFront();
        _msg.Value = msg;
        // An empty message switches the text object off.
        _msg.Object.SetActive(msg.Length > 0);
    }

    public void OnClickBackButton() { }
}
