/*
 * Delivers a blast whose damage depends on distance, for two kinds of flight. Explode is common to
 * both: it queues a search whose callback damages each victim by the amount from DamageAt, then
 * lifts the fog and shakes the camera. The missile explodes on arrival and fires its further bombs
 * from the same place. The cruise missile collects the buildings of its column in Play and
 * compares its own z with theirs in OnMoving, so its blast comes in flight and not in OnReached.
 */
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>An aircraft that explodes at its target. Its damage falls off in rings of equal width.</summary>
public abstract class AircraftActorWarhead : AircraftActor
{
    public override float workingRadius => aircraftData.damageRadius;
    protected override bool fliesOverRoofs => false;

    protected void Explode(Vector3 middle)
    {
        var row = aircraftData;
        // A warhead with damage 0 hurts nobody and shows no impact, but may still lift the fog and
        // shakes the camera.
        if (row.damage != 0)
        {
            battle!.RegisterSearchQueue(new()
            {
                team = team,
                filter = other => other.canBeDamaged && other.curMap == curMap
                    && !BattleHelper.IsNotTarget(row.damageTarget, team, other.team)
                    && battle.IncludeInRange(other, middle.X, middle.Z, row.damageRadius),
                listProcedure = victims => victims?.ForEach(victim => battle.Damage(row, victim, DamageAt(victim, middle))),
            });
            PlayFx(row.impactFxResName, position);
            PlaySound(row.explosionSound, position);
        }
        if (row.detectRadius > 0)
            battle!.Uncover(curMap, team, middle, row.detectRadius);
        ShakeCamera(middle);
    }

    protected override void OnTerminate()
    {
        base.OnTerminate();
        Dispose();
    }

    /// <summary>
    /// The rates are percentages, from the inner ring outwards; without any, every victim takes
    /// full damage. With radius 6, damage 50 and rates 100, 60 and 30, the rings are 2 wide: a
    /// victim outside radius 2 but within 4 gets 60 percent, which is 30.
    /// </summary>
    float DamageAt(FSMActor victim, Vector3 middle)
    {
        if (aircraftData.damageRateByDistance is not { Length: > 0 } rates)
            return aircraftData.damage;
        int ring = 0;
        // Stops at the last ring, so a victim that no inner ring includes takes the last rate and
        // the index stays inside the table.
        while (ring < rates.Length - 1
            && !battle!.IncludeInRange(victim, middle.X, middle.Z, workingRadius / rates.Length * (ring + 1)))
            ring++;
        return rates[ring] / 100f * aircraftData.damage;
    }
}

/// <summary>A missile: explodes at its target point, and scatters any further bombs from there.</summary>
public sealed class AircraftActorMissile : AircraftActorWarhead
{
    /// <summary>
    /// AreCarriedBy accepts only FRONT and SIDE, so the last case is a row ahead.
    /// </summary>
    public override WorkingType workingType =>
        !hasDrops ? WorkingType.Radius
        : aircraftData.airdropFireDirection == DIRECTION_TYPE.SIDE ? WorkingType.Horiz
        : WorkingType.Rect;

    bool hasDrops => Drops.AreCarriedBy(aircraftData);

    AmmoData? ammoData => DataHelper.GetActorData(aircraftData.airdropId, 1) as AmmoData;

    protected override void OnReached()
    {
        Explode(reachPos);
        if (aircraftData.damage != 0)
            curMap!.AddPointOfImpact(position, OrvoC.PointOfImpactType.MissileImpact, 1);
        var ground = reachPos with { Y = 0 };
        // All bombs start from the target point on the ground and differ only in where they land.
        // Three bombs to the FRONT with a distance of 2 land 0, 2 and 4 units further along z.
        for (int i = 0; hasDrops && i < aircraftData.airdropCount; i++)
            battle!.FireAmmo(Order(ammoData, ground, ground + Drops.Offset(aircraftData, i), aircraftData.airdropDamage));
        DestructSelf();
        LogSuccess();
        TellReached();
    }
}

/// <summary>
/// A cruise missile: flies low across the island along one column of tiles, and explodes at the first building there. Nothing can
/// stop it.
/// </summary>
public sealed class AircraftActorCruise : AircraftActorWarhead
{
    /// <summary>A building in the missile's column, and the z at which the missile strikes it.</summary>
    readonly record struct TargetInfo(FSMActor target, float minZ);

    /// <summary>How far behind the island the missile disappears if it has hit nothing.</summary>
    public const float disappear_z_dist = 50;

    readonly List<TargetInfo> mTargets = [];
    /// <summary>
    /// Set once the missile is past the far edge of the map. It ends the search for buildings and
    /// keeps TellReached from being sent again.
    /// </summary>
    bool mReachOver;

    public override WorkingType workingType => WorkingType.Line;

    float reachZ => curMap!.bounds.Max.Z;

    public override void Play(Vector3 target, Map map)
    {
        base.Play(Snap(target, map), map);
        mReachOver = false;
        int column = map.Position_To_BuildPoint(target, GridSpace.World).x;
        // The list is made once per flight, so buildings that are added later are not struck.
        // Entries of an earlier flight must go first.
        mTargets.Clear();
        foreach (var building in battle!.defenseTeamBuildings)
        {
            // One ground point in the column is enough, so a wide building is also struck away
            // from its middle.
            if (building.isAlive && Array.Exists(building.groundPoints, point => point.x == column))
                mTargets.Add(new(building, building.position.Z - building.bodySize));
        }
    }

    /// <summary>
    /// Counts to the far edge of the map, where OnMoving sends TellReached, and not to reachPos
    /// further out. From z -20 to an edge at 80 with entrySpeed 25, it is 4 seconds.
    /// </summary>
    public override float GetReachDuration() => (reachZ - startPos.Z) / aircraftData.entrySpeed;

    protected override void OnInitialize()
    {
        base.OnInitialize();
        invincible = true;
    }

    protected override Vector3 GenReachPos(Vector3 target) => target with { Z = curMap!.battleBounds.Max.Z + disappear_z_dist };

    protected override void OnMoving(Vector3 currPos, Vector3 nextPos)
    {
        base.OnMoving(currPos, nextPos);
        if (mReachOver)
            return;
        foreach (var (building, minZ) in mTargets)
        {
            // A building may have fallen since Play, and the missile then flies on over it. One at
            // z 20 with a bodySize of 2 has minZ 18 and is struck in the first step whose
            // currPos.Z is at least 18.
            if (building.isDead || minZ > currPos.Z)
                continue;
            Explode(currPos with { Y = 0 });
            Destruct();
            LogSuccess();
        }
        // Comes after the buildings, so that one close to the edge can still be struck in the step
        // that crosses it.
        mReachOver = currPos.Z > reachZ;
        if (mReachOver)
            TellReached();
    }

    protected override void OnReached() => DestructSelf();
}
