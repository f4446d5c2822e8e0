namespace Orvo.Game;

/// <summary>A data table with rows of any class: the part that loads and writes all tables alike.</summary>
public abstract class DataCollection
{
    readonly RowLayout[] layouts;

    private protected DataCollection(string keyColumn, Type[] rowClasses)
    {
        layouts = [.. rowClasses.Select(rowClass => new RowLayout(rowClass))];
        KeyColumn = layouts[0].Find(keyColumn)!;
    }

    /// <summary>The name of the table's file, without extension.</summary>
    public string FileName => "DT_" + layouts[0].RowClass.Name;

    /// <summary>The layouts of all row classes in this table; nearly always one.</summary>
    public IReadOnlyList<RowLayout> Layouts => layouts;

    /// <summary>The column that identifies the rows.</summary>
    public Column KeyColumn { get; }

    /// <summary>Whether the table has been loaded successfully.</summary>
    public bool isLoaded { get; private set; }

    /// <summary>All rows, key by key.</summary>
    public abstract IEnumerable<TableRow> Rows { get; }

    /// <summary>The layout of a row class, by its exact name; null if the table has none.</summary>
    public RowLayout? FindLayout(string rowClass) => Array.Find(layouts, layout => layout.RowClass.Name == rowClass);

    /// <summary>
    /// Replaces the rows by those of a table file, and returns the file's header. The bytes are deciphered in place. A damaged
    /// file changes nothing here.
    /// </summary>
    public string? Load(byte[]? datas)
    {
        if (datas is null)
            return null;
        EncryptRoll.Decode(datas, datas.Length, DTJK._EncryptionKey);
        var br = new CellReader(FileName, datas);
        string? header = br.Text();
        Replace(ReadRows(br));
        isLoaded = true;
        return header ?? "";
    }

    /// <summary>Creates a table file with these rows, in the form that <see cref="Load"/> reads.</summary>
    public byte[] Save(string header, IReadOnlyList<TableRow> rows)
    {
        var writer = new CellWriter();
        writer.Text(header);
        // Rows keep their order, so every change of class begins a new group.
        var starts = Enumerable.Range(0, rows.Count).Where(i => i == 0 || rows[i].GetType() != rows[i - 1].GetType()).ToArray();
        writer.Int(starts.Length);
        for (int group = 0; group < starts.Length; group++)
        {
            int end = group + 1 < starts.Length ? starts[group + 1] : rows.Count;
            var layout = FindLayout(rows[starts[group]].GetType().Name)!;
            writer.Text(layout.RowClass.Name);
            writer.Int(1);
            writer.Int(end - starts[group]);
            for (int i = starts[group]; i < end; i++)
                layout.Save(rows[i], writer);
        }
        return writer.ToTable();
    }

    private protected abstract void Replace(IEnumerable<TableRow> rows);

    IEnumerable<TableRow> ReadRows(CellReader br)
    {
        int groups = br.Int();
        for (int group = 0; group < groups; group++)
        {
            string? rowClass = br.Text();
            var layout = FindLayout(rowClass ?? "");
            int blocks = br.Int();
            for (int block = 0; block < blocks; block++)
            {
                int rows = br.Int();
                // Rows have no length, so rows of an unknown class cannot be skipped.
                if (layout is null && rows > 0)
                    throw br.Damaged($"it has no rows of the kind \"{rowClass}\"");
                for (int row = 0; row < rows; row++)
                {
                    var read = layout!.Load(br);
                    if (KeyColumn.Get(read) is null)
                        throw br.Damaged($"a row has no {KeyColumn.Name}");
                    yield return read;
                }
            }
        }
    }
}

/// <summary>
/// A data table: its rows by key, in the order of the file. There is one in each game, reached through <see cref="inst"/>.
/// </summary>
public abstract class DataCollection<TSelf, TKey, TRow>(string keyColumn, params Type[] derivedRows)
    : DataCollection(keyColumn, [typeof(TRow), .. derivedRows])
    where TSelf : DataCollection<TSelf, TKey, TRow>, new()
    where TKey : notnull
    where TRow : TableRow
{
    readonly OrderedDictionary<TKey, List<TRow>> rows = [];

    public static TSelf inst => GameContext.Of<TSelf>();

    /// <summary>The name of the table's file, without extension.</summary>
    public static string fileName => "DT_" + typeof(TRow).Name;

    /// <summary>The rows of every key, in the order in which the keys first appear in the file.</summary>
    public OrderedDictionary<TKey, List<TRow>> collection => rows;

    public override IEnumerable<TableRow> Rows => rows.Values.SelectMany(same => same);

    /// <summary>The rows of a key in the order of the file, or null.</summary>
    public List<TRow>? Find(TKey key) => rows.TryGetValue(key, out var found) ? found : null;

    /// <summary>The first row of a key, or null. Nearly all keys have only one.</summary>
    public TRow? First(TKey key) => Find(key)?[0];

    /// <summary>The first row of every key, in a new list.</summary>
    public List<TRow> FirstRows() => [.. rows.Values.Select(same => same[0])];

    public void ClearData() => rows.Clear();

    private protected override void Replace(IEnumerable<TableRow> read)
    {
        TableRow[] whole = [.. read]; // a damaged file throws before anything has changed
        rows.Clear();
        foreach (TRow row in whole)
        {
            var key = (TKey)KeyColumn.Get(row)!;
            if (!rows.TryGetValue(key, out var same))
                rows.Add(key, same = new(1));
            same.Add(row);
        }
    }
}
