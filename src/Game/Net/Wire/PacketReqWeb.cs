using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// A request to the game server. Its public fields are its form; a <see cref="RouteAttribute"/> names its path.
/// </summary>
public abstract class PacketReqWeb
{
    /// <summary>The server's second in which the player acted.</summary>
    public long TIME;

    /// <summary>The path that is appended to the server's address.</summary>
    public string url
    {
        get => field ?? Endpoint.Of(GetType()).Path;
        set;
    }

    /// <summary>The scene in which the request was posted, as <see cref="Director.sceneCount"/> counts them.</summary>
    internal int Scene { get; set; }

    /// <summary>Whether the answer may open popups in a later scene too, as for a lesson that continues there.</summary>
    public virtual bool outlastsScene => false;

    /// <summary>Whether the request is held back for a moment, to be batched with others of its class.</summary>
    public virtual bool isCombinable => false;

    public void Initialize() => TIME = NetTimer.Now;

    public virtual FormFields ToStream()
    {
        var form = new FormFields();
        Endpoint.Of(GetType()).Form.Write(this, form);
        return form;
    }

    /// <summary>Handles the answer's document, which is none if the connection failed.</summary>
    public virtual void Action(JSONNode node) { }
}

/// <summary>
/// A request with its class of answers. Each request that is sent is an object of its own, so each answer reaches its sender.
/// </summary>
public abstract class PacketReqWeb<TAnswer> : PacketReqWeb where TAnswer : PacketAnsWeb, new()
{
    /// <summary>The callback, called exactly once. Without one the answer is still parsed, so that a refusal is shown.</summary>
    public Action<TAnswer>? onResult { get; set; }

    public override void Action(JSONNode node)
    {
        var answer = Parse(node);
        onResult?.Invoke(answer);
    }

    private protected virtual TAnswer Parse(JSONNode node) => PacketAnsWeb.Parse<TAnswer>(node);

    /// <summary>Queues the request, dated with the current second.</summary>
    public void Post(Action<TAnswer>? onResult) => Post(NetTimer.Now, onResult);

    public void Post(long time, Action<TAnswer>? onResult)
    {
        (TIME, this.onResult) = (time, onResult);
        Packet.ProceedWeb(time, this);
    }

    /// <summary>Sends the end of a battle, which must not be lost: after all waiting requests, and with retries.</summary>
    private protected void Insist(
        int tryCount, float requestDelay, float notifyTime, Action<bool>? onNotify, Action<TAnswer>? onResult)
    {
        Packet.PushStream(NetTimer.Now);
        Initialize();
        this.onResult = onResult;
        Outbox.Keep(Outbox.Letter.Report, () => this);
        Packet.SendWeb(url, ToStream(), tryCount, requestDelay, notifyTime, onNotify, node =>
        {
            if (!node.IsNone)
                Outbox.Drop(Outbox.Letter.Report);
            Action(node);
        });
    }
}

/// <summary>A request that reports the resources which the client has already deducted from the player.</summary>
public abstract class PacketMoneyInfo<TAnswer> : PacketReqWeb<TAnswer> where TAnswer : PacketAnsWeb, new()
{
    public int GOLD, WOOD, TITANIUM, FUEL, CASH;

    public Money money
    {
        get => new(GOLD, WOOD, TITANIUM, FUEL, CASH);
        set => (GOLD, WOOD, TITANIUM, FUEL, CASH) = (value.gold, value.wood, value.titanium, value.fuel, value.cash);
    }
}
