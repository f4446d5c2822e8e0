using Orvo.Game;

namespace Orvo.ContentBuilder;

/// <summary>Writes the data tables. They are all read together, since their rows refer to each other.</summary>
public static class TableRecipe
{
    /// <summary>The tables that are built in, because the program reads them before it has downloaded a package.</summary>
    static readonly string[] early = ["DT_LanguageData", "DT_LocalSystemTextData", "DT_TipData"];

    /// <summary>The assemblies that decide a table's format. When they change, all tables are written again.</summary>
    public static readonly string[] Code = [typeof(TableSet).Assembly.Location, typeof(DataCollection).Assembly.Location];

    public static TableSet Read(Places places, Faults faults)
    {
        var files = places.Files("content/tables", "*.txt");
        var tables = new TableSet(files.SelectMany(file => TableText.Read(file, File.ReadLines(file), faults)), faults);
        ListUses(tables, faults);
        return tables;
    }

    /// <summary>
    /// Fills in which arms need each material. Those of which it is the first material come first, since cards compare the stock
    /// with what the first of the list needs; then those that are unlocked early.
    /// </summary>
    static void ListUses(TableSet tables, Faults faults)
    {
        const string list = nameof(MaterialData.useArmsId);
        var column = tables.Collection<MaterialDataCollection>().Layouts[0].Find(list)!;
        var uses =
            from made in tables.RowsOf(typeof(ArmsData))
            let arm = (ArmsData)made.Row
            from material in (arm.materialId ?? []).Index()
            orderby material.Index, arm.requiredBuildingLv?.FirstOrDefault()
            select (MaterialId: material.Item, ArmId: arm.id);
        var armsOf = uses.ToLookup(use => use.MaterialId, use => use.ArmId);
        foreach (var made in tables.RowsOf(typeof(MaterialData)))
        {
            if (made.Source.Cells.Exists(cell => cell.Column == list))
                faults.Add(made.File, made.LineOf(list), $"{list} follows from the materialId of the arms: leave it out");
            column.Set(made.Row, armsOf[((MaterialData)made.Row).id].Distinct().ToArray());
        }
    }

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
