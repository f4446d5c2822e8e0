using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The side from which an arrow points at an element of a page.</summary>
/// <param name="Angle">The angle of the arrow: 0 is from above, 180 from below.</param>
/// <param name="Distance">The distance from the element's middle to the arrow.</param>
readonly record struct ArrowApproach(float Angle, float Distance)
{
    const float Faint = 0.25f;

    /// <summary>The area that the arrow covers while it taps, if it comes from above.</summary>
    static readonly Rect Reach = new(-36, 14, 72, 106);

    /// <summary>Finds the side from which the arrow covers no texts, or else the fewest. The arrow stays in the window.</summary>
    /// <param name="canvas">The canvas of the pages.</param>
    /// <param name="target">The element at which the arrow points.</param>
    public static ArrowApproach Find(Canvas canvas, SceneObject target)
    {
        var middle = RectOf(canvas, target).Center;
        var control = RectOf(canvas, target.GetInParents<Selectable>()?.Object ?? target);
        var (window, words) = (canvas.Rect.Rect, WordsAround(canvas, target));
        ReadOnlySpan<ArrowApproach> all =
        [
            new(0, 0), new(0, control.Top - middle.Y), new(180, 0), new(180, middle.Y - control.Y),
            new(270, control.Right - middle.X), new(90, middle.X - control.X),
        ];
        var (best, fewest) = (all[0], int.MaxValue);
        foreach (var approach in all)
        {
            var covered = approach.Covers(middle);
            bool isSeen = window.Contains(covered.Min) && window.Contains(covered.Max);
            if (isSeen && words.Count(covered.Overlaps) is var count && count < fewest)
                (best, fewest) = (approach, count);
        }
        return best;
    }

    Rect Covers(Vector2 middle)
    {
        var (near, far, half) = (Distance + Reach.Y, Distance + Reach.Top, Reach.Width / 2);
        return Angle switch
        {
            0 => new Rect(middle.X - half, middle.Y + near, 2 * half, far - near),
            180 => new Rect(middle.X - half, middle.Y - far, 2 * half, far - near),
            270 => new Rect(middle.X + near, middle.Y - half, far - near, 2 * half),
            _ => new Rect(middle.X - far, middle.Y - half, far - near, 2 * half),
        };
    }

    /// <summary>The areas of the texts on the target's page.</summary>
    static List<Rect> WordsAround(Canvas canvas, SceneObject target)
    {
        var page = target;
        while (page.Parent is { } above && page.Get<UIBase>() is not { layerData: not null })
            page = above;
        var words = new List<Rect>();
        foreach (var text in page.GetAllInChildren<Text>())
        {
            var written = ToCanvas(canvas, text.Object, text.Written);
            if (written.Width > 0 && text.Colour.A * canvas.SeenAt(text, written.Center) > Faint)
                words.Add(written);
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
