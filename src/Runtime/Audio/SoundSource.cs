using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// Plays a sound, in 2D or from its object's position. The stage's clock, not the audio device, decides whether it is playing, so
/// the program behaves the same without a device.
/// </summary>
public sealed class SoundSource : Component
{
    [Setting] Sound? sound;
    [Setting] float volume = 1;
    [Setting] float spatialBlend;
    [Setting] float minDistance = 1;
    [Setting] float maxDistance = 500;
    [Setting] bool isLoop;
    [Setting] bool playsWhenCreated = true;

    Voice? voice;

    public Sound? Sound { get => sound; set => sound = value; }

    /// <summary>
    /// The group whose volume applies; by default that of the effects, so that the player can mute every sound.
    /// </summary>
    public SoundGroup? Group { get; set; }

    /// <summary>How much the sound comes from its object's position: 0 for a 2D sound, 1 for a positional one.</summary>
    public float SpatialBlend { get => spatialBlend; set => spatialBlend = value; }

    /// <summary>The distance within which a sound has its full volume.</summary>
    public float MinDistance { get => minDistance; set => minDistance = value; }

    /// <summary>The distance from which a sound gets no quieter.</summary>
    public float MaxDistance { get => maxDistance; set => maxDistance = value; }

    /// <summary>The speed of the next playback: at 2 a sound is an octave higher and half as long.</summary>
    public float Speed { get; set; } = 1;

    public bool IsLoop { get => isLoop; set => isLoop = value; }

    public bool PlaysWhenCreated { get => playsWhenCreated; set => playsWhenCreated = value; }

    /// <summary>Whether a sound is playing; false while it is paused.</summary>
    public bool IsPlaying => voice?.State == VoiceState.Plays;

    /// <summary>Plays the sound from the beginning.</summary>
    public void Play()
    {
        Stop();
        if (!IsOn || !sound.Exists() || sound.Frames == 0)
            return;
        var mixer = Stage.Parts.Get<SoundMixer>();
        voice = mixer.FreeVoice();
        voice.Begin(sound, Group ?? mixer.Effects, isLoop, Speed);
        SetLoudness(mixer);
        mixer.Play(voice);
    }

    public void Stop()
    {
        if (voice is not null)
            voice.State = VoiceState.Stops;
        LetGo();
    }

    public void Pause()
    {
        if (voice is not null)
            voice.State = VoiceState.Pauses;
    }

    /// <summary>Continues a paused sound.</summary>
    public void Resume()
    {
        if (voice is not null)
            voice.State = VoiceState.Plays;
    }

    protected internal override void OnEnabled()
    {
        if (playsWhenCreated)
            Play();
    }

    protected internal override void OnLateFrame()
    {
        if (voice?.State != VoiceState.Plays)
            return;
        voice.Left -= Stage.Clock.RealDelta;
        if (voice.Left <= 0)
            LetGo(); // it comes to its end by itself, a moment later than here
        else
            SetLoudness(Stage.Parts.Get<SoundMixer>());
    }

    protected internal override void OnDisabled() => Stop();

    void LetGo()
    {
        voice?.IsHeld = false;
        voice = null;
    }

    void SetLoudness(SoundMixer mixer)
    {
        var (toLeft, toRight) = (1f, 1f);
        if (spatialBlend > 0 && mixer.Listener is { } listener)
        {
            var way = Object.Position - listener.Object.Position;
            float distance = way.Length();
            float near = MathF.Max(minDistance, 0.01f);
            float loudness = near / Math.Clamp(distance, near, MathF.Max(near, maxDistance));

            // Beside the listener, a sound comes more from one side, but never from that side alone.
            float side = distance < 1e-4f ? 0 : Vector3.Dot(way, listener.Object.Right) / MathF.Max(distance, near) * 0.7f;
            (toLeft, toRight) = (loudness * MathF.Sqrt(1 - side), loudness * MathF.Sqrt(1 + side));
        }
        voice!.SetLoudness(
            volume * (1 + (toLeft - 1) * spatialBlend),
            volume * (1 + (toRight - 1) * spatialBlend));
    }
}
