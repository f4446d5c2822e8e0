using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;

namespace Orvo.ContentBuilder;

/// <summary>
/// The build's cache index: it remembers from which sources each job's files were made, so that only what changed is made again.
/// </summary>
sealed class Ledger
{
    readonly record struct Entry(string Print, string[] Names);

    readonly string path;
    readonly Dictionary<string, Entry> before = [];
    readonly ConcurrentDictionary<string, Entry> now = [];
    readonly ConcurrentDictionary<string, string> prints = [];

    public Ledger(string path)
    {
        this.path = path;
        if (!File.Exists(path))
            return;
        foreach (string line in File.ReadLines(path))
            if (line.Split('\t') is [var title, var print, .. var names])
                before[title] = new Entry(print, names);
    }

    /// <summary>Whether the files of a job are there and were made from the current contents of its sources.</summary>
    public bool Knows(string title, string print, string folder)
    {
        if (!before.TryGetValue(title, out var entry) || entry.Print != print
            || !Array.TrueForAll(entry.Names, name => File.Exists(Path.Combine(folder, name))))
            return false;
        now[title] = entry;
        return true;
    }

    public void Note(string title, string print, IEnumerable<string> names) => now[title] = new Entry(print, [.. names]);

    /// <summary>The files that one job made.</summary>
    public string[] NamesOf(string title) => now.TryGetValue(title, out var entry) ? entry.Names : [];

    /// <summary>The files that the jobs of a package made, in a fixed order.</summary>
    public List<string> Names(string package) =>
        [.. now.Where(entry => entry.Key.StartsWith(package + '|', StringComparison.Ordinal))
            .SelectMany(entry => entry.Value.Names).Distinct().Order(StringComparer.Ordinal)];

    /// <summary>A hash of the files' names and contents.</summary>
    public string Print(IEnumerable<string> files)
    {
        var all = new StringBuilder();
        foreach (string file in files)
            all.Append(Path.GetFileName(file)).Append(prints.GetOrAdd(file, Hash));
        return Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(all.ToString())), 0, 12);
    }

    /// <summary>
    /// A hash of the files' names, sizes and dates: enough for files that the build has made itself, and they need not be read.
    /// </summary>
    public static string Stamp(IEnumerable<string> files) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(
        string.Join('|', files.Select(file => new FileInfo(file))
            .Select(file => $"{file.Name} {file.Length} {file.LastWriteTimeUtc.Ticks}")))), 0, 12);

    public static string Hash(string file) => Convert.ToHexString(SHA256.HashData(File.ReadAllBytes(file)), 0, 12);

    public void Save() => File.WriteAllLines(path, now.OrderBy(entry => entry.Key, StringComparer.Ordinal)
        .Select(entry => string.Join('\t', [entry.Key, entry.Value.Print, .. entry.Value.Names])));
}
