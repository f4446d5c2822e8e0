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

    /// <summary>The row of the shooter. All damage of the shot names it as its source.</summary>
    public ActorData? launcherData;

    public Vector3 muzzlePos, muzzleDir, targetPos;
    public ActorRef? targetRef;

    /// <summary>The offset from its position at which the shooter, with its muzzle, is displayed.</summary>
    public Vector3 aside;

    public float damage;

    /// <summary>Selects the actors whose damage is multiplied by <see cref="damageWeight"/>.</summary>
    public Predicate<Actor>? damageWeightFilter;

    public float damageWeight;
    public float damageCoolTime, moveDuration;

    /// <summary>Whether the shot is meant to hit.</summary>
    public bool encount;

    /// <summary>Seconds after the order at which this shot is fired, and the seconds that it has waited.</summary>
    public float fireDelayed, fireAccTime;
}
