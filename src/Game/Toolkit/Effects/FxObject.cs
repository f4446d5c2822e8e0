using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>An effect: either one particle system whose particles the code emits, or parts that play by themselves.</summary>
public sealed class FxObject : Component
{
    /// <summary>The effect's name in lower case.</summary>
    [Setting] public string key = "";

    /// <summary>Whether the effect returns to its pool by itself.</summary>
    [Setting] public bool autoDestructable = true;

    [Setting] public ParticleSystem? mainParticleSystem;
    FxController[]? mFxController;

    protected override void OnEnabled() => InitFxController();

    public void InitFxController()
    {
        if (mainParticleSystem.Exists() || mFxController is not null)
            return;
        mFxController = [.. Object.GetAllInChildren<FxController>()];
        if (mFxController.Length == 0 && Object.GetAllInChildren<ParticleSystem>().Count > 0)
            mFxController = [Object.Add<FxController>()];
    }

    public void SetTimeScale(float scale)
    {
        if (mainParticleSystem.Exists())
            mainParticleSystem.SimulationSpeed = scale;
        foreach (var controller in mFxController ?? [])
            controller.SetTimeScale(scale);
    }

    /// <summary>Emits particles of the main system around a position.</summary>
    public void PlayEmit(Vector3 position, int count) =>
        mainParticleSystem?.Emit(new ParticleBirth(position, AppliesShape: true), count);

    public void PlayFx(string aniName)
    {
        foreach (var controller in mFxController ?? [])
            controller.Play(aniName);
    }

    public void StopFx(string aniName)
    {
        foreach (var controller in mFxController ?? [])
            controller.Stop(aniName);
    }

    public void PlayFxAll()
    {
        foreach (var controller in mFxController ?? [])
            controller.Play();
    }

    public void StopFxAll()
    {
        foreach (var controller in mFxController ?? [])
            controller.Stop();
    }
}
