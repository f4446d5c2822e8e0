using System.Numerics;

namespace Orvo.Runtime;

/// <summary>A hash of many values, by their bits and in their order, which shows where two simulations differ.</summary>
public struct Checksum()
{
    public ulong Value { get; private set; } = 14695981039346656037;

    public void Add(int value) => Value = BitOperations.RotateLeft((Value ^ (uint)value) * 1099511628211, 23);

    public void Add(float value) => Add(BitConverter.SingleToInt32Bits(value));

    public void Add(Vector3 value)
    {
        Add(value.X);
        Add(value.Y);
        Add(value.Z);
    }
}
