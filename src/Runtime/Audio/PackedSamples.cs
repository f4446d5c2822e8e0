/*
 * Packs 16-bit samples into blocks of equal size and unpacks any single block again. Pack runs the
 * same Follow step as Read, so both arrive at the same values and step indexes. A block starts
 * with four bytes per channel, holding its first sample unpacked and its step index; then come the
 * 4-bit codes, eight for each channel in turn.
 */
using System.Buffers.Binary;

namespace Orvo.Runtime;

/// <summary>
/// Sound samples in the IMA ADPCM format, which compresses them to a quarter: four bits hold the difference to the sample before,
/// in steps that adapt to the sound. Each block starts afresh, so playback can begin at any block.
/// </summary>
sealed class PackedSamples(byte[] bytes, int channels, int blockSize)
{
    public const int BlockSizePerChannel = 1024;

    static readonly int[] moves = [-1, -1, -1, -1, 2, 4, 6, 8];
    static readonly int[] steps =
    [
        7, 8, 9, 10, 11, 12, 13, 14, 16, 17, 19, 21, 23, 25, 28, 31, 34, 37, 41, 45, 50, 55, 60, 66, 73, 80, 88, 97, 107, 118,
        130, 143, 157, 173, 190, 209, 230, 253, 279, 307, 337, 371, 408, 449, 494, 544, 598, 658, 724, 796, 876, 963, 1060,
        1166, 1282, 1411, 1552, 1707, 1878, 2066, 2272, 2499, 2749, 3024, 3327, 3660, 4026, 4428, 4871, 5358, 5894, 6484, 7132,
        7845, 8630, 9493, 10442, 11487, 12635, 13899, 15289, 16818, 18500, 20350, 22385, 24623, 27086, 29794, 32767,
    ];

    public byte[] Bytes => bytes;
    public int BlockSize => blockSize;

    /// <summary>The number of sample frames in a block.</summary>
    public int BlockFrames => FramesOf(blockSize, channels);

    /// <summary>
    /// An incomplete block at the end does not count, but the padding in the last block does, so
    /// Sound keeps the true number itself.
    /// </summary>
    public int Frames => bytes.Length / blockSize * BlockFrames;

    /// <summary>
    /// The four header bytes yield one frame and each further byte two: 1024 bytes for one channel
    /// make 1020 * 2 + 1 = 2041 frames.
    /// </summary>
    public static int FramesOf(int blockSize, int channels) => (blockSize / channels - 4) * 2 + 1;

    /// <summary>Decodes a block, with its channels interleaved.</summary>
    public void Read(int block, Span<short> to)
    {
        var from = bytes.AsSpan(block * blockSize, blockSize);
        for (int channel = 0; channel < channels; channel++)
        {
            int value = BinaryPrimitives.ReadInt16LittleEndian(from[(channel * 4)..]);
            // The index can come from a file, where a byte may point beyond the table.
            int step = int.Min(from[channel * 4 + 2], steps.Length - 1);
            to[channel] = (short)value;
            for (int i = 0; i < BlockFrames - 1; i++)
            {
                // With two channels, channel 1 and i = 9 this is byte 8 + (2 + 1) * 4 + 0 = 20; as
                // i is odd, its upper half counts.
                int pair = from[4 * channels + (i / 8 * channels + channel) * 4 + i % 8 / 2];
                Follow(i % 2 == 0 ? pair & 15 : pair >> 4, ref value, ref step);
                to[(i + 1) * channels + channel] = (short)value;
            }
        }
    }

    public static PackedSamples Pack(short[] samples, int channels)
    {
        int blockSize = BlockSizePerChannel * channels, blockFrames = FramesOf(blockSize, channels);
        int frames = samples.Length / channels, blocks = (frames + blockFrames - 1) / blockFrames;
        byte[] bytes = new byte[blocks * blockSize];
        int[] stepOf = new int[channels];
        for (int block = 0; block < blocks; block++)
        {
            var to = bytes.AsSpan(block * blockSize, blockSize);
            for (int channel = 0; channel < channels; channel++)
            {
                int value = Sample(block * blockFrames, channel);
                ref int step = ref stepOf[channel];
                BinaryPrimitives.WriteInt16LittleEndian(to[(channel * 4)..], (short)value);
                to[channel * 4 + 2] = (byte)step;
                for (int i = 0; i < blockFrames - 1; i++)
                {
                    // Measured from the decoded value, not from the sample before, so that
                    // rounding errors do not add up.
                    int way = Sample(block * blockFrames + i + 1, channel) - value;
                    int code = int.Min(int.Abs(way) * 4 / steps[step], 7) | (way < 0 ? 8 : 0);
                    Follow(code, ref value, ref step);
                    to[4 * channels + (i / 8 * channels + channel) * 4 + i % 8 / 2] |= (byte)(i % 2 == 0 ? code : code << 4);
                }
            }
        }
        return new PackedSamples(bytes, channels, blockSize);

        // Repeats the last frame to fill up the last block. Without samples there are no blocks,
        // so this is not called.
        int Sample(int frame, int channel) => samples[int.Min(frame, frames - 1) * channels + channel];
    }

    /// <summary>
    /// Code 5 at size 7 moves the value by 0 + 7 + 1 = 8 and the index up by 4.
    /// </summary>
    static void Follow(int code, ref int value, ref int step)
    {
        int size = steps[step], way = size >> 3;
        if ((code & 4) != 0)
            way += size;
        if ((code & 2) != 0)
            way += size >> 1;
        if ((code & 1) != 0)
            way += size >> 2;
        value = Math.Clamp((code & 8) != 0 ? value - way : value + way, short.MinValue, short.MaxValue);
        step = Math.Clamp(step + moves[code & 7], 0, steps.Length - 1);
    }
}
