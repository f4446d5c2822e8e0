using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The items of a short list on a page: copies of an inactive template, made when they are first needed and reused. To fill it,
/// <see cref="Clear"/> it and take the <see cref="Next"/> one for each entry.
/// </summary>
/// <param name="template">The template of the items, which stays hidden.</param>
/// <param name="parent">The parent of the copies; by default that of the template.</param>
public sealed class ItemList<T>(T template, SceneObject? parent = null) where T : Component
{
    readonly List<T> items = [];

    /// <summary>The number of visible items.</summary>
    public int Count { get; private set; }

    public T this[int index] => items[index];

    /// <summary>The visible items, in their order.</summary>
    public IEnumerable<T> Shown => items.Take(Count);

    public void Clear()
    {
        for (int i = 0; i < Count; i++)
        {
            (items[i] as UIBase)?.Hide();
            items[i].Object.SetActive(false);
        }
        Count = 0;
    }

    /// <summary>
    /// Creates items in advance, for a page that would otherwise create too many in the frame in which it opens.
    /// </summary>
    public void Reserve(int count)
    {
        while (Count < count)
            Next();
        Clear();
    }

    /// <summary>Shows one more item, after the others.</summary>
    public T Next()
    {
        if (Count == items.Count)
        {
            var made = template.Object.Clone(parent ?? template.Object.Parent).Get<T>()!;
            (made as UIBase)?.Initialize();
            items.Add(made);
        }
        var item = items[Count++];
        item.Object.SetActive(true);
        (item as UIBase)?.Show();
        return item;
    }
}
