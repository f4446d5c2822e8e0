/*
 * Derives each cell's value from a number made of its row and column, so the same layout gives the
 * same rows on every run.
 */
using Orvo.Game;

namespace Orvo.Fixtures;

/// <summary>Rows with something in every column, made from the description of their table.</summary>
public static class SampleRows
{
    public static IEnumerable<TableRow> Of(RowLayout layout, int count)
    {
        for (int i = 1; i <= count; i++)
        {
            var row = layout.New();
            // Row 1 counts its columns from 101, row 2 from 201.
            int seed = i * 100;
            foreach (var column in layout.Columns)
                column.Set(row, Sample(column, ++seed));
            yield return row;
        }
    }

    public static object? Sample(Cell column, int seed)
    {
        if (!column.IsArray)
            return One(column.ElementType, seed);
        // One to five elements, never none: seed 101 gives two, made from 101 and 102.
        var array = Array.CreateInstance(column.ElementType, 1 + seed % 5);
        for (int i = 0; i < array.Length; i++)
            array.SetValue(One(column.ElementType, seed + i), i);
        return array;
    }

    static object One(Type type, int seed)
    {
        // Enums go first, because their type code is that of the underlying number.
        if (type.IsEnum)
            return Enum.GetValues(type).GetValue(seed % Enum.GetValues(type).Length)!;
        // Eighths are exact in binary, as 101 / 8 = 12.625.
        return Type.GetTypeCode(type) switch
        {
            TypeCode.String => $"Größe {seed}",
            TypeCode.Boolean => seed % 2 == 0,
            TypeCode.Single => (object)(seed / 8f),
            TypeCode.UInt32 => uint.MaxValue - (uint)seed,
            _ => -seed,
        };
    }
}
