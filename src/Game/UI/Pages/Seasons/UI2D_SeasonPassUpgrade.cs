using System.Collections;

namespace Orvo.Game;

/// <summary>Celebrates the purchase of the season pass, then opens its page.</summary>
public sealed class UI2D_SeasonPassUpgrade : UIPopupBase
{
    public override void Initialize()
    {
        base.Initialize();
        Object.Get<UIAniEventListener>()!.SetEvent(UI2D_SeasonPass.evt_closed, OnClosed);
    }

    void OnClosed() => StartTask(OpenPass());

    IEnumerator OpenPass()
    {
        yield return null;
        if (!isShow)
            yield break;
        Director.ui.Show("ui_seasonPass");
        Hide();
    }
}
