using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Orvo.Runtime;

/// <summary>Parses the values of templates, with one format for each type that a setting can have.</summary>
static class Values
{
    static readonly char[] blanks = [' ', '\t', '\n', '\r'];

    static readonly Dictionary<Type, Func<string, object?>> readers = new()
    {
        [typeof(string)] = text => text,
        [typeof(bool)] = text => text switch { "true" or "yes" => true, "false" or "no" => false, _ => null },
        [typeof(int)] = Number<int>,
        [typeof(uint)] = Number<uint>,
        [typeof(long)] = Number<long>,
        [typeof(ulong)] = Number<ulong>,
        [typeof(short)] = Number<short>,
        [typeof(byte)] = Number<byte>,
        [typeof(float)] = Number<float>,
        [typeof(double)] = Number<double>,
        [typeof(Quaternion)] = text => Numbers(text) is [var x, var y, var z] ? Angles.Rotation(x, y, z) : null,
        [typeof(Box)] = text => Numbers(text) is { Length: 6 } ends ? Box.Between(new(ends[..3]), new(ends[3..])) : null,
        [typeof(Colour)] = ReadColour,
        [typeof(Curve)] = ReadCurve,
        [typeof(Gradient)] = ReadGradient,
    };

    /// <summary>Parses a text as a value of a type. Objects and assets are not parsed here; they are looked up by name.</summary>
    public static bool TryRead(Type type, string text, out object? value)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type.IsEnum)
            return Enum.TryParse(type, text, ignoreCase: true, out value);
        if (ItemType(type) is { } item)
        {
            value = null;
            var texts = text.Split(blanks, StringSplitOptions.RemoveEmptyEntries);
            var items = new object?[texts.Length];
            for (int i = 0; i < texts.Length; i++)
            {
                if (!TryRead(item, texts[i], out items[i]))
                    return false;
            }
            value = MakeList(type, items);
            return true;
        }
        value = readers.TryGetValue(type, out var read) ? read(text) : Construct(type, Numbers(text));
        return value is not null;
    }

    /// <summary>The error message for an attribute that <see cref="TryRead"/> refused.</summary>
    public static string Complaint(string attribute, string text, Type type) =>
        $"{attribute}=\"{text}\" is no {Describe(Nullable.GetUnderlyingType(type) ?? type)}";

    /// <summary>The element type of an array or a list; null for all other types.</summary>
    public static Type? ItemType(Type type) =>
        type.IsArray ? type.GetElementType()
        : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GenericTypeArguments[0]
        : null;

    /// <summary>Creates an array or a list of a type with these items.</summary>
    public static IList MakeList(Type type, IList items)
    {
        if (type.IsArray)
        {
            var array = Array.CreateInstance(type.GetElementType()!, items.Count);
            for (int i = 0; i < items.Count; i++)
                array.SetValue(items[i], i);
            return array;
        }
        var list = (IList)Activator.CreateInstance(type)!;
        foreach (object? item in items)
            list.Add(item);
        return list;
    }

    static string Describe(Type type)
    {
        if (ItemType(type) is { } item)
            return "list of " + Describe(item);
        if (type.IsEnum)
            return $"{type.Name} ({string.Join(", ", Enum.GetNames(type))})";
        return type.Name.ToLowerInvariant() switch
        {
            "int32" or "uint32" or "int64" or "uint64" or "int16" or "byte" => "whole number",
            "single" or "double" => "number",
            "boolean" => "yes or no",
            "vector2" => "pair of numbers",
            "vector3" => "group of three numbers",
            var name => name,
        };
    }

    static object? Number<T>(string text) where T : struct, IParsable<T> =>
        T.TryParse(text, CultureInfo.InvariantCulture, out var value) ? value : null;

    /// <summary>Parses numbers that are separated by blanks or commas; empty if one of them is malformed.</summary>
    public static float[] Numbers(string text)
    {
        var parts = text.Split([' ', ',', '\t', '\n', '\r'], StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[parts.Length];
        for (int i = 0; i < parts.Length; i++)
        {
            if (!float.TryParse(parts[i], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[i]))
                return [];
        }
        return numbers;
    }

    /// <summary>Creates a value that consists of a fixed number of numbers, such as a vector, a rectangle or a padding.</summary>
    static object? Construct(Type type, float[] numbers)
    {
        foreach (var constructor in numbers.Length == 0 ? [] : type.GetConstructors())
        {
            var parts = constructor.GetParameters();
            if (parts.Length == numbers.Length && Array.TrueForAll(parts, part => part.ParameterType == typeof(float)))
                return constructor.Invoke(Array.ConvertAll(numbers, number => (object)number));
            if (parts.Length == numbers.Length && Array.TrueForAll(parts, part => part.ParameterType == typeof(int)))
                return constructor.Invoke(Array.ConvertAll(numbers, number => (object)(int)number));
        }
        return null;
    }

    static object? ReadColour(string text) =>
        Colour.TryParse(text, out var colour) ? colour : Assets.Current.FindColour?.Invoke(text) ?? (object?)null;

    /// <summary>Parses a gradient: colours that are separated by blanks, at equal distances.</summary>
    static object? ReadGradient(string text) =>
        TryRead(typeof(Colour[]), text, out object? colours) && colours is Colour[] { Length: > 0 } stops
            ? new Gradient(stops)
            : null;

    /// <summary>
    /// Parses a curve: "smooth", "linear", or keys such as "0,0 0.5,1.2 1,1", each of which may be followed by its slopes.
    /// </summary>
    static object? ReadCurve(string text)
    {
        if (text is "smooth" or "linear")
            return text == "smooth" ? Curve.Smooth : Curve.Linear;
        var keys = new List<CurveKey>();
        foreach (string part in text.Split(blanks, StringSplitOptions.RemoveEmptyEntries))
        {
            switch (Numbers(part))
            {
                case [var time, var value]:
                    keys.Add(new CurveKey(time, value));
                    break;
                case [var time, var value, var slope]:
                    keys.Add(new CurveKey(time, value, slope, slope));
                    break;
                case [var time, var value, var slopeIn, var slopeOut]:
                    keys.Add(new CurveKey(time, value, slopeIn, slopeOut));
                    break;
                default:
                    return null;
            }
        }
        return keys.Count == 0 ? null : new Curve([.. keys]);
    }
}
