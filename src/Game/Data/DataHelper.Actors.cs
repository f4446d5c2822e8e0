namespace Orvo.Game;

/// <summary>
/// Queries of the data tables. Rows are shared by all callers; a missing one is null. Levels are never sorted: "first" and "last"
/// mean the order in the file.
/// </summary>
public static partial class DataHelper
{
    /// <summary>The row of an actor's level; 0 means level 1.</summary>
    public static ActorData? GetActorData(uint id, int lv) =>
        FindLevel(ActorDataCollection.inst.Find(id), lv, static row => row.lv);

    /// <inheritdoc cref="GetActorData(uint, int)"/>
    public static T? GetActorData<T>(uint id, int lv) where T : ActorData => (T?)GetActorData(id, lv);

    /// <summary>The row of a building's level; 0 means level 1. Null if the id is not a building's.</summary>
    public static BuildingData? GetBuildingData(uint id, int lv) =>
        GetActorData(id, lv) is BuildingData { objectType: OBJECT_TYPE.BUILDING } building ? building : null;

    /// <summary>The first row above an actor's level.</summary>
    public static ActorData? GetNextLevelActorData(uint id, int lv)
    {
        if (ActorDataCollection.inst.Find(id) is { } rows)
        {
            foreach (var row in rows)
            {
                if (row.lv > lv)
                    return row;
            }
        }
        return null;
    }

    /// <inheritdoc cref="GetNextLevelActorData(uint, int)"/>
    public static T? GetNextLevelActorData<T>(uint id, int lv) where T : ActorData => (T?)GetNextLevelActorData(id, lv);

    public static T? GetNextLevelActorData<T>(T data) where T : ActorData => GetNextLevelActorData<T>(data.id, data.lv);

    /// <summary>The last row below an actor's level.</summary>
    public static ActorData? GetPrevLevelActorData(uint id, int lv)
    {
        ActorData? last = null;
        if (ActorDataCollection.inst.Find(id) is { } rows)
        {
            foreach (var row in rows)
            {
                if (row.lv < lv)
                    last = row;
            }
        }
        return last;
    }

    /// <inheritdoc cref="GetPrevLevelActorData(uint, int)"/>
    public static T? GetPrevLevelActorData<T>(uint id, int lv) where T : ActorData => (T?)GetPrevLevelActorData(id, lv);

    public static T? GetPrevLevelActorData<T>(T data) where T : ActorData => GetPrevLevelActorData<T>(data.id, data.lv);

    /// <summary>The first row of an actor's highest level.</summary>
    public static ActorData? GetMaxLevelActorData(uint id)
    {
        ActorData? highest = null;
        if (ActorDataCollection.inst.Find(id) is { } rows)
        {
            foreach (var row in rows)
            {
                if (row.lv > (highest?.lv ?? 0))
                    highest = row;
            }
        }
        return highest;
    }

    /// <inheritdoc cref="GetMaxLevelActorData(uint)"/>
    public static T? GetMaxLevelActorData<T>(uint id) where T : ActorData => (T?)GetMaxLevelActorData(id);

    public static T? GetMaxLevelActorData<T>(T data) where T : ActorData => GetMaxLevelActorData<T>(data.id);

    /// <summary>All levels of an actor, in a new list.</summary>
    public static List<T> GetActorDataList<T>(uint id) where T : ActorData =>
        [.. ActorDataCollection.inst.Find(id)?.Cast<T>() ?? []];

    /// <summary>Whether a row describes an arm, with which the player attacks.</summary>
    public static bool IsArmsData(ActorData? data) => data?.objectType is OBJECT_TYPE.AIRCRAFT or OBJECT_TYPE.UNIT;

    /// <summary>The index of the grade's image on a page, from 0.</summary>
    public static int GetGradeIndex(ActorData data) => (int)data.grade - 1;

    /// <summary>The first row of the first building of a type.</summary>
    public static BuildingData? FindSpecifyBuildingDataBy(BUILDING_TYPE type)
    {
        foreach (var (_, rows) in ActorDataCollection.inst.collection)
        {
            if (rows[0] is BuildingData { objectType: OBJECT_TYPE.BUILDING } building && building.buildingType == type)
                return building;
        }
        return null;
    }

    /// <summary>The row of an effect's level; 0 means level 1.</summary>
    public static AffectData? GetAffectData(uint id, int lv) =>
        FindLevel(AffectDataCollection.inst.Find(id), lv, static row => row.lv);

    public static BuffData? GetBuffData(uint dataID) => BuffDataCollection.inst.Find(dataID)?[0];

    /// <summary>Finds the next level of a headquarters that adds slots for arms.</summary>
    /// <param name="unlockInfo">That level, and the number of slots that it adds.</param>
    public static bool GetNextUnlockFormationHQLevel(uint hqDataID, int hqLevel, out int[]? unlockInfo) =>
        FindUnlock(hqDataID, hqLevel, static hq => hq.formationSlot, out unlockInfo);

    /// <summary>Finds the next level of a headquarters that adds slots for skills.</summary>
    /// <inheritdoc cref="GetNextUnlockFormationHQLevel"/>
    public static bool GetNextUnlockSkillFormationHQLevel(uint hqDataID, int hqLevel, out int[]? unlockInfo) =>
        FindUnlock(hqDataID, hqLevel, static hq => hq.formationSkillSlot, out unlockInfo);

    static bool FindUnlock(uint id, int level, Func<BuildingData, int> slots, out int[]? unlockInfo)
    {
        for (var hq = GetBuildingData(id, level); hq is not null;)
        {
            var next = GetNextLevelActorData(hq);
            if (next is not null && slots(next) > slots(hq))
            {
                unlockInfo = [next.lv, slots(next) - slots(hq)];
                return true;
            }
            hq = next;
        }
        unlockInfo = null;
        return false;
    }

    static T? FindLevel<T>(List<T>? rows, int level, Func<T, int> levelOf) where T : TableRow
    {
        for (int i = 0; i < rows?.Count; i++)
        {
            if (levelOf(rows[i]) == (level == 0 ? 1 : level))
                return rows[i];
        }
        return null;
    }

    /// <summary>Registers the packages with the models of all actors, so that the next loading pass loads them.</summary>
    public static void RegisterPackageAll()
    {
        foreach (string package in GetActorPackages())
            Kernel.pack.RegisterPackage(package);
    }

    /// <summary>The packages with the models of all actors, each once.</summary>
    public static IEnumerable<string> GetActorPackages() => ActorDataCollection.inst.collection.Values
        .SelectMany(rows => rows)
        .Where(HasModel)
        .Select(row => $"packages/{row.bundleName}.qzp")
        .Distinct();

    static bool HasModel(ActorData row) =>
        !string.IsNullOrEmpty(row.artResourceModel) || !string.IsNullOrEmpty(row.artResourceModelEnemy)
        || !string.IsNullOrEmpty(row.artResourceModelEnemyGrass) || !string.IsNullOrEmpty(row.artResourceModelEnemySand)
        || !string.IsNullOrEmpty(row.artResourceModelEnemySnow) || !string.IsNullOrEmpty(row.artResourceModelEnemyVolcano);
}
