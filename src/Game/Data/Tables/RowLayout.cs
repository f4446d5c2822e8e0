using System.Globalization;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text;

namespace Orvo.Game;

/// <summary>A row of a data table. Every automatic property of its class and its base classes is a column.</summary>
public abstract class TableRow
{
    public override string ToString() => new RowLayout(GetType()).Describe(this);
}

/// <summary>
/// The layout of one class's rows in a file. It is made from the class itself, so that writers and readers of a table cannot
/// differ.
/// </summary>
public sealed class RowLayout
{
    readonly Column[] declared;
    readonly Column[] columns;

    public RowLayout(Type rowClass)
    {
        RowClass = rowClass;
        declared = [.. Declared(rowClass)];
        columns = [.. declared.OrderBy(column => column.Name.ToLowerInvariant(), StringComparer.Ordinal)];
    }

    public Type RowClass { get; }

    /// <summary>The columns in the order of the file: by their names in lower case, character by character.</summary>
    public IReadOnlyList<Column> Columns => columns;

    /// <summary>The column with exactly that name, or null.</summary>
    public Column? Find(string name) => Array.Find(columns, column => column.Name == name);

    /// <summary>A new row with the default values of its class, for columns that a source leaves out.</summary>
    public TableRow New() => (TableRow)Activator.CreateInstance(RowClass)!;

    // All tables are read before the runtime would begin to optimise the code that reads them. The same holds for cells.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public TableRow Load(CellReader br)
    {
        // Without the constructor, because a file contains every column, and an empty value must not become a default.
        var row = (TableRow)RuntimeHelpers.GetUninitializedObject(RowClass);
        foreach (var column in columns)
            column.Read(row, br);
        return row;
    }

    public void Save(TableRow row, CellWriter writer)
    {
        foreach (var column in columns)
            column.Write(row, writer);
    }

    /// <summary>
    /// Describes a row with a line for each column that is no array, in the order of declaration, the base class first.
    /// </summary>
    public string Describe(TableRow row)
    {
        var text = new StringBuilder();
        foreach (var column in declared.Where(column => !column.IsArray))
            text.Append(CultureInfo.InvariantCulture, $"{column.Name} : {column.Get(row)}\n");
        return text.ToString();
    }

    static IEnumerable<Column> Declared(Type type)
    {
        if (type.BaseType is { } under && under != typeof(TableRow))
        {
            foreach (var column in Declared(under))
                yield return column;
        }
        const BindingFlags own = BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        foreach (var store in type.GetFields(own).OrderBy(store => store.MetadataToken))
        {
            // The compiler keeps the value of an automatic property "hp" in "<hp>k__BackingField".
            if (store.Name.EndsWith(">k__BackingField", StringComparison.Ordinal))
                yield return new Column(store.Name[1..store.Name.IndexOf('>')], store);
        }
    }
}
