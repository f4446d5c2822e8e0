namespace Orvo.ContentBuilder;

/// <summary>The sprite sheets: icons of the program and of every package, and the program's art.</summary>
static class PictureRecipe
{
    public static IEnumerable<Job> Jobs(Places places)
    {
        foreach (string package in Packages(places))
        {
            var icons = places.Files(Path.Combine("content", package, "icons"), "*.svg");
            if (icons.Count == 0)
                continue;
            yield return new Job(
                Path.GetFileName(package), "icons", icons, output => Write(output, IconSheets.OfIcons("icons", icons)));
        }
        var art = places.Files("content/builtin/art", "*.svg");
        string sizes = Path.Combine(places.Content, "builtin", "art", "sizes.txt");
        yield return new Job(Build.BuiltIn, "art", [.. art, sizes], output => Write(output, IconSheets.OfArt("art", art, sizes)));
    }

    static IEnumerable<string> Packages(Places places)
    {
        string packages = Path.Combine(places.Content, "packages");
        string[] folders = Directory.Exists(packages) ? Directory.GetDirectories(packages) : [];
        return folders.Order(StringComparer.Ordinal)
            .Select(folder => Path.GetRelativePath(places.Content, folder)).Prepend(Build.BuiltIn);
    }

    static void Write(Output output, IEnumerable<(string Name, byte[] Bytes)> files)
    {
        foreach (var (name, bytes) in files)
            output.Write(name, bytes);
    }
}
