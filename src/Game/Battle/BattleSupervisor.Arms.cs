using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>An aircraft that waits for its launch.</summary>
public sealed record UseArmsInfo(
    AircraftData data, OrvoC.Team team, int group, bool enemy, Vector3 target, Map targetMap, float delayed)
{
    public float accTime;
}

/// <summary>
/// The use of cards: turns clicks into aircraft, troops and skills on the island, and fire requests into shots.
/// </summary>
public sealed partial class BattleSupervisor
{
    /// <summary>
    /// One use of a card, for the battle's report. The result is 1 once the card has landed and 2 once it has done its work.
    /// </summary>
    public readonly record struct ArmsUsageLog(uint dataID, float time, Vector3 pos, int result);

    readonly List<UseArmsInfo> mUseArmsList = [];
    readonly List<AmmoFireInfo> mAmmoInfoList = [];
    readonly OrderedDictionary<int, ArmsUsageLog> mArmsUsageLog = [];
    int mGroupIndex;

    /// <summary>The uses of cards by group, in the order of their launch.</summary>
    public IReadOnlyDictionary<int, ArmsUsageLog> armsUsageLog => mArmsUsageLog;

    /// <summary>Creates the group number that all actors from one use of a card share.</summary>
    public int GetGroupIndex() => ++mGroupIndex;

    /// <summary>Uses a card at a target. Returns false and does nothing if it cannot be used now or there.</summary>
    public bool UseArms(int playerIndex, uint armsID, Vector3 target)
    {
        if (Aim(playerIndex, target) is not var (side, at) || !side.IsUsableArms(armsID)
            || side.GetArmsData(armsID) is not { } arms || arms is AircraftData && map!.team == side.team)
            return false;
        SendEvent(
            playerIndex, EventMessage.Arms, new ArmsEventArg { armsID = armsID, targetMapIndex = map!.mapIndex, targetPos = at });
        return true;
    }

    /// <inheritdoc cref="UseArms"/>
    public bool UseSkill(int playerIndex, uint equipmentID, Vector3 target)
    {
        if (!BattleHelper.IsSkillUsableBattle(battleType) || Aim(playerIndex, target) is not var (side, at)
            || !side.IsUsableSkill(equipmentID) || side.GetSkillData(equipmentID) is null)
            return false;
        SendEvent(playerIndex, EventMessage.Skill,
            new SkillEventArg { equipmentID = equipmentID, targetMapIndex = map!.mapIndex, targetPos = at });
        return true;
    }

    public bool InvokeUseArms(BattleProcedure side, uint armsID, Vector3 target, Map targetMap)
    {
        if (side.GetArmsData(armsID) is not { } arms)
            return false;
        side.UseArms(armsID);
        UseAircraft(side.team, side.enemy, arms as AircraftData, target, targetMap);
        return true;
    }

    public bool InvokeUseSkill(BattleProcedure side, uint equipmentID, Vector3 target, Map targetMap)
    {
        if (side.GetSkillData(equipmentID) is not { } skill || !side.UseSkill(equipmentID))
            return false;
        switch (skill.skillType == SKILL_TYPE.SUMMON ? DataHelper.GetActorData(skill.referenceID, skill.referenceLv) : null)
        {
            case UnitData unit:
                var tiles = targetMap.GetMoveTilesInRange(target, Constants.TROOPS_DISEMBARK_RANDOM_RADIUS, true);
                for (int i = 0, group = GetGroupIndex(); i < unit.sendTroopsNumber; i++)
                    DropUnit(unit.id, unit.lv, group, BattleHelper.GetLandingPos(targetMap, target, tiles));
                break;
            case GeneratorData row:
                var generator = CreateActor(true, row, row.lv, side.team, GetGroupIndex(), target, side.enemy) as GeneratorActor;
                generator?.Play(targetMap, target);
                break;
            case AircraftData aircraft:
                UseAircraft(side.team, side.enemy, aircraft, target, targetMap);
                break;
        }
        return true;
    }

    public bool InvokeDropUnit(BattleProcedure side, uint unitID, int level, int group, Vector3 target, Map targetMap)
    {
        var unit =
            CreateActor(true, DataHelper.GetActorData(unitID, level) as UnitData, level, side.team, group, target, side.enemy);
        unit?.Play(targetMap);
        return unit is not null;
    }

    public void UseAircraft(OrvoC.Team team, bool isEnemy, AircraftData? row, Vector3 target, Map targetMap)
    {
        if (row is null)
            return;
        int group = GetGroupIndex();
        for (int i = 0; i < row.ammoPerShot; i++)
        {
            var point = Spread(row.targetingType, target, i, row.ammoPerShot, row.spreadRadius);
            mUseArmsList.Add(new UseArmsInfo(row, team, group, isEnemy, point, targetMap, row.ammoPerShotDelay * i));
        }
        PushArmsUsageLog(group, row.id, mTotalPlayTime, target, 0);
    }

    public void FireAmmo(AmmoFireInfo info)
    {
        if (info.data is not { } row)
            return;
        int count = int.Max(row.ammoPerShot, 1);
        for (int i = 0; i < count; i++)
        {
            var point = Spread(row.targetingType, info.targetPos, i, count, row.spreadRadius);
            mAmmoInfoList.Add(info with { targetPos = point, fireDelayed = row.ammoPerShotDelay * i, fireAccTime = 0 });
        }
    }

    /// <summary>Works out the targets of the shots that are fired together.</summary>
    public Vector3[] GenTargetPositions(TARGETING_TYPE type, Vector3 target, int count, float spreadRadius) =>
        [.. Enumerable.Range(0, count).Select(i => Spread(type, target, i, count, spreadRadius))];

    public void PushArmsUsageLog(int group, uint dataID, float time, Vector3 pos, int result) =>
        mArmsUsageLog[group] = new ArmsUsageLog(dataID, time, pos, result);

    public void PushArmsUsageLog(int group, int result) =>
        mArmsUsageLog[group] = mArmsUsageLog.GetValueOrDefault(group) with { result = result };

    /// <summary>Tells the defences that an aircraft was launched.</summary>
    public void Defense(AircraftActor aircraft)
    {
        foreach (var defence in mDefenses)
        {
            if (defence.defensible)
                defence.Defense(aircraft);
        }
    }

    /// <summary>
    /// Whether a tap on a point of the ground can send a card there. A lesson moves the point to the tile for which it asks.
    /// </summary>
    public bool IsTarget(ref Vector3 point) => IsTutorialMapTouch(ref point) && ToMap(point) is not null;

    (BattleProcedure Side, Vector3 At)? Aim(int playerIndex, Vector3 target) =>
        IsTutorialMapTouch(ref target) && ToMap(target) is { } at && mProcs.ElementAtOrDefault(playerIndex) is { } side
            ? (side, at)
            : null;

    Vector3 Spread(TARGETING_TYPE type, Vector3 target, int index, int count, float radius)
    {
        switch (type)
        {
            case TARGETING_TYPE.AIMING or TARGETING_TYPE.NORMAL:
                return target;
            case TARGETING_TYPE.SPREAD:
                return target + Math.ToVector3YFlat(RandomCircle()) * radius;
            case TARGETING_TYPE.SPHERE:
                return target + RandomSphere() * radius;
            case TARGETING_TYPE.REGULARSPREAD: // each within a slice of its own
                float turn = Random(360f / count * index, 360f / count * (index + 1)) * SimMath.Radians;
                return target + new Vector3(SimMath.Cos(turn), 0, -SimMath.Sin(turn)) * Random(radius);
            default:
                return Vector3.Zero;
        }
    }

    void UpdateArms(float dt)
    {
        for (int i = 0; i < mUseArmsList.Count; i++)
        {
            var use = mUseArmsList[i];
            if ((use.accTime += dt) < use.delayed)
                continue;
            mUseArmsList.RemoveAt(i--);
            Try(use, static (battle, use) => battle.Launch(use));
        }
    }

    void Launch(UseArmsInfo use)
    {
        if (CreateActor(true, use.data, use.data.lv, use.team, use.group, Vector3.Zero, use.enemy) is not AircraftActor aircraft)
            return;
        aircraft.Play(use.target, use.targetMap);
        ShowMark(aircraft, use.target);
        Defense(aircraft);
    }

    /// <summary>Launches the shots that are due, including those that are queued during the loop.</summary>
    void UpdateAmmo(float dt)
    {
        for (int i = 0; i < mAmmoInfoList.Count; i++)
        {
            var shot = mAmmoInfoList[i];
            if ((shot.fireAccTime += dt) < shot.fireDelayed)
                continue;
            mAmmoInfoList.RemoveAt(i--);
            Try(shot, static (battle, shot) => battle.Launch(shot));
        }
    }

    void Launch(AmmoFireInfo shot) =>
        (CreateActor(true, shot.data, shot.data!.lv, shot.team, 0, shot.muzzlePos, shot.enemy) as AmmoActor)?.Play(shot);

    /// <summary>Runs a launch and logs its exception, so that one failed launch does not abort the step.</summary>
    void Try<T>(T order, Action<BattleSupervisor, T> launch)
    {
        try
        {
            launch(this, order);
        }
        catch (Exception fault)
        {
            Stage.Current.Log.Fault($"A launch in step {frames}", fault);
        }
    }

    void ClearArms()
    {
        mUseArmsList.Clear();
        ClearMarks();
    }

    void ReleaseArms()
    {
        mGroupIndex = 0;
        mAmmoInfoList.Clear();
        mArmsUsageLog.Clear();
    }
}
