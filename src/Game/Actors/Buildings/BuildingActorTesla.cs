using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// A defence that locks lightning beams onto the nearest few enemies, and damages all of them each time that it has charged.
/// </summary>
public sealed class BuildingActorTesla : BuildingActorDefense
{
    /// <summary>
    /// Seconds without a target until a tower that has only one target turns its head back, and the speed of that turn.
    /// </summary>
    public const float search_warnTime = 1, headreturn_speed = 2;

    /// <summary>A target with its handle, which detects that the actor has died and was reused from the pool.</summary>
    readonly record struct Held(FSMActor Actor, ActorRef Handle, AmmoActorConnected? Beam)
    {
        public bool IsGone => Handle.isDestroyed || Actor.isDead;
    }

    readonly List<Held> mTargets = [];
    float mSearchWarnTime;
    float mAccAttackTime;

    protected override void OnUpdateDefense(float dt)
    {
        if ((mAccAttackTime -= GetStateValue(AFFECT_STATE.CHARGESPEED) * dt) <= 0)
        {
            if (mTargets.Count < buildingData.targetLimitCount)
                Search();
            UpdateTargets();
            mAccAttackTime = buildingData.chargeTime;
        }
        UpdateAngle(dt);
    }

    protected override bool SearchFilter(FSMActor other) => base.SearchFilter(other) && !Holds(other);

    protected override void SearchProcedure(List<FSMActor>? found)
    {
        while (mTargets.Count < buildingData.targetLimitCount && NearestFree(found) is { } target)
        {
            mTargets.Add(new Held(target, target.actRef, Connect(ammoData, target, flatHeight: false)));
            UpdateAngle(0);
            OnFire();
        }
    }

    protected override void OnFire()
    {
        base.OnFire();
        SetDefensiveAreaAlpha(AlphaOfShot, true);
    }

    protected override void UpdateDefensiveArea(float dt)
    {
        if (mTargets.Count == 0)
            base.UpdateDefensiveArea(dt);
    }

    protected override void OnChangedAffect()
    {
        if (affectModule!.isPause)
            ReleaseAll();
    }

    protected override void OnDestructed(bool bySelf)
    {
        ReleaseAll();
        base.OnDestructed(bySelf);
    }

    protected override void OnTerminate()
    {
        ReleaseAll();
        base.OnTerminate();
    }

    bool Holds(FSMActor other)
    {
        foreach (var held in mTargets)
        {
            if (held.Handle == other.actRef)
                return true;
        }
        return false;
    }

    /// <summary>The nearest enemy that has no beam on it yet. The distance includes the height.</summary>
    FSMActor? NearestFree(List<FSMActor>? found)
    {
        FSMActor? nearest = null;
        float least = float.MaxValue;
        for (int i = 0; i < found?.Count; i++)
        {
            float distance = SimMath.Distance(position, found[i].position);
            if (distance < least && !Holds(found[i]))
                (nearest, least) = (found[i], distance);
        }
        return nearest;
    }

    void UpdateTargets()
    {
        for (int i = 0; i < mTargets.Count; i++)
        {
            var held = mTargets[i];
            bool isInReach = !held.IsGone && held.Actor.canBeTargeted && defenseRange.Contains(held.Actor.position);
            if (isInReach)
                battle!.Damage(data, held.Actor, buildingData.damage);
            if (i < mTargets.Count && (!isInReach || held.IsGone))
                Release(i--);
        }
    }

    void Release(int index)
    {
        mTargets[index].Beam?.Destruct();
        mTargets.RemoveAt(index);
    }

    void ReleaseAll()
    {
        while (mTargets.Count > 0)
            Release(0);
    }

    void UpdateAngle(float dt)
    {
        if (buildingData.targetLimitCount != 1)
            return;
        if (mTargets is [{ IsGone: false } held])
        {
            angle = Math.AngleVH(-Vector3.UnitZ, held.Actor.bodyPos - position);
            mSearchWarnTime = 0;
        }
        else if ((mSearchWarnTime += dt) > search_warnTime)
        {
            var back = RotTowards(angle, Vector2.Zero, headreturn_speed * dt);
            angle = new Vector2(Math.ClampAngle(back.X), Math.ClampAngle(back.Y));
        }
    }
}
