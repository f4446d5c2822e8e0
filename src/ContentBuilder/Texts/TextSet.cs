using System.Globalization;
using Orvo.Game;

namespace Orvo.ContentBuilder;

/// <summary>All texts. Those in the folder "system" are built into the program, the others come with the data tables.</summary>
public sealed class TextSet
{
    readonly Dictionary<string, SourceText> texts = [];
    readonly Places places;

    public TextSet(Places places, TableSet tables, Faults faults)
    {
        this.places = places;
        Languages = [.. tables.RowsOf(typeof(LanguageData)).Select(made => (LanguageData)made.Row)
            .DistinctBy(row => row.textFile)];
        foreach (string file in places.Files("content/texts", "*.txt"))
        {
            foreach (var text in TextSource.Read(file, File.ReadLines(file), Languages.Count, faults))
            {
                if (!texts.TryAdd(text.Key, text))
                    faults.Add(file, text.Line, $"{text.Key} stands in {texts[text.Key].File}({texts[text.Key].Line}) as well");
            }
        }
    }

    /// <summary>The languages in the order in which sources write them.</summary>
    public IReadOnlyList<LanguageData> Languages { get; }

    public IReadOnlyCollection<SourceText> All => texts.Values;

    public SourceText? Find(string key) => texts.GetValueOrDefault(key);

    /// <summary>What is wrong with a key that the game uses with so many arguments, or null.</summary>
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
        string[] from = [.. places.Files("content/texts"), .. TableRecipe.Code];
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
}
