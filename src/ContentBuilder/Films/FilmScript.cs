using Orvo.Runtime;
using SkiaSharp;
using Svg.Skia;

namespace Orvo.ContentBuilder;

/// <summary>
/// A film as a text: shapes, drawings and groups of them, each moved by its keys, and the sound beside them. Later elements lie
/// on top.
/// </summary>
public sealed class FilmScript
{
    readonly int width, height, rate, frames;
    readonly List<FilmPart> parts;
    readonly Sound? sound;

    FilmScript(Element root)
    {
        (width, height) = (root.Value("width", 1280), root.Value("height", 720));
        rate = root.Value("rate", 24);
        frames = (int)(root.Number("length", 4) * rate);
        sound = root.Children.Where(child => child.Name == "sound")
            .Select(child => new SoundPatch(child).Make()).FirstOrDefault();
        parts = FilmPart.ReadAll(root);
    }

    public static byte[] Make(string file) => Sheet.Read(file, "film", root => new FilmScript(root).Draw());

    byte[] Draw()
    {
        var writer = new FilmWriter(width, height, rate);
        using var bitmap = new SKBitmap(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var canvas = new SKCanvas(bitmap);
        for (int frame = 0; frame < frames; frame++)
        {
            canvas.Clear(SKColors.Black);
            foreach (var part in parts)
                part.Draw(canvas, (float)frame / rate, 1);
            writer.Add(new Pixels(width, height, bitmap.Bytes));
        }
        return writer.Finish(sound);
    }
}

/// <summary>One thing in a film, with all that moves with it.</summary>
sealed class FilmPart
{
    static readonly string[] names = ["x", "y", "scale", "stretch", "turn", "alpha", "drawn"];

    readonly List<FilmPart> inner;
    readonly Track[] tracks;
    readonly SKPath? path;
    readonly SKColor? fill, line;
    readonly float lineWidth;
    readonly SKPicture? art;

    /// <summary>One value over time. It goes softly from key to key; one that "swings" goes past its goal and back.</summary>
    sealed record Track(float Rest, List<(float Time, float Value, string Way)> Keys)
    {
        public float At(float time)
        {
            if (Keys.Count == 0)
                return Rest;
            int next = Keys.FindIndex(key => key.Time > time);
            if (next <= 0)
                return next == 0 ? Keys[0].Value : Keys[^1].Value;
            var (a, b) = (Keys[next - 1], Keys[next]);
            float t = (time - a.Time) / (b.Time - a.Time), u = t - 1;
            float part = b.Way switch
            {
                "even" => t,
                "swing" => 1 + 2.2f * u * u * u + 1.2f * u * u,
                "land" => 1 + u * u * u,
                _ => t * t * (3 - 2 * t),
            };
            return a.Value + (b.Value - a.Value) * part;
        }
    }

    FilmPart(Element element)
    {
        tracks = Array.ConvertAll(names, name => new Track(
            element.Number(name, name is "scale" or "stretch" or "alpha" or "drawn" ? 1 : 0),
            [.. element.Children.Where(key => key.Name == "key" && key.Has(name))
                .Select(key => (key.Number("at"), key.Number(name), key.Text("way", "soft")))]));
        if (element.Text("path") is { } drawing)
            path = SKPath.ParseSvgPathData(drawing)
                ?? throw new FaultException(element.File, element.Line, "this path cannot be drawn");
        fill = ReadColour(element, "fill");
        line = ReadColour(element, "line");
        lineWidth = element.Number("width", 4);
        if (element.Text("art") is { } name)
        {
            string file = Path.Combine(Path.GetDirectoryName(element.File)!, name);
            art = new SKSvg().Load(file)
                ?? throw new FaultException(element.File, element.Line, $"there is no drawing \"{name}\"");
        }
        inner = ReadAll(element);
    }

    public static List<FilmPart> ReadAll(Element element) =>
        [.. element.Children.Where(child => child.Name is not ("key" or "sound")).Select(child => new FilmPart(child))];

    public void Draw(SKCanvas canvas, float time, float alpha)
    {
        float Now(int track) => tracks[track].At(time);
        alpha *= Math.Clamp(Now(5), 0, 1);
        if (alpha <= 0)
            return;
        int before = canvas.Save();
        canvas.Translate(Now(0), Now(1));
        canvas.RotateDegrees(Now(4));
        canvas.Scale(Now(2) * Now(3), Now(2));
        if (alpha < 1 && (art is not null || inner.Count > 0)) // fades as one thing, so nothing shows through
        {
            using var veil = new SKPaint { Color = SKColors.White.WithAlpha((byte)(alpha * 255)) };
            canvas.SaveLayer(veil);
            alpha = 1;
        }
        if (art is not null)
            canvas.DrawPicture(art, -art.CullRect.MidX, -art.CullRect.MidY);
        if (path is not null)
        {
            using var paint = new SKPaint { IsAntialias = true };
            if (fill is { } face)
            {
                paint.Color = face.WithAlpha((byte)(alpha * face.Alpha));
                canvas.DrawPath(path, paint);
            }
            if (line is { } edge && Now(6) is > 0 and var drawn)
            {
                paint.Color = edge.WithAlpha((byte)(alpha * edge.Alpha));
                paint.IsStroke = true;
                paint.StrokeWidth = lineWidth;
                paint.StrokeCap = SKStrokeCap.Round;
                paint.StrokeJoin = SKStrokeJoin.Round;
                using var trim = drawn < 1 ? SKPathEffect.CreateTrim(0, drawn) : null;
                paint.PathEffect = trim;
                canvas.DrawPath(path, paint);
            }
        }
        foreach (var part in inner)
            part.Draw(canvas, time, alpha);
        canvas.RestoreToCount(before);
    }

    static SKColor? ReadColour(Element element, string name) =>
        element.Has(name) ? new SKColor(Swap(element.Value(name, Colour.White).Packed)) : null;

    static uint Swap(uint rgba) => rgba & 0xFF00FF00 | (rgba & 0xFF) << 16 | rgba >> 16 & 0xFF;
}
