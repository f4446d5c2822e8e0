/*
 * Holds a sound either as plain samples or as packed blocks, converts it from and to WAV, and
 * hands out its samples. SoundReader hides the difference: it copies from a window, which is the
 * whole array of a plain sound or the one decoded block of a packed sound. Open has to come before
 * Read, and a reader's window and block number change as it reads, so each user that reads at its
 * own position needs its own reader.
 */
using System.Buffers.Binary;
using System.Runtime.InteropServices;
using System.Text;

namespace Orvo.Runtime;

/// <summary>A sound in memory, with one or two channels. Long ones stay compressed, as they are in their file.</summary>
public sealed class Sound : Asset
{
    const int PlainFormat = 1, PackedFormat = 17;

    /// <summary>
    /// Null exactly if Packed is set.
    /// </summary>
    readonly short[]? samples;

    /// <summary>
    /// Keeps the array without copying it, so later changes to it change the sound. An incomplete
    /// frame at its end is not counted.
    /// </summary>
    public Sound(short[] samples, int rate, int channels)
    {
        this.samples = samples;
        (Rate, Channels, Frames) = (rate, channels, samples.Length / channels);
    }

    Sound(PackedSamples packed, int frames, int rate, int channels)
    {
        // The blocks may hold padding after the last real frame, and the count from a file may be
        // higher than what the blocks contain; the smaller number is right in both cases.
        Packed = packed;
        (Rate, Channels, Frames) = (rate, channels, int.Min(frames, packed.Frames));
    }

    /// <summary>The sample rate, in hertz.</summary>
    public int Rate { get; }

    public int Channels { get; }

    public int Frames { get; }

    /// <summary>The length in seconds.</summary>
    public float Length => (float)Frames / Rate;

    internal PackedSamples? Packed { get; }

    /// <summary>All samples as 16 bits, interleaved; decodes a compressed sound.</summary>
    public short[] ToSamples()
    {
        // This is the sound's own array, not a copy, so callers should only read it.
        if (samples is not null)
            return samples;
        short[] all = new short[Frames * Channels];
        var reader = new SoundReader();
        reader.Open(this);
        reader.Read(0, all);
        return all;
    }

    /// <summary>Reads a WAV file, with 16 bits a sample or compressed to four.</summary>
    public static Sound Read(ReadOnlySpan<byte> file)
    {
        if (file.Length < 12 || !file.StartsWith("RIFF"u8) || !file[8..].StartsWith("WAVE"u8))
            throw new InvalidDataException("is no WAV file");
        // Without a "fact" part, the frame count stays at its highest value and the packed blocks
        // alone decide the length.
        int format = 0, rate = 0, channels = 0, blockSize = 0, frames = int.MaxValue;
        for (int at = 12; at + 8 <= file.Length;)
        {
            var name = file.Slice(at, 4);
            // Kept as a long, since the unsigned size may not fit an int; the cast below is
            // possible only after the comparison with the rest of the file.
            long size = BinaryPrimitives.ReadUInt32LittleEndian(file[(at + 4)..]);
            var body = file[(at + 8)..];
            if (size > body.Length)
                throw new InvalidDataException($"is cut off in its part \"{Encoding.ASCII.GetString(name)}\"");
            body = body[..(int)size];
            if (name.SequenceEqual("fmt "u8) && size >= 16)
            {
                format = BinaryPrimitives.ReadUInt16LittleEndian(body);
                channels = BinaryPrimitives.ReadUInt16LittleEndian(body[2..]);
                rate = BinaryPrimitives.ReadInt32LittleEndian(body[4..]);
                blockSize = BinaryPrimitives.ReadUInt16LittleEndian(body[12..]);
                // A packed block needs at least a header and one group of four code bytes per
                // channel, and only whole groups after that; PackedSamples relies on this when it
                // computes positions.
                if ((format, body[14]) is not ((PlainFormat, 16) or (PackedFormat, 4)) || channels is not (1 or 2)
                    || rate is < 1000 or > 200_000
                    || format == PackedFormat && (blockSize < 8 * channels || blockSize % (4 * channels) != 0))
                    throw new InvalidDataException("has other samples than 16 plain or 4 packed bits in one or two channels");
            }
            else if (name.SequenceEqual("fact"u8) && size >= 4)
            {
                frames = BinaryPrimitives.ReadInt32LittleEndian(body);
            }
            else if (name.SequenceEqual("data"u8) && rate > 0)
            {
                if (format == PackedFormat)
                    return new Sound(new PackedSamples(body.ToArray(), channels, blockSize), int.Max(frames, 0), rate, channels);
                return new Sound(
                    MemoryMarshal.Cast<byte, short>(body[..^(body.Length % (2 * channels))]).ToArray(), rate, channels);
            }
            // Parts start at even positions: one of 5 bytes takes 8 + 5 + 1 = 14.
            at += 8 + (int)size + (int)(size & 1);
        }
        throw new InvalidDataException("holds no samples");
    }

    /// <summary>
    /// Converts the sound to a WAV file. A compressed one has a quarter of the size, and some of its finest detail is lost.
    /// </summary>
    public byte[] Write(bool packed = false)
    {
        // A sound that is already packed keeps its blocks, so writing it again loses nothing more.
        var small = packed ? Packed ?? PackedSamples.Pack(ToSamples(), Channels) : null;
        var data = small is null ? MemoryMarshal.AsBytes(ToSamples().AsSpan()) : small.Bytes;
        using var stream = new MemoryStream(64 + data.Length);
        using var writer = new BinaryWriter(stream);
        writer.Write("RIFF"u8);
        // Counts everything after this field: 4 + (8 + 16) + 8 = 36 bytes besides the samples, or
        // with 4 more format bytes and 12 for "fact", 52.
        writer.Write((small is null ? 36 : 52) + data.Length);
        writer.Write("WAVEfmt "u8);
        writer.Write(small is null ? 16 : 20);
        writer.Write((short)(small is null ? PlainFormat : PackedFormat));
        writer.Write((short)Channels);
        writer.Write(Rate);
        // The product is a long because a high rate times a large block exceeds an int.
        writer.Write(small is null ? Rate * Channels * 2 : (int)((long)Rate * small.BlockSize / small.BlockFrames));
        writer.Write((short)(small?.BlockSize ?? Channels * 2));
        writer.Write((short)(small is null ? 16 : 4));
        if (small is not null)
        {
            writer.Write((short)2);
            writer.Write((short)small.BlockFrames);
            writer.Write("fact"u8);
            writer.Write(4);
            // The true length, by which Read cuts off the padding of the last block.
            writer.Write(Frames);
        }
        writer.Write("data"u8);
        writer.Write(data.Length);
        writer.Write(data);
        return stream.ToArray();
    }
}

/// <summary>Reads samples of a sound from any position. It keeps the last block that it has decoded.</summary>
sealed class SoundReader
{
    /// <summary>The decoded block, with room for two channels.</summary>
    short[] unpacked = new short[4 * PackedSamples.BlockSizePerChannel];

    short[] window = [];
    Sound sound = null!;
    /// <summary>
    /// The number of the block in the window, -1 before the first is decoded, and the frames that a
    /// block has. A plain sound counts as a single block 0.
    /// </summary>
    int block, length;

    public void Open(Sound next)
    {
        (sound, block, length) = (next, next.Packed is null ? 0 : -1, next.Packed?.BlockFrames ?? next.Frames);
        // Files may have larger blocks than Pack makes; otherwise the array is reused.
        if (next.Packed is not null && unpacked.Length < length * next.Channels)
            unpacked = new short[length * next.Channels];
        window = next.Packed is null ? next.ToSamples() : unpacked;
    }

    /// <summary>Fills a span with sample frames from a position on. The sound must have that many.</summary>
    public void Read(int frame, Span<short> to)
    {
        int channels = sound.Channels;
        while (to.Length > 0)
        {
            // Frame 5000 with 2041 frames a block lies in block 2, at 5000 - 4082 = 918. Reading
            // on within that block decodes nothing again.
            if (sound.Packed is { } packed && block != frame / length)
                packed.Read(block = frame / length, window);
            int from = frame - block * length;
            // Stops at the end of the block, and the next round goes on in the following one. The
            // span must hold whole frames, as the loop ends only when it is empty.
            int count = int.Min(length - from, to.Length / channels);
            window.AsSpan(from * channels, count * channels).CopyTo(to);
            to = to[(count * channels)..];
            frame += count;
        }
    }
}
