using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>How the pretend advertiser behaves.</summary>
public enum AdManner
{
    Plays,

    /// <summary>Has no video to show.</summary>
    Empty,

    /// <summary>Its video breaks off before it has earned anything.</summary>
    Breaks,
}

public sealed class AdSettings
{
    public AdManner Manner { get; set; }
}

/// <summary>Stands in for a network of rewarded videos: it shows a card of the game's own for a few seconds.</summary>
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
