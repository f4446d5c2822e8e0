/*
 * Feeds chat events to Director.clientNet as a server would and checks what the general and guild
 * stores keep and what the chat window, the badges and the town's line show. Line and Battle build
 * messages, Say, Tell and History turn them into events, and Boxes reads the result from the view.
 * Guild tests call Join first, and most checks of the view follow a town.Run, which lets the
 * window catch up. Dispose ends each test by requiring an empty game log.
 */
using Orvo.Game.Net.Struct;
using Orvo.Runtime;
using static Orvo.Game.ChatHelper;
using static Orvo.Game.Tests.TestTown;

namespace Orvo.Game.Tests;

/// <summary>The chat's stores and its window, fed with the events of a server that is not there.</summary>
public sealed class ChatTests : IDisposable
{
    const long Bo = 77, Rin = 78;

    /// <summary>
    /// xUnit makes a new instance of the class for each test, so no messages or read marks pass
    /// from one test to another.
    /// </summary>
    readonly TestTown town = new();

    static UI2D_Chatting Window => Director.ui.GetUI<UI2D_Chatting>("ui_chatting")!;
    static UIEX_ChatView View => Window.Object.GetInChildren<UIEX_ChatView>()!;
    static string[] Boxes => [.. View.boxes.Select(box => box.ChatMsg.message)];
    static bool HasBadge => Director.ui.GetUI("ui_townMain")!.GetUIObject("imgChatBadge")!.Active;

    /// <summary>
    /// An error that the game merely logs fails the test here. The town is disposed first, so that
    /// it is closed even when the assertion throws.
    /// </summary>
    public void Dispose()
    {
        town.Dispose();
        Assert.Empty(town.Game.Log);
    }

    /// <summary>
    /// The time is given as seconds from now, negative for the past. The name stays "Bo" even with
    /// another uid, so senders are told apart by uid alone.
    /// </summary>
    static ChattingMessage Line(string text, long second = 0, long uid = Bo) => new(uid, "Bo", text, NetTimer.Now + second);

    static ChattingMessage Battle(long second = 0) => Line("Look", second) with
    {
        req_ver = Kernel.version.replayVersion,
        bsk = "key",
        t_n = "Vex",
        star = 2,
        att = "D",
        gn = "Reef",
        em = 2,
    };

    /// <summary>
    /// Arguments become strings, as events carry nothing else; without arguments the event has an
    /// empty list.
    /// </summary>
    static void Hear(string name, params object[] args) => Director.clientNet.OnEvent(name, [.. args.Select(arg => $"{arg}")]);

    static void Say(ChattingMessage line) => Hear("message", line.ToGeneralMessage());

    static void Tell(ChattingMessage line) => Hear("guild_message", line.ToGuildMessage());

    static void History(params string[] records) =>
        Hear("guild_message_history", 0, 99, JSONNode.Array(records, record => record), records.Length);

    void Join(uint guild = 7)
    {
        My.SetGuildInfo(new GuildInfoForTown { guildIdx = guild, g_name = "Foxes" });
        town.Run();
    }

    [Fact]
    public void Quick_lines_of_one_sender_share_a_box_alike_live_and_when_it_is_opened()
    {
        Join();
        Window.Show(ChatKind.GUILD);
        // A line joins the box before it when the sender is the same and less than 60 seconds lie
        // between the two: c comes 59 after b and joins, though it is 118 after a, while d comes
        // 60 after c and starts a box. Another sender, a shared battle or a system line also ends
        // a box.
        ChattingMessage[] lines =
        [
            Line("a"), Line("b", 59), Line("c", 118), Line("d", 178), Line("e", 178, Rin), Line("f", 178), Battle(179),
            Line("g", 180), Line(GenMsg(SID.GUILD_CONNECT, "Bo"), 180), Line("h", 180), Line("i", 180),
        ];
        // The second pass repeats the same messages, which must add nothing.
        foreach (var line in lines.Concat(lines))
            Tell(line);
        town.Run();
        string[] boxes = ["a\nb\nc", "d", "e", "f", "Look", "g", lines[8].msg, "h\ni"];
        Assert.Equal(boxes, Boxes);

        Window.Show();
        // Built anew from the store, the boxes are the same without the system line. "g" and
        // "h\ni" stay apart even though the line between them is not shown.
        Assert.Equal(boxes.Except([lines[8].msg]), Boxes);
        Window.Press("tabAll");
        Window.OnSetMessageFilter(MSG_TYPE_SYSTEM);
        Window.Press("tabGuild");
        // The filter chosen on the other tab has not been carried over to the guild's.
        Assert.Equal("Only talk", Window.Reads("_msgFilter"));
        Window.OnSetMessageFilter(MSG_TYPE_SYSTEM);
        Assert.Equal("Bo is here.", Assert.Single(View.boxes).Reads());
    }

    [Fact]
    public void The_history_finds_its_place_and_a_bad_record_costs_only_itself()
    {
        Join();
        Window.Show(ChatKind.GUILD);
        Tell(Line("now"));
        town.Run();
        // Fields are parted by slashes: the text "a/b/" comes back whole, whereas the guild name
        // "A/B" comes back as "A-B". The second record has too few fields and the third no numeric
        // uid, so both are dropped, and the last repeats the live line. The older records take
        // their place above that line by time.
        History(
            Line("a/b/", -900).ToHistoryRecord(), "short/record", "x/Bo/no uid/0/0///0///0/5",
            (Battle(-600) with { gn = "A/B" }).ToHistoryRecord(), Line("now").ToHistoryRecord());
        town.Run(0.5f);
        Assert.Equal(
            ["Bo|a/b/|15m ago", "Bo|My defence\nLook|Vex|A-B|Watch|10m ago", "Bo|now|just now"],
            View.boxes.Select(box => box.Reads()));
    }

    [Fact]
    public void Nothing_that_a_server_sends_breaks_the_window()
    {
        Join();
        Window.Show(ChatKind.GUILD);
        Hear("guild_message");
        Hear("message", "x", "Bo", "no uid", 5);
        Hear("join", "nobody");
        Hear("guild_message_history", 0, 99, "[no JSON", 3);
        Hear("guild_message_history", 0, 99, "[1,null,{}]", 3);
        Tell(Line("sysMsg#GUILD_CHAT_MSG_KICKOUT_MEMBER"));
        Tell(Line("sysMsg#UI_NOTICE_DEV#{0}"));
        Tell(Line(new string('W', 100_000)) with { name = new string('W', 100_000) });
        Tell(Battle() with { time = long.MinValue, att = "?", star = 99, em = -1 });
        Tell(Line("<color=#f00>") with { time = long.MaxValue });
        town.Run(1);
        Window.OnSetMessageFilter(MSG_TYPE_ALL);

        // The battle is skipped because its time, long.MinValue, puts it first. The two system
        // lines follow; their missing arguments read as nothing.
        Assert.Equal([" excluded .", ""], View.boxes.Skip(1).Take(2).Select(box => box.Reads()));
        // Five is the number of Tell calls above, so the malformed events have made no box.
        Assert.Equal(5, View.boxes.Count);
        Assert.All(View.boxes, box => Assert.InRange(box.RTM.Size.Y, 10, 720));
    }

    [Fact]
    public void A_hundred_boxes_are_kept_and_the_reader_is_taken_along_only_at_the_bottom()
    {
        Window.Show();
        void Talk(int from, int count)
        {
            // Halving i gives two neighbouring lines the same sender, so 300 lines make 150 boxes.
            foreach (int i in Enumerable.Range(from, count))
                Say(Line($"{i}", uid: Bo + i / 2));
            town.Run(1);
        }
        Talk(0, 300);
        // The store keeps the last 200 lines, 100 to 299, which fill exactly the 100 boxes that
        // the view keeps.
        Assert.Equal((100, "100\n101", 200), (Boxes.Length, Boxes[0], Director.generalChat.messages.Count));
        Assert.Equal(0, View.NormalizedY, 0.001);

        View.NormalizedY = 0.5f;
        town.Run();
        var read = View.boxes[50];
        // A reader who has scrolled up must find the same box at the same height after five more
        // boxes have come in.
        float place = read.Object.Position.Y;
        Talk(300, 10);
        Assert.Equal(place, read.Object.Position.Y, 0.01);
    }

    [Fact]
    public void Lines_of_others_in_the_guild_are_unread_until_its_tab_is_seen()
    {
        Join();
        Say(Line("general"));
        Tell(Line("own", uid: My.uid));
        town.Run();
        Assert.False(HasBadge);

        // Kept in a variable because the history must later bring the very same line, with the
        // same time.
        var line = Line("news");
        Tell(line);
        Window.Show(ChatKind.GENERAL);
        town.Run();
        Assert.True(HasBadge && Window.GetUIObject("badgeGuild")!.Active);
        Window.Press("tabGuild");
        Window.Hide();
        Assert.False(HasBadge);

        Director.guildChat.ReleaseChatInfos(); // as a new login does
        History(line.ToHistoryRecord());
        town.Run();
        // What was read stays read although the store was emptied; a line one second later counts
        // as unread again.
        Assert.False(HasBadge);
        Tell(Line("more", 1));
        town.Run();
        Assert.True(HasBadge);
    }

    [Fact]
    public void The_towns_line_has_the_last_talk_also_after_a_visit_elsewhere_but_no_toasts()
    {
        var main = Director.ui.GetUI("ui_townMain")!;
        Assert.Equal(["All quiet on the harbour radio."], Lines());
        Say(Line("Ahoy"));
        Assert.Equal(["Bo: Ahoy"], Lines());
        main.Hide();
        // Said while the main page is hidden, so the page has to fetch it when it is shown again.
        Say(Line("Land in sight", 1));
        main.Show();
        Director.ui.Alarm("No fuel", psuhSysMsg: true);
        Assert.Equal(["Bo: Ahoy", "Bo: Land in sight"], Lines());

        IEnumerable<string> Lines() => main.GetUIObject("btnChat")!.GetAllInChildren<Text>().Select(text => text.Shown);
    }

    [Fact]
    public void Nothing_of_a_guild_stays_when_it_is_left()
    {
        Join();
        Window.Show(ChatKind.GUILD);
        Tell(Line("secret"));
        town.Run();
        Assert.DoesNotContain("All quiet", Window.Reads());
        Join(guild: 8);
        Assert.Empty(Boxes);
        Assert.Contains("All quiet", Window.Reads());
        Assert.DoesNotContain("secret", Director.ui.GetUI("ui_townMain")!.Reads("btnChat"));

        My.RetireGuild();
        town.Run();
        Assert.Contains("Find a guild", Window.Reads());
    }

    /// <summary>
    /// A week is 7 * 86,400 = 604,800 seconds: one second less can still be watched, the full week
    /// cannot. The last case is fresh but asks for another replay version.
    /// </summary>
    [Theory]
    [InlineData(604_799, 0, true)]
    [InlineData(604_800, 0, false)]
    [InlineData(0, 1, false)]
    public void A_shared_battle_can_be_watched_for_a_week_by_the_same_version(int age, int newer, bool canBeWatched)
    {
        Join();
        Tell(Battle(-age) with { req_ver = Kernel.version.replayVersion + newer });
        Window.Show(ChatKind.GUILD);
        Assert.Equal(canBeWatched, View.boxes[0].bl!.Object.GetInChildren<Button>()!.IsInteractable);
    }

    [Fact]
    public void Without_a_channel_nothing_is_lost_or_called_shared_and_nobody_waits_for_an_echo()
    {
        Join();
        Window.Show();
        var field = Window.GetUIComponent<InputField>("_inputMessage")!;
        field.Text = " one \t two\n\n \nsysMsg#three\n";
        Window.Press("_btnSend");
        // The text stays in the field because it was not sent, but it is cleaned: runs of blanks
        // become one space, empty lines go, and the prefix of system messages is removed so that
        // talk cannot pose as one.
        Assert.Equal("one two\nthree", field.Text);

        var popup = Director.ui.GetUI<UI2D_InputFieldPopup>("ui_inputFieldPopup")!;
        popup.Show(new(My.uid, 1, "key", "Vex", "", 0, 3, "A"), () => Assert.Fail("It was not shared."));
        popup.GetUIComponent<InputField>("_inputField")!.Text = "A bilgerot!";
        popup.Press("_btnConfirm");
        Assert.Contains("A ********!", popup.Reads());
        Assert.True(popup.isShow && !BattleRecordDeeds.Shared.IsContained("key"));

        int calls = 0;
        Director.clientNet.SendGuildChatMessage(GenMsg_Guild_Leave(), sentCallback: () => calls++);
        // With no channel there is no echo to wait for, so the callback runs within the call.
        Assert.Equal(1, calls);
    }

    [Fact]
    public void A_callback_runs_once_on_the_echo_or_after_some_seconds()
    {
        List<int> calls = [];
        Director.clientNet.AddSentCallback("guild_message", () => calls.Add(1));
        Director.clientNet.AddSentCallback("guild_message", () => calls.Add(2));
        Say(Line("another event"));
        Assert.Empty(calls);
        Hear("guild_message");
        // Added after the echo that ran 1 and 2 together, so it has to wait. Two seconds are too
        // short for it; after two more and another echo it has run once, not twice.
        Director.clientNet.AddSentCallback("guild_message", () => calls.Add(3));
        town.Run(2);
        Assert.Equal([1, 2], calls);
        town.Run(2);
        Hear("guild_message");
        Assert.Equal([1, 2, 3], calls);
    }
}
