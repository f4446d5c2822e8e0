using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// An aircraft that brings troops to its target point, sets them down one after the other on free ground around it, and flies
/// back.
/// </summary>
public sealed class AircraftActorDropship : AircraftActor
{
    public const string ani_arrival = "Arrival";
    const float HullWidth = 2.5f, HullLength = 3.2f;

    List<TileM> mLandingTiles = [];
    float mDropTimeStep;
    int mRemainUnitCount;

    /// <summary>The row of the troops on board, which have the aircraft's level.</summary>
    public UnitData? unitData => DataHelper.GetActorData(aircraftData.airdropId, data.lv) as UnitData;

    public override WorkingType workingType => WorkingType.Army;
    public override float workingRadius => Constants.TROOPS_DISEMBARK_RANDOM_RADIUS;

    /// <summary>The height of the buildings on which the barge lands; mines do not count, as they must not be noticed.</summary>
    [OnlyShows]
    public float roof { get; private set; }

    public override void Play(Vector3 target, Map map)
    {
        base.Play(target, map);
        if (Stage.HasPicture)
            roof = RoofAt(target);
    }

    protected override void OnReached()
    {
        angleV = 0;
        LookAround(aircraftData.detectRadius);
        mLandingTiles = curMap!.GetMoveTilesInRange(reachPos, workingRadius, true);
        (mRemainUnitCount, mDropTimeStep) = (unitData?.sendTroopsNumber ?? 0, 0);
        model?.SetAniTrigger(ani_arrival);
        battle!.PushArmsUsageLog(group, 1);
        TellReached();
    }

    protected override void OnReaching(float deltaTime)
    {
        if (mRemainUnitCount < 1)
        {
            DestructSelf();
            return;
        }
        float delay = Constants.TROOPS_DISEMBARK_DELAY;
        for (mDropTimeStep += deltaTime; mDropTimeStep >= delay && mRemainUnitCount > 0; mDropTimeStep -= delay)
        {
            mRemainUnitCount--;
            battle!.DropUnit(unitData!.id, unitData.lv, group, BattleHelper.GetLandingPos(curMap!, targetPos, mLandingTiles));
        }
    }

    [OnlyShows]
    float RoofAt(Vector3 target)
    {
        float highest = 0;
        foreach (var actor in battle!.actors)
        {
            if (actor is BuildingActor { isAlive: true } building and not BuildingActorMine && IsBelow(building, target))
                highest = MathF.Max(highest, building.anchorPos.Y - target.Y);
        }
        return highest;
    }

    static bool IsBelow(BuildingActor building, Vector3 hull)
    {
        var way = Vector3.Abs(building.position - hull) - new Vector3(building.bodySize);
        return way.X < HullWidth / 2 && way.Z < HullLength / 2;
    }

    protected override void OnTerminate()
    {
        base.OnTerminate();
        DestructSelf();
    }
}
