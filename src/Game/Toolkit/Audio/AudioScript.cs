using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The source of an <see cref="AudioScript"/>'s clip: the sound table, or the built-in resources.</summary>
public enum SoundLoadType { Packages, Resources }

/// <summary>Plays a sound each time that its object is shown again.</summary>
public sealed class AudioScript : Component
{
    [Setting] public string mAudioClipName = "";
    [Setting] public SoundLoadType mSoundLoadType;
    [Setting] public bool mIsLoop;

    /// <summary>Whether the sound is music. Only a note for the authors of a page: nothing reads it.</summary>
    [Setting] public bool mIsBGM;

    [Setting] public bool mPlayOnAwake;
    [Setting] public string mFileName = "system/";

    bool mInitialized;
    AudioObject? mAudioObj;

    /// <summary>Plays the sound, except at the first time, because pages are created long before they are shown.</summary>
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

    /// <summary>Plays a built-in clip as the music, which works before any package is loaded.</summary>
    public void ResourcesLoadPlayBGM(string clipName, bool loop)
    {
        if (ClipLoad(mFileName + clipName) is { } clip)
            AudioManager.current?.PlayBGM(clip, loop);
    }

    public void AudioPlay(string key) => mAudioObj = AudioManager.current?.Play(key, Object.Position, forced: true);

    public void AudioStop() => mAudioObj?.Stop();
}
