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

    /// <summary>The distance from the barge's middle at which soldiers are below it, and how high it then hovers.</summary>
    const float CrowdRadius = 1.9f, OverHeads = 1.25f;

    List<TileM> mLandingTiles = [];
    float mDropTimeStep;
    int mRemainUnitCount;

    /// <summary>The row of the troops on board, which have the aircraft's level.</summary>
    public UnitData? unitData => DataHelper.GetActorData(aircraftData.airdropId, data.lv) as UnitData;

    public override WorkingType workingType => WorkingType.Army;
    public override float workingRadius => Constants.TROOPS_DISEMBARK_RANDOM_RADIUS;

    protected override float fallHeight => 0;

    protected override void OnReached()
    {
        if (Stage.HasPicture)
            tilt = angleV; // it is seen to level out, while it is level at once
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
    protected override float HeadRoom(List<UnitActor> units)
    {
        foreach (var unit in units)
        {
            if (Math.DistanceOnYFlat(unit.shownPosition, reachPos) < CrowdRadius)
                return OverHeads;
        }
        return 0;
    }

    /// <summary>It leaves the way it came, and rises before it sets off.</summary>
    [OnlyShows]
    protected override Vector3 Course(Vector3 velocity) => isAlive ? velocity : Vector3.UnitZ * -aircraftData.entrySpeed;

    protected override void OnTerminate()
    {
        base.OnTerminate();
        DestructSelf();
    }
}
