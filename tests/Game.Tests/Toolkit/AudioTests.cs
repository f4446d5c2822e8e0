/*
 * Checks AudioManager on a stage whose time moves only by RunFrames. The constructor writes one
 * short sound under two names, opens the folder as a package and fills the sound table, all before
 * the manager is made and initialized. The tests then play by key, by clip or as music, and look
 * at the emitters, the mixer's values and the lines of the log. Their frame counts rest on that
 * sound lasting one second.
 */
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game.Tests;

public sealed class AudioTests : IDisposable
{
    readonly Stage stage = new();
    readonly GameContext context = new();
    readonly SoundMixer mixer;
    readonly AudioManager audio;
    readonly List<string> lines = [];

    public AudioTests()
    {
        stage.Log.Listener = lines.Add;
        mixer = stage.Parts.Get<SoundMixer>();
        // Not kept here, since it is reached as ObjectPoolManager.shared.
        _ = new ObjectPoolManager(null);
        var folder = stage.Parts.Get<UserFolder>();
        // As many samples as the rate has in a second, so one second of silence.
        byte[] second = new Sound(new short[SoundMixer.Rate], SoundMixer.Rate, 1).Write();
        folder.Write("sound/shot.wav", second);
        folder.Write("sound/tune.wav", second);
        var packages = new PackageManager(new SceneObject("kernel"), null);
        packages.AddPackage("packages/Sound.qzp", AssetPackage.Open(folder.PathOf("sound"))!);
        var table = SoundDataCollection.inst;
        // At most two of "shot" may sound at once. "wind" names its file "Tune" though it is
        // stored as "tune", so case must not matter, and "lost" has a row but no file.
        table.Load(table.Save("", [
            new SoundData { id = "shot", filename = "shot", overRap = 2, sound3d = true },
            new SoundData { id = "wind", filename = "Tune", overRap = 9, looping = true },
            new SoundData { id = "lost", filename = "lost" },
        ]));
        audio = new AudioManager(packages);
        audio.Initialize(new AudioPropertices());
    }

    public void Dispose()
    {
        context.Dispose();
        stage.Dispose();
    }

    /// <summary>
    /// From 1 downwards each quarter takes off 15 decibels: 10, -5, -20. Zero would be -50 by that
    /// line but is set to -80. The effects' volume keeps its first value, as only the music's was
    /// changed.
    /// </summary>
    [Theory]
    [InlineData(1, 10)]
    [InlineData(0.75f, -5)]
    [InlineData(0.5f, -20)]
    [InlineData(0, -80)]
    public void Volumes_are_set_in_decibels(float value, float decibels)
    {
        audio.SetVolumeBGM(value);
        Assert.Equal(decibels, mixer.Get("bgmVol"));
        Assert.Equal(-5, mixer.Get("sfxVol"));
    }

    [Fact]
    public void A_key_sounds_only_so_often_at_once()
    {
        Assert.NotNull(audio.Play("shot", Vector3.One));
        stage.RunFrames(30);
        Assert.NotNull(audio.Play("shot", Vector3.One));
        Assert.Null(audio.Play("shot", Vector3.One));
        // Now 62 frames after the first start and 32 after the second: one place is free again,
        // and one only.
        stage.RunFrames(32);
        Assert.NotNull(audio.Play("shot", Vector3.One));
        Assert.Null(audio.Play("shot", Vector3.One));
        // With the effects at zero Play gives null, though after 120 frames both places are free.
        audio.SetEffectSoundVolume(0);
        stage.RunFrames(120);
        Assert.Null(audio.Play("shot", Vector3.One));
    }

    [Fact]
    public void Sounds_of_the_scene_differ_a_little_and_others_never()
    {
        float[] speeds = [.. Enumerable.Range(0, 20).Select(_ => Speed("shot"))];
        Assert.All(speeds, speed => Assert.InRange(speed, 0.95f, 1.05f));
        Assert.True(speeds.Distinct().Count() > 15);
        Assert.Equal(1, Speed("wind"));

        float Speed(string key)
        {
            var emitter = audio.Play(key, new SceneObject(key))!;
            // Frees the place at once; otherwise the third "shot" would be refused and give null.
            emitter.Stop();
            return emitter.Object.Get<SoundSource>()!.Speed;
        }
    }

    [Fact]
    public void An_object_goes_on_with_its_sound_unless_it_is_forced()
    {
        var gun = new SceneObject("gun");
        var emitter = audio.Play("shot", gun)!;
        stage.RunFrames(30);
        // The same emitter comes back and its sound is not begun again, so it ends 61 frames after
        // the first call. Forced, it does begin again, and still plays 31 frames later.
        Assert.Same(emitter, audio.Play("shot", gun));
        stage.RunFrames(31);
        Assert.False(emitter.isPlaying);
        audio.Play("shot", gun);
        stage.RunFrames(30);
        audio.Play("shot", gun, forced: true);
        stage.RunFrames(31);
        Assert.True(emitter.IsPlaying("shot"));
        gun.SetActive(false);
        Assert.False(emitter.isPlaying);
        Assert.NotNull(audio.Play("shot", Vector3.One)); // its end was told, so both places are free
        Assert.NotNull(audio.Play("shot", Vector3.One));
    }

    [Fact]
    public void A_hidden_object_takes_no_place_from_others()
    {
        // Three plays are one more than "shot" allows, so if hidden ones counted, the next would
        // be refused.
        var gun = new SceneObject("gun", null, active: false);
        for (int i = 0; i < 3; i++)
            audio.Play("shot", gun);
        Assert.NotNull(audio.Play("shot", Vector3.One));
        audio.Play(audio.LoadClip("shot"), gun, false);
        Assert.NotNull(audio.Play("shot", Vector3.One));
    }

    [Fact]
    public void Emitters_go_back_and_more_are_made_when_all_are_busy()
    {
        var clip = audio.LoadClip("shot");
        var first = audio.Play(clip, null, false)!;
        // With the first, this makes one more than the pool starts with. Afterwards all of them,
        // the extra one too, must lie in the pool.
        for (int i = 0; i < AudioManager.INIT_SIZE_AUDIO_OBJECT; i++)
            audio.Play(clip, null, false);
        stage.RunFrames(63);
        Assert.False(first.Object.IsActiveInHierarchy);
        Assert.Equal(AudioManager.INIT_SIZE_AUDIO_OBJECT + 1, ObjectPoolManager.shared.deactiveTM.Children.Count);
    }

    [Fact]
    public void Missing_sounds_are_silent_and_told_once()
    {
        for (int i = 0; i < 3; i++)
        {
            Assert.Null(audio.Play("lost", Vector3.One));
            Assert.Null(audio.Play("nobody", Vector3.One));
            audio.PlayBGM("nobody", true);
        }
        // Nine failed calls leave two lines: one for each key, whether it was played as an effect
        // or as music.
        Assert.Equal(["The sound \"lost\" has no clip \"lost\".", "There is no sound \"nobody\"."], lines);
    }

    [Fact]
    public void Paused_music_keeps_only_clips_that_are_given_to_it()
    {
        var music = audio.listener.Object.Get<SoundSource>()!;
        audio.PlayBGM("shot", false);
        Assert.True(music.IsPlaying);
        audio.PauseBGM();
        // A key given during the pause does not replace the clip, so "shot" is what resumes.
        audio.PlayBGM("wind", true);
        audio.ResumeBGM();
        Assert.Equal(("shot", true), (music.Sound!.Name, music.IsLoop));
        audio.PauseBGM();
        // A clip given directly does replace it, but stays silent until the music resumes.
        audio.PlayBGM(audio.LoadClip("wind"), false);
        Assert.False(music.IsPlaying);
        audio.ResumeBGM();
        Assert.Equal(("tune", true), (music.Sound!.Name, music.IsPlaying));
    }

    [Fact]
    public void A_page_sounds_each_time_it_is_shown_again()
    {
        var page = new SceneObject("page");
        page.Add(new AudioScript { mAudioClipName = "shot", mPlayOnAwake = true });
        // Adding the script to a page that is already shown makes no sound; only hiding and
        // showing it does.
        Assert.Null(page.Get<AudioObject>());
        page.SetActive(false);
        page.SetActive(true);
        Assert.True(page.Get<AudioObject>()!.IsPlaying("shot"));
    }
}
