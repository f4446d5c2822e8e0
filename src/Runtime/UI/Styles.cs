using System.Globalization;
using System.Numerics;
using System.Xml;
using System.Xml.Linq;

namespace Orvo.Runtime;

/// <summary>
/// The look of the interface: named colours, text styles and skins from the style file. A missing one is replaced by a
/// conspicuous placeholder, with one line in the log. There is one instance for each stage.
/// </summary>
public sealed class Styles
{
    public const string File = "styles.xml";

    static readonly Lazy<string?> builtIn = new(static () =>
    {
        string file = Path.Combine(AppContext.BaseDirectory, File);
        return System.IO.File.Exists(file) ? System.IO.File.ReadAllText(file) : null;
    });

    readonly Dictionary<string, Colour> colours = [];
    readonly Dictionary<string, TextStyle> texts = [];
    readonly Dictionary<string, BoxStyle> skins = [];
    readonly Dictionary<string, ButtonStyle> buttons = [];
    readonly Dictionary<(string, SkinState, float), DrawnBox> drawn = [];
    readonly BoxStyle missingSkin = new() { FaceTop = new Colour(1, 0, 0.8f), FaceBottom = Runtime.Colour.Black, Radius = 4 };

    public Styles()
    {
        if (builtIn.Value is { } text)
            Read(text);
    }

    public Colour Colour(string name, Log log) =>
        TryReadColour(name, out var colour) ? colour : Missing("colour", name, log, missingSkin.FaceTop);

    public TextStyle Text(string name, Log log) =>
        texts.TryGetValue(name, out var style)
            ? style
            : Missing("text style", name, log, new TextStyle(20, 28, false, missingSkin.FaceTop));

    /// <summary>The skin with a name, or with a name and a size of buttons, such as "primary small".</summary>
    public BoxStyle Skin(string name, Log log)
    {
        if (skins.TryGetValue(name, out var skin))
            return skin;
        int space = name.IndexOf(' ');
        if (space < 0 || !buttons.TryGetValue(name[(space + 1)..], out var size) || !skins.TryGetValue(name[..space], out skin))
            return Missing("skin", name, log, missingSkin);
        return skins[name] = size.Fit(skin);
    }

    /// <summary>The measures of buttons with a size, such as "small"; "" stands for the ordinary ones.</summary>
    public ButtonStyle Button(string size, Log log) =>
        buttons.TryGetValue(size, out var style) ? style : Missing("button size", size, log, new ButtonStyle());

    internal DrawnBox Drawn(string name, SkinState state, float radius, Log log)
    {
        if (!drawn.TryGetValue((name, state, radius), out var ready))
        {
            var skin = Skin(name, log).In(state);
            if (radius >= 0)
                skin = skin with { Radius = radius };
            drawn[(name, state, radius)] = ready = new DrawnBox(skin.MakeLook(), skin.Margin, skin.Pins);
        }
        return ready;
    }

    /// <summary>Parses the name or value of a colour; "ink 62%" is partly transparent.</summary>
    public bool TryReadColour(string text, out Colour colour)
    {
        int space = text.IndexOf(' ');
        string name = space < 0 ? text : text[..space];
        if (!colours.TryGetValue(name, out colour) && !Runtime.Colour.TryParse(name, out colour))
            return false;
        if (space < 0)
            return true;
        if (!text.EndsWith('%') || !float.TryParse(text.AsSpan(space + 1)[..^1], CultureInfo.InvariantCulture, out float percent))
            return false;
        colour = colour.WithAlpha(colour.A * percent / 100);
        return true;
    }

    /// <summary>Adds the contents of a style file. Throws <see cref="InvalidDataException"/> with the line of a fault.</summary>
    public void Read(string file)
    {
        XElement root;
        try
        {
            root = XElement.Parse(file, LoadOptions.SetLineInfo);
        }
        catch (XmlException exception)
        {
            throw new InvalidDataException($"{File}: {exception.Message}", exception);
        }
        foreach (var element in root.Elements())
        {
            var reader = new StyleReader(this, element);
            switch (element.Name.LocalName)
            {
                case "colour":
                    colours[reader.Name] = reader.Colour("value");
                    break;
                case "text":
                    texts[reader.Name] = reader.Text();
                    break;
                case "button":
                    buttons[reader.Name] = reader.Button();
                    break;
                case "skin":
                    skins[reader.Name] = reader.Skin();
                    drawn.Clear();
                    break;
                default:
                    throw reader.Fault($"there is no <{element.Name}>");
            }
            reader.End();
        }
    }

    static T Missing<T>(string kind, string name, Log log, T standIn)
    {
        log.Once($"The style file has no {kind} \"{name}\".");
        return standIn;
    }
}

/// <summary>Reads one element of the style file, and reports everything that it does not understand.</summary>
sealed class StyleReader(Styles styles, XElement element)
{
    readonly HashSet<XName> known = ["name"];

    public string Name => element.Attribute("name")?.Value ?? throw Fault("a name is missing");

    public InvalidDataException Fault(string what) =>
        new($"{Styles.File}, line {((IXmlLineInfo)element).LineNumber}: {what}.");

    /// <summary>Reports the attributes that were not read.</summary>
    public void End()
    {
        if (element.Attributes().FirstOrDefault(attribute => !known.Contains(attribute.Name)) is { } unknown)
            throw Fault($"there is no attribute \"{unknown.Name}\"");
    }

    public Colour Colour(string name) => ParseColour(Take(name) ?? throw Fault($"\"{name}\" is missing"));

    public TextStyle Text()
    {
        var like = Take("like") is { } other ? Find(other, styles.Text) : new TextStyle(20, 28, false, Runtime.Colour.Black);
        return new TextStyle(
            Number("size", like.Size), Number("line", like.LineHeight),
            Take("face") is { } face ? face == "strong" : like.IsStrong,
            Take("colour") is { } colour ? ParseColour(colour) : like.Colour);
    }

    public ButtonStyle Button()
    {
        var usual = new ButtonStyle();
        return new ButtonStyle
        {
            Height = Number("height", usual.Height), Radius = Number("radius", usual.Radius), Edge = Number("edge", usual.Edge),
            Padding = Number("padding", usual.Padding), Gap = Number("gap", usual.Gap), Icon = Number("icon", usual.Icon),
            Text = Take("text") ?? usual.Text,
            Shadow = Take("shadow") is { } other ? Find(other, styles.Skin) : null,
        };
    }

    public BoxStyle Skin()
    {
        var skin = Take("like") is { } other ? Find(other, styles.Skin) : new BoxStyle();
        if (Take("face") is { } face)
        {
            var parts = face.Split(',', StringSplitOptions.TrimEntries);
            skin = skin with { FaceTop = ParseColour(parts[0]), FaceBottom = ParseColour(parts[^1]) };
        }
        skin = skin with { FaceHeight = Number("faceHeight", skin.FaceHeight), Radius = Number("radius", skin.Radius) };
        if (Take("radial") is { } reach)
        {
            var numbers = Values.Numbers(reach);
            if (numbers.Length != 2)
                throw Fault($"radial=\"{reach}\" wants its reach and how far up it starts");
            skin = skin with { IsRadial = true, FaceHeight = numbers[0], RadialUp = numbers[1] };
        }
        if (Take("light") is { } light)
        {
            var (colour, sizes) = Line(light, 1);
            skin = skin with { Light = colour, LightSize = sizes[0] };
        }
        if (Take("edge") is { } edge)
        {
            var (colour, sizes) = Line(edge, 1);
            skin = skin with { Edge = colour, EdgeSize = sizes[0] };
        }
        if (Take("outline") is { } outline)
        {
            var (colour, sizes) = Line(outline, 1);
            skin = skin with { Outline = colour, OutlineSize = sizes[0] };
        }
        if (Take("shadow") is { } shadow)
        {
            var (colour, sizes) = Line(shadow, 2);
            skin = skin with { Shadow = colour, ShadowDown = sizes[0], ShadowSoft = sizes[1] };
        }
        if (Take("pins") is { } pins)
            skin = skin with { Pins = (int)ParseNumber(pins) };
        if (Take("text") is { } text)
            skin = skin with { Text = ParseColour(text) };
        if (Take("disabled") is { } disabled)
            skin = skin with { Disabled = Find(disabled, styles.Skin) };
        return skin;
    }

    string? Take(string name)
    {
        known.Add(name);
        return element.Attribute(name)?.Value;
    }

    T Find<T>(string name, Func<string, Log, T> find)
    {
        bool isMissing = false;
        var found = find(name, new Log { Listener = _ => isMissing = true });
        return isMissing ? throw Fault($"there is no \"{name}\" above") : found;
    }

    float Number(string name, float otherwise) => Take(name) is { } text ? ParseNumber(text) : otherwise;

    float ParseNumber(string text) =>
        float.TryParse(text, CultureInfo.InvariantCulture, out float value) ? value : throw Fault($"\"{text}\" is no number");

    Colour ParseColour(string text) =>
        styles.TryReadColour(text, out var colour) ? colour : throw Fault($"\"{text}\" is no colour");

    /// <summary>Parses a colour followed by a number of lengths; "none" has neither.</summary>
    (Colour Colour, float[] Sizes) Line(string text, int count)
    {
        if (text == "none")
            return (Runtime.Colour.Clear, new float[count]);
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words.Length <= count)
            throw Fault($"\"{text}\" wants a colour and {count} numbers");
        return (ParseColour(string.Join(' ', words[..^count])), Array.ConvertAll(words[^count..], ParseNumber));
    }
}
