using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The plan of an island that is only scenery, such as the title's town.</summary>
public sealed class IslandPlan : Asset
{
    /// <summary>
    /// A template at a place: the lower left tile of a building, the section of a landmark, or a point of the island.
    /// </summary>
    public sealed class Placed
    {
        [field: Setting("template")] public string Template { get; set; } = "";
        [field: Setting("level")] public int Level { get; set; } = 1;
        [field: Setting("x")] public float X { get; set; }
        [field: Setting("y")] public float Y { get; set; }
        [field: Setting("z")] public float Z { get; set; }
        [field: Setting("heading")] public float Heading { get; set; }
        [field: Setting("scale")] public float Scale { get; set; } = 1;
        [field: Setting("motion")] public Motion Motion { get; set; }

        public Vector3 Place => new(X, Y, Z);
        public Point2 Tile => new((int)X, (int)Z);
    }

    /// <summary>The ways in which an object moves around its place.</summary>
    public enum Motion { None, Float, Circle, Clear }

    [field: Setting("shape")] public IslandShape Shape { get; set; } = new();
    [field: Setting("woods")] public ObstacleTileSet Woods { get; set; } = new();

    /// <summary>
    /// The map of open and closed sections: ten rows of ten from the north down, with blanks between the rows; a dot is open
    /// ground.
    /// </summary>
    [field: Setting("sections")] public string Sections { get; set; } = "";

    [field: Setting("building")] public List<Placed> Buildings { get; set; } = [];

    /// <summary>The objects that stand in deep woods in place of trees.</summary>
    [field: Setting("landmark")] public List<Placed> Landmarks { get; set; } = [];

    /// <summary>All other objects: boats, piers, planes, clouds.</summary>
    [field: Setting("thing")] public List<Placed> Things { get; set; } = [];

    [field: Setting("people")] public int People { get; set; }
    [field: Setting("lamps")] public int Lamps { get; set; }
}
