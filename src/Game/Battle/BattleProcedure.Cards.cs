using System.Diagnostics.CodeAnalysis;

namespace Orvo.Game;

/// <summary>The state of one arm of the deck during a battle.</summary>
public sealed class BattleArmsStat(ArmsData row)
{
    public ArmsData data => row;

    /// <summary>Whether the stage forbids the arm.</summary>
    public bool limited;

    public float reqBP;

    /// <summary>Seconds until the arm can be used again.</summary>
    public float coolTime;

    public int usedCount;
}

/// <summary>
/// The state of one skill of the deck during a battle. A skill can be used once a battle, however many the player has.
/// </summary>
public sealed class BattleSkillStat(EquipmentData? row, int count)
{
    public EquipmentData? equipData => row;
    public int leftCount = count;
    public int usedCount;

    public bool isUsable => leftCount >= 1 && usedCount == 0;
}

/// <summary>
/// A side's arms and skills, and the battle points that pay for them. The number of points depends on the buildings of the side's
/// own town.
/// </summary>
public partial class BattleProcedure
{
    readonly StageLimiter? mStageLimiter;

    public event Action<float>? onChangeBattlePoint;

    /// <summary>Raised when a card was used. There is no event for the end of its cooldown.</summary>
    public event Action<uint, bool>? onChangeArmsUsable, onChangeSkillUsable;

    /// <summary>The arms of the deck, one for each slot. Empty slots are null, also in the two lists that follow.</summary>
    public List<OwnArmsInfo?> armsInfo { get; private set; } = [];

    public ArmsData?[] armsDatas { get; private set; } = [];
    public BattleArmsStat?[] armsStats { get; private set; } = [];
    public List<SkillEquipmentInfo> equipSkillInfo { get; private set; } = [];
    public BattleSkillStat[] skillStats { get; private set; } = [];

    public float battlePoint { get; set; }
    public float usedBattlePoint { get; set; }
    public float maxBattlePoint { get; set; }
    public float battlePointPerTime { get; set; }

    public static int GetReqBP(ActorData row) => row is UnitData or AircraftData ? ((ArmsData)row).requiredBP : 0;

    public void Initialize()
    {
        (onChangeBattlePoint, onChangeSkillUsable) = (null, null);
        (battlePoint, usedBattlePoint, maxBattlePoint, battlePointPerTime) = (0, 0, 0, 0);
        foreach (var row in buildingInfo.Select(info => info.data).OfType<BuildingData>())
        {
            battlePoint += row.startingBP;
            maxBattlePoint += row.maxBP;
            battlePointPerTime += row.bpChargeAmount;
        }
        armsDatas = [.. armsInfo.Select(info => info?.data)];
        armsStats = Array.ConvertAll(armsDatas, row =>
            row is null ? null : new BattleArmsStat(row) { limited = mStageLimiter?.Check(row) == false, reqBP = GetReqBP(row) });
        skillStats = [.. equipSkillInfo.Select(skill => new BattleSkillStat(skill.equipData, skill.count))];
    }

    /// <summary>Refills the battle points and runs the cooldowns. Called in each step of a running battle.</summary>
    public void Update(float deltaTime)
    {
        if (deltaTime > 0 && battlePoint < maxBattlePoint)
            SetBattlePoint(MathF.Min(battlePoint + battlePointPerTime * deltaTime, maxBattlePoint));
        foreach (var stat in armsStats)
            stat?.coolTime = MathF.Max(0, stat.coolTime - deltaTime);
    }

    public bool GetArmsStat(uint dataID, [NotNullWhen(true)] out BattleArmsStat? stat) =>
        (stat = Find(armsStats, dataID, static one => one?.data.id)) is not null;

    public virtual ArmsData? GetArmsData(uint dataID) => GetArmsStat(dataID, out var stat) ? stat.data : null;

    public float GetBattlePointCost(uint dataID) => GetArmsStat(dataID, out var stat) ? stat.reqBP : 0;

    /// <summary>
    /// Whether the arm has cooled down and can be paid for. The stage's restrictions are enforced by the battle's interface.
    /// </summary>
    public virtual bool IsUsableArms(uint dataID) =>
        GetArmsStat(dataID, out var stat) && stat.coolTime <= 0 && stat.reqBP <= battlePoint;

    public virtual bool UseArms(uint dataID)
    {
        if (!GetArmsStat(dataID, out var stat) || stat.reqBP > battlePoint)
            return false;
        Pay(stat);
        stat.usedCount++;
        onChangeArmsUsable?.Invoke(dataID, false);
        return true;
    }

    public void CoolTimeReset()
    {
        foreach (var stat in armsStats)
            stat?.coolTime = 0;
    }

    public bool GetSkillStat(uint equipmentID, [NotNullWhen(true)] out BattleSkillStat? stat) =>
        (stat = Find(skillStats, equipmentID, static one => one.equipData?.id)) is not null;

    public virtual EquipmentData? GetSkillData(uint equipmentID) =>
        GetSkillStat(equipmentID, out var stat) ? stat.equipData : null;

    public virtual bool IsUsableSkill(uint equipmentID) => GetSkillStat(equipmentID, out var stat) && stat.isUsable;

    public virtual bool UseSkill(uint equipmentID)
    {
        if (!GetSkillStat(equipmentID, out var stat) || !stat.isUsable)
            return false;
        Spend(stat);
        onChangeSkillUsable?.Invoke(equipmentID, false);
        return true;
    }

    public (uint[] ids, int[] counts) GetUsedSkillInfo()
    {
        var used = Array.FindAll(skillStats, stat => stat is { equipData: not null, usedCount: > 0 });
        return (Array.ConvertAll(used, stat => stat.equipData!.id), Array.ConvertAll(used, stat => stat.usedCount));
    }

    public void UseBP(float bp)
    {
        usedBattlePoint += bp;
        SetBattlePoint(battlePoint - bp);
    }

    /// <param name="point">The points to be added; afterwards, the points for which there was room.</param>
    /// <returns>The points that were to be added.</returns>
    public float AddBattlePoint(ref float point)
    {
        float wanted = point;
        point = MathF.Min(point, maxBattlePoint - battlePoint);
        SetBattlePoint(MathF.Min(battlePoint + point, maxBattlePoint));
        return wanted;
    }

    /// <summary>Subtracts battle points, down to 0 at most, and returns how many were subtracted.</summary>
    public float SubBattlePoint(float point)
    {
        float taken = MathF.Min(point, battlePoint);
        SetBattlePoint(MathF.Max(battlePoint - point, 0));
        return taken;
    }

    protected void Pay(BattleArmsStat stat)
    {
        UseBP(stat.reqBP);
        stat.coolTime = stat.data.useCoolTime;
    }

    protected static void Spend(BattleSkillStat stat) =>
        (stat.leftCount, stat.usedCount) = (stat.leftCount - 1, stat.usedCount + 1);

    /// <summary>Finds the state of an arm or skill by its id. Called in every frame, so it allocates nothing.</summary>
    static T? Find<T>(T[] stats, uint id, Func<T, uint?> idOf)
    {
        foreach (var stat in stats)
        {
            if (idOf(stat) == id)
                return stat;
        }
        return default;
    }

    void SetBattlePoint(float value)
    {
        battlePoint = value;
        onChangeBattlePoint?.Invoke(value);
    }
}
