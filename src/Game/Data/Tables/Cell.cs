using System.Globalization;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Orvo.Game;

/// <summary>
/// A named value of a data file: its binary form, the form in which people write it, and the <see cref="ColumnRule"/>s that the
/// content check verifies.
/// </summary>
public class Cell
{
    static readonly object yes = true;

    readonly Type home;
    readonly Kind kind;

    /// <param name="home">The class with the property that the value is for.</param>
    internal Cell(string name, Type type, Type home)
    {
        this.home = home;
        Name = name;
        IsArray = type.IsArray;
        ElementType = IsArray ? type.GetElementType()! : type;
        kind = ElementType.IsEnum ? Kind.Enum : KindOf(ElementType);
    }

    enum Kind { Int, UInt, Float, Bool, Text, Enum }

    public string Name { get; }

    /// <summary>
    /// The type of the value: int, uint, float, bool, string or an enumeration. For an array, that of its elements.
    /// </summary>
    public Type ElementType { get; }

    public bool IsArray { get; }

    /// <summary>The rules for the value.</summary>
    public IEnumerable<ColumnRule> Rules => home.GetProperty(Name)!.GetCustomAttributes<ColumnRule>();

    /// <summary>
    /// Parses a value that a person wrote: numbers with a point, true or false, enumerators by name; the elements of an array are
    /// separated by commas. A <see cref="FormatException"/> says what would be right.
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
        switch (kind)
        {
            case Kind.Text:
                return text.Length == 0 ? null : text;
            case Kind.Int when int.TryParse(text, NumberStyles.AllowLeadingSign, culture, out int number):
                return number;
            case Kind.UInt when uint.TryParse(text, NumberStyles.None, culture, out uint number):
                return number;
            case Kind.Float when float.TryParse(text, NumberStyles.Float, culture, out float number) && float.IsFinite(number):
                return number;
            case Kind.Bool when text is "true" or "false":
                return text == "true";
            case Kind.Enum when Enum.IsDefined(ElementType, text):
                return Enum.Parse(ElementType, text);
        }
        throw new FormatException($"{Name}: \"{text}\" is not {Wanted()}");
    }

    string Wanted() => kind switch
    {
        Kind.Int => "a whole number",
        Kind.UInt => "a whole number from 0 up",
        Kind.Float => "a number",
        Kind.Bool => "true or false",
        _ => "one of " + string.Join(", ", Enum.GetNames(ElementType)),
    };

    /// <summary>Reads a single value; null for 0, false and the empty text.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    internal object? ReadOne(CellReader reader)
    {
        switch (kind)
        {
            case Kind.Text:
                return reader.Text();
            case Kind.Bool:
                return reader.Bool() ? yes : null;
            case Kind.Float:
                float real = reader.Float();
                return real == 0 ? null : real;
            default:
                int number = reader.Int();
                return number == 0 ? null
                    : kind == Kind.Int ? number
                    : kind == Kind.UInt ? (uint)number
                    : Enum.ToObject(ElementType, number);
        }
    }

    /// <summary>Reads an array; null if the file has a negative count for it.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    internal Array? ReadArray(CellReader reader)
    {
        int count = reader.Count(kind == Kind.Text ? 1 : 4);
        if (count < 0)
            return null;
        var array = Array.CreateInstance(ElementType, count);
        if (array is string?[] texts)
        {
            for (int i = 0; i < count; i++)
                texts[i] = reader.Text();
        }
        else
        {
            // Numbers and enumerators have the same form in the file as in memory.
            var target = MemoryMarshal.CreateSpan(ref MemoryMarshal.GetArrayDataReference(array), count * 4);
            reader.Take(count * 4).CopyTo(target);
        }
        return array;
    }

    /// <summary>Writes a value; null stands for 0, false or nothing.</summary>
    internal void Write(object? value, CellWriter writer)
    {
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
        switch (kind)
        {
            case Kind.Text:
                writer.Text((string?)value);
                break;
            case Kind.Bool:
                writer.Bool(value is true);
                break;
            case Kind.Float:
                writer.Float((float)(value ?? 0f));
                break;
            case Kind.UInt:
                writer.UInt((uint)(value ?? 0u));
                break;
            default:
                writer.Int((int)(value ?? 0));
                break;
        }
    }

    static Kind KindOf(Type type) =>
        type == typeof(int) ? Kind.Int
        : type == typeof(uint) ? Kind.UInt
        : type == typeof(float) ? Kind.Float
        : type == typeof(bool) ? Kind.Bool
        : type == typeof(string) ? Kind.Text
        : throw new NotSupportedException($"A data file has no cells of the type {type}.");
}
