using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The behaviour of the simulated advertiser.</summary>
public enum AdManner
{
    Plays,

    /// <summary>There is no video to show.</summary>
    Empty,

    /// <summary>The video breaks off before it has earned a reward.</summary>
    Breaks,
}

public sealed class AdSettings
{
    public AdManner Manner { get; set; }
}

/// <summary>Simulates a network of rewarded videos, by showing a card of the game's own for a few seconds.</summary>
sealed class PretendAdvertiser
{
    const float LoadingTime = 1;

    UISys_PretendAd? card;

    public event Action? Loaded, FailedToLoad, Rewarded, Closed;

    public bool IsLoaded { get; private set; }

    static AdManner Manner => GameContext.Of<AdSettings>().Manner;

    public void LoadAd() => Director.PlayTask(Load());

    IEnumerator Load()
    {
        yield return Wait.Seconds(LoadingTime);
        IsLoaded = Manner != AdManner.Empty;
        (IsLoaded ? Loaded : FailedToLoad)?.Invoke();
    }

    public void Show()
    {
        IsLoaded = false;
        card ??= SystemUI.Load("ui_pretendAd") as UISys_PretendAd;
        if (card is null || Manner == AdManner.Breaks)
            End(wasWatched: false);
        else
            card.Play(End);
    }

    void End(bool wasWatched)
    {
        if (wasWatched)
            Rewarded?.Invoke();
        Closed?.Invoke();
    }
}
