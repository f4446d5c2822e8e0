namespace Orvo.ContentBuilder;

/// <summary>Makes the films. They are built in, because the first one plays before anything else.</summary>
static class FilmRecipe
{
    public static IEnumerable<Job> Jobs(Places places)
    {
        var drawings = places.Files("content/films", "*.svg");
        foreach (string file in places.Files("content/films", "*.xml"))
        {
            string name = Path.GetFileNameWithoutExtension(file);
            yield return new Job(Build.BuiltIn, "film " + name, [file, .. drawings],
                output => output.Write($"films/{name}.mp4", FilmScript.Make(file)));
        }
    }
}
