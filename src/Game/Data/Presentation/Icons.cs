using Orvo.Runtime;

namespace Orvo.Game;

public sealed class IconSprite
{
    [Setting] public string name = "";
    [Setting] public Sprite? spr;
}

/// <summary>The images to which rows of the icon table refer.</summary>
public sealed class IconTable : NamedList<IconSprite>
{
    public Sprite? this[string name] => FindData(name)?.spr;

    private protected override string NameOf(IconSprite entry) => entry.name;

    private protected override IconSprite Make(string name) => new() { name = name };
}

/// <summary>Finds images by the icon keys of tables and code.</summary>
public static class IconHelper
{
    /// <summary>The sizes and styles for which a row of the icon table can name an image.</summary>
    public enum Type { Image0, Image1, Image2, Image3, Image4, Resource0, Resource1, Resource2 }

    sealed class State
    {
        public IconTable? Icons;
    }

    /// <summary>The icon table; null until the pages are loaded.</summary>
    public static IconTable? iconTable
    {
        get => GameContext.Of<State>().Icons;
        set => GameContext.Of<State>().Icons = value;
    }

    public static IconData? GetData(string iconKey) => IconDataCollection.inst.Find(iconKey)?[0];

    public static string GetSpriteName(string iconKey, Type type)
    {
        var row = GetData(iconKey);
        return type switch
        {
            Type.Image0 => row?.UIImg0,
            Type.Image1 => row?.UIImg1,
            Type.Image2 => row?.UIImg2,
            Type.Image3 => row?.UIImg3,
            Type.Image4 => row?.UIImg4,
            Type.Resource0 => row?.UIImgResource0,
            Type.Resource1 => row?.UIImgResource1,
            Type.Resource2 => row?.UIImgResource2,
            _ => null,
        } ?? "";
    }

    public static Sprite? GetSprite(string iconKey, Type type) =>
        GetSpriteName(iconKey, type) is { Length: > 0 } name ? iconTable?[name] : null;
}
