using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Finds room for short notices while a popup is open, whose title is where they would usually be.</summary>
static class NoticePlace
{
    const float Gap = 8;

    /// <summary>The lowest place for notices, as the anchored position of an element at the page's lower edge.</summary>
    public static readonly Vector2 Lowest = new(0, 2);

    /// <summary>The height from which a control is a card or a background, of which only the texts must stay visible.</summary>
    const float TallControl = 150;

    /// <summary>
    /// Raises notices above the buttons that many popups have at the lower edge. Where they cover no control, they stay.
    /// </summary>
    /// <param name="notices">The element that holds them at the lower edge of their page.</param>
    /// <param name="size">Their size together.</param>
    public static void Raise(UIRect notices, Vector2 size)
    {
        var page = notices.Object.Parent!.Get<UIRect>()!;
        var area = page.Rect;
        var place = new Rect(area.Center.X - size.X / 2, area.Y + notices.AnchoredPosition.Y, size.X, size.Y);
        foreach (var control in Controls(page).OrderBy(static control => control.Y))
        {
            if (control.Overlaps(place))
                place = place with { Y = control.Top + Gap };
        }
        notices.AnchoredPosition = Lowest with { Y = float.Min(place.Y, area.Top - size.Y) - area.Y };
    }

    /// <summary>The visible areas of all controls that lie on top.</summary>
    static IEnumerable<Rect> Controls(UIRect page)
    {
        var top = Director.ui.IsShow("ui_gamePopup") ? Director.ui.GetUI("ui_gamePopup") : Director.ui.topPopup;
        foreach (var control in top?.Object.GetAllInChildren<Selectable>() ?? [])
        {
            if (control is Slider { IsInteractable: false })
                continue; // it only shows a progress
            var own = control.Object.Get<UIRect>()!;
            var parts = own.Size.Y < TallControl ? [own] : control.Object.GetAllInChildren<Text>().ConvertAll(text => text.Rect);
            var view = control.Object.GetInParents<ScrollView>()?.Viewport ?? page;
            foreach (var part in parts)
            {
                var seen = AreaOf(part, page).Intersect(AreaOf(view, page));
                if (seen.Height > 0)
                    yield return seen;
            }
        }
    }

    static Rect AreaOf(UIRect element, UIRect page)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        element.GetWorldCorners(corners);
        return Rect.Between(page.Object.ToLocal(corners[0]).AsVector2(), page.Object.ToLocal(corners[2]).AsVector2());
    }
}
