using System.Globalization;
using System.Numerics;

namespace Orvo.Game;

/// <summary>Conversions between text and values that JSON lacks. Numbers have a decimal point, whatever the country.</summary>
public static class ConvertHelper
{
    /// <summary>
    /// Parses a vector such as "(1.0, 2.0, -3.0)"; zero if the text does not end with a bracket. Fewer than three numbers are a
    /// <see cref="FormatException"/>.
    /// </summary>
    public static Vector3 ToVector3(string? text)
    {
        if (text is null || !text.EndsWith(')'))
            return Vector3.Zero;
        string[] parts = text[(text.LastIndexOf('(') + 1)..^1].Split(',');
        float[] numbers = [.. parts.Select(part => float.Parse(part, NumberStyles.Float, CultureInfo.InvariantCulture))];
        return numbers.Length < 3
            ? throw new FormatException($"\"{text}\" is no vector.")
            : new Vector3(numbers[0], numbers[1], numbers[2]);
    }

    public static string ToString(Vector3 vector) =>
        string.Create(CultureInfo.InvariantCulture, $"({vector.X:F1}, {vector.Y:F1}, {vector.Z:F1})");

    /// <summary>The vector that is read back from a vector's text: its numbers are rounded to a tenth.</summary>
    public static Vector3 AsStored(Vector3 vector)
    {
        return new Vector3(Rounded(vector.X), Rounded(vector.Y), Rounded(vector.Z));

        static float Rounded(float number)
        {
            Span<char> text = stackalloc char[48];
            number.TryFormat(text, out int length, "F1", CultureInfo.InvariantCulture);
            return float.Parse(text[..length], NumberStyles.Float, CultureInfo.InvariantCulture);
        }
    }

    /// <summary>Converts bytes to Base64.</summary>
    public static string ToString(byte[]? bytes) => bytes is null ? "" : Convert.ToBase64String(bytes);

    public static byte[]? ToBytes(string? text) => string.IsNullOrEmpty(text) ? null : Convert.FromBase64String(text);

    /// <summary>The enumerator with exactly that name, or the one with the value 0.</summary>
    public static object ToEnum(string? text, Type type) =>
        Enum.TryParse(type, text, out object? value) ? value : Enum.ToObject(type, 0);

    /// <inheritdoc cref="ToEnum(string?, Type)"/>
    public static T ToEnum<T>(string? text) where T : struct, Enum => Enum.TryParse(text, out T value) ? value : default;
}
