namespace Orvo.Game;

/// <summary>
/// Stands in for the Facebook SDK, which must be initialised before use, can cover the game with its screens, and knows the link
/// that opened the game.
/// </summary>
public sealed class FacebookService() : SignInService("Facebook")
{
    Action<bool>? onGameShown;

    /// <summary>Whether initialisation succeeds.</summary>
    public bool CanStart { get; set; } = true;

    public bool IsInitialized { get; private set; }

    /// <summary>The address by which the game was opened, and the one that led to its installation.</summary>
    public string? AppLink { get; set; }

    /// <inheritdoc cref="AppLink"/>
    public string? DeferredAppLink { get; set; }

    /// <summary>Initialises the SDK.</summary>
    /// <param name="completed">Called at the end, even if the initialisation has failed.</param>
    /// <param name="gameShown">Receives false when the SDK's screens hide the game, and true when they are gone.</param>
    public void Initialize(Action completed, Action<bool>? gameShown = null)
    {
        (IsInitialized, onGameShown) = (CanStart, gameShown);
        completed();
    }

    public void ActivateApp() => MarketingManager.SetFbEvent("ActivateApp");

    public void GetAppLink(Action<string?> told) => told(AppLink);

    /// <summary>Fetches the link that led to the installation. It is delivered only once.</summary>
    public void FetchDeferredAppLink(Action<string?> told)
    {
        string? address = DeferredAppLink;
        DeferredAppLink = null;
        told(address);
    }

    public override void SignIn(bool silently, Action<bool> answered)
    {
        onGameShown?.Invoke(false);
        base.SignIn(silently, isSignedIn =>
        {
            onGameShown?.Invoke(true);
            answered(isSignedIn);
        });
    }
}
