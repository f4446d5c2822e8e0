/*
 * Turns the attribute text of an element into numbers, vectors, points, colours and placed copies
 * for one level. The readers take an attribute by name, which also marks it as read, so Check has
 * to come after everything else that reads the element. Numeric text first goes through AtLevel,
 * which picks one of several values, and then through TryParse. Bad text leads to a fault on the
 * element and a default, or to null where nothing usable is left.
 */
using System.Globalization;
using System.Numerics;

namespace Orvo.Runtime;

/// <summary>Reads the attributes of shapes at one level. An unreadable one is reported and replaced by its default.</summary>
sealed class TemplateValues(int level)
{
    /// <summary>
    /// Limits "around" and "row" separately: with both at 64 and two mirrors, an element still
    /// yields 64 * 64 * 4 = 16384 copies.
    /// </summary>
    const int MostCopies = 64;

    /// <summary>
    /// Both ends count: from 2 to 3 means levels 2 and 3. Without either attribute, the element is
    /// there from level 1 on.
    /// </summary>
    public bool IsAtLevel(Element element)
    {
        float from = Number(element, "from", 1), to = Number(element, "to", float.MaxValue);
        return level >= from && level <= to;
    }

    /// <summary>Reports the attributes that nobody has read.</summary>
    public void Check(Element element)
    {
        // Taking the note marks it as read, so the loop does not report it.
        element.Take("note");
        foreach (var attribute in element.Attributes)
        {
            if (!attribute.IsRead)
                element.Fault(attribute, $"<{element.Name}> has no \"{attribute.Name}\"");
        }
    }

    public float Number(Element element, string name, float otherwise)
    {
        if (element.Take(name) is not { } attribute)
            return otherwise;
        if (TryParse(AtLevel(attribute.Value), out float value))
            return value;
        element.Fault(attribute, $"\"{attribute.Value}\" is no number");
        return otherwise;
    }

    /// <summary>
    /// Clamping comes before the cast, so a huge number cannot overflow the int. The cast then
    /// drops the fraction: 2.9 becomes 2. The default is clamped too.
    /// </summary>
    public int Whole(Element element, string name, int otherwise, int least = 0, int most = 1000) =>
        (int)float.Clamp(Number(element, name, otherwise), least, most);

    /// <summary>
    /// Reads numbers with spaces or commas between them, at least as many as are needed; zeros if there are none.
    /// </summary>
    public float[] Numbers(Element element, string name, int least)
    {
        if (element.Take(name) is not { } attribute)
            return new float[least];
        string[] texts = AtLevel(attribute.Value).Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[texts.Length];
        for (int i = 0; i < texts.Length; i++)
        {
            if (!TryParse(texts[i], out numbers[i]))
            {
                element.Fault(attribute, $"\"{texts[i]}\" is no number");
                return new float[least];
            }
        }
        // The result may be longer than asked for, and callers use that for optional numbers. It
        // is never shorter, so they can index up to the least count unchecked.
        if (numbers.Length >= least)
            return numbers;
        element.Fault(attribute, $"\"{name}\" needs {least} numbers");
        return new float[least];
    }

    public Vector3 Vector(Element element, string name)
    {
        float[] n = Numbers(element, name, 3);
        return new Vector3(n[0], n[1], n[2]);
    }

    public Rocking? Rock(Element element)
    {
        // Asked here first because Numbers returns zeros for a missing attribute as well, which
        // would look like a faulty one.
        if (element.Take("rock") is not { } attribute)
            return null;
        float[] n = Numbers(element, "rock", 3);
        // Zeros from a failed read end up below, as their seconds are not above 0. The fourth
        // number is optional.
        if (n[2] > 0 && n[0] is 0 or 1 or 2)
            return new Rocking((int)n[0], n[1], n[2], n.Length > 3 ? n[3] : 0);
        element.Fault(attribute, "\"rock\" needs an axis (0, 1 or 2), degrees and seconds above 0");
        return null;
    }

    /// <summary>
    /// Reads points with a number of parts each, separated by spaces. If there are too few, reports a fault and returns null.
    /// </summary>
    public float[][]? Points(Element element, string name, int parts, int least)
    {
        if (element.Take(name) is not { } attribute)
            return null;
        string[] texts = AtLevel(attribute.Value).Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var points = new float[texts.Length][];
        for (int i = 0; i < texts.Length; i++)
        {
            // Commas join the parts of one point, so "0,0 1,0" is two points of two parts, while
            // "1, 2" falls apart into "1," and "2" and is refused.
            string[] numbers = texts[i].Split(',');
            points[i] = new float[parts];
            bool isRight = numbers.Length == parts;
            // Stops at the first bad part; a wrong count skips the loop, so the index stays within
            // the array.
            for (int k = 0; k < parts && isRight; k++)
                isRight = TryParse(numbers[k], out points[i][k]);
            if (!isRight)
                return Refuse($"\"{texts[i]}\" is not a point of {parts} numbers");
        }
        return points.Length >= least ? points : Refuse($"\"{name}\" needs {least} points");

        float[][]? Refuse(string fault)
        {
            element.Fault(attribute, fault);
            foreach (var other in element.Attributes)
                other.IsRead = true; // the shape is left out before it comes to them
            return null;
        }
    }

    public Vector3 Colour(Element element, string name, Vector3 otherwise)
    {
        if (element.Take(name) is not { } attribute)
            return otherwise;
        if (Palette.TryGet(attribute.Value, out var colour))
            return colour;
        element.Fault(attribute, $"there is no colour \"{attribute.Value}\"");
        return otherwise;
    }

    /// <summary>The transforms of all copies of an element: around the vertical axis, in a row, mirrored.</summary>
    public IEnumerable<Place> Copies(Element element)
    {
        // As an iterator, this reads its attributes only once enumeration starts; Check must wait
        // until then.
        var own = new Place(
            new Vector3(Number(element, "x", 0), Number(element, "y", 0), Number(element, "z", 0)),
            Angles.Rotation(Number(element, "tilt", 0), Number(element, "heading", 0), -Number(element, "roll", 0)),
            Number(element, "scale", 1));
        if (!element.Has("around") && !element.Has("row") && !element.Has("mirror"))
        {
            yield return own;
            yield break;
        }
        int around = Whole(element, "around", 1, 1, MostCopies);
        float[] row = element.Has("row") ? Numbers(element, "row", 4) : [1, 0, 0, 0];
        string mirror = element.Text("mirror", "");
        bool inX = mirror.Contains('x'), inZ = mirror.Contains('z');
        for (int turn = 0; turn < around; turn++)
        {
            // A first number below 1 yields no copies.
            for (int step = 0; step < int.Min((int)row[0], MostCopies); step++)
            {
                // The float 360 keeps fractions of a degree: 4 around gives 0, 90, 180 and 270.
                var place = own
                    .Within(Place.At(step * row[1], step * row[2], step * row[3]))
                    .Within(Place.Turned(0, turn * 360f / around, 0));
                yield return place;
                if (inX)
                    yield return place.Within(Place.MirrorX);
                if (inZ)
                    yield return place.Within(Place.MirrorZ);
                if (inX && inZ)
                    yield return place.Within(Place.MirrorX).Within(Place.MirrorZ);
            }
        }
    }

    /// <summary>Chooses the value for the level: "4|6|8" is 4 at level 1, 6 at level 2 and 8 from there on.</summary>
    string AtLevel(string text)
    {
        if (!text.Contains('|'))
            return text;
        string[] parts = text.Split('|');
        // Levels below 1 use the first value.
        return parts[int.Clamp(level, 1, parts.Length) - 1];
    }

    /// <summary>
    /// The invariant culture makes "0.5" read alike everywhere. Infinity and NaN are refused, so
    /// they never reach the clamps and casts.
    /// </summary>
    static bool TryParse(string text, out float value) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out value) && float.IsFinite(value);
}
