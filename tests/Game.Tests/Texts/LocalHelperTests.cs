/*
 * Checks how LocalHelper looks up and formats texts, names the files of a language and turns
 * languages into codes, and how the first language is chosen. The constructor fills the tables of
 * game texts, system texts and languages with a few rows that each stand for one case. xUnit makes
 * a new object for every case, so each starts from these rows and a fresh context.
 */
using Orvo.Runtime;

namespace Orvo.Game.Tests;

public sealed class LocalHelperTests : IDisposable
{
    /// <summary>
    /// Fields are made in this order, the stage before the context, and Dispose ends them in
    /// reverse.
    /// </summary>
    readonly Stage stage = new();
    readonly GameContext context = new();

    public LocalHelperTests()
    {
        // BOTH has a different text in each table, which shows the one that wins. EMPTY is empty
        // here but not in the system's table, and BROKEN is no valid format.
        SampleTexts.Load(("BOTH", "game"), ("EMPTY", ""), ("FORMAT", "{0} of {1:00}"), ("BROKEN", "{0} {"),
            ("OBJECT", "{0}을(를) {0}이(가)"), ("WAY", "{0}(으)로"));
        SampleTexts.LoadSystem(("BOTH", "system"), ("EMPTY", "system"), ("SYSTEM", "system"));
        var languages = LanguageDataCollection.inst;
        // Save turns the rows into the table's own form and Load reads them back. Korean and Seoul
        // share the number 23, and German is present but not in use.
        languages.Load(languages.Save("", [
            Language("English", 10), Language("Korean", 23), Language("Seoul", 23), Language("German", 15, false),
        ]));
    }

    public void Dispose()
    {
        context.Dispose();
        stage.Dispose();
    }

    static LanguageData Language(string sid, int number, bool enable = true) =>
        new()
        {
            sid = sid, systemLanguage = number, enable = enable, textFile = $"T_{sid}", systemTextFile = $"S_{sid}",
            artFile = $"A_{sid}", banTextFile = $"B_{sid}"
        };

    /// <summary>
    /// An empty text counts as found: EMPTY gives "" and not the system's text. Only a key that is
    /// in neither table comes back itself.
    /// </summary>
    [Theory]
    [InlineData("BOTH", "game")]
    [InlineData("SYSTEM", "system")]
    [InlineData("EMPTY", "")]
    [InlineData("NOWHERE", "NOWHERE")]
    public void Texts_come_from_the_game_then_the_system_then_the_key(string key, string expected) =>
        Assert.Equal(expected, LocalHelper.GetText(key));

    /// <summary>
    /// {1:00} pads 7 to "07". A broken format is returned unformatted, and so is a key without a
    /// text, even if it looks like a format: "{0}" does not become "3".
    /// </summary>
    [Theory]
    [InlineData("FORMAT", "3 of 07")]
    [InlineData("BROKEN", "{0} {")]
    [InlineData("{0}", "{0}")]
    public void Formats_that_do_not_fit_stay_as_they_are(string key, string expected) =>
        Assert.Equal(expected, LocalHelper.GetTextFormat(key, 3, 7));

    /// <summary>
    /// 방앗간 ends in a consonant and takes 을 and 이; 등대 ends in a vowel and takes 를 and 가. Digits go
    /// by their Korean reading: 3 (삼) takes 으로, but 7 (칠) ends in ㄹ, which takes 로 as a vowel does.
    /// After Latin letters both forms stay.
    /// </summary>
    [Theory]
    [InlineData("OBJECT", "방앗간", "방앗간을 방앗간이")]
    [InlineData("OBJECT", "등대", "등대를 등대가")]
    [InlineData("OBJECT", 10, "10을 10이")]
    [InlineData("OBJECT", "Orvo", "Orvo을(를) Orvo이(가)")]
    [InlineData("WAY", "등대", "등대로")]
    [InlineData("WAY", 3, "3으로")]
    [InlineData("WAY", "로켓 7", "로켓 7로")]
    public void Korean_particles_follow_the_end_of_the_word(string key, object word, string expected) =>
        Assert.Equal(expected, LocalHelper.GetTextFormat(key, word));

    /// <summary>
    /// German is switched off and Klingon has no row, so both get fixed default names, not those of
    /// the English row, which would be T_English and so on.
    /// </summary>
    [Theory]
    [InlineData("Korean", "T_Korean S_Korean A_Korean B_Korean")]
    [InlineData("German", "DT_LocalTextData_EN DT_LocalSystemTextData_EN DT_LocalArtData_EN DT_BanTextData_EN")]
    [InlineData("Klingon", "DT_LocalTextData_EN DT_LocalSystemTextData_EN DT_LocalArtData_EN DT_BanTextData_EN")]
    public void Only_languages_in_use_have_files(string language, string expected) =>
        Assert.Equal(expected, $"{LocalHelper.GetTextFilename(language)} {LocalHelper.GetSystemTextFilename(language)} "
            + $"{LocalHelper.GetArtFilename(language)} {LocalHelper.GetBanTextFilename(language)}");

    /// <summary>
    /// The country comes from the locale alone: "de_DE" gives DE though German is not in use, and
    /// "tlh", which names no country, gives US.
    /// </summary>
    [Theory]
    [InlineData("ko_KR", "Seoul", "KR")] // the last one that serves the device's language
    [InlineData("en-GB", "English", "GB")]
    [InlineData("de_DE.UTF-8", "Unknown", "DE")]
    [InlineData("tlh", "Unknown", "US")]
    public void A_first_run_takes_the_device_s_language_and_keeps_it(string locale, string expected, string country)
    {
        GameContext.Of<DeviceLocale>().Set(locale);
        Assert.Equal(expected, Options.language);
        Assert.Equal(country, GameContext.Of<DeviceLocale>().Country);
        // The language was stored when it was first read, so a later change of the device's locale
        // has no effect.
        GameContext.Of<DeviceLocale>().Set("fr");
        Assert.Equal(expected, Options.language);
    }

    /// <summary>
    /// Name and number must lead to the same country. Case matters: "korean" is unknown and falls
    /// back to EN and "en".
    /// </summary>
    [Theory]
    [InlineData("Korean", 23, "KR", "ko")]
    [InlineData("Hebrew", 17, "IW", "IW")]
    [InlineData("Indonesian", 20, "IN", "id")]
    [InlineData("Finnish", 13, "FI", "FI")]
    [InlineData("French", 14, "FR", "fr")]
    [InlineData("ChineseSimplified", 40, "EN", "zh-cn")]
    [InlineData("Unknown", 42, "EN", "EN")]
    [InlineData("korean", -1, "EN", "en")]
    public void Languages_have_codes(string name, int number, string country, string server)
    {
        Assert.Equal(country, LocalHelper.SystemLanguageToCountryCode(name));
        Assert.Equal(country, LocalHelper.SystemLanguageToCountryCode(number));
        Assert.Equal(server, LocalHelper.GameLanguageToServerLanguage(name));
    }
}
