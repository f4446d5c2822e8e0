namespace Orvo.Runtime;

/// <summary>
/// A container with one instance of each type, created on first use: the state of a stage or a game. A look-up is an array
/// access.
/// </summary>
public sealed class Parts : IDisposable
{
    static int types;
    readonly List<IDisposable> ending = [];
    object?[] items = new object?[64];

    public T Get<T>() where T : class, new()
    {
        int index = Slot<T>.Index;
        if (index < items.Length && items[index] is T known)
            return known;
        if (index >= items.Length)
            Array.Resize(ref items, int.Max(index + 1, items.Length * 2));
        var made = new T(); // its constructor may ask for other parts, which can replace the array
        items[index] = made;
        if (made is IDisposable holder)
            ending.Add(holder);
        return made;
    }

    /// <summary>Sets the instance of a type, in place of the one that would be created.</summary>
    public void Set<T>(T part) where T : class, new()
    {
        Get<T>();
        items[Slot<T>.Index] = part;
        if (part is IDisposable holder)
            ending.Add(holder);
    }

    /// <summary>Disposes the instances that are disposable, the newest first.</summary>
    public void Dispose()
    {
        for (int i = ending.Count - 1; i >= 0; i--)
            ending[i].Dispose();
        ending.Clear();
        items = [];
    }

    static class Slot<T>
    {
        public static readonly int Index = Interlocked.Increment(ref types) - 1;
    }
}
