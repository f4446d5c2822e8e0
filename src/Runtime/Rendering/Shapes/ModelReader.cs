using System.Numerics;
using System.Xml.Linq;

namespace Orvo.Runtime;

/// <summary>
/// Reads what a template looks like: its shapes become one mesh for each moving node. A fault is told with its place in the
/// text and a stand-in taken, so that a wrong value never costs more than its shape.
/// </summary>
/// <param name="find">Gives the element of another template by its name, for "use".</param>
/// <param name="fault">Is told what is wrong, and in which element or attribute.</param>
public sealed class ModelReader(Func<string, XElement?> find, Action<XObject, string> fault)
{
    const int DeepestUse = 16;

    /// <summary>Reads a template at a level and bakes its meshes.</summary>
    /// <param name="template">Its element.</param>
    /// <param name="level">Parts of other levels are left out; numbers with several values take the one of the level.</param>
    /// <param name="baked">Meshes that were baked before; what is not in there is baked now.</param>
    public ModelTree Read(XElement template, int level = 1, MeshFile? baked = null)
    {
        var told = new HashSet<(XObject, string)>();
        var values = new TemplateValues(level, Tell);
        float[]? door = template.Attribute("door") is null ? null : values.Numbers(template, "door", 2);
        var tree = new ModelTree
        {
            Name = (string?)template.Attribute("name") ?? "",
            Grid = values.Number(template, "grid", 1),
            Door = door is null ? null : new Vector2(door[0], door[1]),
            HasGround = (string?)template.Attribute("ground") != "no",
        };
        tree.Nodes.Add(new ModelNode());
        var known = baked?.Find(tree.Name, level);
        var reading = new Reading(tree, values, new ShapeReader(values), find, Tell) { SkipsShapes = known is not null };
        reading.Read(template, tree.Root, Place.Here, 0);
        if (known is not null && known.Apply(tree))
            return tree;
        if (known is not null)
            return Read(template, level); // the file is older than the template
        Bake(tree);
        return tree;

        // Copies, both forms and used templates come by the same fault again.
        void Tell(XObject where, string what)
        {
            if (told.Add((where, what)))
                fault(where, what);
        }
    }

    static void Bake(ModelTree tree)
    {
        var full = ShadeBaker.Bake([.. tree.Nodes.Select(node => PartOf(node, node.Full))], tree.HasGround);
        var coarse = ShadeBaker.Bake([.. tree.Nodes.Select(node => PartOf(node, node.Plain))], tree.HasGround);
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

    /// <summary>One walk through a template and those it uses.</summary>
    sealed class Reading(
        ModelTree tree, TemplateValues values, ShapeReader shapes, Func<string, XElement?> find, Action<XObject, string> fault)
    {
        public bool SkipsShapes { get; init; }

        public void Read(XElement around, ModelNode node, Place at, int uses)
        {
            foreach (var element in around.Elements())
            {
                string name = element.Name.LocalName;
                if (char.IsUpper(name[0]))
                {
                    if (uses == 0) // a used template lends its looks, not its behaviour
                        node.Components.Add(element);
                    continue;
                }
                if (!values.IsAtLevel(element))
                    continue;
                values.Check(element);
                foreach (var copy in values.Copies(element))
                    ReadOne(element, name, node, copy.Within(at), uses);
            }
        }

        void ReadOne(XElement element, string name, ModelNode node, Place place, int uses)
        {
            switch (name)
            {
                case "shape" when SkipsShapes:
                    break;
                case "shape":
                    shapes.Add(element, place.ToMatrix(), node.Full, isCoarse: false);
                    shapes.Add(element, place.ToMatrix(), node.Plain, isCoarse: true);
                    break;
                case "group":
                    Read(element, node, place, uses);
                    break;
                case "use":
                    Use(element, node, place, uses);
                    break;
                case "node":
                    AddNode(element, (string?)element.Attribute("name") ?? "", node, place, uses);
                    break;
                case "turn":
                    AddTurn(element, node, place, uses);
                    break;
                default:
                    fault(element, $"There is no element \"{name}\" in templates.");
                    break;
            }
        }

        void Use(XElement element, ModelNode node, Place place, int uses)
        {
            string? name = (string?)element.Attribute("template");
            if (name is null || find(name) is not { } used)
                fault(element, $"There is no template \"{name}\".");
            else if (uses == DeepestUse)
                fault(element, $"The template \"{name}\" uses itself.");
            else
                Read(used, node, place, uses + 1);
        }

        void AddNode(XElement element, string name, ModelNode parent, Place place, int uses)
        {
            var node = new ModelNode
            {
                Name = name,
                Parent = parent,
                Position = place.Position,
                Rotation = place.Rotation,
                Scale = place.Scale,
                Spin = values.Vector(element, "spin"),
                Rock = values.Rock(element),
                Depth = parent.Depth + 1,
            };
            tree.Nodes.Add(node);
            Read(element, node, place.IsMirrored ? Place.MirrorX : Place.Here, uses);
        }

        /// <summary>
        /// A part that code turns by its z angle: it lies on its back within a node, so that its z points up, and holds an
        /// upright one with all it carries.
        /// </summary>
        void AddTurn(XElement element, ModelNode parent, Place place, int uses)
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
            var turned = new ModelNode
            {
                Name = (string?)element.Attribute("name") ?? "",
                Parent = back,
                Rotation = Angles.Rotation(0, 0, heading),
                Depth = parent.Depth,
            };
            tree.Nodes.Add(back);
            tree.Nodes.Add(turned);
            var inner = new Place(Vector3.Zero, Angles.Rotation(90, 0, 0), 1, place.IsMirrored);
            AddNode(element, "", turned, inner, uses);
        }
    }
}
