using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A data asset that is a list of entries with names. Authors may list a name twice: the first one counts.</summary>
public abstract class NamedList<T> : Asset where T : class, new()
{
    [Setting] List<T> mDataList = [];

    public List<T> dataList { get => mDataList; set => mDataList = value; }

    private protected abstract string? NameOf(T entry);

    private protected abstract T Make(string name);

    public T? FindData(string? name)
    {
        foreach (var entry in mDataList)
        {
            if (NameOf(entry) == name)
                return entry;
        }
        return null;
    }

    /// <summary>Adds an entry with this name; null if there already is one.</summary>
    public T? InsertData(string name)
    {
        var entry = Make(name);
        return InsertData(entry) ? entry : null;
    }

    public bool InsertData(T entry)
    {
        if (FindData(NameOf(entry)) is not null)
            return false;
        mDataList.Add(entry);
        return true;
    }

    public bool RemoveData(string name) => FindData(name) is { } entry && mDataList.Remove(entry);

    public bool RemoveData(T entry) => mDataList.Remove(entry);

    /// <summary>Sorts by name, ignoring case.</summary>
    public void SortByName() => mDataList = [.. mDataList.OrderBy(NameOf, StringComparer.OrdinalIgnoreCase)];
}
