using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.LocalWorld.Tests;

/// <summary>Tests what the player sees of the state of the service, and where each answer leads.</summary>
public sealed class ServiceAnswerTests : IDisposable
{
    readonly ServedGame game = new("English");
    readonly List<string> opened = [];
    int goneOn;

    public ServiceAnswerTests()
    {
        GameContext.Of<AddressOpener>().Opener = opened.Add;
        GameContext.Of<ServerClock>().Zone = TimeZoneInfo.Utc;
    }

    public void Dispose() => game.Dispose();

    void Check(ServiceState service, LineState line = LineState.Steady, bool isResume = false)
    {
        game.Set(new Conditions { Service = service, Line = line, Minutes = 45 });
        Director.service.CheckServer(isResume ? null : () => goneOn++);
        Settle();
    }

    /// <summary>Runs until all requests have ended.</summary>
    void Settle()
    {
        bool isSettled = false;
        Kernel.CheckGameService(_ => isSettled = true);
        for (int i = 0; !isSettled && i < 20_000; i++)
            game.Game.Stage.RunFrame();
        Assert.True(isSettled);
    }

    static void Press(string button) =>
        SystemUI.canvas.Object.GetInChildren<UISys_MessageBox>()!.Object.Get<Scope>()!.Find<Button>(button)!.Clicked!();

    [Theory]
    [InlineData(ServiceState.Open, LineState.Steady, null, null)]
    [InlineData(ServiceState.Review, LineState.Steady, null, null)]
    [InlineData(ServiceState.Maintenance, LineState.Steady, "The harbour is closed", "in 45 minutes, at ")]
    [InlineData(ServiceState.Update, LineState.Steady, "A new version", "Please fetch it")]
    [InlineData(ServiceState.Newer, LineState.Steady, "A new version", "leads to the store")]
    [InlineData(ServiceState.Open, LineState.Breaking, "No connection", "")]
    [InlineData(ServiceState.Open, LineState.Silent, "No connection", "")]
    [InlineData(ServiceState.Open, LineState.Garbled, "No connection", "")]
    public void The_player_is_told_why_the_game_does_not_begin(ServiceState service, LineState line, string? title, string? text)
    {
        Check(service, line);
        Assert.Equal(title, game.Game.Message?.Title);
        Assert.Equal(title is null ? 1 : 0, goneOn);
        if (text is not null)
            Assert.Contains(text, game.Game.Message!.Value.Text);
        Assert.Equal(service != ServiceState.Review, Director.service.IsEnableNotice());
    }

    [Theory]
    [InlineData(ServiceState.Maintenance, LineState.Steady)]
    [InlineData(ServiceState.Open, LineState.Down)]
    public void Closed_games_begin_anew_from_the_title(ServiceState service, LineState line)
    {
        Check(service, line);
        Press("_confirm");
        game.Game.Settle();
        Assert.Contains("Title.begin", game.Game.TakeTold());
        Check(ServiceState.Open);
        Assert.Equal((1, false), (goneOn, SystemUI.IsShowMessage()));
    }

    [Fact]
    public void An_old_program_leads_to_the_store_and_ends()
    {
        Check(ServiceState.Update);
        Press("_confirm");
        Assert.Equal([$"http://{game.World.Endpoint}/pages/store"], opened);
        Assert.True(game.Game.Stage.IsEnding);
    }

    [Fact]
    public void A_player_who_stays_with_a_version_is_asked_once()
    {
        Check(ServiceState.Newer);
        Assert.Equal(0, goneOn);
        Press("_cancel");
        Assert.Equal(1, goneOn);
        Check(ServiceState.Newer, isResume: true);
        Check(ServiceState.Newer);
        Assert.Equal((2, false), (goneOn, SystemUI.IsShowMessage()));
    }

    [Fact]
    public void Coming_back_to_the_program_does_not_stop_its_start()
    {
        Director.service.CheckServer(() => goneOn++);
        Director.ApplicationPause(false);
        Settle();
        Assert.Equal(1, goneOn);
        Director.ApplicationPause(false);
        Settle();
        Assert.Equal((1, false), (goneOn, SystemUI.IsShowMessage()));
    }

    [Fact]
    public void Each_return_during_a_maintenance_leaves_one_message()
    {
        Check(ServiceState.Maintenance, isResume: true);
        Check(ServiceState.Maintenance, isResume: true);
        Press("_confirm");
        Assert.False(SystemUI.IsShowMessage());
    }

    [Fact]
    public void A_line_that_breaks_during_a_maintenance_adds_no_message()
    {
        Check(ServiceState.Maintenance, isResume: true);
        game.Set(new Conditions { Line = LineState.Down });
        Kernel.net.Send("acc/buffs.orvo", new FormFields(), null, static _ => { });
        Settle();
        Assert.NotEqual(ErrorCode.Nothing, Kernel.net.lastError);
        Press("_confirm");
        Assert.False(SystemUI.IsShowMessage());
    }

    [Fact]
    public void Addresses_follow_the_account_and_escape_what_players_write()
    {
        string first = Director.service.GetNoticeURL();
        Assert.Contains(
            "/notices/list?ssn=26&market=ANDROID_MARKET&zone=1&lang=en&country=us"
            + "&pym_ptype=0&pym_pusn=0&pym_world=1&pym_gusn=0&", first);
        Options.UserUID = 12;
        string second = Director.service.GetNoticeURL();
        Assert.Contains("&pym_gusn=12&", second);
        Assert.NotEqual(first[^32..], second[^32..]); // the checksum
        Director.InitMyPlayer().nickName = "Sal & #1";
        Director.service.OpenCustomerService();
        Assert.Contains("&user_nickname=Sal%20%26%20%231&", opened.Single());
    }

    [Fact]
    public void Koreans_agree_to_the_terms_once()
    {
        Assert.False(Director.service.NeedTerms());
        GameContext.Of<DeviceLocale>().Country = "KR";
        Assert.True(Director.service.NeedTerms());
        Director.playerPrefs.GetRecorder<PlayerPrefsManager.TermsRecorder>("terms").AddRecord(Director.service.termsRecord);
        Assert.False(Director.service.NeedTerms());
        GameContext.Of<ServiceSettings>().Pages = "http://127.0.0.1:1/pages"; // the built-in servers after a restart
        Assert.False(Director.service.NeedTerms());
        GameContext.Of<ServiceSettings>().Pages = "https://terms.example/pages";
        Assert.True(Director.service.NeedTerms());
    }

    [Fact]
    public void A_device_that_must_be_asked_can_be_asked_again()
    {
        game.Publish(new FILE.Resource());
        Settle();
        var device = GameContext.Of<DeviceSettings>();
        device.Permission = PermissionResult.Deny;
        Director.service.CheckResources(() => goneOn++);
        var page = SystemUI.canvas.Object.GetInChildren<UISys_Permission>()!;
        Confirm();
        Assert.True(page.isShow);
        device.Permission = PermissionResult.DenyAndNeverAskAgain;
        Confirm();
        Assert.NotNull(game.Game.Message);
        device.Permission = PermissionResult.Allow;
        Confirm();
        Settle(); // the list of packages
        Assert.Equal((1, false), (goneOn, page.isShow));

        void Confirm()
        {
            page.Object.Get<Scope>()!.Find<Button>("_btnConfirm")!.Clicked!();
            Settle();
        }
    }

    [Fact]
    public void Whoever_comes_back_during_a_maintenance_is_told_once_above_whatever_is_open()
    {
        SystemUI.Tell("Something else", "");
        Check(ServiceState.Maintenance, isResume: true);
        Check(ServiceState.Maintenance, isResume: true);
        Assert.Equal("The harbour is closed", game.Game.Message?.Title);
        Press("_close");
        Assert.Equal("Something else", game.Game.Message?.Title);
    }

    [Theory]
    [InlineData("""{"Code":0,"Url":"file:///etc/"}""")]
    [InlineData("""{"Code":0,"Url":"http://127.0.0.1/","ext":"/home,0.5.0.1.r7"}""")]
    public void A_service_cannot_send_the_game_to_this_machines_files(string answer)
    {
        Kernel.service.VKXServiceResultParse(answer);
        Assert.Equal((Service.ServiceCode.ERROR, ""), (Kernel.service.serviceCode, Kernel.service.urlServer));
        Assert.True(WebCall.IsWeb(Kernel.service.urlCDN));
    }

    [Fact]
    public void Of_a_maintenance_text_only_the_known_placeholders_are_filled_in()
    {
        const string strange = "{0,999999} {0:D99999999} {7}";
        Kernel.service.VKXServiceMessageParse(
            Service.ServiceCode.MAINTENANCE, new(new(null, "2031-02-03 04:05:00", new("{{{1:HH:mm}}} " + strange, null)), null));
        Assert.Equal("{04:05} " + strange, Kernel.service.globalMessage);
    }

    [Theory]
    [InlineData("<")]
    [InlineData("<!--")]
    [InlineData("<script ")]
    [InlineData("<p>word ")]
    [InlineData("<h2>word ")]
    public void A_page_is_read_in_one_pass_whatever_its_tags_do(string piece)
    {
        var sections = PageWords.Of("Ahoy " + string.Concat(Enumerable.Repeat(piece, 300_000)));
        string words = string.Concat(sections.Select(section => section.Heading + section.Body));
        Assert.InRange(sections.Count, 1, 40);
        Assert.StartsWith("Ahoy", words);
        Assert.InRange(words.Length, 4, 20_010);
    }
}
