/*
 * Turns the XML files of sounds and tunes into jobs that write WAV files, and checks the sounds
 * against the game's table. Jobs yields one job per file, and the making waits until a job's
 * callback runs: SoundPatch.Make can give several sounds for a file, while Score.Make gives one
 * tune, played with the shared band file. FindUnlisted works apart from the jobs and reads the
 * sound files again for their names.
 */
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.ContentBuilder;

/// <summary>Makes the sounds and tunes. Those that play before the download are in the folder "builtin".</summary>
static class SoundRecipe
{
    public const string Package = "sound";

    public static IEnumerable<Job> Jobs(Places places)
    {
        var code = places.Files("src/ContentBuilder/Sounds", "*.cs");
        foreach (string file in places.Files("content/sounds", "*.xml"))
        {
            yield return new Job(Package, Path.GetFileName(file), [file, .. code], output =>
            {
                foreach (var (name, sound) in SoundPatch.Make(file))
                    output.Write(name + ".wav", sound.Write());
            });
        }
        string band = Path.Combine(places.Content, "music", "band.xml");
        foreach (string file in places.Files("content/music", "*.xml"))
        {
            // The band is an input to the tunes, not a tune itself; the test compares whole paths
            // as text.
            if (file == band)
                continue;
            // Only the folder that directly holds the file counts: builtin/a.xml becomes
            // system/a.wav in the built-in package.
            bool isBuiltIn = Path.GetFileName(Path.GetDirectoryName(file)) == "builtin";
            string name = Path.GetFileNameWithoutExtension(file) + ".wav";
            yield return new Job(isBuiltIn ? Build.BuiltIn : Package, name, [file, band, .. code],
                output => output.Write(isBuiltIn ? "system/" + name : name, Score.Make(file, band).Write(packed: true)));
        }
    }

    /// <summary>Reports sounds without a row in the table of sounds: the game plays them by its keys.</summary>
    public static void FindUnlisted(Places places, TableSet tables, Faults faults)
    {
        // A name must match the filename column exactly, case included.
        var listed = tables.RowsOf(typeof(SoundData)).Select(made => ((SoundData)made.Row).filename).ToHashSet();
        foreach (string file in places.Files("content/sounds", "*.xml"))
        {
            using var text = File.OpenText(file);
            foreach (var sound in Element.Read(text, file, static _ => { })?.Children ?? []) // its job has reported other faults
            {
                if (sound.Text("name") is { } name && !listed.Contains(name))
                    faults.Add(file, sound.Line, $"{name} needs a row in tables/sounds.txt, or nothing can play it");
            }
        }
    }
}
