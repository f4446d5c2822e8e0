using Orvo.Runtime;
using static Orvo.Game.RESOURCE_TYPE;

namespace Orvo.Game.Tests;

public sealed class WindowTests : IDisposable
{
    readonly TestTown town = new();

    public void Dispose() => town.Dispose();

    static UIManager UI => Director.ui;
    static UI2D_ResourceMain Bar => UI.GetWindow<UI2D_ResourceMain>("ui_resourceMain")!;
    static UI2D_MessageBox_new Box => UI.GetWindow<UI2D_MessageBox_new>("ui_gamePopup_new")!;
    static UI2D_TooltipPart2_new Tooltip => UI.GetTooltip2<UI2D_TooltipPart2_new>()!;
    static bool ShowsEngineers => Bar.Object.Get<Scope>()!.Find<UI2D_EtcBt>("_etcObj")!.isShow;

    static string Reads(SceneObject part) => string.Join("|", part.GetAllInChildren<Text>().Select(text => text.Value));

    static void Press(string button) => Box.Object.Get<Scope>()!.Find<Button>(button)!.Clicked!();

    [Fact]
    public void A_name_that_is_no_window_gives_none()
    {
        Assert.Null(UI.ShowWindow("ui_credit"));
        Assert.False(UI.IsShowWindow("nothing"));
        Assert.Null(UI.GetWindow<UIPopup>("ui_resourceMain"));
        Assert.Same(Bar, UI.ShowWindow("ui_resourceMain"));
    }

    /// <summary>A maximised window is a little wider than the pages, as it has a title bar.</summary>
    [Theory]
    [InlineData(1280, 702)]
    [InlineData(1000, 720)]
    public void The_loading_screen_fills_a_window_of_any_shape(int width, int height)
    {
        town.Game.Stage.Parts.Get<Display>().Resize(new(width, height));
        var template = Kernel.pack.GetObject<SceneObject>(OrvoPath.BUNDLE_PATH_UI, "ui_Curtain.prefab");
        var screen = ObjectHelper.Instantiate(template, null, false)!;
        screen.SetActive(true);
        town.Game.Stage.RunFrames(3);
        var layers = screen.GetAllInChildren<Image>().ConvertAll(layer => UIManager.GetRectFromRT(layer.Rect));
        Assert.Equal(layers[0], layers[1]); // the colour and the chart on it
    }

    [Fact]
    public void Popups_lie_by_their_order_and_the_bar_above_the_one_that_needs_it()
    {
        Bar.Show(UI);
        Tooltip.Show(Bar.RTM, [[70, 25, 5]]);
        Assert.Equal((true, Tooltip.TM.SiblingIndex - 1), (ShowsEngineers, Bar.TM.SiblingIndex));
        Box.Show(UI, new());
        Assert.Equal([Box.TM, Bar.TM, Tooltip.TM], Director.canvas2DTM.Children.TakeLast(3));
        Assert.False(ShowsEngineers);

        UI.OnClickBackButton();
        Assert.Equal((false, true, true), (Box.isShow, Tooltip.isShow, ShowsEngineers));
        UI.CloseAllPopups();
        Assert.Equal((false, Bar.TM), (Tooltip.isShow, Director.canvas2DTM.Children[^1]));
    }

    [Fact]
    public void A_message_that_an_action_shows_stays_and_closing_runs_no_action()
    {
        var told = new List<string>();
        Box.Show(UI, new() { title = "First", button1Action = () => told.Add("ok"), button2Action = () => told.Add("no") });
        var third = new MessageBoxParam2 { title = "Third", itemValues = [0, 5] };
        Box.Show(UI, new() { title = "Second", button1Action = () => Box.Show(UI, third) });
        Press("bt_centerOk");
        Assert.Equal("Third||5|OK", Reads(Box.Object));
        Press("bt_centerOk");
        Assert.Equal("First||OK", Reads(Box.Object));
        Press("bt_close");
        Assert.False(Box.isShow);
        Assert.Empty(told);
    }

    [Fact]
    public void A_counter_waits_for_the_flying_icons_and_stops_at_the_amount()
    {
        Bar.Show(UI, firstOpen: true, overlayDefault: false);
        var gems = Bar.GetResourceTransform(CASH);
        int before = TestTown.My.GetCash();
        town.Run(4);
        TestTown.My.SetResource(CASH, before + 100);
        town.Run(Constants.RESOURCE_FX_MOVE_DURATION - 0.1f);
        Assert.Equal(TextHelper.NumberText(before), Reads(gems));
        town.Run(4);
        Assert.Equal(TextHelper.NumberText(before + 100), Reads(gems));

        Bar.ActivePartly(true, [WOOD, TITANIUM]); // he has no titanium yet
        Bar.Underlay();
        Assert.Equal([Bar.GetResourceTransform(WOOD)], Bar.Object.GetAllInChildren<ResourceBarItem>().Select(item => item.TM));
        Assert.False(ShowsEngineers);
    }
}
