/*
 * Turns the XML of a motion into the arrays of indices that an animator walks each frame. Declared
 * parameters are read first, then each layer with its states, curves, calls and transitions, and
 * names become positions in lists on the way. The lists of parameters and targets belong to the
 * reader and grow while the layers are read, so a reader is good for one motion, and the result is
 * put together last. A fault in the content ends the reading with a FormatException.
 */
using System.Globalization;
using System.Numerics;
using System.Xml;
using System.Xml.Linq;

namespace Orvo.Runtime;

/// <summary>Reads motions. Their grammar is described in <c>docs/content.md</c>.</summary>
sealed class MotionReader(string name)
{
    static readonly Dictionary<string, MotionPart> parts = Enum.GetValues<MotionPart>().ToDictionary(part => part switch
    {
        MotionPart.Colour => "colour",
        _ => part.ToString().ToLowerInvariant(),
    });

    static readonly Dictionary<string, Ease> eases = Enum.GetValues<Ease>()
        .ToDictionary(ease => ease.ToString().ToLowerInvariant());

    /// <summary>
    /// Transitions, conditions and states refer to parameters by position here, and curves to
    /// targets likewise, so entries may only be appended, never moved or removed.
    /// </summary>
    readonly List<MotionParameter> parameters = [];
    readonly List<MotionTarget> targets = [];

    public Motion Read(string xml)
    {
        XElement root;
        try
        {
            root = XDocument.Parse(xml, LoadOptions.SetLineInfo).Root!;
        }
        catch (XmlException fault)
        {
            throw new FormatException($"{name}: {fault.Message}", fault);
        }
        // Declarations must come before the layers: Use would otherwise create the parameter at
        // its first mention, with 0 in place of the declared value.
        foreach (var element in root.Elements("parameter"))
            Declare(element);
        // States directly below the root form the first layer. Layers without states are dropped,
        // because Animator.Rebind takes States[0] of each. ToArray does the reading here, before
        // the targets are copied below.
        var layers = root.Elements("layer").Prepend(root)
            .Where(layer => layer.Elements("state").Any()).Select(ReadLayer).ToArray();
        if (layers.Length == 0)
            throw Fault(root, "has no state");
        return new Motion
        {
            Name = name,
            Parameters = parameters,
            Clips = [.. layers.SelectMany(layer => layer.States).Where(state => state.Length > 0)],
            Targets = [.. targets],
            Layers = layers,
        };
    }

    void Declare(XElement element)
    {
        if (!Enum.TryParse<ParameterKind>(Text(element, "kind"), ignoreCase: true, out var kind))
            throw Fault(element, "is no trigger, bool, float or integer");
        // Values of all kinds are kept as floats, so a flag's "true" becomes 1 and a missing value
        // 0.
        string value = element.Attribute("value")?.Value ?? "0";
        parameters.Add(new(Text(element, "name"), kind, value switch { "true" => 1, "false" => 0, _ => Number(element, value) }));
    }

    MotionLayer ReadLayer(XElement layer)
    {
        // The names are gathered before any state is read, so that a transition can lead to a
        // state further down. Their order is that of the states, which makes a position in this
        // list an index into States.
        var names = layer.Elements("state").Select(state => Text(state, "name")).ToList();
        var states = layer.Elements("state").Select(state => ReadState(state, names)).ToArray();
        var any = layer.Elements("any").Elements("to").Select(transition => ReadTransition(transition, names)).ToArray();
        string begin = layer.Attribute("begins")?.Value ?? "start";
        if (begin is not ("start" or "end"))
            throw Fault(layer, "begins at its \"start\" or its \"end\"");
        return new MotionLayer { States = states, FromAny = any, BeginsEnded = begin == "end" };
    }

    MotionState ReadState(XElement element, List<string> names)
    {
        var curves = new List<MotionCurve>();
        var transitions = new List<MotionTransition>();
        // A call without a time, or with "end", keeps null until the length of the clip is known.
        var calls = new List<(float? At, string Method, string Argument)>();
        foreach (var child in element.Elements())
        {
            if (child.Name == "to")
                transitions.Add(ReadTransition(child, names));
            else if (child.Name == "call")
                calls.Add((child.Attribute("at")?.Value is null or "end" ? null : Number(child, Text(child, "at")),
                    Text(child, "method"), child.Attribute("with")?.Value ?? ""));
            else if (parts.TryGetValue(child.Name.LocalName, out var part))
                curves.Add(ReadCurve(child, part));
            else
                throw Fault(child, "is nothing that a state can have");
        }
        // The clip lasts until its last key or timed call: with curves that end at 0.5 and a call
        // at 0.8 it is 0.8 long. Calls at the end add nothing. A length given in the file replaces
        // this, even if it is shorter.
        float length = curves.Count == 0 ? 0 : curves.Max(curve => curve.Length);
        length = MathF.Max(length, calls.Count == 0 ? 0 : calls.Max(call => call.At ?? 0));
        if (element.Attribute("length") is { } own)
            length = Number(element, own.Value);
        string state = Text(element, "name");
        // The events are sorted because Animator.CallEvents stops at the first one that is still
        // to come. The sort is stable, so calls at the same time keep the order of the file.
        return new MotionState
        {
            Name = state,
            Hash = Animator.HashOf(state),
            Length = length,
            Loops = element.Attribute("loops")?.Value == "true",
            Curves = [.. curves],
            Events =
            [
                .. calls.Select(call => new MotionEvent(call.At ?? length, call.Method, call.Argument)).OrderBy(call => call.At),
            ],
            Transitions = [.. transitions],
            TimeParameter = Use(element, "time", ParameterKind.Float),
            SpeedParameter = Use(element, "speed", ParameterKind.Float),
        };
    }

    MotionCurve ReadCurve(XElement element, MotionPart part)
    {
        var target = new MotionTarget(element.Attribute("of")?.Value ?? "", part);
        // States and layers that animate the same property of the same part share one index.
        // Animator.Begin compares these indices to tell which parts the next state no longer
        // moves.
        int index = targets.IndexOf(target);
        if (index < 0)
        {
            index = targets.Count;
            targets.Add(target);
        }
        // With Step a value holds until the next key, so these two properties get no values in
        // between unless the file names another ease.
        var ease = part is MotionPart.Active or MotionPart.Pointers ? Ease.Step : Ease.Even;
        if (element.Attribute("ease") is { } wanted && !eases.TryGetValue(wanted.Value, out ease))
            throw Fault(element, $"knows no ease \"{wanted.Value}\"; there are {string.Join(", ", eases.Keys)}");
        var keys = Text(element, "keys").Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select(key => ReadKey(element, target, key));
        // MotionCurve.At needs ascending times, and Length takes the last key. Two keys at one
        // time make a jump: with "0:0 1:1 1:5" the value nears 1 and is 5 from time 1 on.
        return new MotionCurve(index, ease, [.. keys.OrderBy(key => key.Time)]);
    }

    /// <summary>
    /// Reads a key such as "time:value". The value is "now", "rest", a colour, or one to three numbers with commas.
    /// </summary>
    static MotionKey ReadKey(XElement element, MotionTarget target, string text)
    {
        int colon = text.IndexOf(':');
        if (colon < 0)
            throw Fault(element, $"has the key \"{text}\", which is no time:value");
        float time = Number(element, text[..colon]);
        string value = text[(colon + 1)..];
        // These two carry no value: MotionCurve.At puts in the part's own when it plays. They are
        // tested before the colours, so they work for those too.
        if (value == "now")
            return new MotionKey(time, KeyValue.Now);
        if (value == "rest")
            return new MotionKey(time, KeyValue.Rest);
        if (target.Part == MotionPart.Colour)
            return Colour.TryParse(value, out var colour)
                ? new MotionKey(time, KeyValue.Given, colour.Parts)
                : throw Fault(element, $"has \"{value}\", which is no colour");
        var numbers = value.Split(',').Select(number => Number(element, number)).ToArray();
        // A single number scales all axes, so "2" gives 2 throughout for a scale, but 2, 0, 0 for
        // a place. Two numbers leave a scale's third axis at 1, where 0 would flatten it.
        return new MotionKey(time, KeyValue.Given, numbers switch
        {
            [var all] when target.Part == MotionPart.Scale => new Vector4(all),
            [var x] => new Vector4(x, 0, 0, 0),
            [var x, var y] => new Vector4(x, y, target.Part == MotionPart.Scale ? 1 : 0, 0),
            [var x, var y, var z] => new Vector4(x, y, z, 0),
            _ => throw Fault(element, $"has \"{value}\", which are too many numbers"),
        });
    }

    MotionTransition ReadTransition(XElement element, List<string> states)
    {
        int to = states.IndexOf(Text(element, "state"));
        if (to < 0)
            throw Fault(element, $"leads to \"{Text(element, "state")}\", which is no state of its layer");
        // This is a share of the clip, not seconds: 0.25 in a clip of 2 seconds waits for 0.5
        // seconds.
        string? after = element.Attribute("after")?.Value;
        return new MotionTransition
        {
            To = to,
            Trigger = Use(element, "on", ParameterKind.Trigger),
            Overrides = [.. Words(element, "over").Select(trigger => Use(trigger, ParameterKind.Trigger))],
            Conditions = [.. Words(element, "if").Select(condition => ReadCondition(element, condition))],
            After = after switch { null => 0, "end" => 1, _ => Number(element, after) },
        };
    }

    /// <summary>Reads a condition such as "open", "!open", "Amount&gt;0.5", "Amount&lt;0.5" or "grade=2".</summary>
    MotionCondition ReadCondition(XElement element, string text)
    {
        int sign = text.IndexOfAny(['<', '>', '=']);
        // A flag is compared with 0: "open" holds when the value is not 0, "!open" when it is.
        if (sign < 0)
            return new(Use(text.TrimStart('!'), ParameterKind.Bool), text[0] == '!' ? Comparison.Is : Comparison.IsNot, 0);
        float value = Number(element, text[(sign + 1)..]);
        return text[sign] switch
        {
            '=' => new(Use(text[..sign], ParameterKind.Integer), Comparison.Is, value),
            '>' => new(Use(text[..sign], ParameterKind.Float), Comparison.Above, value),
            _ => new(Use(text[..sign], ParameterKind.Float), Comparison.Below, value),
        };
    }

    /// <summary>
    /// A missing attribute gives -1, which the animator takes as no parameter.
    /// </summary>
    int Use(XElement element, string attribute, ParameterKind kind) =>
        element.Attribute(attribute) is { } named ? Use(named.Value, kind) : -1;

    /// <summary>The index of a parameter. One that the file does not declare is created by its first use.</summary>
    int Use(string parameter, ParameterKind kind)
    {
        bool isNumber = kind is ParameterKind.Float or ParameterKind.Integer;
        // Float and integer count as one kind here, so "grade=2" finds a "grade" declared as a
        // float. The entry keeps its first kind, and Motion.Find, which the setters go through,
        // matches kinds exactly. A trigger and a flag of one name stay two parameters.
        int index = parameters.FindIndex(known => known.Name == parameter
            && (known.Kind == kind || isNumber && known.Kind is ParameterKind.Float or ParameterKind.Integer));
        if (index >= 0)
            return index;
        parameters.Add(new(parameter, kind));
        return parameters.Count - 1;
    }

    /// <summary>
    /// A missing attribute gives no words, and a transition without conditions passes
    /// Animator.AllHold.
    /// </summary>
    static string[] Words(XElement element, string attribute) =>
        element.Attribute(attribute)?.Value.Split(' ', StringSplitOptions.RemoveEmptyEntries) ?? [];

    /// <summary>
    /// The invariant culture makes "0.5" mean the same on every system.
    /// </summary>
    static float Number(XElement element, string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float number)
            ? number
            : throw Fault(element, $"has \"{text}\", which is no number");

    static string Text(XElement element, string attribute) =>
        element.Attribute(attribute)?.Value ?? throw Fault(element, $"needs \"{attribute}\"");

    /// <summary>
    /// Returns the exception instead of throwing it, so that callers can write "throw" within an
    /// expression.
    /// </summary>
    static FormatException Fault(XElement element, string what) =>
        new($"line {((IXmlLineInfo)element).LineNumber}: <{element.Name}> {what}");
}
