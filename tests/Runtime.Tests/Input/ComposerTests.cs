namespace Orvo.Runtime.Tests;

/// <summary>What input methods really send, recorded while somebody wrote Korean and interrupted it.</summary>
public class ComposerTests
{
    // A letter in brackets is unfinished, one in quotes finished; "/" begins the next frame. What the field gets is written in
    // the same way, but unfinished letters are left out.
    [Theory]
    [InlineData("Fcitx: a word", "[ㅇ] / [아] / [안] / '안' [ㄴ] / [녀] / [녕] / '녕' Enter", "'안' '녕' Enter")]
    [InlineData("Fcitx: click", "[녕] / click / [] / [ㄱ] / [가]", "'녕' click")]
    [InlineData("Fcitx: another window", "[녕] / leave / [] / [ㄱ]", "'녕'")]
    [InlineData("IBus: a word", "[안] / [] '안' [ㄴ] / [녀] / [녕] / [] '녕' Left", "'안' '녕' Left")]
    [InlineData("IBus: click", "[녕] / click / [] '녕' / [ㄱ] / [가] / [] '가' Enter", "'녕' click '가' Enter")]
    [InlineData("IBus: the same letter after a click", "[가] / click / [] '가' / [ㄱ] / [가] / [] '가' Enter", "'가' click '가' Enter")]
    [InlineData("IBus: another window", "[녕] / leave / [] '녕' / [ㄱ]", "'녕'")]
    [InlineData("IBus: Escape comes before its letter", "[녕] / Escape [] '녕'", "'녕' Escape")]
    [InlineData("IBus: the last letter deleted", "[가] / [ㄱ] / [] / click", "click")]
    [InlineData("IBus: another window after the last letter was deleted", "[가] / [ㄱ] / [] / / / / leave", "")]
    [InlineData("Shift for a double consonant", "[나] / None / [낚] / [] '나' [까]", "None '나'")]
    [InlineData("Wayland: a word", "[안] / '안' [] [ㄴ] / [녀] / '녀' [] [] Enter", "'안' '녀' Enter")]
    [InlineData("Wayland: another window", "[녕] / leave / / [ㄱ]", "'녕'")]
    [InlineData("Windows: the letter after the next one", "[안] / [] [] [ㄴ] [] [] '안' / [녀]", "'안'")]
    [InlineData("Windows: click behind the next letter", "[셍] / [] [] [요] [] [] '세' / click", "'세' '요' click")]
    [InlineData("Windows: click", "[녕] / click / [] [] [] '녕' / [ㄱ]", "'녕' click")]
    [InlineData("Windows: another window", "[녕] / [] [] leave [] / / [ㄱ]", "'녕'")]
    [InlineData("Windows: another window, told late", "[녕] / [] [] / leave / / [ㄱ]", "'녕'")]
    [InlineData("Windows: a digit", "[가] / [] [] [] '가' None '1'", "'가' None '1'")]
    public void Each_letter_comes_once_and_before_what_interrupts_it(string what, string sent, string expected)
    {
        TestContext.Current.TestOutputHelper?.WriteLine(what);
        var events = new List<InputEvent>();
        var composer = new Composer(static () => { });
        foreach (string frame in sent.Split('/'))
        {
            composer.BeginRound();
            foreach (string word in frame.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            {
                if (word == "leave")
                    composer.LoseFocus(events);
                else
                    composer.Take(EventOf(word), events);
            }
        }
        Assert.Equal(expected, string.Join(' ', events.Where(static e => e.Kind != InputKind.Composing).Select(WordOf)));
    }

    static InputEvent EventOf(string word) => word[0] switch
    {
        '[' => new InputEvent(InputKind.Composing) { Text = word[1..^1] },
        '\'' => new InputEvent(InputKind.Typed) { Text = word[1..^1] },
        _ when word == "click" => new InputEvent(InputKind.PointerPressed),
        _ => new InputEvent(InputKind.KeyPressed) { Key = Enum.Parse<Key>(word) },
    };

    static string WordOf(InputEvent e) => e.Kind switch
    {
        InputKind.Typed => $"'{e.Text}'",
        InputKind.PointerPressed => "click",
        _ => e.Key.ToString(),
    };
}
