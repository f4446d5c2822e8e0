/*
 * Writes a node tree depth-first as a tag byte followed by its data, and rebuilds the tree by the
 * same recursion. Arrays and objects store their count first, so no end mark is needed. A value is
 * stored as a number or flag only if JSONNode would turn that back into the identical text;
 * otherwise the text itself is stored. Reading is limited in depth and in the number of nodes,
 * since the bytes decide how far it recurses.
 */
using System.Globalization;
using System.Text;

namespace Orvo.Game;

/// <summary>
/// A compact binary form of JSON documents, for replays. Numbers are stored as numbers wherever that restores exactly their text.
/// </summary>
public static class JSONBinary
{
    /// <summary>
    /// The numbers are part of the stored form, so a new tag belongs at the end. Counting from 1
    /// makes a zero byte an unknown tag.
    /// </summary>
    enum Tag : byte { Array = 1, Object, Text, Int, Double, Bool, Float }

    public static void Write(JSONNode node, Stream stream)
    {
        using var writer = new BinaryWriter(stream, Encoding.UTF8, leaveOpen: true);
        Write(node, writer);
    }

    /// <summary>
    /// Reads one document. A broken one is a <see cref="FormatException"/>, one cut short an <see cref="IOException"/>.
    /// </summary>
    /// <param name="stream">The stream that contains the document.</param>
    /// <param name="mostNodes">One with more counts as broken: two bytes of a file can cost a hundred in memory.</param>
    public static JSONNode Read(Stream stream, int mostNodes = int.MaxValue)
    {
        using var reader = new BinaryReader(stream, Encoding.UTF8, leaveOpen: true);
        return Read(reader, 1, ref mostNodes);
    }

    static void Write(JSONNode node, BinaryWriter writer)
    {
        if (node.IsArray)
        {
            writer.Write((byte)Tag.Array);
            writer.Write(node.Items.Count);
            foreach (var item in node.Items)
                Write(item, writer);
        }
        else if (node.IsObject)
        {
            writer.Write((byte)Tag.Object);
            writer.Write(node.Members.Count);
            foreach (var (key, member) in node.Members)
            {
                writer.Write(key);
                Write(member, writer);
            }
        }
        else
            WriteValue(node.Text, writer);
    }

    /// <summary>
    /// Tries the smaller forms first. "7" becomes an Int, "0.1" a Float, and "3000000000" a Double,
    /// because it overflows int and a float would give "3E+09". "007" and "1.50" stay Text, as
    /// their numbers would come back as "7" and "1.5". A none node has the empty text and is read
    /// back as that.
    /// </summary>
    static void WriteValue(string text, BinaryWriter writer)
    {
        var culture = CultureInfo.InvariantCulture;
        if (int.TryParse(text, culture, out int whole) && IsText(whole))
        {
            writer.Write((byte)Tag.Int);
            writer.Write(whole);
        }
        else if (float.TryParse(text, culture, out float real) && IsText(real))
        {
            writer.Write((byte)Tag.Float);
            writer.Write(real);
        }
        else if (double.TryParse(text, culture, out double exact) && IsText(exact))
        {
            writer.Write((byte)Tag.Double);
            writer.Write(exact);
        }
        else if (text is "true" or "false")
        {
            writer.Write((byte)Tag.Bool);
            writer.Write(text == "true");
        }
        else
        {
            writer.Write((byte)Tag.Text);
            writer.Write(text);
        }

        // The argument is converted to a node implicitly, which formats it just as the conversion
        // in Read does.
        bool IsText(JSONNode value) => value.Text == text;
    }

    static JSONNode Read(BinaryReader reader, int level, ref int nodesLeft)
    {
        if (level > JSONParser.DeepestLevel)
            throw new FormatException("The JSON document is too deep.");
        // The budget is shared by the whole recursion: with 3, the third node still passes and the
        // fourth throws. Keys do not count, values do.
        if (nodesLeft-- == 0)
            throw new FormatException("The JSON document has too many parts.");
        byte tag = reader.ReadByte();
        switch ((Tag)tag)
        {
            case Tag.Array:
                var items = JSONNode.Array();
                // The count only drives the loop and reserves no memory, so one that is too large
                // ends at the end of the stream or at the node limit.
                for (int count = ReadCount(reader); count > 0; count--)
                    items.Add(Read(reader, level + 1, ref nodesLeft));
                return items;
            case Tag.Object:
                var members = JSONNode.Object();
                // C# evaluates the index before the right side, so the key is read before its
                // value, in the order in which Write stores them.
                for (int count = ReadCount(reader); count > 0; count--)
                    members[reader.ReadString()] = Read(reader, level + 1, ref nodesLeft);
                return members;
            case Tag.Text: return reader.ReadString();
            case Tag.Int: return reader.ReadInt32();
            case Tag.Double: return reader.ReadDouble();
            case Tag.Bool: return reader.ReadBoolean();
            case Tag.Float: return reader.ReadSingle();
            default: throw new FormatException($"Error deserializing JSON. Unknown tag: {tag}");
        }
    }

    /// <summary>
    /// Without the check, a negative count would pass as an empty array or object.
    /// </summary>
    static int ReadCount(BinaryReader reader) =>
        reader.ReadInt32() is >= 0 and var count ? count : throw new FormatException("The JSON document has a negative count.");
}
