using System.Numerics;

namespace Orvo.Runtime.Tests;

public class PointerTests
{
    /// <summary>Notes all events that it gets.</summary>
    sealed class Witness : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp, IPointerClick, IDrag, IDrop
    {
        public static readonly List<string> None = [];
        public List<string> Told = None;
        public Action<PointerEvent>? Dragging;

        void Tell(string what) => Told.Add($"{Object.Name} {what}");
        public void OnPointerEnter(PointerEvent e) => Tell("enter");
        public void OnPointerExit(PointerEvent e) => Tell("exit");
        public void OnPointerDown(PointerEvent e) => Tell("down");
        public void OnPointerUp(PointerEvent e) => Tell("up");
        public void OnPointerClick(PointerEvent e) => Tell(e.IsDragging ? "click after drag" : "click");
        public void OnDragPossible(PointerEvent e) => Tell("may drag");
        public void OnBeginDrag(PointerEvent e) => Tell("begin");
        public void OnEndDrag(PointerEvent e) => Tell("end");
        public void OnDrop(PointerEvent e) => Tell("drop");

        public void OnDrag(PointerEvent e)
        {
            Tell("drag");
            Dragging?.Invoke(e);
        }
    }

    static readonly InputKind Move = InputKind.PointerMoved, Press = InputKind.PointerPressed,
        Release = InputKind.PointerReleased;

    /// <summary>"m" moves, "p" presses, "r" releases at x; y is 50. Two plates a and b lie side by side, 100 wide.</summary>
    [Theory]
    [InlineData("m50 p50 r50", "a enter, a down, a may drag, a up, a click")]
    [InlineData("m50 p50 m55 r55", "a enter, a down, a may drag, a up, a click")]
    [InlineData("m50 p50 m80 r80",
        "a enter, a down, a may drag, a begin, a drag, a up, a click after drag, a drop, a end")]
    [InlineData("m50 p50 m150 r150",
        "a enter, a down, a may drag, a exit, b enter, a begin, a drag, a up, b drop, a end")]
    [InlineData("m50 p50 m150 m50 r50",
        "a enter, a down, a may drag, a exit, b enter, a begin, a drag, b exit, a enter, a drag, a up, a click after drag, "
            + "a drop, a end")]
    [InlineData("m50 m150 m500", "a enter, a exit, b enter, b exit")]
    [InlineData("m500 p500 m50 r50", "a enter")]
    public void Events_come_in_their_order(string steps, string told)
    {
        using var panel = new Panel();
        var all = new List<string>();
        panel.Add("a", 0, 0, 100, 100).Add(new Witness { Told = all });
        panel.Add("b", 100, 0, 100, 100).Add(new Witness { Told = all });
        foreach (string step in steps.Split(' '))
        {
            panel.Feed(step[0] switch { 'm' => Move, 'p' => Press, _ => Release }, float.Parse(step[1..]), 50);
            panel.Stage.RunFrame();
        }
        Assert.Equal(told, string.Join(", ", all));
    }

    [Fact]
    public void Clicks_between_two_frames_are_seen_by_events_and_by_state()
    {
        using var panel = new Panel();
        int clicks = 0;
        panel.Add("a", 0, 0, 100, 100).Add<Button>().Clicked += () => clicks++;
        panel.Feed(Move, 50, 50);
        for (int i = 0; i < 2; i++)
        {
            panel.Feed(Press, 50, 50);
            panel.Feed(Release, 50, 50);
        }
        panel.Stage.RunFrame();
        Assert.Equal((true, true, false), (panel.Input.WentDown(), panel.Input.WentUp(), panel.Input.IsHeld()));
        Assert.Equal(1, clicks);
        panel.Stage.RunFrame();
        Assert.Equal((true, true), (panel.Input.WentDown(), panel.Input.WentUp()));
        Assert.Equal(2, clicks);
        panel.Stage.RunFrame();
        Assert.Equal((false, false), (panel.Input.WentDown(), panel.Input.WentUp()));
    }

    [Theory]
    [InlineData(10, 52, 0)]
    [InlineData(25, 52, 1)]
    [InlineData(10, 70, 1)]
    public void The_second_click_of_a_double_click_does_not_answer_the_question_that_the_first_has_raised(
        int frames, float x, int bought)
    {
        using var panel = new Panel();
        int clicks = 0;
        panel.Add("card", 0, 0, 100, 100).Add<Button>().Clicked =
            () => panel.Add("yes", 0, 0, 100, 100).Add<Button>().Clicked = () => clicks++;
        panel.Click(50, 50);
        panel.Stage.RunFrames(frames);
        panel.Click(x, 50);
        Assert.Equal((bought, bought == 1, bought == 1), (clicks, panel.Input.WentDown(), panel.Input.WentUp()));
    }

    [Theory]
    [InlineData(0.5, 0.02)] // while the button is held
    [InlineData(0.02, 0.5)] // while the page opens
    public void A_slow_frame_does_not_turn_a_double_click_into_two_clicks(double held, double opening)
    {
        using var panel = new Panel();
        int bought = 0;
        panel.Add("card", 0, 0, 100, 100).Add<Button>().Clicked =
            () => panel.Add("yes", 0, 0, 100, 100).Add<Button>().Clicked = () => bought++;
        panel.Feed(InputKind.PointerPressed, 50, 50);
        panel.Stage.RunFrame();
        panel.Feed(InputKind.PointerReleased, 50, 50);
        panel.Feed(InputKind.PointerPressed, 50, 50);
        panel.Feed(InputKind.PointerReleased, 50, 50);
        var clock = (PretendedClock)panel.Stage.Clock;
        clock.FrameLength = held;
        panel.Stage.RunFrame();
        clock.FrameLength = opening;
        panel.Stage.RunFrame();
        Assert.Equal(0, bought);
    }

    [Theory]
    [InlineData(25, 0)] // no finger meets the same point twice
    [InlineData(35, 1)]
    public void The_second_tap_of_a_finger_need_not_meet_the_point_of_the_first(float distance, int bought)
    {
        using var panel = new Panel();
        int taps = 0;
        panel.Add("card", 0, 0, 100, 100).Add<Button>().Clicked =
            () => panel.Add("yes", 0, 0, 100, 100).Add<Button>().Clicked = () => taps++;
        foreach (float x in (ReadOnlySpan<float>)[50, 50 + distance])
        {
            panel.Feed(InputKind.TouchBegan, x, 50, pointer: 7);
            panel.Feed(InputKind.TouchEnded, x, 50, pointer: 7);
            panel.Stage.RunFrames(10);
        }
        Assert.Equal(bought, taps);
    }

    [Fact]
    public void The_third_click_of_a_burst_does_no_more_than_the_second()
    {
        using var panel = new Panel();
        int clicks = 0;
        panel.Add("card", 0, 0, 100, 100).Add<Button>().Clicked =
            () => panel.Add("yes", 0, 0, 100, 100).Add<Button>().Clicked = () => clicks++;
        for (int i = 0; i < 4; i++)
        {
            panel.Click(50, 50);
            panel.Stage.RunFrames(15);
        }
        Assert.Equal(0, clicks);
        panel.Stage.RunFrames(15);
        panel.Click(50, 50);
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void A_double_click_on_a_row_does_not_press_the_button_that_then_appears_on_it()
    {
        using var panel = new Panel();
        var list = panel.Add("list", 0, 0, 100, 400);
        list.Add<ScrollView>();
        int uses = 0;
        var row = panel.Add("row", 0, 0, 100, 100, list);
        row.Add<Button>().Clicked = () => panel.Add("use", 0, 0, 100, 100, row).Add<Button>().Clicked = () => uses++;
        panel.Click(50, 50);
        panel.Stage.RunFrames(10);
        panel.Click(50, 50);
        Assert.Equal(0, uses);
    }

    /// <summary>Each row that is taken makes place for the next, and every second click meets the cover of a request.</summary>
    [Fact]
    public void Rows_of_a_list_can_be_taken_with_quick_clicks_at_one_place()
    {
        using var panel = new Panel();
        var list = panel.Add("list", 0, 0, 100, 400);
        list.Add<ScrollView>();
        var cover = panel.Add("cover", 0, 0, 100, 400);
        cover.SetActive(false);
        int taken = 0;
        for (int i = 0; i < 5; i++)
        {
            var row = panel.Add("row", 0, 0, 100, 100, list);
            row.Add<Button>().Clicked = () =>
            {
                taken++;
                row.SetActive(false);
                cover.SetActive(true);
            };
        }
        for (int i = 0; i < 10; i++)
        {
            panel.Click(50, 50);
            panel.Stage.RunFrames(12);
            cover.SetActive(cover.Active && i % 2 == 0);
        }
        Assert.Equal(5, taken);
    }

    [Theory]
    [InlineData(2, 1)]
    [InlineData(3, 2)]
    [InlineData(7, 6)]
    public void Only_the_second_click_of_a_burst_does_not_pay_a_new_price(int clicks, int bought)
    {
        using var panel = new Panel();
        int level = 0;
        panel.Add("raise", 0, 0, 100, 100).Add<Button>().Clicked = () =>
        {
            level++;
            panel.Input.TakeDoubleClickAsOne();
        };
        for (int i = 0; i < clicks; i++)
        {
            panel.Click(50, 50);
            panel.Stage.RunFrames(12);
        }
        Assert.Equal(bought, level);
    }

    [Theory]
    [InlineData(10, 50, "")]
    [InlineData(10, 150, "town")] // beside the page
    [InlineData(30, 50, "buy")]
    public void A_page_that_opens_by_itself_takes_no_press_at_first(int frames, float x, string told)
    {
        using var panel = new Panel();
        var clicked = new List<string>();
        panel.Add("town", 0, 0, 200, 100).Add<Button>().Clicked = () => clicked.Add("town");
        panel.Stage.RunFrame();
        var offer = panel.Add("offer", 0, 0, 100, 100);
        panel.Add("buy", 0, 0, 100, 100, offer).Add<Button>().Clicked = () => clicked.Add("buy");
        panel.Input.NoteSurprise(offer);
        panel.Stage.RunFrames(frames);
        panel.Click(x, 50);
        Assert.Equal(told, string.Join(' ', clicked));
    }

    [Theory]
    [InlineData(10, 0)]
    [InlineData(30, 1)]
    public void A_window_that_has_just_come_back_takes_no_press_at_first(int frames, int bought)
    {
        using var panel = new Panel();
        int clicks = 0;
        panel.Add("buy", 0, 0, 100, 100).Add<Button>().Clicked = () => clicks++;
        panel.Input.Feed(new InputEvent(InputKind.Hidden));
        panel.Stage.RunFrames(30);
        panel.Input.Feed(new InputEvent(InputKind.Shown));
        panel.Stage.RunFrames(frames);
        panel.Click(50, 50);
        Assert.Equal(bought, clicks);
    }

    [Fact]
    public void The_double_click_that_a_page_has_interrupted_buys_nothing_there()
    {
        using var panel = new Panel();
        int bought = 0;
        panel.Add("town", 0, 0, 200, 100).Add<Button>();
        panel.Stage.RunFrame();
        var offer = panel.Add("offer", 0, 0, 100, 100);
        panel.Add("buy", 0, 0, 100, 100, offer).Add<Button>().Clicked = () => bought++;
        panel.Input.NoteSurprise(offer);
        panel.Stage.RunFrames(20);
        panel.Click(50, 50);
        panel.Stage.RunFrames(10);
        panel.Click(50, 50);
        Assert.Equal(0, bought);
    }

    /// <summary>A click closes a page. Whoever presses there at once again and moves on means what lies below.</summary>
    [Theory]
    [InlineData(40, 1, "map down, map may drag, map begin, map drag, map up, map click after drag, map drop, map end")]
    [InlineData(20, 1, "")] // the hand slips in a double click
    [InlineData(10, 30, "")] // for code that polls, this is still a tap
    [InlineData(20, 30, "map down, map may drag, map begin, map drag, map up, map click after drag, map drop, map end")]
    public void A_drag_is_meant_even_where_one_has_just_clicked(float distance, int frames, string told)
    {
        Assert.All([(Press, Move, Release), (InputKind.TouchBegan, InputKind.TouchMoved, InputKind.TouchEnded)], hand =>
        {
            var (press, move, release) = hand;
            using var panel = new Panel();
            var all = new List<string>();
            panel.Add("map", 0, 0, 400, 100).Add(new Witness { Told = all });
            var page = panel.Add("page", 0, 0, 100, 100);
            page.Add<Button>().Clicked = () => page.SetActive(false);
            panel.Feed(press, 50, 50);
            panel.Feed(release, 50, 50);
            panel.Stage.RunFrames(5);
            panel.Feed(press, 50, 50);
            panel.Stage.RunFrames(frames);
            panel.Feed(move, 50 + distance, 50);
            panel.Stage.RunFrame();
            if (told.Length > 0) // code that polls sees where the drag began
                Assert.Equal(50, panel.Input.Touches is [var touch, ..] ? touch.Position.X : panel.Input.Position.X);
            panel.Stage.RunFrame();
            panel.Feed(release, 50 + distance, 50);
            panel.Stage.RunFrame();
            Assert.Equal(told, string.Join(", ", all.Where(each => each is not ("map enter" or "map exit"))));
        });
    }

    [Fact]
    public void A_second_click_does_not_reach_the_ground_below_what_the_first_has_closed()
    {
        using var panel = new Panel();
        var menu = panel.Add("menu", 0, 0, 100, 100);
        menu.Add<Button>().Clicked = () =>
        {
            menu.SetActive(false);
            panel.Input.TakeBurstAsOne();
        };
        panel.Click(50, 50);
        Assert.True(panel.Input.WouldDropPress(new Vector2(50, 50)));
    }

    [Fact]
    public void A_drag_within_a_button_does_not_buy_what_a_double_click_would_not()
    {
        using var panel = new Panel();
        int bought = 0;
        panel.Add("card", 0, 0, 200, 100).Add<Button>().Clicked =
            () => panel.Add("yes", 0, 0, 200, 100).Add<Button>().Clicked = () => bought++;
        panel.Click(50, 50);
        panel.Feed(Press, 50, 50);
        panel.Stage.RunFrame();
        panel.Feed(Move, 150, 50);
        panel.Stage.RunFrames(2);
        panel.Feed(Release, 150, 50);
        panel.Stage.RunFrame();
        Assert.Equal(0, bought);
    }

    /// <summary>The button is in a list, which takes the drag. It once got a click when the pointer came back at once.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)] // in a slow frame
    public void A_drag_that_comes_back_at_once_does_not_buy_what_a_click_would_not(bool isInOneFrame)
    {
        using var panel = new Panel();
        int bought = 0;
        var offer = panel.Add("offer", 0, 0, 200, 100);
        offer.Add<ScrollView>();
        panel.Add("buy", 0, 0, 200, 100, offer).Add<Button>().Clicked = () => bought++;
        panel.Input.NoteSurprise(offer);
        panel.Feed(Press, 50, 50);
        panel.Stage.RunFrames(30);
        panel.Feed(Move, 61, 50);
        if (!isInOneFrame)
            panel.Stage.RunFrame();
        panel.Feed(Move, 59, 50);
        panel.Feed(Release, 59, 50);
        panel.Stage.RunFrames(3);
        Assert.Equal((0, false), (bought, panel.Input.IsPressed));
    }

    [Fact]
    public void A_pressed_pointer_stands_still_until_it_has_left_the_drag_distance()
    {
        using var panel = new Panel();
        (InputKind Kind, float X, float Seen)[] steps =
        [
            (Press, 50, 50), (Move, 58, 50), (Release, 59, 50), (Move, 100, 100),
            (Press, 100, 100), (Move, 111, 111), (Move, 102, 102), (Release, 103, 103),
        ];
        Assert.All(steps, step =>
        {
            panel.Feed(step.Kind, step.X, 50);
            panel.Stage.RunFrame();
            Assert.Equal(step.Seen, panel.Input.Position.X);
        });
    }

    [Fact]
    public void A_short_touch_shows_each_of_its_phases()
    {
        using var panel = new Panel();
        panel.Feed(InputKind.TouchBegan, 30, 40, pointer: 7);
        panel.Feed(InputKind.TouchEnded, 30, 40, pointer: 7);
        var seen = new List<string>();
        for (int i = 0; i < 3; i++)
        {
            panel.Stage.RunFrame();
            seen.AddRange(panel.Input.Touches.Select(touch => $"{i} {touch.Finger} {touch.Phase} {touch.Position}"));
        }
        Assert.Equal(["0 7 Began <30, 40>", "1 7 Ended <30, 40>"], seen);
    }

    [Fact]
    public void The_mouse_can_stand_in_for_one_finger_or_two()
    {
        using var panel = new Panel();
        panel.Input.MouseFingers = new MouseFingers();
        int clicks = 0;
        panel.Add("a", 0, 0, 100, 100).Add<Button>().Clicked += () => clicks++;
        panel.Click(50, 50);
        panel.Stage.RunFrame();
        Assert.Equal(1, clicks);
        panel.Feed(Press, 600, 300, pointer: 2);
        panel.Feed(Move, 500, 300);
        panel.Stage.RunFrames(2);
        Assert.Equal([new Vector2(500, 300), new Vector2(780, 420)], panel.Input.Touches.Select(touch => touch.Position));
    }

    [Fact]
    public void A_drag_on_a_button_in_a_scroll_view_moves_the_view_and_does_not_click()
    {
        using var panel = new Panel();
        var view = panel.Add("view", 0, 0, 200, 200);
        var content = panel.Add("content", 0, -200, 200, 400, view);
        var scroll = view.Add(new ScrollView { Content = content.Get<UIRect>() });
        int clicks = 0;
        panel.Add("button", 0, 250, 200, 100, content).Add<Button>().Clicked += () => clicks++;
        panel.Feed(Press, 100, 100);
        panel.Stage.RunFrame();
        panel.Feed(Move, 100, 150);
        panel.Stage.RunFrame();
        Assert.Equal(-150, scroll.Content!.AnchoredPosition.Y, 0.01f);
        panel.Feed(Release, 100, 150);
        panel.Stage.RunFrame();
        Assert.Equal(0, clicks);
        panel.Click(100, 150);
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void A_running_drag_can_be_handed_to_a_thing_in_the_scene()
    {
        using var panel = new Panel();
        var all = new List<string>();
        var house = new SceneObject("house");
        house.Add(new Witness { Told = all });
        panel.Add("card", 0, 0, 100, 100).Add(new Witness { Told = all, Dragging = e => e.Dragged = house });
        foreach (var (kind, x) in new[] { (Press, 50f), (Move, 90f), (Move, 300f), (Release, 300f) })
            panel.Feed(kind, x, 50);
        panel.Stage.RunFrame();
        panel.Stage.RunFrame();
        Assert.Equal("card enter, card down, card may drag, card exit, card begin, card drag, card up, house end",
            string.Join(", ", all));
    }

    /// <summary>Finds one object wherever the pointer is, unless something lies before it.</summary>
    sealed class Everywhere : Raycaster
    {
        public SceneObject? Thing;

        public override void Raycast(PointerEvent e, List<PointerHit> hits)
        {
            if (hits.Count == 0)
                hits.Add(new PointerHit(Thing));
        }
    }

    sealed class House : Component, IPointerDown
    {
        public void OnPointerDown(PointerEvent e) => e.Selected = Object;
    }

    [Fact]
    public void The_interface_lies_before_the_scene_and_a_press_selects()
    {
        using var panel = new Panel();
        var house = new SceneObject("house");
        house.Add<House>();
        var ray = new SceneObject("camera").Add(new Everywhere { Thing = house });
        var button = panel.Add("a", 0, 0, 100, 100);
        button.Add<Button>();
        panel.Click(50, 50);
        Assert.Equal(button, panel.Pointers.Selected);
        panel.Click(500, 50);
        Assert.Equal(house, panel.Pointers.Selected);
        Assert.True(panel.Pointers.IsOverObject());
        ray.Enabled = false;
        panel.Click(600, 50);
        Assert.Null(panel.Pointers.Selected);
        Assert.False(panel.Pointers.IsOverObject());
    }

    [Fact]
    public void Everything_under_a_point_comes_nearest_first()
    {
        using var panel = new Panel();
        var below = panel.Add("below", 0, 0, 100, 100);
        panel.Add("child", 10, 10, 80, 80, below);
        var closed = panel.Add("closed", 0, 0, 100, 100);
        closed.Add(new CanvasGroup { BlocksPointers = false });
        panel.Add("in closed", 0, 0, 100, 100, closed);
        panel.Add("aside", 100, 0, 100, 100);
        panel.Add("top", 0, 0, 100, 100);
        var hits = new List<PointerHit>();
        panel.Pointers.FindAll(panel.Pointers.MakeEvent(new Vector2(50, 50)), hits);
        Assert.Equal(["top", "child", "below"], hits.Select(hit => hit.Object!.Name));
    }

    [Theory]
    [InlineData(25, "card")]
    [InlineData(15, "bar")] // above the plain frame
    [InlineData(4, "bar")]
    public void A_low_control_takes_nothing_from_the_control_beside_it(float y, string clicked)
    {
        using var panel = new Panel();
        var told = new List<string>();
        panel.Add("frame", 0, 0, 100, 120);
        panel.Add("card", 0, 20, 100, 100).Add<Button>().Clicked = () => told.Add("card");
        panel.Add("bar", 0, 0, 100, 8).Add<Button>().Clicked = () => told.Add("bar");
        panel.Click(50, y);
        Assert.Equal([clicked], told);
    }

    sealed class Area : Component, IArea
    {
        public List<string> Told { get; } = [];
        public void OnAreaPressed(PointerEvent e) => Told.Add("pressed");
        public void OnAreaReleased(PointerEvent e) => Told.Add("released");
    }

    [Fact]
    public void An_area_feels_presses_through_graphics_that_let_pointers_pass()
    {
        using var panel = new Panel();
        int clicks = 0;
        panel.Add("behind", 0, 0, 100, 100).Add<Button>().Clicked += () => clicks++;
        var place = panel.Add("area", 0, 0, 100, 100);
        place.Get<Graphic>()!.IsTarget = false;
        place.Add(new BoxCollider { Center = new Vector3(50, 50, 0), Size = new Vector3(100, 100, 1), IsTrigger = true });
        var area = place.Add<Area>();
        panel.Click(50, 50);
        Assert.Equal(["pressed", "released"], area.Told);
        Assert.Equal(1, clicks);
        panel.Feed(Press, 50, 50);
        panel.Feed(Release, 150, 50);
        panel.Stage.RunFrame();
        Assert.Equal(["pressed", "released", "pressed"], area.Told);

        List<RayHit> hits = [];
        panel.Stage.Colliders.Cast(new Ray(place.Position + new Vector3(1, 1, -10), Vector3.UnitZ), hits);
        Assert.Empty(hits); // it is no thing of the scene, in which pages stand like walls
    }
}
