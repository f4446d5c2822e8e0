using Orvo.ContentBuilder;

// build   what the normal build runs: makes what has changed
// check   names every fault of the content, by file and line
var places = Places.Find();
var faults = new Faults();
using var alone = Solo.Enter(places.Made);
var build = new Build(places, faults);
build.Run(Recipes.All(places));
Checks.Run(places, faults);
faults.Print(Console.Out);
if (faults.Count > 0)
{
    Console.WriteLine(faults.Count == 1 ? "One fault." : $"{faults.Count} faults.");
    return 1;
}
if (args is ["check", ..])
    Console.WriteLine("The content is sound.");
return 0;
