using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

// What a hand hears of its presses. All controls sound here, so that none is forgotten and none that code switches is heard.
public sealed partial class UIManager
{
    long mRefusedAt = -1;

    public UIManager() => Stage.Current.Parts.Get<Pointers>().Used += OnUsed;

    /// <summary>Says no to the ear. The press that has led to it does not click as well.</summary>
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

    /// <summary>Silent before the first download: the sounds are part of it.</summary>
    static void PlayTouch(string key)
    {
        if (Kernel.pack?.FindAssetBundle(OrvoPath.BUNDLE_PATH_SOUND) is not null)
            Director.audio.Play(key, Vector3.Zero);
    }
}
