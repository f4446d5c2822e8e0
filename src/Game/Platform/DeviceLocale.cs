namespace Orvo.Game;

/// <summary>
/// Country and language of the device. The program sets them from the system's preferences or from its own settings.
/// </summary>
public sealed class DeviceLocale
{
    /// <summary>The number of the language; see <see cref="LanguageCodes"/>.</summary>
    public int Language { get; set; } = LanguageCodes.Find("English");

    /// <summary>The two-letter code of the language, such as "ko".</summary>
    public string LanguageLetters { get; private set; } = "en";

    /// <summary>The code of the country, in two capital letters.</summary>
    public string Country { get; set; } = "US";

    /// <summary>Sets language and country from a system's text such as "ko_KR" or "en".</summary>
    public void Set(string locale)
    {
        string[] parts = locale.Split('-', '_', '.');
        string country = parts.Length > 1 && parts[1].Length == 2 ? parts[1].ToUpperInvariant() : "";
        if (country.Length > 0)
            Country = country;
        LanguageLetters = parts[0].ToLowerInvariant();
        Language = LanguageCodes.OfLetters(LanguageLetters, country is "TW" or "HK" || locale.Contains("Hant"));
    }

    /// <summary>Sets the language by its name, such as "Korean", and keeps the country.</summary>
    public void SetLanguage(string name)
    {
        Language = LanguageCodes.Find(name);
        LanguageLetters = LanguageCodes.All[Language].Server[..2].ToLowerInvariant();
    }
}
