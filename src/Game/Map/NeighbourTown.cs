namespace Orvo.Game;

/// <summary>A computer-owned town that a server can offer for a raid: its layout on the default island, and its owner.</summary>
public sealed class NeighbourTown : StageAsset
{
    /// <summary>The folder of these towns in the package of layouts.</summary>
    public const string Folder = "neighbours/";

    /// <summary>The highest uid of a neighbour. Higher ones belong to other captains and to players.</summary>
    public const int LastUid = 99;

    /// <summary>The uid of the captain who owns the town. Accounts store it.</summary>
    public int Uid { get; set; }

    public string Captain { get; set; } = "";
    public int PlayerLevel { get; set; }

    /// <summary>The resources in the town's stores, by resource.</summary>
    public int[] Stock { get; set; } = new int[5];

    /// <summary>The obstacles of the default stage that its captain has cleared.</summary>
    public uint[] OpenObstacleIDs { get; set; } = [];

    public override JSONNode Serialize()
    {
        var node = base.Serialize();
        node[nameof(Uid)] = Uid;
        node[nameof(Captain)] = Captain;
        node[nameof(PlayerLevel)] = PlayerLevel;
        node[nameof(Stock)] = JSONNode.Array(Stock, amount => amount);
        node[nameof(OpenObstacleIDs)] = JSONNode.Array(OpenObstacleIDs, id => id);
        return node;
    }

    public override bool Deserialize(JSONNode node)
    {
        Uid = node[nameof(Uid)].Int;
        Captain = node[nameof(Captain)].Text;
        PlayerLevel = node[nameof(PlayerLevel)].Int;
        Stock = [.. Enumerable.Range(0, Stock.Length).Select(resource => node[nameof(Stock)][resource].Int)];
        OpenObstacleIDs = [.. node[nameof(OpenObstacleIDs)].Items.Select(id => id.UInt)];
        return base.Deserialize(node);
    }
}
