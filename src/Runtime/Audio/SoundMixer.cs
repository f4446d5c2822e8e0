namespace Orvo.Runtime;

/// <summary>
/// Mixes all playing sounds. The audio device pulls samples from it on its own thread; the stage only tells it what to play and
/// never waits for it.
/// </summary>
public sealed class SoundMixer : IDisposable
{
    /// <summary>The sample rate of the stereo mix, in hertz.</summary>
    public const int Rate = 32000;

    /// <summary>The highest sample value of the mix.</summary>
    public const float MostSample = 0.95f;

    const int LargestBlock = 1024;
    const int MostArrivals = 64;
    const int VoicesAtOnce = 16;

    /// <summary>How long the mix takes to fade out and in, in seconds.</summary>
    const float FadeTime = 0.8f;

    readonly Lock gate = new();
    readonly List<Voice> arrivals = new(MostArrivals);
    readonly List<Voice> voices = []; // only the mixing thread's
    readonly List<Voice> made = []; // only the stage's
    readonly Dictionary<string, SoundGroup> parameters;
    SoundDevice? device;
    volatile bool isAway;
    float presence = 1;
    float limit = 1;

    public SoundMixer()
    {
        SoundGroup master = new(), music = new(master);
        Effects = new(master);
        Groups = [master, music, Effects];
        parameters = new() { ["masterVol"] = master, ["bgmVol"] = music, ["sfxVol"] = Effects };
    }

    /// <summary>The groups for all sounds, the music and the effects, in this order.</summary>
    public IReadOnlyList<SoundGroup> Groups { get; }

    internal SoundGroup Effects { get; }

    /// <summary>
    /// Whether the mix is played as soon as there is an audio device. Without one, sounds take the same time in silence.
    /// </summary>
    public bool IsHeard { get; set; }

    /// <summary>
    /// Whether the program is hidden. The mix fades out then, and in again afterwards. Meanwhile the audio device is closed.
    /// </summary>
    public bool IsAway
    {
        get => isAway;
        set
        {
            isAway = value;
            device?.IsResting = value;
        }
    }

    /// <summary>The listener from whose position sounds are heard; null if there is none.</summary>
    public SoundListener? Listener { get; internal set; }

    /// <summary>Opens the audio device. While there is none, the program continues in silence.</summary>
    public void Open(Log log)
    {
        IsHeard = true;
        device = new SoundDevice(Rate, Mix, CatchUp);
        if (device.Error is { Length: > 0 } error)
            log.Line($"No sound: {error}");
    }

    /// <summary>Sets a group's volume in decibels by its parameter's name: "masterVol", "bgmVol" or "sfxVol".</summary>
    public bool Set(string parameter, float decibels)
    {
        if (!parameters.TryGetValue(parameter, out var group))
            return false;
        group.Volume = decibels;
        return true;
    }

    public float Get(string parameter) => parameters.TryGetValue(parameter, out var group) ? group.Volume : SoundGroup.Silence;

    /// <summary>
    /// Returns an unused voice. Voices are reused, so that sounds allocate nothing. When all are busy, several more are created.
    /// </summary>
    internal Voice FreeVoice()
    {
        if (made.Find(static voice => !voice.IsHeld && !voice.IsMixed) is { } free)
            return free;
        for (int i = 0; i < VoicesAtOnce; i++)
            made.Add(new Voice());
        return made[^1];
    }

    internal void Play(Voice voice)
    {
        if (!IsHeard)
            return;
        lock (gate)
        {
            if (arrivals.Count >= MostArrivals)
                DropEnded(arrivals);
            voice.IsMixed = true;
            arrivals.Add(voice);
        }
    }

    /// <summary>
    /// Prepares for a device after a time without one: sounds that have ended meanwhile are not heard any more, and the others go
    /// on from where the stage's clock has them.
    /// </summary>
    public void CatchUp()
    {
        lock (gate)
        {
            DropEnded(arrivals);
            DropEnded(voices); // nothing is mixed at the moment
            foreach (var voice in arrivals.Concat(voices))
                voice.CatchUp();
        }
    }

    static void DropEnded(List<Voice> from) => from.RemoveAll(static voice =>
    {
        if (voice.IsHeld) // asked once, as the stage may let go of it meanwhile
            return false;
        voice.IsMixed = false;
        return true;
    });

    /// <summary>Writes the next sample frames, left and right interleaved, each -1 to 1.</summary>
    public void Mix(Span<float> output)
    {
        lock (gate)
        {
            voices.AddRange(arrivals);
            arrivals.Clear();
        }
        for (; output.Length > 2 * LargestBlock; output = output[(2 * LargestBlock)..])
            MixBlock(output[..(2 * LargestBlock)]);
        MixBlock(output);
    }

    void MixBlock(Span<float> block)
    {
        block.Clear();
        for (int i = voices.Count - 1; i >= 0; i--)
        {
            if (voices[i].AddTo(block))
                continue;
            voices[i].IsMixed = false;
            voices.RemoveAt(i);
        }
        Limit(block);
        Fade(block);
    }

    void Fade(Span<float> block)
    {
        if (presence == 1 && !isAway)
            return;
        const float step = 1 / (FadeTime * Rate);
        for (int i = 0; i < block.Length; i += 2)
        {
            presence = Math.Clamp(presence + (isAway ? -step : step), 0, 1);
            float factor = presence * presence; // evenly for the ear
            block[i] *= factor;
            block[i + 1] *= factor;
        }
    }

    /// <summary>
    /// Keeps the mix within the range of the device. Peaks are rounded off, which is hardly audible. Only if the mix is much too
    /// loud, everything is turned down, and slowly up again afterwards, because that makes the music sway.
    /// </summary>
    void Limit(Span<float> block)
    {
        float peak = 0;
        foreach (float sample in block)
            peak = MathF.Max(peak, MathF.Abs(sample));
        const float roundable = 1.5f; // the highest peak that is only rounded off
        const float recovery = 0.6f / Rate; // in a sample frame
        float wanted = MathF.Min(peak > roundable ? roundable / peak : 1, limit + recovery * block.Length / 2);
        if (limit == 1 && peak <= MostSample * 2 / 3)
            return;
        const int quick = 64; // samples in which it gives way
        for (int i = 0; i < block.Length; i++)
        {
            float factor = i >= quick ? wanted : limit + (wanted - limit) * i / quick;
            block[i] = RoundOff(block[i] * factor, MostSample);
        }
        limit = wanted;
    }

    /// <summary>
    /// Limits a sample softly: it never exceeds the given level, and samples below two thirds of that stay as they are.
    /// </summary>
    public static float RoundOff(float sample, float most)
    {
        float size = MathF.Abs(sample), straight = most * 2 / 3;
        return size <= straight
            ? sample
            : MathF.CopySign(straight + (most - straight) * MathF.Tanh((size - straight) / (most - straight)), sample);
    }

    public void Dispose()
    {
        device?.Dispose();
        device = null;
        IsHeard = false;
    }
}
