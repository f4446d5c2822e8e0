using System.Text;

namespace Orvo.Game;

/// <summary>A record that can be stored as a JSON object.</summary>
public interface IJsonSerializable
{
    JSONNode Serialize();

    /// <summary>Fills the record. Returns false if there is no node.</summary>
    bool Deserialize(JSONNode node);
}

/// <summary>
/// Converts records and nodes to text or UTF-8 bytes and back. An absent value stays absent; a broken text is the parser's
/// <see cref="FormatException"/>.
/// </summary>
public static class JsonHelper
{
    public static JSONNode SerializeNode(IJsonSerializable? record) => record?.Serialize() ?? default;

    public static string? SerializeString(IJsonSerializable? record) => SerializeString(SerializeNode(record));

    public static string? SerializeString2(IJsonSerializable? record) => SerializeString2(SerializeNode(record));

    public static byte[]? SerializeBuffer(IJsonSerializable? record) => SerializeBuffer(SerializeNode(record));

    public static string? SerializeString(JSONNode node) => node.IsNone ? null : JSONWriter.Write(node, quotesValues: true);

    /// <summary>Converts a node to text without quotation marks around its values.</summary>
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
