namespace Orvo.Game;

/// <summary>
/// Replaces the analytics, attribution, social and support services. Nothing leaves the machine: each event becomes one line,
/// such as "analytics level_up level=5 hq_level=3", for tests and the developers' console.
/// </summary>
public sealed class Reports
{
    public const string Analytics = "analytics", Attribution = "attribution", Social = "social", Support = "support";
    public const int Capacity = 1000;

    /// <summary>The last <see cref="Capacity"/> lines, the oldest first.</summary>
    public Queue<string> All { get; } = [];

    /// <summary>Raised with each new line.</summary>
    public event Action<string>? Added;

    public static void Add(string service, string name, params IEnumerable<(string Name, object? Value)> parameters)
    {
        var own = GameContext.Of<Reports>();
        string line = string.Join(' ', [service, name, .. parameters.Select(parameter => $"{parameter.Name}={parameter.Value}")]);
        if (own.All.Count == Capacity)
            own.All.Dequeue();
        own.All.Enqueue(line);
        own.Added?.Invoke(line);
    }
}
