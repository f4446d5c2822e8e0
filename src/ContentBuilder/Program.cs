using Orvo.ContentBuilder;
using Orvo.Game;

// build   what the normal build runs: makes what has changed
// check   names every fault of the content, by file and line
var places = Places.Find();
var faults = new Faults();
using var alone = Solo.Enter(places.Made);
using var context = new GameContext();
var tables = TableRecipe.Read(places, faults);
var texts = new TextSet(places, tables, faults);
var build = new Build(places, faults);
build.Run(Recipes.All(places, tables, texts));
new RowCheck(tables, texts, new Contents(places), faults).Run();
new SeriesCheck(tables, faults).Run();
new TextCheck(places, texts, faults).Run();
new TemplateCheck(places, faults).Run();
faults.Print(Console.Out);
if (faults.Count > 0)
{
    Console.WriteLine(faults.Count == 1 ? "One fault." : $"{faults.Count} faults.");
    return 1;
}
if (args is ["check", ..])
    Console.WriteLine("The content is sound.");
return 0;
