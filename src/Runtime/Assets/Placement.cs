using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// The attributes that place an object. For all objects: x y z, heading tilt roll in degrees (clockwise, forward, to the right),
/// scale, layer, active. For interface elements: anchor, pivot, size, at, margin.
/// </summary>
static class Placement
{
    static readonly string[] placing =
        ["x", "y", "z", "heading", "tilt", "roll", "scale", "row", "around", "mirror", "from", "to", "spin", "rock"];

    public static void Read(Element element, SceneObject made)
    {
        if (element.Attributes.Count == 0)
            return;
        made.SetActive(element.Value("active", made.Active));
        if (element.Text("layer") is { } layer)
        {
            if (Layers.Find(layer) is >= 0 and int known)
                made.SetLayer(known);
            else
                element.Fault($"there is no layer \"{layer}\"");
        }
        if (element.IsPlaced)
        {
            foreach (string name in placing)
                element.Take(name);
            return;
        }
        if (made.Rect is null && (element.Has("size") || element.Has("anchor") || element.Has("at")))
            made.Attach(new UIRect());
        if (made.Rect is { } rect)
            ReadRect(element, rect);

        var place = made.LocalPosition;
        made.LocalPosition = new Vector3(
            element.Number("x", place.X), element.Number("y", place.Y), element.Number("z", place.Z));
        if (element.Has("heading") || element.Has("tilt") || element.Has("roll"))
            made.LocalRotation = Angles.Rotation(element.Number("tilt"), element.Number("heading"), -element.Number("roll"));
        made.LocalScale = element.Value("scale", made.LocalScale);
    }

    static void ReadRect(Element element, UIRect rect)
    {
        if (element.Take("anchor") is { } anchor)
        {
            if (ReadAnchor(anchor.Value) is var (min, max))
                (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (min, max, (min + max) / 2);
            else
                element.Fault(anchor, $"anchor=\"{anchor.Value}\" is no place in a rectangle");
        }
        rect.Pivot = element.Value("pivot", rect.Pivot);
        if (element.Has("size"))
            rect.SizeDelta = SayToLayout(rect, element.Value("size", rect.SizeDelta));
        rect.AnchoredPosition = element.Value("at", rect.AnchoredPosition);
        if (element.Has("margin"))
        {
            var margin = element.Value("margin", Vector4.Zero);
            rect.SetOffsets(new Vector2(margin.X, margin.Y), new Vector2(-margin.Z, -margin.W));
        }
    }

    /// <summary>
    /// Passes a size on to the layout group: in a row or a column, a size in the template takes precedence over the one that the
    /// element would request itself.
    /// </summary>
    static Vector2 SayToLayout(UIRect rect, Vector2 size)
    {
        if (rect.Object.Parent?.Get<LayoutGroup>() is null || rect.Object.Get<ILayoutElement>() is null)
            return size;
        if (rect.Object.Get<LayoutElement>() is not { } said)
            rect.Object.Attach(said = new LayoutElement());
        (said.PreferredWidth, said.PreferredHeight) = (size.X, size.Y);
        return size;
    }

    /// <summary>
    /// Reads an anchor: words such as "top left", "bottom" (which is centred), "fill", "fill top" (as wide as the parent), or two
    /// or four fractions of the parent's rectangle.
    /// </summary>
    static (Vector2 Min, Vector2 Max)? ReadAnchor(string text)
    {
        switch (Values.Numbers(text))
        {
            case [var x, var y]:
                return (new Vector2(x, y), new Vector2(x, y));
            case [var left, var bottom, var right, var top]:
                return (new Vector2(left, bottom), new Vector2(right, top));
        }
        float? across = null, up = null;
        bool fills = false;
        foreach (string word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            switch (word)
            {
                case "left" or "right":
                    across = word == "left" ? 0 : 1;
                    break;
                case "bottom" or "top":
                    up = word == "bottom" ? 0 : 1;
                    break;
                case "fill":
                    fills = true;
                    break;
                case not "center":
                    return null;
            }
        }
        return (
            new Vector2(across ?? (fills ? 0 : 0.5f), up ?? (fills ? 0 : 0.5f)),
            new Vector2(across ?? (fills ? 1 : 0.5f), up ?? (fills ? 1 : 0.5f)));
    }
}
