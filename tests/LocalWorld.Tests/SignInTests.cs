using Orvo.Game;
using Orvo.Runtime;
using static Orvo.Game.PLATFORM_TYPE;

namespace Orvo.LocalWorld.Tests;

/// <summary>Tests every way from the title to the town on the real servers.</summary>
public class SignInTests
{
    static AccountPlatform Platform => Director.accountPlatform;
    static SignInServices Services => GameContext.Of<SignInServices>();

    static int Logins => GameContext.Of<Reports>().All.Count(report => report == "attribution signin");

    [Fact]
    public void A_guest_gets_a_town_and_finds_it_again()
    {
        using var game = PlayedGame.SignedIn("coins=77");
        long uid = Director.my!.uid;
        Assert.Equal((77, 1, GUEST), (Director.my.zephCoin, Director.my.hqLevel, Platform.currentPlatformType));
        int buildings = Director.my.buildings.Count;
        game.StartAgain();
        Assert.Equal((true, uid, buildings), (PlayedGame.IsInTown, Director.my.uid, Director.my.buildings.Count));
        Assert.DoesNotContain(game.Game.Log, line => line.Contains("Exception"));
    }

    [Fact]
    public void The_next_login_opens_the_chat_although_its_line_was_down()
    {
        using var game = PlayedGame.SignedIn();
        game.RunUntil(() => Director.clientNet.isOpen);
        game.World.Conditions.Now = new() { IsChatDown = true };
        Director.clientNet.SendGeneralChatMessage("Ahoy");
        game.RunUntil(() => Director.clientNet.socketState == SocketState.Reconnecting);
        game.World.Conditions.Now = new();
        game.StartAgain();
        game.RunUntil(() => Director.clientNet.isOpen);
    }

    /// <summary>
    /// Otherwise it would greet the guild when the servers are back, and the channel of the next login would do so again.
    /// </summary>
    [Fact]
    public void The_chat_ends_with_a_broken_line_and_on_the_way_to_the_title()
    {
        using var game = PlayedGame.SignedIn("guild=Puffins");
        game.RunUntil(() => Director.clientNet.isOpen);
        Director.ExcutionKickOut();
        game.RunUntil(() => Director.curSceneKey == OrvoC.Scenes.Title && !Director.sceneChanging);
        Assert.True(Director.clientNet.isClosed);

        game.Start();
        game.RunUntil(() => Greetings() > 0);
        Assert.Equal(1, Greetings()); // none is left of the login before

        game.World.Conditions.Now = new() { Line = LineState.Down };
        Packet.Building.ReqTownInfo.Send(null);
        game.RunUntil(() => game.Shows("SYSTEMPOPUP_TITLE_DISCONNECT"));
        Director.clientNet.KeepOpen(); // as a town does that is still opening
        Assert.True(Director.clientNet.isClosed);

        static int Greetings()
        {
            int count = 0;
            Director.guildChat.TellLast(
                9, static line => line.message == ChatHelper.GenMsg_Guild_Connect(), (_, _, _, _, _, _) => count++);
            return count;
        }
    }

    [Fact]
    public void A_linked_service_leads_back_to_the_town_after_a_log_out()
    {
        using var game = PlayedGame.SignedIn();
        long first = Director.my!.uid;
        Services.Facebook.Identity = "ann";
        Platform.AccountPlatformFacebookConnect(true);
        game.RunUntil(() => game.Shows("ACCOUNT_TITLE_CONNECT_SUCCESS"));
        Platform.SetPlatformLogOut("true");
        game.StartAgain();
        Assert.NotEqual(first, Director.my.uid);

        Platform.AccountPlatformFacebookConnect(true);
        game.RunUntil(() => game.Shows("ACCOUNT_TITLE_LOAD"));
        game.Confirm();
        game.StartAgain();
        Assert.Equal((first, FACEBOOK), (Director.my.uid, Platform.currentPlatformType));
    }

    [Fact]
    public void Whoever_changes_to_another_account_chats_as_that_one()
    {
        using var game = PlayedGame.SignedIn();
        long first = Director.my!.uid;
        Assert.Equal((first, ChatHelper.OwnerType.MY), Say("ahoy"));
        Platform.SetPlatformLogOut("true");
        game.StartAgain();
        game.SignIn();
        Assert.NotEqual(first, Director.my.uid);
        Assert.Equal((Director.my.uid, ChatHelper.OwnerType.MY), Say("and again"));

        (long, ChatHelper.OwnerType) Say(string text)
        {
            ChatMessage? line = null;
            game.RunUntil(() => Director.clientNet.isOpen);
            Director.clientNet.SendGeneralChatMessage(text);
            game.RunUntil(() => (line = Director.generalChat.PopMessage())?.message == text);
            return (line!.uid, line.ownerType);
        }
    }

    [Fact]
    public void The_options_link_a_guest_and_only_then_let_him_delete_his_account()
    {
        using var game = PlayedGame.SignedIn();
        GameContext.Of<DeviceLocale>().Country = "KR";
        Director.ui.Show("ui_optionN");
        var tab = Director.ui.GetUI("ui_optionN")!.GetUIComponent<UI2D_Option_Account>("account")!;
        tab.Show(true);
        Assert.Equal((true, false), (Find("bt_facebook").IsUsable, Find("bt_deleteAccount").IsUsable));
        string guestsWarning = Asks("bt_logout");

        Services.Facebook.Identity = "ann";
        Find("bt_facebook").Clicked!();
        game.RunUntil(() => game.Shows("ACCOUNT_TITLE_CONNECT_SUCCESS"));
        game.Confirm();
        Assert.Equal((false, true), (Find("bt_facebook").IsUsable, Find("bt_deleteAccount").IsUsable));
        Assert.Distinct([guestsWarning, Asks("bt_logout"), Asks("bt_deleteAccount")]);
        Assert.True(PlayedGame.IsInTown);

        Runtime.Button Find(string name) => tab.GetUIComponent<Runtime.Button>(name)!;

        string Asks(string button)
        {
            Find(button).Clicked!();
            string question = game.Game.Message!.ToString()!;
            SystemUI.CloseAllMessages();
            return question;
        }
    }

    /// <summary>The second click of a double click would be told that the service belongs to another town.</summary>
    [Fact]
    public void Nothing_can_be_pressed_while_a_service_is_being_linked()
    {
        using var game = PlayedGame.SignedIn();
        Services.Facebook.Identity = "ann";
        Platform.AccountPlatformFacebookConnect(true);
        game.RunUntil(() => Services.Facebook.IsSignedIn);
        while (!game.Shows("ACCOUNT_TITLE_CONNECT_SUCCESS"))
        {
            Assert.True(SystemUI.isWaiting);
            game.Game.Stage.RunFrame();
        }
    }

    [Fact]
    public void An_account_that_waits_to_be_deleted_can_be_kept()
    {
        using var game = new PlayedGame(() => Services.Google.Identity = "ann");
        game.SignIn();
        long uid = Director.my!.uid;
        Platform.RequestUnregister(Packet.cookie, isCancel: false);
        game.RunUntil(() => game.Shows("GAMEPOPUP_SIGNOUT_TITLE_COMPLETE"));
        game.StartAgain();
        Assert.True(game.Shows("GAMEPOPUP_SIGNOUT_TITLE_CANCEL"));
        game.Confirm();
        game.RunUntil(() => game.Shows("GAMEPOPUP_SIGNOUT_TITLE_RESTORE"));
        game.Confirm();
        game.SignIn();
        Assert.Equal((uid, GOOGLE), (Director.my.uid, Platform.currentPlatformType));
    }

    [Fact]
    public void Whatever_stops_a_login_is_told_and_leaves_a_way_on()
    {
        using var game = PlayedGame.SignedIn();
        long uid = Director.my!.uid;
        (string Order, string Title)[] cases =
        [
            ("status=S", "ACCOUNT_TITLE_SLEEP"), ("status=P", "ACCOUNT_TITLE_RESTRICT"),
            ("fail=ERROR:acc/init2", "SYSTEMPOPUP_TITLE_DIFFDATA"),
            ("fail=DUP_NICK:acc/login", "SYSTEMPOPUP_TITLE_CONNECTERROR"), // a code that has no message of its own
        ];
        foreach (var (order, title) in cases)
        {
            game.World.Order(order);
            game.StartAgain();
            Assert.True(game.Shows(title), $"{order}: {game.Game.Message}");
            game.World.Order("status=N");
            game.Confirm();
            game.SignIn();
            Assert.Equal(uid, Director.my.uid);
        }
    }

    [Fact]
    public void A_title_that_starts_over_at_any_moment_signs_in_once()
    {
        using var game = PlayedGame.SignedIn();
        for (int steps = 0; ; steps += 3)
        {
            SystemUI.GoToTitleScene();
            game.RunUntil(() => Director.curSceneKey == OrvoC.Scenes.Title && !Director.sceneChanging);
            int before = Logins;
            double moment = game.Game.Stage.Clock.Time + steps * 0.1;
            game.RunUntil(() => game.Game.Stage.Clock.Time >= moment || Logins > before);
            if (Logins > before)
                break;
            SystemUI.GoToTitleScene();
            game.RunUntil(() => Director.sceneChanging);
            game.Game.Stage.RunFrames(3);
            before = Logins;
            game.SignIn();
            game.Flush();
            Assert.Equal((steps, 1, true), (steps, Logins - before, PlayedGame.IsInTown));
        }
    }

    [Fact]
    public void A_damaged_package_is_told_and_fetched_anew()
    {
        using var game = new PlayedGame();
        game.RunUntil(() => game.Shows("SYSTEM_PATH_TITLE_DOWNLOAD"));
        game.Confirm();
        game.RunUntil(() => PlayedGame.IsAskedToSignUp);
        File.WriteAllText(ServedGame.DeviceFile("packages/buildings.qzp"), "no package");
        game.Start();
        Assert.True(game.Shows("SYSTEMPOPUP_TITLE_DATAERROR"));
        game.StartAgain();
        Assert.True(PlayedGame.IsInTown);
    }

    /// <summary>A served world may be restarted with other tables while games run.</summary>
    [Fact]
    public void New_tables_for_a_running_game_wait_for_its_next_start()
    {
        using var game = PlayedGame.SignedIn();
        var own = new FILE.Resource();
        own.FromJson(FileHelper.ReadFile(Kernel.service.pathResourcesFile));
        own.FindPackage("packages/datatables.qzp")!.Hash = "that of older ones";
        FileHelper.WriteFile(Kernel.service.pathResourcesFile, own.ToJsonBuffer());
        SystemUI.GoToTitleScene();
        game.RunUntil(() => game.Shows("SYSTEM_PATH_TITLE_DOWNLOAD"));
        game.Confirm();
        game.RunUntil(() => game.Game.Message is not null);
        Assert.Equal(LocalHelper.GetText("SYSTEM_PATH_DESC_RESTART"), game.Game.Message!.Value.Text);
        game.Confirm();
        Assert.True(game.Game.Stage.IsEnding);
    }
}
