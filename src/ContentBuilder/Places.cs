namespace Orvo.ContentBuilder;

/// <summary>
/// The folders from which the build reads and to which it writes. The output lies in the build's own bin folder, which is not
/// under version control.
/// </summary>
public sealed class Places(string root)
{
    public string Root => root;
    public string Content => Path.Combine(root, "content");

    /// <summary>The folder that is copied beside the programs.</summary>
    public string Output => Path.Combine(root, "src", "ContentBuilder", "bin", "content");

    /// <summary>The file of a package. The built-in one lies apart from those that the program downloads.</summary>
    public string PackageFile(string package) =>
        package == Build.BuiltIn ? Path.Combine(Output, "builtin.qzp") : Path.Combine(Output, "packages", package + ".qzp");

    /// <summary>The folder of the built files before they are packed.</summary>
    public string Made => Path.Combine(root, "src", "ContentBuilder", "obj", "content");

    /// <summary>The cached icons of all packages, as they were last painted.</summary>
    public string Painted => Path.Combine(root, "src", "ContentBuilder", "obj", "painted");

    public static Places Find()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
            if (File.Exists(Path.Combine(folder.FullName, "Orvo.slnx")))
                return new Places(folder.FullName);
        throw new DirectoryNotFoundException("The builder lies outside the project.");
    }

    /// <summary>The files below a folder, in an order that is the same everywhere.</summary>
    public IReadOnlyList<string> Files(string folder, string pattern = "*")
    {
        string path = Path.GetFullPath(Path.Combine(root, folder)); // with the separators of this system
        return Directory.Exists(path)
            ? [.. Directory.EnumerateFiles(path, pattern, SearchOption.AllDirectories)
                .Where(file => !Path.GetRelativePath(path, file)
                    .StartsWith("obj" + Path.DirectorySeparatorChar, StringComparison.Ordinal))
                .Order(StringComparer.Ordinal)]
            : [];
    }
}
