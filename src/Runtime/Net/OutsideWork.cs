using System.Diagnostics;

namespace Orvo.Runtime;

/// <summary>
/// Work that goes on outside the frame: requests, look-ups, files. Its end is handed over between two frames, and a pretended
/// clock stands still until then.
/// </summary>
public sealed class OutsideWork : IDisposable
{
    readonly record struct Entry(Task Work, Action End, long Since)
    {
        public bool HoldsClock { get; init; } = true;
    }

    readonly Stage stage = Stage.Current;
    readonly List<Entry> entries = [];

    public OutsideWork() => stage.Arriving += HandOver;

    /// <summary>
    /// Real time for which one piece of work can hold a pretended clock. After that game time goes on, so that its time-outs
    /// come even when a server never answers.
    /// </summary>
    public TimeSpan Patience { get; set; } = TimeSpan.FromSeconds(10);

    /// <summary>Calls an operation between two frames once the work has ended, in whatever way.</summary>
    public void Await(Task work, Action end)
    {
        entries.Add(new Entry(work, end, Stopwatch.GetTimestamp()));
        stage.Clock.BeginWork();
    }

    /// <summary>Works something out beside the frames. It must not touch the stage.</summary>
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
            if (!entry.Work.IsCompleted)
            {
                if (entry.HoldsClock && Stopwatch.GetElapsedTime(entry.Since) > Patience)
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

/// <summary>What was worked out beside the frames: a task can wait for it.</summary>
public sealed class OutsideResult<T> : IOperation
{
    internal OutsideResult(Task<T> work) => Work = work;

    internal Task<T> Work { get; }

    public bool IsDone { get; internal set; }

    /// <summary>What came out. Throws what went wrong.</summary>
    public T Result => Work.GetAwaiter().GetResult();
}
