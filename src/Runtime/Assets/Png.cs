using System.Buffers.Binary;
using System.IO.Compression;
using System.IO.Hashing;

namespace Orvo.Runtime;

/// <summary>An image in memory, with four bytes a pixel, red first, rows from the top.</summary>
public sealed record Pixels(int Width, int Height, byte[] Bytes)
{
    public Pixels(int width, int height) : this(width, height, new byte[width * height * 4])
    {
    }

    public Span<byte> Row(int y) => Bytes.AsSpan(y * Width * 4, Width * 4);
}

/// <summary>Reads and writes PNG files: eight bits a channel, without interlacing.</summary>
public static class Png
{
    const int MaxSide = 16384;

    static readonly byte[] signature = [137, 80, 78, 71, 13, 10, 26, 10];

    enum ColourKind : byte { Grey = 0, Rgb = 2, Palette = 3, GreyAlpha = 4, Rgba = 6 }

    /// <exception cref="InvalidDataException">The bytes are damaged, or a kind of PNG that we have no use for.</exception>
    public static Pixels Read(ReadOnlySpan<byte> file)
    {
        if (!file.StartsWith(signature))
            throw new InvalidDataException("no PNG picture");
        file = file[signature.Length..];
        int width = 0, height = 0;
        var kind = ColourKind.Grey;
        ReadOnlySpan<byte> palette = default, alpha = default;
        using var packed = new MemoryStream();
        while (true)
        {
            var chunk = TakeChunk(ref file, out uint name);
            switch (name)
            {
                case 0x49484452: // IHDR
                    if (chunk.Length != 13)
                        throw new InvalidDataException("the PNG picture has a damaged header");
                    width = BinaryPrimitives.ReadInt32BigEndian(chunk);
                    height = BinaryPrimitives.ReadInt32BigEndian(chunk[4..]);
                    kind = (ColourKind)chunk[9];
                    if (width is < 1 or > MaxSide || height is < 1 or > MaxSide)
                        throw new InvalidDataException($"a PNG picture of {width} x {height} is not possible");
                    if (chunk[8] != 8 || !Enum.IsDefined(kind) || chunk[12] != 0)
                        throw new InvalidDataException("the PNG picture has other than 8 bits a part, or is interlaced");
                    break;
                case 0x504C5445: // PLTE
                    palette = chunk;
                    break;
                case 0x74524E53: // tRNS
                    alpha = chunk;
                    break;
                case 0x49444154: // IDAT
                    packed.Write(chunk);
                    break;
                case 0x49454E44: // IEND
                    if (width == 0)
                        throw new InvalidDataException("the PNG picture has no header");
                    return Unpack(packed, width, height, kind, palette, alpha);
            }
        }
    }

    /// <summary>Writes a PNG file.</summary>
    /// <param name="picture">The image to write.</param>
    /// <param name="opaque">Whether to leave out the transparency, which screenshots do not need.</param>
    /// <param name="small">Whether to take longer for a smaller file.</param>
    public static byte[] Write(Pixels picture, bool opaque = false, bool small = false)
    {
        using var file = new MemoryStream();
        file.Write(signature);
        Span<byte> header = stackalloc byte[13];
        header.Clear();
        BinaryPrimitives.WriteInt32BigEndian(header, picture.Width);
        BinaryPrimitives.WriteInt32BigEndian(header[4..], picture.Height);
        header[8] = 8;
        header[9] = (byte)(opaque ? ColourKind.Rgb : ColourKind.Rgba);
        PutChunk(file, "IHDR"u8, header);
        using var packed = new MemoryStream();
        var level = small ? CompressionLevel.SmallestSize : CompressionLevel.Fastest;
        using (var zlib = new ZLibStream(packed, level, leaveOpen: true))
        {
            int part = opaque ? 3 : 4;
            var line = new byte[1 + picture.Width * part];
            line[0] = 1; // each byte as the difference to the pixel on its left
            for (int y = 0; y < picture.Height; y++)
            {
                var pixels = picture.Row(y);
                for (int x = 0; x < picture.Width; x++)
                {
                    for (int i = 0; i < part; i++)
                        line[1 + x * part + i] = (byte)(pixels[x * 4 + i] - (x == 0 ? 0 : pixels[x * 4 - 4 + i]));
                }
                zlib.Write(line);
            }
        }
        PutChunk(file, "IDAT"u8, packed.GetBuffer().AsSpan(0, (int)packed.Length));
        PutChunk(file, "IEND"u8, default);
        return file.ToArray();
    }

    static ReadOnlySpan<byte> TakeChunk(scoped ref ReadOnlySpan<byte> file, out uint name)
    {
        if (file.Length < 12 || BinaryPrimitives.ReadUInt32BigEndian(file) is var length && length > file.Length - 12)
            throw new InvalidDataException("the PNG picture ends too early");
        name = BinaryPrimitives.ReadUInt32BigEndian(file[4..]);
        var data = file.Slice(8, (int)length);
        uint sum = BinaryPrimitives.ReadUInt32BigEndian(file[(8 + (int)length)..]);
        if (Crc32.HashToUInt32(file.Slice(4, (int)length + 4)) != sum)
            throw new InvalidDataException("the PNG picture is damaged");
        file = file[(12 + (int)length)..];
        return data;
    }

    static Pixels Unpack(
        MemoryStream packed, int width, int height, ColourKind kind, ReadOnlySpan<byte> palette, ReadOnlySpan<byte> alpha)
    {
        int part = kind switch { ColourKind.Rgb => 3, ColourKind.Rgba => 4, ColourKind.GreyAlpha => 2, _ => 1 };
        if ((long)width * height * part > packed.Length * 1032) // the most bytes that deflate packs into one
            throw new InvalidDataException("the PNG picture has too few lines");
        packed.Position = 0;
        using var zlib = new ZLibStream(packed, CompressionMode.Decompress);
        var picture = new Pixels(width, height);
        var line = new byte[width * part];
        var above = new byte[width * part];
        for (int y = 0; y < height; y++)
        {
            int filter = zlib.ReadByte();
            if (filter < 0 || zlib.ReadAtLeast(line, line.Length, throwOnEndOfStream: false) < line.Length)
                throw new InvalidDataException("the PNG picture has too few lines");
            Restore(line, above, part, filter);
            Spread(line, picture.Row(y), kind, palette, alpha);
            (line, above) = (above, line);
        }
        return picture;
    }

    /// <summary>Converts the differences to the neighbouring bytes on the left and above back to the bytes themselves.</summary>
    static void Restore(Span<byte> line, ReadOnlySpan<byte> above, int part, int filter)
    {
        switch (filter)
        {
            case 0:
                return;
            case 1:
                for (int i = part; i < line.Length; i++)
                    line[i] += line[i - part];
                return;
            case 2:
                for (int i = 0; i < line.Length; i++)
                    line[i] += above[i];
                return;
            case 3:
                for (int i = 0; i < line.Length; i++)
                    line[i] += (byte)((above[i] + (i < part ? 0 : line[i - part])) / 2);
                return;
            case 4:
                for (int i = 0; i < line.Length; i++)
                    line[i] += i < part ? above[i] : Nearest(line[i - part], above[i], above[i - part]);
                return;
            default:
                throw new InvalidDataException("the PNG picture is damaged");
        }

        static byte Nearest(int left, int up, int corner)
        {
            int toLeft = int.Abs(up - corner), toUp = int.Abs(left - corner), toCorner = int.Abs(left + up - 2 * corner);
            return (byte)(toLeft <= toUp && toLeft <= toCorner ? left : toUp <= toCorner ? up : corner);
        }
    }

    /// <summary>Converts a line of the file to pixels of four bytes.</summary>
    static void Spread(
        ReadOnlySpan<byte> line, Span<byte> pixels, ColourKind kind, ReadOnlySpan<byte> palette, ReadOnlySpan<byte> alpha)
    {
        if (kind == ColourKind.Rgba)
        {
            line.CopyTo(pixels);
            return;
        }
        for (int i = 0, from = 0; i < pixels.Length; i += 4)
        {
            pixels[i + 3] = 255;
            switch (kind)
            {
                case ColourKind.Rgb:
                    line.Slice(from, 3).CopyTo(pixels[i..]);
                    from += 3;
                    break;
                case ColourKind.Palette:
                    int at = line[from++];
                    if (at * 3 + 3 > palette.Length)
                        throw new InvalidDataException("the PNG picture names a colour that its palette does not have");
                    palette.Slice(at * 3, 3).CopyTo(pixels[i..]);
                    if (at < alpha.Length)
                        pixels[i + 3] = alpha[at];
                    break;
                default:
                    pixels.Slice(i, 3).Fill(line[from++]);
                    if (kind == ColourKind.GreyAlpha)
                        pixels[i + 3] = line[from++];
                    break;
            }
        }
    }

    static void PutChunk(MemoryStream file, ReadOnlySpan<byte> name, ReadOnlySpan<byte> data)
    {
        Span<byte> number = stackalloc byte[4];
        BinaryPrimitives.WriteInt32BigEndian(number, data.Length);
        file.Write(number);
        file.Write(name);
        file.Write(data);
        var checksum = new Crc32();
        checksum.Append(name);
        checksum.Append(data);
        BinaryPrimitives.WriteUInt32BigEndian(number, checksum.GetCurrentHashAsUInt32());
        file.Write(number);
    }
}
