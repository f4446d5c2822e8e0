using Orvo.Runtime;

namespace Orvo.ContentBuilder;

/// <summary>Paints <c>content/icon.svg</c>: icon.png for the window, icon.ico for the program's file on Windows.</summary>
static class ProgramIcon
{
    const int HeaderBytes = 6, EntryBytes = 16, WindowWidth = 128;

    static readonly int[] widths = [16, 24, 32, 48, 64, 256];

    public static void Make(Places places)
    {
        string source = Path.Combine(places.Content, "icon.svg"), ico = Path.Combine(places.Output, "icon.ico");
        if (!File.Exists(source) || File.GetLastWriteTimeUtc(ico) > File.GetLastWriteTimeUtc(source))
            return;
        using var drawing = new Drawing(source);
        Build.Whole(Path.Combine(places.Output, "icon.png"), stream => stream.Write(Paint(WindowWidth)));
        Build.Whole(ico, stream => WriteIco(stream, [.. widths.Select(Paint)]));

        byte[] Paint(int width) => Png.Write(drawing.Paint(width / drawing.Width));
    }

    /// <summary>Writes an ICO file: a list of its pictures, followed by them as PNG files.</summary>
    static void WriteIco(Stream stream, byte[][] pictures)
    {
        using var writer = new BinaryWriter(stream);
        writer.Write([0, 0, 1, 0, (byte)pictures.Length, 0]);
        int offset = HeaderBytes + EntryBytes * pictures.Length;
        foreach (var (width, picture) in widths.Zip(pictures))
        {
            writer.Write([(byte)width, (byte)width, 0, 0, 1, 0, 32, 0]); // 256 is written as 0; one plane of 32 bits
            writer.Write(picture.Length);
            writer.Write(offset);
            offset += picture.Length;
        }
        foreach (byte[] picture in pictures)
            writer.Write(picture);
    }
}
