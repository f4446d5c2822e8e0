using System.Globalization;
using System.Reflection;
using System.Runtime.InteropServices;

namespace Orvo.Game;

/// <summary>
/// One column of a row class: an automatic property. Knows how its cells lie in a file and how people write them,
/// and carries the <see cref="ColumnRule"/>s that the content check proves.
/// </summary>
public sealed class Column
{
    static readonly object yes = true;

    readonly FieldInfo store;
    readonly Cell cell;

    internal Column(string name, FieldInfo store)
    {
        Name = name;
        this.store = store;
        IsArray = store.FieldType.IsArray;
        ElementType = IsArray ? store.FieldType.GetElementType()! : store.FieldType;
        cell = ElementType.IsEnum ? Cell.Enum : CellOf(ElementType);
    }

    enum Cell { Int, UInt, Float, Bool, Text, Enum }

    public string Name { get; }

    /// <summary>int, uint, float, bool, string or an enumeration; of the elements, if it is an array.</summary>
    public Type ElementType { get; }

    public bool IsArray { get; }

    /// <summary>What the column's values must be or refer to.</summary>
    public IEnumerable<ColumnRule> Rules => Property.GetCustomAttributes<ColumnRule>();

    PropertyInfo Property => store.DeclaringType!.GetProperty(Name)!;

    public object? Get(TableRow row) => store.GetValue(row);

    public void Set(TableRow row, object? value) => store.SetValue(row, value);

    /// <summary>
    /// The value that a person wrote: numbers with a point, true or false, enumerators by name; the elements of an array
    /// have commas between them. A <see cref="FormatException"/> says what would be right.
    /// </summary>
    public object? Parse(string text)
    {
        if (!IsArray)
            return ParseOne(text);
        string[] parts = text.Length == 0 ? [] : text.Split(',', StringSplitOptions.TrimEntries);
        bool isPerResource = Rules.OfType<PerResourceAttribute>().Any();
        if (isPerResource && parts.Length > PerResourceAttribute.Count)
            throw new FormatException($"{Name}: there are {PerResourceAttribute.Count} resources, not {parts.Length}");
        var array = Array.CreateInstance(ElementType, isPerResource ? PerResourceAttribute.Count : parts.Length);
        for (int i = 0; i < parts.Length; i++)
            array.SetValue(ParseOne(parts[i]), i);
        return array;
    }

    object? ParseOne(string text)
    {
        var culture = CultureInfo.InvariantCulture;
        switch (cell)
        {
            case Cell.Text:
                return text.Length == 0 ? null : text;
            case Cell.Int when int.TryParse(text, NumberStyles.AllowLeadingSign, culture, out int number):
                return number;
            case Cell.UInt when uint.TryParse(text, NumberStyles.None, culture, out uint number):
                return number;
            case Cell.Float when float.TryParse(text, NumberStyles.Float, culture, out float number) && float.IsFinite(number):
                return number;
            case Cell.Bool when text is "true" or "false":
                return text == "true";
            case Cell.Enum when Enum.IsDefined(ElementType, text):
                return Enum.Parse(ElementType, text);
        }
        throw new FormatException($"{Name}: \"{text}\" is not {Wanted()}");
    }

    string Wanted() => cell switch
    {
        Cell.Int => "a whole number",
        Cell.UInt => "a whole number from 0 up",
        Cell.Float => "a number",
        Cell.Bool => "true or false",
        _ => "one of " + string.Join(", ", Enum.GetNames(ElementType)),
    };

    /// <summary>Reads a cell into a new row, whose columns are all 0, false or null.</summary>
    internal void Read(TableRow row, CellReader reader)
    {
        object? value = IsArray ? ReadArray(reader) : ReadOne(reader);
        if (value is not null)
            store.SetValue(row, value);
    }

    /// <summary>A single value, or null when it is the one that a new row has anyway.</summary>
    object? ReadOne(CellReader reader)
    {
        switch (cell)
        {
            case Cell.Text:
                return reader.Text();
            case Cell.Bool:
                return reader.Bool() ? yes : null;
            case Cell.Float:
                float real = reader.Float();
                return real == 0 ? null : real;
            default:
                int number = reader.Int();
                return number == 0 ? null
                    : cell == Cell.Int ? number
                    : cell == Cell.UInt ? (uint)number
                    : Enum.ToObject(ElementType, number);
        }
    }

    Array? ReadArray(CellReader reader)
    {
        int count = reader.Count(cell == Cell.Text ? 1 : 4);
        if (count <= 0)
            return null;
        var array = Array.CreateInstance(ElementType, count);
        if (array is string?[] texts)
        {
            for (int i = 0; i < count; i++)
                texts[i] = reader.Text();
        }
        else
        {
            // Numbers and enumerators lie in the file as they lie in memory.
            var target = MemoryMarshal.CreateSpan(ref MemoryMarshal.GetArrayDataReference(array), count * 4);
            reader.Take(count * 4).CopyTo(target);
        }
        return array;
    }

    internal void Write(TableRow row, CellWriter writer)
    {
        object? value = Get(row);
        if (!IsArray)
        {
            WriteOne(value, writer);
            return;
        }
        var array = (Array?)value;
        writer.Int(array?.Length ?? 0);
        foreach (object? element in array ?? Array.Empty<object>())
            WriteOne(element, writer);
    }

    void WriteOne(object? value, CellWriter writer)
    {
        switch (cell)
        {
            case Cell.Text:
                writer.Text((string?)value);
                break;
            case Cell.Bool:
                writer.Bool((bool)value!);
                break;
            case Cell.Float:
                writer.Float((float)value!);
                break;
            case Cell.UInt:
                writer.UInt((uint)value!);
                break;
            default:
                writer.Int((int)value!);
                break;
        }
    }

    static Cell CellOf(Type type) =>
        type == typeof(int) ? Cell.Int
        : type == typeof(uint) ? Cell.UInt
        : type == typeof(float) ? Cell.Float
        : type == typeof(bool) ? Cell.Bool
        : type == typeof(string) ? Cell.Text
        : throw new NotSupportedException($"A table has no cells of the type {type}.");
}
