/*
 * Gathers the particle systems and trails below its object on first use and drives them together.
 * Calls without a name act on this part unconditionally, while those with a name first pass
 * through IsThis. A trail has no stop of its own here, so its Time is scaled instead: 0 ends it
 * and 1 brings back its full length.
 */
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Controls all particles and trails below its object, as one part of an effect or of a model.</summary>
public sealed class FxController : Component
{
    /// <summary>The part's name. A part without one only reacts to calls for all parts.</summary>
    [Setting] public string aniName = "";

    ParticleSystem[]? mParticleSystems;
    TrailRenderer[]? mTrailRenderers;
    /// <summary>
    /// Trail times as they were when the trails were gathered, index for index with
    /// mTrailRenderers. Scaling starts from these, so repeated calls don't compound.
    /// </summary>
    float[] mTrailTime = [];

    public ParticleSystem[] particleSystems => mParticleSystems ??= [.. Object.GetAllInChildren<ParticleSystem>()];

    public TrailRenderer[] trailRenderers
    {
        get
        {
            if (mTrailRenderers is null)
            {
                mTrailRenderers = [.. Object.GetAllInChildren<TrailRenderer>()];
                mTrailTime = [.. mTrailRenderers.Select(trail => trail.Time)];
            }
            return mTrailRenderers;
        }
    }

    protected override void OnEnabled()
    {
        // A reused copy would otherwise draw a streak from where it was last shown.
        foreach (var trail in trailRenderers)
            trail.Clear();
    }

    public void SetTimeScale(float scale)
    {
        foreach (var system in particleSystems)
            system.SimulationSpeed = scale;
        SetTrailTimes(scale);
    }

    public void Play()
    {
        foreach (var system in particleSystems)
            system.Play();
        foreach (var trail in trailRenderers)
            trail.Clear();
        // Undoes the zero length that Stop leaves, and also any trail scale set before.
        SetTrailTimes(1);
    }

    /// <summary>Stops emitting new particles. The existing ones fade, but trails end at once.</summary>
    public void Stop()
    {
        foreach (var system in particleSystems)
            system.Stop();
        SetTrailTimes(0);
    }

    public void Reset()
    {
        foreach (var system in particleSystems)
            system.Clear();
        foreach (var trail in trailRenderers)
            trail.Clear();
    }

    public bool IsPlaying()
    {
        foreach (var system in particleSystems)
        {
            if (system.IsPlaying)
                return true;
        }
        return false;
    }

    public bool IsAlive()
    {
        foreach (var system in particleSystems)
        {
            if (system.IsAlive)
                return true;
        }
        return false;
    }

    /// <summary>
    /// An unnamed part matches nothing, not even an empty name.
    /// </summary>
    public bool IsThis(string name) => aniName.Length > 0 && aniName == name;

    public void Play(string name)
    {
        if (IsThis(name))
            Play();
    }

    public void Stop(string name)
    {
        if (IsThis(name))
            Stop();
    }

    public bool IsPlaying(string name) => IsThis(name) && IsPlaying();

    void SetTrailTimes(float scale)
    {
        // Must come before mTrailTime is read, as the getter fills it. With a gathered time of
        // 0.4, a scale of 0.5 gives 0.2 however often it is set.
        var trails = trailRenderers;
        for (int i = 0; i < trails.Length; i++)
            trails[i].Time = mTrailTime[i] * scale;
    }
}
