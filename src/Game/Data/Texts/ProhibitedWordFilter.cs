using System.Text.RegularExpressions;

namespace Orvo.Game;

/// <summary>Refuses names with banned words, and masks such words in chats with asterisks.</summary>
public static class ProhibitedWordFilter
{
    sealed class State
    {
        public Dictionary<int, List<BanTextData>>? Words;
        public List<Regex>? Names, Chat;
    }

    static readonly TimeSpan longest = TimeSpan.FromSeconds(1);

    static State Own => GameContext.Of<State>();

    /// <summary>
    /// The banned words: English ones under 0, those of the player's language under 1; null until the first are added.
    /// </summary>
    public static Dictionary<int, List<BanTextData>>? prohibitedWorldData => Own.Words;

    /// <summary>Replaces a list of words by those that are in the table now.</summary>
    public static void AddProhibitedWordInfo(int index)
    {
        var own = Own;
        own.Words ??= [];
        own.Words[index] = [.. BanTextDataCollection.inst.collection.Values.Select(rows => rows[0])];
        own.Names = own.Chat = null;
    }

    /// <summary>Whether a text contains a character that is forbidden in names.</summary>
    public static bool CheckingSpecialText(string text) => text.AsSpan().IndexOfAny(@"~!@#$%^&*()=+|\/:;?""<>'") >= 0;

    /// <summary>Whether a name contains a banned word, and which one.</summary>
    public static bool CheckingNickProhibitedWord(string text, out string word)
    {
        foreach (var row in Words())
        {
            if (!row.banName || row.text is null || !text.Contains(row.text, StringComparison.OrdinalIgnoreCase))
                continue;
            word = row.text;
            return true;
        }
        word = "";
        return false;
    }

    /// <summary>Replaces every character of the banned words in a text by an asterisk.</summary>
    public static string ReplaceFilter(OrvoC.TextFilterType type, string text)
    {
        var own = Own;
        var patterns = type switch
        {
            OrvoC.TextFilterType.Name => own.Names ??= Compile(row => row.banName),
            OrvoC.TextFilterType.Chat => own.Chat ??= Compile(row => row.banChat),
            _ => null,
        };
        foreach (var pattern in patterns ?? [])
        {
            try
            {
                text = pattern.Replace(text, static match => new string('*', match.Length));
            }
            catch (RegexMatchTimeoutException)
            {
                // A single slow pattern must not hold up the chat.
            }
        }
        return text;
    }

    static IEnumerable<BanTextData> Words()
    {
        var lists = Own.Words;
        for (int index = 0; index < lists?.Count; index++)
        {
            foreach (var row in lists.GetValueOrDefault(index) ?? [])
                yield return row;
        }
    }

    static List<Regex> Compile(Func<BanTextData, bool> wanted)
    {
        var patterns = new List<Regex>();
        foreach (var row in Words())
        {
            if (wanted(row) && Compile(row.text) is { } pattern)
                patterns.Add(pattern);
        }
        return patterns;
    }

    /// <summary>
    /// Compiles a banned word. It is a regular expression in which only the asterisk is literal; null for an empty or broken one.
    /// </summary>
    public static Regex? Compile(string? word)
    {
        if (string.IsNullOrEmpty(word))
            return null;
        try
        {
            return new Regex(word.Replace("*", @"\*"), RegexOptions.IgnoreCase | RegexOptions.CultureInvariant, longest);
        }
        catch (ArgumentException)
        {
            return null;
        }
    }
}
