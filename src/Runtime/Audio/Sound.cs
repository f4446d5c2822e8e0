using System.Buffers.Binary;
using System.Runtime.InteropServices;
using System.Text;

namespace Orvo.Runtime;

/// <summary>A sound in memory: 16 bits a sample, one or two channels.</summary>
public sealed class Sound(short[] samples, int rate, int channels) : Asset
{
    /// <summary>The channels of one moment lie side by side.</summary>
    public short[] Samples => samples;

    /// <summary>Moments a second.</summary>
    public int Rate => rate;

    public int Channels => channels;

    public int Frames => samples.Length / channels;

    /// <summary>In seconds.</summary>
    public float Length => (float)Frames / rate;

    /// <summary>Reads a WAV file with plain 16 bit samples.</summary>
    public static Sound Read(ReadOnlySpan<byte> file)
    {
        if (file.Length < 12 || !file.StartsWith("RIFF"u8) || !file[8..].StartsWith("WAVE"u8))
            throw new InvalidDataException("is no WAV file");
        int rate = 0, channels = 0;
        for (int at = 12; at + 8 <= file.Length;)
        {
            var name = file.Slice(at, 4);
            long size = BinaryPrimitives.ReadUInt32LittleEndian(file[(at + 4)..]);
            var body = file[(at + 8)..];
            if (size > body.Length)
                throw new InvalidDataException($"is cut off in its part \"{Encoding.ASCII.GetString(name)}\"");
            body = body[..(int)size];
            if (name.SequenceEqual("fmt "u8) && size >= 16)
            {
                channels = BinaryPrimitives.ReadUInt16LittleEndian(body[2..]);
                rate = BinaryPrimitives.ReadInt32LittleEndian(body[4..]);
                if (body[0] != 1 || body[14] != 16 || channels is not (1 or 2) || rate is < 1000 or > 200_000)
                    throw new InvalidDataException("has other samples than plain ones of 16 bits in one or two channels");
            }
            else if (name.SequenceEqual("data"u8) && rate > 0)
            {
                return new Sound(MemoryMarshal.Cast<byte, short>(body[..^(body.Length % (2 * channels))]).ToArray(), rate, channels);
            }
            at += 8 + (int)size + (int)(size & 1);
        }
        throw new InvalidDataException("holds no samples");
    }

    /// <summary>Writes it as a WAV file.</summary>
    public byte[] Write()
    {
        using var stream = new MemoryStream(44 + samples.Length * 2);
        using var writer = new BinaryWriter(stream);
        writer.Write("RIFF"u8);
        writer.Write(36 + samples.Length * 2);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)channels);
        writer.Write(rate);
        writer.Write(rate * channels * 2);
        writer.Write((short)(channels * 2));
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(samples.Length * 2);
        writer.Write(MemoryMarshal.AsBytes(samples.AsSpan()));
        return stream.ToArray();
    }
}
