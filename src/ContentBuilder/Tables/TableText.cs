using System.Text.RegularExpressions;

namespace Orvo.ContentBuilder;

/// <summary>A value as it was written, with its column and line.</summary>
public sealed record Cell(string Column, string Text, int Line);

/// <summary>Values for one level of a row, or for all from that one on.</summary>
public sealed record Exceptions(int Level, bool AndLater, List<Cell> Cells);

/// <summary>A row of a source. With levels it stands for as many rows of the table.</summary>
public sealed record SourceRow(SourceTable Table, string Name, int Line)
{
    public List<Cell> Cells { get; } = [];
    public List<Exceptions> Levels { get; } = [];
}

/// <summary>The rows of one class in one file, with the defaults that they share.</summary>
public sealed record SourceTable(string File, string RowClass, string Suffix, int Line)
{
    public List<Cell> Standards { get; } = [];
    public List<Exceptions> Levels { get; } = [];
    public List<SourceRow> Rows { get; } = [];
}

/// <summary>
/// Reads table sources:
/// <code>
/// table BuildingData   grade=NORMAL gridSize=4        what all rows below have unless they say otherwise
///
/// GoldMill  id=1010 levels=10                         a row: its name, then column=value
///     hp=400 *1.25  buildTime=30s|5m|30m *2           more of it; values for each level, or how they grow
///     5+  unlockedId=Barracks                         only for level 5 and later ones
/// </code>
/// A value goes on to the next "column=". {name} in it is the row's name, {NAME} the same as TEXT_KEYS are written, {n} the
/// level, {column} what that column holds; a name that is no column may stand for a text that others use in this way.
/// With years=2026-2065 the levels of a row recur in each of these years, which {year} and {yearBefore} name.
/// Lines that begin with # are remarks.
/// </summary>
public static partial class TableText
{
    public static List<SourceTable> Read(string file, IEnumerable<string> lines, Faults faults)
    {
        var tables = new List<SourceTable>();
        SourceTable? table = null;
        SourceRow? row = null;
        int number = 0;
        foreach (string raw in lines)
        {
            number++;
            string line = raw.TrimEnd();
            if (line.Length == 0 || line.TrimStart()[0] == '#')
                continue;
            bool goesOn = char.IsWhiteSpace(line[0]);
            var (head, cells) = Split(line.TrimStart(), number);
            if (!goesOn && head.StartsWith("table ", StringComparison.Ordinal))
            {
                string[] words = head.Split(' ', StringSplitOptions.RemoveEmptyEntries);
                table = new SourceTable(file, words[1], words.Length > 2 ? words[2] : "", number);
                table.Standards.AddRange(cells);
                tables.Add(table);
                row = null;
            }
            else if (table is null)
            {
                faults.Add(file, number, "it begins without \"table\" and the class of its rows");
                return tables;
            }
            else if (!goesOn)
            {
                if (head.Contains(' ') || head.Length == 0)
                    faults.Add(file, number, $"\"{head}\" is not the name of a row: one word, then column=value");
                row = new SourceRow(table, head, number);
                row.Cells.AddRange(cells);
                table.Rows.Add(row);
            }
            else if (head.Length == 0)
                (row?.Cells ?? table.Standards).AddRange(cells);
            else if (LevelWord().Match(head) is { Success: true } level)
                (row?.Levels ?? table.Levels).Add(
                    new Exceptions(int.Parse(level.Groups[1].Value), level.Groups[2].Length > 0, cells));
            else
                faults.Add(file, number, $"\"{head}\" is no column=value");
        }
        return tables;
    }

    static (string Head, List<Cell> Cells) Split(string line, int number)
    {
        var starts = ColumnWord().Matches(line);
        string head = starts.Count == 0 ? line : line[..starts[0].Index].TrimEnd();
        var cells = new List<Cell>(starts.Count);
        for (int i = 0; i < starts.Count; i++)
        {
            int from = starts[i].Index + starts[i].Length, to = i + 1 < starts.Count ? starts[i + 1].Index : line.Length;
            cells.Add(new Cell(starts[i].Groups[1].Value, line[from..to].Trim(), number));
        }
        return (head, cells);
    }

    [GeneratedRegex(@"(?<=^|\s)([A-Za-z]\w*)=")]
    private static partial Regex ColumnWord();

    [GeneratedRegex(@"^(\d+)(\+?)$")]
    private static partial Regex LevelWord();
}
