using System.Globalization;
using System.Text;

namespace Orvo.Runtime;

/// <summary>A character as a text shows it. If no font has it, there is no face, and it is shown as an empty box.</summary>
readonly record struct Glyph(FontFace? Face, ushort Number, float Advance);

/// <summary>
/// The fonts of the interface: a plain and a bold one, each followed by the others for the characters that it lacks. They are in
/// the program's "fonts" folder. There is one instance for each stage.
/// </summary>
sealed class Fonts
{
    const float BoxWidth = 0.6f;
    static readonly Lazy<Dictionary<string, byte[]>> files = new(ReadFiles);
    readonly FontFace[] plain;
    readonly FontFace[] strong;
    readonly SystemFonts system;

    public Fonts()
    {
        var faces = files.Value.OrderBy(file => file.Key, StringComparer.Ordinal)
            .Select((file, number) => (file.Key, Face: new FontFace(file.Value, number + 1))).ToList();
        plain = Chain("SemiBold");
        strong = Chain("ExtraBold");
        system = new SystemFonts(firstNumber: faces.Count + 1);

        FontFace[] Chain(string weight) =>
        [
            .. faces.OrderBy(face => !face.Key.Contains("Pretendard")).ThenBy(face => !face.Key.Contains(weight))
                .Select(face => face.Face),
        ];
    }

    public GlyphAtlas Atlas { get; } = new();

    /// <summary>The characters that the program's own fonts lack, for the log.</summary>
    public HashSet<int> Missing { get; } = [];

    static Dictionary<string, byte[]> ReadFiles()
    {
        var folder = Path.Combine(AppContext.BaseDirectory, "fonts");
        return Directory.Exists(folder)
            ? Directory.GetFiles(folder, "*.ttf").ToDictionary(file => Path.GetFileName(file), File.ReadAllBytes)
            : [];
    }

    /// <summary>The font that determines a text's line height; null if there is no font at all.</summary>
    public FontFace? Main(bool isStrong) => (isStrong ? strong : plain) is [var first, ..] ? first : null;

    public bool Has(int character) => plain.Any(face => face.Find(character) != 0);

    public Glyph Find(int character, bool isStrong)
    {
        foreach (var face in isStrong ? strong : plain)
        {
            ushort number = face.Find(character);
            if (number != 0)
                return new Glyph(face, number, face.Advance(character));
        }
        if (Rune.IsValid(character) && Rune.GetUnicodeCategory(new Rune(character))
            is UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.NonSpacingMark)
            return new Glyph(null, 0, 0);
        Missing.Add(character);
        return system.Find(character) is { } borrowed
            ? new Glyph(borrowed, borrowed.Find(character), borrowed.Advance(character))
            : new Glyph(null, 0, BoxWidth);
    }
}
