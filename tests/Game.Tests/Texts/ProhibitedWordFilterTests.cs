/*
 * Checks the filter that hides banned words in chat and refuses them in names. It works on two
 * numbered lists, which the constructor fills through Add, and each word says for itself whether
 * it counts in chat, in names or in both.
 */
namespace Orvo.Game.Tests;

public sealed class ProhibitedWordFilterTests : IDisposable
{
    readonly GameContext context = new();

    public ProhibitedWordFilterTests()
    {
        // The words with signs test how patterns are read, and the empty one must not match
        // everything.
        Add(0, ("bilge", true, true), ("secret", true, false), ("a*b", true, false), ("c.d", true, false),
        ("[broken", true, true), ("", true, true));
        Add(1, ("따개비", true, true));
    }

    public void Dispose() => context.Dispose();

    static void Add(int list, params (string Word, bool Chat, bool Name)[] words)
    {
        var table = BanTextDataCollection.inst;
        uint id = 0;
        // Both lists pass through this one table, so the filter has to take the words over right
        // after each Load.
        table.Load(table.Save("", [.. words.Select(
            word => new BanTextData { id = ++id, text = word.Word, banChat = word.Chat, banName = word.Name })]));
        ProhibitedWordFilter.AddProhibitedWordInfo(list);
    }

    /// <summary>
    /// Case is ignored, and each hidden character becomes one star. In "c.d" the dot stands for any
    /// one character, so "cxd" is hidden and "cd" is not, while "a*b" is taken literally. "[broken"
    /// hides nothing.
    /// </summary>
    [Theory]
    [InlineData("xxBiLgExx", "xx*****xx")]
    [InlineData("secret 따개비", "****** ***")]
    [InlineData("a*b axb", "*** axb")]
    [InlineData("cxd c.d cd", "*** *** cd")]
    [InlineData("[broken", "[broken")]
    public void Chat_hides_banned_words(string text, string expected) =>
        Assert.Equal(expected, ProhibitedWordFilter.ReplaceFilter(OrvoC.TextFilterType.Chat, text));

    /// <summary>
    /// The word is reported as the list spells it, "bilge" for "BILGE". "secret" is banned in chat
    /// only, so it passes as a name.
    /// </summary>
    [Theory]
    [InlineData("CaptainBILGE", "bilge")]
    [InlineData("나는따개비", "따개비")]
    [InlineData("secret", "")]
    [InlineData("null and void", "")]
    public void Names_are_refused_for_banned_words(string name, string word)
    {
        Assert.Equal(word != "", ProhibitedWordFilter.CheckingNickProhibitedWord(name, out string found));
        Assert.Equal(word, found);
    }

    /// <summary>
    /// True means that a special sign was found. Letters of any script shown here, digits, "-" and
    /// "_" are none.
    /// </summary>
    [Theory]
    [InlineData("it's", true)]
    [InlineData(@"a\b", true)]
    [InlineData("a-b_c", false)]
    [InlineData("선장Éa1", false)]
    public void Names_have_no_special_signs(string name, bool expected) =>
        Assert.Equal(expected, ProhibitedWordFilter.CheckingSpecialText(name));

    [Fact]
    public void A_list_is_replaced_and_the_other_one_kept()
    {
        Add(1, ("neu", true, true));
        Assert.Equal("따개비 *** *****", ProhibitedWordFilter.ReplaceFilter(OrvoC.TextFilterType.Chat, "따개비 neu bilge"));
    }
}
