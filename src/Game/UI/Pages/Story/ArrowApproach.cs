using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>How an arrow points at an element of a page.</summary>
/// <param name="Angle">The angle of the arrow: 0 is from above, 180 from below.</param>
/// <param name="Spot">The middle of the ripple, from the middle of the element.</param>
/// <param name="Gap">How much further than usual the arrow stands away from the ripple.</param>
readonly record struct ArrowApproach(float Angle, Vector2 Spot, float Gap)
{
    const float Faint = 0.25f;

    /// <summary>The grid of places that are tried for the ripple: their distance, and their number along each side.</summary>
    const int Step = 7, Columns = 45, Rows = 7;

    /// <summary>The detour that the arrow takes to leave one square unit of text free.</summary>
    const float WorthOfText = 5;

    /// <summary>The distance from the ripple to the end of the shaft, with the largest gap.</summary>
    const float Reach = 172;

    /// <summary>
    /// The areas that are covered while the arrow taps: the ripple, and the arrow from its tip to the end of its shaft. The gap
    /// moves only the arrow.
    /// </summary>
    static readonly (float Near, float Far, float Half, bool IsArrow)[] parts =
        [(-20, 20, 20, false), (20, 38, 18, true), (38, 78, 35, true), (78, 112, 17, true)];

    /// <summary>The angles and gaps that are tried, the best first.</summary>
    static readonly float[] angles = [0, 180, 270, 90], gaps = [0, 20, 40, 60];

    /// <summary>
    /// How much worse this is than an arrow right above the element's middle. It is worse still if the arrow covers the middle.
    /// </summary>
    float Detour => Spot.Length() + float.Max(0, -Vector2.Dot(Spot, Away)) + 3 * Gap + (Angle == 0 ? 0 : 25);

    /// <summary>The direction from the ripple to the arrow.</summary>
    Vector2 Away => Angle switch { 0 => Vector2.UnitY, 180 => -Vector2.UnitY, 270 => Vector2.UnitX, _ => -Vector2.UnitX };

    /// <summary>
    /// Finds the approach that covers no texts, or else the least of them. The ripple stays on the control that is to be pressed,
    /// and the arrow in the window.
    /// </summary>
    /// <param name="canvas">The canvas of the pages.</param>
    /// <param name="target">The element at which the arrow points.</param>
    /// <param name="present">An approach that is kept as long as it covers no texts.</param>
    public static ArrowApproach Find(Canvas canvas, SceneObject target, ArrowApproach? present)
    {
        var middle = RectOf(canvas, target).Center;
        var control = RectOf(canvas, target.GetInParents<Selectable>()?.Object ?? target);
        var (window, words) = (canvas.Rect.Rect, WordsAround(canvas, control));
        if (present is { } kept && kept.Fits(middle, control, window) && kept.Covered(middle, words, 0) == 0)
            return kept;
        var (best, least) = (default(ArrowApproach), float.MaxValue);
        foreach (float angle in angles)
        {
            foreach (float gap in gaps)
            {
                for (int place = 0; place < Columns * Rows; place++)
                {
                    var spot = new Vector2(FromMiddle(place / Rows), FromMiddle(place % Rows)) * Step;
                    var approach = new ArrowApproach(angle, spot, gap);
                    float detour = approach.Detour;
                    if (detour >= least || !approach.Fits(middle, control, window))
                        continue;
                    float cost = detour + WorthOfText * approach.Covered(middle, words, (least - detour) / WorthOfText);
                    if (cost < least)
                        (best, least) = (approach, cost);
                }
            }
        }
        return best;
    }

    /// <summary>Counts from the middle outwards: 0, -1, 1, -2, 2 and so on. So a good place is found early.</summary>
    static int FromMiddle(int number) => number % 2 == 0 ? number / 2 : -(number + 1) / 2;

    bool Fits(Vector2 middle, Rect control, Rect window)
    {
        var end = PartAt(middle, parts[^1]);
        return (Spot == default || control.Contains(middle + Spot)) && window.Contains(end.Min) && window.Contains(end.Max);
    }

    /// <summary>The area of words that is covered. It is only added up until it passes a limit.</summary>
    float Covered(Vector2 middle, List<Rect> words, float limit)
    {
        float area = 0;
        foreach (var part in parts)
        {
            var place = PartAt(middle, part);
            foreach (var word in words)
            {
                var hidden = word.Intersect(place).Size;
                area += hidden.X * hidden.Y;
                if (area > limit)
                    return area;
            }
        }
        return area;
    }

    Rect PartAt(Vector2 middle, (float Near, float Far, float Half, bool IsArrow) part)
    {
        var start = middle + Spot + Away * (part.IsArrow ? Gap : 0);
        var side = new Vector2(Away.Y, Away.X) * part.Half;
        var (near, far) = (start + Away * part.Near - side, start + Away * part.Far + side);
        return Rect.Between(Vector2.Min(near, far), Vector2.Max(near, far));
    }

    /// <summary>The areas of the texts that can be read within the arrow's reach of a control.</summary>
    static List<Rect> WordsAround(Canvas canvas, Rect control)
    {
        var reach = Rect.Between(control.Min - new Vector2(Reach), control.Max + new Vector2(Reach));
        var words = new List<Rect>();
        foreach (var graphic in canvas.Graphics)
        {
            if (graphic is not Text text || !RectOf(canvas, text.Object).Overlaps(reach))
                continue;
            var word = ToCanvas(canvas, text.Object, text.Written);
            if (word.Width > 0 && text.Colour.A * canvas.SeenAt(text, word.Center) > Faint
                && !canvas.IsCovered(canvas.ToScreen(word.Center), text.Depth))
                words.Add(word);
        }
        return words;
    }

    static Rect RectOf(Canvas canvas, SceneObject element) => ToCanvas(canvas, element, element.Get<UIRect>()?.Rect ?? default);

    static Rect ToCanvas(Canvas canvas, SceneObject element, Rect part)
    {
        var low = canvas.Object.ToLocal(element.ToWorld(new Vector3(part.Min, 0)));
        var high = canvas.Object.ToLocal(element.ToWorld(new Vector3(part.Max, 0)));
        return new Rect(low.X, low.Y, high.X - low.X, high.Y - low.Y);
    }
}
