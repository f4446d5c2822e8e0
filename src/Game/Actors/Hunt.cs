using System.Numerics;

namespace Orvo.Game;

/// <summary>
/// The hunting behaviour that troops and attack aircraft share: they hold one target at a time, prefer some kinds of building and
/// damage those more, and attack with shots or with a beam.
/// </summary>
sealed class Hunt
{
    readonly FSMActor hunter;
    readonly ArmsData arms;
    readonly Action onDeath;
    readonly Action<FSMActor> onChangeCover;

    // Delegates of the methods below, kept so that a search or a new target allocates nothing.
    readonly Actor.DOAHandler onDeadOrAlive;
    readonly Actor.RenderHandler onChangeRender;
    readonly Predicate<FSMActor> anyTarget, firstTarget;
    readonly Predicate<Actor>? weighted;

    ActorRef? handle;
    bool wasCovered;
    AmmoActorConnected? beam;

    /// <param name="hunter">The actor that hunts.</param>
    /// <param name="ammoId">The row of its ammunition.</param>
    /// <param name="onDeath">Called when the target has fallen.</param>
    /// <param name="onChangeCover">Called when the target has come out of the fog or gone into it.</param>
    public Hunt(FSMActor hunter, uint ammoId, Action onDeath, Action<FSMActor> onChangeCover)
    {
        (this.hunter, arms) = (hunter, (ArmsData)hunter.data);
        Ammo = DataHelper.GetActorData(ammoId, 1) as AmmoData;
        (this.onDeath, this.onChangeCover) = (onDeath, onChangeCover);
        (anyTarget, firstTarget) = (NormalTargetFilter, FirstTargetFilter);
        (onDeadOrAlive, onChangeRender) = (OnTargetActorDeadOrAlive, OnTargetActorChangeRender);
        weighted = arms.firstTargetBuildingType is { Length: > 0 } ? IsFirstTarget : null;
    }

    public AmmoData? Ammo { get; }
    public bool HasBeam => Ammo?.ammoType == AMMO_TYPE.CONNECTION;
    public FSMActor? Target => (FSMActor?)handle?.actor;
    public bool IsChasing => handle is not null;

    /// <summary>Whether the target has vanished without being killed.</summary>
    public bool HasLostTarget => handle is { isDestroyed: true };

    public bool IsFirstTarget(Actor other) =>
        other.data is BuildingData building && arms.firstTargetBuildingType is { } kinds
            && Array.IndexOf(kinds, building.buildingType) >= 0;

    /// <summary>Searches the preferred targets first, then all. Returns false if there is no target.</summary>
    public bool Choose(List<FSMActor>? foes, Func<List<FSMActor>, Predicate<FSMActor>, bool> take) =>
        foes is not null && (weighted is not null && take(foes, firstTarget) || take(foes, anyTarget));

    public void GrabTarget(FSMActor target)
    {
        (handle, wasCovered) = (target.actRef, target.covered);
        target.onDeadOrAlive += onDeadOrAlive;
        target.onChangeRender += onChangeRender;
    }

    public void ReleaseTarget()
    {
        if (Target is { } target)
        {
            target.onDeadOrAlive -= onDeadOrAlive;
            target.onChangeRender -= onChangeRender;
        }
        handle = null;
        beam?.Destruct();
        beam = null;
    }

    public void Shoot(Vector3 muzzle, Vector3 aim, float damage)
    {
        var shot = hunter.Order(Ammo, muzzle, aim, damage, handle);
        (shot.damageWeightFilter, shot.damageWeight) = (weighted, arms.firstTargetDamageWeight);
        hunter.battle!.FireAmmo(shot);
    }

    /// <summary>Damages the target through the beam, which stays until the target is released.</summary>
    public void DoConnectAttack(float damage, bool flatHeight)
    {
        var target = Target!;
        beam ??= hunter.Connect(Ammo, target, flatHeight);
        hunter.battle!.Damage(arms, target, IsFirstTarget(target) ? damage * arms.firstTargetDamageWeight : damage);
    }

    bool NormalTargetFilter(FSMActor other) => other.canBeTargeted && hunter.IsFoe(other);

    bool FirstTargetFilter(FSMActor other) => IsFirstTarget(other) && NormalTargetFilter(other);

    void OnTargetActorDeadOrAlive(Actor other, bool bySelf)
    {
        if (other.isDead && other == Target)
            onDeath();
    }

    void OnTargetActorChangeRender(Actor other)
    {
        if (other != Target || other.covered == wasCovered)
            return;
        wasCovered = other.covered;
        onChangeCover((FSMActor)other);
    }
}
