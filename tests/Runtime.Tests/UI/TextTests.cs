using System.Numerics;

namespace Orvo.Runtime.Tests;

public sealed class TextTests : IDisposable
{
    readonly Stage stage = new();
    readonly List<string> lines = [];

    public TextTests() => stage.Log.Listener = lines.Add;

    public void Dispose() => stage.Dispose();

    static Text Make(string value, float width, float height)
    {
        var text = new SceneObject("text").Add<Text>();
        text.Rect.SetSize(new Vector2(width, height));
        text.Value = value;
        return text;
    }

    [Fact]
    public void What_is_written_without_a_string_counts_until_a_value_is_set_again()
    {
        var text = Make("Free", 200, 28);
        foreach (string clock in (string[])["9s", "59m 59s", "1h"])
        {
            text.Write(new System.Text.StringBuilder(clock));
            Assert.Equal((clock, clock), (text.Value, text.Shown));
        }
        text.Value = "Free";
        Assert.Equal("Free", text.Shown);
    }

    [Theory]
    [InlineData("Port Amber", 200, 28, "Port Amber", 1)]
    [InlineData("The upgrade needs more wood", 180, 84, "The upgrade needs\nmore wood", 1)]
    [InlineData("One\nTwo", 150, 84, "One\nTwo", 1)]
    [InlineData("Wood \nand fuel", 150, 84, "Wood\nand fuel", 1)] // a space at a line's end does not count
    [InlineData("The upgrade needs more wood", 240, 28, "The upgrade needs more wood", 0.8f)] // shrinks in one line
    [InlineData("The upgrade needs more wood", 120, 28, "The upgrade n…", 0.75f)]
    [InlineData("The upgrade needs more wood than there is on this island", 120, 56, "The upgrade\nneeds more…", 0.75f)]
    [InlineData("업그레이드에는 더 많은 나무와 연료가 필요합니다", 170, 84, "업그레이드에는 더\n많은 나무와 연료가\n필요합니다", 1)] // Korean words stay whole
    [InlineData("ありがとうございました", 150, 84, "ありがとうござい\nました", 1)]
    [InlineData("Donaudampfschifffahrtsgesellschaft", 100, 84, "Donaudampfs\nchifffahrtsges\nellschaft", 0.75f)]
    [InlineData("<color=#FF0000>red</color>", 300, 28, "<color=#FF0000>red</color>", 1)] // a player's text brings no tags
    [InlineData("", 100, 28, "", 1)]
    public void It_wraps_shrinks_and_ends_in_an_ellipsis(string value, float width, float height, string shown, float shrunkTo)
    {
        Assert.SkipUnless(Text.HasHangul, "These are the measures of the Korean font, which needs the package npm.");
        var text = Make(value, width, height);
        Assert.Equal(shown, text.Shown);
        Assert.Equal(shrunkTo, text.ShrunkTo, 0.01f);
    }

    [Fact]
    public void Tags_colour_only_our_own_texts()
    {
        var text = Make("<color=#FF0000>red</color> <b>" + Text.WithoutTags("<color=#00FF00>Mira"), 400, 28);
        text.HasTags = true;
        Assert.Equal("red <b>‹color=#00FF00›Mira", text.Shown);
    }

    [Fact]
    public void Its_size_is_known_before_it_is_laid_out()
    {
        var text = Make("The upgrade needs more wood", 0, 0);
        float width = text.PreferredWidth;
        Assert.InRange(width, 250, 300);
        Assert.Equal(28, text.PreferredHeight(width));
        Assert.Equal(56, text.PreferredHeight(width - 1));
        text.Rect.SetSize(new Vector2(width, 28));
        Assert.Equal((text.Value, 1f), (text.Shown, text.ShrunkTo));

        (text.Value, text.Shrinks) = ("Donaudampfschifffahrtsgesellschaft", false);
        text.Rect.SetSize(new Vector2(200, text.PreferredHeight(200)));
        Assert.Equal((text.Value, 1f), (text.Shown.Replace("\n", ""), text.ShrunkTo));
    }

    [Fact]
    public void Carets_stand_between_characters()
    {
        var text = Make("Wood\nand fuel", 150, 56);
        for (int i = 0; i <= text.Value.Length; i++)
        {
            var caret = text.CaretAt(i);
            Assert.Equal(28, caret.Height);
            Assert.Equal(i, text.IndexAt(caret.Center + new Vector2(0.1f, 0)));
        }
        Assert.True(text.CaretAt(5).Y < text.CaretAt(4).Y);
        Assert.Equal(0, text.IndexAt(new Vector2(-1000, 1000)));
        Assert.Equal(text.Value.Length, text.IndexAt(new Vector2(1000, -1000)));
    }

    [Fact]
    public void What_the_own_fonts_lack_is_named_once()
    {
        var text = Make("a\U0001F680\uD800b\U0001F680", 100, 28);
        Assert.Equal("a\U0001F680\uFFFDb\U0001F680", text.Shown);
        Assert.Equal("The program's fonts lack the character U+1F680.", Assert.Single(lines));
    }

    [Fact]
    public void Chinese_is_drawn_with_a_font_of_the_system()
    {
        Assert.SkipUnless(
            File.Exists("/usr/share/fonts/truetype/droid/DroidSansFallbackFull.ttf"),
            "Chinese needs the package fonts-droid-fallback.");
        float boxes = Make("\U0010FFFD\U0010FFFD", 500, 28).PreferredWidth;
        Assert.True(Make("你好", 500, 28).PreferredWidth > 1.5f * boxes); // its characters are square, a box is not
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(-1, -1)]
    [InlineData(-40, 28)]
    [InlineData(200, -500)]
    public void A_text_without_room_still_knows_its_carets(float width, float height)
    {
        foreach (bool fits in new[] { true, false })
        {
            var text = Make("Port Amber\nand more", width, height);
            text.Fits = fits;
            Assert.InRange(text.IndexAt(text.CaretAt(3).Center), 0, text.Value.Length);
            Assert.NotEqual("", text.Shown);
        }
    }
}
