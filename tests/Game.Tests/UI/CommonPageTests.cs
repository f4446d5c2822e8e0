/*
 * Checks the windows shared by the whole game: the message box, the reward popup, toasts, review,
 * coupon, options and nickname dialogs, and how popups, pages and the resource bar are stacked.
 * The tests press controls by name, let the town run where time matters, and answer requests
 * through town.Line. Callbacks write into the list told, so its entries and their order show what
 * ran and when.
 */
using System.Numerics;
using Orvo.Runtime;
using static Orvo.Game.OrvoC.PopupTypes;
using static Orvo.Game.Tests.TestTown;

namespace Orvo.Game.Tests;

public sealed class CommonPageTests : IDisposable
{
    readonly TestTown town = new();
    /// <summary>
    /// Shared by the callbacks of one test; xUnit makes a new instance, and with it an empty list,
    /// for the next.
    /// </summary>
    readonly List<string> told = [];

    public void Dispose() => town.Dispose();

    static UIBase Box => Director.ui.GetUI("ui_gamePopup")!;

    /// <summary>
    /// Each way out of the box leaves its own entry: button 1 "ok", button 2 "no" and the back key
    /// "closed". The "ok" entry also holds the title that the box shows while the action runs,
    /// which tells whether the message below had already come back.
    /// </summary>
    MessageBoxParam Message(string title, OrvoC.PopupTypes type = OKCANCEL) => new()
    {
        title = title,
        popupType = type,
        button1Action = () => told.Add($"{title}.ok before {(Box.isShow ? Box.Reads("txt_title") : "nothing")}"),
        button2Action = () => told.Add($"{title}.no"),
        cancelAction = () => told.Add($"{title}.closed"),
    };

    [Fact]
    public void A_question_stays_above_popups_that_open_later_and_keeps_the_back_key()
    {
        Director.ui.Show("ui_credit");
        Director.ui.MessageBox(Message("Sell?"));
        foreach (string later in (string[])["ui_quest", "ui_lvUpPopup"])
        {
            Director.ui.Show(later);
            // The last child is drawn in front, so the box must be moved there again after each
            // popup that opens.
            Assert.Same(Box.Object, Box.Object.Parent!.Children[^1]);
        }
        // The back key goes to the question first, though two popups opened after it. The second
        // press closes the newest popup and leaves ui_credit open.
        Director.ui.OnClickBackButton();
        Assert.Equal(["Sell?.closed"], told);
        Director.ui.OnClickBackButton();
        Assert.Equal((true, false), (Director.ui.IsShow("ui_credit"), Director.ui.IsShow("ui_lvUpPopup")));
    }

    [Fact]
    public void A_question_stays_above_the_resource_bar()
    {
        Director.ui.Show("ui_credit");
        Director.ui.MessageBox(Message("Sell?"));
        Director.ui.Hide("ui_credit"); // the bar comes to the front of an empty screen
        Assert.Same(Box.Object, Box.Object.Parent!.Children[^1]);
        Director.ui.Show("ui_resource");
        Assert.Same(Box.Object, Box.Object.Parent!.Children[^1]);
    }

    [Fact]
    public void The_resource_bar_does_not_cover_a_popup_that_fades()
    {
        var bar = Director.ui.GetUI("ui_resource")!.Object;
        foreach (var (name, isAbove) in ((string, bool)[])[("ui_credit", false), ("ui_shop2", true)])
        {
            Director.ui.Show(name);
            Director.ui.Hide(name);
            // Checked straight after Hide, without a run, so the window is still fading. The bar
            // stays behind the popup ui_credit but stands in front of ui_shop2.
            Assert.Equal(isAbove, bar.SiblingIndex > Director.ui.GetUI(name)!.Object.SiblingIndex);
        }
    }

    [Fact]
    public void Pages_keep_what_they_show_while_they_fade()
    {
        foreach (string name in (string[])["ui_userInfos", "ui_leaderBoard", "ui_mapMain", "ui_shop2", "ui_shopBuilding"])
        {
            Director.ui.Show(name);
            // Answers the requests that the page sent on opening, so that it is filled before its
            // text is noted.
            town.Line.AnswerAll(static _ => true);
            town.Run(0.5f);
            var page = Director.ui.GetUI(name)!;
            string shown = page.Reads();
            Director.ui.Hide(name);
            // No time passes between Hide and this reading: a page that cleared itself on hiding
            // would be seen to go blank during the fade.
            Assert.Equal(shown, page.Reads());
        }
    }

    [Fact]
    public void Messages_come_back_before_the_action_of_the_one_above_runs()
    {
        foreach (string title in new[] { "A", "B", "C", "D" })
            Director.ui.MessageBox(Message(title));
        // The last message is on top. Each one closed uncovers the one before, so D, C, B and A
        // are left in turn by ok, back key, cancel and ok.
        Box.Press("bt_ok");
        Director.ui.OnClickBackButton();
        Box.Press("bt_cancel");
        Box.Press("bt_ok");
        Assert.Equal(["D.ok before C", "C.closed", "B.no", "A.ok before nothing"], told);

        told.Clear();
        Director.ui.MessageBox(Message("E"));
        Director.ui.MessageBox(Message("F"));
        // Drops both messages without running a callback. Had E come back, the press on bt_ok
        // would have left an entry.
        Director.ui.CloseMessageBox();
        Box.Press("bt_ok");
        Assert.Empty(told);
    }

    [Fact]
    public void The_box_shows_the_costs_and_buttons_of_each_message()
    {
        // Messages are not closed in between; each new one covers the last, and the box must show
        // nothing left over from it.
        string Shown(MessageBoxParam message)
        {
            Director.ui.MessageBox(message);
            return Box.Reads();
        }

        // Zeros among several values are left out, and a box with a cash price shows that price in
        // place of a button text. Further down, a lone 0 with its own icon is shown.
        Assert.Equal("500|20|1,234", Shown(new() { itemValues = [0, 500, 0, 0, 20], popupType = CASHOK, cashValue = 1234 }));
        Assert.Equal("-1,200|Free", Shown(new() { itemValues = [-1200], popupType = CASHOK, cashFree = true }));
        // With itemValueUnsignedColor the minus sign is dropped: -1200 reads 1,200, where the
        // message before read -1,200.
        Assert.Equal("1,200|No|Yes", Shown(new() { itemValues = [-1200], itemValueUnsignedColor = true, popupType = YESNO }));
        Assert.Equal("0|Go", Shown(new() { itemValues = [0], itemIconIDs = ["CardRare"], button1Txt = "Go" }));
        Assert.Equal("Cancel|OK", Shown(new() { popupType = OKCANCEL }));
    }

    [Fact]
    public void Rewards_are_shown_entry_by_entry_and_hiding_leaves_no_card_behind()
    {
        var popup = Director.ui.GetUI<UI2D_ReceivePopup>("ui_receivePopup")!;
        RewardInfo gold = new(RewardType.Resource, 0, 1500), rope = new(RewardType.Materia, SamplePlayer.Rope, 2);
        // Counts cards that are more than half opaque, because a card can already be in the grid
        // before it is revealed.
        int Revealed() => popup.GetUIObject("_grid")!.Children.Count(card => card.Get<CanvasGroup>()!.Alpha > 0.5f);

        popup.Show("First", [gold, rope, new((RewardType)9, 0, 1), gold], () => told.Add("first"));
        // Shown while the first is still open, so it waits its turn: its card appears, and its
        // callback runs, after the first is done.
        popup.Show(gold, () => told.Add("second"));
        town.Run(0.4f);
        Assert.Equal(0, Revealed());
        town.Run(0.9f);
        Assert.Equal(2, Revealed());
        town.Run(2.6f);
        // After 3.9 seconds in all the first callback has run, and the popup holds the second
        // reward, not yet revealed.
        Assert.Equal(("first", "1,500|Gold", 0), (Assert.Single(told), popup.Reads(), Revealed()));
        town.Run(2.5f);
        Assert.Equal((2, false), (told.Count, popup.isShow));

        popup.Show([gold, rope], () => told.Add("dropped"));
        town.Run(1.2f);
        // Hiding halfway discards the callback: told still has two entries at the end. The next
        // Show must start with its own card alone, and it accepts null for the callback.
        popup.Hide();
        popup.Show(gold, null);
        Assert.Equal("1,500|Gold", popup.Reads());
        town.Run(5);
        Assert.Equal(2, told.Count);
    }

    /// <summary>Whoever takes one reward after the other does not wait until the first was shown.</summary>
    [Fact]
    public void The_band_with_a_reward_covers_no_button()
    {
        var popup = Director.ui.GetUI<UI2D_ReceivePopup>("ui_receivePopup")!;
        popup.Show(new RewardInfo(RewardType.Resource, 0, 1500), null);
        town.Run(1);
        // Three quarters across and half way down lies on the popup's band but to the right of its
        // card. A pointer there must hit something outside the popup, or nothing.
        var besideTheCard = Director.cam.ctrl.main.TargetSize * new Vector2(0.75f, 0.5f);
        var under = town.Game.Stage.Parts.Get<Pointers>().MakeEvent(besideTheCard).Hit.Object;
        Assert.Null(under?.GetInParents<UI2D_ReceivePopup>());
    }

    [Fact]
    public void Toasts_stand_in_their_order_and_go_by_themselves()
    {
        var toasts = Director.ui.GetUI("ui_alarm")!;
        // The second round shows that the order also holds once the first toasts have gone.
        foreach (string round in new[] { "1", "2" })
        {
            Director.ui.Alarm("a" + round);
            Director.ui.Alarm("b" + round, true);
            town.Run(1);
            Assert.Equal($"a{round}|b{round}", toasts.Reads());
            town.Run(2);
            Assert.Equal("", toasts.Reads());
        }
        for (int round = 1; round <= 2; round++)
            Assert.Equal($"b{round}", ChatHelper.ParseMsg(Director.generalChat.PopMessage()!.message));
    }

    [Fact]
    public void The_review_is_put_off_once_by_a_day_of_the_servers_clock()
    {
        var review = Director.ui.GetUI<UI2D_Review>("ui_review")!;
        var records = Director.playerPrefs.GetRecorder<PlayerPrefsManager.ReviewNoticeRecorder>(PlayerPrefsManager.reviewNotice);
        review.Show(_ => told.Add("closed"));
        review.Press("_btnLater");
        // The record holds the time until which the reminder rests: the server's clock plus 86,400
        // seconds, one day.
        Assert.Equal([$"RemindMeLater{NetTimer.Now + 86400}"], records.GetRecords());
        review.Show(_ => told.Add("closed"));
        // With a reminder on record the review cannot be put off again. Leaving it by the back key
        // then counts as "Reviewed", and the callback runs on both closings.
        Assert.False(review.GetUIObject("_btnLater")!.Active);
        Director.ui.OnClickBackButton();
        Assert.Equal(("Reviewed", 2), (records.GetRecords()[^1], told.Count));
    }

    [Fact]
    public void A_coupon_closes_its_popup_and_is_answered_in_the_box()
    {
        Director.ui.Show("ui_redeem");
        var redeem = Director.ui.GetUI("ui_redeem")!;
        redeem.Press("_btnOK");
        // An empty code neither closes the popup nor sends a request.
        Assert.Equal((true, ""), (redeem.isShow, town.TakePaths()));
        redeem.GetUIComponent<InputField>("_input")!.Text = "AHOY";
        redeem.Press("_btnOK");
        // The popup closes with the sending, before the answer is there, which is why the result
        // appears in the message box.
        Assert.Equal((false, "coupon/use_cp"), (redeem.isShow, town.TakePaths()));
        // The title is chosen by the code in the last brackets, C1; the earlier "(a)" must not be
        // taken for it.
        town.Line.Answer(new Packet.Redeem.AnsRedeem { msg = "done (a) (C1)" });
        Assert.Equal(LocalHelper.GetText("COUPON_RESULT_TITLE_C1"), Box.Reads("txt_title"));
    }

    [Fact]
    public void Night_notifications_can_be_allowed_only_together_with_those_of_events()
    {
        // Country and settings must be in place before the page is shown, as it sets up its
        // switches from them.
        GameContext.Of<DeviceLocale>().Country = "KR";
        Options.SetPushPrefs(PUSH_ALARM_TYPE.REFUSAL, INGAME_ALARM_TYPE.ALWAYS);
        Director.ui.Show("ui_optionN");
        var options = Director.ui.GetUI("ui_optionN")!;
        Assert.False(options.GetUIComponent<Toggle>("setting.tgl_nightPushON")!.IsInteractable);
        // The order matters: the night switch cannot be pressed until events are allowed, which
        // raises the setting from REFUSAL to DAY_TIME and then to ALWAYS.
        foreach (var (toggle, sent, notice) in new[]
        {
            ("tgl_eventPushOn", PUSH_ALARM_TYPE.DAY_TIME, "ONETEXT_PUSH_EVENT_AGREE"),
            ("tgl_nightPushON", PUSH_ALARM_TYPE.ALWAYS, "ONETEXT_PUSH_NIGHT_AGREE"),
        })
        {
            options.Press("setting." + toggle);
            Assert.Equal(sent, ((Packet.Option.ReqOption)Assert.Single(town.TakeSent())).PUSH_ALARM);
            Assert.StartsWith(LocalHelper.GetText(notice), options.Reads("setting.txt_pushNotice"));
            town.Line.Answer(new Packet.Option.AnsOption());
        }
    }

    /// <summary>
    /// The same switch sends different values by country: turning events off leaves NIGHT_TIME in
    /// "US", but in "KR" it takes the night along and sends REFUSAL. The second word is the in-game
    /// setting, which becomes SERVER or LOCAL when one of its two halves is turned off.
    /// </summary>
    [Theory]
    [InlineData("US", "tgl_eventPushOff", "NIGHT_TIME ALWAYS")]
    [InlineData("KR", "tgl_eventPushOff", "REFUSAL ALWAYS")]
    [InlineData("KR", "tgl_nightPushOff", "DAY_TIME ALWAYS")]
    [InlineData("US", "tgl_inGamePushOff", "ALWAYS SERVER")]
    [InlineData("US", "tgl_invadedPushOff", "ALWAYS LOCAL")]
    public void A_switch_sends_one_request_and_springs_back_when_that_fails(string country, string toggle, string sent)
    {
        GameContext.Of<DeviceLocale>().Country = country;
        Options.SetPushPrefs(PUSH_ALARM_TYPE.ALWAYS, INGAME_ALARM_TYPE.ALWAYS);
        Director.ui.Show("ui_optionN");
        var options = Director.ui.GetUI("ui_optionN")!;
        options.Press("setting." + toggle);
        var request = (Packet.Option.ReqOption)Assert.Single(town.TakeSent());
        Assert.Equal(sent, $"{request.PUSH_ALARM} {request.INGAME_ALARM}");
        // Just the case that turns the night off itself leaves its switch usable.
        Assert.Equal(toggle == "tgl_nightPushOff", options.GetUIComponent<Toggle>("setting.tgl_nightPushON")!.IsInteractable);

        // Any failure would do here. The "off" switch must not be on afterwards, and neither
        // springing back nor opening the page again may send another request.
        town.Line.Answer(new Packet.Option.AnsOption(), RESULT_CODE.DUP_NICK);
        options.Hide();
        options.Show();
        Assert.Equal((false, ""), (options.GetUIComponent<Toggle>("setting." + toggle)!.On, town.TakePaths()));
    }

    [Theory]
    [InlineData("Korean", "Korean")]
    [InlineData("Unknown", "English")] // on a device whose own language the game does not speak
    public void The_options_mark_the_language_that_the_game_speaks(string id, string marked)
    {
        Options.language = id;
        Director.ui.Show("ui_optionN");
        var panel = Director.ui.GetUI("ui_optionN")!.GetUIComponent<UI2D_Option_Language>("language")!;
        panel.Show(true);
        // One language must be marked, no more and no fewer, so an id that the game does not speak
        // has to fall back to English.
        var chosen = panel.Object.GetAllInChildren<UI2D_Option_Language_Item>().FindAll(item => item.Object.Get<Toggle>()!.On);
        Assert.Equal(marked, Assert.Single(chosen).lagnguageData.sid);
    }

    [Fact]
    public void A_name_is_checked_here_and_then_by_the_server()
    {
        var dialog = Director.ui.GetUI<UI2D_Nickname>("ui_nickname")!;
        dialog.Show(() => told.Add(My.nickName));
        // Joins the sent paths and the hint under the field. A name refused on the spot gives the
        // hint, while an accepted one gives exactly "acc/nick" with no hint.
        string Try(string name)
        {
            dialog.GetUIComponent<InputField>("_nickName")!.Text = name;
            dialog.Press("_btnOK");
            return town.TakePaths() + dialog.Reads("_txtSubTxt");
        }

        var (least, most) = (Constants.NICKNAME_MIN_CHARACTER_NUMBER, Constants.NICKNAME_MAX_CHARACTER_NUMBER);
        Assert.Contains(LocalHelper.GetText("UI_NICKNAME_DESC_ERRORSPECIALCHARACTER"), Try("a b!"));
        Assert.Contains(LocalHelper.GetText("UI_NICKNAME_DESC_ERRORCHARACTERMIN"), Try(new('a', least - 1)));
        Assert.Contains(LocalHelper.GetText("UI_NICKNAME_DESC_ERRORCHARACTERMAX"), Try(new('a', most + 1)));
        // The longest allowed name passes, one letter more was refused above. The server can still
        // reject it, and then the dialog stays open with the reason.
        Assert.Equal("acc/nick", Try(new('a', most)));
        town.Line.Answer(new Packet.Account.AnsChangeNickname(), RESULT_CODE.DUP_NICK);
        Assert.Contains(LocalHelper.GetText("UI_NICKNAME_DESC_ERRORDUP"), dialog.Reads());
        dialog.GetUIComponent<InputField>("_nickName")!.Text = "Amber";
        // The Enter key goes to the selected field, so the field is selected first; the key must
        // send the name just as the button does.
        town.Game.Stage.Parts.Get<Pointers>().Select(dialog.GetUIObject("_nickName"));
        town.Game.Stage.Parts.Get<Input>().Feed(new InputEvent(InputKind.KeyPressed) { Key = Key.Enter });
        town.Run();
        Assert.Equal("acc/nick", town.TakePaths());
        Director.ui.OnClickBackButton(); // opened again, the dialog would be closed by the answer to the first name
        Assert.True(dialog.isShow);
        town.Line.Answer(new Packet.Account.AnsChangeNickname { nick = "Amber" });
        // The callback reads My.nickName when it runs, so "Amber" shows that the new name was
        // stored before. It ran once, for the accepted name and not for the rejected one.
        Assert.Equal(("Amber", false, 0), (Assert.Single(told), dialog.isShow, My.nickMode));
        Assert.Null(town.Game.Stage.Parts.Get<Pointers>().Selected); // or it would take the next keys
    }
}
