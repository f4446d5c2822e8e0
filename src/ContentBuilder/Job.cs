namespace Orvo.ContentBuilder;

/// <summary>
/// One piece of the build: its source files, and how to make its output. It runs again when one of those files has changed. The
/// assemblies that do the work count as sources, so a change of the code rebuilds the output too.
/// </summary>
public sealed record Job(string Package, string Title, IReadOnlyList<string> From, Action<Output> Make);

/// <summary>Writes the files that a job makes.</summary>
public sealed class Output(string folder)
{
    public List<string> Names { get; } = [];

    /// <summary>Writes a file under its name in lower case, which is what the game looks for.</summary>
    public void Write(string name, ReadOnlySpan<byte> bytes)
    {
        name = name.ToLowerInvariant();
        string path = Path.Combine(folder, name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path, bytes);
        Names.Add(name);
    }
}
