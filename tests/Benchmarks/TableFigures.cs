/*
 * Times the first load of the real tables, then turns generated rows into files with each table's
 * own Save and times loading those and finding a row by its key. The first load has to stay ahead
 * of all else here, since later ones find the code already compiled.
 */
using System.Diagnostics;
using Orvo.Game;

namespace Orvo.Benchmarks;

/// <summary>Measures loading all data tables, those of the content and far larger ones, and looking rows up.</summary>
static class TableFigures
{
    public static void Run(Bench bench)
    {
        if (!bench.Wants("tables"))
            return;
        // The first time counts: it is what a player waits for.
        long start = Stopwatch.GetTimestamp();
        using (new GameContext())
            DataTables.LoadAll();
        bench.Print("tables: first load of the content", Stopwatch.GetElapsedTime(start).TotalMilliseconds, "ms", 150);

        using var game = new GameContext();
        var files = DataTables.All.Select(table => table.Save("", MakeRows(table))).ToArray();
        bench.Time("tables: load of 200 rows and more each", 150, 1, () => Load(files));
        var actors = ActorDataCollection.inst;
        // The spread hands over a new copy, so the saved bytes stay as they were.
        actors.Load([.. files[Array.IndexOf(DataTables.All, actors)]]);
        uint id = actors.collection.GetAt(50).Key;
        bench.Time("tables: 1000 look-ups", 0.03, 100, () =>
        {
            for (int i = 0; i < 1000; i++)
                ActorDataCollection.inst.Find(id);
        }, mayAllocate: false);
    }

    static void Load(byte[][] files)
    {
        using var game = new GameContext();
        var tables = DataTables.All;
        // Files and tables are paired by index, so both must follow the order of DataTables.All.
        for (int i = 0; i < tables.Length; i++)
            tables[i].Load([.. files[i]]);
    }

    static TableRow[] MakeRows(DataCollection table)
    {
        int count = table.FileName switch
        {
            "DT_ActorData" => 300,
            "DT_LocalTextData" => 5000,
            _ => 200,
        };
        // The count holds for each layout: a table with two of them gets 400 rows, not 200.
        return [.. table.Layouts.SelectMany(layout => SampleRows.Of(layout, count))];
    }
}
