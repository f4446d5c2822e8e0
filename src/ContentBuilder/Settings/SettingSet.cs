/*
 * Turns the three files of content/settings into jobs that write the game's data. The constructor
 * reads the constants and resolves them through the tables, Jobs packs the results, and Check
 * holds them against their rules. All three share the dictionary of parsed values, where a
 * constant that is missing or cannot be parsed has no entry.
 */
using System.Text;
using System.Xml.Linq;
using Orvo.Game;

namespace Orvo.ContentBuilder;

/// <summary>The constants of the rules, the client's own values and the named colours.</summary>
sealed class SettingSet
{
    const string Package = "datatables";

    readonly Places places;
    readonly Faults faults;
    readonly string constantFile;
    readonly Dictionary<string, Setting> constants;
    readonly Dictionary<string, object?> values = [];

    public SettingSet(Places places, TableSet tables, Faults faults)
    {
        this.places = places;
        this.faults = faults;
        constantFile = In("constants.txt");
        constants = Setting.Read(constantFile, faults);
        var cells = Constants.GetCells();
        Compare(constants, [.. cells.Select(cell => cell.Name)], constantFile);
        foreach (var cell in cells)
        {
            if (!constants.TryGetValue(cell.Name, out var setting))
                continue;
            try
            {
                // Faults go to the line of the constant, and the loop carries on, so one run can
                // name several. After a FormatException the name stays out of values.
                values[cell.Name] = cell.Parse(tables.Resolve(cell, Growth.ValueAt(setting.Text, 0, 1), _ => true, Tell));
            }
            catch (FormatException fault)
            {
                Tell(fault.Message);
            }

            void Tell(string fault) => faults.Add(constantFile, setting.Line, fault);
        }
    }

    public IEnumerable<Job> Jobs()
    {
        // The bytes are made while the jobs are being listed; the job itself only writes them. As
        // this is an iterator, listing twice would read the client files twice and repeat their
        // faults.
        byte[] bytes = Constants.Save("Orvo", values);
        // The tables count as sources because the constants were resolved through them.
        yield return new Job(Package, Constants.fileName, [constantFile, .. places.Files("content/tables"), .. TableRecipe.Code],
            output => output.Write(Constants.fileName + ".bytes", bytes));

        string file = In("client-values.txt");
        var client = Setting.Read(file, faults);
        Compare(client, [.. SV.GetKeys().Select(key => key.Name)], file);
        yield return List(nameof(StaticTable), file, client.Values, "data");

        file = In("colours.txt");
        yield return List(nameof(ColorTable), file, Setting.Read(file, faults).Values, "color");
    }

    /// <summary>Checks the constants against the rules that they declare.</summary>
    public void Check(RowCheck rules)
    {
        // A name in values is also in constants, so the lookup of the line below cannot fail.
        foreach (var cell in Constants.GetCells().Where(cell => values.ContainsKey(cell.Name)))
        {
            foreach (var rule in cell.Rules)
            {
                if (rules.FaultOf(rule, values[cell.Name], _ => null) is { } fault)
                    faults.Add(constantFile, constants[cell.Name].Line, $"{cell.Name} {fault}");
            }
        }
    }

    string In(string file) => Path.Combine(places.Content, "settings", file);

    void Compare(Dictionary<string, Setting> settings, HashSet<string> names, string file)
    {
        foreach (string name in names.Where(name => !settings.ContainsKey(name)))
            faults.Add(file, 1, $"{name} is missing");
        foreach (var setting in settings.Values.Where(setting => !names.Contains(setting.Name)))
            faults.Add(file, setting.Line, $"nobody reads {setting.Name}");
    }

    /// <summary>A job that makes a data asset with a list of keys, each with a value.</summary>
    static Job List(string type, string file, IEnumerable<Setting> entries, string value) => new(Package, type, [file], output =>
    {
        // An entry "SPEED = 3" of the client values becomes a dataList element with key "SPEED"
        // and data "3"; XElement escapes special characters.
        var list = new XElement(type, entries.Select(entry =>
            new XElement("dataList", new XAttribute("key", entry.Name), new XAttribute(value, entry.Text))));
        output.Write(type + ".xml", Encoding.UTF8.GetBytes(list.ToString()));
    });
}
