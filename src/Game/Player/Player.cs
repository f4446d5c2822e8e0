namespace Orvo.Game;

/// <summary>What a player owns and is, as the client sees it: the one on this device, or an opponent.</summary>
public partial class Player
{
    /// <summary>What the server writes where a player has no guild.</summary>
    protected const string NoGuild = "null";

    InvadePVPClassData? mCurTierData;

    public string? guildName;
    public uint guildEmblemID;
    public int attackkWin, attackLose, defenceWin, defenceLose;

    public event Action? onChangeTier;

    public long uid { get; set; }
    public string nickName { get; set; } = "";

    /// <summary>How often the name can still be changed.</summary>
    public int nickMode { get; set; }

    public int level { get; set; } = 1;

    /// <summary>All experience since the first day.</summary>
    public int exp { get; set; }

    /// <summary>The stock, by <see cref="RESOURCE_TYPE"/>.</summary>
    public int[] resources { get; set; } = new int[ResHelper.MAX];

    public int[] maxResources { get; } = new int[ResHelper.MAX];

    /// <summary>The gold, wood and titanium that an attacker can take.</summary>
    public int[] pillagableRes { get; set; } = new int[ResHelper.MAX_PILLAGE_RES];

    /// <summary>When the shield ends.</summary>
    public long barrierEndTime { get; set; }

    /// <summary>The points of this season.</summary>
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

    /// <summary>The layout of the island.</summary>
    public string? stageAssetName { get; set; }

    public StageAsset? stageAsset { get; set; }

    /// <summary>Stars that this defender has already lost in a guild war.</summary>
    public int lostStar { get; set; }

    /// <summary>Where the fog still lies on the island in a guild war.</summary>
    public byte[]? mapCoverInfo { get; set; }

    /// <summary>Items and skills, with their counts.</summary>
    public OrderedDictionary<uint, int> equipments { get; } = [];

    /// <summary>The obstacles that were cleared from the island.</summary>
    public HashSet<uint> openObstacleIDs { get; } = [];

    public virtual bool joinedGuild => guildEmblemID != 0 && guildName != NoGuild;

    public InvadePVPClassData? GetCurTierData() => mCurTierData ??= DataHelper.GetTierData(curTierInfo.tierPoint);

    /// <summary>Sets the first caps, as many as are given.</summary>
    public void SetMaxResources(int[] values) => values.CopyTo(maxResources, 0);

    /// <summary>Titanium comes into the game with a level of the headquarters; all else is there from the start.</summary>
    public bool IsEnableRes(int type) => type != ResHelper.TITANIUM || hqLevel >= Constants.APPEAR_TITANIUM_HQ_LEVEL;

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

    /// <summary>What earlier attacks of a guild war have destroyed.</summary>
    public int destroyedBuildingCount { get; set; }

    public int totalBuildingCount { get; set; }

    /// <summary>The member of the guild who is attacking right now.</summary>
    public string? attackerNick { get; set; }

    public float destructionPerc => totalBuildingCount == 0 ? 0 : (float)destroyedBuildingCount / totalBuildingCount * 100;
    public bool isAttacked => !string.IsNullOrEmpty(attackerNick);
}
