/*
 * Picks a job by the shape of the argument list, runs it, and ends the process with 0 or 1. The
 * build and film jobs leave what goes wrong in the shared Faults object, which is printed after
 * the switch, so a job must be finished by then. Arguments of no known shape print the help and
 * end with 1 at once.
 */
using System.Globalization;
using Orvo.ContentBuilder;

const string help = """
    build [FOLDER]                    makes what has changed and names every fault; the normal build runs it. FOLDER is a copy
                                      of the project, for the benchmarks
    check                             the same, and says so when there is none
    icons FILE.png                    draws all icons on one picture
    film NAME FILE.png [SECONDS ...]  draws moments of a film on one picture
    """;

var (places, faults) = (Places.Find(), new Faults());
switch (args)
{
    case ["build" or "check"]:
        ContentBuild.Run(places, faults);
        break;
    case ["build", var copy]:
        ContentBuild.Run(new Places(copy), faults);
        break;
    case ["icons", var picture]:
        File.WriteAllBytes(picture, IconOverview.Draw(
            [.. places.Files("content/builtin/icons", "*.svg"), .. places.Files("content/packages/ui/icons", "*.svg")]));
        break;
    case ["film", var film, var sheet, .. var moments]:
        string script = Path.Combine(places.Content, "films", film + ".xml");
        // The seconds are parsed inside the action, so a malformed number is thrown under Catch,
        // too.
        faults.Catch(script, () => File.WriteAllBytes(sheet, FilmScript.MakeSheet(
            script, Array.ConvertAll(moments, moment => float.Parse(moment, CultureInfo.InvariantCulture)))));
        break;
    default:
        Console.Error.WriteLine(help);
        return 1;
}
faults.Print(Console.Out);
if (faults.Count > 0)
    Console.WriteLine(faults.Count == 1 ? "One fault." : $"{faults.Count} faults.");
else if (args is ["check"])
    Console.WriteLine("The content is sound.");
return faults.Count > 0 ? 1 : 0;
