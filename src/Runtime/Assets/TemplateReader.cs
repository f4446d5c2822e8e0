namespace Orvo.Runtime;

/// <summary>
/// Builds the objects of a template from its elements. Lower case makes an object, upper case a component of the object
/// around it, attributes are settings, nesting is the hierarchy. What is wrong is reported and left out.
/// </summary>
public sealed partial class TemplateReader
{
    readonly Assets assets = Assets.Current;
    readonly Stage stage = Stage.Current;
    readonly List<Component> arrivals = [];
    readonly List<(Component Component, Scope Scope)> expected = [];

    /// <summary>Objects that lack a component, which has been told: whatever is meant for it is no fault of its own.</summary>
    readonly HashSet<SceneObject> incomplete = [];

    /// <summary>Components that the maker of the element around them has made already.</summary>
    readonly Dictionary<Element, Component> controls = [];

    readonly int level;
    Scope? scope;

    TemplateReader(AssetPackage? package, int level)
    {
        Package = package;
        this.level = level;
    }

    /// <summary>Where the template comes from and takes its assets first.</summary>
    public AssetPackage? Package { get; }

    /// <summary>
    /// Reads a template from a text; null if the text is no template. The result is inactive and not on the stage: clone it.
    /// </summary>
    public static SceneObject? Read(string text, string file = "template.xml", AssetPackage? package = null) =>
        Element.Read(new StringReader(text), file, Assets.Current.Fault) is { } root ? Load(root, package) as SceneObject : null;

    /// <summary>What a text describes: a template, or data where its first element is in upper case.</summary>
    /// <param name="root">Its first element.</param>
    /// <param name="package">Where it comes from.</param>
    /// <param name="level">Which form of a thing is wanted that is drawn in shapes.</param>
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

    /// <summary>A file that begins with "use" is another template under a new name, with a class or parts of its own.</summary>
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

    /// <summary>Gives an object names of its own below it.</summary>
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

    /// <summary>Does with an object what its element says beyond what its maker has read.</summary>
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
    /// Does what "title.text" and the like say of a part that has its name inside. "title.name" gives it one out here.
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

    /// <summary>Fills in what names elements, now that all are there, and binds what is wired.</summary>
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

    /// <summary>Whether all that motions call is there: on their object, or on what code will put there.</summary>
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
