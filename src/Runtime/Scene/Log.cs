using System.Diagnostics;

namespace Orvo.Runtime;

/// <summary>The kinds of messages that a console distinguishes.</summary>
public enum LogType { Error, Assert, Warning, Log, Exception }

/// <summary>
/// The engine's log, with one line for each fault. It goes to the standard error stream unless there is a listener.
/// </summary>
public sealed class Log
{
    readonly HashSet<string> said = [];
    readonly Lock gate = new();

    /// <summary>Receives every line instead of the standard error stream.</summary>
    public Action<string>? Listener { get; set; }

    /// <summary>Raised for every line, with message, stack and kind, on the thread that wrote it.</summary>
    public event Action<string, string, LogType>? Received;

    public void Line(string text)
    {
        Write(text);
        Received?.Invoke(text, new StackTrace(1, fNeedFileInfo: true).ToString().TrimEnd(), LogType.Warning);
    }

    void Write(string text)
    {
        if (Listener is { } listener)
            listener(text);
        else
            Console.Error.WriteLine(text);
    }

    /// <summary>Writes a line unless it was already written, for faults that would be repeated every frame.</summary>
    public void Once(string text)
    {
        lock (gate)
        {
            if (!said.Add(text))
                return;
        }
        Line(text);
    }

    /// <summary>Writes the place of a fault, with the exception's own lines.</summary>
    public void Fault(string where, Exception exception)
    {
        Write($"{where}: {exception}");
        string message = $"{where}: {exception.GetType().Name}: {exception.Message}";
        Received?.Invoke(message, exception.StackTrace ?? "", LogType.Exception);
    }
}
