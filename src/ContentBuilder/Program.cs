using Orvo.ContentBuilder;

// build   what the normal build runs: makes what has changed, and names every fault
// check   the same, and says so when there is none
// Another folder than this project's can follow.
var faults = new Faults();
ContentBuild.Run(args is [_, var root] ? new Places(root) : Places.Find(), faults);
faults.Print(Console.Out);
if (faults.Count > 0)
    Console.WriteLine(faults.Count == 1 ? "One fault." : $"{faults.Count} faults.");
else if (args is ["check", ..])
    Console.WriteLine("The content is sound.");
return faults.Count > 0 ? 1 : 0;
