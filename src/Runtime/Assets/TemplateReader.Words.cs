namespace Orvo.Runtime;

/// <summary>The helpers that element makers use, and the basic elements and attributes.</summary>
public sealed partial class TemplateReader
{
    internal static void AddWords(Assets assets)
    {
        assets.AddElement("node", static (reader, element, parent) => reader.Make(element, parent));
        assets.AddElement("part", static (reader, element, parent) => reader.MakePart(element, parent, active: true));
        assets.AddElement("item", static (reader, element, parent) => reader.MakePart(element, parent, active: false));
        assets.AddElement("use", static (reader, element, parent) => reader.MakeUse(element, parent));
        assets.AddAttribute("note", static (_, _, _, _) => { });
        assets.AddAttribute("class", static (reader, element, made, name) => reader.AddComponent(element, made, name));
        assets.AddAttribute("attach", static (reader, element, made, names) => reader.Expect(element, made, names));
        assets.AddAttribute("motion", static (reader, element, made, _) =>
            reader.AddShort(element, "motion", made, nameof(Animator), "motion"));
    }

    /// <summary>Creates the object for an element. Below an object with a rectangle it has a rectangle too.</summary>
    public SceneObject Make(Element element, SceneObject parent) =>
        Make(element.Text("name", element.Name), parent);

    /// <summary>Creates an object that no element describes, for a maker's own use.</summary>
    public SceneObject Make(string name, SceneObject parent, bool active = true)
    {
        var made = new SceneObject(stage, name, active) { Layer = parent.Layer };
        parent.Adopt(made);
        if (parent.Rect is not null)
            made.Attach(new UIRect());
        return made;
    }

    /// <summary>Creates an interface element, which has a rectangle whatever its parent is.</summary>
    public SceneObject MakeUI(Element element, SceneObject parent)
    {
        if (parent.Rect is null)
            parent.Attach(new UIRect());
        return Make(element, parent);
    }

    /// <summary>
    /// Adds the control for an element to its object. It has the usual class, or a derived one that the element names: as its
    /// class, as one that code adds, or as a component within.
    /// </summary>
    public T MakeControl<T>(Element element, SceneObject made) where T : Component
    {
        var within = element.Children.FirstOrDefault(child => child.IsComponent && Find(child.Name) is not null);
        var named = element.Attributes.Where(attribute => attribute.Name is "class" or "attach")
            .SelectMany(attribute => attribute.Value.Split(' ')).Append(within?.Name ?? "");
        var control = (T)ComponentKind.Of(named.Select(Find).FirstOrDefault(type => type is not null) ?? typeof(T)).Make();
        made.Attach(control);
        arrivals.Add(control);
        if (within is not null)
            controls[within] = control;
        return control;

        Type? Find(string name) => assets.FindType(name, typeof(T));
    }

    /// <summary>
    /// Reads an element's children below another object than the one that its maker returns. The element's components are still
    /// added to the returned one.
    /// </summary>
    public void ReadChildren(Element element, SceneObject below, SceneObject? returned = null)
    {
        element.IsDone = true;
        foreach (var child in element.Children)
            ReadElement(child, child.IsComponent ? returned ?? below : below);
    }

    /// <summary>Sets a setting of a component, a record or a data asset to the value of an attribute.</summary>
    public void Set(Element element, ElementAttribute attribute, object target, string setting)
    {
        if (Settings.Of(target.GetType()).Find(setting) is { } found)
            Set(element, attribute, target, found);
        else
            element.Fault(attribute, $"{target.GetType().Name} has no \"{setting}\"");
    }

    /// <summary>An asset of the template's own package, or a built-in one.</summary>
    public T? FindAsset<T>(string name) where T : Thing => FindAsset(name, typeof(T)) as T;

    object? FindAsset(string name, Type type)
    {
        if (!typeof(Component).IsAssignableFrom(type))
            return Package?.Find(name, type) ?? assets.BuiltIn?.Find(name, type);
        return FindAsset<SceneObject>(name) is { } template ? Scope.Part(template, type) : null;
    }

    /// <summary>Whether an asset is there and has a fault of its own, which is then the only one to mend.</summary>
    bool IsBroken(string name) => Package?.IsBroken(name) == true || assets.BuiltIn?.IsBroken(name) == true;

    /// <summary>Creates an object with a scope of its own. An item is inactive, because code shows copies of it.</summary>
    SceneObject MakePart(Element element, SceneObject parent, bool active)
    {
        var part = Make(element.Text("name", element.Name), parent, active);
        OpenScope(element, part);
        return part;
    }

    /// <summary>
    /// Inserts another template. The children of this element go below its element "content", or below its root.
    /// </summary>
    SceneObject? MakeUse(Element element, SceneObject? parent)
    {
        string name = element.Text("template", "");
        if (FindAsset<SceneObject>(name) is not { } template)
        {
            if (!IsBroken(name))
                element.Fault($"there is no template \"{name}\"");
            return null;
        }
        var copy = parent is null ? Copier.CopyApart(template) : template.Clone(parent);
        copy.Name = element.Text("name", copy.Name);
        if (parent is null)
            scope = copy.Get<Scope>();
        else if (parent.Layer != Layers.Default)
            copy.SetLayer(parent.Layer);
        ReadChildren(element, copy.Get<Scope>()?.Find<SceneObject>("content") ?? copy, copy);
        return copy;
    }

    /// <summary>
    /// Checks that classes which code will add to an object find the elements that they wire. This is part of the content check.
    /// An inserted template has names of its own for them, all other objects use those around them.
    /// </summary>
    void Expect(Element element, SceneObject made, string names)
    {
        if (!assets.IsStrict)
            return;
        foreach (string name in names.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))
        {
            if (assets.FindType(name, typeof(Component)) is { } type)
                expected.Add((ComponentKind.Of(type).Make(), made.Get<Scope>() ?? scope!));
            else
                element.Fault($"unknown component {name}");
        }
    }

    /// <summary>Adds a component for a single setting, whose value is an attribute.</summary>
    internal void AddShort(Element element, string attribute, SceneObject? owner, string component, string setting)
    {
        var value = element.Take(attribute)!;
        if (owner is null)
            element.Fault(value, $"<{element.Name}> has nothing for its \"{attribute}\"");
        else if (AddComponent(element, owner, component) is { } added)
            Set(element, value, added, setting);
    }
}
