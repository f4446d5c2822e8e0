using System.Numerics;
using System.Text;

namespace Orvo.Runtime;

public enum HorizontalAlign { Left, Center, Right }

public enum VerticalAlign { Top, Middle, Bottom }

/// <summary>
/// Shows a text. It wraps if there is room, otherwise it shrinks to three quarters, and then ends in "…". Its tags for colours
/// work only if <see cref="HasTags"/> says that the text is our own: players' texts are shown as they are.
/// </summary>
public sealed class Text : Graphic, ILayoutElement
{
    const float Smallest = 0.75f;
    const float ShrinkStep = 0.05f;
    const float CaretWidth = 2;

    readonly TextLayout layout = new();
    [Setting("text")] string value = "";
    [Setting] float size = 20;
    [Setting] float lineHeight = 28;
    [Setting] bool isStrong;
    [Setting] bool wraps = true;
    [Setting] bool fits = true;
    [Setting] bool shrinks = true;
    [Setting] bool hasTags;
    [Setting] bool isStruck;
    [Setting] HorizontalAlign align;
    [Setting] VerticalAlign verticalAlign = VerticalAlign.Middle;
    char[] written = [];
    int writtenLength = -1; // -1 while the text is in "value"
    bool isTextStale = true;
    Vector2 laidOutIn = new(-1);
    float factor = 1;

    public string Value
    {
        get => writtenLength < 0 ? value : Characters.ToString();
        set
        {
            if (writtenLength >= 0)
                Change(ref writtenLength, -1);
            Change(ref this.value, value ?? "");
        }
    }

    ReadOnlySpan<char> Characters => writtenLength < 0 ? value : written.AsSpan(0, writtenLength);

    /// <summary>Sets the text without creating a string, for texts that change every second.</summary>
    public void Write(StringBuilder text)
    {
        if (text.Equals(Characters))
            return;
        if (written.Length < text.Length)
            written = new char[2 * text.Length];
        text.CopyTo(0, written, text.Length);
        writtenLength = text.Length;
        NoteChange();
    }

    public float Size { get => size; set => Change(ref size, value); }

    public float LineHeight { get => lineHeight; set => Change(ref lineHeight, value); }

    /// <summary>Whether the text is bold.</summary>
    public bool IsStrong { get => isStrong; set => Change(ref isStrong, value); }

    /// <summary>Whether lines break at the right edge, and not only at line breaks in the text.</summary>
    public bool Wraps { get => wraps; set => Change(ref wraps, value); }

    /// <summary>Whether the text shrinks and is cut to its rectangle, and does not run beyond it.</summary>
    public bool Fits { get => fits; set => Change(ref fits, value); }

    /// <summary>Whether the text shrinks before a word is broken or anything is cut off.</summary>
    public bool Shrinks { get => shrinks; set => Change(ref shrinks, value); }

    /// <summary>
    /// Whether "&lt;color=#RRGGBB&gt;" colours the text up to "&lt;/color&gt;". Never set it for texts of players.
    /// </summary>
    public bool HasTags { get => hasTags; set => Change(ref hasTags, value); }

    public HorizontalAlign Align { get => align; set => Change(ref align, value); }

    public VerticalAlign VerticalAlign { get => verticalAlign; set => Change(ref verticalAlign, value); }

    /// <summary>Sets the font, size and colour of a style.</summary>
    public void Apply(TextStyle style)
    {
        (Size, LineHeight, IsStrong) = (style.Size, style.LineHeight, style.IsStrong);
        Colour = style.Colour;
    }

    /// <summary>The width of the text in a single line.</summary>
    public float PreferredWidth
    {
        get
        {
            Measure();
            return layout.NaturalWidth * size;
        }
    }

    /// <summary>The factor by which the text has shrunk, 1 to 0.75.</summary>
    public float ShrunkTo
    {
        get
        {
            LayOut();
            return factor;
        }
    }

    /// <summary>The visible text, line by line: without tags, and with the "…" where it was cut.</summary>
    public string Shown
    {
        get
        {
            LayOut();
            var shown = new StringBuilder();
            foreach (var line in layout.Lines)
            {
                if (shown.Length > 0)
                    shown.Append('\n');
                int from = shown.Length;
                for (int i = line.Start; i < line.End; i++)
                    shown.Append(char.ConvertFromUtf32(layout.Letters[i].Character));
                while (shown.Length > from && (shown[^1] is ' ' or '\n'))
                    shown.Length--;
                if (line.HasEllipsis)
                    shown.Append('…');
            }
            return shown.ToString();
        }
    }

    /// <summary>Whether there is any font at all.</summary>
    public static bool HasFonts => Stage.Current.Parts.Get<Fonts>().Main(isStrong: false) is not null;

    /// <summary>Whether there is a font with Korean letters. A program that was built without npm has none.</summary>
    public static bool HasHangul => Stage.Current.Parts.Get<Fonts>().Has('한');

    /// <summary>Escapes a player's text, so that it can be inserted into one of ours that has tags.</summary>
    public static string WithoutTags(string text) => text.Replace('<', '‹').Replace('>', '›');

    /// <summary>The height of the text if its lines have a given width.</summary>
    public float PreferredHeight(float width)
    {
        Measure();
        laidOutIn = new Vector2(-1);
        layout.Break(wraps ? width / size : float.MaxValue);
        return layout.Lines.Length * lineHeight;
    }

    /// <summary>The part of the rectangle that the text covers.</summary>
    public Rect Written
    {
        get
        {
            var room = Rect.Rect;
            float width = MathF.Min(room.Width, PreferredWidth), height = MathF.Min(room.Height, PreferredHeight(room.Width));
            float left = (room.Width - width) * (int)align / 2, top = (room.Height - height) * (int)verticalAlign / 2;
            return new Rect(room.X + left, room.Top - top - height, width, height);
        }
    }

    public LayoutSize GetWanted(int axis) => new(0, axis == 0 ? PreferredWidth : PreferredHeight(Rect.Size.X));

    /// <summary>
    /// The area of the caret before a character, in the text's own space. Blanks at the end of a full line extend beyond the
    /// edge, the caret does not.
    /// </summary>
    public Rect CaretAt(int index)
    {
        LayOut();
        var letters = layout.Letters;
        for (int number = layout.Lines.Length - 1; number >= 0; number--)
        {
            var line = layout.Lines[number];
            if (number > 0 && (line.Start >= letters.Length ? Characters.Length : letters[line.Start].Index) > index)
                continue;
            float x = StartOf(line);
            for (int i = line.Start; i < line.End && letters[i].Index < index && letters[i].Character != '\n'; i++)
                x += Step(letters[i], i == line.Start);
            if (wraps)
                x = float.Min(x, Rect.Rect.Right - CaretWidth);
            return new Rect(x, TopOf(number) - lineHeight * factor, CaretWidth, lineHeight * factor);
        }
        return default;
    }

    /// <summary>The index of the character before which a caret at a point would be.</summary>
    public int IndexAt(Vector2 point)
    {
        LayOut();
        var letters = layout.Letters;
        int number = int.Clamp((int)MathF.Floor((TopOf(0) - point.Y) / (lineHeight * factor)), 0, layout.Lines.Length - 1);
        var line = layout.Lines[number];
        float x = StartOf(line);
        for (int i = line.Start; i < line.End; i++)
        {
            float step = Step(letters[i], i == line.Start);
            if (letters[i].Character == '\n' || point.X < x + step / 2)
                return letters[i].Index;
            x += step;
        }
        if (line.End >= letters.Length)
            return Characters.Length;
        return letters[int.Max(line.Start, line.End - 1)].Index;
    }

    void Change<T>(ref T field, T changed)
    {
        if (EqualityComparer<T>.Default.Equals(field, changed))
            return;
        field = changed;
        NoteChange();
    }

    void NoteChange()
    {
        isTextStale = true;
        MarkChanged();
        Object?.Rect?.NoteContent();
    }

    void Measure()
    {
        if (!isTextStale)
            return;
        isTextStale = false;
        laidOutIn = new Vector2(-1);
        var fonts = Stage.Parts.Get<Fonts>();
        layout.Read(Characters, isStrong, hasTags, fonts);
        if (fonts.Missing.Count == 0)
            return;
        foreach (int character in fonts.Missing)
            Stage.Log.Once($"The program's fonts lack the character U+{character:X4}.");
        fonts.Missing.Clear();
    }

    /// <summary>Breaks and shrinks the text until it fits its rectangle.</summary>
    void LayOut()
    {
        Measure();
        var room = Vector2.MaxNumber(Rect.Size, Vector2.Zero); // margins can leave less than nothing
        if (laidOutIn == room)
            return;
        laidOutIn = room;
        factor = 1;
        float least = shrinks ? Smallest : 1;
        if (!fits)
        {
            layout.Break(wraps ? room.X / size : float.MaxValue);
            return;
        }
        for (int step = 0; ; step++)
        {
            factor = MathF.Max(least, 1 - step * ShrinkStep);
            float width = room.X / (size * factor);
            int most = int.Max(1, (int)((room.Y + 1) / (lineHeight * factor)));
            layout.Break(wraps && most > 1 ? width : float.MaxValue);
            float widest = wraps && most > 1 ? layout.WidestWord : layout.NaturalWidth;
            if (layout.Lines.Length <= most && widest <= width + 0.002f)
                return;
            if (factor > least)
                continue;
            layout.CutOff(most, width);
            return;
        }
    }

    float Step(in TextLayout.Letter letter, bool isFirst) => ((isFirst ? 0 : letter.Kern) + letter.Glyph.Advance) * size * factor;

    float StartOf(TextLayout.Line line)
    {
        var rect = Rect.Rect;
        float spare = rect.Width - line.Width * size * factor;
        return rect.X + align switch { HorizontalAlign.Center => spare / 2, HorizontalAlign.Right => spare, _ => 0 };
    }

    float TopOf(int line)
    {
        var rect = Rect.Rect;
        float spare = rect.Height - layout.Lines.Length * lineHeight * factor;
        float above = verticalAlign switch { VerticalAlign.Middle => spare / 2, VerticalAlign.Bottom => spare, _ => 0 };
        return rect.Top - above - line * lineHeight * factor;
    }

    protected internal override Rect Reach => fits ? base.Reach : new Rect(-1e5f, -1e5f, 2e5f, 2e5f);

    protected internal override void Fill(UIMesh mesh)
    {
        LayOut();
        var fonts = Stage.Parts.Get<Fonts>();
        if (layout.Letters.Length == 0 || fonts.Main(isStrong) is not { } main)
            return;
        float em = size * factor;
        var pen = new GlyphPen(mesh, fonts.Atlas, em);
        float baseline = (lineHeight * factor + (main.Ascent - main.Descent) * em) / 2;
        uint colour = Colour.Packed;
        for (int number = 0; number < layout.Lines.Length; number++)
        {
            var line = layout.Lines[number];
            float x = StartOf(line), y = TopOf(number) - baseline, start = x;
            for (int i = line.Start; i < line.End; i++)
            {
                ref readonly var letter = ref layout.Letters[i];
                if (i > line.Start)
                    x += letter.Kern * em;
                if (letter.Character is not (' ' or '\n'))
                    pen.Draw(letter.Glyph, x, y, letter.Colour == 0 ? colour : letter.Colour & 0xFFFFFF | colour & 0xFF000000);
                x += letter.Glyph.Advance * em;
            }
            if (line.HasEllipsis)
                pen.Draw(layout.Ellipsis, start + (line.Width - layout.Ellipsis.Advance) * em, y, colour);
            if (isStruck)
            {
                var stroke = new Rect(start - 2, y + em * 0.28f, line.Width * em + 4, MathF.Max(1, em * 0.09f));
                mesh.AddQuad(mesh.Snap(stroke), Colour);
            }
        }
    }
}

/// <summary>Writes the glyphs of one size into a mesh, on whole pixels if the mesh is sharp.</summary>
readonly struct GlyphPen
{
    const int SmallestUnshifted = 36 * 4;
    readonly UIMesh mesh;
    readonly GlyphAtlas atlas;
    readonly int quarters;
    readonly float size;
    readonly float stretch;
    readonly float part;

    public GlyphPen(UIMesh mesh, GlyphAtlas atlas, float size)
    {
        this.mesh = mesh;
        this.atlas = atlas;
        this.size = size;
        quarters = int.Clamp((int)MathF.Round(size * mesh.PixelsPerUnit * 4), 4, 4000);
        stretch = size * mesh.PixelsPerUnit * 4 / quarters;
        part = 1f / atlas.Size;
    }

    public void Draw(in Glyph glyph, float x, float y, uint colour)
    {
        if (glyph.Face is not { } face)
        {
            if (glyph.Advance > 0)
                DrawBox(x, y, glyph.Advance * size, colour);
            return;
        }
        var at = mesh.ToPixels(new Vector2(x, y));
        int shift = 0;
        if (mesh.IsSharp)
        {
            float steps = quarters < SmallestUnshifted ? 4 : 1;
            float right = MathF.Floor(at.X * steps + 0.5f) / steps;
            at = new Vector2(MathF.Floor(right), MathF.Floor(at.Y + 0.5f));
            shift = (int)((right - at.X) * 4);
        }
        var picture = atlas.Get(face, glyph.Number, quarters, shift);
        if (picture.Width == 0)
            return;
        float scale = mesh.IsSharp ? 1 : stretch;
        var corner = at + new Vector2(picture.OffsetX, -picture.OffsetY) * scale;
        var upperLeft = mesh.FromPixels(corner);
        var lowerRight = mesh.FromPixels(corner + new Vector2(picture.Width, -picture.Height) * scale);
        mesh.AddGlyph(
            new Rect(upperLeft.X, lowerRight.Y, lowerRight.X - upperLeft.X, upperLeft.Y - lowerRight.Y),
            new Rect(picture.X * part, picture.Y * part, picture.Width * part, picture.Height * part), colour);
    }

    /// <summary>Draws an empty box for a character that no font has.</summary>
    void DrawBox(float x, float y, float width, uint colour)
    {
        float line = MathF.Max(1, size / 14);
        var box = new Rect(x + line, y, width - 2 * line, size * 0.7f);
        Colour tint = ColourBytes.Of(colour);
        mesh.AddQuad(new Rect(box.X, box.Y, box.Width, line), tint);
        mesh.AddQuad(new Rect(box.X, box.Top - line, box.Width, line), tint);
        mesh.AddQuad(new Rect(box.X, box.Y + line, line, box.Height - 2 * line), tint);
        mesh.AddQuad(new Rect(box.Right - line, box.Y + line, line, box.Height - 2 * line), tint);
    }
}
