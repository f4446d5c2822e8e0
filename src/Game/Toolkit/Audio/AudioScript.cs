using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Where an <see cref="AudioScript"/> finds its clip: by a key of the sound table, or among the built-in resources.
/// </summary>
public enum SoundLoadType { Packages, Resources }

/// <summary>Lets an object sound by itself, each time it is shown again.</summary>
public sealed class AudioScript : Component
{
    [Setting] public string mAudioClipName = "";
    [Setting] public SoundLoadType mSoundLoadType;
    [Setting] public bool mIsLoop;

    /// <summary>A note for the authors of a page.</summary>
    [Setting] public bool mIsBGM;

    [Setting] public bool mPlayOnAwake;
    [Setting] public string mFileName = "system/";

    bool mInitialized;
    AudioObject? mAudioObj;

    /// <summary>Silent the first time: pages are made ready long before they are shown.</summary>
    protected override void OnEnabled()
    {
        if (mInitialized && mPlayOnAwake)
            Play();
        mInitialized = true;
    }

    public void Play()
    {
        if (mSoundLoadType == SoundLoadType.Resources)
            AudioManager.current?.Play(ClipLoad(mFileName + mAudioClipName), Object, mIsLoop);
        else if (mAudioClipName.Length > 0)
            AudioManager.current?.Play(mAudioClipName, Object, forced: false);
    }

    public static Sound? ClipLoad(string fileName) => Assets.Current.Resource<Sound>(fileName);

    /// <summary>Plays a built-in clip as the music: what there is before any package is loaded.</summary>
    public void ResourcesLoadPlayBGM(string clipName, bool loop)
    {
        if (ClipLoad(mFileName + clipName) is { } clip)
            AudioManager.current?.PlayBGM(clip, loop);
    }

    public void AudioPlay(string key) => mAudioObj = AudioManager.current?.Play(key, Object.Position, forced: true);

    public void AudioStop() => mAudioObj?.Stop();
}
