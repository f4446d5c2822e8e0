using System.Globalization;
using System.Text.RegularExpressions;
using Orvo.Game;

namespace Orvo.ContentBuilder;

/// <summary>
/// All texts. Those in the folder "system" are built into the program, the others come with the data tables. A text has the first
/// languages side by side; each further language has a file of its own. Where that lacks a text, the first language stands in.
/// </summary>
public sealed partial class TextSet
{
    readonly Dictionary<string, SourceText> texts = [];
    readonly Places places;

    public TextSet(Places places, TableSet tables, Faults faults)
    {
        this.places = places;
        var rows = tables.RowsOf(typeof(LanguageData)).DistinctBy(made => ((LanguageData)made.Row).textFile).ToArray();
        Languages = [.. rows.Select(made => (LanguageData)made.Row)];
        var translations = Languages.Select(language => Translation(language, faults)).ToArray();
        int together = translations.Count(translation => translation is null);

        SourceText[] sources =
            [.. places.Files("content/texts", "*.txt").SelectMany(file => TextSource.Read(file, File.ReadLines(file), faults))];
        for (; together > sources.Select(text => text.Texts.Length).DefaultIfEmpty(together).Max(); together--)
        {
            int without = Array.FindLastIndex(translations, translation => translation is null);
            string language = Languages[without].sid;
            faults.Add(rows[without].File, rows[without].LineOf(nameof(LanguageData.textFile)),
                $"{language} has no texts: write them into content/translations/{language}.txt");
            translations[without] = [];
        }
        foreach (var text in sources)
        {
            if (text.Texts.Length != together)
                faults.Add(text.File, text.Line, $"{text.Key} has {text.Texts.Length} texts; there are {together} languages");
            else if (!texts.TryAdd(text.Key, text with { Texts = InAll(text, translations) }))
                faults.Add(text.File, text.Line, $"{text.Key} stands in {texts[text.Key].File}({texts[text.Key].Line}) as well");
        }
        foreach (var text in translations.SelectMany(translation => translation?.Values.AsEnumerable() ?? []))
        {
            if (!texts.TryGetValue(text.Key, out var source))
                faults.Add(text.File, text.Line, $"there is no text {text.Key}");
            else if (FaultOfValues(
                text.Texts[0], source.Texts.Where((_, language) => translations[language] is null)) is { } fault)
                faults.Add(text.File, text.Line, $"{text.Key} {fault}");
        }
        foreach (string file in places.Files("content/translations"))
        {
            if (!Languages.Any(language => Path.GetFileName(file) == $"{language.sid}.txt"))
                faults.Add(file, 1, $"no row of {nameof(LanguageData)} has this name");
        }
    }

    /// <summary>
    /// What is wrong with the values that a translation takes, such as {0}, or null. It is free where the first languages differ.
    /// </summary>
    static string? FaultOfValues(string translated, IEnumerable<string> others)
    {
        var own = ValuesOf(translated);
        var theirs = others.Select(ValuesOf).ToArray();
        if (own.Find(value => !theirs.Any(values => values.Contains(value))) is { } added)
            return $"takes {added}, which no other language does";
        if (theirs[0].Find(value => !own.Contains(value) && theirs.All(values => values.Contains(value))) is { } lost)
            return $"lacks {lost}, which the other languages have";
        return null;
    }

    static List<string> ValuesOf(string text) => [.. Value().Matches(text).Select(match => $"{{{match.Groups[1].Value}}}")];

    /// <summary>The texts in the file of a further language; null for a language without one.</summary>
    Dictionary<string, SourceText>? Translation(LanguageData language, Faults faults)
    {
        if (places.Files("content/translations", $"{language.sid}.txt") is not [var file, ..])
            return null;
        var found = new Dictionary<string, SourceText>();
        foreach (var text in TextSource.Read(file, File.ReadLines(file), faults))
        {
            if (text.Texts.Length != 1)
                faults.Add(file, text.Line, $"{text.Key} has {text.Texts.Length} texts; this file has one language");
            else if (!found.TryAdd(text.Key, text))
                faults.Add(file, text.Line, $"{text.Key} stands in line {found[text.Key].Line} as well");
        }
        return found;
    }

    /// <summary>A text in all languages, in their order.</summary>
    static string[] InAll(SourceText source, Dictionary<string, SourceText>?[] translations)
    {
        int next = 0;
        return [.. translations.Select(translation =>
            translation is null ? source.Texts[next++]
            : translation.TryGetValue(source.Key, out var translated) ? translated.Texts[0]
            : source.Texts[0])];
    }

    /// <summary>The languages in the order of their table, as <see cref="SourceText.Texts"/> has them.</summary>
    public IReadOnlyList<LanguageData> Languages { get; }

    public IReadOnlyCollection<SourceText> All => texts.Values;

    public SourceText? Find(string key) => texts.GetValueOrDefault(key);

    /// <summary>Describes what is wrong with a key that the game uses with so many arguments; null if it is right.</summary>
    public string? FaultOf(string key, int arguments)
    {
        if (Find(key) is not { } text)
            return $"is \"{key}\", but there is no such text";
        for (int language = 0; language < text.Texts.Length; language++)
        {
            if (!Fits(text.Texts[language], arguments))
                return $"is {key}, whose text in {Languages[language].sid} does not fit {arguments} arguments";
        }
        return null;
    }

    /// <summary>Whether a text can be formatted with so many arguments.</summary>
    public static bool Fits(string text, int arguments)
    {
        try
        {
            string.Format(CultureInfo.InvariantCulture, text, [.. Enumerable.Repeat<object>(1, arguments)]);
            return true;
        }
        catch (FormatException)
        {
            return false;
        }
    }

    static bool IsSystem(SourceText text) => Path.GetFileName(Path.GetDirectoryName(text.File)) == "system";

    public IEnumerable<Job> Jobs(TableSet tables)
    {
        string[] from = [.. places.Files("content/texts"), .. places.Files("content/translations"), .. TableRecipe.Code];
        for (int language = 0; language < Languages.Count; language++)
        {
            var game = Rows<LocalTextData>(text => !IsSystem(text), language, (sid, text) => new() { sid = sid, text = text });
            var system = Rows<LocalSystemTextData>(IsSystem, language, (sid, text) => new() { sid = sid, text = text });
            yield return TableRecipe.Write(
                Languages[language].textFile, tables.Collection<LocalTextDataCollection>(), game, from);
            yield return TableRecipe.Write(
                Languages[language].systemTextFile, tables.Collection<LocalSystemTextDataCollection>(), system, from);
        }
    }

    List<TableRow> Rows<T>(Func<SourceText, bool> wanted, int language, Func<string, string, T> make) where T : TableRow =>
        [.. texts.Values.Where(wanted).Select(text => make(text.Key, text.Texts[language]))];

    [GeneratedRegex(@"\{(\d+)")]
    private static partial Regex Value();
}
