using System.Buffers.Binary;
using System.Text;

namespace Orvo.Game;

/// <summary>Thrown when a table file cannot be read. The message says which one, where and why.</summary>
public sealed class DamagedTableException(string table, int position, string why)
    : IOException($"{table} is damaged at byte {position}: {why}.")
{
    public string Table => table;
    public int Position => position;
}

/// <summary>Reads the cells of a deciphered table in order, and never past its end.</summary>
public sealed class CellReader(string table, byte[] bytes)
{
    public int Position { get; private set; }

    public int Left => bytes.Length - Position;

    public int Int() => BinaryPrimitives.ReadInt32LittleEndian(Take(4));

    public uint UInt() => BinaryPrimitives.ReadUInt32LittleEndian(Take(4));

    public float Float() => BinaryPrimitives.ReadSingleLittleEndian(Take(4));

    public bool Bool() => Take(1)[0] != 0;

    /// <summary>Reads a text; null for an empty one.</summary>
    public string? Text()
    {
        int length = 0;
        for (int shift = 0; ; shift += 7)
        {
            byte part = Take(1)[0];
            length |= (part & 127) << shift;
            if (part < 128)
                break;
            if (shift == 28)
                throw Damaged("a text has no length");
        }
        return length == 0 ? null : Encoding.UTF8.GetString(Take(length));
    }

    /// <summary>Reads the number of elements of an array, of which each has at least the given size.</summary>
    public int Count(int elementSize)
    {
        int count = Int();
        if ((long)count * elementSize > Left)
            throw Damaged($"an array of {count} elements does not fit into the rest");
        return count;
    }

    /// <summary>Reads the next bytes as they are.</summary>
    public ReadOnlySpan<byte> Take(int length)
    {
        if ((uint)length > (uint)Left)
            throw Damaged("it ends too early");
        var taken = bytes.AsSpan(Position, length);
        Position += length;
        return taken;
    }

    public DamagedTableException Damaged(string why) => new(table, Position, why);
}
