using System.Numerics;

namespace Orvo.Runtime.Tests;

public class ControlTests
{
    [Fact]
    public void The_others_of_a_group_go_off_before_the_chosen_one_goes_on()
    {
        using var panel = new Panel();
        var group = panel.Root.Add<ToggleGroup>();
        var told = new List<string>();
        var toggles = new Toggle[3];
        for (int i = 0; i < 3; i++)
        {
            int index = i;
            toggles[i] = panel.Add($"{i}", i * 100, 0, 100, 100).Add(new Toggle { Group = group });
            toggles[i].Changed += on => told.Add($"{index} {(on ? "on" : "off")}");
        }
        toggles[0].On = true;
        toggles[0].On = true;
        panel.Click(250, 50);
        panel.Click(250, 50);
        Assert.Equal(["0 on", "0 off", "2 on"], told);
        Assert.Equal(toggles[2], group.Chosen);

        told.Clear();
        toggles[1].SetWithoutEvent(true);
        Assert.Empty(told);
        Assert.Equal(toggles[1], group.Chosen);
        toggles[1].On = false;
        Assert.Equal(["1 off"], told);
        Assert.Null(group.Chosen);
    }

    [Theory]
    [InlineData(2, 10, true, true)]
    [InlineData(2, 10, false, true)]
    [InlineData(3, 10, true, true)]
    [InlineData(2, 30, true, false)]
    public void Quick_clicks_choose_a_toggle_that_a_later_click_switches_off(
        int clicks, int frames, bool hasGroup, bool isChosen)
    {
        using var panel = new Panel();
        var group = hasGroup ? panel.Root.Add(new ToggleGroup { AllowsNone = true }) : null;
        var card = panel.Add("card", 0, 0, 100, 100).Add(new Toggle { Group = group });
        for (int i = 0; i < clicks; i++)
        {
            panel.Click(50, 50);
            panel.Stage.RunFrames(frames);
        }
        Assert.Equal(isChosen, card.On);
    }

    sealed class PressToggle : Toggle
    {
        public override void OnPointerDown(PointerEvent e)
        {
            base.OnPointerDown(e);
            base.OnPointerClick(e);
        }

        public override void OnPointerClick(PointerEvent e)
        {
        }
    }

    [Fact]
    public void A_kind_of_toggle_can_flip_at_the_press()
    {
        using var panel = new Panel();
        var toggle = panel.Add("a", 0, 0, 100, 100).Add<PressToggle>();
        panel.Feed(InputKind.PointerPressed, 50, 50);
        panel.Stage.RunFrame();
        Assert.True(toggle.On);
        panel.Feed(InputKind.PointerReleased, 50, 50);
        panel.Stage.RunFrame();
        Assert.True(toggle.On);
    }

    sealed class StateButton : Button
    {
        public List<string> States { get; } = [];

        protected override void OnTransition(SelectionState state, bool instant)
        {
            base.OnTransition(state, instant);
            States.Add(instant ? $"{state}!" : $"{state}");
        }
    }

    [Fact]
    public void A_control_shows_its_state_and_follows_the_groups_above()
    {
        using var panel = new Panel();
        var page = panel.Add("page", 0, 0, 200, 200);
        var group = page.Add<CanvasGroup>();
        var button = panel.Add("a", 0, 0, 100, 100, page).Add<StateButton>();
        int clicks = 0;
        button.Clicked += () => clicks++;
        panel.Click(50, 50);
        panel.Click(150, 150);
        button.IsInteractable = false;
        panel.Click(50, 50);
        button.IsInteractable = true;
        group.IsInteractable = false;
        panel.Click(50, 50);
        group.IsInteractable = true;
        Assert.Equal(1, clicks);
        Assert.Equal(
            "Normal!, Highlighted, Pressed, Highlighted, Normal, Disabled, Highlighted, Disabled, Highlighted",
            string.Join(", ", button.States));
    }

    [Fact]
    public void Code_can_press_a_button_over_two_frames()
    {
        using var panel = new Panel();
        var button = panel.Add("a", 0, 0, 100, 100).Add<StateButton>();
        int clicks = 0;
        button.Clicked += () => clicks++;
        var e = panel.Pointers.MakeEvent(new Vector2(50, 50));
        panel.Pointers.Send(button.Object, PointerMoment.Enter, e);
        panel.Pointers.Send(button.Object, PointerMoment.Down, e);
        Assert.Equal(SelectionState.Pressed, button.State);
        panel.Stage.RunFrame();
        panel.Pointers.Send(button.Object, PointerMoment.Up, e);
        panel.Pointers.Send(button.Object, PointerMoment.Click, e);
        panel.Pointers.Send(button.Object, PointerMoment.Exit, e);
        Assert.Equal((1, SelectionState.Normal), (clicks, button.State));
    }

    [Fact]
    public void A_slider_tells_real_changes_only()
    {
        using var panel = new Panel();
        var track = panel.Add("slider", 100, 0, 200, 40);
        var knob = panel.Add("knob", 0, 0, 40, 40, track).Get<UIRect>()!;
        knob.Pivot = new Vector2(0.5f, 0);
        var slider = track.Add(new Slider { Knob = knob });
        var told = new List<float>();
        slider.Changed += told.Add;
        slider.Max = 10;
        slider.Value = 4;
        slider.Value = 4;
        slider.Value = 99;
        slider.Max = 8;
        slider.SetWithoutEvent(2);
        Assert.Equal([4, 10, 8], told);
        Assert.Equal(0.25f, knob.AnchorMin.X);

        told.Clear();
        slider.IsWhole = true;
        panel.Feed(InputKind.PointerPressed, 100 + 130, 20);
        panel.Feed(InputKind.PointerMoved, 100 + 135, 20);
        panel.Stage.RunFrame();
        panel.Feed(InputKind.PointerMoved, 1000, 20);
        panel.Feed(InputKind.PointerReleased, 1000, 20);
        panel.Stage.RunFrame();
        Assert.Equal([5, 8], told);
    }

    static (Panel, ScrollView) MakeList(float length)
    {
        var panel = new Panel();
        var view = panel.Add("view", 0, 0, 200, 400);
        var content = panel.Add("content", 0, 0, 200, length, view).Get<UIRect>()!;
        content.AnchorMin = content.AnchorMax = content.Pivot = new Vector2(0, 1);
        content.AnchoredPosition = default;
        return (panel, view.Add(new ScrollView { Content = content }));
    }

    [Fact]
    public void A_thrown_list_goes_on_slows_down_and_comes_back_from_its_end()
    {
        var (panel, scroll) = MakeList(2000);
        using var _ = panel;
        var told = new List<Vector2>();
        scroll.Changed += told.Add;
        panel.Stage.RunFrame();
        Assert.Equal(1, scroll.NormalizedY, 0.001f);
        panel.Feed(InputKind.PointerPressed, 100, 100);
        for (int i = 1; i <= 6; i++)
        {
            panel.Feed(InputKind.PointerMoved, 100, 100 + i * 20);
            panel.Stage.RunFrame();
        }
        Assert.Equal(120, scroll.Content!.AnchoredPosition.Y, 0.01f);
        panel.Feed(InputKind.PointerReleased, 100, 220);
        panel.Stage.RunFrame();
        Assert.InRange(scroll.Velocity.Y, 700, 1300);
        var speeds = new List<float>();
        for (int i = 0; i < 5; i++)
        {
            speeds.Add(scroll.Velocity.Y);
            panel.Stage.RunFrames(30);
        }
        Assert.Equal(speeds.OrderDescending(), speeds);
        panel.Stage.RunFrames(120);
        float rest = scroll.Content.AnchoredPosition.Y;
        Assert.InRange(rest, 400, 750);
        Assert.Equal(Vector2.Zero, scroll.Velocity);
        Assert.Equal(scroll.NormalizedPosition, told[^1]);

        int count = told.Count;
        panel.Stage.RunFrame();
        Assert.Equal(count, told.Count);

        scroll.Velocity = new Vector2(0, 6000);
        float furthest = 0;
        for (int i = 0; i < 90; i++)
        {
            panel.Stage.RunFrame();
            furthest = float.Max(furthest, scroll.Content.AnchoredPosition.Y);
        }
        Assert.InRange(furthest, 1601, 1800);
        Assert.Equal(1600, scroll.Content.AnchoredPosition.Y, 0.01f);
        Assert.Equal(0, scroll.NormalizedY, 0.001f);
    }

    [Fact]
    public void A_list_follows_less_and_less_beyond_its_end_and_a_short_one_stays_at_its_top()
    {
        var (panel, scroll) = MakeList(300);
        using var _ = panel;
        panel.Feed(InputKind.PointerPressed, 100, 300);
        panel.Feed(InputKind.PointerMoved, 100, 100);
        panel.Stage.RunFrame();
        Assert.InRange(scroll.Content!.AnchoredPosition.Y, -100, -60);
        panel.Feed(InputKind.PointerReleased, 100, 100);
        panel.Stage.RunFrames(60);
        Assert.Equal(0, scroll.Content.AnchoredPosition.Y, 0.01f);
    }

    [Fact]
    public void The_wheel_moves_a_list_softly_and_ends_hard()
    {
        var (panel, scroll) = MakeList(600);
        using var _ = panel;
        panel.Feed(InputKind.Wheel, 100, 100, wheel: -1);
        panel.Stage.RunFrame();
        Assert.InRange(scroll.Content!.AnchoredPosition.Y, 5, 60);
        panel.Stage.RunFrames(60);
        Assert.Equal(96, scroll.Content.AnchoredPosition.Y, 1f);
        panel.Feed(InputKind.Wheel, 100, 100, wheel: -9);
        panel.Stage.RunFrames(90);
        Assert.Equal(200, scroll.Content.AnchoredPosition.Y, 0.01f);
    }

    [Fact]
    public void A_list_that_begins_anew_does_not_go_on_with_the_last_throw()
    {
        var (panel, scroll) = MakeList(2000);
        using var _ = panel;
        panel.Feed(InputKind.Wheel, 100, 100, wheel: -3);
        panel.Stage.RunFrame();
        scroll.Velocity = new Vector2(0, 900);
        panel.Stage.RunFrame();
        scroll.Rewind();
        panel.Stage.RunFrames(10);
        Assert.Equal(0, scroll.Content!.AnchoredPosition.Y);
    }
}
