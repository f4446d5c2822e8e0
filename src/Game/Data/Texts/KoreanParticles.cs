namespace Orvo.Game;

/// <summary>
/// Chooses Korean particles, which depend on the last sound of the word before them. Texts contain both forms, as in "{0}을(를)",
/// and get the right one when the word is known.
/// </summary>
static class KoreanParticles
{
    const int None = 0, Rieul = 8;

    static readonly (string Both, string AfterConsonant, string AfterVowel)[] particles =
        [("을(를)", "을", "를"), ("이(가)", "이", "가"), ("(으)로", "으로", "로")];

    /// <summary>The final consonants of the digits' names, numbered as in a syllable's code.</summary>
    static readonly int[] digits = [21, Rieul, None, 16, None, None, 1, Rieul, Rieul, None];

    /// <summary>Replaces each pair of forms by the right one. After a word that is not Korean, both stay.</summary>
    public static string Choose(string text)
    {
        if (!text.Contains('('))
            return text;
        foreach (var (both, afterConsonant, afterVowel) in particles)
        {
            for (int at = 0; (at = text.IndexOf(both, at + 1, StringComparison.Ordinal)) > 0;)
            {
                if (FinalOf(text[at - 1]) is not { } final)
                    continue;
                bool isVowel = final == None || final == Rieul && afterVowel == "로";
                text = text[..at] + (isVowel ? afterVowel : afterConsonant) + text[(at + both.Length)..];
            }
        }
        return text;
    }

    static int? FinalOf(char letter) => letter switch
    {
        >= '가' and <= '힣' => (letter - '가') % 28,
        >= '0' and <= '9' => digits[letter - '0'],
        _ => null,
    };
}
