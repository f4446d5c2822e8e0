using System.Numerics;
using static Orvo.Runtime.InterfaceWords;

namespace Orvo.Runtime;

/// <summary>The template elements for lists, layout groups and other containers.</summary>
static class ControlWords
{
    public static void Add(Assets assets)
    {
        assets.AddAttribute("flex", SetFlex);
        assets.AddElement("area", static (reader, element, parent) => MakeArea(reader, element, parent));
        assets.AddElement("grid", MakeGrid);
        assets.AddElement("scroll", MakeScroll);
    }

    /// <summary>Sets the element's share of the remaining room in a row or a column.</summary>
    static void SetFlex(TemplateReader reader, Element element, SceneObject made, string text)
    {
        if (Values.Numbers(text) is not [var share])
        {
            element.Fault($"flex=\"{text}\" is no number");
            return;
        }
        var said = made.Get<LayoutElement>() ?? Attach<LayoutElement>(made);
        if (made.Parent?.Get<VerticalLayoutGroup>() is not null)
            said.FlexibleHeight = share;
        else
            said.FlexibleWidth = share;
    }

    /// <summary>Creates an invisible button, for whole cards and pictures.</summary>
    static SceneObject MakeArea(TemplateReader reader, Element element, SceneObject parent)
    {
        var made = reader.MakeUI(element, parent);
        made.Rect!.Fill();
        Attach<HitArea>(made);
        reader.MakeControl<Button>(element, made);
        return made;
    }

    static SceneObject MakeGrid(TemplateReader reader, Element element, SceneObject parent)
    {
        var made = reader.MakeUI(element, parent);
        Attach<GridLayoutGroup>(made).Spacing = new Vector2(16);
        return made;
    }

    /// <summary>
    /// Creates a scroll view. If it contains only a row, column or grid, that is the content, with the length that it needs.
    /// Otherwise the elements are in a content of their own, whose length is set by code. It scrolls vertically, or horizontally
    /// with sideways="yes". The scroll bar is at the edge, with a gap; onDark="yes" makes it light for dark backgrounds.
    /// </summary>
    static SceneObject MakeScroll(TemplateReader reader, Element element, SceneObject parent)
    {
        const float bar = 8;
        bool isSideways = element.Value("sideways", false), hasBar = element.Value("bar", true);
        string tone = element.Value("onDark", false) ? "OnDark" : "";
        float kept = hasBar ? bar + element.Number("gap", 8) : 0;
        var made = reader.MakeUI(element, parent);
        Attach<HitArea>(made);
        var viewport = reader.Make("viewport", made);
        viewport.Rect!.Fill(0, isSideways ? kept : 0, isSideways ? 0 : kept);
        Attach<Mask>(viewport).Radius = element.Number("radius");

        bool isAlone = element.Children is [{ Name: "row" or "column" or "grid" }];
        var content = isAlone ? viewport : reader.Make("content", viewport);
        var view = reader.MakeControl<ScrollView>(element, made);
        reader.ReadChildren(element, content);
        if (isAlone && viewport.Children.Count > 0)
        {
            content = viewport.Children[0];
            var fitter = Attach<SizeFitter>(content);
            (fitter.Width, fitter.Height) = (isSideways, !isSideways);
        }
        var rect = content.Rect!;
        (rect.AnchorMin, rect.AnchorMax) = isSideways ? (Vector2.Zero, Vector2.UnitY) : (Vector2.UnitY, Vector2.One);
        rect.Pivot = isSideways ? new Vector2(0, 0.5f) : new Vector2(0.5f, 1);
        rect.SizeDelta = rect.AnchoredPosition = Vector2.Zero;

        (view.Viewport, view.Content) = (viewport.Rect, rect);
        (view.Horizontal, view.Vertical) = (isSideways, !isSideways);
        if (hasBar && isSideways)
            view.HorizontalBar = MakeBar(reader, made, Vector2.Zero, Vector2.UnitX, new Vector2(0, bar), tone);
        else if (hasBar)
            view.VerticalBar = MakeBar(reader, made, Vector2.UnitX, Vector2.One, new Vector2(bar, 0), tone);
        return made;
    }

    static ScrollBar MakeBar(TemplateReader reader, SceneObject scroll, Vector2 from, Vector2 to, Vector2 size, string tone)
    {
        var track = reader.Make("bar", scroll);
        (track.Rect!.AnchorMin, track.Rect.AnchorMax, track.Rect.Pivot) = (from, to, from);
        (track.Rect.SizeDelta, track.Rect.AnchoredPosition) = (size, Vector2.Zero);
        Attach<Image>(track).Skin = "scrollTrack" + tone;
        var thumb = reader.Make("thumb", track);
        thumb.Rect!.Fill();
        Attach<Image>(thumb).Skin = "scrollThumb" + tone;
        var bar = Attach<ScrollBar>(track);
        bar.Thumb = thumb.Rect;
        return bar;
    }
}
