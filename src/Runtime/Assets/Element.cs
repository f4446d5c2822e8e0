using System.Xml;

namespace Orvo.Runtime;

/// <summary>
/// An element of a template or data file. It records its line and which attributes were read, because an attribute that nobody
/// reads is reported as a fault.
/// </summary>
public sealed class Element
{
    /// <summary>
    /// The deepest nesting of elements. They are read recursively, so without a limit a file could overflow the stack.
    /// </summary>
    const int MostDepth = 100;

    readonly List<Element> children = [];
    readonly List<ElementAttribute> attributes = [];
    readonly Source source;

    sealed record Source(string File, Action<string> Fault)
    {
        public HashSet<string> Told { get; } = [];
    }

    Element(Source source, string name, int line)
    {
        this.source = source;
        Name = name;
        Line = line;
    }

    public string Name { get; }
    public string File => source.File;
    public int Line { get; }
    public IReadOnlyList<Element> Children => children;
    public IReadOnlyList<ElementAttribute> Attributes => attributes;

    /// <summary>Whether the element's children have been read.</summary>
    internal bool IsDone { get; set; }

    /// <summary>
    /// Whether a model has already placed the element's object, so that its own placement attributes are ignored.
    /// </summary>
    internal bool IsPlaced { get; set; }

    /// <summary>
    /// Whether the element is a component of the object around it, which begins with an upper-case letter, and not an object.
    /// </summary>
    public bool IsComponent => char.IsUpper(Name[0]);

    /// <summary>Reads a text. If it is not XML, reports one fault and returns null.</summary>
    /// <param name="text">The text's bytes or characters.</param>
    /// <param name="file">The name of the file, for faults.</param>
    /// <param name="fault">Receives each fault of the text, now or later, with file and line.</param>
    public static Element? Read(TextReader text, string file, Action<string> fault)
    {
        var source = new Source(file, fault);
        var settings = new XmlReaderSettings
        {
            IgnoreComments = true, IgnoreWhitespace = true, IgnoreProcessingInstructions = true,
            DtdProcessing = DtdProcessing.Prohibit,
        };
        try
        {
            using var reader = XmlReader.Create(text, settings);
            reader.MoveToContent();
            return ReadElement(reader, (IXmlLineInfo)reader, source);
        }
        catch (XmlException exception)
        {
            fault($"{file}:{exception.LineNumber}: {exception.Message}");
            return null;
        }
    }

    static Element ReadElement(XmlReader reader, IXmlLineInfo place, Source source)
    {
        if (reader.Depth > MostDepth)
            throw new XmlException($"Elements lie more than {MostDepth} deep.", null, place.LineNumber, place.LinePosition);
        var element = new Element(source, reader.Name, place.LineNumber);
        bool isEmpty = reader.IsEmptyElement;
        while (reader.MoveToNextAttribute())
            element.attributes.Add(new ElementAttribute(reader.Name, reader.Value, place.LineNumber));
        reader.Read();
        if (isEmpty)
            return element;
        while (reader.NodeType != XmlNodeType.EndElement)
        {
            if (reader.NodeType == XmlNodeType.Element)
            {
                element.children.Add(ReadElement(reader, place, source));
                continue;
            }
            source.Fault($"{source.File}:{place.LineNumber}: text \"{reader.Value.Trim()}\" outside of an attribute");
            reader.Read();
        }
        reader.Read();
        return element;
    }

    /// <summary>Reports a fault of the element.</summary>
    public void Fault(string what) => FaultAt(Line, what);

    public void Fault(ElementAttribute attribute, string what) => FaultAt(attribute.Line, what);

    /// <summary>Reports each fault once, however often the element is read.</summary>
    void FaultAt(int line, string what)
    {
        string fault = $"{File}:{line}: {what}";
        if (source.Told.Add(fault))
            source.Fault(fault);
    }

    public bool Has(string attribute) => Find(attribute) is not null;

    /// <summary>The text of an attribute; null if it does not exist.</summary>
    public string? Text(string attribute) => Take(attribute)?.Value;

    public string Text(string attribute, string otherwise) => Text(attribute) ?? otherwise;

    /// <summary>
    /// An attribute as a value of any type that settings can have. An unreadable one is reported and counts as absent.
    /// </summary>
    public T Value<T>(string attribute, T otherwise)
    {
        if (Take(attribute) is not { } found)
            return otherwise;
        if (Values.TryRead(typeof(T), found.Value, out object? value))
            return (T)value!;
        Fault(found, Values.Complaint(attribute, found.Value, typeof(T)));
        return otherwise;
    }

    public float Number(string attribute, float otherwise = 0) => Value(attribute, otherwise);

    public ElementAttribute? Take(string attribute)
    {
        var found = Find(attribute);
        if (found is not null)
            found.IsRead = true;
        return found;
    }

    ElementAttribute? Find(string attribute)
    {
        foreach (var candidate in attributes)
        {
            if (candidate.Name == attribute)
                return candidate;
        }
        return null;
    }

    /// <summary>
    /// The attributes that apply to a part inside the element's object: "title.text" is the text of the part "title".
    /// </summary>
    internal Element Of(string part)
    {
        var said = new Element(source, Name, Line);
        foreach (var attribute in attributes)
        {
            int dot = attribute.Name.LastIndexOf('.');
            if (dot < 0 || attribute.Name[..dot] != part)
                continue;
            attribute.IsRead = true;
            said.attributes.Add(new ElementAttribute(attribute.Name[(dot + 1)..], attribute.Value, attribute.Line));
        }
        return said;
    }

    /// <summary>Forgets which attributes were read, before the element is read again.</summary>
    internal void Begin()
    {
        IsDone = false;
        foreach (var attribute in attributes)
            attribute.IsRead = false;
    }

    public override string ToString() => $"<{Name}> in {File}:{Line}";
}

public sealed class ElementAttribute(string name, string value, int line)
{
    public string Name => name;
    public string Value => value;
    public int Line => line;

    /// <summary>Whether the template reader has used it.</summary>
    public bool IsRead { get; set; }
}
