/*
 * Checks the chat server by the raw Socket.IO packets that its talkers send and read. In this
 * protocol 40 connects, 42 carries an event, 41 disconnects, 44 refuses a connection and 2 is a
 * ping. Emit sends an event, Heard and Texts give the lines that have come in since the last look,
 * and History asks for stored ones. Two clocks are at work: world.Wait moves the world's time, by
 * which lines grow old, while clock moves the time-outs of the sockets.
 */
using System.Net.WebSockets;
using Microsoft.Extensions.Time.Testing;
using Orvo.Game;
using static Orvo.Game.Packet.Replay;

namespace Orvo.LocalWorld.Tests;

/// <summary>Tests who may say and hear what.</summary>
public sealed class ChatServerTests : IDisposable
{
    const string Ann = "Captain1001", Bo = "Captain1002", Notice = "sysMsg#GUILD_CHAT_MSG_";

    readonly TestWorld world = new("guild=Puffins");

    /// <summary>The clock of all connections. It stands still, so that nobody is cut off because the machine is busy.</summary>
    readonly FakeTimeProvider clock = new();

    public ChatServerTests() => world.Host.SocketTimes = SocketTimes.Usual with { Clock = clock };

    public void Dispose()
    {
        world.Dispose();
        // Read after the world is disposed, so that errors during the shutdown count too. It holds
        // for each test here, including those that send broken packets.
        Assert.Empty(world.Log);
    }

    /// <summary>
    /// The login comes first because the orders are meant for the new player, and the tests rely on
    /// their reaching the one who logged in last.
    /// </summary>
    Caller NewPlayer(params string[] orders)
    {
        var caller = world.NewCaller();
        caller.LogIn();
        world.Host.Order(orders);
        return caller;
    }

    [Fact]
    public void Nobody_speaks_under_another_name()
    {
        using Talker ann = new(world.Me), bo = new(NewPlayer());
        // Bo claims Ann's id and name here and again with his message. The server must go by the
        // cookie of his connection: it answers 1002, and his line goes out under his own name and
        // uid.
        bo.Emit("join", -1, "1001", Ann, "1");
        Assert.Equal("42[\"join\",1002]", bo.Read());
        Assert.Equal("42[\"guild_message\"]", bo.Read()); // this is not his guild: the game then asks which is
        bo.Emit("message", "Ahoy", 1001, Ann);
        bo.Emit("guild_message", "Let me in");

        Assert.Equal([$"{Bo}: Ahoy"], bo.Texts());
        Assert.Equal(1002, Assert.Single(ann.Heard()).uid);
        Assert.Empty(bo.History(guild: 1));
    }

    /// <summary>
    /// The emoji takes two UTF-16 units, 99 + 2 = 101, and a cut at 100 would split it, so it goes
    /// entirely. In the last case, taking out sysMsg# joins the rest into sysMsg, a zero-width
    /// space and #x; without that space the prefix is back and must be taken out again, which
    /// leaves x. Where the sender's name has to stand depends on the notice: second for
    /// KICKOUT_MEMBER, first for DEMOTE_NORMAL_MEMBER.
    /// </summary>
    [Fact]
    public void Lines_are_cleaned_and_notices_pass_only_with_the_sender_as_the_one_who_acts()
    {
        (string Sent, string? Heard)[] cases =
        [
            ("  안녕 \t a/b\n\n<color=#f00>c", "안녕 a/b\n<color=#f00>c"),
            (new string('a', 99) + "😀", new string('a', 99)),
            ("you bilge\u200Brot\u202E\0", "you ********"),
            (" \n\u200B", null),
            ($"{Notice}JOIN_MEMBER#{Ann}", $"{Notice}JOIN_MEMBER#{Ann}"),
            ($"{Notice}KICKOUT_MEMBER#Bo#{Ann}", $"{Notice}KICKOUT_MEMBER#Bo#{Ann}"),
            ($"{Notice}DEMOTE_NORMAL_MEMBER#{Ann}#bilgerot", $"{Notice}DEMOTE_NORMAL_MEMBER#{Ann}#********"),
            ($"{Notice}KICKOUT_MEMBER#{Ann}#Bo", $"GUILD_CHAT_MSG_KICKOUT_MEMBER#{Ann}#Bo"),
            ($"{Notice}LEAVE_MEMBER#Bo", "GUILD_CHAT_MSG_LEAVE_MEMBER#Bo"),
            ("sysMsg#GENERAL_CHAT_MSG_MY_SYSTEM#Free gems", "GENERAL_CHAT_MSG_MY_SYSTEM#Free gems"),
            ("syssysMsg#Msg\u200B#x", "x"),
        ];
        world.Host.Order("guild=own");
        using var ann = new Talker(world.Me);
        foreach (var (sent, heard) in cases)
        {
            ann.Emit("guild_message", sent);
            // SingleOrDefault gives null when nothing was heard, which is what a line without
            // visible text must lead to. Two lines for one message would throw.
            Assert.Equal(heard, ann.Heard().SingleOrDefault()?.msg);
        }
        ann.Emit("message", $"{Notice}LEAVE_MEMBER#{Ann}");
        Assert.Equal($"GUILD_CHAT_MSG_LEAVE_MEMBER#{Ann}", ann.Heard()[0].msg);
    }

    /// <summary>If only one of the two knew a notice, it would be shown as an empty line, or as its key.</summary>
    [Fact]
    public void Both_ends_know_every_notice_of_a_guild()
    {
        world.Host.Order("guild=own");
        using var ann = new Talker(world.Me);
        // Reflection collects the keys, so a notice added to ChatHelper.SID is tested without a
        // change here. Of the two left out, one loses its prefix in a guild's chat and the other
        // is a farewell, which a master cannot say.
        var notices = typeof(ChatHelper.SID).GetFields().Select(field => (string)field.GetValue(null)!);
        foreach (string sid in notices.Except([ChatHelper.SID.GENERAL_MSG_MY_SYSTEM, ChatHelper.SID.GUILD_LEAVE_MEMBER]))
        {
            // Notices differ in how many names they take and where the one who acts stands, so
            // three forms are tried. One of them must come back unchanged and be turned by
            // ParseMsg into a text with Ann's name.
            string[] forms = [ChatHelper.GenMsg(sid, Ann), ChatHelper.GenMsg(sid, Ann, "Bo"), ChatHelper.GenMsg(sid, "Bo", Ann)];
            Assert.Contains(forms, notice =>
            {
                ann.Emit("guild_message", notice);
                return ann.Heard().Single().msg == notice && ChatHelper.ParseMsg(notice).Contains(Ann);
            });
        }
    }

    [Fact]
    public void A_master_who_cannot_leave_says_no_farewell()
    {
        using var ann = new Talker(world.Me);
        ann.Emit("guild_message", $"{Notice}LEAVE_MEMBER#{Ann}");
        Assert.Equal($"{Notice}LEAVE_MEMBER#{Ann}", Assert.Single(ann.Heard()).msg);
        world.Host.Order("guild=own");
        // The same notice passed while Ann was a plain member. In her own guild she is the master,
        // so no line may appear under her name.
        ann.Emit("guild_message", $"{Notice}LEAVE_MEMBER#{Ann}");
        Assert.DoesNotContain(ann.Heard(), line => line.name == Ann);
    }

    [Theory]
    [InlineData($"KICKOUT_MEMBER#Bo#{Ann}")]
    [InlineData($"DELEGATION_MASTER_MEMBER#{Ann}#Bo")]
    public void A_member_without_the_right_cannot_tell_that_he_has_used_it(string notice)
    {
        using var ann = new Talker(world.Me);
        ann.Emit("guild_message", Notice + notice);
        Assert.Equal($"GUILD_CHAT_MSG_{notice}", Assert.Single(ann.Heard()).msg);
    }

    [Fact]
    public void A_guild_is_heard_by_those_who_are_in_it_now()
    {
        using Talker ann = new(world.Me), bo = new(NewPlayer("guild=Puffins"));
        // Empties what has come in so far, such as the notice of Bo's joining, so that the next
        // look shows the new line alone.
        ann.Heard();
        ann.Emit("guild_message", "one");
        Assert.Equal([$"{Ann}: one"], ann.Texts());
        Assert.Equal([$"{Ann}: one"], bo.Texts());

        world.Host.Order("excluded");
        Assert.Equal("42[\"guild_message\"]", bo.Read()); // the game then asks for its guild
        ann.Emit("guild_message", "two");
        ann.Heard();
        bo.Emit("guild_message", "three");
        Assert.Empty(bo.Heard());
        Assert.Empty(bo.History(guild: 1));
        Assert.Empty(ann.Heard());

        world.Host.Order("guild=Pearlers");
        Assert.Equal($"{Bo}: {Notice}JOIN_MEMBER#{Bo}", bo.Texts()[0]);
        Assert.Empty(ann.Heard());
    }

    [Fact]
    public void The_history_has_the_last_hundred_lines_of_a_week_and_outlives_the_server()
    {
        world.Host.Order(Enumerable.Range(0, 120).Select(number => $"tell={number}/"));
        world.Wait(6 * Calendar.Day);
        using (var before = new Talker(world.Me))
        {
            before.Emit("guild_message", $"{Notice}CONNECT#{Ann}");
            before.Emit("guild_message", "last");
            Assert.Equal(2, before.Heard().Count);
        }
        world.Restart();
        using var ann = new Talker(world.Me);
        // There were 120 numbered lines and then last, 121 in all, of which a hundred are kept: 21
        // to 119, and last. The CONNECT notice was heard but is not stored, or the list would
        // begin at 22.
        Assert.Equal(
            [.. Enumerable.Range(21, 99).Select(number => $"{number}/"), "last"], ann.History().Select(line => line.msg));
        world.Wait(Calendar.Day);
        // The numbered lines are now seven days old and gone, while last is one day old.
        Assert.Equal("last", Assert.Single(ann.History()).msg);
    }

    [Fact]
    public void A_shared_battle_is_told_from_the_books_and_shown_to_the_guild_for_a_week()
    {
        var (me, enemy) = (world.Me, CrewCaptain.FirstUid);
        string key = me.Do(new Packet.InvadePVP.ReqFriendlyStart { UID = enemy }).battle_session_key;
        me.Do(new Packet.InvadePVP.ReqFriendlyEnd { UID = enemy, STAR = 1, BATTLE_SESSION_KEY = key });
        var (mate, stranger) = (NewPlayer("guild=Puffins"), NewPlayer("guild=Pearlers"));
        using Talker ann = new(me), bo = new(mate);
        ChattingMessage? Share(Talker who)
        {
            // Most values around the key are made up. The line that comes out must have what was
            // booked for the battle: 1 star instead of 3, and the enemy's real name and guild
            // instead of the king and his Giants.
            who.Emit("guild_message", "Look", 7, 99, key, "The king", 3, "A", "Giants", 5);
            return who.Heard().SingleOrDefault();
        }
        bool CanWatch(Caller who)
        {
            var download = new ReqDownload { BATTLE_SESSION_KEY = key };
            return who.Post(download.url, who.FormOf(download)) is [1, 2, 3];
        }

        Assert.Null(Share(ann)); // it has no replay yet
        me.Do(new ReqUpload { BATTLE_SESSION_KEY = key, RP_FILE = [1, 2, 3], RP_VER = 7 });
        Assert.Null(Share(bo));
        Assert.False(CanWatch(mate));

        var line = Share(ann)!;
        Assert.Equal(
            ("Look", 1001, 7, key, "Aino (AI)", 1, "F", "Puffins (AI)"),
            (line.msg, line.pid, line.req_ver, line.bsk, line.t_n, line.star, line.att, line.gn));
        Assert.Equal(line, bo.History()[^1]);
        world.Wait(Calendar.Week - 1);
        // One second before the week is over the mate can still watch, and at the full week no
        // longer. The stranger is in another guild and cannot watch even now.
        Assert.Equal((true, false), (CanWatch(mate), CanWatch(stranger)));
        world.Wait(1);
        Assert.False(CanWatch(mate));
    }

    [Fact]
    public void The_computer_says_what_it_is_in_the_readers_language()
    {
        using (var ann = new Talker(world.Me))
        {
            ann.Emit("message", "Hello?");
            ann.Emit("message", "Anybody?");
            // The harbour answers the first call of a player who is alone, but not the second. At
            // the end of the test Bo is connected as well, and no answer comes at all.
            Assert.Equal([Ann, "Harbour (AI)", Ann], ann.Heard().Select(line => line.name));
            var welcome = ann.History()[^1];
            Assert.EndsWith(" (AI)", welcome.name);
            Assert.StartsWith($"Welcome aboard, {Ann}!", welcome.msg);
        }
        // A new login ends the old cookie, so the first talker is closed in a block of its own and
        // the next one connects with the new cookie.
        world.Me.Do(new Packet.Account.ReqLogin_Guest { ID = world.Me.GuestId, device = Caller.Device with { LANGUAGE = "ko" } });
        using Talker korean = new(world.Me), bo = new(NewPlayer());
        Assert.StartsWith($"{Ann} 님, 환영합니다!", korean.History()[^1].msg);
        korean.Emit("message", "안녕");
        Assert.Single(korean.Heard());
    }

    [Fact]
    public void A_computer_master_announces_a_war_and_his_captains_share_their_attacks()
    {
        using var ann = new Talker(world.Me);
        world.Host.Order("war=over");
        var lines = ann.Heard();

        Assert.All(lines, line => Assert.EndsWith(" (AI)", line.name));
        int version = world.Account.ReplayVersion;
        Assert.Equal(4, lines.Count(line => line.req_ver == version && line.msg == "This was my attack in the war."));
        Assert.StartsWith($"We sail to war against {lines[1].gn}.", lines[0].msg);
        // The first line is the declaration of war, so lines[1] is the first shared attack, and
        // its key must lead to a replay that can be downloaded.
        var download = new ReqDownload { BATTLE_SESSION_KEY = lines[1].bsk };
        Assert.InRange(world.Me.Post(download.url, world.Me.FormOf(download)).Length, 200, Limits.Replay);
    }

    [Theory]
    [InlineData("elsewhere")]
    [InlineData("ban=2h")]
    [InlineData("status=U")]
    public void A_login_that_has_ended_loses_its_line_and_gets_no_new_one(string order)
    {
        using Talker ann = new(world.Me), again = new(world.Host.Endpoint);
        // The secret is said in the same call, right after the login has ended. Ann's next packet
        // must be 41 and not that line, so the end has to take effect before anything more is
        // sent.
        world.Host.Order(order, "say=secret");
        Assert.Equal(["41", Talker.Closed], [ann.Read(), ann.Read()]);
        again.Write($"40{{\"cookie\":\"{world.Me.Cookie}\"}}");
        Assert.Equal(["44{\"message\":\"WRONG_COOKIE\"}", Talker.Closed], [again.Read(), again.Read()]);
    }

    [Fact]
    public void What_is_no_packet_ends_the_line_and_nothing_else()
    {
        string[] packets = ["", "x", "42", "42[", "42[]", "42{}", "42[1]", "42[\"message\",\"\\ud800\"]", "40", new('4', 5000)];
        foreach (string packet in packets)
        {
            using var talker = new Talker(world.Me);
            talker.Write(packet);
            // The packet stands on both sides of the comparison, so that a failure names the one
            // that caused it.
            Assert.Equal([packet, "41", Talker.Closed], [packet, talker.Read(), talker.Read()]);
        }
        // These reach a line that has not connected yet: an event that comes too early, and
        // connects whose payload is an array, has a number for a cookie, or is broken JSON.
        foreach (string packet in (string[])["42[\"message\",\"early\"]", "40[]", "40{\"cookie\":7}", "40{"])
        {
            using var talker = new Talker(world.Host.Endpoint);
            talker.Write(packet);
            Assert.Equal([packet, "41", Talker.Closed], [packet, talker.Read(), talker.Read()]);
        }
        using var binary = new Talker(world.Me);
        binary.Write("3", WebSocketMessageType.Binary);
        Assert.Equal("41", binary.Read());
    }

    [Fact]
    public void Who_floods_is_sent_away()
    {
        using var ann = new Talker(world.Me);
        string Send()
        {
            ann.Emit("leave_guild", "1");
            return ann.Read();
        }
        Assert.All(Enumerable.Range(0, 30), _ => Assert.StartsWith("42", Send()));
        // Thirty events have passed by now. Ten seconds of the world's time allow thirty more, and
        // the one after those is answered with 41.
        world.Wait(10);
        Assert.All(Enumerable.Range(0, 30), _ => Assert.StartsWith("42", Send()));
        Assert.Equal("41", Send());
    }

    [Fact]
    public void Who_does_not_read_is_cut_off_and_holds_nobody_up()
    {
        using var ann = new Talker(world.Me);
        bool IsThere() => world.Host.Inspect(realm => realm.Get<Chat>().HasGuests);
        // Each round says twenty lines of 50,000 characters, about a megabyte. Ann reads nothing,
        // so what is meant for her piles up until the server drops her. The clock of the sockets
        // stands still, so no time-out of theirs can be the cause.
        for (int megabytes = 0; megabytes < 200 && IsThere(); megabytes++)
            world.Host.Order(Enumerable.Repeat("say=" + new string('a', 50_000), 20));
        Assert.True(SpinWait.SpinUntil(() => !IsThere(), TimeSpan.FromSeconds(60)));
    }

    [Fact]
    public void Who_never_connects_or_answers_no_ping_is_cut_off()
    {
        var times = SocketTimes.Usual;
        using Talker shy = new(world.Host.Endpoint), deaf = new(world.Me);

        clock.Advance(times.Connect);
        Assert.Equal(Talker.Broken, shy.Read());
        deaf.Emit("join_guild", "still here");
        Assert.Equal("42[\"join_guild\",\"still here\"]", deaf.Read());

        // The time for Connect has passed already, so this brings the sum to exactly Ping and the
        // ping arrives. The talker leaves it unanswered, and after Pong the line breaks without a
        // 41.
        clock.Advance(times.Ping - times.Connect);
        Assert.Equal("2", deaf.Read());
        clock.Advance(times.Pong);
        Assert.Equal(Talker.Broken, deaf.Read());
    }
}
