using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The reasons why the connection to the game server failed.</summary>
public enum ErrorCode { Nothing, SendFail, InvalidHandler, LostServer, TimeOut }

/// <summary>One request, which is given up after some seconds of frame time.</summary>
public sealed class W3Wrapper(string url, FormFields? form = null, float timeOut = W3Wrapper.DEF_TIME_OUT)
{
    public const float DEF_TIME_OUT = 10;

    public WebCall main { get; } = new(url, form);
    public string error => main.Error ?? "";
    public string text => main.Text;

    /// <summary>Whether the server took too long.</summary>
    public bool isTimeOutFailed { get; private set; }

    public IEnumerator Run()
    {
        float timer = 0;
        main.Start();
        while (!main.IsDone)
        {
            if (timer > timeOut)
            {
                isTimeOutFailed = true;
                main.Abort();
                yield break;
            }
            timer += Stage.Current.Clock.Delta;
            yield return null;
        }
    }
}

/// <summary>
/// Posts forms to the game server, one at a time and in order. After a failure it refuses new ones until the title scene starts
/// over; those that were queued before are still sent.
/// </summary>
public sealed class NetworkManager(SimpleTask netTask, ServiceManager serviceMgr)
{
    /// <summary>Receives the finished request, or null if it failed.</summary>
    public delegate void RecieveHandler(WebCall? request);

    /// <summary>Shows or hides the indicator that the game is waiting for the server.</summary>
    public delegate void WaitNotifyHandler(bool show);

    Action<ErrorCode, string?>? mErrorListener;
    bool mPingChecking;
    int mUnanswered, mResets;

    /// <summary>Whether a request to the game server still waits for its answer.</summary>
    public bool isSending => mUnanswered > 0;

    /// <summary>The error that stopped all sending; Nothing while requests may be sent.</summary>
    public ErrorCode lastError { get; private set; }

    public string? lastErrorMsg { get; private set; }

    public bool IsReachable => Stage.Current.Parts.Get<Network>().Kind != NetworkKind.None;
    public bool pingChecked { get; private set; }
    public int pingLatency { get; private set; }

    /// <summary>The server's second in which the last ping ended.</summary>
    public long pingCheckTime { get; private set; }

    /// <summary>
    /// Allows requests to be sent again. If a request that was sent before fails now, that no longer stops the others.
    /// </summary>
    public void Reset()
    {
        lastError = ErrorCode.Nothing;
        mResets++;
    }

    public void SetErrorListener(Action<ErrorCode, string?> listener) => mErrorListener = listener;

    /// <summary>Sends a form once.</summary>
    /// <param name="url">The path, which is appended to the server's address.</param>
    /// <param name="form">The form to post.</param>
    /// <param name="onsend">Called right before the form is sent; it may add fields.</param>
    /// <param name="workHandler">Receives the answer. It is called exactly once.</param>
    public void Send(string url, FormFields form, Action<FormFields>? onsend, RecieveHandler? workHandler)
    {
        if (workHandler is not null && FindServer(workHandler) is { } server)
            Enqueue(Work(server + url, form, onsend, workHandler, mResets));
    }

    /// <summary>Sends a form that must not be lost, retrying with pauses.</summary>
    public void Send(
        string url, FormFields form, int tryCount, float requestDelay, float notifyTime,
        Action<FormFields>? onsend, WaitNotifyHandler? notifyHandler, RecieveHandler? workHandler)
    {
        if (notifyHandler is not null && workHandler is not null && FindServer(workHandler) is { } server)
        {
            Enqueue(WorkHard(
                server + url, form, tryCount, requestDelay, notifyTime, onsend, notifyHandler, workHandler, mResets));
        }
    }

    void Enqueue(IEnumerator work)
    {
        mUnanswered++;
        netTask.AddTask(Counted());

        IEnumerator Counted()
        {
            try
            {
                while (work.MoveNext())
                    yield return work.Current;
            }
            finally
            {
                mUnanswered--;
            }
        }
    }

    /// <summary>The server's address, if requests may be sent. Otherwise returns null and calls the handler at once.</summary>
    string? FindServer(RecieveHandler workHandler)
    {
        if (lastError == ErrorCode.Nothing)
        {
            if (!string.IsNullOrEmpty(serviceMgr.urlServer))
                return serviceMgr.urlServer;
            OnError(ErrorCode.LostServer);
        }
        workHandler(null);
        return null;
    }

    IEnumerator Work(string url, FormFields form, Action<FormFields>? onsend, RecieveHandler workHandler, int resets)
    {
        onsend?.Invoke(form);
        var request = new W3Wrapper(url, form);
        yield return request.Run();
        if (resets == mResets && request.isTimeOutFailed)
            OnError(ErrorCode.TimeOut);
        else if (resets == mResets && request.error.Length > 0)
            OnError(ErrorCode.SendFail, request.error);
        workHandler(request.isTimeOutFailed || request.error.Length > 0 ? null : request.main);
    }

    IEnumerator WorkHard(
        string url, FormFields form, int tryCount, float requestDelay, float notifyTime,
        Action<FormFields>? onsend, WaitNotifyHandler notifyHandler, RecieveHandler workHandler, int resets)
    {
        onsend?.Invoke(form);
        float waited = 0;
        bool isNotified = false;
        WebCall? answer = null;
        for (int tries = 0; tries < tryCount; tries++)
        {
            // A server that accepts the connection and never answers must not block all requests for ever.
            var request = new W3Wrapper(url, form);
            var run = request.Run();
            while (run.MoveNext())
            {
                waited += Stage.Current.Clock.Delta;
                if (waited > notifyTime)
                    Notify();
                yield return null;
            }
            if (!request.isTimeOutFailed && request.error.Length == 0)
            {
                answer = request.main;
                break;
            }
            Notify();
            if (waited > requestDelay * tryCount)
                break;
            yield return Wait.Seconds(requestDelay);
        }
        if (answer is null)
        {
            notifyHandler(false);
            if (resets == mResets)
                OnError(ErrorCode.TimeOut);
            workHandler(null);
            yield break;
        }
        try
        {
            workHandler(answer);
        }
        finally
        {
            notifyHandler(false); // also when the answer cannot be read: the notice holds back every click
        }

        void Notify()
        {
            if (!isNotified)
                notifyHandler(true);
            isNotified = true;
        }
    }

    void OnError(ErrorCode code, string? msg = null)
    {
        lastError = code;
        lastErrorMsg = msg;
        mErrorListener?.Invoke(code, msg);
    }

    /// <summary>The device's own address in its network, or an empty text.</summary>
    public string GetClientIP() => Stage.Current.Parts.Get<Network>().OwnAddress;

    public string GetNetEnvironment() => Stage.Current.Parts.Get<Network>().Kind switch
    {
        NetworkKind.Local => "WiFi",
        NetworkKind.Carrier => "Data",
        _ => "",
    };

    /// <summary>Pings the server's machine, after the requests that are queued.</summary>
    public void PingTest()
    {
        if (mPingChecking || !Uri.TryCreate(serviceMgr.urlServer, UriKind.Absolute, out var server))
            return;
        mPingChecking = true;
        netTask.AddTask(Ping(server.Host));
    }

    IEnumerator Ping(string host)
    {
        const double patience = 5;
        var clock = Stage.Current.Clock;
        double end = clock.Time + patience;
        var check = new HostCheck(host, ping: true);
        while (!check.IsDone && clock.Time < end)
            yield return null;
        pingChecked = check.IsDone && check.Milliseconds >= 0;
        pingLatency = check.Milliseconds;
        pingCheckTime = NetTimer.Now;
        mPingChecking = false;
    }
}
