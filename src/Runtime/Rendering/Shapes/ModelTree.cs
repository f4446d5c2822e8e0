using System.Numerics;

namespace Orvo.Runtime;

/// <summary>One moving part of a template: its transform within the surrounding one, its own mesh, and its movement.</summary>
public sealed class ModelNode
{
    /// <summary>The name in the template; empty if there is none.</summary>
    public string Name { get; init; } = "";

    /// <summary>
    /// The key by which the template finds the node; null if it has no name, or is in a used template without one.
    /// </summary>
    public string? Key { get; init; }

    /// <summary>The parent; null for the root.</summary>
    public ModelNode? Parent { get; init; }

    public Vector3 Position { get; init; }
    public Quaternion Rotation { get; init; } = Quaternion.Identity;
    public float Scale { get; init; } = 1;

    /// <summary>The rotation in degrees a second around x, y and z.</summary>
    public Vector3 Spin { get; init; }

    /// <summary>The swinging movement; null if there is none.</summary>
    public Rocking? Rock { get; init; }

    /// <summary>All shapes of the node in one mesh, with its coarse form; null if there are none.</summary>
    public Mesh? Mesh { get; internal set; }

    /// <summary>The element of the node; null for nodes that only support a rotating part.</summary>
    public Element? Element { get; init; }

    /// <summary>The elements within the node that are neither shapes nor nodes: components, and objects of other kinds.</summary>
    public List<Element> Others { get; } = [];

    internal Solid Full { get; } = new();
    internal Solid Plain { get; } = new();

    /// <summary>The number of named parts that contain the node.</summary>
    internal int Depth { get; init; }

    /// <summary>Transforms the node's own space to that of the root, while nothing moves.</summary>
    public Matrix4x4 Rest => Parent is null ? Local : Local * Parent.Rest;

    Matrix4x4 Local => SimMath.Placement(Position, Rotation, new Vector3(Scale));
}

/// <summary>A swing around one axis (0 is x, 1 is y, 2 is z), with the degrees to each side and the period in seconds.</summary>
public readonly record struct Rocking(int Axis, float Degrees, float Seconds, float Phase = 0);

/// <summary>
/// The contents of a template at one level, as a list of nodes: the root first, and parents before their children.
/// </summary>
public sealed class ModelTree
{
    public string Name { get; init; } = "";

    /// <summary>The number of tiles that the template covers each way.</summary>
    public float Grid { get; init; } = 1;

    /// <summary>The end of a path to the template, relative to its middle.</summary>
    public Vector2? Door { get; init; }

    /// <summary>Whether the template stands on the ground, and does not fly or float.</summary>
    public bool HasGround { get; init; } = true;

    /// <summary>How much the shapes shine at night, unless they have their own value. This keeps buildings readable.</summary>
    public float Glow { get; init; }

    public List<ModelNode> Nodes { get; } = [];

    public ModelNode Root => Nodes[0];

    /// <summary>The smallest box that contains everything at rest.</summary>
    public Box Bounds { get; internal set; }

    /// <summary>Creates scene objects for the nodes, with their meshes and movements but without other components.</summary>
    public SceneObject Create(SceneObject? parent = null) => Build(new SceneObject(Name, parent))[0];

    /// <summary>Builds the nodes below an existing object, which becomes the root. Returns the object of each node.</summary>
    public SceneObject[] Build(SceneObject root)
    {
        var objects = new SceneObject[Nodes.Count];
        for (int i = 0; i < objects.Length; i++)
        {
            var node = Nodes[i];
            var made = objects[i] = node.Parent is null ? root : new SceneObject(node.Name, objects[Nodes.IndexOf(node.Parent)]);
            made.SetLocalPlacement(node.Position, node.Rotation, new Vector3(node.Scale));
            if (node.Mesh is not null)
                made.Add(new MeshRenderer { Mesh = node.Mesh });
            if (node.Spin != default)
                made.Add(new Spinning { Speed = node.Spin });
            if (node.Rock is { } rock)
                made.Add(new Swinging { Swing = rock });
        }
        return objects;
    }
}
