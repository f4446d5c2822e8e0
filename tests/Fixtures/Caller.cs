using Orvo.Game;
using Orvo.Runtime;
using static Orvo.Game.Packet.Account;

namespace Orvo.Fixtures;

/// <summary>
/// A client without a game: it posts the requests that a test gives it, and keeps the server's cookie and time.
/// </summary>
public sealed class Caller(string endpoint) : IDisposable
{
    public static readonly RegistDevice NewDevice = new() { MARKET = MARKET_TYPE.ETC };
    public static readonly LoginDevice Device = new() { MARKET = MARKET_TYPE.ETC, VS = "0.5.0.1.r7" };

    readonly HttpClient web = new(new SocketsHttpHandler { UseProxy = false }) { Timeout = TimeSpan.FromSeconds(60) };

    public string Endpoint { get; set; } = endpoint;
    public string GuestId { get; set; } = "";
    public string Cookie { get; set; } = "";

    /// <summary>The server's time in seconds, as far as it is known.</summary>
    public long Now { get; set; }

    /// <summary>Signs in as a guest, the first time with a new account.</summary>
    public AnsUserInfo LogIn()
    {
        if (GuestId is "")
            GuestId = Do(new ReqRegist_Guest { device = NewDevice }).id!;
        Do(new ReqLogin_Guest { ID = GuestId, device = Device });
        return Do(new ReqUserInfo());
    }

    /// <exception cref="InvalidOperationException">It was refused.</exception>
    public T Do<T>(PacketReqWeb<T> request) where T : PacketAnsWeb, new()
    {
        var answer = Ask(request);
        return answer.result == RESULT_CODE.SUCCESS
            ? answer
            : throw new InvalidOperationException($"{request.url}: {answer.result}");
    }

    public T Ask<T>(PacketReqWeb<T> request) where T : PacketAnsWeb, new() => Ask<T>(request.url, FormOf(request));

    public T Ask<T>(string path, FormFields form) where T : PacketAnsWeb, new()
    {
        var answer = PacketAnsWeb.Read<T>(JSONNode.Parse(System.Text.Encoding.UTF8.GetString(Post(path, form))));
        (Cookie, Now) = (answer.cookie ?? Cookie, long.Max(Now, answer.now));
        return answer;
    }

    /// <summary>The form of a request, with the cookie. A request without a time gets the current one.</summary>
    public FormFields FormOf(PacketReqWeb request)
    {
        if (request.TIME == 0)
            request.TIME = Now;
        var form = request.ToStream();
        form.Add(PK.COOKIE, Cookie);
        return form;
    }

    public byte[] Post(string path, FormFields form)
    {
        using var request = new HttpRequestMessage(HttpMethod.Post, $"http://{Endpoint}/game/{path}");
        request.Content = form.ToContent();
        using var response = web.Send(request);
        return response.EnsureSuccessStatusCode().Content.ReadAsByteArrayAsync().Result;
    }

    public void Dispose() => web.Dispose();
}
