using System.Numerics;

namespace Orvo.Game;

/// <summary>
/// The parameters of a shot: who fires what, from where to where, and how hard it hits. <c>with</c> makes a copy.
/// </summary>
public sealed record AmmoFireInfo
{
    public Map? map;
    public AmmoData? data;
    public OrvoC.Team team;
    public bool enemy;

    /// <summary>The row of who fires; every damage names it as its source.</summary>
    public ActorData? launcherData;

    public Vector3 muzzlePos, muzzleDir, targetPos;
    public ActorRef? targetRef;

    /// <summary>How far from its position the shooter is displayed, and with him his muzzle.</summary>
    public Vector3 aside;

    public float damage;

    /// <summary>Those who take the damage times <see cref="damageWeight"/>.</summary>
    public Predicate<Actor>? damageWeightFilter;

    public float damageWeight;
    public float damageCoolTime, moveDuration;

    /// <summary>Whether it is meant to hit.</summary>
    public bool encount;

    /// <summary>Seconds after the order at which this shot leaves, and how long it has waited.</summary>
    public float fireDelayed, fireAccTime;
}
