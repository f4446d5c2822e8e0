namespace Orvo.Game;

/// <summary>The checksum that packed streams end with and that the resource list gives for each package.</summary>
public struct Crc32()
{
    static readonly uint[] table = [.. Enumerable.Range(0, 256).Select(Entry)];

    uint rest = uint.MaxValue;

    public readonly uint Value => ~rest;

    public void Add(ReadOnlySpan<byte> bytes)
    {
        foreach (byte next in bytes)
            rest = table[(byte)(rest ^ next)] ^ (rest >> 8);
    }

    public static uint Of(ReadOnlySpan<byte> bytes)
    {
        var checksum = new Crc32();
        checksum.Add(bytes);
        return checksum.Value;
    }

    static uint Entry(int index)
    {
        uint entry = (uint)index;
        for (int bit = 0; bit < 8; bit++)
            entry = (entry & 1) != 0 ? (entry >> 1) ^ 0xEDB88320 : entry >> 1;
        return entry;
    }
}
