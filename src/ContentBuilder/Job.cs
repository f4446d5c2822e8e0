namespace Orvo.ContentBuilder;

/// <summary>
/// One piece of the build: what it is made from, and how. It runs again when one of those files has changed; the code that
/// makes it belongs to them, so a better drawing or a new format reaches every file by itself.
/// </summary>
public sealed record Job(string Package, string Title, IReadOnlyList<string> From, Action<Output> Make);

/// <summary>Takes the files that a job makes.</summary>
public sealed class Output(string folder)
{
    public List<string> Names { get; } = [];

    /// <summary>Readers look for lower-case names, whatever the source is called.</summary>
    public void Write(string name, ReadOnlySpan<byte> bytes)
    {
        name = name.ToLowerInvariant();
        string path = Path.Combine(folder, name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path, bytes);
        Names.Add(name);
    }
}
