/*
 * Times the reading of 1,000 dialog templates from a zip package held in memory. MakePackage
 * writes the same page under different names, and Run opens the package in a new stage and asks
 * for every template.
 */
using System.IO.Compression;
using System.Text;
using Orvo.Runtime;

namespace Orvo.Benchmarks;

/// <summary>Measures how long it takes to read templates.</summary>
static class AssetFigures
{
    public static void Run(Bench bench)
    {
        // Built outside the timed action, so that compression does not count.
        byte[] zip = MakePackage(1000);
        bench.Time("assets: 1,000 templates", 500, 1, () =>
        {
            using var stage = new Stage();
            var package = AssetPackage.Open(zip)!;
            foreach (string name in package.Names.ToList())
            {
                // A template that fails stops the run, or a quick failure would pass for a quick
                // read.
                if (package.Find<SceneObject>(name) is null)
                    throw new InvalidOperationException($"{name} was not read.");
            }
        });
    }

    /// <summary>Makes a package of dialogs with a list of five rows each.</summary>
    static byte[] MakePackage(int count)
    {
        var page = new StringBuilder("<page><CanvasGroup name=\"all\" alpha=\"0.9\"/><node name=\"panel\" size=\"560 340\">\n");
        for (int i = 0; i < 5; i++)
        {
            // Rows are 40 high and stacked downwards, at 0, -40, -80, -120 and -160.
            page.Append($"""
                <node name="rows[{i}]" anchor="fill top" size="-20 40" at="0 {-40 * i}">
                  <node name="icons[{i}]" anchor="left" size="32" at="8 0"><BoxCollider size="32 32 1" isTrigger="yes"/></node>
                  <node name="names[{i}]" anchor="fill" margin="48 0 8 0"/>
                  <item name="prices[{i}]" anchor="right" size="80 32"><node name="coin"/><node name="amount"/></item>
                </node>
                """);
        }
        page.Append("</node></page>");
        var zip = new MemoryStream();
        // The archive must be closed before the bytes are taken, because it writes its directory
        // at the end; leaveOpen keeps the stream usable after that.
        using (var archive = new ZipArchive(zip, ZipArchiveMode.Create, leaveOpen: true))
        {
            for (int i = 0; i < count; i++)
            {
                // The entry is closed at the end of each pass, as an archive being created allows
                // one open entry at a time.
                using var entry = archive.CreateEntry($"pages/page{i}.xml").Open();
                entry.Write(Encoding.UTF8.GetBytes(page.ToString()));
            }
        }
        return zip.ToArray();
    }
}
