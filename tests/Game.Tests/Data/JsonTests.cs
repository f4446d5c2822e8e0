/*
 * Checks the JSON tree of JSONNode, its text form, its short binary form in JSONBinary, and the
 * helpers that turn records, enumerators, vectors and bytes into text and back. A lenient sample
 * document is parsed once and shared by several tests, which only read it. Two habits run through
 * the expected values: asking for something absent gives an empty node and not null, and text that
 * does not fit a requested type gives a default value.
 */
using System.Numerics;

namespace Orvo.Game.Tests;

public class JsonTests
{
    /// <summary>
    /// Beyond strict JSON, the sample has a bare TRUE and a comma after the last list item, both of
    /// which must be accepted.
    /// </summary>
    static readonly JSONNode answer = JSONNode.Parse("""
        { "result":"SUCCESS", "now":1735689600, "big":9007199254740993, "neg":"-5", "real":12.5, "yes":TRUE, "no":"False",
          "zero":0, "none":null, "quoted":"null", "list":[3, {"a":[]}, "x",], "name":"Gr\u00f6\u00dfe \"1\"\n", "a" : {} }
        """);

    /// <summary>
    /// Whole numbers are 0 when the text is not one or does not fit: 12.5 gives 0 for both, and the
    /// value of big gives 0 as an Int but survives as a Long. A flag is false for False, an absent
    /// node and an object, and true for other text, even 0 and null.
    /// </summary>
    [Theory]
    [InlineData("result", "SUCCESS", 0, 0, true)]
    [InlineData("now", "1735689600", 1735689600, 1735689600, true)]
    [InlineData("big", "9007199254740993", 0, 9007199254740993, true)]
    [InlineData("neg", "-5", -5, -5, true)]
    [InlineData("real", "12.5", 0, 0, true)]
    [InlineData("yes", "TRUE", 0, 0, true)]
    [InlineData("no", "False", 0, 0, false)]
    [InlineData("zero", "0", 0, 0, true)]
    [InlineData("none", "null", 0, 0, true)]
    [InlineData("quoted", "null", 0, 0, true)]
    [InlineData("name", "Größe \"1\"\n", 0, 0, true)]
    [InlineData("Result", "", 0, 0, false)]
    [InlineData("a", "", 0, 0, false)]
    public void Values_read_as_every_kind(string key, string text, int whole, long large, bool flag)
    {
        var node = answer[key];
        Assert.Equal((text, whole, large, flag), (node.Text, node.Int, node.Long, node.Bool));
        // The quoted word null counts as null too, so the quotes make no difference here.
        Assert.Equal(text == "null", node.IsNull);
        Assert.Equal(key == "Result", node.IsNone);
    }

    [Fact]
    public void What_is_absent_can_be_asked_on()
    {
        Assert.True(answer["nothing"]["below"][3].IsNone);
        Assert.Empty(answer["nothing"].Items);
        Assert.Equal(12.5f, answer["real"].Float);
        // The comma after the last item adds no fourth item, so index 3 is absent.
        Assert.Equal(3, answer["list"].Items.Count);
        Assert.True(answer["list"][1]["a"].IsArray);
        Assert.True(answer["list"][3].IsNone);
    }

    /// <summary>
    /// Text that has no bracket at all gives an absent node and no exception, unlike the broken
    /// documents below.
    /// </summary>
    [Theory]
    [InlineData("null")]
    [InlineData("-2")]
    [InlineData("")]
    public void Text_without_brackets_holds_no_document(string text) => Assert.True(JSONNode.Parse(text).IsNone);

    [Theory]
    [InlineData("}")]
    [InlineData("{")]
    [InlineData("[1, 2")]
    [InlineData("{\"a\":1}}")]
    [InlineData("{\"a:1}")]
    [InlineData("{\"a\" 1}")]
    [InlineData("[1 [2]]")]
    [InlineData("<html>{}</html>")]
    public void Broken_text_is_an_error(string text) => Assert.Throws<FormatException>(() => JSONNode.Parse(text));

    /// <summary>
    /// Deep nesting must end in a FormatException that a caller can catch; .NET ends the whole
    /// process when the stack overflows.
    /// </summary>
    [Fact]
    public void A_flood_of_brackets_is_an_error_too() =>
        Assert.Throws<FormatException>(() => JSONNode.Parse(new string('[', 1_000_000)));

    [Fact]
    public void Documents_are_written_in_the_order_in_which_they_were_made()
    {
        var node = JSONNode.Object();
        node["File"] = "a\\b\t";
        node["Size"] = 12L;
        node["Parts"] = JSONNode.Array(1.5f, true);
        node["Rest"] = JSONNode.Array();
        // A key that is removed and set again goes to the end, so Size is written after Rest.
        node.Remove("Size");
        node["Size"] = 13u;
        // In this form numbers and flags are quoted like text, and a tab becomes an escape. The
        // other form, checked last, leaves numbers bare.
        string quoted = """
            {
               "File" : "a\\b\u0009",
               "Parts" : [
                  "1.5",
                  "true"
               ],
               "Rest" : [],
               "Size" : "13"
            }
            """;
        Assert.Equal(quoted, JsonHelper.SerializeString(node));
        Assert.Equal(quoted, JSONNode.Parse(quoted).ToString());
        Assert.Contains("\"Size\" : 13\n", JsonHelper.SerializeString2(node));
    }

    /// <summary>
    /// With isEmpty set, Serialize returns an absent node. Deserialize overwrites Name before it
    /// reports whether the node was there, so a call with an absent node would empty the name.
    /// </summary>
    sealed class Record(bool isEmpty = false) : IJsonSerializable
    {
        public string Name = "before";

        public JSONNode Serialize()
        {
            var node = JSONNode.Object();
            node["Name"] = Name;
            return isEmpty ? node["nothing"] : node;
        }

        public bool Deserialize(JSONNode node)
        {
            Name = node["Name"].Text;
            return !node.IsNone;
        }
    }

    [Fact]
    public void Records_are_kept_as_text_or_bytes()
    {
        var record = new Record { Name = "Größe" };
        var read = new Record();
        Assert.True(JsonHelper.Deserialize(read, JsonHelper.SerializeBuffer(record)));
        Assert.Equal("Größe", read.Name);
        // Name keeps its value after both failures, which shows that the helper gives up before it
        // calls the record's own Deserialize. The empty object below does reach it and clears the
        // name.
        Assert.False(JsonHelper.Deserialize(read, "null"));
        Assert.False(JsonHelper.Deserialize(read, (byte[]?)null));
        Assert.Equal("Größe", read.Name);
        Assert.True(JsonHelper.Deserialize(read, "{}"));
        Assert.Equal("", read.Name);
        Assert.Null(JsonHelper.SerializeString(new Record(isEmpty: true)));
        Assert.Null(JsonHelper.SerializeBuffer((Record?)null));
    }

    /// <summary>
    /// Names are matched with their case. Text that matches nothing reads as PVP_REFUND, so GetEnum
    /// cannot tell it from a real one; IsEnum can, and is false for freechest and for the empty
    /// text.
    /// </summary>
    [Theory]
    [InlineData("FREECHEST", AD_TYPE.FREECHEST)]
    [InlineData("freechest", AD_TYPE.PVP_REFUND)]
    [InlineData("2", AD_TYPE.ACQ_GAS)]
    [InlineData("", AD_TYPE.PVP_REFUND)]
    public void Enumerators_are_read_by_name_or_number(string text, AD_TYPE value)
    {
        var node = JSONNode.Object();
        node["type"] = text;
        Assert.Equal(value, node.GetEnum<AD_TYPE>("type"));
        Assert.Equal(value, ConvertHelper.ToEnum(text, typeof(AD_TYPE)));
        Assert.Equal(text is "FREECHEST" or "2", node.IsEnum("type", value));
        Assert.False(node.IsEnum("none", AD_TYPE.PVP_REFUND));
    }

    /// <summary>
    /// A missing opening bracket is accepted, but without the closing one the result is a zero
    /// vector and not an error.
    /// </summary>
    [Theory]
    [InlineData("(1.0, 2.0, -3.0)", 1, 2, -3)]
    [InlineData("4,5,6)", 4, 5, 6)]
    [InlineData("(1, 2, 3", 0, 0, 0)]
    [InlineData("", 0, 0, 0)]
    [InlineData(null, 0, 0, 0)]
    public void Vectors_are_read(string? text, float x, float y, float z) =>
        Assert.Equal(new Vector3(x, y, z), ConvertHelper.ToVector3(text));

    [Fact]
    public void Vectors_and_bytes_have_texts()
    {
        // One decimal is kept, so 2.04 is written as 2.0 and does not come back exactly.
        Assert.Equal("(1.0, 2.0, -3.0)", ConvertHelper.ToString(new Vector3(1, 2.04f, -3)));
        // With the closing bracket in place, a missing or empty number throws, in contrast to the
        // zero vectors above.
        Assert.Throws<FormatException>(() => ConvertHelper.ToVector3("(1, 2)"));
        Assert.Throws<FormatException>(() => ConvertHelper.ToVector3("(1, , 2)"));
        Assert.Equal([1, 2, 255], ConvertHelper.ToBytes(ConvertHelper.ToString([1, 2, 255])));
        // Null bytes become an empty text, and an empty text becomes null bytes again.
        Assert.Equal("", ConvertHelper.ToString((byte[]?)null));
        Assert.Null(ConvertHelper.ToBytes(""));
    }

    /// <summary>
    /// A compact form is used only if it gives back the very same text. The text 05 would return as
    /// 5, True as true, and 9007199254740993 would lose its last digit as a double, so these are
    /// kept as text with tag 3.
    /// </summary>
    [Theory]
    [InlineData("5", 4)]
    [InlineData("-2147483648", 4)]
    [InlineData("05", 3)]
    [InlineData("12.5", 7)]
    [InlineData("0.1", 7)]
    [InlineData("3.14159265", 5)]
    [InlineData("4294967295", 5)]
    [InlineData("9007199254740993", 3)]
    [InlineData("true", 6)]
    [InlineData("True", 3)]
    [InlineData("", 3)]
    [InlineData("Plunder", 3)]
    [InlineData("(12.5, 0.0, -3.2)", 3)]
    public void Short_form_keeps_every_text(string text, byte tag)
    {
        using var stream = new MemoryStream();
        JSONBinary.Write(text, stream);
        Assert.Equal(tag, stream.ToArray()[0]);
        // Writing leaves the position at the end, so it must be set back before reading.
        stream.Position = 0;
        Assert.Equal(text, JSONBinary.Read(stream).Text);
    }

    [Fact]
    public void Short_form_keeps_whole_documents()
    {
        using var stream = new MemoryStream();
        JSONBinary.Write(answer, stream);
        stream.Position = 0;
        Assert.Equal(answer.ToString(), JSONBinary.Read(stream).ToString());
        // Reading has stopped right behind the first document, so this one is appended to it. Its
        // ten bytes are a tag and a count of 1, then the tag for whole numbers seen above and the
        // 7, with four bytes each for count and value.
        JSONBinary.Write(JSONNode.Array(7), stream);
        Assert.Equal([1, 1, 0, 0, 0, 4, 7, 0, 0, 0], stream.ToArray()[^10..]);
    }

    /// <summary>
    /// An unknown tag and a negative count are format errors. The second case announces
    /// int.MaxValue items but ends after one tag, and must fail at the end of the stream; the last
    /// one ends before its text does.
    /// </summary>
    [Theory]
    [InlineData(new byte[] { 9 }, typeof(FormatException))]
    [InlineData(new byte[] { 1, 255, 255, 255, 127, 4 }, typeof(EndOfStreamException))]
    [InlineData(new byte[] { 1, 255, 255, 255, 255 }, typeof(FormatException))]
    [InlineData(new byte[] { 3, 200 }, typeof(EndOfStreamException))]
    public void Short_form_can_be_broken(byte[] bytes, Type error) =>
        Assert.Throws(error, () => JSONBinary.Read(new MemoryStream(bytes)));
}
