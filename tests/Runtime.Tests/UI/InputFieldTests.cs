using System.Numerics;

namespace Orvo.Runtime.Tests;

public class InputFieldTests
{
    sealed class Fields : IDisposable
    {
        public Panel Panel { get; } = new();
        public InputField Field { get; }
        public List<string> Told { get; } = [];

        public Fields(string text = "", int limit = 0, bool hasLines = false)
        {
            var frame = Panel.Add("field", 100, 100, 200, hasLines ? 120 : 40);
            var label = new SceneObject("label", frame);
            label.Add<UIRect>().Fill();
            var shown = label.Add(
                new Text { Fits = false, Wraps = hasLines, VerticalAlign = hasLines ? VerticalAlign.Top : VerticalAlign.Middle });
            Field = frame.Add(new InputField { Label = shown, Text = text, Limit = limit, HasLines = hasLines });
            Field.Changed += now => Told.Add($"changed {now}");
            Field.Ended += now => Told.Add($"{(Field.IsConfirmed ? "confirmed" : "ended")} {now}");
            Field.Selected += () => Told.Add("selected");
        }

        /// <summary>Types into the field: words in quotes as text, all others as keys. "^" holds control and "+" shift.</summary>
        public void Do(string steps)
        {
            foreach (string step in steps.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            {
                var e = step[0] == '\''
                    ? new InputEvent(InputKind.Typed) { Text = step.Trim('\'').Replace('_', ' ') }
                    : new InputEvent(InputKind.KeyPressed)
                    {
                        Key = Enum.Parse<Key>(step.TrimStart('^', '+')), Control = step.Contains('^'), Shift = step.Contains('+'),
                    };
                Panel.Input.Feed(e);
                if (e.Kind == InputKind.KeyPressed)
                    Panel.Input.Feed(e with { Kind = InputKind.KeyReleased });
            }
            for (int i = 0; i < 10; i++)
                Panel.Stage.RunFrame();
        }

        public void Dispose() => Panel.Dispose();
    }

    [Theory]
    [InlineData("'Port' '_Amber'", "Port Amber")]
    [InlineData("'abc' Left Left 'x' End 'y' Home 'z'", "zaxbcy")]
    [InlineData("'abc' Backspace Home Delete", "b")]
    [InlineData("'one_two_three' ^Left ^Backspace", "one three")]
    [InlineData("'abc' +Left +Left 'x'", "ax")]
    [InlineData("'abcd' ^A ^C End ^V", "abcdabcd")]
    [InlineData("'abc' ^A ^V", "abc")] // nothing was copied
    [InlineData("'abc' ^A Enter", "abc")]
    [InlineData("'abcd' +Home ^X 'x' ^V", "xabcd")]
    [InlineData("'a' 'b' 'c' Backspace ^Z ^Z 'd'", "d")]
    [InlineData("'한글' Backspace '국'", "한국")]
    [InlineData("'a👍🏽' Backspace 'b'", "ab")]
    [InlineData("'abc' Enter 'd'", "abc")]
    public void It_is_written_as_one_expects(string steps, string text)
    {
        using var fields = new Fields();
        fields.Panel.Click(150, 120);
        fields.Do(steps);
        Assert.Equal(text, fields.Field.Text);
    }

    [Fact]
    public void Its_events_come_once_for_each_real_change()
    {
        using var fields = new Fields("ab");
        fields.Panel.Click(290, 120);
        fields.Do("'c' Left Enter");
        fields.Field.Text = "abc";
        fields.Field.Text = "";
        fields.Panel.Click(150, 120);
        fields.Panel.Click(700, 500);
        Assert.Equal(["selected", "changed abc", "confirmed abc", "changed ", "selected", "ended "], fields.Told);
    }

    [Fact]
    public void It_keeps_its_limit_and_its_lines()
    {
        using var one = new Fields(limit: 5);
        one.Panel.Click(150, 120);
        one.Panel.Input.Clipboard = "a\nb\tc👍d";
        one.Do("^V");
        Assert.Equal("a b c", one.Field.Text);
        using var more = new Fields(hasLines: true);
        more.Panel.Click(150, 120);
        more.Do("'abc' +Enter 'de' Up 'x' Down 'y'");
        Assert.Equal("abxc\ndey", more.Field.Text);
    }

    [Fact]
    public void Escape_leaves_the_field_and_only_then_goes_back()
    {
        using var fields = new Fields();
        fields.Panel.Click(150, 120);
        var press = new InputEvent(InputKind.KeyPressed) { Key = Key.Escape };
        fields.Panel.Input.Feed(press);
        fields.Panel.Stage.RunFrame();
        Assert.Equal((false, false), (fields.Panel.Input.WentBack, fields.Field.IsSelected));
        fields.Panel.Input.Feed(press with { Kind = InputKind.KeyReleased });
        fields.Panel.Input.Feed(press);
        fields.Panel.Stage.RunFrame();
        Assert.True(fields.Panel.Input.WentBack);
    }

    [Fact]
    public void Tab_goes_round_the_fields_that_can_be_reached()
    {
        using var fields = new Fields("a");
        var covered = fields.Panel.Add("covered", 400, 100, 100, 40).Add(new InputField());
        var off = fields.Panel.Add("off", 400, 200, 100, 40).Add(new InputField { IsInteractable = false });
        var last = fields.Panel.Add("last", 400, 300, 100, 40).Add(new InputField { Text = "b" });
        fields.Panel.Add("dialog", 350, 50, 200, 120);
        fields.Panel.Click(150, 120);
        fields.Do("Tab");
        Assert.Equal((false, false, false, true), (fields.Field.IsSelected, covered.IsSelected, off.IsSelected, last.IsSelected));
        fields.Do("'c' +Tab 'd'");
        Assert.Equal(("d", "c"), (fields.Field.Text, last.Text)); // each is selected as a whole when one comes to it
    }

    [Fact]
    public void A_long_text_moves_so_that_the_caret_is_seen()
    {
        using var fields = new Fields();
        fields.Panel.Click(150, 120);
        fields.Do("'a_text_that_is_far_too_long_for_such_a_short_field'");
        var label = fields.Field.Label!;
        Assert.True(label.Rect.AnchoredPosition.X < -100);
        fields.Do("Home");
        Assert.Equal(0, label.Rect.AnchoredPosition.X, 1f);
        fields.Panel.Feed(InputKind.PointerPressed, 100 + label.CaretAt(6).X - label.Rect.Rect.X, 120);
        fields.Panel.Feed(InputKind.PointerMoved, 100 + label.CaretAt(2).X - label.Rect.Rect.X, 120);
        fields.Panel.Feed(InputKind.PointerReleased, 100 + label.CaretAt(2).X - label.Rect.Rect.X, 120);
        fields.Panel.Stage.RunFrame();
        fields.Do("^X");
        Assert.Equal("text", fields.Panel.Input.Clipboard);
    }

    /// <param name="hasLines">Whether it is a field of several lines.</param>
    /// <param name="steps">The keys that are pressed in it.</param>
    /// <param name="isMoved">Whether its beginning is out of sight afterwards.</param>
    [Theory]
    [InlineData(true, "'A_quiet_guild____________________________' 'for_all'", false)]
    [InlineData(true, "+Enter +Enter +Enter +Enter +Enter 'x'", true)]
    [InlineData(true, "+Enter +Enter +Enter +Enter +Enter 'x' Backspace Backspace Backspace", false)]
    [InlineData(false, "'a_text_that_is_far_too_long_for_such_a_short_field' ^Backspace ^Backspace ^Backspace ^Backspace", true)]
    [InlineData(false, "'a_text_that_is_too_long_for_it' ^Backspace ^Backspace ^Backspace ^Backspace", false)]
    public void A_text_that_has_room_shows_its_beginning(bool hasLines, string steps, bool isMoved)
    {
        using var fields = new Fields(hasLines: hasLines);
        fields.Panel.Click(150, 120);
        fields.Do(steps);
        Assert.Equal(isMoved, fields.Field.Label!.Rect.AnchoredPosition != default);
    }

    [Fact]
    public void Letters_that_are_being_composed_stay_when_the_field_is_left()
    {
        using var fields = new Fields("안");
        fields.Panel.Click(290, 120);
        fields.Panel.Input.Feed(new InputEvent(InputKind.Composing) { Text = "녕" });
        fields.Panel.Click(700, 500);
        Assert.Equal(["selected", "changed 안녕", "ended 안녕"], fields.Told);
    }

    [Fact]
    public void Letters_that_are_being_composed_end_with_their_field()
    {
        using var fields = new Fields("안");
        fields.Panel.Click(290, 120);
        fields.Panel.Input.Feed(new InputEvent(InputKind.Composing) { Text = "녕" });
        fields.Panel.Stage.RunFrame();
        fields.Field.Object.DestroyNow();
        Assert.Equal(["selected", "ended 안"], fields.Told);
    }

    [Fact]
    public void Letters_that_are_being_composed_replace_the_selection_at_once()
    {
        using var fields = new Fields("안녕");
        fields.Panel.Click(150, 120);
        fields.Do("^A");
        fields.Field.OnKey(new InputEvent(InputKind.Composing) { Text = "ㄱ" });
        Assert.Equal("ㄱ", fields.Field.Label!.Value);
    }

    [Fact]
    public void A_full_field_shows_no_letter_that_it_will_not_take()
    {
        using var fields = new Fields("안녕", limit: 3);
        fields.Panel.Click(290, 120);
        Assert.Equal("안녕하", Compose("하"));
        fields.Do("'하'");
        Assert.Equal("안녕하", Compose("세"));
        fields.Do("^A");
        Assert.Equal("세", Compose("세"));

        string Compose(string letter)
        {
            fields.Panel.Input.Feed(new InputEvent(InputKind.Composing) { Text = letter });
            fields.Panel.Stage.RunFrame();
            return fields.Field.Label!.Value;
        }
    }

    [Fact]
    public void A_double_click_into_letters_that_are_being_composed_selects_what_is_written()
    {
        using var fields = new Fields("ab");
        var press = Stage.Current.Parts.Get<Pointers>().MakeEvent(new Vector2(1000, 0));
        fields.Field.OnSelect();
        fields.Field.OnKey(new InputEvent(InputKind.Composing) { Text = "한글" });
        fields.Field.OnPointerDown(press);
        fields.Field.OnPointerDown(press);
        fields.Field.OnKey(new InputEvent(InputKind.Typed) { Text = "x" });
        Assert.Equal("x", fields.Field.Text);
    }
}
