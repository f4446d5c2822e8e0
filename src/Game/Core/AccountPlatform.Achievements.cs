namespace Orvo.Game;

// The achievements that Google keeps for a player, beside those of the game.
public sealed partial class AccountPlatform
{
    /// <summary>As they were when the player signed in there; empty before that.</summary>
    public List<ServiceAchievement> googleAchievements { get; } = [];

    /// <summary>Only a device that has Game Center fills it.</summary>
    public List<ServiceAchievement> gameCenterAchievements { get; } = [];

    public void LoadGoogleAchievements()
    {
        googleAchievements.Clear(); // they may be another player's
        googleAchievements.AddRange(Services.Google.LoadAchievements());
    }

    public void UnlockGoogleAchievement(string? id) => Services.Google.Unlock(id);

    public void ShowGoogleAchievementUI() => Services.Google.ShowAchievements();
}
