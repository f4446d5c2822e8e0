using static Orvo.Game.PLATFORM_TYPE;

namespace Orvo.Game.Tests;

/// <summary>How the game chooses a way to sign in, and what it remembers of it.</summary>
public sealed class AccountPlatformTests : IDisposable
{
    readonly TestGame game = new(language: "English");

    public void Dispose() => game.Dispose();

    static AccountPlatform Account => Director.accountPlatform;
    static SignInServices Services => GameContext.Of<SignInServices>();

    /// <summary>What the game has done to sign in: asked the server, the player, or nobody.</summary>
    string TakeWay()
    {
        game.Stage.RunFrames(5);
        string way = game.Log.FindLast(static line => line.StartsWith("No server was asked to ")) is { } request
            ? request["No server was asked to ".Length..^1]
            : Find<UISys_SignUp>() is { isShow: true } ? "ask the player"
            : Find<UISys_Login>() is { isShow: true } ? "ask for an id" : "";
        game.Log.Clear();
        Find<UISys_SignUp>()?.Hide();
        Find<UISys_Login>()?.Hide();
        SystemUI.CloseAllMessages();
        return way;
    }

    static T? Find<T>() where T : UIPage => SystemUI.canvas.Object.GetInChildren<T>();

    void Save(params PLATFORM_TYPE[] platforms)
    {
        Account.SetPlatformLogOut("true");
        Account.connectAccountPlatforms = [.. platforms];
        Account.SetConnectAccountPlatformNames();
        if (platforms.Length > 0)
            Account.SetPlatformLogOut("false");
    }

    [Fact]
    public void The_way_to_sign_in_follows_from_what_was_saved()
    {
        (PLATFORM_TYPE[] Saved, PLATFORM_TYPE Load, PLATFORM_TYPE Chosen, string Refuses, string Way)[] cases =
        [
            ([], NONE, NONE, "", "log in as GOOGLE"), // a first start
            ([], NONE, NONE, "Google", "ask the player"),
            ([GOOGLE, FACEBOOK], NONE, NONE, "", "log in as GOOGLE"),
            ([GOOGLE, FACEBOOK], FACEBOOK, NONE, "", "log in as FACEBOOK"),
            ([GOOGLE, FACEBOOK], FACEBOOK, NONE, "Facebook", "log in as GOOGLE"),
            ([GOOGLE, FACEBOOK], FACEBOOK, NONE, "Google Facebook", "ask the player"),
            ([GOOGLE, GUEST], NONE, NONE, "Google", "register as GUEST"),
            ([GAME_CENTER], NONE, NONE, "", "register as GUEST"),
            ([GOOGLE], NONE, FACEBOOK, "", "log in as FACEBOOK"),
            ([GOOGLE], NONE, GUEST, "", ""),
            ([GUEST], NONE, GAME_CENTER, "", "register as GUEST"), // no desktop can prove a Game Center player
        ];
        foreach (var (saved, load, chosen, refuses, way) in cases)
        {
            Save(saved);
            Account.SetChangeLoadAccount(load);
            Account.changePlatformType = chosen;
            Services.Google.SignOut();
            Services.Facebook.SignOut();
            Services.Google.Identity = refuses.Contains("Google") ? null : "ann";
            Services.Facebook.Identity = refuses.Contains("Facebook") ? null : "ann";
            Services.GameCenter.Identity = "ann";
            Account.LoginConditionCheck();
            Assert.Equal((refuses, way), (refuses, TakeWay()));
            Assert.Equal(NONE, Account.changePlatformType);
        }
    }

    [Fact]
    public void A_guest_comes_back_until_they_log_out()
    {
        Packet.Account.AnsUserInfo? player = null;
        Account.InitPlatformUser(answer => player = answer);
        Account.GuestLoginStart();
        Assert.Equal("register as GUEST", TakeWay());
        Account.PCK_AccountRegist(new() { result = RESULT_CODE.SUCCESS, id = "g-1" }, GUEST, null);
        Assert.Equal("log in as GUEST", TakeWay());
        Account.PCK_AccountLogin(new() { result = RESULT_CODE.SUCCESS, now = 86400, platforms = [GUEST] }, GUEST, null);
        Assert.Equal("get the player's state", TakeWay());
        Assert.Equal((GUEST, 1970), (Account.currentPlatformType, NetTimer.NowDateTime().Year));
        Assert.NotNull(player);

        var nextRun = new AccountPlatform();
        nextRun.LoginConditionCheck();
        Assert.Equal(("log in as GUEST", "g-1"), (TakeWay(), nextRun.GetGuestId()));
        nextRun.SetPlatformLogOut("true");
        nextRun.LoginConditionCheck();
        Assert.Equal(("ask the player", ""), (TakeWay(), nextRun.GetGuestId()));
    }

    [Fact]
    public void A_refused_login_goes_on_in_its_own_way()
    {
        (RESULT_CODE Result, PLATFORM_TYPE Platform, string Way)[] cases =
        [
            (RESULT_CODE.NO_ACCOUNT, GUEST, "register as GUEST"),
            (RESULT_CODE.NO_ACCOUNT, NONE, "ask for an id"),
            (RESULT_CODE.ERROR, GUEST, ""), // the player was told already
        ];
        foreach (var (result, platform, way) in cases)
        {
            Account.PCK_AccountLogin(new() { result = result }, platform, null);
            Assert.Equal((result, way), (result, TakeWay()));
        }
        Services.TakesTypedIds = true;
        Account.LoginConditionCheck();
        Assert.Equal("ask for an id", TakeWay());
    }

    [Fact]
    public void A_service_explains_its_refusal_only_to_who_asked_for_it()
    {
        Account.LoginConditionCheck();
        game.Stage.RunFrames(5);
        Assert.Null(game.Message);
        Account.AccountPlatformGoogleConnect(false);
        game.Stage.RunFrames(5);
        Assert.Equal("Not signed in", game.Message?.Title);

        Services.Google.Identity = ""; // known there, but without a proof for the game server
        Account.AccountPlatformGoogleConnect(false);
        game.Stage.RunFrames(5);
        Assert.Equal("Sign-in failed", game.Message?.Title);
        Assert.False(Services.Google.IsSignedIn);
    }
}
