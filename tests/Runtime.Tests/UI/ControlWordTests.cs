using System.Numerics;

namespace Orvo.Runtime.Tests;

/// <summary>Controls as templates write them, copied and used.</summary>
public class ControlWordTests
{
    static SceneObject Open(Panel panel, string elements)
    {
        var faults = new List<string>();
        Assets.Current.Fault = faults.Add;
        var page = TemplateReader.Read($"<page name=\"page\">{elements}</page>")!.Clone(panel.Root);
        Assert.Empty(faults);
        panel.Stage.RunFrames(2);
        return page;
    }

    static Vector2 Middle(SceneObject thing)
    {
        var center = thing.ToWorld(new Vector3(thing.Get<UIRect>()!.Rect.Center, 0));
        return new Vector2(center.X, center.Y) + new Vector2(640, 360);
    }

    [Fact]
    public void Tabs_share_their_bar_and_one_is_chosen()
    {
        using var panel = new Panel();
        var page = Open(panel, """
            <tabs place="0 0 400 56"><toggle text="Members" on="true"/><toggle text="War"/></tabs>
            """);
        var toggles = page.GetAllInChildren<Toggle>();
        Assert.Equal(400 - 3 * 4, toggles.Sum(toggle => toggle.Object.Get<UIRect>()!.Size.X), 0.1f);
        Assert.True(toggles[0].Object.Get<UIRect>()!.Size.X > toggles[1].Object.Get<UIRect>()!.Size.X);
        var point = Middle(toggles[1].Object);
        panel.Click(point.X, point.Y);
        Assert.Equal([false, true], toggles.Select(toggle => toggle.On));
        Assert.NotEqual(toggles[0].Object.GetInChildren<Text>()!.Colour, toggles[1].Object.GetInChildren<Text>()!.Colour);
    }

    [Fact]
    public void The_knob_of_a_switch_slides()
    {
        using var panel = new Panel();
        var page = Open(panel, """<toggle place="100 100 80 44"/><toggle place="100 200 80 44" on="true"/>""");
        var knobs = page.GetAllInChildren<Switch>().Select(toggle => toggle.Knob!).ToArray();
        Assert.Equal((2, 38), (Left(knobs[0]), Left(knobs[1])));
        panel.Click(140, 720 - 122);
        panel.Stage.RunFrame();
        Assert.InRange(Left(knobs[0]), 3, 37);
        panel.Stage.RunFrames(10);
        Assert.Equal(Left(knobs[1]), Left(knobs[0]));

        static float Left(UIRect knob) => knob.Object.LocalPosition.X + knob.Rect.X;
    }

    [Fact]
    public void The_words_of_a_check_box_tick_it()
    {
        using var panel = new Panel();
        var toggle = Open(panel, """<toggle style="box" text="I agree" place="100 100 300 40"/>""").GetInChildren<Toggle>()!;
        var point = Middle(toggle.Object.GetInChildren<Text>()!.Object);
        panel.Click(point.X, point.Y);
        Assert.True(toggle.On);
    }

    [Fact]
    public void A_part_takes_the_room_that_it_wants_and_a_gauge_is_as_full_as_its_slider()
    {
        using var panel = new Panel();
        const string inside = "size='9 9'><HorizontalLayoutGroup/><node size='30 20'/>";
        var page = Open(panel,
            $"<row place='0 0 400 40'><node {inside}</node><part {inside}</part><gauge><Slider value='0.25'/></gauge></row>");
        var row = page.Children[0].Children;
        Assert.Equal((30, 30), (row[0].Get<UIRect>()!.Size.X, row[1].Get<UIRect>()!.Size.X));
        Assert.Equal(0.25f, row[2].Get<Image>()!.FillAmount);
    }

    [Theory]
    [InlineData(0.1f, 0)]
    [InlineData(40, 7)]
    public void A_model_fills_its_picture_however_large_it_is(float size, float away)
    {
        using var panel = new Panel();
        var page = Open(panel, """
            <node name="picture" size="200 100"><RawImage/><CameraPicture camera="eye" stand="stand"/></node>
            <node name="eye" heading="45" tilt="30"><Camera isFlat="yes"/></node>
            <node name="stand"/>
            """);
        var (camera, stand) = (page.GetInChildren<Camera>()!, page.Find("stand")!);
        var model = new SceneObject("model", stand) { LocalPosition = new Vector3(away), LocalScale = new Vector3(size) };
        model.Add(new MeshRenderer { Mesh = Mesh.Quad() });
        panel.Stage.RunFrame();
        var seen = model.Get<MeshRenderer>()!.Mesh!.Corners.ToArray()
            .Select(corner => camera.WorldToScreenPoint(model.ToWorld(corner.Place)));
        Assert.Equal((200, 100), (camera.Target!.Width, camera.Target.Height));
        Assert.Equal(100, seen.Max(point => point.Y) + seen.Min(point => point.Y), 0.1f);
        Assert.InRange(seen.Max(point => point.Y), 90, 100);
        page.SetActive(false);
        Assert.Null(camera.Target);
    }

    [Fact]
    public void A_list_is_as_long_as_its_rows_and_scrolls()
    {
        using var panel = new Panel();
        var page = Open(panel, """
            <scroll place="100 100 300 200">
              <column spacing="10" stretches="yes">
                <node size="0 90"/><node size="0 90"/><node size="0 90"/>
              </column>
            </scroll>
            """);
        var scroll = page.GetInChildren<ScrollView>()!;
        Assert.Equal(new Vector2(284, 290), scroll.Content!.Size);
        Assert.Equal(284, scroll.Content.Object.Children[0].Get<UIRect>()!.Size.X);
        panel.Feed(InputKind.Wheel, 200, 500, wheel: -5);
        panel.Stage.RunFrames(60);
        Assert.Equal(90, scroll.Content.AnchoredPosition.Y, 0.1f);
        var thumb = scroll.VerticalBar!.Thumb!;
        Assert.Equal(0, thumb.AnchoredPosition.Y - thumb.Size.Y * thumb.Pivot.Y, 0.5f);
    }

    [Fact]
    public void Buttons_in_a_row_have_room_for_their_texts()
    {
        using var panel = new Panel();
        var page = Open(panel, """
            <row place="0 0 600 56"><button text="No"/><button text="Leave the island for good"/>
              <button text="Later" size="90 56"/></row>
            """);
        var buttons = page.GetAllInChildren<Button>();
        foreach (var button in buttons[..2])
        {
            float text = button.Object.GetInChildren<Text>()!.PreferredWidth;
            Assert.Equal(text + 44, button.Object.Get<UIRect>()!.Size.X, 0.5f);
        }
        Assert.Equal(90, buttons[2].Object.Get<UIRect>()!.Size.X, 0.1f);
        float before = buttons[1].Object.LocalPosition.X;
        buttons[0].Object.GetInChildren<Text>()!.Value = "Not yet";
        panel.Stage.RunFrame();
        Assert.True(buttons[1].Object.LocalPosition.X > before + 20);
    }

    [Fact]
    public void A_text_that_is_coloured_while_its_button_is_disabled_keeps_that_colour()
    {
        using var panel = new Panel();
        var button = Open(panel, """<button text="900"/>""").GetInChildren<Button>()!;
        var (text, price) = (button.Object.GetInChildren<Text>()!, new Colour(0, 0, 1));
        button.IsInteractable = false;
        text.Colour = price;
        button.IsInteractable = true;
        Assert.Equal(price, text.Colour);
        button.IsInteractable = false;
        Assert.NotEqual(price, text.Colour);
        button.IsInteractable = true;
        Assert.Equal(price, text.Colour);
    }

    [Fact]
    public void What_ignores_a_column_keeps_the_place_that_is_written()
    {
        using var panel = new Panel();
        var page = Open(panel, """
            <column place="0 0 600 300">
              <text text="Title" anchor="fill top" pivot="0.5 1" size="-100 66"><LayoutElement ignoresLayout="yes"/></text>
              <node size="90 90"/>
            </column>
            """);
        Assert.Equal(new Vector2(500, 66), page.GetInChildren<Text>()!.Rect.Size);
    }

    [Fact]
    public void A_field_is_written_and_shows_its_hint_while_empty()
    {
        using var panel = new Panel();
        var page = Open(panel, """<field name="town" place="0 0 300 52" hint="3 to 12 letters" limit="12"/>""");
        var field = page.GetInChildren<InputField>()!;
        Assert.True(field.Placeholder!.Enabled);
        var point = Middle(field.Object);
        panel.Click(point.X, point.Y);
        Assert.Equal("fieldFocus", field.Object.Get<Image>()!.Skin);
        panel.Input.Feed(new InputEvent(InputKind.Typed) { Text = "Port Amber Bay" });
        panel.Stage.RunFrame();
        Assert.Equal(("Port Amber B", false), (field.Text, field.Placeholder.Enabled));
    }
}
