namespace Orvo.Game;

/// <summary>
/// Closes the popups that greet a player in the town, for walks, tests and benchmarks. It has no list of pages: whatever is open
/// gets closed.
/// </summary>
public static class Greetings
{
    static UIManager UI => Director.ui;

    /// <summary>Whether the town is still showing the calendars and their gifts.</summary>
    public static bool AreAtGifts => Director.FindScene(OrvoC.Scenes.Town) is TownScene { isGivingGifts: true };

    /// <summary>Whether the town runs with no popup open and none waiting for its turn.</summary>
    public static bool AreOver =>
        Director.FindScene(OrvoC.Scenes.Town) is TownScene { isRunning: true } && !UI.hasPopup && !UI.hasAnnouncement;

    /// <summary>Gives the popup on top the back key, and closes it if it ignores that key, as chests and stories do.</summary>
    public static void CloseNext()
    {
        if (UI.topPopup is not { } popup)
            return;
        UI.OnClickBackButton();
        if (popup is { isShow: true, ignoresBackKey: true })
            popup.Hide();
    }
}
