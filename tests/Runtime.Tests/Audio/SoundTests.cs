using System.Numerics;

namespace Orvo.Runtime.Tests;

/// <summary>Plays sounds on a stage and measures what comes out of the mixer.</summary>
public sealed class SoundTests : IDisposable
{
    readonly Stage stage = new();
    readonly SoundMixer mixer;
    readonly SoundSource source;

    public SoundTests()
    {
        mixer = stage.Parts.Get<SoundMixer>();
        mixer.IsHeard = true;
        new SceneObject("ear").Add<SoundListener>();
        source = new SceneObject("source").Add<SoundSource>();
    }

    public void Dispose() => stage.Dispose();

    /// <summary>Makes a tone of 440 Hz at half of the highest level.</summary>
    static Sound Tone(float seconds, int rate = SoundMixer.Rate, int channels = 1)
    {
        short[] samples = new short[(int)(seconds * rate) * channels];
        for (int i = 0; i < samples.Length; i++)
            samples[i] = (short)(16384 * MathF.Sin(i / channels * 440 * 2 * MathF.PI / rate));
        return new Sound(samples, rate, channels);
    }

    /// <summary>Runs frames and returns what the mixer plays meanwhile.</summary>
    float[] Listen(int frames)
    {
        const int block = SoundMixer.Rate / 60 * 2;
        float[] heard = new float[frames * block];
        for (int i = 0; i < frames; i++)
        {
            stage.RunFrame();
            mixer.Mix(heard.AsSpan(i * block, block));
        }
        return heard;
    }

    /// <summary>The highest level of a channel in decibels, from a sample on.</summary>
    static float Level(float[] heard, int channel, int from = 0)
    {
        float peak = 1e-5f;
        for (int i = from * 2 + channel; i < heard.Length; i += 2)
            peak = MathF.Max(peak, MathF.Abs(heard[i]));
        return 20 * MathF.Log10(peak);
    }

    static float LargestJump(float[] heard)
    {
        float jump = 0;
        for (int i = 2; i < heard.Length; i++)
            jump = MathF.Max(jump, MathF.Abs(heard[i] - heard[i - 2]));
        return jump;
    }

    [Theory]
    [InlineData("as it is", 0, 0, 0, 0, -6, -6)]
    [InlineData("its group turned down", 0, 0, 0, -20, -26, -26)]
    [InlineData("its group silent", 0, 0, 0, -80, -100, -100)]
    [InlineData("far, but everywhere alike", 0, 0, 40, 0, -6, -6)]
    [InlineData("within the full distance", 1, 0, 4, 0, -6, -6)]
    [InlineData("four times as far", 1, 0, 20, 0, -18, -18)]
    [InlineData("no softer from the greatest distance on", 1, 0, 1000, 0, -26, -26)]
    [InlineData("on the right", 1, 5, 0, 0, -11.2f, -3.7f)]
    public void A_sound_is_as_loud_as_its_place_and_group(
        string _, float spatial, float x, float z, float group, float left, float right)
    {
        source.Sound = Tone(1);
        (source.SpatialBlend, source.MinDistance, source.MaxDistance) = (spatial, 5, 50);
        source.Group = mixer.Groups[2];
        source.Object.Position = new Vector3(x, 0, z);
        Assert.True(mixer.Set("sfxVol", group));
        source.Play();
        float[] heard = Listen(5);
        Assert.Equal(left, Level(heard, 0), 0.2f);
        Assert.Equal(right, Level(heard, 1), 0.2f);
    }

    [Fact]
    public void A_sound_that_names_no_group_is_silenced_with_the_effects()
    {
        source.Sound = Tone(1);
        mixer.Set("sfxVol", SoundGroup.Silence);
        source.Play();
        Assert.Equal(-100, Level(Listen(5), 0));
    }

    [Fact]
    public void At_twice_the_speed_a_sound_is_an_octave_higher_and_half_as_long()
    {
        (source.Sound, source.Speed) = (Tone(1), 2);
        source.Play();
        float[] heard = Listen(29);
        Assert.True(source.IsPlaying);
        int waves = 0;
        for (int i = 2; i < heard.Length; i += 2)
            waves += heard[i - 2] < 0 && heard[i] >= 0 ? 1 : 0;
        Assert.InRange(waves, 880 * 29 / 60 - 2, 880 * 29 / 60 + 2);
        Listen(2);
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void A_hidden_program_fades_out_and_comes_back_as_softly()
    {
        (source.Sound, source.IsLoop) = (Tone(1), true);
        source.Play();
        float smooth = LargestJump(Listen(5)) * 1.05f;
        mixer.IsAway = true;
        float[] leaving = Listen(60);
        Assert.True(LargestJump(leaving) < smooth);
        Assert.InRange(Level(leaving[..(SoundMixer.Rate / 5)], 0), -10, -6);
        Assert.Equal(-100, Level(leaving, 0, from: SoundMixer.Rate * 9 / 10));
        mixer.IsAway = false;
        float[] back = Listen(60);
        Assert.True(LargestJump(back) < smooth);
        Assert.InRange(Level(back[..(SoundMixer.Rate / 5)], 0), -50, -30);
        Assert.Equal(-6, Level(back, 0, from: SoundMixer.Rate * 9 / 10), 0.2f);
    }

    [Fact]
    public void Music_is_heard_after_the_device_has_slept()
    {
        (source.Sound, source.IsLoop) = (Tone(1), true);
        source.Play();
        var shots = new SceneObject("shots").Add<SoundSource>();
        shots.Sound = Tone(0.01f);
        for (int i = 0; i < 100; i++) // nobody asks for samples meanwhile
        {
            shots.Play();
            stage.RunFrame();
        }
        Assert.Equal(-6, Level(Listen(120), 0, from: SoundMixer.Rate), 0.5f);
    }

    [Fact]
    public void A_sound_is_not_late_after_a_time_without_a_device()
    {
        source.Sound = Tone(1);
        source.Play();
        Listen(15);
        stage.RunFrames(30);
        mixer.CatchUp();
        float[] heard = Listen(20);
        Assert.Equal(-6, Level(heard[..(SoundMixer.Rate / 5 * 2)], 0), 0.2f);
        Assert.Equal(-100, Level(heard, 0, from: SoundMixer.Rate * 17 / 60));
    }

    [Fact]
    public void Nothing_clicks_and_nothing_is_louder_than_a_device_can_play()
    {
        source.Sound = Tone(0.1f, 22050, 2); // ten times round in a second, exactly at whole waves
        source.IsLoop = true;
        source.Play();
        float smooth = LargestJump(Listen(20)) * 1.1f;
        source.Pause();
        Assert.True(LargestJump(Listen(3)) < smooth);
        Assert.Equal(-100, Level(Listen(1), 0));
        source.Resume();
        Assert.True(LargestJump(Listen(3)) < smooth);
        mixer.Set("masterVol", -30);
        Assert.True(LargestJump(Listen(3)) < smooth);
        mixer.Set("masterVol", 20);
        float[] loud = Listen(10);
        Assert.InRange(Level(loud, 0, SoundMixer.Rate / 60), -1, 0);
        source.Stop();
        Assert.True(LargestJump(Listen(3)) < smooth * 3);
        Assert.Equal(-100, Level(Listen(1), 0));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_sound_ends_by_the_stages_clock_also_in_silence(bool isHeard)
    {
        mixer.IsHeard = isHeard;
        source.Sound = Tone(0.5f);
        source.Play();
        Assert.True(source.IsPlaying);
        stage.RunFrames(20);
        source.Pause();
        Assert.False(source.IsPlaying);
        stage.RunFrames(100);
        source.Resume();
        stage.RunFrames(9);
        Assert.True(source.IsPlaying);
        stage.RunFrames(2);
        Assert.False(source.IsPlaying);
        source.Play();
        source.Object.SetActive(false);
        Assert.False(source.IsPlaying);
        source.Play();
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void A_sound_is_written_and_read_as_a_wav_file()
    {
        var tone = Tone(0.01f, 22050, 2);
        byte[] file = tone.Write();
        var read = Sound.Read(file);
        Assert.Equal(tone.ToSamples(), read.ToSamples());
        Assert.Equal((22050, 2), (read.Rate, read.Channels));
        foreach (byte[] broken in new byte[][] { [], file[..40], file[..60], [.. file[..34], 8, .. file[35..]] })
            Assert.Throws<InvalidDataException>(() => Sound.Read(broken));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void A_packed_sound_sounds_nearly_the_same(int channels)
    {
        source.Sound = Tone(0.3f, SoundMixer.Rate, channels);
        source.IsLoop = true;
        source.Play();
        float[] plain = Listen(40); // more than twice round
        source.Sound = Sound.Read(source.Sound.Write(packed: true));
        Assert.Equal(0.3f, source.Sound.Length, 0.0001f);
        source.Play();
        float[] packed = Listen(41)[(SoundMixer.Rate / 60 * 2)..]; // while the old one fades
        double loud = 0, wrong = 0;
        for (int i = 0; i < 20000; i++)
        {
            float expected = plain[i + SoundMixer.Rate / 60 * 2];
            loud += expected * expected;
            wrong += (packed[i] - expected) * (packed[i] - expected);
        }
        Assert.True(wrong < loud / 1000, $"{wrong / loud}");
    }

    [Fact]
    public void The_sound_device_opens_or_says_once_why_not()
    {
        var lines = new List<string>();
        stage.Log.Listener = lines.Add;
        mixer.Open(stage.Log);
        Assert.InRange(lines.Count, 0, 1);
        source.Sound = Tone(0.1f);
        source.Play();
        stage.RunFrames(10);
        Assert.False(source.IsPlaying);
    }
}
