using Orvo.Runtime;
using SkiaSharp;
using Svg.Skia;

namespace Orvo.ContentBuilder;

/// <summary>An SVG drawing that can be painted at any size.</summary>
sealed class Drawing : IDisposable
{
    readonly SKSvg svg = new();
    readonly SKPicture picture;

    public Drawing(string file)
    {
        picture = svg.Load(file) is { } loaded && !loaded.CullRect.IsEmpty
            ? loaded
            : throw new InvalidDataException("the drawing is empty or no SVG");
    }

    public float Width => picture.CullRect.Width;
    public float Height => picture.CullRect.Height;

    /// <summary>Paints the drawing with so many pixels for each of its units.</summary>
    public Pixels Paint(float scale)
    {
        int width = int.Max(1, (int)MathF.Round(Width * scale)), height = int.Max(1, (int)MathF.Round(Height * scale));
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear(SKColors.Transparent);
            canvas.Scale(width / Width, height / Height);
            canvas.Translate(-picture.CullRect.Left, -picture.CullRect.Top);
            canvas.DrawPicture(picture);
        }
        var pixels = new Pixels(width, height);
        unsafe
        {
            fixed (byte* to = pixels.Bytes)
            {
                using var map = bitmap.PeekPixels();
                map.ReadPixels(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul), (nint)to, width * 4);
            }
        }
        return pixels;
    }

    public void Dispose() => svg.Dispose();
}
