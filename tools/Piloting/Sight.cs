using System.Numerics;
using System.Text;
using Orvo.Runtime;

namespace Orvo.Piloting;

/// <summary>Finds what a person sees of the interface: texts that can be read, and places that nothing covers.</summary>
sealed class Sight(Stage stage)
{
    const float Faint = 0.25f;

    readonly List<PointerHit> hits = [];

    /// <summary>
    /// The visible text that equals the one sought, or else one that contains it; texts of controls come first. Null for none.
    /// </summary>
    public Text? Find(string sought) => FindUnseen(sought)
        .OrderBy(text => Readable(text) != sought)
        .ThenBy(text => FindPress(text.Object, out _) is null) // of equals, one that can be pressed
        .FirstOrDefault(IsSeen);

    /// <summary>All texts that contain the one sought, whether they can be seen or not.</summary>
    public IEnumerable<Text> FindUnseen(string sought) =>
        AllTexts().Where(text => Readable(text).Contains(sought, StringComparison.Ordinal));

    /// <summary>Everything that can be read on the screen, for the message of a step that has failed.</summary>
    public string Describe()
    {
        var seen = AllTexts().Where(IsSeen).Select(text => $"\"{Readable(text)}\"").Distinct().ToList();
        return seen.Count == 0 ? "Nothing can be read on the screen." : $"On the screen: {string.Join(", ", seen)}.";
    }

    /// <summary>
    /// A point of the window, from its lower left, where a press reaches the control that an element belongs to; null and the
    /// reason where there is none.
    /// </summary>
    public Vector2? FindPress(SceneObject element, out string reason)
    {
        reason = "it cannot be seen";
        if (Pointers.FindControl(element) is not { } taker)
        {
            reason = "there is nothing to click";
            return null;
        }
        if (element.Get<UIRect>() is null || Canvas.Above(element) is not { } canvas)
            return null;
        var pointers = stage.Parts.Get<Pointers>();
        foreach (var point in Points(element, canvas))
        {
            if (!IsInWindow(point))
                continue;
            pointers.FindAll(pointers.MakeEvent(point), hits);
            var top = hits.Count == 0 ? null : hits[0].Object;
            if (Pointers.FindControl(top) != taker)
            {
                reason = top is null ? "pointers go through it" : $"{top.Path} covers it";
                continue;
            }
            if (taker.Get<Selectable>() is not { IsUsable: false })
                return point;
            reason = "it is switched off";
        }
        return null;
    }

    /// <summary>
    /// A point of the window where a press reaches an object of the 3D scene: the middle of its ground, or a place around that.
    /// </summary>
    public Vector2? FindPress(SceneObject thing, Camera eye)
    {
        var pointers = stage.Parts.Get<Pointers>();
        (float, float)[] around = [(0, 0), (-0.4f, -0.4f), (-1, 0), (0, -1), (1, 0), (0, 1), (-1.5f, -1.5f), (1.5f, 1.5f)];
        foreach (var (x, z) in around)
        {
            var point = ToScreen(eye, thing.Position + new Vector3(x, 0, z));
            if (!IsInWindow(point))
                continue;
            pointers.FindAll(pointers.MakeEvent(point), hits);
            if (hits.Count > 0 && Pointers.FindControl(hits[0].Object) == thing)
                return point;
        }
        return null;
    }

    /// <summary>A point of the window, from its lower left, where the wheel turns a list; null if something covers it.</summary>
    public Vector2? FindHold(ScrollView list)
    {
        if (Canvas.Above(list.Object) is not { } canvas)
            return null;
        var pointers = stage.Parts.Get<Pointers>();
        foreach (var point in Points(list.Viewport.Object, canvas))
        {
            pointers.FindAll(pointers.MakeEvent(point), hits);
            if (hits.Count > 0 && hits[0].Object?.GetInParents<ScrollView>() == list)
                return point;
        }
        return null;
    }

    /// <summary>How far an element lies above the visible part of its list, or below it if negative.</summary>
    public static float WayTo(SceneObject element, ScrollView list)
    {
        var (own, view) = (element.Get<UIRect>()!.Rect, list.Viewport.Rect);
        float above = Height(own.Top) - view.Top, below = Height(own.Y) - view.Y;
        return above > 0 ? above : below < 0 ? below : 0;

        float Height(float y) => list.Viewport.Object.ToLocal(element.ToWorld(new Vector3(0, y, 0))).Y;
    }

    /// <summary>Whether a press at a point of the window meets no page.</summary>
    public bool IsOpenGround(Vector2 point)
    {
        var pointers = stage.Parts.Get<Pointers>();
        pointers.FindAll(pointers.MakeEvent(point), hits);
        return IsInWindow(point) && hits.Count == 0;
    }

    /// <summary>Whether a press at a point of the window goes to a page.</summary>
    public bool IsUnderPage(Vector2 point) => !IsOpenGround(point) && hits.Exists(static hit => hit.Graphic is not null);

    /// <summary>The point of the window at which a place of the world is seen, from its lower left.</summary>
    public Vector2 ToScreen(Camera eye, Vector3 place) => eye.WorldToScreenPoint(place).AsVector2();

    /// <summary>The text without its markup tags, and with plain spaces in place of no-break ones.</summary>
    public static string Readable(Text text)
    {
        string value = text.Value.Replace('\u00a0', ' ');
        if (!text.HasTags || !value.Contains('<'))
            return value.Trim();
        var plain = new StringBuilder();
        bool isTag = false;
        foreach (char letter in value)
        {
            if (letter is '<' or '>')
                isTag = letter == '<';
            else if (!isTag)
                plain.Append(letter);
        }
        return plain.ToString().Trim();
    }

    /// <summary>All texts that are not empty, in drawing order, hidden ones too.</summary>
    List<Text> AllTexts()
    {
        var texts = new List<Text>();
        foreach (var canvas in stage.Parts.Get<Canvases>().All)
            texts.AddRange(canvas.Graphics.OfType<Text>().Where(text => Readable(text).Length > 0));
        return texts;
    }

    Vector2 Size => stage.Parts.Get<Display>().Size;

    bool IsSeen(Text text)
    {
        if (text.Canvas is not { } canvas)
            return false;
        foreach (var point in Points(text.Object, canvas))
        {
            if (IsInWindow(point) && text.Colour.A * canvas.SeenAt(text, Within(canvas, point)) > Faint
                && !IsCovered(text, canvas, point))
                return true;
        }
        return false;
    }

    /// <summary>Whether an opaque image covers the text at a point of the window.</summary>
    bool IsCovered(Text text, Canvas canvas, Vector2 point)
    {
        bool isAbove = false;
        foreach (var other in stage.Parts.Get<Canvases>().All)
        {
            isAbove |= other == canvas;
            if (!(other.IsInWorld == canvas.IsInWorld ? isAbove : canvas.IsInWorld))
                continue; // canvases on the screen lie above those in the world
            if (other.IsCovered(point, other == canvas ? text.Depth : -1))
                return true;
        }
        return false;
    }

    /// <summary>A point of the window in a canvas's coordinates, for its masks. Canvases in the world have no masks.</summary>
    static Vector2 Within(Canvas canvas, Vector2 point) => canvas.IsInWorld ? default : canvas.FromScreen(point);

    bool IsInWindow(Vector2 point) => point.X >= 0 && point.Y >= 0 && point.X < Size.X && point.Y < Size.Y;

    /// <summary>The middle of an element and places around it, in the window from its lower left.</summary>
    IEnumerable<Vector2> Points(SceneObject element, Canvas canvas)
    {
        var rect = element.Get<UIRect>()!.Rect;
        foreach (var (x, y) in ((float, float)[])[(0.5f, 0.5f), (0.25f, 0.5f), (0.75f, 0.5f), (0.5f, 0.25f), (0.5f, 0.75f)])
        {
            var place = element.ToWorld(new Vector3(rect.X + rect.Width * x, rect.Y + rect.Height * y, 0));
            if (!canvas.IsInWorld)
            {
                var there = canvas.Object.ToLocal(place);
                yield return canvas.ToScreen(new Vector2(there.X, there.Y));
            }
            else if (stage.Parts.Get<ScenePicture>().Eye?.WorldToScreenPoint(place) is { Z: > 0 } seen)
            {
                yield return new Vector2(seen.X, seen.Y);
            }
        }
    }
}
