using Orvo.Runtime;

namespace Orvo.ContentBuilder;

/// <summary>Draws all icons on one picture, on paper and on navy, to see whether a new one belongs to the family.</summary>
static class IconOverview
{
    const int Cell = 80, Size = 64, Columns = 16;

    public static byte[] Draw(IReadOnlyList<string> files)
    {
        int rows = (files.Count + Columns - 1) / Columns;
        var sheet = new Pixels(Columns * Cell, rows * Cell);
        for (int y = 0; y < sheet.Height; y++)
        {
            var row = sheet.Row(y);
            for (int x = 0; x < sheet.Width; x++)
                (x < sheet.Width / 2 ? paper : navy).CopyTo(row[(x * 4)..]);
        }
        for (int i = 0; i < files.Count; i++)
        {
            using var drawing = new Drawing(files[i]);
            Lay(drawing.Paint(Size / drawing.Width), sheet,
                i % Columns * Cell + (Cell - Size) / 2, i / Columns * Cell + (Cell - Size) / 2);
        }
        return Png.Write(sheet);
    }

    static ReadOnlySpan<byte> paper => [255, 246, 227, 255];
    static ReadOnlySpan<byte> navy => [36, 56, 91, 255];

    static void Lay(Pixels icon, Pixels sheet, int left, int top)
    {
        for (int y = 0; y < icon.Height; y++)
        {
            var from = icon.Row(y);
            var to = sheet.Row(top + y)[(left * 4)..];
            for (int i = 0; i < from.Length; i += 4)
            {
                for (int part = 0; part < 3; part++)
                    to[i + part] = (byte)((from[i + part] * from[i + 3] + to[i + part] * (255 - from[i + 3])) / 255);
            }
        }
    }
}
