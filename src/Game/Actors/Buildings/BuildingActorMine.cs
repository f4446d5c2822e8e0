using System.Collections;

namespace Orvo.Game;

/// <summary>
/// A mine, which cannot be targeted. An enemy nearby or any damage sets it off; a moment later it damages all enemies in range.
/// </summary>
public sealed class BuildingActorMine : BuildingActor, IDefenseNotify, RangeColliderListener
{
    public const string ani_fire = "Fire";

    RangeCollider mRangeCollider;

    public bool isRenderDefensiveAreas { get; set; }
    public bool defensible => false;
    public override bool canBeTargeted => false;

    public void Defense(AircraftActor aircraft) { }

    public RangeCollider GetCollider() => mRangeCollider;

    public bool Filtering(FSMActor actor) =>
        IsFoe(actor) && !affectModule!.isPause && actor.canBeTargeted
        && BattleHelper.IsTarget(buildingData.targetingObjectType, buildingData.targetMobilityType, actor);

    public void OnRangeEnter(FSMActor actor) => DestructSelf();

    public void OnRangeLeave(FSMActor actor) { }

    public void OnRangeUnregistered(List<FSMActor> actors) { }

    protected override void OnPlay()
    {
        base.OnPlay();
        mRangeCollider = new RangeCollider(Object, position, buildingData.attackRange[1]);
        if (state != OrvoC.ActorState.Battle)
            return;
        if (isDead)
            SetDestructionState(silently: true, null);
        else
            SetState(Arm());
    }

    protected override void OnDestructed(bool bySelf)
    {
        if (state != OrvoC.ActorState.Battle)
        {
            base.OnDestructed(bySelf);
            return;
        }
        battle!.UnRegisterRangeListener(this);
        ClearAffects();
        SwitchState(Ignition());
    }

    IEnumerator Arm()
    {
        battle!.RegisterRangeListener(this);
        yield break;
    }

    IEnumerator Ignition()
    {
        if (buildingData.isExposed && covered)
            battle!.Uncover(curMap, this);
        model?.SetAniTrigger(ani_fire);
        for (float left = buildingData.chargeTime; (left -= fsmDeltaTime) > 0;)
            yield return null;
        if (buildingData.damage != 0)
            battle!.RegisterSearchQueue(new() { team = team, filter = IsInBlast, listProcedure = Blast });
        SetDestructionState(silently: false, "Chip_big");
    }

    bool IsInBlast(FSMActor actor) =>
        actor.canBeDamaged && IsFoe(actor) && Math.DistanceOnYFlat(position, actor.position) <= mRangeCollider.range
        && BattleHelper.IsTarget(buildingData.targetingObjectType, buildingData.damageMobilityType, actor);

    void Blast(List<FSMActor>? victims) => victims?.ForEach(victim => battle!.Damage(data, victim, buildingData.damage));
}
