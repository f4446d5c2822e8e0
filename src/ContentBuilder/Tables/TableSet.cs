using System.Globalization;
using System.Text.RegularExpressions;
using Orvo.Game;

namespace Orvo.ContentBuilder;

/// <summary>A row as the game will read it, with the place where it was written.</summary>
public sealed record MadeRow(TableRow Row, SourceRow Source, int Level)
{
    public string File => Source.Table.File;

    /// <summary>
    /// The columns whose values were faults. Whatever else is wrong with them only follows from that, and would hide it.
    /// </summary>
    public HashSet<string> Faulty { get; } = [];

    /// <summary>
    /// The line in which a column was written; that of the row itself if the value comes from the table's defaults.
    /// </summary>
    public int LineOf(string column) =>
        Source.Cells.LastOrDefault(cell => cell.Column == column)?.Line ?? Source.Line;

    /// <summary>
    /// The table's own value for a column, if the row says nothing about it and has it as it is written there. A fault in it is
    /// one fault, not one for each row.
    /// </summary>
    public Cell? SharedCell(string column)
    {
        bool isSpecial = Source.Cells.Concat(Source.Levels.Concat(Source.Table.Levels).SelectMany(level => level.Cells))
            .Any(cell => cell.Column == column);
        return isSpecial ? null : Source.Table.Standards.FindLast(cell => cell.Column == column && !cell.Text.Contains('{'));
    }
}

/// <summary>All rows of one table file.</summary>
public sealed record MadeTable(DataCollection Collection, string Suffix, List<MadeRow> Rows)
{
    public string FileName => Suffix.Length == 0 ? Collection.FileName : $"{Collection.FileName}_{Suffix}";
}

/// <summary>
/// Makes the rows of all tables from their sources: fills in defaults and levels, and puts ids in place of the names by which
/// sources refer to other rows.
/// </summary>
public sealed partial class TableSet
{
    readonly Faults faults;
    readonly Dictionary<string, MadeTable> tables = [];

    readonly Dictionary<(DataCollection, string Name), uint> ids = [];
    readonly Dictionary<(DataCollection, string Suffix, uint Id), string> names = [];

    public TableSet(IEnumerable<SourceTable> sources, Faults faults)
    {
        this.faults = faults;
        Collections = DataTables.All;
        var known = new List<(SourceTable Source, DataCollection Collection, RowLayout Layout)>();
        foreach (var source in sources)
        {
            if (Find(source.RowClass) is var (collection, layout))
                known.Add((source, collection, layout));
            else
                faults.Add(source.File, source.Line, $"there is no row class {source.RowClass}");
        }
        foreach (var (source, collection, _) in known)
            NameIds(source, collection);
        foreach (var (source, collection, layout) in known)
            Add(source, collection, layout);
    }

    /// <summary>One instance of each collection class of the game.</summary>
    public IReadOnlyList<DataCollection> Collections { get; }

    public T Collection<T>() where T : DataCollection => Collections.OfType<T>().First();

    public IReadOnlyCollection<MadeTable> Tables => tables.Values;

    /// <summary>The rows of a class, in whatever table they stand.</summary>
    public IEnumerable<MadeRow> RowsOf(Type rowClass) =>
        tables.Values.SelectMany(table => table.Rows).Where(made => rowClass.IsInstanceOfType(made.Row));

    (DataCollection, RowLayout)? Find(string rowClass)
    {
        foreach (var collection in Collections)
        {
            if (collection.FindLayout(rowClass) is { } layout)
                return (collection, layout);
        }
        return null;
    }

    /// <summary>Reads the ids of all rows first, since a row may name a later one. Rows called "-" share theirs.</summary>
    void NameIds(SourceTable source, DataCollection collection)
    {
        if (collection.KeyColumn.ElementType != typeof(uint))
        {
            foreach (var row in source.Rows)
                Name(row, 0);
            return;
        }
        bool areStored = collection.KeyColumn.Rules.OfType<StoredIdAttribute>().Any();
        uint next = 1;
        foreach (var row in source.Rows)
        {
            if (Last(row.Cells, collection.KeyColumn.Name) is { } cell)
            {
                if (!uint.TryParse(cell.Text, out next))
                    continue; // the fault is reported when the row is made
            }
            else
            {
                if (areStored)
                    faults.Add(source.File, row.Line,
                        $"{row.Name} has no id of its own, but accounts keep it: "
                        + $"write \"{collection.KeyColumn.Name}=\" and a number that was never used");

                // A row without an id, as in calendars, gets the next number.
                row.Cells.Insert(0, new Cell(collection.KeyColumn.Name, next.ToString(), row.Line));
            }
            Name(row, next);
            uint count = HasLevelColumn(collection) ? 1 : (uint)LevelsOf(row);
            for (uint id = next; id < next + count; id++)
            {
                if (!names.TryAdd((collection, source.Suffix, id), row.Name) && row.Name != "-")
                    faults.Add(source.File, row.Line,
                        $"{row.Name} has the id {id}, which is that of {names[(collection, source.Suffix, id)]}");
            }
            next += count;
        }

        void Name(SourceRow row, uint id)
        {
            if (!ids.TryAdd((collection, source.Suffix + row.Name), id) && row.Name != "-")
                faults.Add(source.File, row.Line, $"there are two rows {row.Name}");
        }
    }

    void Add(SourceTable source, DataCollection collection, RowLayout layout)
    {
        string name = source.Suffix.Length == 0 ? collection.FileName : $"{collection.FileName}_{source.Suffix}";
        if (!tables.TryGetValue(name, out var table))
            tables.Add(name, table = new MadeTable(collection, source.Suffix, []));
        foreach (var row in source.Rows)
        {
            int levels = LevelsOf(row);
            for (int level = 1; level <= levels; level++)
                table.Rows.Add(Make(row, level, levels, collection, layout));
        }
    }

    /// <summary>The number of rows in the table that a row of the source stands for.</summary>
    int LevelsOf(SourceRow row) => LevelsOfOneYear(row) * YearsOf(row).Count;

    /// <summary>The years in which the levels of a row recur; a single one if it names none.</summary>
    (int First, int Count) YearsOf(SourceRow row)
    {
        if ((Last(row.Cells, "years") ?? Last(row.Table.Standards, "years")) is not { } cell)
            return (0, 1);
        if (cell.Text.Split('-') is [var from, var to] && int.TryParse(from, out int first) && int.TryParse(to, out int last)
            && last - first is >= 0 and < 100)
            return (first, last - first + 1);
        faults.Add(row.Table.File, cell.Line, $"years=\"{cell.Text}\" is no span of at most 100 years, such as 2026-2065");
        return (0, 1);
    }

    int LevelsOfOneYear(SourceRow row)
    {
        if ((Last(row.Cells, "levels") ?? Last(row.Table.Standards, "levels")) is not { } cell)
            return 1;
        if (int.TryParse(cell.Text, out int levels) && levels is > 0 and <= 1000)
            return levels;
        faults.Add(row.Table.File, cell.Line, $"levels=\"{cell.Text}\" is no number from 1 to 1000");
        return 1;
    }

    static bool HasLevelColumn(DataCollection collection) => collection.Layouts[0].Find("lv") != null;

    MadeRow Make(SourceRow source, int level, int levels, DataCollection collection, RowLayout layout)
    {
        var row = layout.New();
        var made = new MadeRow(row, source, level);
        var cells = Gather(source, level, levels, layout);
        Number(cells, source, level, levels, collection);
        var used = Fill(cells, source, level, YearsOf(source).First + (level - 1) / LevelsOfOneYear(source));

        // Columns that name other rows come last: which table they refer to may depend on another column.
        foreach (var (name, cell) in cells.OrderBy(cell => layout.Find(cell.Key)?.Rules.OfType<IdOfAttribute>().Any() == true))
        {
            if (layout.Find(name) is not { } column)
            {
                if (!used.Contains(name))
                    Tell($"{layout.RowClass.Name} has no column {name}");
                continue;
            }
            if (Placeholder().Match(cell.Text) is { Success: true, Value: var placeholder })
            {
                Tell($"{name}: {placeholder} names no column");
                continue;
            }
            if (made.Faulty.Count > 0 && column.Rules.Any(rule => made.Faulty.Contains(rule.When ?? "")))
                continue; // nobody knows what it is to name
            try
            {
                object? value = column.Parse(Resolve(column, cell.Text, rule => rule.HoldsFor(row, layout), Tell));
                column.Set(row, value ?? column.Get(row)); // an empty text is null or "", as the class has it
            }
            catch (FormatException fault)
            {
                Tell(fault.Message);
            }

            void Tell(string fault)
            {
                faults.Add(source.Table.File, cell.Line, fault);
                made.Faulty.Add(name);
            }
        }
        return made;
    }

    /// <summary>
    /// The cells of one level. A row's value overrides the table's default, and a level's value overrides the row's.
    /// </summary>
    Dictionary<string, (string Text, int Line)> Gather(SourceRow source, int level, int levels, RowLayout layout)
    {
        var cells = new Dictionary<string, (string Text, int Line)>();
        Take(source.Table.Standards, 1);
        TakeExceptions(source.Table.Levels);
        Take(source.Cells, 1);
        TakeExceptions(source.Levels);
        return cells;

        void TakeExceptions(List<Exceptions> exceptions)
        {
            foreach (var exception in exceptions)
            {
                if (exception.Level > levels && exceptions == source.Levels)
                    faults.Add(source.Table.File, exception.Cells[0].Line, $"{source.Name} has no level {exception.Level}");
                if (exception.Level == level || exception.AndLater && exception.Level < level)
                    Take(exception.Cells, exception.Level);
            }
        }

        void Take(List<Cell> from, int first)
        {
            foreach (var cell in from)
            {
                if (cell.Column is "levels" or "years")
                    continue;
                try
                {
                    string text = cell.Text is ['s', 'u', 'm', '(', .. var summed, ')']
                        ? SumUp(source, summed, level, levels)
                        : Growth.ValueAt(cell.Text, level - first, levels - first + 1, IsWhole(layout.Find(cell.Column)));
                    cells[cell.Column] = (text, cell.Line);
                }
                catch (FormatException fault)
                {
                    faults.Add(source.Table.File, cell.Line, $"{cell.Column}: {fault.Message}");
                }
            }
        }
    }

    static bool IsWhole(Column? column) =>
        column is not null && (column.ElementType == typeof(int) || column.ElementType == typeof(uint));

    /// <summary>The sum of a column over all levels up to this one.</summary>
    string SumUp(SourceRow source, string column, int level, int levels)
    {
        string text = Last([.. source.Table.Standards, .. source.Cells], column)?.Text
            ?? throw new FormatException($"there is no {column} to add up");
        double sum = 0;
        for (int i = 0; i < level; i++)
            sum += double.Parse(Growth.ValueAt(text, i, levels, true), CultureInfo.InvariantCulture);
        return sum.ToString("0.####", CultureInfo.InvariantCulture);
    }

    /// <summary>Replaces the {placeholders} in the cells, and returns the names that they have used.</summary>
    static HashSet<string> Fill(Dictionary<string, (string Text, int Line)> cells, SourceRow source, int level, int year)
    {
        var used = new HashSet<string>();
        for (int pass = 0; pass < 3; pass++)
        {
            foreach (var (column, (text, line)) in cells.ToList())
            {
                if (text.Contains('{'))
                    cells[column] = (Placeholder().Replace(text, Value), line);
            }
        }
        return used;

        string Value(Match match)
        {
            string name = match.Groups[1].Value;
            used.Add(name);
            return name switch
            {
                "name" when !cells.ContainsKey("name") => source.Name,
                "NAME" => UpperWords(source.Name),
                "year" when year > 0 => year.ToString(CultureInfo.InvariantCulture),
                "yearBefore" when year > 0 => (year - 1).ToString(CultureInfo.InvariantCulture),
                "n" => level.ToString(CultureInfo.InvariantCulture),
                _ => cells.TryGetValue(name, out var other) ? other.Text : match.Value,
            };
        }
    }

    /// <summary>
    /// Fills in a row's key or level. Levels are numbered in the level column; where there is none, they get consecutive keys.
    /// </summary>
    static void Number(Dictionary<string, (string Text, int Line)> cells,
        SourceRow source, int level, int levels, DataCollection collection)
    {
        var key = collection.KeyColumn;
        if (key.ElementType == typeof(string))
            cells.TryAdd(key.Name, (source.Name, source.Line));
        else if (key.ElementType == typeof(int))
            cells.TryAdd(key.Name, (level.ToString(), source.Line));
        else if (HasLevelColumn(collection))
            cells.TryAdd("lv", (level.ToString(), source.Line));
        else if (levels > 1 && cells.TryGetValue(key.Name, out var first) && uint.TryParse(first.Text, out uint number))
            cells[key.Name] = ((number + level - 1).ToString(), first.Line);
    }

    /// <summary>
    /// Puts ids in place of the names of rows. An unknown name becomes 0, so that the others of its list still count.
    /// </summary>
    /// <param name="cell">The column or setting that the text is for.</param>
    /// <param name="text">What was written there.</param>
    /// <param name="holds">Whether a rule of the column holds for this row.</param>
    /// <param name="tell">Reports a fault.</param>
    public string Resolve(Orvo.Game.Cell cell, string text, Func<IdOfAttribute, bool> holds, Action<string> tell)
    {
        if (cell.ElementType != typeof(uint) && cell.ElementType != typeof(int))
            return text;
        IdOfAttribute[] rules = [.. cell.Rules.OfType<IdOfAttribute>()], holding = [.. rules.Where(holds)];
        if (rules.Length == 0)
            return text;
        return string.Join(',', text.Split(',', StringSplitOptions.TrimEntries).Select(
            part => part.Length == 0 || !char.IsLetter(part[0]) ? part : IdOf(part).ToString(CultureInfo.InvariantCulture)));

        uint IdOf(string name)
        {
            foreach (var rule in holding)
            {
                if (Find(rule.RowClass.Name) is var (collection, _) && ids.TryGetValue((collection, name), out uint id))
                    return id;
            }
            tell(holding.Length > 0
                ? $"there is no {Either(holding.Select(rule => rule.RowClass.Name))} called {name}"
                : $"{cell.Name} is only for rows whose {rules[0].When} is {Either(rules.SelectMany(rule => rule.Values))}: "
                    + "leave it out");
            return 0;
        }
    }

    /// <summary>The name of the row with an id, in the table of a row class; null if there is none.</summary>
    public string? NameOf(Type rowClass, uint id) =>
        Find(rowClass.Name) is var (collection, _) ? names.GetValueOrDefault((collection, "", id)) : null;

    static string Either(IEnumerable<object> values)
    {
        string[] all = [.. values.Select(value => $"{value}").Distinct()];
        return all.Length == 1 ? all[0] : $"{string.Join(", ", all[..^1])} or {all[^1]}";
    }

    static Cell? Last(List<Cell> cells, string column) => cells.FindLast(cell => cell.Column == column);

    /// <summary>Converts a name to the spelling of text keys: "GoldMill" to "GOLD_MILL".</summary>
    static string UpperWords(string name) => WordStart().Replace(name, "_").ToUpperInvariant();

    [GeneratedRegex(@"(?<=[a-z0-9])(?=[A-Z])")]
    private static partial Regex WordStart();

    [GeneratedRegex(@"\{(\w+)\}")]
    private static partial Regex Placeholder();
}
