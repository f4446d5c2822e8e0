namespace Orvo.ContentBuilder;

/// <summary>The sprite sheets of the program itself: icons and art.</summary>
static class PictureRecipe
{
    public static IEnumerable<Job> Jobs(Places places)
    {
        var icons = places.Files("content/builtin/icons", "*.svg");
        yield return new Job(Build.BuiltIn, "icons", icons, output => Write(output, IconSheets.OfIcons("icons", icons)));
        var art = places.Files("content/builtin/art", "*.svg");
        string sizes = Path.Combine(places.Content, "builtin", "art", "sizes.txt");
        yield return new Job(Build.BuiltIn, "art", [.. art, sizes], output => Write(output, IconSheets.OfArt("art", art, sizes)));
    }

    static void Write(Output output, IEnumerable<(string Name, byte[] Bytes)> files)
    {
        foreach (var (name, bytes) in files)
            output.Write(name, bytes);
    }
}
