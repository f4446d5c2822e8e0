using System.Reflection;
using System.Runtime.CompilerServices;

namespace Orvo.Game;

/// <summary>One column of a row class: an automatic property.</summary>
public sealed class Column : Cell
{
    readonly FieldInfo store;

    /// <param name="store">The field in which the compiler keeps the value of the property.</param>
    internal Column(string name, FieldInfo store) : base(name, store.FieldType, store.DeclaringType!) => this.store = store;

    public object? Get(TableRow row) => store.GetValue(row);

    public void Set(TableRow row, object? value) => store.SetValue(row, value);

    /// <summary>Reads a cell into a new row, whose columns are all 0, false or null.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    internal void Read(TableRow row, CellReader reader)
    {
        object? value = IsArray ? ReadArray(reader) is { Length: > 0 } array ? array : null : ReadOne(reader);
        if (value is not null)
            store.SetValue(row, value);
    }

    internal void Write(TableRow row, CellWriter writer) => Write(Get(row), writer);
}
