using System.IO.Compression;
using Orvo.Runtime;

namespace Orvo.ContentBuilder;

/// <summary>A cache of the pictures painted from each drawing, kept from one build to the next.</summary>
/// <param name="folder">The folder of the cache.</param>
/// <param name="code">The files of the code that paints: a change to them paints all anew.</param>
sealed class Paintings(string folder, IReadOnlyList<string> code)
{
    readonly string codePrint = string.Concat(code.Select(Ledger.Hash));

    /// <summary>The pictures of a drawing, each with its number of pixels per unit.</summary>
    public List<(Pixels Picture, float Scale)> Of(string file, Func<Drawing, List<(Pixels, float)>> paint)
    {
        string kept = Path.Combine(folder, Path.GetFileNameWithoutExtension(file)), print = Ledger.Hash(file) + codePrint;
        if (Read(kept, print) is { } known)
            return known;
        using var drawing = new Drawing(file);
        var pictures = paint(drawing);
        Build.Whole(kept, stream => Write(stream, print, pictures));
        return pictures;
    }

    static List<(Pixels, float)>? Read(string kept, string print)
    {
        try
        {
            using var reader = new BinaryReader(new DeflateStream(File.OpenRead(kept), CompressionMode.Decompress));
            if (reader.ReadString() != print)
                return null;
            var pictures = new List<(Pixels, float)>();
            for (int left = reader.ReadInt32(); left > 0; left--)
            {
                var picture = new Pixels(reader.ReadInt32(), reader.ReadInt32());
                reader.BaseStream.ReadExactly(picture.Bytes);
                pictures.Add((picture, reader.ReadSingle()));
            }
            return pictures;
        }
        catch (Exception fault) when (fault is IOException or InvalidDataException)
        {
            return null;
        }
    }

    static void Write(Stream stream, string print, List<(Pixels Picture, float Scale)> pictures)
    {
        using var writer = new BinaryWriter(new DeflateStream(stream, CompressionLevel.Fastest));
        writer.Write(print);
        writer.Write(pictures.Count);
        foreach (var (picture, scale) in pictures)
        {
            writer.Write(picture.Width);
            writer.Write(picture.Height);
            writer.Write(picture.Bytes);
            writer.Write(scale);
        }
    }
}
