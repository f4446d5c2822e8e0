using System.Numerics;

namespace Orvo.Game;

/// <summary>
/// The score of a battle: the stars, round points, time and battle points that a destroyed or plundered building brings, and the
/// end that it may cause.
/// </summary>
public sealed partial class BattleSupervisor
{
    const int AllStars = 3;

    /// <summary>The effects that fly out of a plundered building, by resource.</summary>
    static readonly string[] battleGainResFxName = ["FX_Resource_Gold", "FX_Resource_Wood", "FX_Resource_Stone"];

    readonly FxObject?[] mBattleGainResFx = new FxObject?[battleGainResFxName.Length];

    /// <summary>The time that was added to the clock but is not displayed yet.</summary>
    readonly Queue<(float Applied, float Gained)> mLazyAddTimeQ = [];

    public event Action<int>? onChangeStarPoint;

    /// <summary>Raised when round points were gained, with the change and the new sum.</summary>
    public event Action<int, int>? onRoundPointGained;

    public event Action<Vector3, float>? onTimeGained;
    public event Action<float>? onBPGained;
    public event Action<Vector3, BuildingActor>? onEventPointGained;
    public event Action? onDecreaseDefenderBuilding;
    public event Action<RESOURCE_TYPE, int>? onDecreaseDefenderResource;

    /// <summary>Reserved for the tutorial: nothing raises it or listens to it.</summary>
    public Action? onTutorialDecreaseDefenderBuilding;

    public int gainedStarPoint { get; set; }
    public bool roundPointEnable { get; private set; }

    /// <summary>The round points gained in this battle, by <see cref="OrvoC.BattleRoundPointType"/>.</summary>
    public int[] gainedRoundPoint { get; private set; } = new int[OrvoC.MAX_BattleRoundPointType];

    public int totalGainedRoundPoint => gainedRoundPoint.Sum();

    /// <summary>The player's points in this round before the battle.</summary>
    public int beforeCumRoundPoint { get; private set; }

    /// <summary>The displayed time left. Gained time is added when its icon has flown to the clock.</summary>
    public float lazyRemainPlayTime { get; private set; }

    /// <summary>Where the last building was destroyed; before the first one, where the last loot was taken.</summary>
    public Vector3 lastEventPosition { get; private set; }

    /// <summary>The stars for the share of the loot that was taken; an island without loot gives none that way.</summary>
    public static int StarsOfPillage(int pillaged, int pillagable) =>
        Array.FindLastIndex(Constants.PLUNDER_STAR_CONDITION, share => share <= (float)pillaged / pillagable) + 1;

    /// <summary>Adds the oldest pending gain to the displayed clock, and returns what its building was worth.</summary>
    public float PushLazyPlayTime()
    {
        mLazyAddTimeQ.TryDequeue(out var gain);
        lazyRemainPlayTime += gain.Applied;
        return gain.Gained;
    }

    public void AddTime(Vector3 position, float gained)
    {
        float applied = MathF.Min(gained, Constants.BATTLE_LIMIT_TIME - remainPlayTime);
        if (applied <= 0)
            return;
        mLazyAddTimeQ.Enqueue((applied, gained));
        remainPlayTime += applied;
        onTimeGained?.Invoke(position, applied);
    }

    /// <summary>Adds round points. Points for stars replace the earlier ones; the other kinds add up.</summary>
    public void AddRoundPoint(OrvoC.BattleRoundPointType type, int points)
    {
        if (!roundPointEnable)
            return;
        int change = type == OrvoC.BattleRoundPointType.Star ? points - gainedRoundPoint[(int)type] : points;
        gainedRoundPoint[(int)type] += change;
        onRoundPointGained?.Invoke(change, totalGainedRoundPoint);
    }

    /// <summary>Resets the score and removes all listeners; the interface subscribes after the set-up.</summary>
    void InitGamePoint(int preStarPoint, int preRoundPoint)
    {
        (gainedStarPoint, beforeCumRoundPoint) = (preStarPoint, preRoundPoint);
        gainedRoundPoint = new int[OrvoC.MAX_BattleRoundPointType];
        (onStartPlaying, onChangeStarPoint, onRoundPointGained, onTimeGained, onBPGained) = (null, null, null, null, null);
        (onEventPointGained, onDecreaseDefenderBuilding, onDecreaseDefenderResource) = (null, null, null);
        onTutorialDecreaseDefenderBuilding = null;
    }

    void OnBuildingDestructed(BuildingActor building)
    {
        if (!isPlaying)
            return;
        var row = building.buildingData;
        lastEventPosition = building.position;
        onDecreaseDefenderBuilding?.Invoke();
        if (building.covered)
            Uncover(building.curMap, building);
        if (row.buildingType == BUILDING_TYPE.HQ)
            UncoverAllFx(building.centerPoint);
        OnChangeActorSelectable(building);
        AddRoundPoint(OrvoC.BattleRoundPointType.Building, row.lv * Constants.RANK_SCORE_BUILDING);
        onEventPointGained?.Invoke(building.position, building);
        if (CheckEndBattle(GetProc(building.team)!))
            return;
        AddTime(building.position, row.timeGain);
        float points = row.bpGain;
        if (points <= 0)
            return;
        GetEnemyProc(building.team)!.AddBattlePoint(ref points);
        onBPGained?.Invoke(points);
    }

    void OnBuildingPillaged(BuildingActor building, int[] amounts)
    {
        for (int i = 0; i < amounts.Length; i++)
        {
            if (amounts[i] <= 0)
                continue;
            onDecreaseDefenderResource?.Invoke((RESOURCE_TYPE)i, amounts[i]);
            if (hasPicture)
                (mBattleGainResFx[i] ??= Director.fx.Play(battleGainResFxName[i]))?.PlayEmit(
                    building.position, ResHelper.ClampResObjCount((RESOURCE_TYPE)i, amounts[i]));
        }
        var defender = GetProc(building.team)!;
        if (defender.destroyedBuildingCount == defender.firstDestroyedBuildingCount)
            lastEventPosition = building.position;
        CheckEndBattle(defender);
    }

    /// <summary>Counts the stars, and ends the battle if it is won. Returns whether it is.</summary>
    bool CheckEndBattle(BattleProcedure defender)
    {
        bool isWon = battleGoal == OrvoC.BattleGoal.Destruction
            ? CheckDestructConditionEndBattle(defender)
            : CheckPillageConditionEndBattle(defender);
        if (!isWon)
            return false;
        AddRoundPoint(OrvoC.BattleRoundPointType.LeftTime, (int)(remainPlayTime * Constants.RANK_SCORE_TIME));
        EndPlaying(OrvoC.BattleEndType.Normal);
        return true;
    }

    bool CheckPillageConditionEndBattle(BattleProcedure defender)
    {
        int stars = defender.remainBuildingCount == 0
            ? AllStars
            : StarsOfPillage(defender.totalPillaged, defender.totalPillagable);
        if (stars != gainedStarPoint)
        {
            gainedStarPoint = stars;
            onChangeStarPoint?.Invoke(stars);
        }
        return stars == AllStars;
    }

    bool CheckDestructConditionEndBattle(BattleProcedure defender)
    {
        int stars = BattleRules.StarsOfDestruction(
            defender.destroyedBuildingCount, defender.totalBuildingCount, defender.IsDestroyedHQ());
        if (stars != gainedStarPoint)
        {
            gainedStarPoint = stars;
            AddRoundPoint(OrvoC.BattleRoundPointType.Star, Constants.RANK_SCORE_STAR.ElementAtOrDefault(stars - 1));
            if (battleType == OrvoC.BattleType.ClanWar && stars == 1) // in a war the first star wins all the loot
            {
                for (int i = 0; i < defender.pillagable.Length; i++)
                    onDecreaseDefenderResource?.Invoke((RESOURCE_TYPE)i, defender.pillagable[i]);
            }
            onChangeStarPoint?.Invoke(stars);
        }
        return defender.remainBuildingCount == 0;
    }
}
