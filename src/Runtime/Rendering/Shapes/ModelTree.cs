using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// One moving part of a template: its place within the one around it, its own mesh, and how it moves by itself.
/// </summary>
public sealed class ModelNode
{
    /// <summary>As the template names it; empty where it does not.</summary>
    public string Name { get; init; } = "";

    /// <summary>What the template finds it by; null where it has no name, or lies in a used template that has none.</summary>
    public string? Key { get; init; }

    /// <summary>Null for the root.</summary>
    public ModelNode? Parent { get; init; }

    public Vector3 Position { get; init; }
    public Quaternion Rotation { get; init; } = Quaternion.Identity;
    public float Scale { get; init; } = 1;

    /// <summary>Degrees a second around x, y and z.</summary>
    public Vector3 Spin { get; init; }

    /// <summary>Swings to and fro; null for what does not.</summary>
    public Rocking? Rock { get; init; }

    /// <summary>All its shapes in one, with the coarse form; null where it has none.</summary>
    public Mesh? Mesh { get; internal set; }

    /// <summary>The element that it stands for; null for those that only help a turning part.</summary>
    public Element? Element { get; init; }

    /// <summary>What lies within it beside shapes and nodes: components, and objects of other kinds.</summary>
    public List<Element> Others { get; } = [];

    internal Solid Full { get; } = new();
    internal Solid Plain { get; } = new();

    /// <summary>How many named parts it lies in.</summary>
    internal int Depth { get; init; }

    /// <summary>From its own space into the root's, while nothing moves.</summary>
    public Matrix4x4 Rest => Parent is null ? Local : Local * Parent.Rest;

    Matrix4x4 Local => SimMath.Placement(Position, Rotation, new Vector3(Scale));
}

/// <summary>A swing around one axis (0 x, 1 y, 2 z): so many degrees to each side, with a period in seconds.</summary>
public readonly record struct Rocking(int Axis, float Degrees, float Seconds, float Phase = 0);

/// <summary>What a template's XML describes at one level: a few nodes, parents first, the root at the beginning.</summary>
public sealed class ModelTree
{
    public string Name { get; init; } = "";

    /// <summary>How many tiles it covers each way.</summary>
    public float Grid { get; init; } = 1;

    /// <summary>Where a path to it ends, from its middle.</summary>
    public Vector2? Door { get; init; }

    /// <summary>Whether it stands on the ground; what flies or floats does not.</summary>
    public bool HasGround { get; init; } = true;

    /// <summary>How much its shapes shine at night, unless they say otherwise. Buildings stay readable by this.</summary>
    public float Glow { get; init; }

    public List<ModelNode> Nodes { get; } = [];

    public ModelNode Root => Nodes[0];

    /// <summary>The smallest box around all of it at rest.</summary>
    public Box Bounds { get; internal set; }

    /// <summary>Makes scene objects of its nodes, with their meshes and motions but without other components.</summary>
    public SceneObject Create(SceneObject? parent = null) => Build(new SceneObject(Name, parent))[0];

    /// <summary>The same with an object for the root that is there already. Gives what was made of each node.</summary>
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
