using System.Runtime.InteropServices;
using System.Text;

namespace Orvo.Runtime;

/// <summary>
/// The characters of a text with their widths, broken into lines. All lengths are for size 1, so that a text can shrink without
/// being measured again. The instance is reused, so a text that changes allocates nothing.
/// </summary>
sealed class TextLayout
{
    public struct Letter
    {
        public int Index;
        public int Character;
        public Glyph Glyph;

        /// <summary>The kerning to the previous character.</summary>
        public float Kern;

        /// <summary>The character's own colour; 0 stands for that of the text.</summary>
        public uint Colour;
    }

    /// <summary>One line: its first character, the first one of the next line, and the width of the visible part.</summary>
    public readonly record struct Line(int Start, int End, float Width, bool HasEllipsis = false);

    readonly List<Letter> letters = [];
    readonly List<Line> lines = [];
    Glyph ellipsis;

    public ReadOnlySpan<Letter> Letters => CollectionsMarshal.AsSpan(letters);

    public ReadOnlySpan<Line> Lines => CollectionsMarshal.AsSpan(lines);

    public Glyph Ellipsis => ellipsis;

    /// <summary>The width of the widest line without any wrapping.</summary>
    public float NaturalWidth { get; private set; }

    public float WidestWord { get; private set; }

    /// <summary>Measures every character. Tags are read only in our own texts.</summary>
    public void Read(ReadOnlySpan<char> text, bool isStrong, bool hasTags, Fonts fonts)
    {
        letters.Clear();
        ellipsis = fonts.Find('…', isStrong);
        uint colour = 0;
        Glyph before = default;
        for (int i = 0; i < text.Length;)
        {
            if (hasTags && text[i] == '<' && TryReadTag(text, i, ref colour, out int length))
            {
                i += length;
                continue;
            }
            Rune.DecodeFromUtf16(text[i..], out var rune, out int used);
            var glyph = rune.Value == '\n' ? default : fonts.Find(rune.Value, isStrong);
            float kern = glyph.Face is { } face && face == before.Face ? face.Kern(before.Number, glyph.Number) : 0;
            letters.Add(new Letter { Index = i, Character = rune.Value, Glyph = glyph, Kern = kern, Colour = colour });
            before = glyph;
            i += used;
        }
        Measure();
    }

    /// <summary>Reads a tag "&lt;color=#RRGGBB&gt;" or its end.</summary>
    static bool TryReadTag(ReadOnlySpan<char> text, int at, ref uint colour, out int length)
    {
        var rest = text[at..];
        const string begin = "<color=", end = "</color>";
        length = end.Length;
        if (rest.StartsWith(end, StringComparison.OrdinalIgnoreCase))
        {
            colour = 0;
            return true;
        }
        length = rest.IndexOf('>') + 1;
        if (length == 0 || !rest.StartsWith(begin, StringComparison.OrdinalIgnoreCase)
            || !Colour.TryParse(rest[begin.Length..(length - 1)].Trim('"'), out var read))
            return false;
        colour = read.Packed;
        return true;
    }

    void Measure()
    {
        float line = 0, word = 0;
        NaturalWidth = 0;
        WidestWord = 0;
        foreach (ref readonly var letter in Letters)
        {
            float step = letter.Kern + letter.Glyph.Advance;
            line = letter.Character == '\n' ? 0 : line + step;
            word = letter.Character is '\n' or ' ' ? 0 : StandsAlone(letter.Character) ? step : word + step;
            if (letter.Character != ' ')
                NaturalWidth = MathF.Max(NaturalWidth, line);
            WidestWord = MathF.Max(WidestWord, word);
        }
    }

    /// <summary>
    /// Breaks the text at a width: at spaces, between Chinese and Japanese characters, and within words that are too long for a
    /// line. Spaces at a line's end do not count.
    /// </summary>
    public void Break(float width)
    {
        const float tolerance = 0.002f;
        lines.Clear();
        var all = Letters;
        int start = 0, breakAt = -1;
        float x = 0, seen = 0, seenAtBreak = 0;
        for (int i = 0; i < all.Length; i++)
        {
            ref readonly var letter = ref all[i];
            if (letter.Character == '\n')
            {
                lines.Add(new Line(start, i + 1, seen));
                (start, breakAt, x, seen) = (i + 1, -1, 0, 0);
                continue;
            }
            if (letter.Character == ' ')
            {
                x += letter.Kern + letter.Glyph.Advance;
                (breakAt, seenAtBreak) = (i + 1, seen);
                continue;
            }
            if (i > start && StandsAlone(letter.Character) && breakAt != i)
                (breakAt, seenAtBreak) = (i, seen);
            float next = x + (i > start ? letter.Kern : 0) + letter.Glyph.Advance;
            if (next > width + tolerance && i > start)
            {
                if (breakAt <= start)
                    (breakAt, seenAtBreak) = (i, seen);
                lines.Add(new Line(start, breakAt, seenAtBreak));
                i = breakAt - 1;
                (start, breakAt, x, seen) = (breakAt, -1, 0, 0);
                continue;
            }
            x = seen = next;
        }
        lines.Add(new Line(start, all.Length, seen));
    }

    /// <summary>
    /// Whether a line may break before a character, as with Chinese characters and kana; Korean words stay whole.
    /// </summary>
    static bool StandsAlone(int character) => character is >= 0x3041 and <= 0x30FF or >= 0x3400 and <= 0x9FFF;

    /// <summary>Removes the lines beyond a number, and ends a line that is too wide or continues with "…".</summary>
    public void CutOff(int most, float width)
    {
        bool goesOn = lines.Count > most;
        if (goesOn)
            lines.RemoveRange(most, lines.Count - most);
        for (int i = 0; i < lines.Count; i++)
        {
            if (lines[i].Width > width + 0.002f || goesOn && i == lines.Count - 1)
                lines[i] = WithEllipsis(lines[i], width);
        }
    }

    Line WithEllipsis(Line line, float width)
    {
        var all = Letters;
        float x = 0, seen = 0, room = width - ellipsis.Advance;
        int end = line.Start;
        for (int i = line.Start; i < line.End && all[i].Character != '\n'; i++)
        {
            x += (i > line.Start ? all[i].Kern : 0) + all[i].Glyph.Advance;
            if (x > room)
                break;
            if (all[i].Character != ' ')
                (end, seen) = (i + 1, x);
        }
        return new Line(line.Start, end, seen + ellipsis.Advance, true);
    }
}
