/*
 * Checks lists that reuse a few items for many rows, a scroll view that snaps to pages, and a
 * decoration that moves with a view. Each test builds a page from markup in a TestCanvas, moves
 * the content or feeds pointer input, runs frames so that the components can follow, and compares
 * positions or the text that Slots makes. The fill callbacks write to rows and Slots reads it
 * back, so an item has to be filled before Slots meets it active.
 */
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game.Tests;

public sealed class ListTests : IDisposable
{
    readonly TestCanvas canvas = new(frame: 1 / 60f);
    /// <summary>
    /// The row with which each item was last filled. An active item that was never filled makes
    /// Slots fail with a KeyNotFoundException.
    /// </summary>
    readonly Dictionary<SceneObject, int> rows = [];

    public void Dispose() => canvas.Dispose();

    /// <summary>Makes a list of five items in a view that is 300 high.</summary>
    (UIInfiniteScroll List, UIRect Content) MakeList(string direction = "height='100'")
    {
        var page = canvas.Show($"""
            <item name="row"/>
            <scroll name="list" class="UIInfiniteScroll" item="row" view="list" size="300 300" bar="no" ends="Free" {direction}/>
            """);
        var list = page.Find<UIInfiniteScroll>("list")!;
        list.FillItem += (row, item) => rows[item] = row;
        return (list, page.Find<ScrollView>("list")!.Content!);
    }

    /// <summary>
    /// Gives one word for each child, in the order of the children and not of the rows: the row it
    /// shows, or a dash if it is hidden.
    /// </summary>
    string Slots(UIRect content) => string.Join(" ", content.Object.Children.Select(item => item.Active ? $"{rows[item]}" : "-"));

    /// <summary>
    /// The numbers fit rows that are 102 apart (100 and a gap of 2) after a margin of 10. At 111
    /// row 0 is still the first; at 112 it is row 1, and the item of row 0 takes row 5. A row
    /// stands on item row % 5: (1,019,000 - 10) / 102 is just above 9990, which is on the first
    /// item. -400 lies before the start and gives the rows of the start.
    /// </summary>
    [Theory]
    [InlineData(0, 500, "- - - - -")]
    [InlineData(3, 0, "0 1 2 - -")]
    [InlineData(100, -400, "0 1 2 3 4")]
    [InlineData(100, 111, "0 1 2 3 4")]
    [InlineData(100, 112, "5 1 2 3 4")]
    [InlineData(8, 530, "5 6 7 - -")]
    [InlineData(10_000, 1_019_000, "9990 9991 9992 9993 9994")]
    public void A_row_is_always_on_the_same_item(int count, float scrolled, string slots)
    {
        var (list, content) = MakeList();
        list.InitData(count);
        content.AnchoredPosition = new Vector2(0, scrolled);
        canvas.Stage.RunFrame();
        Assert.Equal(slots, Slots(content));

        // With rows emptied, the same text can come back only if Redraw fills the active items
        // anew.
        rows.Clear();
        list.Redraw();
        Assert.Equal(slots, Slots(content));
    }

    /// <summary>
    /// Downwards the length is 10 + 5 * 100 + 4 * 2 + 10 = 528, and the fourth row begins at 10 + 3
    /// * 102 = 316, below zero. Sideways there is no margin: 508 and 306.
    /// </summary>
    [Theory]
    [InlineData("height='100'", 1, 528, -316)]
    [InlineData("sideways='yes' _horizontal='yes' width='100'", 0, 508, 306)]
    public void Rows_stand_by_arithmetic_and_new_data_begins_at_the_start(string direction, int axis, float length, float fourth)
    {
        var (list, content) = MakeList(direction);
        list.InitData(50);
        // Moves both axes, so that one position scrolls either kind of list away from its start.
        content.AnchoredPosition = new Vector2(-900, 900);
        canvas.Stage.RunFrame();
        // No frame runs after this, so InitData itself must fill the items and take the content
        // back to zero.
        list.InitData(5);
        Assert.Equal(("0 1 2 3 4", Vector2.Zero), (Slots(content), content.AnchoredPosition));
        Assert.Equal((length, fourth), (content.Size[axis], content.Object.Children[3].Get<UIRect>()!.AnchoredPosition[axis]));
    }

    /// <summary>
    /// A view of 600 can show parts of seven rows that are 102 apart. The five items made for 300
    /// cannot cover that, so the list has to add some.
    /// </summary>
    [Fact]
    public void A_list_that_grows_with_the_window_stays_full()
    {
        var (list, content) = MakeList();
        list.InitData(100);
        list.Object.Get<UIRect>()!.SetHeight(600);
        canvas.Stage.RunFrames(2);
        Assert.Equal("0 1 2 3 4 5 6 7", Slots(content));
    }

    /// <summary>
    /// The first child is the hidden template, and the seven items follow. At 250, with rows of
    /// 100, row 2 is the first in view and the items stand for rows 2 to 8. Row 7 goes round to the
    /// first item; row 8 is beyond the eight rows, so the second item hides.
    /// </summary>
    [Fact]
    public void Seven_items_go_round_and_hide_beyond_the_rows()
    {
        var page = canvas.Show("""<scroll name="view" size="300 300" bar="no"><item name="row" size="300 100"/></scroll>""");
        var content = page.Find<ScrollView>("view")!.Content!;
        var list = content.Object.Add<InfiniteScroll>();
        content.Object.Add(new InfiniteScrollController { maxCount = 8, itemSetter = (row, item) => rows[item] = row });
        list.Initialize(page.Find<UIRect>("row")!, null);
        list.isOn = true;
        content.AnchoredPosition = new Vector2(0, 250);
        canvas.Stage.RunFrame();
        Assert.Equal(("- 7 - 2 3 4 5 6", 2, 800), (Slots(content), list.mCurItemID, content.Size.Y));
        content.AnchoredPosition = Vector2.Zero;
        canvas.Stage.RunFrame();
        Assert.Equal("- 0 1 2 3 4 5 6", Slots(content));
    }

    (UISnapScroll Snap, UIRect Content) MakePages(string settings = "")
    {
        var page = canvas.Show($"""
            <scroll name="pages" class="UISnapScroll" sideways="yes" bar="no" size="600 300" {settings}>
              <row spacing="0"><node size="400 300"/><node size="400 300"/><node size="400 300"/></row>
            </scroll>
            """);
        canvas.Stage.RunFrames(2);
        return (page.Find<UISnapScroll>("pages")!, page.Find<ScrollView>("pages")!.Content!);
    }

    /// <summary>
    /// A page is 400 wide, so the halfway point is 200: a way of 260 turns the page however slow it
    /// is, and 150 needs a swipe. At 60 frames a second, 8 frames last about 0.13 seconds and count
    /// as one, while 12 frames (0.2 seconds) do not.
    /// </summary>
    [Theory]
    [InlineData("", -150, 8, 1)]
    [InlineData("", -150, 12, 0)] // too slow for a swipe
    [InlineData("", -80, 4, 0)] // too short
    [InlineData("", -260, 30, 1)] // nearer to the next one
    [InlineData("", 150, 4, 0)] // there is none before the first
    [InlineData("useSwipe='no'", -150, 4, 0)]
    public void A_drag_ends_with_a_page_in_the_middle(string settings, float way, int frames, int page)
    {
        var (snap, content) = MakePages(settings);
        // Starts at 0, so the cases that end on the first page need no event.
        int told = 0;
        snap.onPageChanged += now => told = now;
        var input = canvas.Stage.Parts.Get<Input>();
        for (int i = 0; i <= frames; i++)
        {
            var at = new Vector2(640 + way * i / frames, 360);
            input.Feed(new InputEvent(InputKind.PointerMoved, at));
            if (i == 0 || i == frames)
                input.Feed(new InputEvent(i == 0 ? InputKind.PointerPressed : InputKind.PointerReleased, at));
            canvas.Stage.RunFrame();
        }
        canvas.Stage.RunFrames(120);
        Assert.Equal((page, -400f * page), (told, content.AnchoredPosition.X));
    }

    [Fact]
    public void Code_turns_to_pages_that_exist_and_lost_pages_are_noticed()
    {
        var (snap, content) = MakePages();
        float After(Action change)
        {
            change();
            canvas.Stage.RunFrames(120);
            return content.AnchoredPosition.X;
        }

        Assert.Equal(-800, After(() => snap.SetPage(2)));
        Assert.Equal(-800, After(() => snap.SetPage(5)));
        // The page goes while it is shown, so the view must fall back to the second one without a
        // call to SetPage.
        Assert.Equal(-400, After(() => content.Object.Children[2].SetActive(false)));
        Assert.Equal(2, snap.pageCount);
    }

    [Fact]
    public void A_decoration_follows_by_its_share()
    {
        var page = canvas.Show("""
            <scroll name="view" size="300 300" ends="Free"/>
            <node name="far"><UIParallaxScroll scrollRect="view" movePercent="0.5 0"/></node>
            """);
        page.Find<ScrollView>("view")!.Content!.AnchoredPosition = new Vector2(-100, -40);
        canvas.Stage.RunFrame();
        // -100 * 0.5 is -50, and a share of 0 holds the other axis still.
        Assert.Equal(new Vector2(-50, 0), page.Find<UIRect>("far")!.AnchoredPosition);
    }
}
