/*
 * Plays the sign-in of the game against a scripted server and scripted sign-in services. A test
 * sets what is saved and how the services behave, starts a sign-in through Account, and calls
 * TakeWay to learn which request or page came of it. TakeWay also clears the posts, pages and
 * messages, so a test that looks at a message must do so before calling it. Handlers such as
 * PCK_AccountLogin are sometimes called directly, to play a server answer without queueing one.
 */
using static Orvo.Game.PLATFORM_TYPE;

namespace Orvo.Game.Tests;

/// <summary>Tests how the game chooses a way to sign in, and what it remembers of it.</summary>
public sealed class AccountPlatformTests : IDisposable
{
    readonly TestGame game = new(language: "English");

    /// <summary>
    /// A request without a queued answer is refused with ERROR. This ends a sign-in at its first
    /// request, whose path then tells which way was taken.
    /// </summary>
    readonly ScriptedServer server = new() { Otherwise = ScriptedServer.Refusal(RESULT_CODE.ERROR) };

    public void Dispose()
    {
        server.Dispose();
        game.Dispose();
    }

    static AccountPlatform Account => Director.accountPlatform;
    static SignInServices Services => GameContext.Of<SignInServices>();

    /// <summary>Returns what the game has done to sign in: asked the server, the player, or nobody.</summary>
    string TakeWay()
    {
        game.Stage.RunFrames(5);
        // The last request counts and goes before an open page. The range cuts off "acc/" and
        // ".orvo", so "acc/login_fb.orvo" becomes "login_fb".
        string way = server.TakePosts() is [.., var request] ? request.Path[4..^5]
            : Find<UISys_SignUp>() is { isShow: true } ? "ask the player"
            : Find<UISys_Login>() is { isShow: true } ? "ask for an id" : "";
        // What is left open here would be taken for the result of the next step.
        Find<UISys_SignUp>()?.Hide();
        Find<UISys_Login>()?.Hide();
        SystemUI.CloseAllMessages();
        return way;
    }

    /// <summary>
    /// The result is null as long as the page has not been created, so callers must allow for that.
    /// </summary>
    static T? Find<T>() where T : UIPage => SystemUI.canvas.Object.GetInChildren<T>();

    void Save(params PLATFORM_TYPE[] platforms)
    {
        // Logging out first wipes what an earlier case saved, the guest id included. With
        // platforms to save, the mark is then set back to "false", otherwise they would count as
        // logged out. Without platforms it stays "true".
        Account.SetPlatformLogOut("true");
        Account.connectAccountPlatforms = [.. platforms];
        Account.SetConnectAccountPlatformNames();
        if (platforms.Length > 0)
            Account.SetPlatformLogOut("false");
    }

    /// <summary>
    /// A platform chosen by the player goes first, then the one whose account is to be loaded, then
    /// the saved ones. A linked service that refuses gives way to another: with Google and Facebook
    /// saved and Facebook to load, a refusal by Facebook leads to login_google, and only a refusal
    /// by both leads to the question.
    /// </summary>
    [Fact]
    public void The_way_to_sign_in_follows_from_what_was_saved()
    {
        (PLATFORM_TYPE[] Saved, PLATFORM_TYPE Load, PLATFORM_TYPE Chosen, string Refuses, string Way)[] cases =
        [
            ([], NONE, NONE, "", "login_google"), // a first start
            ([], NONE, NONE, "Google", "ask the player"),
            ([GOOGLE, FACEBOOK], NONE, NONE, "", "login_google"),
            ([GOOGLE, FACEBOOK], FACEBOOK, NONE, "", "login_fb"),
            ([GOOGLE, FACEBOOK], FACEBOOK, NONE, "Facebook", "login_google"),
            ([GOOGLE, FACEBOOK], FACEBOOK, NONE, "Google Facebook", "ask the player"),
            ([GOOGLE, GUEST], NONE, NONE, "Google", "ask the player"), // the guest is another device's
            ([GAME_CENTER], NONE, NONE, "", "regist_guest"),
            ([GOOGLE], NONE, FACEBOOK, "", "login_fb"),
            ([GOOGLE], NONE, GUEST, "", ""),
            ([GUEST], NONE, GAME_CENTER, "", "ask the player"), // no desktop can prove a Game Center player
        ];
        foreach (var (saved, load, chosen, refuses, way) in cases)
        {
            Save(saved);
            Account.SetChangeLoadAccount(load);
            Account.changePlatformType = chosen;
            // A service that is still signed in from the case before could answer without looking
            // at its new Identity.
            Services.Google.SignOut();
            Services.Facebook.SignOut();
            // A null Identity makes the service refuse, while a text is the proof that it hands
            // over.
            Services.Google.Identity = refuses.Contains("Google") ? null : "ann";
            Services.Facebook.Identity = refuses.Contains("Facebook") ? null : "ann";
            Services.GameCenter.Identity = "ann";
            Account.LoginConditionCheck();
            // Refuses is on both sides only to show in the message which case has failed.
            Assert.Equal((refuses, way), (refuses, TakeWay()));
            // The choice holds for one sign-in. If it stayed, it would decide the next check as
            // well.
            Assert.Equal(NONE, Account.changePlatformType);
        }
    }

    /// <summary>A town that was begun as a guest's can be linked to a service, and then be played on another device.</summary>
    [Theory]
    [InlineData("g-1", "login_guest")]
    [InlineData("", "ask the player")]
    public void While_a_service_does_not_answer_only_a_known_guest_is_signed_in(string guest, string way)
    {
        Save(GUEST, GOOGLE);
        // This must come after Save, which clears the guest id.
        Account.SetGuestId(guest);
        Account.LoginConditionCheck();
        Assert.Equal(way, TakeWay());
        new AccountPlatform().LoginConditionCheck(); // the next start
        // The second object has only the saved state to go by, so the same result shows that the
        // first attempt did not spoil it.
        Assert.Equal(way, TakeWay());
    }

    [Fact]
    public void A_guest_comes_back_until_they_log_out()
    {
        DataTables.LoadAll();
        Packet.Account.AnsUserInfo? player = null;
        Account.InitPlatformUser(answer => player = answer);
        // The server refuses each request here, and the test then hands the good answer to the
        // handler itself. The steps must come in this order: register, log in with the new id,
        // fetch the player with init2.
        Account.GuestLoginStart();
        Assert.Equal("regist_guest", TakeWay());
        Account.PCK_AccountRegist(new() { result = RESULT_CODE.SUCCESS, id = "g-1" }, GUEST, null);
        Assert.Equal("login_guest", TakeWay());
        // 86400 seconds is one full day after the start of 1970, so the year below is 1970 in
        // every time zone.
        Account.PCK_AccountLogin(new() { result = RESULT_CODE.SUCCESS, now = 86400, platforms = [GUEST] }, GUEST, null);
        Assert.Equal("init2", TakeWay());
        Assert.Equal((GUEST, 1970), (Account.currentPlatformType, NetTimer.NowDateTime().Year));
        Assert.NotNull(player);

        // A new object stands for a restart and must find the guest id in what was saved.
        var nextRun = new AccountPlatform();
        nextRun.LoginConditionCheck();
        Assert.Equal(("login_guest", "g-1"), (TakeWay(), nextRun.GetGuestId()));
        // Logging out drops the guest id too, so the next check has nobody to sign in and asks.
        nextRun.SetPlatformLogOut("true");
        nextRun.LoginConditionCheck();
        Assert.Equal(("ask the player", ""), (TakeWay(), nextRun.GetGuestId()));
    }

    /// <summary>
    /// The platform decides what a missing account means: a guest is registered anew, while a typed
    /// id is asked for again. Other errors start nothing further.
    /// </summary>
    [Fact]
    public void A_refused_login_goes_on_in_its_own_way()
    {
        (RESULT_CODE Result, PLATFORM_TYPE Platform, string Way)[] cases =
        [
            (RESULT_CODE.NO_ACCOUNT, GUEST, "regist_guest"),
            (RESULT_CODE.NO_ACCOUNT, NONE, "ask for an id"),
            (RESULT_CODE.ERROR, GUEST, ""), // the player was told already
        ];
        foreach (var (result, platform, way) in cases)
        {
            Account.PCK_AccountLogin(new() { result = result }, platform, null);
            Assert.Equal((result, way), (result, TakeWay()));
        }
        // With typed ids allowed, the check opens the id page without trying a service first.
        Services.TakesTypedIds = true;
        Account.LoginConditionCheck();
        Assert.Equal("ask for an id", TakeWay());
    }

    [Fact]
    public void A_service_explains_its_refusal_only_to_who_asked_for_it()
    {
        Account.LoginConditionCheck();
        // Frames are run directly here, because TakeWay would close the message before it can be
        // checked.
        game.Stage.RunFrames(5);
        Assert.Null(game.Message);
        // False asks for a sign-in with the service, true for linking it to the present account.
        Account.AccountPlatformGoogleConnect(false);
        game.Stage.RunFrames(5);
        Assert.Equal("Not signed in", game.Message?.Title);

        Services.Google.Identity = ""; // known there, but without a proof for the game server
        Account.AccountPlatformGoogleConnect(false);
        game.Stage.RunFrames(5);
        Assert.Equal("Sign-in failed", game.Message?.Title);
        // A sign-in without a proof must not linger, or the service would pass for signed in.
        Assert.False(Services.Google.IsSignedIn);
    }

    static Packet.Account.AnsLogin Linked(params PLATFORM_TYPE[] platforms) => new() { cookie = "listed", platforms = platforms };

    [Fact]
    public void A_service_is_linked_unless_it_has_an_account_of_its_own()
    {
        DataTables.LoadAll();
        (Packet.cookie, Services.Google.Identity) = ("mine", "ann");
        // Linking takes two requests. The first lists the platforms of the account that the
        // service already has, and an empty list lets the second one link it. The second carries
        // the cookie from the first answer, hence "listed" after "mine".
        server.Answer(Linked(), Linked(GUEST, GOOGLE));
        Account.AccountPlatformGoogleConnect(true);
        Assert.Equal(
            [
                "acc/conn_google/list.orvo COOKIE=mine AUTHTOKEN=ann COOKIE=mine",
                "acc/conn_google.orvo COOKIE=listed AUTHTOKEN=ann COOKIE=listed",
            ],
            server.TakePosts().Select(post => post.ToString()));
        Assert.Equal([GUEST, GOOGLE], Account.GetConnectAccountPlatformNames());
        Assert.Equal(LocalHelper.GetText("ACCOUNT_TITLE_CONNECT_SUCCESS"), game.Message?.Title);

        // Now the list names Google, so the service has an account. Linking stops after one
        // request and the player is offered that account instead.
        server.Answer(Linked(GOOGLE));
        Account.AccountPlatformGoogleConnect(true);
        Assert.Single(server.TakePosts());
        Assert.Equal(LocalHelper.GetText("ACCOUNT_TITLE_LOAD"), game.Message?.Title);
    }

    /// <summary>
    /// Each result has its own title, so an error or a guild membership can't be mistaken for a
    /// finished deletion.
    /// </summary>
    [Theory]
    [InlineData(RESULT_CODE.SUCCESS, "GAMEPOPUP_SIGNOUT_TITLE_COMPLETE")]
    [InlineData(RESULT_CODE.ERROR, "SYSTEMPOPUP_TITLE_DIFFDATA")]
    [InlineData(RESULT_CODE.CANNOT_UNREGIST_GUILD_MEMBER, "GAMEPOPUP_OPTION_TITLE_SIGNOUT")]
    public void A_deletion_is_confirmed_only_when_the_server_has_taken_it(RESULT_CODE result, string title)
    {
        server.Answer(new PacketAnsWeb { result = result, cookie = "c" });
        Account.RequestUnregister("", isCancel: false);
        Assert.Equal("acc/unreg.orvo", server.TakePosts().Single().Path);
        Assert.Equal(LocalHelper.GetText(title), game.Message?.Title);
    }

    [Fact]
    public void No_sign_in_goes_round_in_circles()
    {
        var unknown = new PacketAnsWeb { result = RESULT_CODE.NO_ACCOUNT };
        // Login fails, registration gives g-2, and the login with g-2 fails as well. A game that
        // registered again after that would send more than three requests.
        server.Answer(unknown, new Packet.Account.AnsRegist { id = "g-2" }, unknown);
        Account.RequestPlatformLogin("g-1", GUEST);
        Assert.Equal(3, server.TakePosts().Count);
        Assert.Equal(LocalHelper.GetText("ACCOUNT_FAIL_LOGIN_TITLE"), game.Message?.Title);

        (Services.Facebook.Identity, Services.Facebook.Failures) = ("ann", 5);
        Account.AccountPlatformFacebookConnect(false);
        // One sign-in tries Facebook three times: 5 failures less 3 leaves 2 and no request. The
        // next one uses up those 2 and succeeds at its third try.
        Assert.Equal(("", 2), (TakeWay(), Services.Facebook.Failures));
        Account.AccountPlatformFacebookConnect(false);
        Assert.Equal("login_fb", TakeWay());
    }

    [Fact]
    public void Facebook_is_started_by_whoever_needs_it_and_its_screens_stop_the_game()
    {
        var facebook = Services.Facebook;
        (facebook.Identity, facebook.CanStart) = ("ann", false);
        // This first start fails, so the connects below have to start Facebook themselves.
        facebook.Initialize(() => { });
        Account.AccountPlatformFacebookConnect(false);
        // The title stands first in the tuple because it is evaluated first, before TakeWay closes
        // the message.
        Assert.Equal((LocalHelper.GetText("SYSTEMPOPUP_TITLE_CONNECTERROR"), ""), (game.Message?.Title, TakeWay()));

        facebook.CanStart = true;
        Account.AccountPlatformFacebookConnect(false);
        // The clock stands still as soon as the Facebook screen opens, before a frame has run.
        // TakeWay then runs frames, which go on at scale 0, and the clock is read after it to see
        // it running again.
        Assert.Equal(0, game.Stage.Clock.Scale);
        Assert.Equal(("login_fb", 1), (TakeWay(), game.Stage.Clock.Scale));
    }

    [Theory]
    [InlineData("opened", "installed", "opened")]
    [InlineData(null, "installed", "installed")]
    public void A_start_hears_of_the_link_that_has_brought_the_player(string? opened, string? installed, string heard)
    {
        var facebook = Services.Facebook;
        // The early start has to fail, so that the links set below are in place when
        // Account.Initialize starts Facebook.
        facebook.CanStart = false;
        facebook.Initialize(() => { });
        (facebook.CanStart, facebook.AppLink, facebook.DeferredAppLink) = (true, opened, installed);
        Account.Initialize();
        // The link that opened the game wins over the one from the installation. The latter is
        // cleared in both cases, so it can't turn up again later.
        Assert.Equal((heard, null), (Account.appLink, facebook.DeferredAppLink));
    }

    [Fact]
    public void A_sign_in_that_was_overtaken_goes_no_further_but_keeps_its_guest()
    {
        server.Answer(new Packet.Account.AnsRegist { id = "g-1" });
        Account.GuestLoginStart();
        // StartOver makes the running sign-in out of date before its answer is handled. The new id
        // is still stored, but no login_guest follows, so regist_guest remains the last request.
        Account.passes.StartOver();
        Assert.Equal(("regist_guest", "g-1"), (TakeWay(), Account.GetGuestId()));
    }
}
