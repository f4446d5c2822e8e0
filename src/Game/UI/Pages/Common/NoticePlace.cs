using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Finds room for short notices while a popup is open, whose title is where they would usually be.</summary>
static class NoticePlace
{
    /// <summary>The distance of notices from the page's lower edge, and from a control below them.</summary>
    const float Margin = 2, Gap = 8;

    /// <summary>The height from which a control is a card or a background, of which only the texts must stay visible.</summary>
    const float TallControl = 150;

    /// <summary>The height of a page's title and of the resources beside it.</summary>
    const float Header = 72;

    /// <summary>
    /// Puts notices at the lower edge, or above the buttons that many popups have there. If they fit nowhere below the header,
    /// they may cover the rows of a list.
    /// </summary>
    /// <param name="notices">The element that holds them at the lower edge of their page.</param>
    /// <param name="size">Their size together.</param>
    public static void Arrange(UIRect notices, Vector2 size)
    {
        var page = notices.Object.Parent!.Get<UIRect>()!;
        var area = page.Rect;
        var lowest = new Rect(area.Center.X - size.X / 2, area.Y + Margin, size.X, size.Y);
        var controls = Controls(page).OrderBy(static control => control.Area.Y).ToList();
        float free = FindRoom(controls, lowest);
        if (free + size.Y > area.Top - Header)
            free = FindRoom(controls.Where(static control => !control.IsInList), lowest);
        notices.AnchoredPosition = new Vector2(0, float.Min(free, area.Top - size.Y) - area.Y);
    }

    static float FindRoom(IEnumerable<(Rect Area, bool IsInList)> controls, Rect place)
    {
        foreach (var (control, _) in controls)
        {
            if (control.Overlaps(place))
                place = place with { Y = control.Top + Gap };
        }
        return place.Y;
    }

    /// <summary>
    /// The visible areas of all controls that lie on top. One in a list has all the places to which it can be scrolled, so that
    /// notices rest meanwhile.
    /// </summary>
    static IEnumerable<(Rect Area, bool IsInList)> Controls(UIRect page)
    {
        var top = Director.ui.IsShow("ui_gamePopup") ? Director.ui.GetUI("ui_gamePopup") : Director.ui.topPopup;
        foreach (var control in top?.Object.GetAllInChildren<Selectable>() ?? [])
        {
            if (control is Slider { IsInteractable: false })
                continue; // it only shows a progress
            var own = control.Object.Get<UIRect>()!;
            var parts = own.Size.Y < TallControl ? [own] : control.Object.GetAllInChildren<Text>().ConvertAll(text => text.Rect);
            var list = control.Object.GetInParents<ScrollView>();
            var view = AreaOf(list?.Viewport ?? page, page);
            foreach (var part in parts)
            {
                var seen = AreaOf(part, page).Intersect(view);
                if (seen.Height <= 0)
                    continue;
                if (list is { Vertical: true, CanScroll: true })
                    seen = seen with { Y = view.Y, Height = view.Height };
                yield return (seen, list is not null);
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
