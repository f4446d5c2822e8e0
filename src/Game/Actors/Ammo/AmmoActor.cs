using System.Numerics;

namespace Orvo.Game;

/// <summary>A projectile. The subclasses differ in how they fly; the row says what happens on impact.</summary>
public class AmmoActor : Actor
{
    BattleSupervisor.SearchFSMItem? mSearch;
    bool mMoving;
    Vector3 mTargetAside;

    protected AmmoFireInfo mInfo = null!;

    public AmmoData ammoData => (AmmoData)data;
    public Vector3 startPos => mInfo.muzzlePos;
    public Vector3 targetPos => mInfo.targetPos;
    public ActorData? launcherData => mInfo.launcherData;
    public float damage => mInfo.damage;
    public float speed { get; protected set; }

    /// <summary>Seconds since the shot was fired.</summary>
    protected float elapsed { get; private set; }

    /// <summary>The share of its way that the projectile still has before it, from 1 to 0.</summary>
    protected virtual float wayLeft =>
        Math.DistanceOnYFlat(startPos, targetPos) is > 0 and var way
            ? MathF.Min(Math.DistanceOnYFlat(position, targetPos) / way, 1)
            : 1;

    public virtual void Play(AmmoFireInfo info)
    {
        (mInfo, speed, elapsed, mMoving) = (info, ammoData.speed, 0, true);
        (aside, mTargetAside) = (info.aside, default);
        Place(info.muzzlePos);
        PlaySound(ammoData.fireSound, info.muzzlePos);
        model?.PlayFxAll();
        Play(info.map);
    }

    /// <summary>Works out where the projectile is after this step. Returns true once it has arrived.</summary>
    protected virtual bool MoveNext(float deltaTime, out Vector3 nextPos)
    {
        nextPos = position;
        return true;
    }

    protected virtual void OnMoving(Vector3 currPos, Vector3 nextPos) { }

    protected virtual void OnReach()
    {
        PlayFx(ammoData.impactFxResName, shownPosition);
        DestructSelf();
    }

    protected virtual void DoDamage()
    {
        if (damage != 0)
        {
            if (ammoData is { damageType: DAMAGE_TYPE.SINGLE, targetingType: TARGETING_TYPE.AIMING })
                Hit(mInfo.targetRef?.actor is { canBeDamaged: true } target ? target : null);
            else if (ammoData.damageType is DAMAGE_TYPE.SINGLE or DAMAGE_TYPE.SPLASH or DAMAGE_TYPE.SECTOR or DAMAGE_TYPE.SPHERE)
                HitAllInReach();
            PlaySound(ammoData.explosionSound, position);
        }
        if (ammoData.detectRadius > 0)
            battle!.Uncover(curMap, team, targetPos, ammoData.detectRadius);
    }

    protected override void OnInitialize() => mMoving = false;

    protected override void OnSimulate(float deltaTime)
    {
        if (mMoving)
        {
            var current = position;
            elapsed += deltaTime;
            bool hasArrived = MoveNext(deltaTime, out var next);
            position = next;
            if (Stage.HasPicture)
                ShowOnItsWay();
            if (hasArrived)
            {
                mMoving = false;
                OnReach();
                DoDamage();
            }
            OnMoving(current, next);
        }
        if (!mMoving && isDead && !waitsForFx)
            Dispose();
    }

    protected override void OnDestructed(bool bySelf)
    {
        mMoving = false;
        PutOut();
    }

    /// <summary>
    /// Displays the projectile between the displayed shooter and the displayed target, which may stand beside their simulated
    /// positions.
    /// </summary>
    [OnlyShows]
    void ShowOnItsWay()
    {
        if (mInfo.targetRef?.actor is { } target)
            mTargetAside = target.aside;
        if (mInfo.aside != mTargetAside)
            aside = Vector3.Lerp(mTargetAside, mInfo.aside, wayLeft);
    }

    /// <summary>Turns the projectile to face from one point to another, unless they are the same.</summary>
    protected void FaceWay(Vector3 from, Vector3 to)
    {
        if (from != to)
            Face(to - from);
    }

    void HitAllInReach()
    {
        mSearch ??= new() { filter = DamageFilter, singleProcedure = Hit, listProcedure = HitAll };
        (mSearch.team, mSearch.single) = (team, ammoData.damageType == DAMAGE_TYPE.SINGLE);
        battle!.RegisterSearchQueue(mSearch);
    }

    void HitAll(List<FSMActor>? victims)
    {
        for (int i = 0; i < victims?.Count; i++)
            Hit(victims[i]);
    }

    void Hit(Actor? victim)
    {
        if (victim is not null)
            battle!.Damage(
                launcherData, victim, mInfo.damageWeightFilter?.Invoke(victim) == true ? damage * mInfo.damageWeight : damage);
    }

    bool DamageFilter(FSMActor other)
    {
        var row = ammoData;
        if (other.curMap != curMap || !other.canBeDamaged)
            return false;
        if (row.targetingType == TARGETING_TYPE.AIMING && other == mInfo.targetRef?.actor)
            return true;
        if (BattleHelper.IsNotTarget(row.damageTarget, team, other.team))
            return false;
        if (row.damageType == DAMAGE_TYPE.SPHERE)
            return battle!.IncludeInSphere(other, targetPos, row.damageRadius);
        return battle!.IncludeInRange(other, targetPos.X, targetPos.Z, row.damageRadius)
            && (row.damageType != DAMAGE_TYPE.SECTOR || IsAhead(other));
    }

    /// <summary>
    /// Whether an actor lies within the damage angle. Headings do not wrap around, so the sector ends at north.
    /// </summary>
    bool IsAhead(Actor other) =>
        MathF.Abs(Math.AngleFromForward(targetPos - startPos) - Math.AngleFromForward(other.position - position))
        < ammoData.damageAngle;
}
