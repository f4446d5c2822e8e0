namespace Orvo.Runtime;

/// <summary>
/// Runs the layout groups of a stage once a frame, and only those below which something has changed. Widths come first, since a
/// text's height depends on its width; preferred sizes go up the tree, sizes and positions down.
/// </summary>
sealed class Layouts
{
    const int MostRounds = 8, LongList = 64;

    readonly Stage stage = Stage.Current;
    List<UIRect> marked = [];
    List<UIRect> running = [];
    readonly List<(UIRect Row, UIRect Root)> rows = [];
    UIRect? current;

    public Layouts() => stage.LayingOut += Run;

    /// <summary>
    /// Marks the outermost group around an element, so that it runs before the next drawing. A change within one row of a long
    /// list is first tried on that row alone.
    /// </summary>
    /// <param name="rect">The element that was added or removed, or needs another size.</param>
    /// <param name="isWithin">Whether only the element's content has changed.</param>
    public void Mark(UIRect rect, bool isWithin = false)
    {
        UIRect? row = null;
        for (; rect.Object.Parent?.Rect is { HasGroup: true } above; isWithin = true)
        {
            if (row is null && isWithin && above.Object.Children.Count >= LongList)
                row = rect;
            rect = above;
        }
        if (rect.IsLayoutMarked || !rect.HasLayout || rect == current)
            return;
        if (row is not null && rows.Count < LongList)
        {
            if (!rows.Contains((row, rect)))
                rows.Add((row, rect));
            return;
        }
        rect.IsLayoutMarked = true;
        marked.Add(rect);
    }

    /// <summary>Marks every group at or below an element.</summary>
    public void MarkAll(SceneObject at)
    {
        if (at.Rect is { HasLayout: true } rect)
            Mark(rect);
        foreach (var child in at.ChildSpan)
            MarkAll(child);
    }

    /// <summary>Runs the marked groups. Changed sizes may mark groups further inside, which follow at once.</summary>
    public void Run()
    {
        if (current is not null)
            return;
        for (int round = 0; marked.Count + rows.Count > 0 && round < MostRounds; round++)
        {
            RunRows();
            (marked, running) = (running, marked);
            foreach (var root in running)
                root.IsLayoutMarked = false;
            foreach (var root in running)
            {
                if (root.Exists() && root.Object.IsActiveInHierarchy && !root.IsLayoutMarked)
                    Rebuild(root);
            }
            running.Clear();
        }
    }

    void RunRows()
    {
        while (rows is [.., var (row, root)])
        {
            rows.RemoveAt(rows.Count - 1);
            if (!root.Exists() || root.IsLayoutMarked || TryRow(row, root))
                continue;
            root.IsLayoutMarked = true;
            marked.Add(root);
        }
    }

    /// <summary>
    /// Lays out one row. Returns false if that is not enough, because the row moves its neighbours or changes its list.
    /// </summary>
    bool TryRow(UIRect row, UIRect root)
    {
        if (!row.Exists() || !row.Object.IsActiveInHierarchy || row.Object.Parent?.Get<LayoutGroup>() is not { IsOn: true } list)
            return false;
        current = root;
        try
        {
            Pass(row, static part => part.MeasureWidth(), innerFirst: true);
            if (!list.TryPlaceAgain(row, 0))
                return false;
            Pass(row, static part => part.PlaceWidth(), innerFirst: false);
            Pass(row, static part => part.MeasureHeight(), innerFirst: true);
            if (!list.TryPlaceAgain(row, 1))
                return false;
            Pass(row, static part => part.PlaceHeight(), innerFirst: false);
            return true;
        }
        catch (Exception)
        {
            return false; // it comes again when the whole list runs, and is told there
        }
        finally
        {
            current = null;
        }
    }

    void Rebuild(UIRect root)
    {
        current = root;
        try
        {
            Pass(root, static part => part.MeasureWidth(), innerFirst: true);
            Pass(root, static part => part.PlaceWidth(), innerFirst: false);
            Pass(root, static part => part.MeasureHeight(), innerFirst: true);
            Pass(root, static part => part.PlaceHeight(), innerFirst: false);
        }
        catch (Exception exception)
        {
            stage.Log.Fault($"{root.Object.Path} (layout)", exception);
        }
        current = null;
    }

    static void Pass(UIRect at, Action<LayoutPart> step, bool innerFirst)
    {
        if (!innerFirst)
            Take(at, step);
        if (at.HasGroup)
        {
            foreach (var child in at.Object.ChildSpan)
            {
                if (child is { Active: true, Rect: { HasLayout: true } rect })
                    Pass(rect, step, innerFirst);
            }
        }
        if (innerFirst)
            Take(at, step);
    }

    /// <summary>
    /// Runs one step for the components of an element. Those that fit it to its content come before those that position its
    /// children.
    /// </summary>
    static void Take(UIRect at, Action<LayoutPart> step)
    {
        foreach (var component in at.Object.ComponentSpan)
        {
            if (component is SizeFitter { IsOn: true } fitter)
                step(fitter);
        }
        foreach (var component in at.Object.ComponentSpan)
        {
            if (component is LayoutGroup { IsOn: true } group)
                step(group);
        }
    }
}

/// <summary>A component that takes part in the layout. Its four passes run in this order.</summary>
public abstract class LayoutPart : Component
{
    protected internal virtual void MeasureWidth()
    {
    }

    protected internal virtual void PlaceWidth()
    {
    }

    protected internal virtual void MeasureHeight()
    {
    }

    protected internal virtual void PlaceHeight()
    {
    }

    protected internal override void OnEnabled() => Object.Rect?.AddLayout(this, 1);

    protected internal override void OnDisabled() => Object.Rect?.AddLayout(this, -1);

    /// <summary>Marks the component, so that it runs again before the next drawing.</summary>
    protected void NoteChange()
    {
        if (Object is not null && IsOn)
            Object.Rect?.NoteWantedSize();
    }
}

/// <summary>Gives its element the size that its text or its layout group requests.</summary>
public sealed class SizeFitter : LayoutPart
{
    [Setting] bool width;
    [Setting] bool height = true;

    public bool Width
    {
        get => width;
        set
        {
            width = value;
            NoteChange();
        }
    }

    public bool Height
    {
        get => height;
        set
        {
            height = value;
            NoteChange();
        }
    }

    protected internal override void PlaceWidth()
    {
        if (width)
            Fit(0);
    }

    protected internal override void PlaceHeight()
    {
        if (height)
            Fit(1);
    }

    void Fit(int axis)
    {
        var rect = Object.Rect!;
        var size = rect.Size;
        size[axis] = LayoutGroup.GetWanted(rect, axis, isStretched: false).Preferred;
        rect.SetSize(size);
    }
}
