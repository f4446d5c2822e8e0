using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

// The sounds of presses. They are played here for all controls, so that none is forgotten and none sounds when code switches it.
public sealed partial class UIManager
{
    long mRefusedAt = -1;

    public UIManager() => Stage.Current.Parts.Get<Pointers>().Used += OnUsed;

    /// <summary>Plays the sound of a refusal. The press that has caused it then makes no click.</summary>
    public void SoundRefusal()
    {
        mRefusedAt = Stage.Current.Clock.Frame;
        PlayTouch(BattleSupervisor.audio_touch_wrong);
    }

    void OnUsed(Selectable control)
    {
        if (mRefusedAt != Stage.Current.Clock.Frame)
            PlayTouch(BattleSupervisor.audio_touch_normal);
    }

    /// <summary>Plays a sound of a press. Nothing is heard before the first download, which contains the sounds.</summary>
    static void PlayTouch(string key)
    {
        if (Kernel.pack?.FindAssetBundle(OrvoPath.BUNDLE_PATH_SOUND) is not null)
            Director.audio.Play(key, Vector3.Zero);
    }
}
