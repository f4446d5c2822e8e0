using System.Xml.Linq;

namespace Orvo.Runtime.Tests;

/// <summary>The built-in templates as they lie in the repository.</summary>
static class Templates
{
    static readonly Dictionary<string, XElement> files = Directory
        .EnumerateFiles(Path.Combine(Root(), "content", "builtin", "models"), "*.xml", SearchOption.AllDirectories)
        .ToDictionary(file => Path.GetFileNameWithoutExtension(file)!, file => XElement.Load(file, LoadOptions.SetLineInfo));

    public static IEnumerable<string> Names => files.Keys;

    public static ModelTree Read(string name, int level = 1, List<string>? faults = null, MeshFile? baked = null) =>
        new ModelReader(files.GetValueOrDefault, (where, what) => faults?.Add($"{name}: {what} {where}")).Read(files[name], level, baked);

    static string Root()
    {
        string folder = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(folder, "Orvo.slnx")))
            folder = Path.GetDirectoryName(folder) ?? throw new InvalidOperationException("The tests run outside the repository.");
        return folder;
    }
}
