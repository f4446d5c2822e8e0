using System.Globalization;

namespace Orvo.Game;

/// <summary>
/// A node of a JSON document: an object, an array, a value held as its text, or none. No access throws: a missing member is none,
/// which reads as 0, false and the empty text.
/// </summary>
public readonly struct JSONNode
{
    /// <summary>The node's data: an <see cref="OrderedDictionary{TKey,TValue}"/>, a list, a text, or null.</summary>
    readonly object? content;

    JSONNode(object? content) => this.content = content;

    public static JSONNode Object(params ReadOnlySpan<(string Key, JSONNode Value)> members)
    {
        var node = new JSONNode(new OrderedDictionary<string, JSONNode>());
        foreach (var (key, value) in members)
            node[key] = value;
        return node;
    }

    public static JSONNode Array(params ReadOnlySpan<JSONNode> items)
    {
        List<JSONNode> list = [.. items];
        return new(list);
    }

    public static JSONNode Array<T>(IEnumerable<T> items, Func<T, JSONNode> toNode)
    {
        List<JSONNode> list = [.. items.Select(toNode)];
        return new(list);
    }

    /// <summary>Whether the node does not exist: its key was absent, or the text held no document.</summary>
    public bool IsNone => content is null;

    /// <summary>Whether the node is the word null, quoted or not, which stands for an empty record.</summary>
    public bool IsNull => content is "null";

    public bool IsObject => content is OrderedDictionary<string, JSONNode>;

    public bool IsArray => content is List<JSONNode>;

    /// <summary>The member with that name, case-sensitive; none if there is no such member or this is no object.</summary>
    public JSONNode this[string key]
    {
        get => (content as OrderedDictionary<string, JSONNode>)?.GetValueOrDefault(key) ?? default;
        set => AsObject()[key] = value;
    }

    public JSONNode this[int index] => (uint)index < (uint)Items.Count ? Items[index] : default;

    /// <summary>The elements of an array, in order; empty for any other node.</summary>
    public IReadOnlyList<JSONNode> Items => content as IReadOnlyList<JSONNode> ?? [];

    /// <summary>The members of an object, in the order in which they were added.</summary>
    public IReadOnlyList<KeyValuePair<string, JSONNode>> Members =>
        content as IReadOnlyList<KeyValuePair<string, JSONNode>> ?? [];

    /// <summary>Adds an element to an array.</summary>
    public void Add(JSONNode item) =>
        (content as List<JSONNode> ?? throw new InvalidOperationException("Only an array can be appended to.")).Add(item);

    public bool Remove(string key) => AsObject().Remove(key);

    /// <summary>The text of a value, whether it was quoted or not.</summary>
    public string Text => content as string ?? "";

    public int Int => int.TryParse(Text, NumberStyles.Integer, CultureInfo.InvariantCulture, out int value) ? value : 0;

    public uint UInt => uint.TryParse(Text, NumberStyles.Integer, CultureInfo.InvariantCulture, out uint value) ? value : 0;

    public long Long => long.TryParse(Text, NumberStyles.Integer, CultureInfo.InvariantCulture, out long value) ? value : 0;

    public float Float => float.TryParse(Text, NumberStyles.Float, CultureInfo.InvariantCulture, out float value) ? value : 0;

    public double Double => double.TryParse(Text, NumberStyles.Float, CultureInfo.InvariantCulture, out double value) ? value : 0;

    /// <summary>
    /// The value as a flag: false for "false", whatever its letter case, and for the empty text. Everything else is true, "0"
    /// too.
    /// </summary>
    public bool Bool => bool.TryParse(Text, out bool value) ? value : Text.Length > 0;

    public static implicit operator JSONNode(string? text) => new(text ?? "");

    public static implicit operator JSONNode(int value) => new(value.ToString(CultureInfo.InvariantCulture));

    public static implicit operator JSONNode(uint value) => new(value.ToString(CultureInfo.InvariantCulture));

    public static implicit operator JSONNode(long value) => new(value.ToString(CultureInfo.InvariantCulture));

    public static implicit operator JSONNode(float value) => new(value.ToString("G7", CultureInfo.InvariantCulture));

    public static implicit operator JSONNode(double value) => new(value.ToString("G15", CultureInfo.InvariantCulture));

    public static implicit operator JSONNode(bool value) => new(value ? "true" : "false");

    /// <summary>
    /// Parses a document. A text without any bracket gives no node; a broken one is a <see cref="FormatException"/>.
    /// </summary>
    public static JSONNode Parse(string text) => new JSONParser(text).Read();

    /// <summary>Converts the node to a document with every value in quotation marks.</summary>
    public override string ToString() => JSONWriter.Write(this, quotesValues: true);

    OrderedDictionary<string, JSONNode> AsObject() =>
        content as OrderedDictionary<string, JSONNode> ?? throw new InvalidOperationException("Only an object has members.");
}
