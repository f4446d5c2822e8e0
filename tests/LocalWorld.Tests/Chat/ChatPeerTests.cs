/*
 * Runs a chat client in a Peer, started with client.js and the server's address, and judges the
 * server by what that client reports. Connect writes the cookie first; after that Write sends an
 * event as a JSON array and Read returns the next one that came in. The first test takes one
 * client through talk, history, a cut with reconnection, and the end of its login.
 */
namespace Orvo.LocalWorld.Tests;

/// <summary>Tests the chat server with the real Socket.IO client.</summary>
public sealed class ChatPeerTests
{
    static Peer Connect(TestWorld world, string cookie)
    {
        var client = new Peer("client.js", "http://" + world.Host.Endpoint);
        client.Write(cookie);
        return client;
    }

    [Fact]
    public void It_talks_hears_all_in_order_and_comes_back_when_it_is_cut()
    {
        using var world = new TestWorld("guild=Puffins");
        using var client = Connect(world, world.Me.Cookie);
        Assert.Equal("""["connect"]""", client.Read());
        long now = world.Me.Now;

        client.Write("""["guild_message","안녕 a/b",0,0,"","",0,"","",0]""");
        Assert.Equal($"""["guild_message",1001,"Captain1001","안녕 a/b",0,0,"","",0,"","",0,{now}]""", client.Read());
        client.Write("""["guild_message_history","1",0,99]""");
        Assert.EndsWith($""","1001/Captain1001/안녕 a/b/0/0///0///0/{now}"],3]""", client.Read());

        world.Host.Order(Enumerable.Range(0, 200).Select(number => $"say={number}"));
        for (int number = 0; number < 200; number++)
            Assert.Equal($"""["message",101,"Aino (AI)","{number}",{now}]""", client.Read());

        world.Host.Order("hangup");
        Assert.StartsWith("""["disconnect","transport""", client.Read());
        Assert.Equal("""["connect"]""", client.Read());
        // A new login ends the old cookie, so the server itself closes the connection. The
        // Socket.IO client does not reconnect after that reason, unlike after the hangup.
        world.Me.LogIn();
        Assert.Equal("""["disconnect","io server disconnect"]""", client.Read());
    }

    [Fact]
    public void Its_pongs_keep_the_line()
    {
        using var world = new TestWorld();
        world.Host.SocketTimes = SocketTimes.Usual with { Ping = TimeSpan.FromSeconds(0.1), Pong = TimeSpan.FromSeconds(4) };
        using var client = Connect(world, world.Me.Cookie);
        client.Read();
        // Sleeps longer than the 4 seconds allowed for a pong. If the client's answers did not
        // count, the line would be closed by now and join would get no reply.
        Thread.Sleep(4500);
        client.Write("""["join"]""");
        Assert.Equal("""["join",1001]""", client.Read());
    }

    [Fact]
    public void A_wrong_cookie_is_refused()
    {
        using var world = new TestWorld();
        using var client = Connect(world, "1001.00000000000000000000000000000000.0");
        Assert.Equal("""["connect_error","WRONG_COOKIE"]""", client.Read());
    }
}
