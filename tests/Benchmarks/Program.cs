using System.Reflection;
using Orvo.Benchmarks;

// Prints one line a figure: name, value, unit, limit. Names given as arguments pick figures by their beginning.
// Every class that is called ...Figures takes part.
Bench.KeepDriverOnThisThread();
if (args is [SignUpFigures.Start, var folder])
{
    SignUpFigures.Measure(folder);
    return 0;
}
if (args is [TownEntryFigures.Enter])
{
    TownEntryFigures.Measure();
    return 0;
}
Orvo.App.CodeAhead.Compile(); // as the program does during its film
var bench = new Bench(args);
foreach (var figures in typeof(Bench).Assembly.GetTypes().Where(type => type.Name.EndsWith("Figures")).OrderBy(type => type.Name))
    figures.GetMethod("Run")!.CreateDelegate<Action<Bench>>()(bench);
return bench.HasFailed ? 1 : 0;
