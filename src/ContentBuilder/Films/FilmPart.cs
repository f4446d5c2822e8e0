using System.Numerics;
using Orvo.Runtime;
using SkiaSharp;
using Svg.Skia;

namespace Orvo.ContentBuilder;

/// <summary>An element of a film, with the parts that move with it. docs/content.md describes its attributes.</summary>
sealed class FilmPart
{
    readonly List<FilmPart> inner = [];
    readonly Track x, y, scale, stretch, turn, alpha, drawn, fill, tint;
    readonly SKPath? path;
    readonly Vector4 line;
    readonly float lineWidth, delay, speed, loop;
    readonly bool glows;
    readonly SKPicture? art;

    /// <summary>A value that is reached at a time. The change takes at most <paramref name="Length"/> seconds.</summary>
    readonly record struct Key(float Time, float Length, Vector4 Value, Func<float, float> Way);

    /// <summary>A number or a colour over time.</summary>
    sealed record Track(Vector4 Rest, Key[] Keys)
    {
        public Vector4 At(float time)
        {
            int next = 0;
            while (next < Keys.Length && Keys[next].Time <= time)
                next++;
            if (next == Keys.Length)
                return next == 0 ? Rest : Keys[^1].Value;
            var key = Keys[next];
            if (next == 0 && float.IsInfinity(key.Length))
                return key.Value;
            var (since, from) = next == 0 ? (float.MinValue, Rest) : (Keys[next - 1].Time, Keys[next - 1].Value);
            since = float.Max(since, key.Time - key.Length);
            return time <= since ? from : from + (key.Value - from) * key.Way((time - since) / (key.Time - since));
        }
    }

    /// <param name="element">The element in the film's file.</param>
    /// <param name="defined">The parts that "like" can name.</param>
    FilmPart(Element element, Dictionary<string, FilmPart> defined)
    {
        (x, y, turn) = (Numbers("x", 0), Numbers("y", 0), Numbers("turn", 0));
        (scale, stretch, alpha, drawn) = (Numbers("scale", 1), Numbers("stretch", 1), Numbers("alpha", 1), Numbers("drawn", 1));
        (fill, tint) = (Colours("fill", Colour.Clear), Colours("tint", Colour.White));
        (line, lineWidth) = (ColourOf(element, "line", Colour.Clear), element.Number("width", 4));
        (delay, speed, loop) = (element.Number("delay"), element.Number("speed", 1), element.Number("loop"));
        glows = element.Value("glows", false);
        if (element.Text("path") is { } drawing)
            path = SKPath.ParseSvgPathData(drawing) ?? throw Fault(element, "this path cannot be drawn");
        if (element.Has("oval") && element.Value("oval", Vector2.Zero) is { X: var across, Y: var up })
            path = SKPath.ParseSvgPathData(FormattableString.Invariant(
                $"M{-across} 0A{across} {up} 0 0 0 {across} 0A{across} {up} 0 0 0 {-across} 0z"));
        if (element.Text("art") is { } name)
        {
            string file = Path.Combine(Path.GetDirectoryName(element.File)!, name);
            art = new SKSvg().Load(file) ?? throw Fault(element, $"there is no drawing \"{name}\"");
        }
        if (element.Text("like") is { } model)
            inner.Add(defined.GetValueOrDefault(model) ?? throw Fault(element, $"no \"{model}\" is defined before this"));
        inner.AddRange(ReadAll(element, defined));

        Track Numbers(string name, float rest) => ReadTrack(element, name, one => new Vector4(one.Number(name, rest)));

        Track Colours(string name, Colour rest) => ReadTrack(element, name, one => ColourOf(one, name, rest));
    }

    /// <summary>The parts below an element. Those inside "define" are not drawn, but kept under their names.</summary>
    public static List<FilmPart> ReadAll(Element element, Dictionary<string, FilmPart> defined)
    {
        var parts = new List<FilmPart>();
        foreach (var child in element.Children.Where(child => child.Name is not ("key" or "sound")))
        {
            if (child.Name != "define")
            {
                parts.Add(new FilmPart(child, defined));
                continue;
            }
            foreach (var model in child.Children)
                defined[model.Name] = new FilmPart(model, defined);
        }
        return parts;
    }

    /// <param name="canvas">The canvas on which the part is drawn.</param>
    /// <param name="paint">The paint, which is changed for each shape.</param>
    /// <param name="time">Seconds on the clock of the enclosing part.</param>
    /// <param name="light">The colour with which the parts around this one multiply its own.</param>
    public void Draw(SKCanvas canvas, SKPaint paint, float time, Vector4 light)
    {
        time = (time - delay) * speed;
        if (loop > 0)
            time -= MathF.Floor(time / loop) * loop;
        float shown = float.Clamp(alpha.At(time).X, 0, 1), size = scale.At(time).X;
        if (shown == 0 || size == 0)
            return;
        int before = canvas.Save();
        canvas.Translate(x.At(time).X, y.At(time).X);
        canvas.RotateDegrees(turn.At(time).X);
        canvas.Scale(size * stretch.At(time).X, size);
        if (shown < 1 && (art is not null || inner.Count > 0)) // fades as one thing, so nothing shows through
        {
            using var veil = new SKPaint { Color = SKColors.White.WithAlpha((byte)(shown * 255)) };
            canvas.SaveLayer(veil);
            shown = 1;
        }
        light = (glows ? Vector4.One : light) * tint.At(time);
        if (art is not null)
            canvas.DrawPicture(art, -art.CullRect.MidX, -art.CullRect.MidY);
        if (path is not null)
            DrawPath(canvas, paint, time, light with { W = light.W * shown });
        foreach (var part in inner)
            part.Draw(canvas, paint, time, light);
        canvas.RestoreToCount(before);
    }

    void DrawPath(SKCanvas canvas, SKPaint paint, float time, Vector4 light)
    {
        if (fill.At(time) is { W: > 0 } face)
        {
            (paint.Color, paint.IsStroke) = (ToSkia(face * light), false);
            canvas.DrawPath(path, paint);
        }
        if (line.W == 0 || drawn.At(time).X is not (> 0 and var share))
            return;
        using var trim = share < 1 ? SKPathEffect.CreateTrim(0, share) : null;
        (paint.Color, paint.IsStroke, paint.StrokeWidth, paint.PathEffect) = (ToSkia(line * light), true, lineWidth, trim);
        canvas.DrawPath(path, paint);
        paint.PathEffect = null;
    }

    static Track ReadTrack(Element element, string name, Func<Element, Vector4> read) => new(
        read(element),
        [
            .. element.Children.Where(key => key.Name == "key" && key.Has(name))
                .Select(key => new Key(key.Number("at"), key.Number("in", float.PositiveInfinity), read(key), WayOf(key))),
        ]);

    static Func<float, float> WayOf(Element key) => key.Text("way", "soft") switch
    {
        "soft" => static t => t * t * (3 - 2 * t),
        "even" => static t => t,
        "land" => static t => 1 + (t - 1) * (t - 1) * (t - 1),
        "rise" => static t => t * (2 - t),
        "fall" => static t => t * t,
        "swing" => static t => 1 + (t - 1) * (t - 1) * (2.2f * (t - 1) + 1.2f),
        var other => throw Fault(key, $"there is no way \"{other}\""),
    };

    static Vector4 ColourOf(Element element, string name, Colour rest)
    {
        uint rgba = element.Value(name, rest).Packed;
        return new Vector4((byte)rgba, (byte)(rgba >> 8), (byte)(rgba >> 16), rgba >> 24) / 255;
    }

    static SKColor ToSkia(Vector4 colour)
    {
        var parts = Vector4.Round(Vector4.Clamp(colour, Vector4.Zero, Vector4.One) * 255);
        return new SKColor((byte)parts.X, (byte)parts.Y, (byte)parts.Z, (byte)parts.W);
    }

    static FaultException Fault(Element element, string message) => new(element.File, element.Line, message);
}
