namespace Orvo.Game;

/// <summary>An actor's hit points. In a battle all damage goes through the battle, which records it for the replay.</summary>
public partial class Actor
{
    public delegate void HPHandler(Actor actor, bool bySelf);

    public delegate void DOAHandler(Actor actor, bool bySelf);

    public event HPHandler? onChangeHP;

    /// <summary>Raised when the hit points reach 0, or rise from 0.</summary>
    public event DOAHandler? onDeadOrAlive;

    public float hp { get; private set; }

    /// <summary>The hit points before the last change.</summary>
    public float preHP { get; private set; }

    public float maxHP { get; private set; } = 1;
    public bool invincible { get; set; }
    public bool isAlive => hp > 0;
    public bool isDead => hp <= 0;
    public virtual bool canBeTargeted => hp > 0;
    public virtual bool canBeDamaged => hp > 0;

    /// <summary>The damage that the actor really takes from a hit. Negative damage is healing.</summary>
    public virtual float PostProcessingDamage(float damage) => invincible && damage > 0 ? 0 : damage;

    /// <param name="value">The new hit points, from 0 to <see cref="maxHP"/>: the caller sees to that.</param>
    /// <param name="bySelf">Whether the actor or its owner causes the change, and not a hit.</param>
    public void SetHP(float value, bool bySelf)
    {
        if (value == hp)
            return;
        (preHP, hp) = (hp, value);
        OnChangedHP();
        onChangeHP?.Invoke(this, bySelf);
        if (hp == 0)
            OnDestructed(bySelf);
        else if (preHP == 0)
            OnRestored();
        else
            return;
        onDeadOrAlive?.Invoke(this, bySelf);
    }

    public void Destruct() => SetHP(0, false);

    public void DestructSelf() => SetHP(0, true);

    /// <summary>Restores all hit points.</summary>
    public void RefreshHP()
    {
        maxHP = GetInitialMHP();
        SetHP(maxHP, true);
    }

    /// <summary>The maximum hit points at creation: always above 0, whatever the row says.</summary>
    protected virtual float GetInitialMHP() => data is { hp: not 0 } ? data.hp : 1;

    protected virtual void OnChangedHP() { }

    protected virtual void OnRestored() { }

    protected virtual void OnDestructed(bool bySelf) { }

    void InitHP()
    {
        invincible = false;
        hp = maxHP = GetInitialMHP();
        preHP = 0;
    }
}
