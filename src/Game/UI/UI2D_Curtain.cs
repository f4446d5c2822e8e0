using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A page that covers the screen while scenes change: it fades in and out within a second each.</summary>
public class DefaultSceneChanger : UIBase, ISceneChanger
{
    CanvasGroup mCanvasGroup = null!;

    public override void Initialize()
    {
        base.Initialize();
        mCanvasGroup = Object.Get<CanvasGroup>()!;
    }

    public virtual IEnumerator FadeIn()
    {
        Object.SetActive(true);
        OnBeginFadeIn();
        for (float t = 0; t < 1;)
        {
            mCanvasGroup.Alpha = t;
            t += Stage.Clock.Delta;
            yield return null;
        }
        mCanvasGroup.Alpha = 1;
    }

    public virtual IEnumerator FadeOut()
    {
        for (float t = 1; t > 0;)
        {
            mCanvasGroup.Alpha = t;
            t -= Stage.Clock.Delta;
            yield return null;
        }
        mCanvasGroup.Alpha = 0;
        Object.SetActive(false);
    }

    protected virtual void OnBeginFadeIn() { }
}

/// <summary>The curtain between two scenes, with a tip to read.</summary>
public sealed class UI2D_Curtain : DefaultSceneChanger
{
    [Wired] SceneObject _normal = null!;
    [Wired] Text _txtNormalTip = null!;
    [Wired] SceneObject _event = null!;
    [Wired] Text _txtEventTitle = null!;
    [Wired] Text _txtEventDate = null!;

    protected override void OnBeginFadeIn()
    {
        if (!Director.tip.isLoaded || Director.tip.GetLoadTip() is not { } tip)
            return;
        if (tip.tipType == TIP_TYPE.EVENT)
            SetEvent(tip);
        else if (tip.tipType == TIP_TYPE.NORMAL)
            SetNormal(tip);
    }

    void SetNormal(TipData data)
    {
        _event.SetActive(false);
        _normal.SetActive(true);
        _txtNormalTip.Value = LocalHelper.GetText(data.sid);
    }

    void SetEvent(TipData data)
    {
        _event.SetActive(true);
        _normal.SetActive(false);
        _txtEventTitle.Value = LocalHelper.GetText(data.sid);
        _txtEventDate.Value = $"{NetTimer.ToDate(data.startDate):yyyy/M/d} ~ {NetTimer.ToDate(data.endDate):yyyy/M/d}";
    }
}
