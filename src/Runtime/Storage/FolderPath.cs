namespace Orvo.Runtime;

/// <summary>Keeps file names that come from outside within a folder.</summary>
public static class FolderPath
{
    /// <summary>The full path of a file below a folder; null for a name that leads out of it.</summary>
    public static string? Below(string folder, string name)
    {
        if (name.AsSpan().ContainsAny('\\', '\0'))
            return null;
        string root = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder)) + Path.DirectorySeparatorChar;
        string full = Path.GetFullPath(Path.Combine(root, name));
        return full.Length > root.Length && full.StartsWith(root, StringComparison.Ordinal) ? full : null;
    }
}
