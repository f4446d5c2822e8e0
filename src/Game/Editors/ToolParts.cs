using Orvo.Runtime;

namespace Orvo.Game.OrvoE;

/// <summary>A name between two buttons that step through a list.</summary>
public sealed class ToolSelect : Component
{
    [Wired] Button previous = null!, next = null!;
    [Wired] Text name = null!;

    public string Name { get => name.Value; set => name.Value = value; }

    /// <summary>Reports each press of a button: -1 for the previous entry, 1 for the next.</summary>
    public void Listen(UIBase page, Action<int> leaf)
    {
        page.AddListenerToButton(previous, () => leaf(-1));
        page.AddListenerToButton(next, () => leaf(1));
    }

    /// <summary>The neighbour of an entry; the first one follows the last.</summary>
    public static T Beside<T>(IList<T> all, T current, int step) => all[(all.IndexOf(current) + step + all.Count) % all.Count];
}

/// <summary>A list of rows of which one can be selected: copies of an item with a toggle and a text "title".</summary>
public sealed class ChoiceList(UIBase page, UISet template)
{
    readonly ItemList<UISet> rows = new(template);

    public void Clear() => rows.Clear();

    public UISet Add(string title, bool isChosen, Action choose)
    {
        var row = rows.Next();
        var toggle = row.Object.Get<Toggle>()!;
        row.GetUI<Text>("title")!.Value = title;
        toggle.SetWithoutEvent(isChosen);
        page.AddListenerToToggle(toggle, on =>
        {
            if (on)
                choose();
        });
        return row;
    }
}
