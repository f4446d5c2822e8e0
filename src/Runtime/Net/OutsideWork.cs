using System.Diagnostics;

namespace Orvo.Runtime;

/// <summary>
/// Runs background work, such as requests, look-ups and file access. Results are handed over between two frames, and a pretended
/// clock stands still until then.
/// </summary>
public sealed class OutsideWork : IDisposable
{
    readonly record struct Entry(Task Work, Action End, long Since)
    {
        public bool HoldsClock { get; init; } = true;

        /// <summary>The real time of the stage before which the result is not handed over.</summary>
        public double Due { get; init; }
    }

    readonly Stage stage = Stage.Current;
    readonly List<Entry> entries = [];

    public OutsideWork() => stage.Arriving += HandOver;

    /// <summary>
    /// The longest real time for which one piece of work can stop a pretended clock. After that game time continues, so that its
    /// timeouts come even if a server never answers. It is long, because a busy machine may need that much for a war's battles;
    /// tests of a silent server shorten it.
    /// </summary>
    public TimeSpan Patience { get; set; } = TimeSpan.FromSeconds(50);

    /// <summary>Calls an operation between two frames once some work has ended, successfully or not.</summary>
    /// <param name="work">The work to wait for.</param>
    /// <param name="end">The operation to call.</param>
    /// <param name="least">The least number of seconds until the call. A pretended clock runs on meanwhile.</param>
    public void Await(Task work, Action end, float least = 0)
    {
        entries.Add(new Entry(work, end, Stopwatch.GetTimestamp()) { Due = stage.Clock.RealTime + least });
        stage.Clock.BeginWork();
    }

    /// <summary>Runs a function on a background thread. The function must not use the stage.</summary>
    public OutsideResult<T> Run<T>(Func<T> work)
    {
        var result = new OutsideResult<T>(Task.Run(work));
        Await(result.Work, () => result.IsDone = true);
        return result;
    }

    void HandOver()
    {
        int count = entries.Count;
        for (int i = 0; i < count; i++)
        {
            var entry = entries[i];
            if (!entry.Work.IsCompleted || stage.Clock.RealTime < entry.Due)
            {
                if (entry.HoldsClock && (entry.Work.IsCompleted || Stopwatch.GetElapsedTime(entry.Since) > Patience))
                {
                    stage.Clock.EndWork();
                    entries[i] = entry with { HoldsClock = false };
                }
                continue;
            }
            entries.RemoveAt(i--);
            count--;
            if (entry.HoldsClock)
                stage.Clock.EndWork();
            try
            {
                entry.End();
            }
            catch (Exception exception)
            {
                stage.Log.Fault("Work outside the frame", exception);
            }
        }
    }

    public void Dispose() => stage.Arriving -= HandOver;
}

/// <summary>The result of background work, which a task can wait for.</summary>
public sealed class OutsideResult<T> : IOperation
{
    internal OutsideResult(Task<T> work) => Work = work;

    internal Task<T> Work { get; }

    public bool IsDone { get; internal set; }

    /// <summary>The result. Throws the exception with which the work failed.</summary>
    public T Result => Work.GetAwaiter().GetResult();
}
