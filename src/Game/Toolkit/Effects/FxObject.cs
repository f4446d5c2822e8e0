using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>An effect: either one particle system that code feeds, or parts that play by themselves.</summary>
public sealed class FxObject : Component
{
    /// <summary>Its name in lower case.</summary>
    [Setting] public string key = "";

    /// <summary>Whether it goes back to its pool by itself.</summary>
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

    /// <summary>Lets particles of the main system appear around a place.</summary>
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
