namespace Orvo.Runtime;

/// <summary>The position from which the scene's sounds are heard. The listener that was enabled last counts.</summary>
public sealed class SoundListener : Component
{
    protected internal override void OnEnabled() => Stage.Parts.Get<SoundMixer>().Listener = this;

    protected internal override void OnDisabled()
    {
        var mixer = Stage.Parts.Get<SoundMixer>();
        if (mixer.Listener == this)
            mixer.Listener = null;
    }
}
