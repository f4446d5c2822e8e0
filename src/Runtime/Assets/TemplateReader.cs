namespace Orvo.Runtime;

/// <summary>
/// Builds the objects of a template from its elements. An element in lower case creates an object, one in upper case a component
/// of the object around it. Attributes are settings, and nesting is the hierarchy. Faults are reported, and their element or
/// attribute is left out.
/// </summary>
public sealed partial class TemplateReader
{
    readonly Assets assets = Assets.Current;
    readonly Stage stage = Stage.Current;
    readonly List<Component> arrivals = [];
    readonly List<(Component Component, Scope Scope)> expected = [];

    /// <summary>
    /// The objects that lack a component, which was already reported, so that settings for it are not reported again.
    /// </summary>
    readonly HashSet<SceneObject> incomplete = [];

    /// <summary>The components that the maker of the surrounding element has already created.</summary>
    readonly Dictionary<Element, Component> controls = [];

    readonly int level;
    Scope? scope;

    TemplateReader(AssetPackage? package, int level)
    {
        Package = package;
        this.level = level;
    }

    /// <summary>The package of the template, in which its assets are looked up first.</summary>
    public AssetPackage? Package { get; }

    /// <summary>
    /// Reads a template from a text; null if the text is none. The result is inactive and not on the stage: clone it.
    /// </summary>
    public static SceneObject? Read(string text, string file = "template.xml", AssetPackage? package = null) =>
        Element.Read(new StringReader(text), file, Assets.Current.Fault) is { } root ? Load(root, package) as SceneObject : null;

    /// <summary>Loads a template, or data if the first element is in upper case.</summary>
    /// <param name="root">The first element of the text.</param>
    /// <param name="package">The package of the text.</param>
    /// <param name="level">The level at which a template with shapes is read.</param>
    internal static Thing? Load(Element root, AssetPackage? package, int level = 1)
    {
        var reader = new TemplateReader(package, level);
        Thing? made = root.IsComponent ? reader.ReadData(root) : reader.ReadRoot(root);
        reader.Connect();
        return made;
    }

    SceneObject? ReadRoot(Element root)
    {
        if (root.Name == "use")
            return ReadVariant(root);
        if (root.Name is not ("page" or "template" or "item"))
        {
            root.Fault($"<{root.Name}> is no page, template or item");
            return null;
        }
        string name = root.Text("name") ?? Path.GetFileNameWithoutExtension(root.File);
        var made = new SceneObject(stage, name, root.Name != "item");
        if (root.Name == "page")
        {
            made.Layer = Layers.UI;
            made.Attach(new UIRect());
            made.Rect!.Fill();
        }
        if (IsModel(root))
        {
            ReadModel(root, made);
            return made;
        }
        OpenScope(root, made);
        Complete(root, made);
        return made;
    }

    /// <summary>
    /// Reads a file that begins with "use": another template under a new name, with a class or parts of its own.
    /// </summary>
    SceneObject? ReadVariant(Element root)
    {
        if (MakeUse(root, null) is not { } made)
            return null;
        Complete(root, made);
        return made;
    }

    Asset? ReadData(Element root)
    {
        if (assets.FindType(root.Name, typeof(Asset)) is not { } type)
        {
            root.Fault($"there is no data type {root.Name}");
            return null;
        }
        var data = (Asset)Activator.CreateInstance(type, nonPublic: true)!;
        SetAll(root, data);
        return data;
    }

    /// <summary>Gives an object a scope of its own for the names below it.</summary>
    void OpenScope(Element element, SceneObject made)
    {
        scope = assets.MakeScope();
        scope.Open($"{element.File}:{element.Line}");
        made.Attach(scope);
    }

    void ReadElement(Element element, SceneObject parent)
    {
        if (element.IsComponent)
        {
            ReadComponent(element, parent);
            return;
        }
        if (assets.FindElement(element.Name) is not { } maker)
        {
            element.Fault($"unknown element <{element.Name}>");
            return;
        }
        element.Begin();
        var around = scope;
        if (maker(this, element, parent) is { } made)
        {
            Name(element, made, around);
            Complete(element, made);
        }
        scope = around;
    }

    /// <summary>Applies the attributes and children of an element that its maker has not read.</summary>
    void Complete(Element element, SceneObject made)
    {
        Placement.Read(element, made);
        foreach (var attribute in element.Attributes)
        {
            if (!attribute.IsRead && assets.FindAttribute(attribute.Name) is { } maker)
            {
                attribute.IsRead = true;
                maker(this, element, made, attribute.Value);
            }
        }
        foreach (var attribute in element.Attributes)
        {
            if (attribute.IsRead)
                continue;
            int dot = attribute.Name.LastIndexOf('.');
            if (dot < 0)
                SetBelow(element, attribute, made);
            else
                CompletePart(element, attribute.Name[..dot], made);
        }
        if (!element.IsDone)
            ReadChildren(element, made);
    }

    /// <summary>
    /// Applies attributes such as "title.text" to the part with that name inside. "title.name" also gives the part a name out
    /// here.
    /// </summary>
    void CompletePart(Element element, string name, SceneObject made)
    {
        var said = element.Of(name);
        if (made.Get<Scope>()?.Find<SceneObject>(name) is { } part)
        {
            part.Name = said.Text("name", part.Name);
            Name(said, part, scope);
            Complete(said, part);
        }
        else
        {
            element.Fault($"<{element.Name}> has no \"{name}\"");
        }
    }

    void ReadComponent(Element element, SceneObject owner)
    {
        element.Begin();
        if ((controls.GetValueOrDefault(element) ?? AddComponent(element, owner, element.Name)) is not { } component)
            return;
        Name(element, component, scope);
        component.Enabled = element.Value("enabled", true);
        SetAll(element, component);
    }

    static void Name(Element element, Thing thing, Scope? around)
    {
        if (element.Text("name") is { } name && around?.Add(name, thing) == false)
            element.Fault($"the name \"{name}\" is used twice");
    }

    Component? AddComponent(Element element, SceneObject owner, string name)
    {
        if (assets.FindType(name, typeof(Component)) is not { } type)
        {
            element.Fault($"unknown component {name}");
            incomplete.Add(owner);
            return null;
        }
        if (type == typeof(UIRect) && owner.Rect is { } rect)
            return rect;
        if (type == typeof(LayoutElement) && owner.Get<LayoutElement>() is { } said)
            return said; // its written size has made one
        if (typeof(IControl).IsAssignableFrom(type) && owner.Get<IControl>() is Component control)
        {
            if (type.IsInstanceOfType(control))
                return control; // the element's maker has made it of this class
            element.Fault($"{name} would be a second control beside {control.GetType().Name}");
            incomplete.Add(owner);
            return null;
        }
        var component = ComponentKind.Of(type).Make();
        owner.Attach(component);
        arrivals.Add(component);
        return component;
    }

    /// <summary>Resolves the references to elements, once all of them exist, and binds the wired fields.</summary>
    void Connect()
    {
        foreach (var reference in references)
            Connect(reference);
        foreach (var component in arrivals)
            Wiring.Arrive(component);
        foreach (var (component, scope) in expected)
            Wiring.Bind(component, scope);
        if (assets.IsStrict)
            CheckMotions();
    }

    /// <summary>
    /// Checks that the methods which motions call exist on their object, or in a class that code will add there.
    /// </summary>
    void CheckMotions()
    {
        foreach (var animator in arrivals.OfType<Animator>())
        {
            var owner = animator.Object;
            if (incomplete.Contains(owner))
                continue;
            var later = expected.Where(one => one.Scope.Object == owner).Select(one => one.Component);
            var takers = owner.Components.Concat(later).ToList();
            foreach (string method in animator.Motion?.CalledMethods ?? [])
            {
                string source = owner.GetInParents<Scope>()!.Source;
                if (!takers.Exists(taker => ClipEvents.Has(taker.GetType(), method)))
                    assets.Fault($"{source}: {animator.Motion!.Name} calls {method}, which nothing here takes");
            }
        }
    }
}
