using System.Globalization;
using Orvo.ContentBuilder;

// build           what the normal build runs: makes what has changed, and names every fault; another project's folder can follow
// check           the same, and says so when there is none
// icons FILE.png  draws all icons on one picture
// film NAME FILE.png [SECONDS ...]  draws moments of a film on one picture
if (args is ["film", var film, var sheet, .. var moments])
{
    string script = Path.Combine(Places.Find().Content, "films", film + ".xml");
    float[] seconds = Array.ConvertAll(moments, moment => float.Parse(moment, CultureInfo.InvariantCulture));
    File.WriteAllBytes(sheet, FilmScript.MakeSheet(script, seconds));
    return 0;
}
if (args is ["icons", var picture])
{
    var places = Places.Find();
    File.WriteAllBytes(picture, IconOverview.Draw(
        [.. places.Files("content/builtin/icons", "*.svg"), .. places.Files("content/packages/ui/icons", "*.svg")]));
    return 0;
}
var faults = new Faults();
ContentBuild.Run(args is [_, var root] ? new Places(root) : Places.Find(), faults);
faults.Print(Console.Out);
if (faults.Count > 0)
    Console.WriteLine(faults.Count == 1 ? "One fault." : $"{faults.Count} faults.");
else if (args is ["check", ..])
    Console.WriteLine("The content is sound.");
return faults.Count > 0 ? 1 : 0;
