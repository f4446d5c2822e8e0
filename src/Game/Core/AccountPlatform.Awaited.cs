namespace Orvo.Game;

public sealed partial class AccountPlatform
{
    public List<(string id, bool completed)> googleAchievements { get; } = [];

    public void UnlockGoogleAchievement(string id) { }
}
