/*
 * Copies the content and its builder's folder to a temporary place, runs the builder there as a
 * process of its own, and prints the time of a full build and of builds after one more table row.
 * The full build must come first, since the later ones are to find its results. The copy is
 * deleted at the end, even when a build fails.
 */
using System.Diagnostics;
using Orvo.ContentBuilder;

namespace Orvo.Benchmarks;

/// <summary>Measures how long people wait for the content build: for all of it, and after a change of one line.</summary>
static class ContentFigures
{
    public static void Run(Bench bench)
    {
        if (!bench.Wants("content build"))
            return;
        string root = Directory.CreateTempSubdirectory("orvo-").FullName;
        try
        {
            string source = Places.Find().Root;
            foreach (string folder in new[] { "content", "src/ContentBuilder" })
                Copy(Path.Combine(source, folder), Path.Combine(root, folder));
            bench.Print("content build, all", Build(root), "ms", 20_000);
            double[] runs = new double[5];
            for (int i = 0; i < runs.Length; i++)
            {
                // Each run appends a row with a new name, so that each build finds a changed
                // table. The rows add up: the fifth build sees all five.
                File.AppendAllText(Path.Combine(root, "content/tables/sounds.txt"), $"\nbench_{i}  filename=touch_normal\n");
                runs[i] = Build(root);
            }
            bench.Print("content build, one row", Bench.Median(runs), "ms", 2_000);
        }
        finally
        {
            Directory.Delete(root, recursive: true);
        }
    }

    static double Build(string root)
    {
        long start = Stopwatch.GetTimestamp();
        // The time includes the start of the process, which people wait for too.
        using var builder = Process.Start("dotnet", ["exec", typeof(ContentBuild).Assembly.Location, "build", root]);
        builder.WaitForExit();
        return builder.ExitCode == 0
            ? Stopwatch.GetElapsedTime(start).TotalMilliseconds
            : throw new InvalidOperationException("The content build has found faults.");
    }

    static void Copy(string from, string to)
    {
        string[] leftOut = ["bin", "obj", "node_modules"];
        foreach (string file in Directory.EnumerateFiles(from, "*", SearchOption.AllDirectories))
        {
            string inside = Path.GetRelativePath(from, file);
            // Only whole folder or file names below the copied folder count: "obj/a.txt" is left
            // out, "objects/a.txt" is copied.
            if (inside.Split(Path.DirectorySeparatorChar).Any(leftOut.Contains))
                continue;
            string target = Path.Combine(to, inside);
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.Copy(file, target);
        }
    }
}
