using System.Buffers.Binary;
using System.Collections;
using System.IO.Compression;
using System.Runtime.InteropServices;

namespace Orvo.Runtime;

/// <summary>
/// A film in a format of our own. Each picture contains only the tiles that differ from the one before; the sound is in the same
/// file. Everything after the header is one Brotli stream.
/// </summary>
public sealed class Film : Asset
{
    public const int Tile = 16;
    internal const int HeadLength = 24;
    const int LargestSide = 4096, HighestRate = 120;
    internal static ReadOnlySpan<byte> Mark => "ORVOFILM"u8;

    readonly byte[] file;
    readonly int pictures;

    public Film(byte[] file)
    {
        if (file.Length < HeadLength || !file.AsSpan().StartsWith(Mark))
            throw new InvalidDataException("is no film of ours");
        this.file = file;
        Width = BinaryPrimitives.ReadUInt16LittleEndian(file.AsSpan(8));
        Height = BinaryPrimitives.ReadUInt16LittleEndian(file.AsSpan(10));
        Rate = BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(12));
        Frames = BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(16));
        int sound = BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(20));
        if (Width is 0 or > LargestSide || Height is 0 or > LargestSide || Rate is <= 0 or > HighestRate || Frames <= 0
            || sound < 0 || sound > file.Length - HeadLength)
            throw new InvalidDataException("has a damaged head");
        pictures = HeadLength + sound;
        Sound = sound == 0 ? null : Sound.Read(file.AsSpan(HeadLength, sound));
    }

    public int Width { get; }
    public int Height { get; }

    /// <summary>The number of pictures a second.</summary>
    public int Rate { get; }

    public int Frames { get; }

    /// <summary>The length in seconds.</summary>
    public float Length => (float)Frames / Rate;

    public Sound? Sound { get; }

    /// <summary>Opens the stream of pictures, which are read one after the other.</summary>
    internal Stream Open() =>
        new BrotliStream(new MemoryStream(file, pictures, file.Length - pictures), CompressionMode.Decompress);

    /// <summary>Shows a built-in film in the whole window until it ends or somebody clicks. A missing film is skipped.</summary>
    public static IEnumerator PlayFullScreen(string name) => FilmScreen.Play(name);
}

/// <summary>Reads the pictures of a film in their order.</summary>
sealed class FilmReader(Film film) : IDisposable
{
    readonly Stream stream = film.Open();
    readonly byte[] changes = new byte[(TilesOf(film.Width) * TilesOf(film.Height) + 7) / 8];
    readonly byte[] tile = new byte[Film.Tile * Film.Tile * 3];

    public static int TilesOf(int length) => (length + Film.Tile - 1) / Film.Tile;

    /// <summary>Changes the previous picture into the next one.</summary>
    public void ReadNext(Pixels picture)
    {
        stream.ReadExactly(changes);
        int across = TilesOf(film.Width);
        for (int i = 0; i < across * TilesOf(film.Height); i++)
        {
            if ((changes[i / 8] & 1 << i % 8) == 0)
                continue;
            int x = i % across * Film.Tile, y = i / across * Film.Tile;
            int width = int.Min(Film.Tile, film.Width - x), height = int.Min(Film.Tile, film.Height - y);
            var parts = tile.AsSpan(0, width * height * 3);
            stream.ReadExactly(parts);
            for (int row = 0; row < height; row++)
                ReadRow(parts.Slice(row * width * 3, width * 3), picture.Row(y + row).Slice(x * 4, width * 4));
        }
    }

    /// <summary>
    /// Reads a row of pixels. Each is stored as its difference to the one before, so that plain areas become zeros.
    /// </summary>
    static void ReadRow(ReadOnlySpan<byte> from, Span<byte> to)
    {
        byte red = 0, green = 0, blue = 0;
        for (int i = 0, o = 0; i < from.Length; i += 3, o += 4)
        {
            to[o] = red += from[i];
            to[o + 1] = green += from[i + 1];
            to[o + 2] = blue += from[i + 2];
            to[o + 3] = 255;
        }
    }

    public void Dispose() => stream.Dispose();
}

/// <summary>Writes a film picture by picture.</summary>
/// <param name="width">The width in pixels.</param>
/// <param name="height">The height in pixels.</param>
/// <param name="rate">The number of pictures a second.</param>
/// <param name="edgeStep">The precision of colours for pixels that differ from both neighbours. In a film with flat shapes these
/// are the smoothed edges, which take most of its size. 1 keeps every pixel as it is.</param>
public sealed class FilmWriter(int width, int height, int rate, int edgeStep = 1)
{
    /// <summary>
    /// The length in seconds above which the sound is compressed, as it would otherwise be larger than the pictures.
    /// </summary>
    const int LongestPlainSound = 10;

    readonly MemoryStream pictures = new();
    readonly Pixels before = new(width, height);
    BrotliStream? packed;
    int frames;

    public void Add(Pixels picture)
    {
        packed ??= new BrotliStream(pictures, new BrotliCompressionOptions { Quality = 5 }, leaveOpen: true);
        int across = FilmReader.TilesOf(width), count = across * FilmReader.TilesOf(height);
        byte[] changes = new byte[(count + 7) / 8];
        using var tiles = new MemoryStream();
        for (int i = 0; i < count; i++)
        {
            int x = i % across * Film.Tile, y = i / across * Film.Tile;
            int wide = int.Min(Film.Tile, width - x), high = int.Min(Film.Tile, height - y);
            if (IsSame(picture, x, y, wide, high))
                continue;
            changes[i / 8] |= (byte)(1 << i % 8);
            for (int row = y; row < y + high; row++)
                WriteRow(tiles, picture.Row(row).Slice(x * 4, wide * 4));
        }
        packed.Write(changes);
        tiles.WriteTo(packed);
        picture.Bytes.CopyTo(before.Bytes, 0);
        frames++;
    }

    public byte[] Finish(Sound? sound = null)
    {
        packed?.Dispose();
        byte[] wave = sound?.Write(packed: frames > LongestPlainSound * rate) ?? [];
        byte[] file = new byte[Film.HeadLength + wave.Length + pictures.Length];
        Film.Mark.CopyTo(file);
        BinaryPrimitives.WriteUInt16LittleEndian(file.AsSpan(8), (ushort)width);
        BinaryPrimitives.WriteUInt16LittleEndian(file.AsSpan(10), (ushort)height);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(12), rate);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(16), frames);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(20), wave.Length);
        wave.CopyTo(file, Film.HeadLength);
        pictures.ToArray().CopyTo(file, Film.HeadLength + wave.Length);
        return file;
    }

    /// <summary>Whether a tile has not changed. The first picture has none before it, so all of it is written.</summary>
    bool IsSame(Pixels picture, int x, int y, int wide, int high)
    {
        for (int row = y; row < y + high; row++)
        {
            if (frames == 0 || !picture.Row(row).Slice(x * 4, wide * 4).SequenceEqual(before.Row(row).Slice(x * 4, wide * 4)))
                return false;
        }
        return true;
    }

    void WriteRow(Stream to, ReadOnlySpan<byte> from)
    {
        var pixels = MemoryMarshal.Cast<byte, uint>(from);
        Span<byte> row = stackalloc byte[pixels.Length * 3], last = stackalloc byte[3];
        for (int i = 0; i < pixels.Length; i++)
        {
            bool isEdge = i > 0 && i < pixels.Length - 1 && pixels[i] != pixels[i - 1] && pixels[i] != pixels[i + 1];
            for (int part = 0; part < 3; part++)
            {
                int change = from[i * 4 + part] - last[part];
                if (isEdge)
                    change = Coarse(change, last[part]);
                row[i * 3 + part] = (byte)change;
                last[part] += (byte)change;
            }
        }
        to.Write(row);
    }

    /// <summary>
    /// Rounds a difference to the nearest multiple of the step, unless the pixel would then leave a byte's range.
    /// </summary>
    int Coarse(int change, byte from)
    {
        int rounded = (change + int.Sign(change) * edgeStep / 2) / edgeStep * edgeStep;
        return from + rounded is >= 0 and <= byte.MaxValue ? rounded : change;
    }
}
