/*
 * Parses by recursive descent: Read starts at the root, ReadNode picks a method by the next
 * character, and ReadObject and ReadArray call ReadNode again one level deeper. They all share one
 * position, which only moves forward, so an instance reads its text once. Values are kept as text,
 * whether quoted or bare, and converted only when a JSONNode is asked for a number or flag.
 */
using System.Globalization;
using System.Text;

namespace Orvo.Game;

/// <summary>A lenient JSON parser: it only requires balanced brackets and quotation marks.</summary>
sealed class JSONParser(string text)
{
    /// <summary>The deepest nesting. Without a limit, a few thousand brackets from outside would overflow the stack.</summary>
    public const int DeepestLevel = 200;

    /// <summary>
    /// Index of the next unread character.
    /// </summary>
    int at;

    public JSONNode Read()
    {
        // A text such as "12" or the empty one ends here, so text[0] exists below.
        if (text.AsSpan().IndexOfAny("{}[]") < 0)
            return default;
        // The byte order mark is not white space to SkipBlanks and would be taken for the start of
        // a bare word.
        if (text[0] == '\uFEFF')
            at = 1;
        var root = ReadNode(1);
        SkipBlanks();
        if (at < text.Length)
            throw Broken("the document goes on after its end");
        return root;
    }

    /// <summary>
    /// The root is level 1 and a plain value counts as a level too, so a value inside 200 nested
    /// arrays is refused.
    /// </summary>
    JSONNode ReadNode(int level)
    {
        if (level > DeepestLevel)
            throw Broken("it is too deep");
        SkipBlanks();
        return Next() switch
        {
            '{' => ReadObject(level),
            '[' => ReadArray(level),
            '"' => ReadText(),
            _ => ReadBareWord(),
        };
    }

    JSONNode ReadObject(int level)
    {
        var node = JSONNode.Object();
        // SkipComma leaves the closing bracket for EndsWith to consume, which also allows a comma
        // before it: "{a:1,}" has one member. If a key repeats, the last value wins.
        for (at++; !EndsWith('}'); SkipComma('}'))
        {
            string key = Next() == '"' ? ReadText() : ReadBareWord();
            SkipBlanks();
            if (Next() != ':')
                throw Broken("a colon is missing");
            at++;
            node[key] = ReadNode(level + 1);
        }
        return node;
    }

    JSONNode ReadArray(int level)
    {
        var node = JSONNode.Array();
        for (at++; !EndsWith(']'); SkipComma(']'))
            node.Add(ReadNode(level + 1));
        return node;
    }

    bool EndsWith(char bracket)
    {
        SkipBlanks();
        if (Next() != bracket)
            return false;
        at++;
        return true;
    }

    void SkipComma(char bracket)
    {
        SkipBlanks();
        if (Next() == ',')
            at++;
        else if (Next() != bracket)
            throw Broken("a comma is missing");
    }

    /// <summary>
    /// Reads a number, true, false, null or a key without quotation marks: everything up to the next punctuation mark.
    /// </summary>
    string ReadBareWord()
    {
        // Blanks inside a word stay, so "[1 2]" holds the single value "1 2".
        int length = text.AsSpan(at).IndexOfAny(",:{}[]\"");
        if (length < 0)
            throw Broken("a bracket stays open");
        string word = text.Substring(at, length).TrimEnd();
        if (word.Length == 0)
            throw Broken("a value is missing");
        // Moves by the untrimmed length: for "12 ," the word is "12", but the position advances by
        // 3, to the comma.
        at += length;
        return word;
    }

    string ReadText()
    {
        int start = ++at;
        // If the closing quotation mark comes before any backslash, the text is copied in one
        // piece. Otherwise the position has not moved yet, and the loop decodes from the start.
        int length = text.AsSpan(at).IndexOfAny('"', '\\');
        if (length >= 0 && text[at + length] == '"')
        {
            at += length + 1;
            return text.Substring(start, length);
        }
        var read = new StringBuilder();
        for (char sign = Take(); sign != '"'; sign = Take())
            read.Append(sign == '\\' ? ReadEscape() : sign);
        return read.ToString();
    }

    /// <summary>
    /// Expects the backslash to be consumed. A sign without a case stands for itself, which covers
    /// the quotation mark, backslash and slash.
    /// </summary>
    char ReadEscape()
    {
        char sign = Take();
        switch (sign)
        {
            case 'n': return '\n';
            case 'r': return '\r';
            case 't': return '\t';
            case 'b': return '\b';
            case 'f': return '\f';
            case 'u':
                var letters = text.AsSpan(at, int.Min(4, text.Length - at));
                if (letters.Length < 4 || !ushort.TryParse(letters, NumberStyles.AllowHexSpecifier, null, out ushort code))
                    throw Broken("a letter has no code");
                at += 4;
                return (char)code;
            default: return sign;
        }
    }

    void SkipBlanks()
    {
        while (at < text.Length && char.IsWhiteSpace(text[at]))
            at++;
    }

    /// <summary>
    /// Looks without moving, while Take moves on. Both throw at the end of the text, so callers
    /// need no check of their own.
    /// </summary>
    char Next() => at < text.Length ? text[at] : throw Broken("a bracket stays open");

    char Take() => at < text.Length ? text[at++] : throw Broken("a quotation mark stays open");

    FormatException Broken(string why) => new($"The JSON text is broken at {at}: {why}.");
}
