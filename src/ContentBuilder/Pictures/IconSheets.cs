using System.Globalization;
using Orvo.Runtime;

namespace Orvo.ContentBuilder;

/// <summary>Paints drawings at the sizes in which the interface shows them, and packs them into sheets.</summary>
static class IconSheets
{
    /// <summary>
    /// The widths of icons in pixels: exact for those that the interface has at 1280 x 720, and close to all others.
    /// </summary>
    static readonly int[] iconWidths = [20, 24, 26, 28, 30, 32, 34, 40, 44, 48, 56, 66, 84, 108, 144, 216, 320];

    /// <summary>
    /// The largest width at which all icons share one picture. Larger ones have their own: a page reads only what it shows.
    /// </summary>
    const int WidestShared = 66;

    /// <summary>
    /// Paints and packs icons, which are all drawn on a grid of the same size. Only those that have changed are painted anew.
    /// </summary>
    public static IEnumerable<(string Name, byte[] Bytes)> OfIcons(string sheet, IEnumerable<string> files, Paintings kept)
    {
        var painted = files.AsParallel().AsOrdered().Select(file => (Name: NameOf(file), Pictures: kept.Of(file, drawing =>
            [.. iconWidths.Select(width => width / drawing.Width).Select(scale => (drawing.Paint(scale), scale))])));
        var packer = new SheetPacker();
        int page = 0;
        foreach (var (name, pictures) in painted)
        {
            foreach (var ((picture, scale), width) in pictures.Zip(iconWidths))
                packer.Add(name, picture, scale, page: width <= WidestShared ? 0 : ++page);
        }
        return packer.Pack(sheet);
    }

    /// <summary>
    /// Paints and packs large drawings, each in a picture of its own. A list beside them gives their width in units, and the
    /// edges that keep their size when a drawing stretches: left, bottom, right and top, in units of the drawing.
    /// </summary>
    public static IEnumerable<(string Name, byte[] Bytes)> OfArt(string sheet, IReadOnlyList<string> files, string sizes)
    {
        var packer = new SheetPacker();
        int page = 0;
        foreach (string line in File.ReadLines(sizes).Where(line => line.Length > 0 && line[0] != '#'))
        {
            var words = line.Split(' ');
            string file = files.FirstOrDefault(file => NameOf(file) == words[0])
                ?? throw new InvalidDataException($"there is no drawing {words[0]}");
            bool isSoft = words[^1] == "soft";
            float[] numbers = [.. words[1..(isSoft ? ^1 : ^0)].Select(word => float.Parse(word, CultureInfo.InvariantCulture))];
            var border = numbers is [_, var left, var bottom, var right, var top]
                ? new Border(left, bottom, right, top)
                : default;
            using var drawing = new Drawing(file);
            float scale = numbers[0] / drawing.Width;
            packer.Add(words[0], drawing.Paint(scale), scale, border, page++);
            if (!isSoft)
                packer.Add(words[0], drawing.Paint(scale * 2), scale * 2, border, page++);
        }
        return packer.Pack(sheet);
    }

    static string NameOf(string file) => Path.GetFileNameWithoutExtension(file);
}
