using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The request queue. Moves and harvests are batched for a moment; any other request is sent at once, after the waiting batch.
/// The request classes are nested in this class, in one group for each feature.
/// </summary>
public static partial class Packet
{
    sealed class State
    {
        public string Cookie = "";
        public string Token = "";
        public PacketReqWeb? Queued;
        public long RecentTime;
        public int? AnsweredScene;
        public Action<string, FormFields, Action<JSONNode>>? Detour;
    }

    static State Own => GameContext.Of<State>();

    /// <summary>The session cookie; empty before the first login. It is never logged.</summary>
    public static string cookie
    {
        get => Own.Cookie;
        set => Own.Cookie = value;
    }

    public static string token
    {
        get => Own.Token;
        set => Own.Token = value;
    }

    /// <summary>Receives the queue's requests in place of the game server, for tests: path, form and callback.</summary>
    public static Action<string, FormFields, Action<JSONNode>>? detour
    {
        get => Own.Detour;
        set => Own.Detour = value;
    }

    /// <summary>
    /// Whether the answer that is being handled was requested in an earlier scene. Such an answer opens no popups, as they would
    /// cover a scene to which they do not belong.
    /// </summary>
    public static bool isAnswerLate => Own.AnsweredScene is { } scene && scene != Director.sceneCount;

    public static bool IsQueued => Own.Queued is not null;

    public static bool IsEmpty => !IsQueued;

    /// <summary>The second in which the batch began to wait, or in which the last request was sent.</summary>
    public static long recentTime => Own.RecentTime;

    /// <summary>The request to fill: the waiting batch if it is of this class, or else a new one.</summary>
    public static T GetWebReq<T>() where T : PacketReqWeb, new()
    {
        var request = Own.Queued as T ?? new T();
        request.Initialize();
        return request;
    }

    public static void ProceedWeb(long time, PacketReqWeb request)
    {
        var own = Own;
        request.Scene = own.AnsweredScene ?? Director.sceneCount;
        if (own.Queued == request)
            return;
        // Without a connection, a callback runs at once and may begin another batch.
        while (own.Queued is not null)
            SendWebRecently(time);
        (own.Queued, own.RecentTime) = (request, time);
        if (!request.isCombinable)
            SendWebRecently(time);
    }

    /// <summary>Sends the waiting batch, if there is one.</summary>
    public static void PushStream(long time)
    {
        if (IsQueued)
            SendWebRecently(time);
    }

    /// <summary>
    /// Sends a batch that has waited long enough. Called last in a frame. It also waits for outstanding answers: one may bring
    /// the uid of a new building that was moved meanwhile, and the server must get both moves at once if another building stands
    /// in the first place now.
    /// </summary>
    public static void Update()
    {
        if (IsQueued && !Kernel.net.isSending && NetTimer.Now - recentTime > SV.NetworkRequestDelayTime)
            PushStream(NetTimer.Now);
    }

    static void SendWebRecently(long time)
    {
        var request = Own.Queued!;
        (Own.Queued, Own.RecentTime) = (null, time);
        (detour ?? SendWeb)(request.url, request.ToStream(), node => TakeAnswer(request, node));
    }

    static void TakeAnswer(PacketReqWeb request, JSONNode node)
    {
        var own = Own;
        int? outer = own.AnsweredScene; // on a broken line a request is answered while it is posted
        own.AnsweredScene = request.outlastsScene ? null : request.Scene;
        try
        {
            request.Action(node);
        }
        finally
        {
            own.AnsweredScene = outer;
        }
    }

    /// <summary>Posts a form. The handler gets the answer's document, or none.</summary>
    public static void SendWeb(string url, FormFields form, Action<JSONNode> workHandler) =>
        Kernel.net.Send(url, form, AddCookie, call => workHandler(Receive(call)));

    /// <summary>Posts a form with retries, and shows the waiting indicator when the server is slow.</summary>
    public static void SendWeb(
        string url, FormFields form, int tryCount, float requestDelay, float notifyTime, Action<bool>? notifyHandler,
        Action<JSONNode> workHandler) =>
        Kernel.net.Send(
            url, form, tryCount, requestDelay, notifyTime, AddCookie, show => notifyHandler?.Invoke(show),
            call => workHandler(Receive(call)));

    static void AddCookie(FormFields form)
    {
        if (cookie.Length > 0)
            form.Add(PK.COOKIE, cookie);
    }

    static JSONNode Receive(WebCall? call)
    {
        JSONNode node;
        try
        {
            node = JsonHelper.Deserialize(call?.Text);
        }
        catch (FormatException)
        {
            return default;
        }
        if (node[PK.cookie] is { Text.Length: > 0, IsNull: false } fresh)
            cookie = fresh.Text;
        return node.IsObject || node.IsArray ? node : default;
    }
}
