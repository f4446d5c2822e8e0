namespace Orvo.Game;

// The achievements that Google and Game Center keep for a player, beside those of the game.
public sealed partial class AccountPlatform
{
    /// <summary>The achievements that Google reported at the sign-in; empty before that.</summary>
    public List<ServiceAchievement> googleAchievements { get; } = [];

    /// <summary>The achievements that Game Center reported; empty on a device without it.</summary>
    public List<ServiceAchievement> gameCenterAchievements { get; } = [];

    public void LoadGoogleAchievements()
    {
        googleAchievements.Clear(); // they may be another player's
        googleAchievements.AddRange(Services.Google.LoadAchievements());
    }

    public void UnlockGoogleAchievement(string? id) => Services.Google.Unlock(id);

    public void ShowGoogleAchievementUI() => Services.Google.ShowAchievements();
}
