using System.Text;
using System.Xml.Linq;

namespace Orvo.ContentBuilder;

/// <summary>Makes the sprite sheets: icons and art of the program and of every package.</summary>
static class PictureRecipe
{
    public static IEnumerable<Job> Jobs(Places places)
    {
        var code = places.Files("src/ContentBuilder/Pictures", "*.cs");
        if (Icons(places).Count > 0)
            yield return IconTable(places);
        foreach (string folder in Packages(places))
        {
            string package = Path.GetFileName(folder);
            var icons = places.Files(Path.Combine("content", folder, "icons"), "*.svg");
            if (icons.Count > 0)
                yield return new Job(package, "icons", [.. icons, .. code], output =>
                    Write(
                        output, IconSheets.OfIcons("icons", icons, new Paintings(Path.Combine(places.Painted, package), code))));
            var art = places.Files(Path.Combine("content", folder, "art"), "*.svg");
            string sizes = Path.Combine(places.Content, folder, "art", "sizes.txt");
            if (art.Count > 0)
                yield return new Job(
                    package, "art", [.. art, sizes, .. code], output => Write(output, IconSheets.OfArt("art", art, sizes)));
        }
    }

    /// <summary>The drawings that the icon table can name: those of the program, of the pages and of models.</summary>
    public static IReadOnlyList<string> Icons(Places places) =>
    [
        .. places.Files("content/builtin/icons", "*.svg").Concat(places.Files("content/packages/ui/icons", "*.svg"))
            .Select(file => Path.GetFileNameWithoutExtension(file)),
        .. PortraitRecipe.Names(places),
    ];

    /// <summary>Reports art that has the name of an icon in the same package: a page could get either.</summary>
    public static void FindTwins(Places places, Faults faults)
    {
        foreach (string folder in Packages(places))
        {
            foreach (string art in places.Files(Path.Combine("content", folder, "art"), "*.svg"))
            {
                if (File.Exists(Path.Combine(places.Content, folder, "icons", Path.GetFileName(art))))
                    faults.Add(art, 1, "there is an icon of the same name");
            }
        }
    }

    /// <summary>Makes the table in which the game looks icons up by name.</summary>
    static Job IconTable(Places places)
    {
        var icons = Icons(places);
        string[] from =
        [
            .. places.Files("content/packages/ui/icons"), .. places.Files("content/builtin/icons"),
            .. places.Files("content/packages/ui", PortraitRecipe.List),
        ];
        return new Job("ui", nameof(Game.IconTable), from, output =>
        {
            var table = new XElement(nameof(Game.IconTable), icons.Select(
                icon => new XElement("dataList", new XAttribute("name", icon), new XAttribute("spr", icon))));
            output.Write(nameof(Game.IconTable) + ".xml", Encoding.UTF8.GetBytes(table.ToString()));
        });
    }

    static IEnumerable<string> Packages(Places places)
    {
        string packages = Path.Combine(places.Content, "packages");
        string[] folders = Directory.Exists(packages) ? Directory.GetDirectories(packages) : [];
        return folders.Order(StringComparer.Ordinal)
            .Select(folder => Path.GetRelativePath(places.Content, folder)).Prepend(Build.BuiltIn);
    }

    static void Write(Output output, IEnumerable<(string Name, byte[] Bytes)> files)
    {
        foreach (var (name, bytes) in files)
            output.Write(name, bytes);
    }
}
