using System.Collections.Concurrent;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.LocalWorld;

/// <summary>
/// The servers that the game talks to, in this program: service information, notice board, content and a few pages. They live
/// on a thread of their own, in a game context of their own, and answer on this machine only.
/// </summary>
public sealed class LocalWorldHost : IDisposable
{
    readonly record struct Job(Question Question, TaskCompletionSource<Answer> Answer);

    readonly BlockingCollection<Job> jobs = [];
    readonly Clock clock;
    readonly Log log;
    readonly WebSide web;
    readonly Thread thread;
    readonly string contentFolder;

    /// <param name="clock">The time that the world goes by: that of the game it serves.</param>
    /// <param name="log">Takes what goes wrong.</param>
    /// <param name="contentFolder">What the content server offers; null for what lies beside the program.</param>
    /// <param name="conditions">A file that says how well the servers work; see <see cref="Conditions"/>.</param>
    public LocalWorldHost(Clock clock, Log log, string? contentFolder = null, string? conditions = null)
    {
        this.clock = clock;
        this.log = log;
        this.contentFolder = contentFolder ?? Path.Combine(AppContext.BaseDirectory, "content", "server");
        Conditions = new ConditionFile(conditions, log);
        web = new WebSide(Ask, () => Conditions.Now, log);
        thread = new Thread(Run) { Name = "Local world", IsBackground = true };
        thread.Start();
    }

    /// <summary>
    /// Asks itself something and ends again. The first request of a program takes a tenth of a second; this one is made while
    /// nobody waits for it.
    /// </summary>
    public static async Task WarmUp()
    {
        using var web = new WebSide(_ => Task.FromResult(Answer.NotFound), () => new Conditions(), new Log());
        using var client = WebCall.MakeClient();
        using var answer = await client.GetAsync("http://" + web.Endpoint);
    }

    /// <summary>How well the servers work.</summary>
    public ConditionFile Conditions { get; }

    /// <summary>Such as "127.0.0.1:40001".</summary>
    public string Endpoint => web.Endpoint;

    /// <summary>
    /// Waits until a page is asked for: a program that ends by opening one in the browser must not take it along.
    /// </summary>
    public void AwaitReader(TimeSpan patience) => web.AwaitReader(patience);

    Task<Answer> Ask(Question question)
    {
        var answer = new TaskCompletionSource<Answer>(TaskCreationOptions.RunContinuationsAsynchronously);
        jobs.Add(new Job(question, answer));
        return answer.Task;
    }

    void Run()
    {
        using var context = new GameContext();
        GameContext.Of<ServerClock>().Device = clock;
        var content = new ContentServer(contentFolder);
        var information = new InformationService(Endpoint, content, Conditions);
        var pages = new PageServer();
        foreach (var (question, answer) in jobs.GetConsumingEnumerable())
        {
            try
            {
                NetTimer.Update();
                answer.SetResult(
                    information.Answer(question) ?? pages.Answer(question) ?? content.Answer(question) ?? Answer.NotFound);
            }
            catch (Exception exception)
            {
                log.Fault($"Local world: {question.Path}", exception);
                answer.SetResult(Answer.Failed);
            }
        }
    }

    public void Dispose()
    {
        web.Dispose();
        jobs.CompleteAdding();
        thread.Join();
        jobs.Dispose();
    }
}
