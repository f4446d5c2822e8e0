using System.Globalization;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Finds the texts and images of the player's language, and the language's name on the servers.</summary>
public static class LocalHelper
{
    /// <summary>
    /// The text of a key: from the game's texts, else from the system's, else the key itself. A null key gives an empty text.
    /// </summary>
    public static string GetText(string? sid) => sid is null ? "" : Find(sid, out string text) ? text : sid;

    /// <summary>The given text, or the text of a key if the given one is empty.</summary>
    public static string OrText(string? wanted, string sid) => string.IsNullOrEmpty(wanted) ? GetText(sid) : wanted;

    /// <summary>The text of a key, formatted with the arguments. If they do not fit, the text is returned unformatted.</summary>
    public static string GetTextFormat(string? sid, params ReadOnlySpan<object?> args)
    {
        if (sid is null || !Find(sid, out string text))
            return sid ?? "";
        try
        {
            return KoreanParticles.Choose(string.Format(CultureInfo.InvariantCulture, text, args));
        }
        catch (FormatException)
        {
            return text;
        }
    }

    static bool Find(string sid, out string text)
    {
        if (LocalTextDataCollection.inst.Find(sid) is [var game, ..])
            text = game.text ?? "";
        else if (LocalSystemTextDataCollection.inst.Find(sid) is [var system, ..])
            text = system.text ?? "";
        else
        {
            text = "";
            return false;
        }
        return true;
    }

    public static string GetTextFilename(string lanSID) => FileOf(lanSID, Text) ?? LocalTextDataCollection.fileName + "_EN";

    public static string GetTextFilename(int systemLanguage) => FileOf(systemLanguage, Text) ?? GetTextFilename("Unknown");

    public static string GetSystemTextFilename(string lanSID) =>
        FileOf(lanSID, row => row.systemTextFile ?? "") ?? LocalSystemTextDataCollection.fileName + "_EN";

    public static string GetBanTextFilename(string lanSID) =>
        FileOf(lanSID, row => row.banTextFile ?? "") ?? BanTextDataCollection.fileName + "_EN";

    public static string GetArtFilename(string lanSID) => FileOf(lanSID, Art) ?? LocalArtDataCollection.fileName + "_EN";

    public static string GetArtFilename(int systemLanguage) => FileOf(systemLanguage, Art) ?? GetArtFilename("Unknown");

    static string Text(LanguageData row) => row.textFile ?? "";

    static string Art(LanguageData row) => row.artFile ?? "";

    /// <summary>The name of a language's file, if that language is in use; else null.</summary>
    static string? FileOf(string lanSID, Func<LanguageData, string> column) =>
        LanguageDataCollection.inst.Find(lanSID) is [{ enable: true } row, ..] ? column(row) : null;

    static string? FileOf(int systemLanguage, Func<LanguageData, string> column) =>
        OfDevice(systemLanguage) is { } row && column(row) is { Length: > 0 } file ? file : null;

    /// <summary>The last language in use that suits a device with this language.</summary>
    static LanguageData? OfDevice(int systemLanguage)
    {
        LanguageData? found = null;
        foreach (var rows in LanguageDataCollection.inst.collection.Values)
        {
            if (rows[0].enable && rows[0].systemLanguage == systemLanguage)
                found = rows[0];
        }
        return found;
    }

    /// <summary>The language of a first run, by that of the device.</summary>
    public static string SystemLanguageToSID(int systemLanguage) => OfDevice(systemLanguage)?.sid ?? "Unknown";

    public static string SystemLanguageToCountryCode(int systemLanguage) =>
        (uint)systemLanguage < LanguageCodes.All.Length ? LanguageCodes.All[systemLanguage].Country : "EN";

    public static string SystemLanguageToCountryCode(string language) => LanguageCodes.All[LanguageCodes.Find(language)].Country;

    /// <summary>The servers' name for a language; English if they do not know it.</summary>
    public static string GameLanguageToServerLanguage(string language)
    {
        foreach (var (name, _, server) in LanguageCodes.All)
        {
            if (name == language)
                return server;
        }
        return "en";
    }

    public static string Get2LetterISOCodeFromCurrentSystemLanguage() =>
        SystemLanguageToCountryCode(GameContext.Of<DeviceLocale>().Language);

    /// <summary>The store through which this build sells.</summary>
    public static STORE_TYPE GetStoreType() => STORE_TYPE.GOOGLE;

    public static string? GetArtResource(string sid) => LocalArtDataCollection.inst.Find(sid)?[0].resourceName;

    /// <summary>The image of a key in the player's language.</summary>
    public static Sprite? GetSprite(string sid) =>
        GetArtResource(sid) is { Length: > 0 } name ? Kernel.pack.GetSprite("packages/Localizations.qzp", name) : null;
}
