namespace Orvo.Game;

/// <summary>Tells the analytics service what players do.</summary>
public static partial class FirebaseManager
{
    /// <summary>The way from the first start to the town: each step is told once on a device.</summary>
    public static class Intro
    {
        static PlayerPrefsManager.IntroRecorder Prefs =>
            Director.playerPrefs.GetRecorder<PlayerPrefsManager.IntroRecorder>(PlayerPrefsManager.intro);

        public static void Title()
        {
            if (!Prefs.title)
                Reports.Add("intro title=1");
            Prefs.title = true;
        }
    }
}
