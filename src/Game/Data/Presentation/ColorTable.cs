using Orvo.Runtime;

namespace Orvo.Game;

public sealed class ColorData
{
    [Setting] public string key = "";
    [Setting] public Colour color = Colour.White;
}

/// <summary>The colours that texts and pages refer to by name.</summary>
public sealed class ColorTable : NamedList<ColorData>
{
    sealed class Home
    {
        public ColorTable? Table;
    }

    /// <summary>The colour table of this game; null until the data tables are loaded.</summary>
    public static ColorTable? inst
    {
        get => GameContext.Of<Home>().Table;
        set => GameContext.Of<Home>().Table = value;
    }

    /// <summary>The colour of a key; white if there is none.</summary>
    public Colour this[string key] => FindData(key)?.color ?? Colour.White;

    private protected override string NameOf(ColorData entry) => entry.key;

    private protected override ColorData Make(string name) => new() { key = name };
}
