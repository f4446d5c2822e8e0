using Orvo.Runtime;

namespace Orvo.Game.Tests;

/// <summary>The title and the screens that come up over it.</summary>
public sealed class SystemScreenTests : IDisposable
{
    readonly TestGame game = new(language: "English");

    public void Dispose() => game.Dispose();

    static T Find<T>(UIPage page, string name) where T : Component => page.Object.Get<Scope>()!.Find<T>(name)!;

    static T Shown<T>() where T : UIPage => SystemUI.canvas.Object.GetInChildren<T>()!;

    static string Text(UIPage page, string name) => Find<Text>(page, name).Value;

    [Fact]
    public void Progress_is_told_in_whole_percent()
    {
        var title = SystemUI.ShowTitle();
        Assert.False(Find<Slider>(title, "_loadingSlider").Object.Active);
        title.ShowProgress(true);
        title.OnPatchProgress(1, 3, "ui.qzp", true);
        Assert.Equal("New cargo 34% (1/3)", Text(title, "_loadingText"));
        Assert.Equal(1 / 3f, Find<Slider>(title, "_loadingSlider").Value);
        title.OnPatchProgress(3, 3, "ui.qzp", false);
        Assert.Equal("New cargo 100% (3/3)", Text(title, "_loadingText"));
        title.OnLoadProgress(0, 0, "", true);
        Assert.Equal("Loading…0%", Text(title, "_loadingText"));
        Assert.False(Find<Slider>(title, "_loadingSliderSub").Object.Active);
    }

    [Fact]
    public void Tips_change_while_the_title_is_shown()
    {
        var title = SystemUI.ShowTitle();
        title.SetTips(); // the first round ends
        var tips = new HashSet<string>();
        int changes = 0;
        string last = "";
        for (int frame = 0; frame < 4000; frame++, game.Stage.RunFrame())
        {
            string tip = Text(title, "_tip");
            tips.Add(tip);
            changes += tip == last ? 0 : 1;
            last = tip;
        }
        Assert.True(tips.Count > 3, string.Join('\n', tips));
        Assert.InRange(changes, 10, 50); // every 8 s of 400, where another one was drawn
        title.Hide();
        last = Text(title, "_tip");
        game.Stage.RunFrames(400);
        Assert.Equal(last, Text(title, "_tip"));
    }

    [Fact]
    public void Waiting_lasts_until_every_request_that_asked_for_it_is_answered_or_the_title_comes()
    {
        List<string> told = [];
        var (first, second) = (SystemUI.Waiting<string>(told.Add), SystemUI.Waiting<string>(told.Add, "The second"));
        SystemUI.Waiting(true);
        SystemUI.Waiting(true);
        second("two");
        Assert.True(IsWaiting);
        SystemUI.Waiting(false);
        Assert.True(IsWaiting);
        first("one");
        Assert.False(IsWaiting);

        var late = SystemUI.Waiting<string>(told.Add);
        SystemUI.GoToTitleScene();
        Assert.False(IsWaiting);
        SystemUI.Waiting<string>(null);
        late("late");
        Assert.True(IsWaiting);
        Assert.Equal(["two", "one", "late"], told);
    }

    static bool IsWaiting => SystemUI.canvas.Object.GetInChildren<UISys_Waiting>() is { isShow: true };

    [Fact]
    public void Waiting_holds_back_clicks_before_it_can_be_seen()
    {
        int clicks = 0;
        var button = new SceneObject("button", Director.canvas2DTM);
        button.Add<UIRect>().Fill();
        button.Add<HitArea>();
        button.Add<Button>().Clicked = () => clicks++;
        Click();
        SystemUI.Waiting(true);
        Click();
        SystemUI.Waiting(false);
        Assert.Equal(1, clicks);

        void Click()
        {
            var input = game.Stage.Parts.Get<Input>();
            foreach (var kind in new[] { InputKind.PointerPressed, InputKind.PointerReleased })
                input.Feed(new InputEvent(kind) { Position = Device.ScreenSize / 2 });
            game.Stage.RunFrame();
        }
    }

    [Fact]
    public void Back_on_the_sign_up_screen_asks_whether_to_quit()
    {
        SystemUI.ShowSignUp();
        Director.ui.OnClickBackButton();
        Assert.Equal("Leave Orvo?", game.Message?.Title);
        Director.ui.OnClickBackButton();
        Assert.Null(game.Message);
        Assert.True(Shown<UISys_SignUp>().isShow);

        Find<Button>(Shown<UISys_SignUp>(), "_signGuest").Clicked!();
        Assert.Equal("Play as a guest", game.Message?.Title);
        Assert.False(Shown<UISys_SignUp>().isShow);
    }

    [Fact]
    public void An_account_id_is_kept_for_the_next_time()
    {
        SystemUI.ShowLogin();
        var login = Shown<UISys_Login>();
        Find<Button>(login, "_login").Clicked!();
        Assert.True(login.isShow);
        Find<InputField>(login, "_loginID").Text = "harbour";
        Find<Button>(login, "_login").Clicked!();
        Assert.False(login.isShow);
        Find<InputField>(login, "_loginID").Text = "";
        SystemUI.ShowLogin();
        Assert.Equal("harbour", Find<InputField>(login, "_loginID").Text);
    }

    [Fact]
    public void Terms_need_both_agreements_and_no_way_leads_around_them()
    {
        int agreed = 0;
        SystemUI.ShowTerms(() => agreed++);
        var terms = Shown<UISys_Terms>();
        Find<Toggle>(terms, "_privacyToggle").On = true;
        Director.ui.OnClickBackButton();
        Assert.Equal((false, "Please agree first"), (terms.isShow, game.Message?.Title));
        Director.ui.OnClickBackButton();
        Assert.True(terms.isShow);

        Find<Toggle>(terms, "_policyToggle").On = true;
        Director.ui.OnClickBackButton(); // too late
        Assert.EndsWith(" (2026-01-01)", Text(terms, "_notice"));
        RunUntil(game.Stage.Clock.Time + 3.5);
        Assert.Equal((true, 0), (terms.isShow, agreed));
        RunUntil(game.Stage.Clock.Time + 1);
        Assert.Equal((false, 1), (terms.isShow, agreed));

        void RunUntil(double time)
        {
            while (game.Stage.Clock.Time < time) // it stands still while the pages are fetched
                game.Stage.RunFrame();
        }
    }

    [Fact]
    public void The_words_of_the_terms_stay_in_their_frames_when_the_window_changes()
    {
        SystemUI.ShowTerms(null);
        var terms = Shown<UISys_Terms>();
        UIRect[] frames = [Find<Image>(terms, "_policyImage").Rect, Find<Image>(terms, "_privacyImage").Rect];
        game.Stage.RunFrames(3);
        game.Stage.Parts.Get<Display>().Resize(new(1000, 720));
        game.Stage.RunFrames(3);
        var pages = SystemUI.canvas.Object.GetAllInChildren<WebPage>().ConvertAll(page => page.Object.Get<UIRect>()!);
        Assert.Equal(frames.Select(PlaceOf), pages.Select(PlaceOf));

        static string PlaceOf(UIRect element)
        {
            var place = UIManager.GetRectFromRT(element);
            return $"{place.X:F0} {place.Y:F0} {place.Width:F0} {place.Height:F0}";
        }
    }

    [Theory]
    [InlineData("<html><head><title>x</title></head><body><h1>Terms</h1>\n<p>One\n line &amp; more</p><p>Two</p></body></html>",
        "[Terms]One line & more\n\nTwo")]
    [InlineData("<ul><li>a</li><li>b <b>c</b></li></ul><script>if (1 < 2) go();</script>", "[]a\n\nb c")]
    [InlineData("plain<h2>One</h2><h2>Two</h2>end", "[]plain[One][Two]end")]
    [InlineData("", "")]
    public void A_web_page_is_read_as_its_words(string page, string text) =>
        Assert.Equal(text, string.Concat(PageWords.Of(page).Select(section => $"[{section.Heading}]{section.Body}")));

    [Fact]
    public void A_notice_comes_more_often_when_its_time_is_near()
    {
        Assert.True(Director.ParseData());
        long now = NetTimer.Now;
        var notice = new GameNoticeData(1, "line 1\nline 2\nline 3\nline 4", now, now + 1790, now + 3600);
        SystemUI.ShowAlarm(notice);
        var alarm = Shown<UISys_Alarm>();
        Assert.Equal([0, 300, 600, 900, 1200, 1260, 1320, 1380, 1440, 1500, 1560, 1620, 1680, 1740], Announcements(2400));

        SystemUI.ShowAlarm(notice);
        Assert.Empty(Announcements(700));
        now = NetTimer.Now;
        SystemUI.ShowAlarm(notice with { sn = 2, et = now + 200, sat = now + 1000 });
        Assert.Equal([300, 600, 660, 720], Announcements(750)); // the fast rate is chosen anew for each notice

        // Returns the seconds at which the first page appears; the second one follows after 5 s.
        List<int> Announcements(int seconds)
        {
            var found = new List<int>();
            string last = "";
            Find<Text>(alarm, "_msg").Value = "";
            for (int frame = 0; frame < seconds * 10; frame++)
            {
                game.Stage.RunFrame();
                string text = Text(alarm, "_msg");
                if (text != last && text == "line 1\nline 2\nline 3")
                    found.Add((frame + 5) / 10);
                else if (text != last)
                    Assert.Equal(("line 4", found[^1] + 5), (text, (frame + 5) / 10));
                last = text;
            }
            return found;
        }
    }

    [Fact]
    public void Permission_can_be_asked_for_again_but_not_left()
    {
        int asked = 0;
        SystemUI.ShowPermission(() => asked++);
        Director.ui.OnClickBackButton();
        var page = Shown<UISys_Permission>();
        Find<Button>(page, "_btnConfirm").Clicked!();
        Find<Button>(page, "_btnConfirm").Clicked!();
        Assert.Equal((true, 2), (page.isShow, asked));
        SystemUI.HidePermission();
        Assert.False(page.isShow);
    }
}
