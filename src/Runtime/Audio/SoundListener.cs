namespace Orvo.Runtime;

/// <summary>The place that sounds of the scene are heard from. The last one switched on counts.</summary>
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
