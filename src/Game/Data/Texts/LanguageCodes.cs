namespace Orvo.Game;

/// <summary>The languages that a device can report. Their numbers are their indexes here.</summary>
public static class LanguageCodes
{
    /// <summary>The language's name, which is also its id; the two letters of the country; the servers' code.</summary>
    public static readonly (string Name, string Country, string Server)[] All =
    [
        ("Afrikaans", "AF", "AF"), ("Arabic", "AR", "ar"), ("Basque", "EU", "EU"), ("Belarusian", "BY", "BY"),
        ("Bulgarian", "BG", "BG"), ("Catalan", "CA", "CA"), ("Chinese", "ZH", "ZH"), ("Czech", "CS", "CS"),
        ("Danish", "DA", "DA"), ("Dutch", "NL", "NL"), ("English", "EN", "en"), ("Estonian", "ET", "ET"),
        ("Faroese", "FO", "FO"), ("Finnish", "FI", "FI"), ("French", "FR", "fr"), ("German", "DE", "de"),
        ("Greek", "EL", "EL"), ("Hebrew", "IW", "IW"), ("Hungarian", "HU", "HU"), ("Icelandic", "IS", "IS"),
        ("Indonesian", "IN", "id"), ("Italian", "IT", "it"), ("Japanese", "JA", "ja"), ("Korean", "KR", "ko"),
        ("Latvian", "LV", "LV"), ("Lithuanian", "LT", "LT"), ("Norwegian", "NO", "NO"), ("Polish", "PL", "PL"),
        ("Portuguese", "PT", "pt"), ("Romanian", "RO", "RO"), ("Russian", "RU", "ru"), ("SerboCroatian", "SH", "SH"),
        ("Slovak", "SK", "SK"), ("Slovenian", "SL", "SL"), ("Spanish", "ES", "es"), ("Swedish", "SV", "SV"),
        ("Thai", "TH", "th"), ("Turkish", "TR", "tr"), ("Ukrainian", "UK", "UK"), ("Vietnamese", "VI", "vi"),
        ("ChineseSimplified", "EN", "zh-cn"), ("ChineseTraditional", "EN", "zh-tw"), ("Unknown", "EN", "EN"),
    ];

    /// <summary>The number of a language by its exact name; that of Unknown if there is none.</summary>
    public static int Find(string name)
    {
        int at = Array.FindIndex(All, language => language.Name == name);
        return at >= 0 ? at : All.Length - 1;
    }

    /// <summary>The number of a language by its two-letter code.</summary>
    public static int OfLetters(string letters, bool isTraditional = false)
    {
        if (letters == "zh")
            return Find(isTraditional ? "ChineseTraditional" : "ChineseSimplified");
        string known = letters switch
        {
            "he" => "iw",
            "be" => "by",
            "nb" or "nn" => "no",
            "sr" or "hr" or "bs" => "sh",
            _ => letters,
        };
        int at = Array.FindIndex(All, language => language.Server.Equals(known, StringComparison.OrdinalIgnoreCase));
        return at >= 0 ? at : Find("Unknown");
    }
}
