namespace Orvo.Runtime;

/// <summary>
/// Templates drawn in shapes: <see cref="ModelReader"/> merges these into meshes, all else is read as everywhere.
/// </summary>
public sealed partial class TemplateReader
{
    /// <summary>The name of the file in which a package has its meshes ready.</summary>
    const string BakedMeshes = "models";

    /// <summary>How far the check of the content looks.</summary>
    const int HighestLevel = 3;

    readonly Dictionary<string, Element?> texts = [];

    /// <summary>Whether a template is a thing of shapes, as its size on the ground or any shape tells.</summary>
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

    /// <summary>Reads what the model has left of a node. Copies of one share its name, which finds the first.</summary>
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

    /// <summary>The text of another template that lends its shapes.</summary>
    Element? FindText(string name)
    {
        if (texts.TryGetValue(name, out var known))
            return known;
        var file = Package?.FindFile(name, ".xml") ?? assets.BuiltIn?.FindFile(name, ".xml");
        return texts[name] = file is null ? null : Element.Read(new StringReader(file.ReadText()), file.FullPath, assets.Fault);
    }
}
