using System.Collections.Concurrent;
using System.Diagnostics;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.LocalWorld;

/// <summary>
/// The servers that the game talks to, in this program: game server, service information, notice board, content, chat and a few
/// pages. They live on a thread of their own, in a game context of their own, and answer on this machine only.
/// </summary>
public sealed class LocalWorldHost : IOwnWorld, IDisposable
{
    /// <summary>How long the thread sleeps while nobody asks anything.</summary>
    static readonly TimeSpan longestRest = TimeSpan.FromSeconds(1);

    readonly BlockingCollection<Action> jobs = [];
    readonly Clock clock;
    readonly Log log;
    readonly WebSide web;
    readonly Thread thread;
    readonly ContentServer content;
    readonly InformationService information;
    readonly PageServer pages = new();
    readonly string? accountFolder;
    GameServer? server;
    long tidiedAt = Stopwatch.GetTimestamp();
    volatile WorldTrouble trouble;
    long restoredTicks;

    /// <param name="clock">The clock of the game that the servers serve, which is theirs too.</param>
    /// <param name="log">The log for faults.</param>
    /// <param name="contentFolder">The folder of the content server; null for the one beside the program.</param>
    /// <param name="conditions">A file that says how well the servers work; see <see cref="Conditions"/>.</param>
    /// <param name="accountFolder">The folder of the game server's accounts; null to forget them at the end.</param>
    /// <param name="port">The port of the servers, unless it is taken; 0 for any.</param>
    public LocalWorldHost(
        Clock clock, Log log, string? contentFolder = null, string? conditions = null, string? accountFolder = null, int port = 0)
    {
        this.clock = clock;
        this.log = log;
        this.accountFolder = accountFolder;
        content = new ContentServer(contentFolder ?? Path.Combine(AppContext.BaseDirectory, "content", "server"));
        Conditions = new ConditionFile(conditions, log);
        web = new WebSide(
            question => OnThread(() => Reply(question)), message => OnThread(() => Hear(message)), () => Conditions.Now, log,
            port);
        information = new InformationService(Endpoint, content, Conditions, () => ServesOthers ? Server.Realm.Store.WorldId : "");
        thread = new Thread(Run) { Name = "Local world", IsBackground = true };
        thread.Start();
        if (accountFolder is not null && clock is not PretendedClock)
            OnThread(() => Server); // opens the accounts while the film plays; the first request retries after a fault
    }

    /// <summary>
    /// Creates the servers for a data folder: "world.txt" has their conditions, the folder "world" their accounts.
    /// </summary>
    public static LocalWorldHost In(string dataFolder, Stage stage, int port = 0) =>
        new(stage.Clock, stage.Log, null, Path.Combine(dataFolder, "world.txt"), Path.Combine(dataFolder, "world"), port);

    /// <summary>
    /// Sends a request to a throwaway server and serialises an account. The first time, each takes a tenth of a second, which is
    /// spent here while nobody waits.
    /// </summary>
    public static async Task WarmUp()
    {
        using var web = new WebSide(
            _ => Task.FromResult(Answer.NotFound), _ => Task.CompletedTask, () => new Conditions(), new Log());
        using var client = WebCall.MakeClient();
        using var answer = await client.GetAsync("http://" + web.Endpoint);
        Account.Read(new Account().Write());
    }

    /// <summary>The simulated faults and states of the servers.</summary>
    public ConditionFile Conditions { get; }

    /// <summary>Whether developers may sign in with any typed id, without proof. Evaluated for each request.</summary>
    public Func<bool> TakesTypedIds { get; set; } = static () => false;

    /// <summary>Whether the service information names the world, so that other games know which guest id is for it.</summary>
    public bool ServesOthers { get; set; }

    public string? Folder => accountFolder;

    public WorldTrouble Trouble => trouble;

    public DateTime? TakeRestoredDate() =>
        Interlocked.Exchange(ref restoredTicks, 0) is > 0 and var ticks ? new DateTime(ticks, DateTimeKind.Utc) : null;

    /// <summary>The game server has refused a request: its path, the result, and where. Raised on the world's thread.</summary>
    public event Action<string, RESULT_CODE, string?>? Refused;

    /// <summary>The address of the servers, such as "127.0.0.1:40001".</summary>
    public string Endpoint => web.Endpoint.ToString();

    public int Port => web.Endpoint.Port;

    /// <summary>
    /// Waits until a web page is requested. A game that opens a page in the browser and then exits must still serve that page.
    /// </summary>
    public void AwaitReader(TimeSpan patience) => web.AwaitReader(patience);

    /// <summary>Carries out a developer's orders, such as "gold=5000", and waits until that is done.</summary>
    /// <exception cref="FormatException">One of them is not a valid order.</exception>
    public void Order(params IEnumerable<string> orders)
    {
        var read = orders.Select(LocalWorld.Order.Read).ToList();
        OnThread(() => Server.Switches.Carry(read)).GetAwaiter().GetResult();
    }

    /// <summary>A copy of the account that has signed in last, as it is stored now; null before anybody has.</summary>
    public Account? Look() => OnThread(() => Server.Switches.Player).GetAwaiter().GetResult();

    /// <summary>The parts that the server would add to that account at a login now: guild, season, pass and war.</summary>
    public Packet.Account.AnsUserInfo LookAtLogin() => OnThread(() =>
    {
        var login = new Packet.Account.AnsUserInfo();
        Server.Realm.Tell(Server.Switches.Player!, login);
        return login;
    }).GetAwaiter().GetResult();

    /// <summary>For tests: works something out on the world's thread.</summary>
    internal T Inspect<T>(Func<Realm, T> look) => OnThread(() => look(Server.Realm)).GetAwaiter().GetResult();

    bool GivesLessons => Conditions.Now.Lessons is { } said ? said == Lessons.On : clock is not PretendedClock;

    /// <summary>For tests: how often a running server tidies up.</summary>
    internal TimeSpan TidiesEvery { get; set; } = TimeSpan.FromMinutes(10);

    /// <summary>For tests: the timeouts of new chat connections.</summary>
    internal SocketTimes SocketTimes { set => web.SocketTimes = value; }

    /// <summary>The game server. It is opened when it is first needed, and again after a failure.</summary>
    GameServer Server => server ??= new GameServer(
        AccountFile.Open(accountFolder, NoteRestored), accountFolder, log, web.Endpoint)
    {
        Refused = (path, refusal) => Refused?.Invoke(path, refusal.Code, refusal.StackTrace),
        SignedIn = () => trouble = WorldTrouble.None,
    };

    void NoteRestored(DateTime date)
    {
        log.Line($"The accounts were damaged or missing; the spare copy of {date:u} has taken their place.");
        Volatile.Write(ref restoredTicks, date.Ticks);
    }

    /// <summary>
    /// Remembers a failure for the player. A damaged database is closed, so that the next request restores the spare copy.
    /// </summary>
    void NoteTrouble(Exception fault)
    {
        trouble = AccountFile.TroubleOf(fault);
        log.Once(trouble == WorldTrouble.DiskFull
            ? "The disk is full: the accounts cannot be kept."
            : $"The accounts: {fault.Message}");
        if (trouble != WorldTrouble.Damaged)
            return;
        server?.Dispose();
        server = null;
    }

    Task<T> OnThread<T>(Func<T> work)
    {
        var done = new TaskCompletionSource<T>(TaskCreationOptions.RunContinuationsAsynchronously);
        jobs.Add(() =>
        {
            try
            {
                NetTimer.Update();
                done.SetResult(work());
            }
            catch (Exception exception)
            {
                done.SetException(exception);
            }
        });
        return done.Task;
    }

    /// <summary>
    /// Passes a chat message to the server. If the database fails, the connection is dropped and the result is false.
    /// </summary>
    bool Hear(SocketMessage message)
    {
        try
        {
            Server.Hear(message);
            return true;
        }
        catch (Exception fault) when (AccountFile.TroubleOf(fault) != WorldTrouble.None)
        {
            NoteTrouble(fault);
            message.From.Cut();
            return false;
        }
    }

    Answer Reply(Question question)
    {
        try
        {
            return (IsForGame(question)
                ? Server.Answer(question, new Admission(TakesTypedIds(), GivesLessons))
                : question.Path == SupportReplies.Path ? Server.Realm.Get<SupportReplies>().Answer(question)
                : information.Answer(question) ?? pages.Answer(question) ?? content.Answer(question)) ?? Answer.NotFound;
        }
        catch (Exception fault) when (IsForGame(question) && AccountFile.TroubleOf(fault) != WorldTrouble.None)
        {
            NoteTrouble(fault);
            return GameServer.Fail(question) ?? Answer.NotFound;
        }
        catch (Exception exception)
        {
            log.Fault($"Local world: {question.Path}", exception);
            return Answer.Failed;
        }
    }

    static bool IsForGame(Question question) => question.Path.StartsWith(GameServer.Root, StringComparison.Ordinal);

    void Run()
    {
        using var context = new GameContext();
        GameContext.Of<ServerClock>().Device = clock;
        GameContext.Of<Log>().Listener = log.Line;
        while (!jobs.IsCompleted)
        {
            bool isBusy = jobs.TryTake(out var job, longestRest);
            job?.Invoke();
            LookAhead(isBusy);
        }
        if (server is not null && accountFolder is not null)
            AccountFile.KeepSpareAtEnd(server.Realm.Store, accountFolder, log);
        server?.Dispose();
    }

    void LookAhead(bool isBusy)
    {
        try
        {
            server?.LookAhead();
            if (!isBusy && Stopwatch.GetElapsedTime(tidiedAt) >= TidiesEvery)
                Tidy();
        }
        catch (Exception fault) when (AccountFile.TroubleOf(fault) != WorldTrouble.None)
        {
            NoteTrouble(fault);
        }
        catch (Exception exception)
        {
            log.Fault("Local world", exception);
        }
    }

    /// <summary>
    /// Does what each start of the server does, as it may run for weeks: deletions become final, and the spare copy is never old.
    /// </summary>
    void Tidy()
    {
        tidiedAt = Stopwatch.GetTimestamp();
        if (server is null || accountFolder is null)
            return;
        server.Realm.Store.Sweep(NetTimer.Now, server.Realm.Calendar);
        AccountFile.RenewSpare(server.Realm.Store, accountFolder);
    }

    public void Dispose()
    {
        web.Dispose();
        jobs.CompleteAdding();
        thread.Join();
        jobs.Dispose();
    }
}
