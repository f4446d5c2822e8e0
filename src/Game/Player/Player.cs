namespace Orvo.Game;

/// <summary>
/// A player's data and possessions, as the client knows them: those of the player on this device, or of an opponent.
/// </summary>
public partial class Player
{
    /// <summary>The text that the server sends in place of a guild's name if a player has no guild.</summary>
    protected const string NoGuild = "null";

    InvadePVPClassData? mCurTierData;

    public string? guildName;
    public uint guildEmblemID;
    public int attackkWin, attackLose, defenceWin, defenceLose;

    public event Action? onChangeTier;

    public long uid { get; set; }
    public string nickName { get; set; } = "";

    /// <summary>The number of times that the name can still be changed.</summary>
    public int nickMode { get; set; }

    public int level { get; set; } = 1;

    /// <summary>The total experience since the first day.</summary>
    public int exp { get; set; }

    /// <summary>The player's resources, by <see cref="RESOURCE_TYPE"/>.</summary>
    public int[] resources { get; set; } = new int[ResHelper.MAX];

    public int[] maxResources { get; } = new int[ResHelper.MAX];

    /// <summary>The gold, wood and titanium that an attacker can take.</summary>
    public int[] pillagableRes { get; set; } = new int[ResHelper.MAX_PILLAGE_RES];

    /// <summary>The time at which the shield ends.</summary>
    public long barrierEndTime { get; set; }

    /// <summary>The tier points in the current season.</summary>
    public SeasonTierInfo curTierInfo
    {
        get;
        set
        {
            (field, mCurTierData) = (value, null);
            onChangeTier?.Invoke();
        }
    }

    public InvadePVPClassData? curTierData => GetCurTierData();

    /// <summary>The name of the island's layout.</summary>
    public string? stageAssetName { get; set; }

    public StageAsset? stageAsset { get; set; }

    /// <summary>The stars that this defender has already lost in a guild war.</summary>
    public int lostStar { get; set; }

    /// <summary>The fog that is left on the island in a guild war.</summary>
    public byte[]? mapCoverInfo { get; set; }

    /// <summary>The items and skills, with their counts.</summary>
    public OrderedDictionary<uint, int> equipments { get; } = [];

    /// <summary>The ids of the obstacles that were cleared from the island.</summary>
    public HashSet<uint> openObstacleIDs { get; } = [];

    public virtual bool joinedGuild => guildEmblemID != 0 && guildName != NoGuild;

    public InvadePVPClassData? GetCurTierData() => mCurTierData ??= DataHelper.GetTierData(curTierInfo.tierPoint);

    /// <summary>Sets the first caps, as many as the array has.</summary>
    public void SetMaxResources(int[] values) => values.CopyTo(maxResources, 0);

    /// <summary>Whether the player has a resource yet.</summary>
    public bool IsEnableRes(int type) => ResHelper.IsEnableRes(type, hqLevel);

    public void SetOpenObstacleIDs(IEnumerable<uint> ids)
    {
        openObstacleIDs.Clear();
        openObstacleIDs.UnionWith(ids);
    }
}

/// <summary>The opponent of a battle.</summary>
public sealed class EnemyPlayer : Player
{
    public EnemyPlayer() => curDeck = new ArmsDeck(0);

    /// <summary>The number of buildings that earlier attacks of a guild war have destroyed.</summary>
    public int destroyedBuildingCount { get; set; }

    public int totalBuildingCount { get; set; }

    /// <summary>The name of the guild member who is attacking now.</summary>
    public string? attackerNick { get; set; }

    public float destructionPerc => totalBuildingCount == 0 ? 0 : (float)destroyedBuildingCount / totalBuildingCount * 100;
    public bool isAttacked => !string.IsNullOrEmpty(attackerNick);
}
