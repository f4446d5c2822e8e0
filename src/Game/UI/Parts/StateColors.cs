using Orvo.Runtime;

namespace Orvo.Game;

public enum ElementType { Graphic, Shadow }

/// <summary>A graphic or its shadow, which a page colours by code.</summary>
public abstract class ColoredElement
{
    [Setting] public ElementType type;
    [Setting] public Graphic? graphic;
    [Setting] public DropShadow? shadow;

    protected void SetColor(Colour color)
    {
        if (type == ElementType.Shadow && shadow is not null)
            shadow.EffectColour = color;
        else if (type == ElementType.Graphic && graphic is not null)
            graphic.Colour = color;
    }
}

/// <summary>A button that changes the colours of its parts with its state.</summary>
public class UIStateButton : Button
{
    public sealed class Element : ColoredElement
    {
        [Setting] public Colour normalColor = Colour.White, highlightedColor = Colour.White;
        [Setting] public Colour pressedColor = Colour.White, disabledColor = Colour.White;

        public void Apply(SelectionState state) => SetColor(state switch
        {
            SelectionState.Normal => normalColor,
            SelectionState.Highlighted => highlightedColor,
            SelectionState.Pressed => pressedColor,
            SelectionState.Disabled => disabledColor,
            _ => Colour.White,
        });
    }

    [Setting] List<Element> elements = [];

    protected override void OnTransition(SelectionState state, bool instant)
    {
        base.OnTransition(state, instant);
        foreach (var element in elements)
            element.Apply(state);
    }
}

/// <summary>Named lists of elements, each with a colour of the colour table; one list is applied at a time.</summary>
public sealed class UIColorGroup : Component
{
    public sealed class Element : ColoredElement
    {
        [Setting] public string colorKey = "";

        public void Apply(ColorTable table)
        {
            if (table.FindData(colorKey) is { } row)
                SetColor(row.color);
        }
    }

    public sealed class Elements
    {
        [Setting] public string name = "";
        [Setting] public List<Element> list = [];
    }

    [Setting] public List<Elements> lists = [];

    /// <summary>Colours one of the lists. Pages pass a condition: 1 if the player has less than a cost, else 0.</summary>
    public void Apply(int index)
    {
        if (index < 0 || index >= lists.Count || CV.Table is not { } table)
            return;
        foreach (var element in lists[index].list)
            element.Apply(table);
    }
}

/// <summary>Named lists of elements, each with a colour of its own.</summary>
public sealed class UIColorSet : Component
{
    public sealed class Element : ColoredElement
    {
        [Setting] public Colour color = Colour.White;

        public void Apply() => SetColor(color);
    }

    public sealed class Elements
    {
        [Setting] public string name = "";
        [Setting] public List<Element> list = [];
    }

    [Setting] public List<Elements> lists = [];

    public void Apply(int index)
    {
        if (index < 0 || index >= lists.Count)
            return;
        foreach (var element in lists[index].list)
            element.Apply();
    }

    public void Apply(bool on) => Apply(on ? 1 : 0);
}

/// <summary>A set of colours from which a page chooses by number or key.</summary>
public sealed class ColorSet : Component
{
    public sealed class Element
    {
        [Setting] public string key = "";
        [Setting] public string comment = "";
    }

    [Setting] public List<Element> elements = [];

    public Colour this[int index] => Get(index);
    public Colour this[string key] => Get(key);

    public Colour Get(int index) => index >= 0 && index < elements.Count ? Get(elements[index].key) : Colour.White;

    public Colour Get(string key) => ColorTable.inst?[key] ?? Colour.White;
}

/// <summary>The colour table with which pages colour their elements.</summary>
public static class CV
{
    public static ColorTable? Table => ColorTable.inst;

    public static void Initialize(ColorTable? ct) =>
        ColorTable.inst = ct ?? throw new InvalidDataException("The colour table is missing.");
}
