namespace Orvo.Game;

/// <summary>One side of a battle: its player, its deck, and the state of its island.</summary>
public partial class BattleProcedure
{
    public BattleProcedure(int playerIndex, Player player, OrvoC.Team team, bool enemy, uint themeID, StageLimiter? stageLimiter)
    {
        (this.playerIndex, this.player, this.team, this.enemy, this.themeID) = (playerIndex, player, team, enemy, themeID);
        (uid, nickName, level, tierPoint) = (player.uid, player.nickName, player.level, player.curTierInfo.tierPoint);
        (guildEmblemID, guildName) = (player.guildEmblemID, player.guildName);
        (stageAsset, lostStar, mapCoverInfo) = (player.stageAssetName, player.lostStar, player.mapCoverInfo);
        (openObstacleAreaIDs, buildingInfo) = ([.. player.openObstacleIDs], player.buildings);
        (resource, maxResource, pillagable) = ([.. player.resources], player.maxResources, player.pillagableRes);
        armsInfo = [.. player.curDeck.armsIDs?.Select(id => player.Find_ArmsInfo(id)) ?? []];
        equipSkillInfo = player.Get_SkillFromDeck();
        mStageLimiter = stageLimiter;
        Count();
    }

    /// <summary>Creates an empty side, to be filled from a record.</summary>
    protected BattleProcedure(bool enemy) => this.enemy = enemy;

    /// <summary>Raised when a building that counts for the result is destroyed.</summary>
    public event Action<BuildingActor>? onDestructedBuilding;

    /// <summary>Raised when resources were taken from a building, with the amount of each.</summary>
    public event Action<BuildingActor, int[]>? onPillagedBuilding;

    /// <summary>The side's index: 0 attacks, 1 defends.</summary>
    public int playerIndex { get; private set; }

    /// <summary>The player of this side; null in a replay.</summary>
    public Player? player { get; }

    public OrvoC.Team team { get; private set; }

    /// <summary>Whether this side is the viewer's opponent.</summary>
    public bool enemy { get; }

    public long uid { get; private set; }
    public string? nickName { get; private set; }
    public int level { get; private set; }
    public int tierPoint { get; private set; }
    public uint guildEmblemID { get; private set; }
    public string? guildName { get; private set; }

    public string? stageAsset { get; private set; }
    public uint themeID { get; private set; }
    public HashSet<uint> openObstacleAreaIDs { get; private set; } = [];
    public List<OwnBuildingInfo> buildingInfo { get; private set; } = [];
    public OwnBuildingInfo? hqInfo { get; private set; }

    /// <summary>The defender's state after earlier attacks of a guild war: the stars lost, and the fog that is left.</summary>
    public int lostStar { get; private set; }

    public byte[]? mapCoverInfo { get; private set; }

    public int[] resource { get; set; } = [];
    public int[] maxResource { get; set; } = [];

    /// <summary>The gold, wood and titanium that can be taken, and that were taken.</summary>
    public int[] pillagable { get; set; } = [];

    public int[] pillaged { get; set; } = new int[ResHelper.MAX_PILLAGE_RES];
    public int totalPillagable { get; set; }
    public int totalPillaged { get; set; }

    /// <summary>The number of buildings that count for the result; mines never do.</summary>
    public int totalBuildingCount { get; set; }

    public int destroyedBuildingCount { get; set; }
    public int remainBuildingCount => totalBuildingCount - destroyedBuildingCount;
    public int totalDefBuildingCount { get; set; }
    public int destroyedDefBuildingCount { get; set; }

    /// <summary>The numbers of buildings when the battle began.</summary>
    public int firstTotalBuildingCount { get; private set; }

    public int firstDestroyedBuildingCount { get; private set; }

    public bool isAutoUsableArmsTutorial { get; set; }
    public float totalDamage { get; set; }

    /// <summary>The island of this side; null for the attacker.</summary>
    public Map? map { get; private set; }

    public List<BuildingActor> buildings { get; private set; } = [];
    public List<UnitActor> units { get; } = [];

    BuildingActorHeadquarter? mHQ;

    public static bool IsDestBuilding(BuildingData row) => BattleRules.Counts(row);

    public static bool IsDefenseBuilding(BuildingData row) => row.buildingType == BUILDING_TYPE.DEFENSE && IsDestBuilding(row);

    public bool IsDestroyedHQ() => mHQ is { isDead: true };

    public void LinkActors(Map island, List<BuildingActor> actors)
    {
        (map, buildings) = (island, actors);
        mHQ = actors.OfType<BuildingActorHeadquarter>().FirstOrDefault();
    }

    public void Play()
    {
        foreach (var building in buildings)
        {
            building.Play(map);
            building.onDeadOrAlive += OnDestructBuilding;
            (building as BuildingActorStorage)?.SetResources(resource, maxResource);
            if (building is BuildingActorHeadquarter or BuildingActorProduce or BuildingActorStorage)
                building.onChangeHP += OnPillagedBuilding;
        }
    }

    public void RegisterUnit(UnitActor unit) => units.Add(unit);

    public void UnregisterUnit(UnitActor unit) => units.Remove(unit);

    void Count()
    {
        var counted = buildingInfo.FindAll(info => info.data is { } row && IsDestBuilding(row));
        var defences = counted.FindAll(info => IsDefenseBuilding(info.data));
        firstTotalBuildingCount = totalBuildingCount = counted.Count;
        firstDestroyedBuildingCount = destroyedBuildingCount = counted.Count(IsRuin);
        (totalDefBuildingCount, destroyedDefBuildingCount) = (defences.Count, defences.Count(IsRuin));
        hqInfo = counted.Find(info => info.data.buildingType == BUILDING_TYPE.HQ);
        totalPillagable = (int)long.Min(pillagable.Sum(amount => (long)amount), int.MaxValue);

        static bool IsRuin(OwnBuildingInfo info) => info.damagedHP >= info.data.hp;
    }

    void OnDestructBuilding(Actor actor, bool bySelf)
    {
        var building = (BuildingActor)actor;
        if (building.isAlive || !IsDestBuilding(building.buildingData))
            return;
        destroyedBuildingCount++;
        if (IsDefenseBuilding(building.buildingData))
            destroyedDefBuildingCount++;
        ShakeHQ(building);
        onDestructedBuilding?.Invoke(building);
    }

    /// <summary>Damages the headquarters when another building falls. This never destroys it.</summary>
    void ShakeHQ(BuildingActor fallen)
    {
        const float percent = 0.01f;
        if (mHQ is null)
            return;
        float damage = MathF.Min(
            fallen.maxHP * Constants.HQ_DAMAGE_BY_DESTROY_BUILDING * percent,
            mHQ.maxHP * Constants.HQ_MAX_DAMAGE_FROM_ONE_BUILDING * percent);
        float room = mHQ.hp - mHQ.maxHP * Constants.HQ_DAMAGE_LOW_LIMIT * percent;
        mHQ.SetHP(mHQ.hp - MathF.Max(0, MathF.Min(room, damage)), true);
    }

    void OnPillagedBuilding(Actor actor, bool bySelf)
    {
        var building = (BuildingActor)actor;
        int[]? taken = null;
        for (int i = 0; i < building.pillageFactor.Length && building.hp < building.preHP; i++)
        {
            int amount = Pillage(building, i);
            if (amount <= 0)
                continue;
            building.remainPillageValues[i] -= amount;
            (taken ??= new int[building.pillageFactor.Length])[i] = amount;
            pillaged[i] += amount;
            totalPillaged += amount;
        }
        if (taken is not null)
            onPillagedBuilding?.Invoke(building, taken);
    }

    /// <summary>The whole units of a resource that the last hit has looted. The fraction carries over to the next hit.</summary>
    static int Pillage(BuildingActor building, int kind)
    {
        int left = building.remainPillageValues[kind];
        if (building.pillageFactor[kind] <= 0 || left < 1)
            return 0;
        if (building.isDead)
            return left;
        ref float exact = ref building.remainPillagePersistent[kind];
        exact = MathF.Max(0, exact - (building.preHP - building.hp) * building.pillageFactor[kind]);
        return left - exact > 1 ? (int)(left - exact) : 0;
    }
}

/// <summary>The side of a battle that no player controls.</summary>
public sealed class AIBattleProcedure(
    int playerIndex, Player player, OrvoC.Team team, bool enemy, uint themeID, StageLimiter? stageLimiter)
    : BattleProcedure(playerIndex, player, team, enemy, themeID, stageLimiter);
