namespace Orvo.Game;

// What the title remembers.
public sealed partial class PlayerPrefsManager
{
    /// <summary>Whether the tune of the very first start was played.</summary>
    public sealed class TitleBgm(string key) : NoticeRecorder(key);

    /// <summary>The addresses of all terms that the player agreed to.</summary>
    public sealed class TermsRecorder(string key) : NoticeRecorder(key);
}
