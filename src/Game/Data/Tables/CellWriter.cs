using System.Text;

namespace Orvo.Game;

/// <summary>Writes cells in the form that <see cref="CellReader"/> reads.</summary>
public sealed class CellWriter
{
    readonly MemoryStream stream = new();
    readonly BinaryWriter writer;

    public CellWriter() => writer = new(stream, Encoding.UTF8);

    public void Int(int value) => writer.Write(value);

    public void UInt(uint value) => writer.Write(value);

    public void Float(float value) => writer.Write(value);

    public void Bool(bool value) => writer.Write(value);

    public void Text(string? value) => writer.Write(value ?? "");

    /// <summary>Everything that was written, enciphered with the key of the data tables.</summary>
    public byte[] ToTable()
    {
        byte[] bytes = stream.ToArray();
        EncryptRoll.Encode(bytes, bytes.Length, DTJK._EncryptionKey);
        return bytes;
    }
}
