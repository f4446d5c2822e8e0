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

    public virtual IEnumerator FadeIn() => Cover(mCanvasGroup, OnBeginFadeIn);

    public virtual IEnumerator FadeOut() => Uncover(mCanvasGroup);

    protected virtual void OnBeginFadeIn() { }

    internal static IEnumerator Cover(CanvasGroup cover, Action onBegin)
    {
        cover.Object.SetActive(true);
        onBegin();
        for (float t = 0; t < 1;)
        {
            cover.Alpha = t;
            t += cover.Stage.Clock.Delta;
            yield return null;
        }
        cover.Alpha = 1;
    }

    internal static IEnumerator Uncover(CanvasGroup cover)
    {
        for (float t = 1; t > 0;)
        {
            cover.Alpha = t;
            t -= cover.Stage.Clock.Delta;
            yield return null;
        }
        cover.Alpha = 0;
        cover.Object.SetActive(false);
    }
}

/// <summary>The loading screen between two scenes, with a tip to read.</summary>
public sealed class UI2D_Curtain : DefaultSceneChanger
{
    protected override void OnBeginFadeIn() => Object.Get<LoadingTip>()!.Draw();
}

/// <summary>The tip on a loading screen.</summary>
public sealed class LoadingTip : Component
{
    [Wired] SceneObject _normal = null!;
    [Wired] Text _txtNormalTip = null!;
    [Wired] SceneObject _event = null!;
    [Wired] Text _txtEventTitle = null!;
    [Wired] Text _txtEventDate = null!;

    /// <summary>Shows a new random tip. If there is none, the last one stays.</summary>
    public void Draw()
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
