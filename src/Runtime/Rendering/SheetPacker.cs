using System.Globalization;
using System.Text;

namespace Orvo.Runtime;

/// <summary>Packs images side by side into sheets, and writes the list that <see cref="SpriteSheet"/> reads.</summary>
public sealed class SheetPacker
{
    readonly record struct Item(string Name, Pixels Pixels, float Scale, Border Border);

    /// <summary>
    /// The pixels around each image. The first ones repeat its edge, so that no neighbour is visible where the image is smoothed.
    /// </summary>
    const int Margin = 2;

    readonly SortedDictionary<int, List<Item>> pages = [];

    /// <summary>Adds an image.</summary>
    /// <param name="name">The sprite's name, without blanks.</param>
    /// <param name="pixels">One of the sprite's images.</param>
    /// <param name="scale">The number of pixels per unit.</param>
    /// <param name="border">The edges that keep their size when the sprite is stretched.</param>
    /// <param name="page">The number of the page. Images of the same page are stored in one file, which is read as a whole: put
    /// rare ones elsewhere.</param>
    public void Add(string name, Pixels pixels, float scale, Border border = default, int page = 0)
    {
        if (!pages.TryGetValue(page, out var items))
            pages[page] = items = [];
        items.Add(new Item(name, pixels, scale, border));
    }

    /// <summary>The files of the sheet: its list, and an image for each page.</summary>
    public IEnumerable<(string Name, byte[] Bytes)> Pack(string name)
    {
        var list = new StringBuilder();
        var pictures = new List<(string File, Pixels Pixels)>();
        foreach (var (page, items) in pages)
        {
            string file = $"{name}-{page}.png";
            pictures.Add((file, Pack(items, file, list)));
        }
        return
        [
            .. pictures.AsParallel().AsOrdered().Select(picture => (picture.File, Png.Write(picture.Pixels, small: true))),
            (name + SpriteSheet.Ending, Encoding.UTF8.GetBytes(list.ToString())),
        ];
    }

    /// <summary>Packs the images of a page in rows of about the same height, in a sheet that is about as wide as high.</summary>
    static Pixels Pack(List<Item> items, string file, StringBuilder list)
    {
        items = [.. items.OrderByDescending(item => item.Pixels.Height).ThenBy(item => item.Name, StringComparer.Ordinal)];
        double area = items.Sum(item => (item.Pixels.Width + 2.0 * Margin) * (item.Pixels.Height + 2 * Margin));
        int width = int.Max(items.Max(item => item.Pixels.Width) + 2 * Margin, (int)Math.Ceiling(Math.Sqrt(area) * 1.02));
        int x = 0, y = 0, row = 0;
        var places = new List<(int X, int Y)>();
        foreach (var item in items)
        {
            if (x + item.Pixels.Width + 2 * Margin > width)
                (x, y, row) = (0, y + row, 0);
            places.Add((x + Margin, y + Margin));
            x += item.Pixels.Width + 2 * Margin;
            row = int.Max(row, item.Pixels.Height + 2 * Margin);
        }
        var picture = new Pixels(width, y + row);
        list.Append(CultureInfo.InvariantCulture, $"picture {file} {picture.Width} {picture.Height}\n");
        for (int i = 0; i < items.Count; i++)
        {
            var (name, pixels, scale, border) = items[i];
            Draw(picture, pixels, places[i].X, places[i].Y);
            var place = places[i];
            list.Append(CultureInfo.InvariantCulture, $"{name} {place.X} {place.Y} {pixels.Width} {pixels.Height} {scale}");
            if (!border.IsNone)
                list.Append(CultureInfo.InvariantCulture, $" {border.Left} {border.Bottom} {border.Right} {border.Top}");
            list.Append('\n');
        }
        return picture;
    }

    static void Draw(Pixels sheet, Pixels pixels, int left, int top)
    {
        for (int y = -1; y <= pixels.Height; y++)
        {
            var from = pixels.Row(int.Clamp(y, 0, pixels.Height - 1));
            var to = sheet.Row(top + y);
            from.CopyTo(to[(left * 4)..]);
            from[..4].CopyTo(to[((left - 1) * 4)..]);
            from[^4..].CopyTo(to[((left + pixels.Width) * 4)..]);
        }
    }
}
