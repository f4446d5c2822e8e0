using System.Numerics;
using Orvo.Runtime;
using SkiaSharp;

namespace Orvo.ContentBuilder;

/// <summary>
/// A film as a text: shapes, drawings and groups of them, each moved by its keys, and the sound beside them. Later elements lie
/// on top.
/// </summary>
public sealed class FilmScript
{
    readonly int width, height, rate, frames, edgeStep;
    readonly List<FilmPart> parts;
    readonly Sound? sound;

    FilmScript(Element root)
    {
        (width, height) = (root.Value("width", 1280), root.Value("height", 720));
        rate = root.Value("rate", 24);
        edgeStep = int.Max(1, root.Value("edgeStep", 1));
        frames = (int)(root.Number("length", 4) * rate);
        sound = root.Children.Where(child => child.Name == "sound")
            .Select(child => new SoundPatch(child).Make()).FirstOrDefault();
        parts = FilmPart.ReadAll(root, []);
    }

    public static byte[] Make(string file) => Sheet.Read(file, "film", root => new FilmScript(root).Write());

    /// <summary>Draws some moments of a film side by side, as a PNG. If none are given, it is 24 from all of the film.</summary>
    public static byte[] MakeSheet(string file, float[] moments) =>
        Sheet.Read(file, "film", root => new FilmScript(root).DrawSheet(moments));

    byte[] Write()
    {
        var writer = new FilmWriter(width, height, rate, edgeStep);
        var picture = new Pixels(width, height);
        using var bitmap = new SKBitmap(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var canvas = new SKCanvas(bitmap);
        for (int frame = 0; frame < frames; frame++)
        {
            Draw(canvas, (float)frame / rate);
            bitmap.GetPixelSpan().CopyTo(picture.Bytes);
            writer.Add(picture);
        }
        return writer.Finish(sound);
    }

    byte[] DrawSheet(float[] moments)
    {
        const int usualCount = 24, sheetWidth = 1920;
        if (moments.Length == 0)
            moments = [.. Enumerable.Range(0, usualCount).Select(i => (i + 0.5f) * frames / rate / usualCount)];
        int columns = (int)MathF.Sqrt(moments.Length), rows = (moments.Length + columns - 1) / columns;
        float scale = float.Min(1, (float)sheetWidth / columns / width);
        using var bitmap = new SKBitmap((int)(columns * width * scale), (int)(rows * height * scale));
        using var canvas = new SKCanvas(bitmap);
        canvas.Scale(scale);
        foreach (var (i, moment) in moments.Index())
        {
            using var restore = new SKAutoCanvasRestore(canvas);
            canvas.Translate(i % columns * width, i / columns * height);
            canvas.ClipRect(new SKRect(0, 0, width, height));
            Draw(canvas, moment);
        }
        using var png = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }

    void Draw(SKCanvas canvas, float time)
    {
        canvas.Clear(SKColors.Black);
        using var paint = new SKPaint { IsAntialias = true, StrokeCap = SKStrokeCap.Round, StrokeJoin = SKStrokeJoin.Round };
        foreach (var part in parts)
            part.Draw(canvas, paint, time, Vector4.One);
    }
}
