using Orvo.Benchmarks;

// Prints one line a figure: name, value, unit, limit. Names given as arguments pick figures by their beginning.
var bench = new Bench(args);
SceneFigures.Run(bench);
TableFigures.Run(bench);
AssetFigures.Run(bench);
return bench.HasFailed ? 1 : 0;
