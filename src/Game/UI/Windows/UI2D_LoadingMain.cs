using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The loading screen of the window family. A scene change can use it in place of <see cref="UI2D_Curtain"/>.</summary>
public sealed class UI2D_LoadingMain : UIPage, ISceneChanger
{
    CanvasGroup Group => Object.Get<CanvasGroup>()!;

    public IEnumerator FadeIn() => DefaultSceneChanger.Cover(Group, OnBeginFadeIn);

    public IEnumerator FadeOut() => DefaultSceneChanger.Uncover(Group);

    protected override void OnInitialize() => Group.Alpha = 0;

    void OnBeginFadeIn() => Object.Get<LoadingTip>()!.Draw();
}
