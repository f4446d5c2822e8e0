/*
 * Turns a node tree into indented text by appending to one StringBuilder during a recursive walk.
 * Objects and arrays share WriteList, which places brackets, commas and line breaks and calls back
 * for each entry. Keys are quoted in either mode; the flag affects only values.
 */
using System.Globalization;
using System.Text;

namespace Orvo.Game;

/// <summary>Writes JSON documents, with one member or element per line.</summary>
static class JSONWriter
{
    public static string Write(JSONNode node, bool quotesValues)
    {
        var text = new StringBuilder();
        Write(node, text, 0, quotesValues);
        return text.ToString();
    }

    /// <summary>
    /// The indent is that of the line on which the node starts; entries go three spaces deeper. A
    /// none node is written like the empty text.
    /// </summary>
    static void Write(JSONNode node, StringBuilder text, int indent, bool quotesValues)
    {
        if (node.IsObject)
        {
            WriteList(node.Members, '{', '}', text, indent, member =>
            {
                Quote(member.Key, text);
                text.Append(" : ");
                Write(member.Value, text, indent + 3, quotesValues);
            });
        }
        else if (node.IsArray)
            WriteList(node.Items, '[', ']', text, indent, item => Write(item, text, indent + 3, quotesValues));
        else if (quotesValues)
            Quote(node.Text, text);
        else
            Escape(node.Text, text);
    }

    /// <summary>
    /// The comma precedes each entry but the first, so none trails. An empty list stays on one
    /// line, as "{}" or "[]".
    /// </summary>
    static void WriteList<T>(IReadOnlyList<T> items, char open, char close, StringBuilder text, int indent, Action<T> write)
    {
        text.Append(open);
        for (int i = 0; i < items.Count; i++)
        {
            text.Append(i == 0 ? "\n" : ",\n").Append(' ', indent + 3);
            write(items[i]);
        }
        if (items.Count > 0)
            text.Append('\n').Append(' ', indent);
        text.Append(close);
    }

    static void Quote(string value, StringBuilder text)
    {
        text.Append('"');
        Escape(value, text);
        text.Append('"');
    }

    static void Escape(string value, StringBuilder text)
    {
        foreach (char sign in value)
        {
            if (sign is '"' or '\\')
                text.Append('\\').Append(sign);
            else if (sign == '\n')
                text.Append("\\n");
            else if (sign < ' ')
                text.Append(CultureInfo.InvariantCulture, $"\\u{(int)sign:x4}");
            else
                text.Append(sign);
        }
    }
}
