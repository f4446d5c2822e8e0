using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The card that is shown in place of a video. It can be closed at any time, and closes by itself at the end.</summary>
public sealed class UISys_PretendAd : UIPage
{
    const float Length = 5;

    [Wired] Button _close = null!;
    [Wired] Image _progress = null!;

    Action<bool>? onEnd;

    protected override void OnInitialize() => AddToListener(_close, () => End(wasWatched: false));

    protected override void OnShow() => PageMotion.SetOpen(Object.Get<Animator>()!, true);

    protected override void OnHide() => PageMotion.SetOpen(Object.Get<Animator>()!, false);

    /// <param name="ended">Receives whether the card was watched to its end.</param>
    public void Play(Action<bool> ended)
    {
        onEnd = ended;
        SetActive(true);
        Show();
        Object.MoveToFront();
        StartPageTask(Run());
    }

    IEnumerator Run()
    {
        for (float seconds = 0; seconds < Length; seconds += Stage.Clock.Delta)
        {
            _progress.FillAmount = seconds / Length;
            yield return null;
        }
        End(wasWatched: true);
    }

    void End(bool wasWatched)
    {
        Hide();
        onEnd?.Invoke(wasWatched);
    }
}
