using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Plays one sound at a time on its object, and reports when the sound has ended or was stopped. A pooled emitter then returns to
/// its pool.
/// </summary>
public sealed class AudioObject : Component
{
    SoundSource? mSource;
    string? mCurrentKey;
    Action<string, AudioObject>? mPlayEndAction;

    /// <summary>Whether the emitter returns to its pool once its sound has ended.</summary>
    public bool autoDestruction { get; set; }

    public bool isPlaying => mSource is { IsPlaying: true };

    public bool IsPlaying(string key) => isPlaying && mCurrentKey == key;

    /// <summary>Plays a clip with the settings of its row. An inactive object stays silent.</summary>
    public void Play(
        SoundData row, Sound clip, SoundGroup group, bool autodestruction, Action<string, AudioObject>? endAction,
        float speed = 1)
    {
        if (!Object.IsActiveInHierarchy)
            return;
        var source = CheckAudioSource();
        (source.MinDistance, source.MaxDistance) = (row.sound3dRatioMin, row.sound3dRatioMax);
        Start(source, row.id, clip, group, row.sound3d ? 1 : 0, row.looping, speed);
        (autoDestruction, mPlayEndAction) = (autodestruction, endAction);
    }

    /// <summary>Plays a clip as a 2D sound.</summary>
    public void Play(Sound? clip, SoundGroup group, bool autodestruction, bool loop, Action<string, AudioObject>? endAction)
    {
        Start(CheckAudioSource(), clip?.Name, clip, group, 0, loop, 1);
        (autoDestruction, mPlayEndAction) = (autodestruction, endAction);
    }

    public void Stop() => CheckAudioSource().Stop();

    public void Pause() => CheckAudioSource().Pause();

    public void Resume() => CheckAudioSource().Resume();

    protected override void OnWake() => CheckAudioSource();

    protected override void OnEachFrame()
    {
        if (mSource is null || mSource.IsPlaying)
            return;
        CallPlayEndAction();
        if (autoDestruction)
            this.Despawn();
    }

    protected override void OnDisabled() => CallPlayEndAction();

    void Start(SoundSource source, string? key, Sound? clip, SoundGroup group, float spatialBlend, bool loop, float speed)
    {
        mCurrentKey = key;
        (source.Sound, source.Group, source.SpatialBlend, source.IsLoop) = (clip, group, spatialBlend, loop);
        source.Speed = speed;
        source.Play();
    }

    /// <summary>The source that plays all sounds. The end of the previous sound is reported before a new one begins.</summary>
    SoundSource CheckAudioSource()
    {
        mSource ??= Object.Get<SoundSource>() ?? Object.Add(new SoundSource { PlaysWhenCreated = false });
        CallPlayEndAction();
        return mSource;
    }

    void CallPlayEndAction()
    {
        if (mPlayEndAction is not { } end || mCurrentKey is not { } key)
            return;
        end(key, this);
        (mPlayEndAction, mCurrentKey) = (null, null);
    }
}
