using System.Text.RegularExpressions;

namespace Orvo.Game;

/// <summary>Refuses names that hold banned words and puts asterisks over such words in chat.</summary>
public static class ProhibitedWordFilter
{
    sealed class State
    {
        public Dictionary<int, List<BanTextData>>? Words;
        public List<Regex>? Names, Chat;
    }

    static readonly TimeSpan longest = TimeSpan.FromSeconds(1);

    static State Own => GameContext.Of<State>();

    /// <summary>English words under 0, those of the player's language under 1; null until the first are added.</summary>
    public static Dictionary<int, List<BanTextData>>? prohibitedWorldData => Own.Words;

    /// <summary>Takes over the words that the table holds now, in place of those that the list had.</summary>
    public static void AddProhibitedWordInfo(int index)
    {
        var own = Own;
        own.Words ??= [];
        own.Words[index] = [.. BanTextDataCollection.inst.collection.Values.Select(rows => rows[0])];
        own.Names = own.Chat = null;
    }

    /// <summary>Whether a text holds a sign that names must not have.</summary>
    public static bool CheckingSpecialText(string text) => text.AsSpan().IndexOfAny(@"~!@#$%^&*()=+|\/:;?""<>'") >= 0;

    /// <summary>Whether a name holds a banned word, and which.</summary>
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

    /// <summary>The text with an asterisk for every character of a banned word.</summary>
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
                // One slow pattern must not hold up the chat.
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

    /// <summary>A word is a pattern in which only the asterisk stands for itself; null for an empty or broken one.</summary>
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
