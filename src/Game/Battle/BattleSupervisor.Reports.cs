namespace Orvo.Game;

// The reports of a battle to the server. Their fields are those of the form, in its order; a list that is null adds nothing.
public sealed partial class BattleSupervisor
{
    /// <summary>The report of a battle against another player.</summary>
    public record struct BattleInfo
    {
        /// <summary>The buildings that were pillaged.</summary>
        public long[]? BID;

        /// <summary>
        /// For each pillaged building: the percentage of its hit points that is left, and the gold, wood and titanium taken.
        /// </summary>
        public int[]? BHPP, BSG, BSW, BST;

        /// <summary>The gold, wood and titanium that could have been taken in all.</summary>
        public int SGM, SWM, STM;

        /// <summary>
        /// The buildings destroyed, the defences in all, the defences destroyed, the seconds played, and the battle points used.
        /// </summary>
        public int DBTC, DDBTC, DDBC, BT, BP;

        /// <summary>The arms that were used, and how often each.</summary>
        public uint[]? AIDX;
        public int[]? AUC;

        /// <summary>The buildings that were damaged, and the hit points that each has left.</summary>
        public long[]? EBID;
        public int[]? EBHP;

        /// <summary>The places where the ground was hit, with four numbers for each.</summary>
        public int[]? AAD;

        /// <summary>The events that are running, and the points for each.</summary>
        public uint[]? EVI;
        public int[]? EVP;

        public uint[]? USEDSKILL;
    }

    /// <summary>The report of a battle for a stage. Its fields mean the same as those of <see cref="BattleInfo"/>.</summary>
    public record struct PVEBattleInfo
    {
        public int DBTC, DDBTC, BT, BP;
        public uint[]? AIDX;
        public int[]? AUC;
        public uint[]? EVI;
        public int[]? EVP;
        public uint[]? USEDSKILL;
    }

    /// <summary>The damaged buildings that a battle of a guild war leaves to the next attacker.</summary>
    public readonly record struct GWBattleInfo(long[] EBID, int[] EBHP);

    /// <summary>A building that was pillaged, and what it has lost of each resource.</summary>
    public readonly record struct PillageBuildingInfo(long uid, int remainsHPPerc, int[] resources);

    public const int MAX_ARMSUSAGE_LOG_COUNT = 10;

    public PVEBattleInfo GeneratePVEBattleInfo()
    {
        Director.userEvent.RefreshEventPoint(isWin: gainedStarPoint >= 1);
        return SumUp();
    }

    public BattleInfo GenerateBattleInfo()
    {
        Director.userEvent.RefreshEventPoint(isWin: gainedStarPoint >= 1);
        return SumUpRaid();
    }

    PVEBattleInfo SumUp()
    {
        var events = Director.userEvent;
        var used = Attacker.armsStats.OfType<BattleArmsStat>().Where(stat => stat.usedCount > 0).ToArray();
        return new PVEBattleInfo
        {
            DBTC = Defender.destroyedBuildingCount, DDBTC = Defender.totalDefBuildingCount,
            BT = (int)mTotalPlayTime, BP = (int)Attacker.usedBattlePoint,
            AIDX = Array.ConvertAll(used, stat => stat.data.id), AUC = Array.ConvertAll(used, stat => stat.usedCount),
            EVI = events.GetEventIds(), EVP = events.GetEventPts(),
            USEDSKILL = Attacker.GetUsedSkillInfo().ids is { Length: > 0 } skills ? skills : null,
        };
    }

    BattleInfo SumUpRaid()
    {
        var common = SumUp();
        var pillaged = GetPillagedBuildingInfos(Defender.buildings);
        var damaged = Damaged();
        return new BattleInfo
        {
            BID = [.. pillaged.Select(info => info.uid)], BHPP = [.. pillaged.Select(info => info.remainsHPPerc)],
            BSG = Taken(ResHelper.GOLD), BSW = Taken(ResHelper.WOOD), BST = Taken(ResHelper.TITANIUM),
            SGM = Offered(ResHelper.GOLD), SWM = Offered(ResHelper.WOOD), STM = Offered(ResHelper.TITANIUM),
            DBTC = common.DBTC, DDBTC = common.DDBTC, DDBC = Defender.destroyedDefBuildingCount, BT = common.BT, BP = common.BP,
            AIDX = common.AIDX, AUC = common.AUC, AAD = [.. GetPointOfImpact(map!)],
            EBID = [.. damaged.Select(building => building.uid)], EBHP = [.. damaged.Select(building => (int)building.hp)],
            EVI = common.EVI, EVP = common.EVP, USEDSKILL = common.USEDSKILL,
        };

        int[] Taken(int kind) => [.. pillaged.Select(info => info.resources[kind])];

        int Offered(int kind) => ResHelper.GetArrayValueSafe(Defender.pillagable, kind);
    }

    /// <summary>
    /// Reports the damaged buildings, except ruins that earlier attacks have left. A building that stands on a fraction of a hit
    /// point is reported with one: the server counts the stars from the buildings that have none.
    /// </summary>
    public GWBattleInfo GenerateGWBattleInfo()
    {
        var damaged = Damaged().FindAll(building =>
            !Defender.buildingInfo.Exists(info => info.uid == building.uid && info.damagedHP >= info.data.hp));
        return new GWBattleInfo(
            [.. damaged.Select(building => building.uid)],
            [.. damaged.Select(building => building.isAlive ? int.Max(1, (int)building.hp) : 0)]);
    }

    List<BuildingActor> Damaged() => Defender.buildings.FindAll(building => building.hp < building.maxHP);

    public static List<PillageBuildingInfo> GetPillagedBuildingInfos(List<BuildingActor> buildings) =>
    [
        .. from building in buildings
           let taken = Enumerable.Range(0, ResHelper.MAX).Select(kind =>
               building.originPillageValues.ElementAtOrDefault(kind)
               - building.remainPillageValues.ElementAtOrDefault(kind)).ToArray()
           where taken.Any(amount => amount != 0)
           select new PillageBuildingInfo(building.uid, (int)MathF.Round(building.hp / building.maxHP * 100), taken),
    ];

    /// <summary>The sections with the most landings, then those with the most missile impacts.</summary>
    public static IEnumerable<int> GetPointOfImpact(Map island) =>
        from type in (OrvoC.PointOfImpactType[])[OrvoC.PointOfImpactType.UnitLanding, OrvoC.PointOfImpactType.MissileImpact]
        from section in island.GetPointOfImpactRank(type).Take(OrvoC.MAX_POINT_OF_IMPACT_BY_TYPE_COUNT)
        from number in GetPointOfImpact(section, type)
        select number;

    public static int[] GetPointOfImpact(MapSection section, OrvoC.PointOfImpactType type) =>
        [(int)type, section.sectPos.x, section.sectPos.y, section.GetPointOfImpact(type)];

    /// <summary>The first launches of the battle, as JSON.</summary>
    public string GetArmsUsageLog() => JSONNode.Array(mArmsUsageLog.Values.Take(MAX_ARMSUSAGE_LOG_COUNT), launch =>
    {
        var tile = map!.Position_To_BuildPoint(launch.pos, GridSpace.World);
        var entry = JSONNode.Object();
        (entry["idx"], entry["x"], entry["y"]) = (launch.dataID, tile.x, tile.y);
        (entry["ret"], entry["time"]) = (launch.result, (int)launch.time);
        return entry;
    }).ToString();
}
