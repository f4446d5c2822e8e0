using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Caches the meshes of a package's templates by level. Meshes that the content build has already made are used as they are.
/// </summary>
public sealed class ModelShelf(AssetPackage package)
{
    readonly Dictionary<(string Name, int Level), ModelTree> known = [];
    readonly Dictionary<string, Element?> texts = [];
    readonly MeshFile? baked = package.Find<MeshFile>("models");

    /// <summary>A template's meshes at a level. A missing template shows nothing, and is logged once.</summary>
    public ModelTree Get(string name, int level = 1)
    {
        if (known.TryGetValue((name, level), out var tree))
            return tree;
        tree = Find(name) is { } element ? new ModelReader(Find).Read(element, level, baked) : Missing(name);
        return known[(name, level)] = tree;
    }

    Element? Find(string name)
    {
        if (!texts.TryGetValue(name, out var text) && package.FindFile(name, ".xml") is { } file)
            text = texts[name] = Element.Read(
                new StringReader(TextAsset.Decode(file.Read())), file.FullPath, Assets.Current.Fault);
        return text;
    }

    ModelTree Missing(string name)
    {
        Assets.Current.Fault($"{package.Path}: there is no template \"{name}\"");
        return new ModelTree { Name = name, Nodes = { new ModelNode() } };
    }
}
