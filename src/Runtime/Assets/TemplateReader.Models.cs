namespace Orvo.Runtime;

/// <summary>
/// Templates with shapes. <see cref="ModelReader"/> merges the shapes into meshes; everything else is read as in other templates.
/// </summary>
public sealed partial class TemplateReader
{
    /// <summary>The name of the file with the baked meshes of a package.</summary>
    const string BakedMeshes = "models";

    /// <summary>The highest level at which the content check reads a template.</summary>
    const int HighestLevel = 3;

    readonly Dictionary<string, Element?> texts = [];

    /// <summary>Whether a template has shapes. A size on the ground or any shape shows that.</summary>
    internal static bool IsModel(Element root) => root.Name == "template" && (root.Has("grid") || HasShapes(root));

    static bool HasShapes(Element element)
    {
        foreach (var child in element.Children)
        {
            if (child.Name is "shape" or "group" or "turn" || HasShapes(child))
                return true;
        }
        return false;
    }

    void ReadModel(Element root, SceneObject made)
    {
        var reader = new ModelReader(FindText) { Bakes = !assets.IsStrict };
        for (int other = assets.IsStrict ? HighestLevel : 0; other > level; other--)
            reader.Read(root, other);
        var tree = reader.Read(root, level, assets.IsStrict ? null : Package?.Find<MeshFile>(BakedMeshes));
        OpenScope(root, made);
        var named = new Dictionary<string, Element>();
        var objects = tree.Build(made);
        if (tree.Door is { } door)
            made.Add(new Doorstep { Place = door });
        for (int i = 0; i < objects.Length; i++)
        {
            var node = tree.Nodes[i];
            if (node.Element is { } element)
                ReadNode(node, element, objects[i], named);
            foreach (var other in node.Others)
                ReadElement(other, objects[i]);
        }
    }

    /// <summary>
    /// Reads the elements of a node that are not shapes. Copies of a node share its name, which finds the first one.
    /// </summary>
    void ReadNode(ModelNode node, Element element, SceneObject made, Dictionary<string, Element> named)
    {
        if (node.Key is { } key && named.TryAdd(key, element))
            scope!.Add(key, made);
        else if (node.Key is not null && named[node.Key] != element)
            element.Fault($"the name \"{node.Key}\" is used twice");
        element.Begin();
        foreach (string known in (string[])["name", "grid", "door", "ground", "glow"])
            element.Take(known);
        element.IsPlaced = true;
        element.IsDone = true;
        Complete(element, made);
    }

    /// <summary>Finds the text of another template whose shapes are used here.</summary>
    Element? FindText(string name)
    {
        if (texts.TryGetValue(name, out var known))
            return known;
        var file = Package?.FindFile(name, ".xml") ?? assets.BuiltIn?.FindFile(name, ".xml");
        return texts[name] = file is null ? null : Element.Read(new StringReader(file.ReadText()), file.FullPath, assets.Fault);
    }
}
