using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Returns an effect to its pool once all its particles have died.</summary>
public sealed class AutoDestructionFx : Component
{
    [Setting] ParticleSystem[] mParticleSystems = [];
    bool isFilled;

    /// <summary>Called once, just before the effect returns to its pool.</summary>
    public Action<AutoDestructionFx>? onDespawned { get; set; }

    protected override void OnWake()
    {
        if (mParticleSystems.Length == 0)
            mParticleSystems = [.. Object.GetAllInChildren<ParticleSystem>()];
        isFilled = true;
    }

    protected override void OnEnabled() => onDespawned = null;

    protected override void OnLateFrame()
    {
        if (!IsDead())
            return;
        onDespawned?.Invoke(this);
        Object.Despawn();
    }

    public bool IsDead()
    {
        foreach (var system in mParticleSystems)
        {
            if (system.IsAlive)
                return false;
        }
        return isFilled;
    }
}
