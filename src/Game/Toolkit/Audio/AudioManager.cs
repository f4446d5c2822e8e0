using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The sound settings of the entry object. Without a mixer or groups, those of the stage are used.</summary>
public sealed class AudioPropertices
{
    public SoundMixer? mixer;

    /// <summary>The groups for all sounds, the music and the effects, in this order.</summary>
    public List<SoundGroup> groups = [];
}

/// <summary>
/// Plays every sound of the game: effects by their key, at a position or on an object, and one piece of music. A key's row limits
/// how many copies of it play at once.
/// </summary>
public sealed class AudioManager
{
    public const int INIT_SIZE_AUDIO_OBJECT = 16;
    public const int MASTER_MIXER_GROUP = 0, BGM_MIXER_GROUP = 1, SFX_MIXER_GROUP = 2;
    public const string MASTER_VOLUME = "masterVol", BGM_VOLUME = "bgmVol", SFX_VOLUME = "sfxVol";

    /// <summary>The range of random playback speeds. Without them, hundreds of equal shots would sound like a machine.</summary>
    const float SlowestSpeed = 0.95f, FastestSpeed = 1.05f;

    sealed class Shared
    {
        public AudioManager? Manager;
    }

    /// <summary>The emitters that are playing one key.</summary>
    public sealed class PlayEntry(SoundData sndData)
    {
        public SoundData sndData { get; } = sndData;
        public List<AudioObject> audioObjs { get; } = new(INIT_SIZE_AUDIO_OBJECT);
    }

    readonly PackageManager? mPackages;
    readonly SceneObject mAudioRunner;
    readonly AudioObject mAOTemplate;
    readonly AudioObject mBGMObject;
    readonly Dictionary<string, Sound> mClips = [];
    readonly Dictionary<string, PlayEntry> mPlayList = [];
    readonly Action<string, AudioObject> mPlayEnd;

    /// <summary>A generator of its own, so that sounds do not change the random numbers of anything else.</summary>
    readonly RandomSource mSpeeds = new(1);

    SoundMixer mMixer = Stage.Current.Parts.Get<SoundMixer>();
    IReadOnlyList<SoundGroup> mMixerGroups;
    Sound? mBGMClip;
    bool mBGMPlaying = true;
    float mEffectSoundVolume = 1;

    /// <param name="packages">The packages with the sounds; without them only built-in sounds can be played.</param>
    public AudioManager(PackageManager? packages = null)
    {
        GameContext.Of<Shared>().Manager = this;
        mPackages = packages;
        mPlayEnd = OnPlayEnd;
        mMixerGroups = mMixer.Groups;
        mAudioRunner = ObjectHelper.CreateObject("AudioListener");
        listener = mAudioRunner.Add<SoundListener>();
        mBGMObject = mAudioRunner.Add<AudioObject>();
        mAOTemplate = ObjectHelper.CreateObject("AudioObject").Add<AudioObject>();
        mAOTemplate.CreatePool(INIT_SIZE_AUDIO_OBJECT);
    }

    /// <summary>The manager of this game; null until it is created.</summary>
    public static AudioManager? current => GameContext.Of<Shared>().Manager;

    /// <summary>The audio listener. Its object is kept on the ground that the camera looks at.</summary>
    public SoundListener listener { get; }

    public void Initialize(AudioPropertices audioProp)
    {
        mMixer = audioProp.mixer ?? mMixer;
        mMixerGroups = audioProp.groups.Count > 0 ? audioProp.groups : mMixer.Groups;
        SetEffectSoundVolume(Options.EffectSound);
        SetVolumeBGM(Options.BgSound);
    }

    /// <summary>Sets a mixer to the player's volumes. The studio's film needs this before there is a manager.</summary>
    public static void FollowOptions(SoundMixer mixer)
    {
        mixer.Set(SFX_VOLUME, GetMixerVolume(Options.EffectSound));
        mixer.Set(BGM_VOLUME, GetMixerVolume(Options.BgSound));
    }

    /// <summary>Converts a volume from 0 to 1, as in the options, to decibels.</summary>
    public static float GetMixerVolume(float value) => value <= 0.0000001f ? -80 : value * 60 - 50;

    public void SetEffectSoundVolume(float value)
    {
        mEffectSoundVolume = value;
        mMixer.Set(SFX_VOLUME, GetMixerVolume(value));
    }

    public void SetVolumeBGM(float value) => mMixer.Set(BGM_VOLUME, GetMixerVolume(value));

    public AudioObject? Play(string? key, Vector3 position, bool forced = false) => Play(key, null, position, forced);

    public AudioObject? Play(string? key, SceneObject? go, bool forced = false) => Play(key, go, Vector3.Zero, forced);

    /// <summary>
    /// Plays a sound on an object, or at a position. Returns null if it cannot be played or too many copies are playing.
    /// </summary>
    /// <param name="key">A key of the sound table.</param>
    /// <param name="go">The object on which the sound is played.</param>
    /// <param name="position">The position of the sound if there is no object.</param>
    /// <param name="forced">Whether to start again if the object is already playing this key.</param>
    public AudioObject? Play(string? key, SceneObject? go, Vector3 position, bool forced)
    {
        if (key is null || mEffectSoundVolume <= 0)
            return null;
        var entry = mPlayList.GetValueOrDefault(key);
        if (entry is not null && entry.sndData.overRap <= entry.audioObjs.Count)
            return null;
        if ((entry?.sndData ?? FindRow(key)) is not { } row || LoadClip(key) is not { } clip)
            return null;
        var emitter = GetObject(go, position);
        if (!forced && emitter.IsPlaying(key))
            return emitter;
        emitter.Stop();
        float speed = row.sound3d ? mSpeeds.Range(SlowestSpeed, FastestSpeed) : 1;
        emitter.Play(row, clip, mMixerGroups[SFX_MIXER_GROUP], !go.Exists(), mPlayEnd, speed);
        if (!emitter.isPlaying) // on an inactive object: it would never tell its end and keep its place for ever
            return emitter;
        EntryOf(key, row).audioObjs.Add(emitter);
        return emitter;
    }

    /// <summary>Preloads what is needed to play some keys for the first time.</summary>
    public void Prepare(SceneObject? go, params ReadOnlySpan<string?> keys)
    {
        if (go is not null)
            GetObject(go, Vector3.Zero);
        foreach (string? key in keys)
        {
            if (!string.IsNullOrEmpty(key) && FindRow(key) is { } row && LoadClip(key) is not null)
                EntryOf(key, row);
        }
    }

    PlayEntry EntryOf(string key, SoundData row) => mPlayList.GetValueOrDefault(key) ?? (mPlayList[key] = new PlayEntry(row));

    /// <summary>Plays a clip from its beginning, without a limit to the number of copies.</summary>
    public AudioObject? Play(Sound? clip, SceneObject? go, bool loop)
    {
        if (clip is null || mEffectSoundVolume <= 0)
            return null;
        var emitter = GetObject(go, Vector3.Zero);
        emitter.Stop();
        emitter.Play(clip, mMixerGroups[SFX_MIXER_GROUP], !go.Exists(), loop, mPlayEnd);
        if (emitter.isPlaying)
            mPlayList.GetValueOrDefault(clip.Name)?.audioObjs.Add(emitter);
        return emitter;
    }

    /// <summary>The emitter on an object, or one from the pool at a position.</summary>
    public AudioObject GetObject(SceneObject? go, Vector3 position)
    {
        if (go.Exists())
            return go.Get<AudioObject>() ?? go.Add<AudioObject>();
        var emitter = mAOTemplate.Spawn(mAudioRunner);
        emitter.Object.Position = position;
        return emitter;
    }

    /// <summary>The clip of a key. It is loaded once.</summary>
    public Sound? LoadClip(string key)
    {
        if (mClips.TryGetValue(key, out var known))
            return known;
        if (FindRow(key) is not { } row)
            return null;
        if (mPackages?.GetObject<Sound>(OrvoPath.BUNDLE_PATH_SOUND, row.filename) is { } clip)
            return mClips[key] = clip;
        mAudioRunner.Stage.Log.Once($"The sound \"{key}\" has no clip \"{row.filename}\".");
        return null;
    }

    /// <summary>Loads the clips of all keys at once.</summary>
    public void Load()
    {
        foreach (var row in SoundDataCollection.inst.Rows)
            LoadClip(((SoundData)row).id);
    }

    public void OnPlayEnd(string key, AudioObject emitter) => mPlayList.GetValueOrDefault(key)?.audioObjs.Remove(emitter);

    /// <summary>Plays a clip as the music. While the music is paused, the clip is only stored for later.</summary>
    public void PlayBGM(Sound? clip, bool loop)
    {
        mBGMClip = clip;
        if (mBGMPlaying && mBGMObject.Exists())
            mBGMObject.Play(clip, mMixerGroups[BGM_MIXER_GROUP], false, loop, null);
    }

    public void PlayBGM(string? key, bool loop)
    {
        if (key is not null && mBGMPlaying && LoadClip(key) is { } clip)
            PlayBGM(clip, loop);
    }

    public void StopBGM() => mBGMObject.Stop();

    public void PauseBGM()
    {
        if (!mBGMPlaying)
            return;
        mBGMObject.Pause();
        mBGMPlaying = false;
    }

    /// <summary>Resumes the music, from its beginning.</summary>
    public void ResumeBGM()
    {
        if (mBGMPlaying)
            return;
        mBGMPlaying = true;
        if (mBGMClip is not null)
            PlayBGM(mBGMClip, true);
    }

    SoundData? FindRow(string key)
    {
        if (SoundDataCollection.inst.Find(key) is [var row, ..])
            return row;
        mAudioRunner.Stage.Log.Once($"There is no sound \"{key}\".");
        return null;
    }
}

/// <summary>The keys of sounds that the code itself plays.</summary>
public static class AID
{
    public const string Obstacle_Remove = "Obstacle_Remove";
}
