using Orvo.Game;

namespace Orvo.ContentBuilder;

/// <summary>Writes the data tables. They are all read together, since their rows refer to each other.</summary>
public static class TableRecipe
{
    /// <summary>The tables that are built in, because the program reads them before it has downloaded a package.</summary>
    static readonly string[] early = ["DT_LanguageData", "DT_LocalSystemTextData", "DT_TipData"];

    /// <summary>The assemblies that decide a table's format. When they change, all tables are written again.</summary>
    public static readonly string[] Code = [typeof(TableSet).Assembly.Location, typeof(DataCollection).Assembly.Location];

    public static TableSet Read(Places places, Faults faults) =>
        new(places.Files("content/tables", "*.txt").SelectMany(file => TableText.Read(file, File.ReadLines(file), faults)),
            faults);

    public static IEnumerable<Job> Jobs(Places places, TableSet tables)
    {
        string[] from = [.. places.Files("content/tables"), .. Code];
        return tables.Tables.Select(
            table => Write(table.FileName, table.Collection, [.. table.Rows.Select(made => made.Row)], from));
    }

    /// <summary>
    /// The job that writes one table file. Its bytes are made at once: the key lies in the game's context, which belongs to this
    /// thread.
    /// </summary>
    public static Job Write(string file, DataCollection collection, IReadOnlyList<TableRow> rows, string[] from)
    {
        bool isEarly = Array.Exists(early, name => file.StartsWith(name, StringComparison.Ordinal));
        string name = $"{(isEarly ? "system/" : "")}{file}.bytes";
        byte[] bytes = collection.Save("Orvo", rows);
        return new Job(isEarly ? Build.BuiltIn : "datatables", name, from, output => output.Write(name, bytes));
    }
}
