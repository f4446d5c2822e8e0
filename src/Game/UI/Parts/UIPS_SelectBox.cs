using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// A selection of one of several values. The arrows lead to the next and the previous one, and from one end to the other.
/// </summary>
public sealed class UIPS_SelectBox : Component
{
    public sealed class Item
    {
        public int index;
        public string name = "";
        public long data;
    }

    readonly List<Item> mItems = [];
    [Wired] Text _text = null!;
    [Wired] Button _buttonLeft = null!;
    [Wired] Button _buttonRight = null!;
    int mSelectIndex;

    /// <summary>Called with the data of the selected value.</summary>
    public Action<long>? SetSelectBox;

    protected override void OnWake() => (_buttonLeft.Clicked, _buttonRight.Clicked) = (OnButtonLeft, OnButtonRight);

    public int AddItem(string n, long d) => AddItem(new Item { name = n, data = d });

    public int AddItem(Item i)
    {
        mItems.Add(i);
        return i.index = mItems.Count - 1;
    }

    /// <summary>Replaces all entries, and selects the one with the given data, or else the first.</summary>
    public void Offer(IEnumerable<(string Name, long Data)> entries, long chosen)
    {
        Release();
        foreach (var (name, data) in entries)
            AddItem(name, data);
        Select(int.Max(mItems.FindIndex(item => item.data == chosen), 0));
    }

    public Item? GetItem(int index) => (uint)index < (uint)mItems.Count ? mItems[index] : null;

    public Item? GetSelectedItem() => GetItem(mSelectIndex);

    public bool Select(int index)
    {
        if (GetItem(index) is not { } item)
            return false;
        mSelectIndex = index;
        _text.Value = item.name;
        return true;
    }

    public void ChangeName(int index, string name) => GetItem(index)?.name = name;

    public void OnButtonLeft() => Choose(mSelectIndex > 0 ? mSelectIndex - 1 : mItems.Count - 1);

    public void OnButtonRight() => Choose(mSelectIndex + 1 < mItems.Count ? mSelectIndex + 1 : 0);

    public void OnSetSelectBox(int index)
    {
        if (GetItem(index) is { } item)
            SetSelectBox?.Invoke(item.data);
    }

    public void Release() => mItems.Clear();

    void Choose(int index)
    {
        Select(index);
        OnSetSelectBox(index);
    }
}
