using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>An aircraft that flies over its target point and drops a row of bombs from there on.</summary>
public sealed class AircraftActorBomber : AircraftActor
{
    /// <summary>The plan of one bomb: how far along the flight path it is dropped, where that is, and where it lands.</summary>
    public readonly record struct DropsInfo(float factor, Vector3 startPos, Vector3 targetPos);

    readonly List<DropsInfo> mDrops = [];
    AmmoData? mAmmoData;
    bool mStartDrop;
    float mReachDuration;

    public override WorkingType workingType => WorkingType.Rect;

    float rowLength => aircraftData.airdropFireDistance * (aircraftData.airdropCount - 1);

    public override void Play(Vector3 target, Map map)
    {
        base.Play(target, map);
        mAmmoData = DataHelper.GetActorData(aircraftData.airdropId, 1) as AmmoData;
        mStartDrop = false;
        mDrops.Clear();
        for (int i = 0; mAmmoData is not null && i < aircraftData.airdropCount; i++)
        {
            if (Plan(i) is { } drop)
                mDrops.Add(drop);
        }
        mReachDuration = (mDrops.Count > 0 ? mDrops[^1].factor : 1) * movements.duration;
    }

    public override float GetReachDuration() => mReachDuration;

    protected override Vector3 GenReachPos(Vector3 target) => target + new Vector3(0, 0, rowLength);

    protected override void OnReached() => DestructSelf();

    protected override void OnWorking(float deltaTime)
    {
        int before = mDrops.Count;
        for (int i = 0; i < mDrops.Count; i++)
        {
            if (mDrops[i].factor > movements.factor)
                continue;
            battle!.FireAmmo(Order(mAmmoData, mDrops[i].startPos, mDrops[i].targetPos, aircraftData.airdropDamage));
            LogSuccess();
            mDrops.RemoveAt(i--);
        }
        if (mDrops.Count == before)
            return;
        if (mDrops.Count == 0)
            DestructSelf();
        if (!mStartDrop)
            TellReached();
        mStartDrop = true;
    }

    protected override void OnTerminate()
    {
        base.OnTerminate();
        DestructSelf();
    }

    /// <summary>
    /// Plans the drop of one bomb. Bombs that are dropped in sequence are counted back from the end of the row.
    /// </summary>
    DropsInfo? Plan(int index)
    {
        var row = aircraftData;
        var end = reachPos with { Y = 0 };
        float back = index * row.airdropFireDistance;
        return (row.airdropFireDirection, row.airdropFireOrder) switch
        {
            (DIRECTION_TYPE.FRONT, ORDER_TYPE.IN_SEQUENCE) =>
                Before(back + row.airdropTargetingVaule, end - new Vector3(0, 0, back)),
            (DIRECTION_TYPE.FRONT, ORDER_TYPE.AT_ONCE) or (DIRECTION_TYPE.SIDE, _) =>
                Before(row.airdropTargetingVaule, end + Drops.Offset(row, index)),
            _ => null,
        };

        DropsInfo Before(float distance, Vector3 aim)
        {
            float factor = Math.DistanceOnYFlat(startPos, end - new Vector3(0, 0, distance)) / movements.moveDistance;
            return new DropsInfo(factor, movements.GetPosFromFactor(factor), aim);
        }
    }
}

/// <summary>The layout of bombs that are dropped together: in a row ahead, or to both sides.</summary>
static class Drops
{
    public static bool AreCarriedBy(AircraftData row) =>
        row is { airdropId: not 0, airdropCount: > 0, airdropFireDirection: DIRECTION_TYPE.FRONT or DIRECTION_TYPE.SIDE };

    public static Vector3 Offset(AircraftData row, int index) => row.airdropFireDirection == DIRECTION_TYPE.SIDE
        ? new Vector3(Math.Zigzag(index + (Math.IsEven(row.airdropCount) ? 1 : 0)) * row.airdropFireDistance, 0, 0)
        : new Vector3(0, 0, index * row.airdropFireDistance);

    /// <summary>The area that the bombs hit, as their mark shows it.</summary>
    public static Rect Area(AircraftData row, Vector3 target, DIRECTION_TYPE direction)
    {
        var bomb = DataHelper.GetActorData(row.airdropId, 1) as AmmoData;
        float rim = MathF.Max(bomb?.damageRadius ?? 0, 1), length = row.airdropFireDistance * (row.airdropCount - 1);
        return direction == DIRECTION_TYPE.SIDE
            ? new Rect(target.X - rim - length / 2, target.Z - rim, length + 2 * rim, 2 * rim)
            : new Rect(target.X - rim, target.Z - rim, 2 * rim, length + 2 * rim);
    }
}
