namespace Orvo.ContentBuilder;

/// <summary>Lists every job of the build, with one method for each kind of content.</summary>
static class Recipes
{
    /// <summary>Files of the content that other parts of the build or the tools read.</summary>
    static readonly string[] readElsewhere = ["icon.svg", "styles.xml", "settings/version.txt", "stages/strength.txt"];

    public static List<Job> All(Places places, TableSet tables, TextSet texts, SettingSet settings, Faults faults) =>
    [
        .. AsTheyAre(places),
        .. TableRecipe.Jobs(places, tables),
        .. texts.Jobs(tables),
        .. settings.Jobs(),
        .. PictureRecipe.Jobs(places),
        .. SoundRecipe.Jobs(places),
        .. ModelRecipe.Jobs(places, tables, faults),
        .. PortraitRecipe.Jobs(places),
        .. FilmRecipe.Jobs(places),
        .. new StageRecipe(places, tables, faults).Jobs(),
    ];

    /// <summary>
    /// Reports files that no job reads. They lie in the wrong folder, and would be missing in the game without a word.
    /// </summary>
    public static void FindStray(Places places, IEnumerable<Job> jobs, Faults faults)
    {
        var read = jobs.SelectMany(job => job.From).Select(Path.GetFullPath).ToHashSet();
        read.UnionWith(readElsewhere.Select(file => Path.GetFullPath(Path.Combine(places.Content, file))));
        foreach (string file in places.Files("content"))
        {
            if (Path.GetExtension(file) is ".xml" or ".txt" or ".svg" or ".png" && !read.Contains(file)
                && !file.StartsWith(Path.Combine(places.Content, "fonts"), StringComparison.Ordinal))
                faults.Add(file, 1, "nothing reads this file: it lies in no folder of its kind");
        }
    }

    /// <summary>Copies templates, pages and everything else that the game reads in its source form.</summary>
    static IEnumerable<Job> AsTheyAre(Places places)
    {
        foreach (string file in places.Files("content/packages").Concat(places.Files("content/builtin"))
            .Concat(places.Files("content/motions")))
        {
            string inside = Path.GetRelativePath(places.Content, file).Replace('\\', '/');
            int depth = inside.StartsWith("packages/", StringComparison.Ordinal) ? 3 : 2;
            string[] parts = inside.Split('/', depth);
            if (parts.Length < depth || Path.GetExtension(file) is not (".xml" or ".png"))
                continue;
            string name = parts[0] == "motions" ? inside : parts[^1];
            yield return new Job(parts is ["packages", var package, _] ? package : Build.BuiltIn, name, [file],
                output => output.Write(name, File.ReadAllBytes(file)));
        }
    }
}
