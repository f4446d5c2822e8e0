/*
 * Plays the post box and the profile page of the user popup against scripted server answers, and
 * checks the rows, the badge count and the requests that go out. Open shows the box, List answers
 * the request for its letters, and Pay answers the latest request to take one, so a letter must
 * have been asked for before Pay is called. Taking all letters sends one request after another,
 * which is why Pay is repeated there. Letter ids double as registration times, and the rows show
 * the highest id first.
 */
using Orvo.Game.Net.Struct;
using Orvo.Runtime;
using static Orvo.Game.Packet.PostBox;
using static Orvo.Game.POST_ITEM_TYPE;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.Game.Tests;

public sealed class PostBoxTests : IDisposable
{
    readonly TestTown town = new();

    static MyPlayer My => Director.my!;
    static UI2D_UserInfos Popup => Director.ui.GetUI<UI2D_UserInfos>("ui_userInfos")!;
    static UI2D_PostBox Page => Popup.Object.GetInChildren<UI2D_PostBox>()!;
    static List<UIPS_PostBoxSlot> Rows => [.. Page.Object.GetAllInChildren<UIPS_PostBoxSlot>()];
    static string Shown => string.Join(' ', Rows.Select(row => row.postId));

    public void Dispose() => town.Dispose();

    /// <summary>Makes a letter; the higher its id, the newer it is.</summary>
    static UserPostInfo Letter(int id, POST_ITEM_TYPE kind) => new()
    {
        idx = id, regTime = id, expireTime = NetTimer.Now + 3600, recvItemCnt = 5,
        postItemIdx = (int)PostItemDataCollection.inst.FirstRows().First(row => row.itemType == kind).id,
    };

    /// <summary>
    /// The tab is selected only once the letters are there; null leaves the choice to the page
    /// itself. Requests sent while opening are dropped, so that Asked tells only what the test
    /// itself causes.
    /// </summary>
    void Open(string? tab, params UserPostInfo[] letters)
    {
        Popup.Show(UI2D_UserInfos.Page.POSTBOX);
        List(letters);
        if (tab is not null)
            Tab(tab).Select(true);
        town.TakeSent();
    }

    static UIPS_CategoryTab Tab(string name) =>
        Page.Object.GetAllInChildren<UIPS_CategoryTab>().First(chip => chip.Reads().StartsWith(name));

    static float PlaceOf(string tab) => UIManager.GetRectFromRT(Tab(tab).RTM).Center.X;

    void List(params UserPostInfo[] letters)
    {
        town.Line.AnswerLast<ReqPostGetList>(new AnsPostGetList { postList = letters });
        town.Run();
    }

    /// <summary>
    /// The answer states both the gain and the new total. The total is worked out from the current
    /// cash at each call, so repeated calls keep adding 5.
    /// </summary>
    void Pay(RESULT_CODE result = SUCCESS) => town.Line.AnswerLast<ReqPostTake>(
        new AnsPostTake { postMoney = new(cash: 5), money = new(cash: My.GetCash() + 5) }, result);

    /// <summary>
    /// Reading this empties the list of sent requests, so a second read tells only what was asked
    /// since the first.
    /// </summary>
    string Asked => string.Join(' ', town.TakeSent().OfType<ReqPostTake>().Select(request => request.IDX));

    [Fact]
    public void Take_all_reaches_the_letters_that_no_row_shows_and_sums_them_up()
    {
        // Forty letters are far more than the 7 to 12 rows that exist, so the run has to work from
        // the letters and not from the rows. 40 times 5 gems make the 200 in the popup, and the
        // gold letter on another tab is the one still counted at the end.
        Open("Gems", [.. Enumerable.Range(1, 40).Select(id => Letter(id, CASH)), Letter(41, GOLD)]);
        Assert.InRange(Rows.Count, 7, 12);
        Page.Press("_btnAllGet");
        for (int i = 0; i < 40; i++)
            Pay();
        Assert.Equal(string.Join(' ', Enumerable.Range(1, 40).Reverse()), Asked);
        Assert.Contains("|200|", Director.ui.GetUI("ui_rewardPopup")!.Reads());
        Assert.Equal(("", 1), (Shown, My.postboxCount));
    }

    [Fact]
    public void A_closed_box_can_fill_its_rows_again()
    {
        Open("Gems", [.. Enumerable.Range(1, 40).Select(id => Letter(id, CASH))]);
        Popup.Hide();
        town.Game.Stage.Parts.Get<Display>().Resize(new(1280, 1400)); // there is room for more rows
        town.Run(0.5f);
        Assert.DoesNotContain(town.Game.Log, static line => line.Contains("Exception"));
    }

    /// <summary>
    /// Letter 3 is paid out, letter 2 fails, and the run stops before letter 1. A letter that the
    /// server cannot find leaves the list, so only 1 remains; after the other two failures letter 2
    /// stays. Where no page is given, the message about the lost connection is expected instead.
    /// </summary>
    [Theory]
    [InlineData(CANNOT_FOUND_POST, "ui_gamePopup", "The letter is gone", "1")]
    [InlineData(INCORRECT_POST, "ui_alarm", "cannot be taken now", "2 1")]
    [InlineData(RESULT_CODE.UNKNOWN, null, null, "2 1")]
    public void A_failure_in_the_middle_of_take_all_is_told_and_loses_no_letter(
        RESULT_CODE result, string? page, string? word, string left)
    {
        Open("Gems", Letter(1, CASH), Letter(2, CASH), Letter(3, CASH));
        Page.Press("_btnAllGet");
        Pay();
        Pay(result);
        town.Run();
        Assert.Equal(("3 2", left, left.Split(' ').Length), (Asked, Shown, My.postboxCount));
        if (page is null)
            Assert.True(SystemUI.HasMessage("SYSTEMPOPUP_TITLE_DISCONNECT"));
        else
            Assert.Contains(word!, Director.ui.GetUI(page)!.Reads());

        Rows[^1].Press("_btnGet"); // one letter, not the rest of the run
        Pay();
        Assert.Equal(("1", false), (Asked, Director.ui.IsShow("ui_rewardPopup")));
    }

    [Fact]
    public void After_a_chest_the_letters_are_fetched_again_and_the_tab_stays()
    {
        Open("Parts", Letter(1, RANDOM_BOX));
        Rows[0].Press("_btnGet");
        Pay();
        // Taking a chest makes the page ask for its list again, and this answers that request.
        // Only the material letter belongs to the tab Parts, while the count covers both letters.
        List(Letter(2, MATERIAL), Letter(3, GOLD));
        Assert.Equal(("2", 2), (Shown, My.postboxCount));
    }

    [Fact]
    public void The_answer_to_a_question_about_a_letter_takes_that_letter_though_its_row_shows_another()
    {
        // One below the limit leaves no room for the 5 gold of a letter, so taking it raises a
        // question before a request is sent.
        My.SetResource(RESOURCE_TYPE.GOLD, My.GetMaxResource(RESOURCE_TYPE.GOLD) - 1);
        Open("Goods", Letter(1, GOLD), Letter(2, GOLD) with { expireTime = NetTimer.Now + 5 });
        Rows[1].Press("_btnGet");
        // The rows hold letters 2 and 1, and the second row was pressed. Six seconds later letter
        // 2 has run out, and the new list puts letter 3 into that second row; the OK must still
        // take letter 1.
        town.Skip(6);
        List(Letter(1, GOLD), Letter(3, GOLD), Letter(4, GOLD));
        Assert.Equal(("4 3 1", ""), (Shown, Asked));
        town.Press("ui_gamePopup", "OK");
        Assert.Equal("1", Asked);
    }

    [Fact]
    public void A_chest_brings_goods_of_all_kinds_and_shows_them()
    {
        Open("Parts", Letter(1, RANDOM_BOX));
        Rows[0].Press("_btnGet");
        // These counts are read before the answer arrives, because its items and materials are
        // added to what the player has, whereas the 900 gold is the new total and the 300 only the
        // gain to be shown.
        int hammers = My.GetEquipmentCount(SamplePlayer.Hammer), ropes = My.GetMateriaCount(SamplePlayer.Rope);
        town.Line.AnswerLast<ReqPostTake>(new AnsPostTake
        {
            money = new(gold: 900), postMoney = new(gold: 300), postMateria = [new() { idx = SamplePlayer.Rope, cnt = 8 }],
            postEquipment = [new() { idx = SamplePlayer.Hammer, cnt = 2 }],
        });
        Assert.Equal(
            (900, hammers + 2, ropes + 8),
            (My.GetResource(RESOURCE_TYPE.GOLD), My.GetEquipmentCount(SamplePlayer.Hammer),
                My.GetMateriaCount(SamplePlayer.Rope)));
        var chest = Director.ui.GetUI("ui_hqPackage")!;
        // The popup does not show its goods at once, so its text is compared only when it ends
        // with the button's label.
        town.RunUntil(() => chest.Reads().EndsWith("Collect"));
        Assert.Matches(@"\+300\|Gold\|\+2\|Hammer: 5m\|\+8\|Coil of rope\|", chest.Reads());
    }

    [Fact]
    public void The_shortcut_opens_the_level_chests_once_and_their_tab_goes_with_the_last_one()
    {
        // The shortcut chooses the tab for one opening. Once the last level chest is taken it is
        // back at -1, the tab is gone, and Goods stands where it stood before.
        My.postBoxshortCutTab = OrvoC.PostCategoryEx.SYSTEM_RANDOMBOX;
        Open(null, Letter(1, SYSTEMRANDOM_BOX), Letter(2, GOLD));
        Assert.Equal("1", Shown);
        float goods = PlaceOf("Goods");
        Rows[0].Press("_btnGet");
        Pay();
        List(Letter(2, GOLD));
        Assert.Equal(("2", -1), (Shown, My.postBoxshortCutTab));
        Assert.DoesNotContain("Level chests", Page.Reads());
        Assert.Equal(goods, PlaceOf("Goods"), tolerance: 0.1f);
    }

    [Fact]
    public void It_opens_on_the_first_tab_with_letters_and_then_stays_where_the_player_is()
    {
        // Both letters have a tab with something in it, and the one of letter 2 comes first. After
        // that letter is taken the page stays on the emptied tab and does not move on to letter 1.
        Open(null, Letter(1, MATERIAL), Letter(2, CASH));
        Assert.Equal("2", Shown);
        Rows[0].Press("_btnGet");
        Pay();
        Assert.Equal("", Shown);
        Popup.Hide();
        Open(null);
        Assert.Contains("Nothing here", Page.Reads());
    }

    [Fact]
    public void Letters_stay_new_until_the_page_closes_and_those_that_ran_out_leave_the_badge()
    {
        // The 9 is an outdated count. The fetched list replaces it with its two letters, and
        // taking one of them leaves 1.
        My.Postbox_UpdateCount(9);
        Open("Gems", Letter(1, CASH), Letter(2, CASH));
        Rows[0].Press("_btnGet");
        Pay();
        Assert.Equal((true, 1), (Rows.Single().isNew, My.postboxCount));
        // Letter 1 stays new while the page is open, even after its neighbour is taken; closing
        // marks it as seen, so it is not new when the next list brings it again.
        Popup.Hide();
        Open("Gems", Letter(1, CASH));
        Assert.False(Rows.Single().isNew);
    }

    /// <summary>
    /// The limit lies 75 seconds ahead. After 10 seconds 65 are left, shown as 1m 5s, and closing
    /// calls back; after 80 seconds the notice is hidden and the callback is not made.
    /// </summary>
    [Theory]
    [InlineData(10, 1, "1m 5s")]
    [InlineData(80, 0, "")]
    public void Closing_calls_back_only_within_the_time_limit(int seconds, int calls, string left)
    {
        int called = 0;
        Popup.Show(UI2D_UserInfos.Page.PROFILE, () => called++, NetTimer.Now + 75);
        town.Skip(seconds);
        Assert.Equal(left, Popup.GetUIObject("_closeNotice")!.Active ? Popup.Reads("_closeNoticeLabel") : "");
        Popup.Hide();
        // The second Hide finds the popup closed already and must not call back again.
        Popup.Hide();
        Assert.Equal(calls, called);
    }

    [Fact]
    public void A_new_name_reaches_the_towns_header_and_does_not_open_it_on_the_sea_chart()
    {
        var (header, dialog) = (Director.ui.GetUI("ui_user")!, Director.ui.GetUI("ui_nickname")!);
        // The header is hidden beforehand, so the test can tell that the new name is written into
        // it without showing it.
        header.Hide();
        My.nickMode = 2;
        Popup.Show(UI2D_UserInfos.Page.PROFILE);
        Popup.Object.GetInChildren<UI2D_UserProfile>()!.Press("_btnChangeNick");
        Assert.Contains("left: 2.", dialog.Reads("_txtNotice"));
        dialog.GetUIComponent<Orvo.Runtime.InputField>("_nickName")!.Text = "Amber";
        dialog.Press("_btnOK");
        town.Line.AnswerLast<Packet.Account.ReqChangeNickname>(
            new Packet.Account.AnsChangeNickname { nick = "Amber", nick_mod = 1 });
        Assert.Contains("Amber", header.Reads());
        Assert.False(header.isShow);
    }

    /// <summary>
    /// The player's experience is a running total, so 5 above the minimum of a level reads as 5
    /// gained within it. Level 1 also shows the 40 it needs, while level 30 shows Max and no need.
    /// </summary>
    [Theory]
    [InlineData(1, "5", " / 40")]
    [InlineData(30, "Max", "")]
    public void The_highest_level_leads_to_no_other(int level, string gained, string needed)
    {
        (My.level, My.exp) = (level, UserLevelHelper.GetMinTotExp(level) + 5);
        Popup.Show(UI2D_UserInfos.Page.PROFILE);
        var profile = Popup.Object.GetInChildren<UI2D_UserProfile>()!;
        Assert.Equal((gained, needed), (profile.Reads("_txtCurExp"), profile.Reads("_txtMaxExp")));
    }
}
