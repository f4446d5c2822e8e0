/*
 * Teaches the template reader the elements of the interface, such as panels, buttons, tabs and
 * fields, and two attributes for position and tone. Add hands the makers to the assets; a maker
 * then gets the reader, the template element and the parent, and returns the scene object it made.
 * Makers start from reader.MakeUI or MakeImage, attach images, texts and layout groups through
 * Attach, and give the control the parts it has to move or recolour. Looks come from the Styles of
 * the current stage, which must therefore be there when a template is read. Toggles depend on
 * their parent: MakeTabs and MakeChips leave components on it by which MakeToggle and MakeTab
 * recognise it.
 */
using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// The template elements of the interface. Their look comes from the style file; an element sets only what differs.
/// </summary>
static class InterfaceWords
{
    public static void Add(Assets assets)
    {
        // A name that the styles do not know gives null instead of some default colour, so the
        // caller can tell the two apart.
        assets.FindColour = static name => Styles.TryReadColour(name, out var colour) ? colour : null;
        assets.AddAttribute("place", Place);
        assets.AddAttribute("tone", SetTone);
        // Panels and images share a maker and differ in the skin used without a style attribute:
        // "panel" for the one, none for the other.
        assets.AddElement("panel", static (reader, element, parent) => MakeImage(reader, element, parent, "panel"));
        assets.AddElement("image", static (reader, element, parent) => MakeImage(reader, element, parent, ""));
        assets.AddElement("icon", MakeIcon);
        assets.AddElement("text", MakeText);
        assets.AddElement("gauge", MakeGauge);
        assets.AddElement("button", MakeButton);
        assets.AddElement("badge", MakeBadge);
        assets.AddElement("toggle", MakeToggle);
        assets.AddElement("tabs", MakeTabs);
        assets.AddElement("chips", MakeChips);
        assets.AddElement("slider", MakeSlider);
        assets.AddElement("field", MakeField);
        // The type argument decides the direction; MakeLine also derives the alignment from it.
        assets.AddElement("row", static (reader, element, parent) => MakeLine<HorizontalLayoutGroup>(reader, element, parent));
        assets.AddElement("column", static (reader, element, parent) => MakeLine<VerticalLayoutGroup>(reader, element, parent));
    }

    /// <summary>
    /// Looked up at every use instead of being kept in a static field, so the styles are those of
    /// the stage that is current at that moment.
    /// </summary>
    static Styles Styles => Stage.Current.Parts.Get<Styles>();

    /// <summary>A log that reports missing styles as faults of the element.</summary>
    static Log Complaints(Element element) => new() { Listener = element.Fault };

    /// <summary>
    /// Sets the position and size from "x y width height", with x and y counted inwards from the corner or edge to which the
    /// element is anchored: the upper left unless an anchor is given.
    /// </summary>
    static void Place(TemplateReader reader, Element element, SceneObject made, string text)
    {
        // The pattern accepts exactly four numbers. With "10 20 30", or on an object without a
        // rectangle, a fault is reported and nothing is changed.
        if (made.Rect is not { } rect || Values.Numbers(text) is not [var x, var y, var width, var height])
        {
            element.Fault($"place=\"{text}\" wants an interface element and four numbers");
            return;
        }
        // Anchors and pivot go to the upper left together, so that the position below is the
        // distance between the two upper left corners. With an anchor attribute they are left
        // alone.
        if (!element.Has("anchor"))
            rect.AnchorMin = rect.AnchorMax = rect.Pivot = new Vector2(0, 1);
        rect.SetSize(new Vector2(width, height));
        // Y grows upwards, so values counted inwards from the right or the top edge must be
        // negated. "10 20 100 50" gives (10, -20) at the upper left, and (-10, 20) at the lower
        // right. Centred anchors keep the signs as written.
        rect.AnchoredPosition = new Vector2(rect.AnchorMin.X == 1 ? -x : x, rect.AnchorMin.Y == 1 ? -y : y);
    }

    /// <summary>Sets the tone of an image: "plain", "grey", "pale" or "silhouette".</summary>
    static void SetTone(TemplateReader reader, Element element, SceneObject made, string text)
    {
        // Both the graphic and a material of that name must be found; otherwise the graphic keeps
        // the material it has.
        if (made.Get<Graphic>() is { } graphic && Stage.Current.Parts.Get<UIMaterials>().Find(text) is { } material)
            graphic.Material = material;
        else
            element.Fault($"tone=\"{text}\" wants a picture, and to be plain, grey, pale or silhouette");
    }

    /// <summary>
    /// Returns the component after attaching it, so callers set its properties while it already
    /// belongs to its object.
    /// </summary>
    internal static T Attach<T>(SceneObject made) where T : Component, new()
    {
        var component = new T();
        made.Attach(component);
        return component;
    }

    /// <summary>
    /// The skin named by the style attribute wins over the usual one. Other makers build on this
    /// and fetch the image again with Get.
    /// </summary>
    static SceneObject MakeImage(TemplateReader reader, Element element, SceneObject parent, string usual)
    {
        string skin = element.Text("style", usual);
        var made = reader.MakeUI(element, parent);
        var image = Attach<Image>(made);
        image.Skin = skin;
        // The result is dropped: the call is made for its complaint, which names the template
        // element if the skin is missing. An empty skin is a legal choice and is not looked up.
        if (skin != "")
            Styles.Skin(skin, Complaints(element));
        return made;
    }

    /// <summary>Creates an icon: a sprite that keeps its proportions and lets pointers through.</summary>
    static SceneObject MakeIcon(TemplateReader reader, Element element, SceneObject parent)
    {
        var made = reader.MakeUI(element, parent);
        AddIcon(made, 28);
        return made;
    }

    /// <summary>
    /// Makes the object square and adds the image, but leaves the sprite to the caller. The object
    /// needs a rectangle. As the image is no target, a press on it reaches the control beneath.
    /// </summary>
    static Image AddIcon(SceneObject made, float size)
    {
        made.Rect!.SetSize(new Vector2(size));
        var image = Attach<Image>(made);
        image.KeepsAspect = true;
        image.IsTarget = false;
        return image;
    }

    /// <summary>
    /// Without a style attribute the text is set in "body".
    /// </summary>
    static SceneObject MakeText(TemplateReader reader, Element element, SceneObject parent)
    {
        var made = reader.MakeUI(element, parent);
        AddText(made, element, element.Text("style", "body"));
        return made;
    }

    /// <summary>
    /// Also used for labels that a maker adds itself; the element is passed along so that a missing
    /// style is reported where the template can be corrected. Apply comes first, and callers change
    /// colour, alignment or wrapping afterwards, or the style would overwrite them.
    /// </summary>
    static Text AddText(SceneObject made, Element element, string style)
    {
        var text = Attach<Text>(made);
        text.Apply(Styles.Text(style, Complaints(element)));
        text.IsTarget = false;
        return text;
    }

    /// <summary>Creates a gauge: a bar that is filled from the left.</summary>
    static SceneObject MakeGauge(TemplateReader reader, Element element, SceneObject parent)
    {
        var made = MakeImage(reader, element, parent, "progress");
        var image = made.Get<Image>()!;
        // The image's own skin is the filled part, "progress" by default; the track is named
        // separately.
        image.Track = "track";
        image.FillMode = FillMode.FromLeft;
        return made;
    }

    /// <summary>
    /// Creates a button with style="primary small" icon="coin" text="..." or key="...". Icon and label are centred.
    /// </summary>
    static SceneObject MakeButton(TemplateReader reader, Element element, SceneObject parent)
    {
        string style = element.Text("style", "quiet");
        // The usual skin must be the same "quiet" as in the line above, or the image and the label
        // colour would come from different skins.
        var made = MakeImage(reader, element, parent, "quiet");
        var complaints = Complaints(element);
        // What follows the first space names the measures, while the skin is looked up by the
        // whole style. In "primary small" the space is at 7, so the measures are those of "small";
        // "primary" alone asks for the measures named "".
        int space = style.IndexOf(' ');
        var measures = Styles.Button(space < 0 ? "" : style[(space + 1)..], complaints);
        var skin = Styles.Skin(style, complaints);
        reader.MakeControl<Button>(element, made);
        made.Rect!.SetSize(new Vector2(160, measures.Height));
        Attach<ContentSize>(made);

        var content = reader.Make("content", made);
        content.Rect!.Fill(measures.Padding, measures.Edge, measures.Padding);
        var row = Attach<HorizontalLayoutGroup>(content);
        row.Spacing = measures.Gap;
        row.Alignment = new Vector2(0.5f);
        // A skin without a disabled state keeps its normal text colour when the button is
        // disabled.
        Attach<ButtonContent>(content).DisabledText = skin.Disabled?.Text ?? skin.Text;
        // The icon goes to the sprite of a child image, since the button's own image carries the
        // skin. Its size comes from the measures unless iconSize is given.
        if (element.Take("icon") is { } icon)
        {
            var picture = reader.Make("icon", content);
            reader.Set(element, icon, AddIcon(picture, element.Number("iconSize", measures.Icon)), "sprite");
        }
        // A button with neither text nor key gets no label, so an icon stands alone in the row and
        // is centred by itself.
        if (element.Has("text") || element.Has("key"))
        {
            var label = AddText(reader.Make("label", content), element, measures.Text);
            // Replaces the colour that AddText took from the text style, as the label has to suit
            // the skin behind it.
            label.Colour = skin.Text;
            label.Align = HorizontalAlign.Center;
            label.Wraps = false;
        }
        reader.ReadChildren(element, content, made);
        return made;
    }

    /// <summary>Creates a badge: a number on a corner, as wide as necessary.</summary>
    static SceneObject MakeBadge(TemplateReader reader, Element element, SceneObject parent)
    {
        var made = MakeImage(reader, element, parent, "badge");
        made.Get<Image>()!.IsTarget = false;
        made.Rect!.SetSize(new Vector2(26));
        var row = Attach<HorizontalLayoutGroup>(made);
        row.Padding = new LayoutPadding(8, 8, 0, 0);
        row.Alignment = new Vector2(0.5f);
        // The fitter below follows the content in width only, and the height stays 26. With 8 of
        // padding on both sides, a label 20 wide asks for 36, while one 6 wide asks for 22 and is
        // held at 26.
        Attach<LayoutElement>(made).MinWidth = 26;
        var fitter = Attach<SizeFitter>(made);
        (fitter.Width, fitter.Height) = (true, false);
        var label = AddText(reader.Make("label", made), element, "badge");
        label.Colour = Styles.Skin("badge", Complaints(element)).Text;
        return made;
    }

    /// <summary>
    /// Creates a toggle: a switch, or with style="box" a check box. A box can have words beside it, which belong to it.
    /// </summary>
    static SceneObject MakeToggle(TemplateReader reader, Element element, SceneObject parent)
    {
        // Inside tabs or chips the same template word makes a tab. The direct parent must have
        // both components; a toggle group without a horizontal row still gets ordinary toggles.
        if (parent.Get<ToggleGroup>() is not null && parent.Get<HorizontalLayoutGroup>() is not null)
            return MakeTab(reader, element, parent);
        // Any style other than "box" gives a switch.
        bool isBox = element.Text("style", "switch") == "box";
        var made = reader.MakeUI(element, parent);
        made.Rect!.SetSize(isBox ? new Vector2(40) : new Vector2(80, 44));
        Attach<HitArea>(made);
        Toggle toggle = isBox ? reader.MakeControl<Toggle>(element, made) : reader.MakeControl<Switch>(element, made);
        // With words, the faces go on a separate square at the left, because they fill whatever
        // they are put on; otherwise the toggle itself is that square.
        var body = isBox && (element.Has("text") || element.Has("key")) ? AddWords(reader, element, made) : made;
        toggle.OnPart = MakeFace(reader, body, "on", isBox ? "tickedBox" : "switchOn");
        toggle.OffPart = MakeFace(reader, body, "off", isBox ? "box" : "switchOff");
        // The holder carries the check mark. On a box it is the "on" face, so the mark appears and
        // vanishes with it. On a switch it is the knob, and Switch shows or hides the mark through
        // its Check.
        var holder = toggle.OnPart;
        if (toggle is Switch sliding)
        {
            holder = reader.Make("knob", made);
            holder.Rect!.SetSize(new Vector2(40));
            var knob = Attach<Image>(holder);
            (knob.Skin, knob.IsTarget) = ("knob", false);
            // No position is set here, because Switch moves the knob by its anchors when it is
            // enabled and while it slides.
            sliding.Knob = holder.Rect;
        }
        var check = reader.Make("check", holder);
        AddIcon(check, isBox ? 28 : 20).Sprite = reader.FindAsset<Sprite>("check");
        if (toggle is Switch marked)
            marked.Check = check;
        return made;
    }

    /// <summary>Writes the words of a check box beside it. Returns the element for the box itself.</summary>
    static SceneObject AddWords(TemplateReader reader, Element element, SceneObject made)
    {
        // The words start 40 + 12 = 52 from the left. The 40 has to agree with the size that
        // MakeToggle gives a box.
        const float box = 40, gap = 12;
        var label = reader.Make("label", made);
        label.Rect!.Fill(box + gap);
        AddText(label, element, "value");
        var body = reader.Make("box", made);
        body.Rect!.AnchorMin = body.Rect.AnchorMax = body.Rect.Pivot = new Vector2(0, 0.5f);
        body.Rect.SetSize(new Vector2(box));
        return body;
    }

    /// <summary>Creates a skin over the whole of an element, which can be switched on and off.</summary>
    static SceneObject MakeFace(TemplateReader reader, SceneObject made, string name, string skin)
    {
        // The name is that of the child object; the face stretches with its parent and needs no
        // size.
        var face = reader.Make(name, made);
        face.Rect!.Fill();
        Attach<Image>(face).Skin = skin;
        return face;
    }

    /// <summary>Creates tabs: toggles of which one is on, and which share the width of their bar.</summary>
    static SceneObject MakeTabs(TemplateReader reader, Element element, SceneObject parent)
    {
        // The image of the bar is also the mark by which MakeTab tells tabs from chips.
        var made = MakeImage(reader, element, parent, "tabBar");
        Attach<ToggleGroup>(made);
        var row = Attach<HorizontalLayoutGroup>(made);
        (row.Spacing, row.Padding, row.Stretches, row.Shares) = (4, new LayoutPadding(4, 4, 4, 4), true, true);
        return made;
    }

    /// <summary>Creates chips: like tabs, but without a bar, and each as wide as its text.</summary>
    static SceneObject MakeChips(TemplateReader reader, Element element, SceneObject parent)
    {
        // Made without an image on purpose: adding one here would turn the chips into tabs in
        // MakeTab.
        var made = reader.MakeUI(element, parent);
        Attach<ToggleGroup>(made);
        var row = Attach<HorizontalLayoutGroup>(made);
        (row.Spacing, row.Stretches) = (8, true);
        return made;
    }

    /// <summary>Creates a toggle within tabs or chips.</summary>
    static SceneObject MakeTab(TemplateReader reader, Element element, SceneObject parent)
    {
        // Chips have no bar and hence no image on the parent.
        bool isChip = parent.Get<Image>() is null;
        var made = reader.MakeUI(element, parent);
        made.Rect!.SetSize(new Vector2(112, isChip ? 44 : 48));
        Attach<HitArea>(made);
        Attach<ContentSize>(made);
        var tab = reader.MakeControl<Tab>(element, made);
        tab.Group = parent.Get<ToggleGroup>();
        tab.OnPart = MakeFace(reader, made, "face", isChip ? "chipChosen" : "tab");
        // An unselected chip has a face of its own, while an unselected tab has none and shows the
        // bar.
        if (isChip)
            tab.OffPart = MakeFace(reader, made, "other", "chip");
        var content = reader.Make("content", made);
        content.Rect!.Fill(16, 0, 16);
        var row = Attach<HorizontalLayoutGroup>(content);
        (row.Spacing, row.Alignment) = (8, new Vector2(0.5f));
        if (element.Take("icon") is { } icon)
            reader.Set(element, icon, AddIcon(reader.Make("icon", content), 28), "sprite");
        var label = AddText(reader.Make("label", content), element, isChip ? "label" : "tab");
        (label.Align, label.Wraps) = (HorizontalAlign.Center, false);
        var complaints = Complaints(element);
        // Comes after label and content exist, as Tab recolours and shifts them. A selected tab
        // lifts the lower edge of its content by 4, so at a height of 48 the middle moves from 24
        // to 26. An unselected tab takes its text colour from the bar, on which it lies directly.
        tab.Hold(
            content.Rect, label, isChip ? 0 : 4,
            Styles.Skin(isChip ? "chipChosen" : "tab", complaints).Text,
            Styles.Skin(isChip ? "chip" : "tabBar", complaints).Text);
        return made;
    }

    /// <summary>
    /// Creates a text field. hint="..." is shown while it is empty, icon="search" is shown before the text, and hasLines="yes"
    /// allows several lines.
    /// </summary>
    static SceneObject MakeField(TemplateReader reader, Element element, SceneObject parent)
    {
        const float padding = 16;
        var made = MakeImage(reader, element, parent, "field");
        made.Rect!.SetSize(new Vector2(360, 52));
        Attach<FieldFrame>(made);
        var field = reader.MakeControl<InputField>(element, made);
        // The left margin of the text grows when there is an icon: 16 + 28 + 11 = 55, which leaves
        // 11 between icon and text.
        float left = padding;
        if (element.Take("icon") is { } icon)
        {
            var picture = reader.Make("icon", made);
            reader.Set(element, icon, AddIcon(picture, 28), "sprite");
            picture.Rect!.AnchorMin = picture.Rect.AnchorMax = picture.Rect.Pivot = new Vector2(0, 0.5f);
            picture.Rect.AnchoredPosition = new Vector2(padding, 0);
            left += 28 + 11;
        }
        // Settled before the area and the lines are made, since the margins, wrapping and vertical
        // alignment depend on it.
        bool hasLines = field.HasLines = element.Value("hasLines", false);
        float edge = hasLines ? 10 : 3;
        var area = reader.Make("area", made);
        area.Rect!.Fill(left, edge, padding, edge);
        // The texts are not fitted to the area, so the mask cuts off what runs past its edges.
        Attach<Mask>(area);
        field.Placeholder = Line("hint", "off");
        // Without a hint the placeholder still exists, but its text is not set.
        if (element.Text("hint") is { } hint)
            ((Text)field.Placeholder).Value = hint;
        field.Label = Line("label", "ink");
        // The marks lie in the same masked area as the text, and let pointers through to the
        // field.
        var marks = reader.Make("marks", area);
        marks.Rect!.Fill();
        field.Marks = Attach<TextMarks>(marks);
        field.Marks.Colour = Styles.Colour("ink", Complaints(element));
        field.Marks.IsTarget = false;
        return made;

        // Makes the hint and the typed text alike in style, margins and alignment, so that they
        // take the same place; they differ in name and colour.
        Text Line(string name, string colour)
        {
            var line = reader.Make(name, area);
            line.Rect!.Fill();
            var text = AddText(line, element, "body");
            (text.Wraps, text.Fits, text.Colour) = (hasLines, false, Styles.Colour(colour, Complaints(element)));
            text.VerticalAlign = hasLines ? VerticalAlign.Top : VerticalAlign.Middle;
            return text;
        }
    }

    /// <summary>
    /// The fill is a child of the track and keeps to its height, while the knob is a child of the
    /// slider and may stand out above the track.
    /// </summary>
    static SceneObject MakeSlider(TemplateReader reader, Element element, SceneObject parent)
    {
        var made = reader.MakeUI(element, parent);
        made.Rect!.SetSize(new Vector2(232, 40));
        Attach<HitArea>(made);
        var track = reader.Make("track", made);
        // The anchors span the width at half height, so the size delta adds nothing to the width
        // and sets the height to 16.
        track.Rect!.AnchorMin = new Vector2(0, 0.5f);
        track.Rect.AnchorMax = new Vector2(1, 0.5f);
        track.Rect.SizeDelta = new Vector2(0, 16);
        Attach<Image>(track).Skin = "track";
        var fill = reader.Make("fill", track);
        fill.Rect!.Fill();
        Attach<Image>(fill).Skin = "sliderFill";
        var knob = reader.Make("knob", made);
        knob.Rect!.SetSize(new Vector2(40));
        Attach<Image>(knob).Skin = "knob";
        var slider = reader.MakeControl<Slider>(element, made);
        // Fill and knob are handed over as rectangles; nothing here places them for a value.
        slider.Fill = fill.Rect;
        slider.Knob = knob.Rect;
        return made;
    }

    /// <summary>
    /// Creates a row or a column of children, with a distance of 8 within a group and of 16 with style="buttons".
    /// </summary>
    static SceneObject MakeLine<T>(TemplateReader reader, Element element, SceneObject parent) where T : LineLayoutGroup, new()
    {
        var made = reader.MakeUI(element, parent);
        var line = Attach<T>(made);
        bool hasButtons = element.Text("style", "") == "buttons";
        (line.Spacing, line.Shares) = (hasButtons ? 16 : 8, hasButtons);
        // A row starts at the left and is centred vertically; a column starts at the upper left.
        line.Alignment = new Vector2(0, typeof(T) == typeof(HorizontalLayoutGroup) ? 0.5f : 1);
        return made;
    }
}
