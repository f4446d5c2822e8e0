using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// A defence that turns its head to one target, and fires as soon as it looks there. Its angles count from -z, where the sea is.
/// </summary>
public sealed class BuildingActorGun : BuildingActorDefense
{
    /// <summary>How many degrees the gun's heading may be off when it fires.</summary>
    public const float ApproximateDegree = 10;

    /// <summary>Seconds without a target after which the gun looks somewhere else.</summary>
    public const float search_warnTime = 5;

    /// <summary>The delays and angles with which the gun looks around in the town.</summary>
    public const float
        HomeVAngleMinDelay = 2, HomeVAngleMaxDelay = 4, HomeVAngleMinAngle = -20, HomeVAngleMaxAngle = -90,
        HomeHAngleMinDelay = 5, HomeHAngleMaxDelay = 20;

    /// <summary>How far down the barrels are displayed at most, so that they do not dip into the building.</summary>
    const float LowestPitch = 25;

    float mHomeHWait, mHomeVWait;
    float mSearchWarnTime;
    float mCoolTime;
    Vector2 mTargetAngle;
    DOAHandler? mOnTargetDead;

    public FSMActor? targetActor { get; private set; }

    protected override void OnPlay()
    {
        base.OnPlay();
        angle = mTargetAngle;
        ApplyRotation();
    }

    protected override void OnInitHome() => (mHomeHWait, mHomeVWait) = (whim.Range(0f, 2), whim.Range(0f, 5));

    protected override void OnHome(float dt)
    {
        if ((mHomeHWait -= dt) <= 0)
        {
            mHomeHWait = whim.Range(HomeHAngleMinDelay, HomeHAngleMaxDelay);
            mTargetAngle.Y = whim.Range(-defenseRange.halfAngle, defenseRange.halfAngle);
        }
        if ((mHomeVWait -= dt) <= 0)
        {
            mHomeVWait = whim.Range(HomeVAngleMinDelay, HomeVAngleMaxDelay);
            mTargetAngle.X = whim.Range(HomeVAngleMinAngle, HomeVAngleMaxAngle);
        }
        angle = RotTowards(angle, mTargetAngle, dt);
    }

    protected override void OnUpdateDefense(float dt)
    {
        if (targetActor is null)
            Search();
        UpdateAngle(dt);
        if (mCoolTime > 0)
            mCoolTime -= GetStateValue(AFFECT_STATE.CHARGESPEED) * dt;
        if (mCoolTime > 0 || targetActor is not { canBeTargeted: true } target
            || MathF.Abs(Angles.Between(angleH, mTargetAngle.Y)) >= ApproximateDegree)
            return;
        if (!defenseRange.Contains(target.position))
        {
            targetActor = null;
            return;
        }
        var muzzle = GetNextMuzzlePoint();
        mCoolTime += buildingData.chargeTime;
        Shoot(target, muzzle, default, Predict(target, muzzle));
    }

    protected override void SearchProcedure(List<FSMActor>? found)
    {
        if (Nearest(found) is not { } target)
            return;
        targetActor = target;
        mOnTargetDead ??= (other, _) => targetActor = other.isDead ? null : targetActor;
        target.onDeadOrAlive -= mOnTargetDead;
        target.onDeadOrAlive += mOnTargetDead;
    }

    void UpdateAngle(float dt)
    {
        float share = GetStateValue(AFFECT_STATE.MOVEMENTSPEED) * dt;
        var aim = targetActor?.bodyPos;
        if (aim is { } middle)
            mTargetAngle = Math.AngleVH(-Vector3.UnitZ, middle - position);
        else if ((mSearchWarnTime += dt) >= search_warnTime)
        {
            mSearchWarnTime = 0;
            mTargetAngle.Y = battle!.Random(-defenseRange.halfAngle, defenseRange.halfAngle);
        }
        if (Stage.HasPicture)
            Raise(aim, share);
        angle = new Vector2(
            mTargetAngle.X, share == 0 ? mTargetAngle.Y : Math.ClampAngle(Angles.Lerp(angleH, mTargetAngle.Y, share)));
    }

    /// <summary>
    /// Turns the displayed barrels towards where the next shot leaves. The simulated pitch knows neither the building's height
    /// nor a shell's arc, and is about to jump to that of the target.
    /// </summary>
    [OnlyShows]
    void Raise(Vector3? aim, float share)
    {
        var way = aim + targetActor?.aside - model?.pivot ?? Vector3.UnitZ;
        if (ammoData is { ammoType: AMMO_TYPE.MORTAR })
            way = AmmoActorMortar.Launch(way);
        float pitch = MathF.Min(Math.AngleVH(-Vector3.UnitZ, way).X, LowestPitch);
        tilt = float.Lerp(angleV + tilt, pitch, MathF.Min(share, 1)) - mTargetAngle.X;
    }

    /// <summary>The point to aim at: the near side of the target; for an aircraft, a little ahead of it.</summary>
    Vector3 Predict(FSMActor target, Vector3 muzzle)
    {
        var middle = target is AircraftActor aircraft && ammoData is { speed: > 0 and var speed }
            ? target.position + aircraft.velocity * (SimMath.Distance(target.position, muzzle) / speed)
            : target.bodyPos;
        return middle - SimMath.Normalize(middle - muzzle) * target.bodySize;
    }
}

/// <summary>A defence without a turning head: whenever it has reloaded, it fires at the nearest target.</summary>
public sealed class BuildingActorPAC : BuildingActorDefense
{
    public const string ChargeAniSID = "Charge", ReloadAniSID = "Reload";

    float mCoolTime;

    protected override void OnPlay()
    {
        base.OnPlay();
        model?.SetAniBool(ChargeAniSID, true);
    }

    protected override void OnUpdateDefense(float dt)
    {
        if (mCoolTime > 0 && (mCoolTime -= GetStateValue(AFFECT_STATE.CHARGESPEED) * dt) <= 0)
            model?.SetAniTrigger(ReloadAniSID);
        if (mCoolTime <= 0)
            Search();
    }

    protected override void SearchProcedure(List<FSMActor>? found)
    {
        if (Nearest(found) is not { } target)
            return;
        mCoolTime += buildingData.chargeTime;
        Shoot(target, GetNextMuzzlePoint(), GetMuzzleDir(), default);
        model?.ResetAniTrigger(ReloadAniSID);
    }
}
