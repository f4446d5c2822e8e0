namespace Orvo.ContentBuilder;

/// <summary>A fault in the content, with the place where it stands.</summary>
public sealed class FaultException(string file, int line, string message) : Exception(message)
{
    public string File => file;
    public int Line => line;
}

/// <summary>All faults that a run finds. They are printed as the compiler prints its own, so editors lead to the line.</summary>
public sealed class Faults
{
    readonly SortedSet<(string File, int Line, string Message)> found = [];

    /// <summary>
    /// The number of faults that this thread has found. Jobs run in parallel, and each must know whether it has found one itself.
    /// </summary>
    [ThreadStatic] static int addedByThisThread;

    public int Count => found.Count;

    public void Add(string file, int line, string message)
    {
        addedByThisThread++;
        lock (found)
            found.Add((file, line, message));
    }

    /// <summary>Runs a piece of work. An exception becomes a fault of the file that it works on.</summary>
    public bool Catch(string file, Action work)
    {
        int before = addedByThisThread;
        try
        {
            work();
        }
        catch (FaultException fault)
        {
            Add(fault.File, fault.Line, fault.Message);
        }
        catch (Exception fault)
        {
            Add(file, 1, $"{fault.GetType().Name}: {fault.Message}");
        }
        return addedByThisThread == before;
    }

    public void Print(TextWriter output)
    {
        foreach (var (file, line, message) in found)
            output.WriteLine($"{file}({line},1): error CONTENT: {message}");
    }

    public IEnumerable<string> Lines => found.Select(fault => $"{Path.GetFileName(fault.File)}({fault.Line}): {fault.Message}");
}
