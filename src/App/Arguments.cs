using System.Globalization;

namespace Orvo.App;

/// <summary>The command line of a program: words, and options with or without a value.</summary>
public sealed class Arguments
{
    readonly List<string> words = [];
    readonly Dictionary<string, string> values = [];

    /// <param name="arguments">The arguments that the program was started with.</param>
    /// <param name="withValue">The options that are followed by a value, without their dashes.</param>
    /// <param name="plain">The options that stand alone.</param>
    /// <exception cref="UsageException">An option is not known or lacks its value.</exception>
    public Arguments(string[] arguments, string[] withValue, string[] plain)
    {
        for (int i = 0; i < arguments.Length; i++)
        {
            if (!arguments[i].StartsWith("--", StringComparison.Ordinal))
                words.Add(arguments[i]);
            else if (plain.Contains(arguments[i][2..]))
                values[arguments[i][2..]] = "";
            else if (!withValue.Contains(arguments[i][2..]))
                throw new UsageException($"There is no option {arguments[i]}.");
            else if (i + 1 == arguments.Length || arguments[i + 1].Length == 0)
                throw new UsageException($"{arguments[i]} needs a value.");
            else
                values[arguments[i][2..]] = arguments[++i];
        }
    }

    public IReadOnlyList<string> Words => words;

    public bool Has(string option) => values.ContainsKey(option);

    public string? Text(string option) => values.GetValueOrDefault(option);

    /// <summary>A member of an enumeration by its name; the first one where the option is not given.</summary>
    public T Choice<T>(string name) where T : struct, Enum =>
        Text(name) is not { } word ? default
        : Enum.TryParse(word, ignoreCase: true, out T choice) && Enum.IsDefined(choice) ? choice
        : throw new UsageException($"--{name} takes one of: {string.Join(", ", Enum.GetNames<T>()).ToLowerInvariant()}.");

    public double Number(string option, double otherwise)
    {
        if (Text(option) is not { } text)
            return otherwise;
        return double.TryParse(text, CultureInfo.InvariantCulture, out double number) && number >= 0
            ? number
            : throw new UsageException($"--{option} {text}: that is no number.");
    }

    /// <summary>Parses a time zone; null if the option is not given.</summary>
    public TimeZoneInfo? Zone(string option) =>
        Text(option) is not { } id ? null
        : TimeZoneInfo.TryFindSystemTimeZoneById(id, out var zone) ? zone
        : throw new UsageException($"--{option} {id}: a time zone looks like Asia/Seoul.");

    /// <summary>Parses a width and height such as 1920x1080.</summary>
    public (int Width, int Height) Size(string option)
    {
        if (Text(option) is not { } text)
            return (1280, 720);
        return text.Split('x') is [var wide, var high]
            && int.TryParse(wide, out int width) && int.TryParse(high, out int height)
            && width is >= 64 and <= 8192 && height is >= 64 and <= 8192
            ? (width, height)
            : throw new UsageException($"--{option} {text}: a size looks like 1920x1080, each side from 64 to 8192.");
    }
}

/// <summary>The program does not understand a part of its command line.</summary>
public sealed class UsageException(string message) : Exception(message);
