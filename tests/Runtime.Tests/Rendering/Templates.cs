
/*
 * Loads the XML model templates of the repository into memory once and parses the wanted one
 * afresh at each Read, handing the reader a lookup so that it can fetch further templates by name.
 */
namespace Orvo.Runtime.Tests;

/// <summary>The built-in templates as they lie in the repository.</summary>
static class Templates
{
    /// <summary>
    /// Keys are bare file names, so two templates of one name in different subfolders make
    /// ToDictionary throw, and with it the first use of this class.
    /// </summary>
    static readonly Dictionary<string, string> files = Directory
        .EnumerateFiles(Path.Combine(Root(), "content", "builtin", "models"), "*.xml", SearchOption.AllDirectories)
        .ToDictionary(file => Path.GetFileNameWithoutExtension(file)!, File.ReadAllText);

    public static IEnumerable<string> Names => files.Keys;

    public static ModelTree Read(string name, int level = 1, List<string>? faults = null, MeshFile? baked = null)
    {
        return new ModelReader(Find).Read(Find(name)!, level, baked);

        Element? Find(string wanted) => files.TryGetValue(wanted, out string? text)
            ? Element.Read(new StringReader(text), wanted + ".xml", fault => faults?.Add(fault))
            : null;
    }

    static string Root()
    {
        string folder = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(folder, "Orvo.slnx")))
            folder = Path.GetDirectoryName(
                folder) ?? throw new InvalidOperationException("The tests run outside the repository.");
        return folder;
    }
}
