using System.Collections;

namespace Orvo.Runtime;

/// <summary>An item of one <see cref="Roster{T}"/> at a time, which knows its index there.</summary>
interface IEnrolled
{
    int Slot { get; set; }
}

/// <summary>
/// An ordered list from which thousands of items can be removed in one frame: a removal leaves a gap, and gaps are closed when
/// the indices are next needed. Others can enumerate it without allocating.
/// </summary>
public sealed class Roster<T> : IReadOnlyList<T> where T : class
{
    T?[] items = [];
    int first, end, version;

    public int Count { get; private set; }

    public T this[int index] => Span[index];

    /// <summary>The items for loops within a frame, during which none may be added or removed.</summary>
    internal ReadOnlySpan<T> Span
    {
        get
        {
            if (end - first != Count)
                CloseGaps();
            return new ReadOnlySpan<T?>(items, first, Count)!;
        }
    }

    internal void Add(T item)
    {
        if (end == items.Length)
        {
            if (Count < end / 2)
                CloseGaps();
            else
                Array.Resize(ref items, int.Max(4, end * 2));
        }
        Put(item, end++);
        Count++;
        version++;
    }

    internal void Remove(T item)
    {
        int slot = ((IEnrolled)item).Slot;
        if (slot >= end || items[slot] != item)
            return;
        items[slot] = null;
        Count--;
        version++;
        while (first < end && items[first] is null)
            first++;
        while (end > first && items[end - 1] is null)
            end--;
    }

    internal int IndexOf(T item)
    {
        if (end - first != Count)
            CloseGaps();
        return ((IEnrolled)item).Slot - first;
    }

    /// <summary>Moves an item to another index; those in between move up or down.</summary>
    internal void Move(T item, int index)
    {
        int from = IndexOf(item) + first, to = int.Clamp(index, 0, Count - 1) + first, step = int.Sign(to - from);
        for (int at = from; at != to; at += step)
            Put(items[at + step]!, at);
        Put(item, to);
        version++;
    }

    /// <summary>Calls an action for all items, the last first. They may be removed meanwhile, and remove others too.</summary>
    internal void ForEachBackwards<TWith>(TWith with, Action<T, TWith> call)
    {
        for (int at = end - 1; at >= first; at = int.Min(at, end) - 1)
        {
            if (items[at] is { } item)
                call(item, with);
        }
    }

    void Put(T item, int slot)
    {
        items[slot] = item;
        ((IEnrolled)item).Slot = slot;
    }

    void CloseGaps()
    {
        int to = 0;
        for (int from = first; from < end; from++)
        {
            if (items[from] is { } item)
                Put(item, to++);
        }
        Array.Clear(items, to, end - to);
        (first, end) = (0, to);
    }

    public Enumerator GetEnumerator() => new(this);

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public struct Enumerator(Roster<T> roster) : IEnumerator<T>
    {
        readonly int version = roster.version;
        int index = -1;

        public readonly T Current => roster[index];

        readonly object IEnumerator.Current => Current;

        public bool MoveNext() => version == roster.version
            ? ++index < roster.Count
            : throw new InvalidOperationException("The list has changed while it was looked through.");

        public void Reset() => index = -1;

        public readonly void Dispose() { }
    }
}
