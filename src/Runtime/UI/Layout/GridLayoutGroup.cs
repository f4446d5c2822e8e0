/*
 * Derives a column count and turns it into a requested size and cell positions, without asking the
 * children for their own sizes. MeasureWidth collects the children that the later passes reuse.
 * CountColumns may read the group's current width, so the height must be measured after the width
 * is set.
 */
using System.Numerics;

namespace Orvo.Runtime;

/// <summary>Positions its children in equal cells, line by line from the upper left.</summary>
public sealed class GridLayoutGroup : LayoutGroup
{
    [Setting] Vector2 cellSize = new(100);
    [Setting] Vector2 spacing;
    [Setting] int columns;
    [Setting] int rows; // the number of rows where the columns are not fixed; 0 for as many as are needed

    /// <summary>Whether to fill column by column, for a list that scrolls horizontally.</summary>
    [Setting] bool byColumns;

    public Vector2 CellSize
    {
        get => cellSize;
        set
        {
            cellSize = value;
            NoteChange();
        }
    }

    public Vector2 Spacing
    {
        get => spacing;
        set
        {
            spacing = value;
            NoteChange();
        }
    }

    /// <summary>The number of columns; 0 for as many as fit.</summary>
    public int Columns
    {
        get => columns;
        set
        {
            columns = value;
            NoteChange();
        }
    }

    protected internal override void MeasureWidth()
    {
        CollectChildren();
        int fixedColumns = columns > 0 ? columns : rows > 0 ? Lines(rows) : 0;
        float wanted = Extent(0, fixedColumns > 0 ? fixedColumns : int.Max(1, Children.Count));
        // Without a fixed count the group can shrink to one column, since the cells then wrap.
        SetWanted(0, new LayoutSize(fixedColumns > 0 ? wanted : Extent(0, 1), wanted));
    }

    protected internal override void MeasureHeight()
    {
        float wanted = Extent(1, Lines(CountColumns()));
        SetWanted(1, new LayoutSize(wanted, wanted));
    }

    protected internal override void PlaceWidth() => PlaceCells(0);

    protected internal override void PlaceHeight() => PlaceCells(1);

    void PlaceCells(int axis)
    {
        int across = CountColumns();
        // With 5 children and 4 rows, across is 2 and Lines would give 3, so the set row count
        // keeps 4 in the first column.
        int down = byColumns && rows > 0 ? rows : Lines(across);
        int count = int.Min(axis == 0 ? across : down, Children.Count);
        float free = Object.Rect!.Size[axis] - Extent(axis, count);
        // Alignment.Y counts from the bottom but positions from the top, hence the inversion.
        float start = Padding.Before(axis) + free * (axis == 0 ? Alignment.X : 1 - Alignment.Y);
        for (int i = 0; i < Children.Count; i++)
        {
            int cell = byColumns ? (axis == 0 ? i / down : i % down) : (axis == 0 ? i % across : i / across);
            Place(Children[i], axis, start + cell * (cellSize[axis] + spacing[axis]), cellSize[axis]);
        }
    }

    int CountColumns()
    {
        if (columns > 0)
            return columns;
        if (rows > 0)
            return int.Max(1, Lines(rows));
        float step = cellSize.X + spacing.X;
        // The last cell needs no spacing after it: an inner width of 210 with cells of 100 and
        // spacing 10 gives 220 / 110 = 2. The small addition absorbs rounding errors.
        return step <= 0 ? int.Max(1, Children.Count) : int.Max(1, (int)((Inner(0) + spacing.X + 0.001f) / step));
    }

    /// <summary>
    /// Rounds up: 7 children in threes make 3 lines. The argument must not be 0.
    /// </summary>
    int Lines(int across) => (Children.Count + across - 1) / across;

    float Extent(int axis, int cells) =>
        Padding.Both(axis) + float.Max(0, cells * (cellSize[axis] + spacing[axis]) - spacing[axis]);
}
