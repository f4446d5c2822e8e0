using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// Reads a template with shapes, and merges the shapes into one mesh for each moving node. A faulty shape is reported with its
/// line and left out.
/// </summary>
/// <param name="find">Finds the element of another template by its name, for "use".</param>
public sealed class ModelReader(Func<string, Element?> find)
{
    const int DeepestUse = 16;

    /// <summary>Whether to bake meshes for the nodes. Otherwise only faults are found.</summary>
    public bool Bakes { get; init; } = true;

    /// <summary>Reads a template at a level and bakes its meshes.</summary>
    /// <param name="template">The template's element.</param>
    /// <param name="level">The level. Parts of other levels are left out, and of several numbers the one for the level is
    /// used.</param>
    /// <param name="baked">Meshes that were baked before; those that it lacks are baked now.</param>
    public ModelTree Read(Element template, int level = 1, MeshFile? baked = null)
    {
        var values = new TemplateValues(level);
        float[]? door = template.Has("door") ? values.Numbers(template, "door", 2) : null;
        var tree = new ModelTree
        {
            Name = template.Text("name", Path.GetFileNameWithoutExtension(template.File)),
            Grid = values.Number(template, "grid", 1),
            Door = door is null ? null : new Vector2(door[0], door[1]),
            HasGround = template.Text("ground") != "no",
            Glow = values.Number(template, "glow", 0),
        };
        tree.Nodes.Add(new ModelNode { Element = template });
        var known = baked?.Find(tree.Name, level);
        new Reading(tree, values, find, skipsShapes: known is not null).Read(template, tree.Root, Place.Here, new Lending(0, ""));
        if (known is null && Bakes)
            Bake(tree);
        else if (known?.Apply(tree) == false)
            return Read(template, level); // the file is older than the template
        return tree;
    }

    static void Bake(ModelTree tree)
    {
        var full = ShadeBaker.Bake([.. tree.Nodes.Select(node => PartOf(node, node.Full))], tree.HasGround, omitsBuried: true);
        var coarse = ShadeBaker.Bake([.. tree.Nodes.Select(node => PartOf(node, node.Plain))], tree.HasGround, omitsBuried: true);
        Vector3 low = new(float.MaxValue), high = new(float.MinValue);
        for (int i = 0; i < full.Length; i++)
        {
            var node = tree.Nodes[i];
            node.Mesh = full[i];
            if (node.Mesh is null)
                continue;
            node.Mesh.Name = node.Name.Length == 0 ? tree.Name : $"{tree.Name}.{node.Name}";
            node.Mesh.Coarse = coarse[i];
            foreach (ref readonly var corner in node.Mesh.Corners)
            {
                var place = Vector3.Transform(corner.Place, node.Rest);
                low = Vector3.Min(low, place);
                high = Vector3.Max(high, place);
            }
        }
        tree.Bounds = low.X > high.X ? default : Box.Between(low, high);

        ShadeBaker.Part PartOf(ModelNode node, Solid solid) => new(
            solid, node.Rest, node.Parent is null,
            tree.HasGround && node.Depth <= 1 && node.Spin == default && node.Rock is null);
    }

    /// <summary>The way in which a template is used by the ones around it.</summary>
    /// <param name="Uses">The number of templates around it.</param>
    /// <param name="Names">The prefix of its names in the outermost template; null if that cannot name its parts.</param>
    readonly record struct Lending(int Uses, string? Names)
    {
        public string? KeyOf(string name) => name == "" || Names is null ? null : Names + name;

        public Lending Lend(string name) => new(Uses + 1, KeyOf(name) is { } key ? key + "." : null);
    }

    /// <summary>One pass through a template and those that it uses.</summary>
    sealed class Reading(ModelTree tree, TemplateValues values, Func<string, Element?> find, bool skipsShapes)
    {
        readonly ShapeReader shapes = new(values, tree.Glow);

        public void Read(Element around, ModelNode node, Place at, Lending lending)
        {
            foreach (var element in around.Children)
            {
                if (element.IsComponent)
                {
                    if (lending.Uses == 0) // a used template lends its looks, not its behaviour
                        node.Others.Add(element);
                    continue;
                }
                if (!values.IsAtLevel(element))
                    continue;
                foreach (var copy in values.Copies(element))
                    ReadOne(element, node, copy.Within(at), lending);
                if (element.Name is "shape" or "group" && !skipsShapes)
                    values.Check(element);
            }
        }

        void ReadOne(Element element, ModelNode node, Place place, Lending lending)
        {
            switch (element.Name)
            {
                case "shape" when skipsShapes:
                    break;
                case "shape":
                    shapes.Add(element, place.ToMatrix(), node.Full, isCoarse: false);
                    shapes.Add(element, place.ToMatrix(), node.Plain, isCoarse: true);
                    break;
                case "group":
                    Read(element, node, place, lending);
                    break;
                case "use":
                    Use(element, node, place, lending);
                    break;
                case "node":
                    AddNode(element, element.Text("name", ""), node, place, lending);
                    break;
                case "turn":
                    AddTurn(element, node, place, lending);
                    break;
                default:
                    AddOther(element, node, place);
                    break;
            }
        }

        void Use(Element element, ModelNode node, Place place, Lending lending)
        {
            string name = element.Text("template", "");
            if (find(name) is not { } used)
                element.Fault($"there is no template \"{name}\"");
            else if (lending.Uses == DeepestUse)
                element.Fault($"the template \"{name}\" uses itself");
            else
                AtLevelOf(element).Read(used, node, place, lending.Lend(element.Text("name", "")));
        }

        /// <summary>The reading for a used template, which can have a level of its own.</summary>
        Reading AtLevelOf(Element element) =>
            element.Has("level")
                ? new Reading(tree, new TemplateValues(values.Whole(element, "level", 1, 1)), find, skipsShapes)
                : this;

        void AddNode(Element element, string name, ModelNode parent, Place place, Lending lending)
        {
            var node = new ModelNode
            {
                Name = name,
                Key = lending.KeyOf(name),
                Element = element.Name == "turn" ? null : element,
                Parent = parent,
                Position = place.Position,
                Rotation = place.Rotation,
                Scale = place.Scale,
                Spin = values.Vector(element, "spin"),
                Rock = values.Rock(element),
                Depth = parent.Depth + 1,
            };
            tree.Nodes.Add(node);
            Read(element, node, place.IsMirrored ? Place.MirrorX : Place.Here, lending);
        }

        /// <summary>Adds a node as the parent of an object of another kind.</summary>
        void AddOther(Element element, ModelNode parent, Place place)
        {
            element.IsPlaced = true;
            tree.Nodes.Add(new ModelNode
            {
                Parent = parent,
                Position = place.Position,
                Rotation = place.Rotation,
                Scale = place.Scale,
                Others = { element },
                Depth = parent.Depth + 1,
            });
        }

        /// <summary>
        /// Adds a part that code rotates by its z angle. It lies on its back within a node, so that its z points up, and contains
        /// an upright node with everything that it carries.
        /// </summary>
        void AddTurn(Element element, ModelNode parent, Place place, Lending lending)
        {
            float heading = values.Number(element, "heading", 0) * (place.IsMirrored ? -1 : 1);
            var upright = place with { Rotation = SimMath.Multiply(place.Rotation, Angles.Rotation(0, -heading, 0)) };
            var back = new ModelNode
            {
                Parent = parent,
                Position = upright.Position,
                Rotation = SimMath.Multiply(upright.Rotation, Angles.Rotation(270, 0, 0)),
                Scale = upright.Scale,
                Depth = parent.Depth,
            };
            string name = element.Text("name", "");
            var turned = new ModelNode
            {
                Name = name,
                Key = lending.KeyOf(name),
                Element = element,
                Parent = back,
                Rotation = Angles.Rotation(0, 0, heading),
                Depth = parent.Depth,
            };
            tree.Nodes.Add(back);
            tree.Nodes.Add(turned);
            var inner = new Place(Vector3.Zero, Angles.Rotation(90, 0, 0), 1, place.IsMirrored);
            AddNode(element, "", turned, inner, lending);
        }
    }
}
