namespace Orvo.ContentBuilder;

/// <summary>Lists every job of the build, with one method for each kind of content.</summary>
static class Recipes
{
    public static List<Job> All(Places places, TableSet tables, TextSet texts, SettingSet settings, Faults faults) =>
    [
        .. AsTheyAre(places),
        .. TableRecipe.Jobs(places, tables),
        .. texts.Jobs(tables),
        .. settings.Jobs(),
        .. PictureRecipe.Jobs(places),
        .. SoundRecipe.Jobs(places),
        .. ModelRecipe.Jobs(places, tables),
        .. PortraitRecipe.Jobs(places),
        .. FilmRecipe.Jobs(places),
        .. new StageRecipe(places, tables, faults).Jobs(),
    ];

    /// <summary>Copies templates, pages and everything else that the game reads in its source form.</summary>
    static IEnumerable<Job> AsTheyAre(Places places)
    {
        foreach (string file in places.Files("content/packages").Concat(places.Files("content/builtin"))
            .Concat(places.Files("content/motions")))
        {
            string inside = Path.GetRelativePath(places.Content, file).Replace('\\', '/');
            string[] parts = inside.Split('/', inside.StartsWith("packages/", StringComparison.Ordinal) ? 3 : 2);
            if (parts.Length < 2 || Path.GetExtension(file) is not (".xml" or ".png"))
                continue;
            string name = parts[0] == "motions" ? inside : parts[^1];
            yield return new Job(parts is ["packages", var package, _] ? package : Build.BuiltIn, name, [file],
                output => output.Write(name, File.ReadAllBytes(file)));
        }
    }
}
