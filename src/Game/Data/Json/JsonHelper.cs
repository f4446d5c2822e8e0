using System.Text;

namespace Orvo.Game;

/// <summary>A record that can be kept as a JSON object.</summary>
public interface IJsonSerializable
{
    JSONNode Serialize();

    /// <summary>Fills the record; false if there is no node.</summary>
    bool Deserialize(JSONNode node);
}

/// <summary>
/// Turns records and nodes into text or UTF-8 bytes and back. What is absent stays absent; a broken text is the parser's
/// <see cref="FormatException"/>.
/// </summary>
public static class JsonHelper
{
    public static JSONNode SerializeNode(IJsonSerializable? record) => record?.Serialize() ?? default;

    public static string? SerializeString(IJsonSerializable? record) => SerializeString(SerializeNode(record));

    public static string? SerializeString2(IJsonSerializable? record) => SerializeString2(SerializeNode(record));

    public static byte[]? SerializeBuffer(IJsonSerializable? record) => SerializeBuffer(SerializeNode(record));

    public static string? SerializeString(JSONNode node) => node.IsNone ? null : JSONWriter.Write(node, quotesValues: true);

    /// <summary>The same without quotation marks around values.</summary>
    public static string? SerializeString2(JSONNode node) => node.IsNone ? null : JSONWriter.Write(node, quotesValues: false);

    public static byte[]? SerializeBuffer(JSONNode node) =>
        SerializeString(node) is { } text ? Encoding.UTF8.GetBytes(text) : null;

    public static bool Deserialize(IJsonSerializable? record, byte[]? bytes) => Fill(record, Deserialize(bytes));

    public static bool Deserialize(IJsonSerializable? record, string? text) => Fill(record, Deserialize(text));

    public static JSONNode Deserialize(byte[]? bytes) => bytes is null ? default : Deserialize(Encoding.UTF8.GetString(bytes));

    public static JSONNode Deserialize(string? text) => string.IsNullOrEmpty(text) ? default : JSONNode.Parse(text);

    static bool Fill(IJsonSerializable? record, JSONNode node)
    {
        if (record is null || node.IsNone)
            return false;
        record.Deserialize(node);
        return true;
    }
}
