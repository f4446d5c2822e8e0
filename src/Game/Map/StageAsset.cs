using System.Numerics;

namespace Orvo.Game;

/// <summary>
/// The layout of one island: its size, closed sections and decorations and, for a computer-owned island, its buildings. Instances
/// are shared and must not be changed.
/// </summary>
public class StageAsset : FILE.Header
{
    /// <summary>A closed section, and the id of the obstacle that closes it.</summary>
    public record struct Section(uint dataID, Point2 sectPos) : IJsonSerializable
    {
        public readonly JSONNode Serialize()
        {
            var node = JSONNode.Object();
            node[JK.STAGEASSET.SECTION.DataID] = dataID;
            node[JK.STAGEASSET.SECTION.SectPos] = sectPos.ToString();
            return node;
        }

        public bool Deserialize(JSONNode node)
        {
            this = new Section(node[JK.STAGEASSET.SECTION.DataID].UInt, PointOf(node[JK.STAGEASSET.SECTION.SectPos]));
            return !node.IsNone;
        }
    }

    /// <summary>A decoration at a build point: its category and index in the theme's <c>DecoSet</c>.</summary>
    public record struct Deco(int category, int index, Point2 pos) : IJsonSerializable
    {
        public readonly JSONNode Serialize()
        {
            var node = JSONNode.Object();
            node[JK.STAGEASSET.DECO.Category] = category;
            node[JK.STAGEASSET.DECO.Index] = index;
            node[JK.STAGEASSET.DECO.Center] = pos.ToString();
            return node;
        }

        public bool Deserialize(JSONNode node)
        {
            this = new Deco(
                node[JK.STAGEASSET.DECO.Category].Int, node[JK.STAGEASSET.DECO.Index].Int,
                PointOf(node[JK.STAGEASSET.DECO.Center]));
            return !node.IsNone;
        }
    }

    /// <summary>A building at a build point: its id and level in the building table.</summary>
    public record struct Building(uint dataID, int level, Point2 center) : IJsonSerializable
    {
        public readonly JSONNode Serialize()
        {
            var node = JSONNode.Object();
            node[JK.STAGEASSET.BUILDING.DataID] = dataID;
            node[JK.STAGEASSET.BUILDING.Level] = level;
            node[JK.STAGEASSET.BUILDING.Center] = center.ToString();
            return node;
        }

        public bool Deserialize(JSONNode node)
        {
            this = new Building(
                node[JK.STAGEASSET.BUILDING.DataID].UInt, node[JK.STAGEASSET.BUILDING.Level].Int,
                PointOf(node[JK.STAGEASSET.BUILDING.Center]));
            return !node.IsNone;
        }
    }

    /// <summary>The size of the island in build tiles.</summary>
    public Point2 mapSize = new(50, 50);

    /// <summary>
    /// Where the camera looks at the beginning of a battle: 0 is the middle of the island, 1 is <see cref="cameraPos"/>.
    /// </summary>
    public int cameraType;

    /// <summary>The camera's first target, in the map's own space.</summary>
    public Vector3 cameraPos;

    public Section[] sections = [];
    public Deco[] decos = [];
    public Building[] buildings = [];

    public override JSONNode Serialize()
    {
        (Type, Version) = (FILE.COMMON.Type.MAP, FILE.COMMON.VERSION_MAP);
        var node = base.Serialize();
        node[JK.STAGEASSET.Size] = mapSize.ToString();
        node[JK.STAGEASSET.CameraType] = cameraType;
        node[JK.STAGEASSET.CameraPos] = ConvertHelper.ToString(cameraPos);
        Write(node, JK.STAGEASSET.Sections, sections);
        Write(node, JK.STAGEASSET.Decos, decos);
        Write(node, JK.STAGEASSET.Buildings, buildings);
        return node;
    }

    public override bool Deserialize(JSONNode node)
    {
        if (!base.Deserialize(node))
            return false;
        mapSize = PointOf(node[JK.STAGEASSET.Size]);
        cameraType = node[JK.STAGEASSET.CameraType].Int;
        cameraPos = OrZero(ConvertHelper.ToVector3, node[JK.STAGEASSET.CameraPos]);
        sections = Read<Section>(node[JK.STAGEASSET.Sections]);
        decos = Read<Deco>(node[JK.STAGEASSET.Decos]);
        buildings = Read<Building>(node[JK.STAGEASSET.Buildings]);
        return true;
    }
}
