using Orvo.Runtime;

namespace Orvo.Game.Tests;

/// <summary>Tests the game's message boxes with their real texts, and where their buttons lead.</summary>
public sealed class SystemMessageTests : IDisposable
{
    TestGame game = new(language: "English");

    public void Dispose() => game.Dispose();

    static AccountPlatform Account => Director.accountPlatform;
    static SignInServices Services => GameContext.Of<SignInServices>();

    /// <summary>Returns where the game went since the last call.</summary>
    string TakeWay()
    {
        game.Settle();
        var reports = GameContext.Of<Reports>().All;
        string way = game.TakeTold().Contains("Title.begin") ? "title"
            : reports.Contains("social AutoSigningStart") ? "sign in"
            : game.Stage.IsEnding ? "quit"
            : "";
        reports.Clear();
        return way;
    }

    [Fact]
    public void Every_refusal_of_the_server_leads_somewhere()
    {
        (RESULT_CODE Code, string? Title, string Way)[] cases =
        [
            (RESULT_CODE.UNKNOWN, "Connection lost", "title"),
            (RESULT_CODE.NOT_ENOUGH_MONEY, "Out of step", "title"),
            (RESULT_CODE.NOTYET_BUILD_TIME, "The clock has changed", "title"),
            (RESULT_CODE.NO_ACCOUNT, "Sign-in failed", "title"),
            (RESULT_CODE.DUP_ID, "No new account", "title"),
            (RESULT_CODE.ACC_STATUS_SANCTION, "Account restricted", "sign in"),
            (RESULT_CODE.ACC_STATUS_SLEEP, "Account asleep", "sign in"),
            (RESULT_CODE.GUILD_POPUP_DESC_ERROR_GUILD_MEMBER_FULL, "Not possible", ""),
            (RESULT_CODE.GUILD_POPUP_DESC_ERROR_SAME_GUILD, "Guild", ""),
            (RESULT_CODE.GUILD_POPUP_DESC_ERROR_GWB_EXPIRED_BATTLE, "Too late", "title"),
            (RESULT_CODE.ERROR_FMATCH, "Duel", "title"),
            (RESULT_CODE.SUCCESS, null, ""),
            (RESULT_CODE.DUP_NICK, null, ""),
            (RESULT_CODE.ACC_BAN, null, ""),
            (RESULT_CODE.GUILD_POPUP_DESC_ERROR_INVALID_GW_MATCH, null, ""),
            ((RESULT_CODE)9999, null, ""),
            (RESULT_CODE.WRONG_COOKIE, "Signed in elsewhere", "quit"),
        ];
        foreach (var (code, title, way) in cases)
        {
            SystemUI.ErrorMessage(code);
            Assert.Equal((code, title), (code, game.Message?.Title));
            Assert.True(title is null || game.Message!.Value.Text.EndsWith($"Error {(int)code}"));
            SystemUI.ExecuteMessage();
            Assert.Equal((code, way), (code, TakeWay()));
            Assert.Null(game.Message);
        }
    }

    [Theory]
    [InlineData(RESULT_CODE.TIME_INVALID)]
    [InlineData(RESULT_CODE.ERROR)]
    public void Two_requests_that_are_refused_together_lead_to_the_title_once(RESULT_CODE second)
    {
        SystemUI.ErrorMessage(RESULT_CODE.TIME_INVALID);
        SystemUI.ErrorMessage(second);
        SystemUI.ExecuteMessage();
        Assert.Equal("title", TakeWay());
        Assert.Null(game.Message);
    }

    [Fact]
    public void A_button_whose_page_no_browser_opens_says_so()
    {
        GameContext.Of<AddressOpener>().Opener = static _ => throw new System.ComponentModel.Win32Exception();
        game.Stage.Log.Listener = static _ => { };
        Director.service.OpenCustomerService();
        Assert.Equal("No browser on this computer could open the page.", game.Message?.Text);
    }

    [Fact]
    public void An_attack_has_a_screen_of_its_own()
    {
        SystemUI.ErrorMessage(RESULT_CODE.UNDER_ATTACK);
        Assert.Null(game.Message);
        var screen = SystemUI.canvas.Object.GetInChildren<UISys_InvadedMessage>()!;
        Assert.DoesNotContain("18", screen.Object.Get<Scope>()!.Find<Text>("_desc")!.Value);
        Director.ui.OnClickBackButton();
        Assert.Equal((false, "title"), (screen.isShow, TakeWay()));
    }

    [Fact]
    public void All_messages_speak_all_languages()
    {
        foreach (string language in new[] { "English", "Korean" })
        {
            game.Dispose();
            game = new TestGame(language: language);
            foreach (var code in Enum.GetValues<RESULT_CODE>())
            {
                SystemUI.ErrorMessage(code);
                Assert.DoesNotContain("_", $"{game.Message}");
                SystemUI.CloseAllMessages();
            }
        }
    }

    [Fact]
    public void A_ban_tells_its_end_in_the_time_of_the_player()
    {
        GameContext.Of<ServerClock>().Zone = TimeZoneInfo.CreateCustomTimeZone("Seoul", TimeSpan.FromHours(9), null, null);
        SystemUI.ShowBanMsg(new Packet.Account.AnsLogin { result = RESULT_CODE.ACC_BAN });
        Assert.Equal("This account is suspended until 01/01/1970 09:00.", game.Message!.Value.Text);
        SystemUI.ShowBanMsg(new Packet.Account.AnsLogin { result = RESULT_CODE.ACC_FULLBAN });
        Assert.Equal("Account closed", game.Message!.Value.Title);
    }

    [Fact]
    public void Logging_out_forgets_how_the_player_signed_in()
    {
        (Action Dialog, bool OfServicesToo)[] cases =
        [
            (SystemUI.PlatformLogOut, true),
            (SystemUI.GuestLogOut, false),
            (SystemUI.DeleteAccountConfirmation, true),
            (SystemUI.RestartBanAppAction, true),
        ];
        Services.Google.Identity = "ann";
        foreach (var (dialog, ofServicesToo) in cases)
        {
            Services.Google.SignIn(silently: true, static _ => { });
            game.Stage.RunFrames(2);
            Account.connectAccountPlatforms = [PLATFORM_TYPE.FACEBOOK];
            Account.SetConnectAccountPlatformNames();
            Account.connectAccountPlatforms = []; // as in a run without a login
            Account.SetPlatformLogOut("false");
            Account.SetGuestId("guest");

            dialog();
            Press(ok: true);
            Assert.Equal("title", TakeWay());
            Assert.Equal(("true", ""), (Account.GetPlatformLogOut(), Account.GetGuestId()));
            Assert.Empty(Account.GetConnectAccountPlatformNames());
            Assert.NotEqual(ofServicesToo, Services.Google.IsSignedIn);
        }
    }

    [Fact]
    public void The_account_of_a_service_can_be_loaded_in_place_of_this_one()
    {
        Account.connectAccountPlatforms = [PLATFORM_TYPE.FACEBOOK];
        Account.SetConnectAccountPlatformNames();
        SystemUI.ConnectionPlatformSame(PLATFORM_TYPE.GOOGLE);
        Press(ok: false);
        Assert.Equal([PLATFORM_TYPE.FACEBOOK], Account.GetConnectAccountPlatformNames());

        SystemUI.ConnectionPlatformSame(PLATFORM_TYPE.GOOGLE);
        Press(ok: true);
        Assert.Equal([PLATFORM_TYPE.GOOGLE], Account.GetConnectAccountPlatformNames());
        Assert.Equal((PLATFORM_TYPE.GOOGLE, "Town loaded"), (Account.GetChangeLoadAccount(), game.Message?.Title));
        Press(ok: true);
        Assert.Equal("title", TakeWay());
    }

    [Fact]
    public void The_title_speaks_a_new_language_at_once()
    {
        int refreshed = 0;
        SystemUI.ShowSignUp();
        SystemUI.LanguageChange(() => refreshed++, "Korean");
        Press(ok: false);
        Assert.Equal((1, "English", ""), (refreshed, Options.language, TakeWay()));

        SystemUI.LanguageChange(() => refreshed++, "Korean");
        Press(ok: true);
        Assert.Equal((2, "Korean", "title"), (refreshed, Options.language, TakeWay()));
        var question = SystemUI.canvas.Object.GetInChildren<UISys_SignUp>()!.Object.GetInChildren<UILocalizationText>()!;
        Assert.Equal(LocalHelper.GetText(question.textSID), question.Object.Get<Text>()!.Value);
        Assert.Equal("확인", LocalHelper.GetText("COMMON_CONFIRM"));
    }

    /// <summary>Presses a button of the message, if there is one.</summary>
    void Press(bool ok)
    {
        if (game.Message is null)
            return;
        var box = SystemUI.canvas.Object.GetInChildren<UISys_MessageBox>()!.Object.Get<Scope>()!;
        var only = box.Find<Button>("_confirm")!;
        (only.Object.Active ? only : box.Find<Button>(ok ? "_ok" : "_cancel")!).Clicked!();
    }
}
