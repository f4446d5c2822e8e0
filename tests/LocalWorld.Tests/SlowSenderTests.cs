using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Orvo.LocalWorld.Tests;

/// <summary>Tests clients that send too slowly. Kestrel's timeouts go by the system's clock, so this takes ten seconds.</summary>
public sealed class SlowSenderTests
{
    /// <summary>
    /// Both senders drip about 1 KB or less a second: enough for Kestrel's default rate, too little for the world's.
    /// </summary>
    [Fact]
    public void Who_sends_a_head_or_a_body_too_slowly_is_cut_off_and_holds_nobody_up()
    {
        using var world = new TestWorld();
        string start = $"POST /game/bd/harv.orvo HTTP/1.1\r\nHost: {world.Host.Endpoint}\r\n";
        string form = "Content-Type: multipart/form-data; boundary=x\r\nContent-Length: 100000\r\n\r\n"
            + "--x\r\nContent-Disposition: form-data; name=a; filename=a\r\n\r\n";
        using Socket head = Open(start + "Filler: "), body = Open(start + form);
        world.Me.Do(new Game.Packet.Building.ReqTownInfo());

        // Kestrel's default patience with a head, 30 s, is longer than these drips.
        List<(Socket Line, int Drip)> waiting = [(head, 1), (body, 250)];
        for (int drips = 0; drips < 100 && waiting.Count > 0; drips++)
        {
            waiting.ForEach(each => each.Line.Send(Encoding.ASCII.GetBytes(new string('a', each.Drip)), default, out _));
            Thread.Sleep(250);
            waiting.RemoveAll(each => each.Line.Poll(0, SelectMode.SelectRead));
        }
        Assert.Empty(waiting);
        Assert.All([head, body], line => Assert.Contains(" 408 ", new StreamReader(new NetworkStream(line)).ReadLine()));

        Socket Open(string text)
        {
            var line = new Socket(SocketType.Stream, ProtocolType.Tcp);
            line.Connect(IPEndPoint.Parse(world.Host.Endpoint));
            line.Send(Encoding.ASCII.GetBytes(text));
            return line;
        }
    }
}
