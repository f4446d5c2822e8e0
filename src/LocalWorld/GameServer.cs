using System.Text;
using Orvo.Game;
using Orvo.Runtime;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.LocalWorld;

/// <summary>
/// The server that keeps the accounts. Each request is one transaction: its account is read, a <see cref="Desk"/> deals with it,
/// and the answer leaves when the changed account is on the disk.
/// </summary>
sealed class GameServer : IDisposable
{
    /// <summary>The beginning of the paths that the game server answers.</summary>
    public const string Root = "/game/";

    /// <summary>Requests that change nothing update the account's last-seen time only once in so many seconds.</summary>
    const int SeenEvery = 60;

    readonly Store store;
    readonly Chat chat;
    readonly Dictionary<Endpoint, Route> routes = Route.FindAll();

    /// <param name="store">The accounts, which the server closes when it is disposed.</param>
    /// <param name="folder">The folder in which developers leave orders; null for none.</param>
    /// <param name="log">The log for faults.</param>
    /// <param name="address">The address at which clients reach the servers.</param>
    public GameServer(Store store, string? folder, Log log, System.Net.IPEndPoint address)
    {
        this.store = store;
        try
        {
            DataTables.LoadAll(bansInAll: true);
            Realm = new Realm(store, new Lands(new StageLibrary(Path.Combine(AppContext.BaseDirectory, "content"))), log);
            Switches = new Switches(Realm, folder);
            (chat = Realm.Get<Chat>()).Open(address);
            store.Sweep(NetTimer.Now, Realm.Calendar);
        }
        catch
        {
            store.Dispose();
            throw;
        }
    }

    public Realm Realm { get; }
    public Switches Switches { get; }

    /// <summary>Called with the path of each request that is refused.</summary>
    public Action<string, Refusal>? Refused { get; init; }

    public Action? SignedIn { get; init; }

    /// <summary>The answer to a request while the accounts cannot be kept.</summary>
    public static Answer? Fail(Question question) =>
        Endpoint.Find(question.Path[Root.Length..]) is { } endpoint ? Wrap(endpoint, Refuse(endpoint, new Refusal())) : null;

    /// <summary>Serves a request; null for an unknown path.</summary>
    public Answer? Answer(Question question, Admission admission)
    {
        if (Endpoint.Find(question.Path[Root.Length..]) is not { } endpoint)
            return null;
        byte[] body;
        try
        {
            Switches.ReadOrders();
            Realm.CatchUpFor(Cookie.Read(question.Form.Last(PK.COOKIE))?.Uid ?? 0);
            if (Switches.TakeFailure(endpoint.Path) is { } code)
                throw new Refusal(code);
            body = store.Transact(() => Serve(endpoint, question.Form, admission));
        }
        catch (Refusal refusal)
        {
            Refused?.Invoke(endpoint.Path, refusal);
            body = Refuse(endpoint, refusal);
        }
        return Wrap(endpoint, body);
    }

    static Answer Wrap(Endpoint endpoint, byte[] body) =>
        new(endpoint.AnswerType is null ? "application/octet-stream" : "application/json; charset=utf-8", body);

    /// <summary>Deals with what comes from a line of the chat, in one transaction.</summary>
    public void Hear(SocketMessage message)
    {
        Switches.ReadOrders();
        Realm.CatchUpFor(0);
        chat.Deliver();
        store.Transact(() =>
        {
            chat.Hear(message);
            return true;
        });
    }

    /// <summary>
    /// Does background work between requests. It changes no account. On a pretended clock all that is due waits for a request, so
    /// that results do not depend on the machine's speed.
    /// </summary>
    public void LookAhead()
    {
        Realm.Time.Update();
        if (!WorldTime.IsPretended)
        {
            Realm.CatchUpFor(0); // so that players in the chat see a captain join when it happens
            Realm.Get<Wars>().LookAhead();
        }
        chat.Deliver();
        Realm.Raiders.LookAhead(NetTimer.Now);
    }

    byte[] Serve(Endpoint endpoint, FormFields form, Admission admission)
    {
        var ask = Read(endpoint, form);
        var route = routes.GetValueOrDefault(endpoint);
        if (route?.IsOpenToAll == true)
        {
            var welcome = (PacketAnsWeb)route.Serve(ask, Realm, null, admission);
            if (Cookie.Read(welcome.cookie) is { } first)
            {
                Switches.Greet(first.Uid);
                SignedIn?.Invoke();
            }
            return Close(welcome);
        }

        var (me, cookie) = Admit(form, ask);
        string digest = Secrets.Digest(endpoint.Path + string.Concat(form.Texts));
        if (me.Session.Recall(cookie, digest) is { } given)
            return given;
        Refusal.Unless(cookie.Step >= me.Session.Step, TIME_INVALID); // a later request has overtaken this one
        bool isInTime = ask.TIME >= NetTimer.Now - Desk.Patience && ask.TIME <= NetTimer.Now + Desk.Drift;
        Refusal.Unless(isInTime || route is null or { TakesAnyTime: true }, TIME_INVALID);

        if (Realm.CatchUp(me))
            store.Save(me);
        int changes = store.Changes;
        object served = Deal(me, () => route?.Serve(ask, Realm, me, admission) ?? ClosedDesk.Answer(endpoint));
        if (served is not PacketAnsWeb answer)
            return (byte[])served;
        bool isDeed = me.HasChanged() || store.Changes != changes;
        bool isRemembered = isDeed && route?.IsRepeatable != true;
        answer.cookie = (isRemembered ? cookie with { Step = cookie.Step + 1 } : cookie).ToString();
        byte[] body = Close(answer);
        if (isRemembered)
            me.Session.Remember(cookie, digest, body);
        if (isDeed || NetTimer.Now - me.Seen >= SeenEvery)
        {
            me.Seen = NetTimer.Now;
            store.Save(me);
        }
        return body;
    }

    /// <summary>Lets a desk serve the request, and the features add to whatever it answers.</summary>
    object Deal(Account me, Func<object> serve)
    {
        try
        {
            object served = serve();
            if (served is PacketAnsWeb answer)
                Realm.Tell(me, answer);
            return served;
        }
        catch (Refusal refusal) when (refusal.Answer is not null)
        {
            Realm.Tell(me, refusal.Answer);
            throw;
        }
    }

    static PacketReqWeb Read(Endpoint endpoint, FormFields form)
    {
        try
        {
            return endpoint.ReadRequest(form);
        }
        catch (FormatException)
        {
            throw new Refusal();
        }
    }

    /// <summary>Checks the cookie and the account's status. Some requests carry two cookies; the last is the newer one.</summary>
    (Account, Cookie) Admit(FormFields form, PacketReqWeb ask)
    {
        var cookie = Cookie.Read(form.Last(PK.COOKIE)) ?? throw new Refusal(WRONG_COOKIE);
        var me = store.Load(cookie.Uid);
        Refusal.Unless(me is not null && me.Session.Knows(cookie), WRONG_COOKIE);
        Refusal.Unless(me.BannedUntil <= NetTimer.Now, ACC_STATUS_SANCTION);
        Refusal.Unless(
            me.Status == STATUS.N || ask is Packet.Account.ReqUserInfo or Packet.Account.ReqUnreg_Account,
            me.Status switch { STATUS.U => ACC_STATUS_UNREGIST, STATUS.S => ACC_STATUS_SLEEP, _ => ACC_STATUS_SANCTION });
        return (me, cookie);
    }

    /// <summary>
    /// The body of a refusal. Where the client expects a file, it recognises the refusal by the first word, "error".
    /// </summary>
    static byte[] Refuse(Endpoint endpoint, Refusal refusal)
    {
        if (endpoint.AnswerType is null)
            return Encoding.UTF8.GetBytes($"error {refusal.Code}");
        var answer = refusal.Answer ?? new PacketAnsWeb();
        (answer.result, answer.now) = (refusal.Code, NetTimer.Now);
        return answer.ToBody();
    }

    /// <summary>Gives an answer its header. One that names no result is a success.</summary>
    byte[] Close(PacketAnsWeb answer)
    {
        answer.result = answer.result == UNKNOWN ? SUCCESS : answer.result;
        (answer.now, answer.gameNoticeData) = (NetTimer.Now, Switches.Notice);
        return answer.ToBody();
    }

    public void Dispose()
    {
        chat.CutAll();
        store.Dispose();
    }
}
