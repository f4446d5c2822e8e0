/*
 * Synthesises one layer of a sound and adds it to a tape. The constructor chooses a wave function
 * by the element's name and reads the envelope, the filters and the modulation. For each note,
 * Play fills a buffer with the bare wave, filters it, and mixes it in under the envelope and the
 * stereo position. Playing changes no field, so one layer can serve many notes. Pitch, cutoffs and
 * envelope are worked out once per Block of samples to save time.
 */
using System.Globalization;
using Orvo.Runtime;

namespace Orvo.ContentBuilder;

/// <summary>
/// A value that glides exponentially from one number to another, which it has practically reached after a time.
/// </summary>
readonly record struct Glide(float From, float To, float Time)
{
    /// <summary>Reads "300", or "300 80 0.2": from, to, seconds.</summary>
    public static Glide? Read(Element element, string name) => element.Value<List<float>>(name, []) switch
    {
        [] => null,
        [var steady] => new Glide(steady, steady, 1),
        [var from, var to, var time] => new Glide(from, to, time),
        _ => throw new FaultException(element.File, element.Line, $"{name} takes one number, or from, to and seconds"),
    };

    /// <summary>
    /// "300 80 0.2" gives 300 at 0 seconds and 80 + 220 * 0.001, about 80.2, at 0.2.
    /// </summary>
    public float At(float time) => From == To ? From : To + (From - To) * Fading.At(time, Time);
}

/// <summary>
/// An exponential fade; a length of 0 or less counts as already over, which also avoids a division
/// by zero.
/// </summary>
static class Fading
{
    /// <summary>The share of the way that is still left: 1 at first, a thousandth after the given time.</summary>
    public static float At(float time, float length) => length <= 0 ? 0 : MathF.Exp(-6.9f * time / length);
}

/// <summary>A tone that a layer plays.</summary>
readonly record struct Note(float Start, float Length, float Pitch, float Volume = 1)
{
    /// <summary>The frequency of a tone by its number; 69 is the A of 440 Hz, every half tone is one more.</summary>
    public static float Frequency(float pitch) => 440 * MathF.Pow(2, (pitch - 69) / 12);

    /// <summary>Parses a note such as "A4", "F#3" or "Bb5".</summary>
    public static bool TryRead(ReadOnlySpan<char> text, out float pitch)
    {
        pitch = 0;
        // The place of a letter in the string is its distance from C in half tones: C 0, D 2, E 4,
        // F 5, G 7, A 9, B 11. A blank would be found as well, so it is refused below.
        int step = text.Length < 2 ? -1 : "C D EF G A B".IndexOf(text[0]);
        if (step < 0 || text[0] == ' ')
            return false;
        int shift = text[1] == '#' ? 1 : text[1] == 'b' ? -1 : 0;
        if (!int.TryParse(
            text[(shift == 0 ? 1 : 2)..], NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int octave))
            return false;
        // "A4" gives 12 * 5 + 9 = 69, and "Bb5" gives 12 * 6 + 11 - 1 = 82.
        pitch = 12 * (octave + 1) + step + shift;
        return true;
    }
}

/// <summary>
/// A layer of a sound: one wave with its envelope. Its element is named after the wave: sine, triangle, square, saw, noise or
/// pluck.
/// </summary>
sealed class Layer
{
    const int Block = 16; // samples for which pitch and filters stay

    /// <summary>
    /// Overwrites the whole array with the bare wave; it takes the pitch, the note's length and a
    /// seed for the noise.
    /// </summary>
    readonly Action<float[], float, float, uint> fill;
    readonly float volume, pan, room, attack, decay, sustain, release, wide, drive, bright;
    readonly float shift;
    /// <summary>
    /// bend is added to the pitch in half tones; below and above are cutoffs in hertz. Null skips
    /// the step.
    /// </summary>
    readonly Glide? bend, below, above;
    /// <summary>
    /// Written in cents but kept in half tones, so 50 becomes 0.5; the rate is in swings per
    /// second.
    /// </summary>
    readonly float vibrato, vibratoRate;
    /// <summary>
    /// The modulator's frequency as a multiple of the tone's; 0 turns modulation off.
    /// </summary>
    readonly float modulatorRatio;
    readonly Glide modulation;

    public Layer(Element element)
    {
        fill = element.Name switch
        {
            "sine" => Sine,
            "triangle" => (wave, pitch, _, _) => Run(wave, pitch, static (phase, _) => 1 - 4 * MathF.Abs(phase - 0.5f)),
            "square" => (wave, pitch, _, _) => Run(wave, pitch,
                static (phase, step) => (phase < 0.5f ? 1 : -1) + Corner(phase, step) - Corner((phase + 0.5f) % 1, step)),
            "saw" => (wave, pitch, _, _) => Run(wave, pitch, static (phase, step) => 2 * phase - 1 - Corner(phase, step)),
            "noise" => Noise,
            "pluck" => Pluck,
            _ => throw new FaultException(element.File, element.Line, $"there is no wave \"{element.Name}\""),
        };
        volume = element.Number("volume", 1);
        pan = element.Number("pan");
        room = element.Number("room", 0.2f);
        attack = element.Number("attack", 0.002f);
        decay = element.Number("decay", 0.3f);
        sustain = element.Number("sustain");
        release = element.Number("release", 0.05f);
        wide = element.Number("wide");
        drive = element.Number("drive");
        bright = element.Number("bright", 0.5f);
        shift = element.Number("shift");
        bend = Glide.Read(element, "bend");
        below = Glide.Read(element, "below");
        above = Glide.Read(element, "above");
        (vibrato, vibratoRate) = element.Value<List<float>>("vibrato", []) is [var cents, var rate]
            ? (cents / 100, rate)
            : (0, 0);
        (modulatorRatio, modulation) = element.Value<List<float>>("ring", []) is [var ratio, var depth, var time]
            ? (ratio, new Glide(depth, 0, time))
            : default;
    }

    /// <summary>Seconds for which a note sounds. Without a sustained part it rings out, however short it is written.</summary>
    public float LengthOf(in Note note) => sustain == 0 ? attack + decay : note.Length + release;

    public void Play(Tape tape, in Note note)
    {
        int start = (int)(note.Start * Tape.Rate);
        // A note is cut where the tape ends, and one that starts beyond the end gets no samples.
        int length = int.Min((int)(LengthOf(note) * Tape.Rate), tape.Length - start);
        if (length <= 0)
            return;
        float[] wave = new float[length];
        if (wide == 0)
        {
            Play(tape, wave, start, note, 0, pan, 1);
            return;
        }
        // Three voices, detuned and spread, reuse one buffer, as each fill overwrites it. Their
        // shares squared add up to 0.49 + 0.25 + 0.25 = 0.99, so the power stays close to that of
        // a single voice.
        Play(tape, wave, start, note, 0, pan, 0.7f);
        Play(tape, wave, start, note, -wide / 100, pan - 0.7f, 0.5f);
        Play(tape, wave, start, note, wide / 100, pan + 0.7f, 0.5f);
    }

    void Play(Tape tape, float[] wave, int start, in Note note, float detune, float side, float share)
    {
        // The seed follows from start, pitch and detuning, so the same note gets the same noise in
        // each build while the three voices differ.
        fill(wave, note.Pitch + shift + detune, note.Length, (uint)(start * 31 + note.Pitch * 7 + detune * 1000));
        if (below is { } low)
            Filter(wave, low, passesHigh: false);
        if (above is { } high)
            Filter(wave, high, passesHigh: true);
        // The side voices may lie beyond -1 or 1, where a root below would be NaN. The squares of
        // left and right add up to 2 at any position, which keeps the power even.
        side = Math.Clamp(side, -1, 1);
        float left = MathF.Sqrt(1 - side), right = MathF.Sqrt(1 + side);
        float last = 0;
        for (int at = 0; at < wave.Length; at += Block)
        {
            // The envelope is taken at the end of the block and approached in a straight line from
            // the last value. Starting from 0 lets the note begin without a click.
            float next = Shape((float)(at + Block) / Tape.Rate, note.Length) * volume * share * note.Volume;
            int count = int.Min(Block, wave.Length - at);
            for (int i = 0; i < count; i++)
            {
                float sample = wave[at + i];
                // The divisor keeps a full sample of 1 at 1, while quieter ones are raised: with
                // drive 2, 0.2 becomes about 0.54.
                if (drive > 0)
                    sample = MathF.Tanh(sample * (1 + drive)) / MathF.Tanh(1 + drive);
                sample *= last + (next - last) * i / Block;
                int to = start + at + i;
                tape.Left[to] += sample * left;
                tape.Right[to] += sample * right;
                tape.Room[to] += sample * room;
            }
            last = next;
        }
    }

    /// <summary>
    /// Rises in a line during the attack, then falls towards sustain. Without sustain there is no
    /// release, because LengthOf lets the decay run out instead.
    /// </summary>
    float Shape(float time, float length)
    {
        float level = time < attack ? time / attack : sustain + (1 - sustain) * Fading.At(time - attack, decay);
        return sustain > 0 && time > length ? level * Fading.At(time - length, release) : level;
    }

    float FrequencyAt(float pitch, float time)
    {
        if (bend is { } glide)
            pitch += glide.At(time);
        // The vibrato grows to full depth over the first third of a second.
        if (vibrato > 0)
            pitch += vibrato * MathF.Sin(time * vibratoRate * 2 * MathF.PI) * MathF.Min(time * 3, 1);
        return Note.Frequency(pitch);
    }

    void Run(float[] wave, float pitch, Func<float, float, float> form)
    {
        // The phase counts periods and stays from 0 up to 1. Starting at a quarter makes the
        // triangle begin at 1 - 4 * 0.25 = 0.
        float phase = 0.25f, step = 0;
        for (int i = 0; i < wave.Length; i++)
        {
            if (i % Block == 0)
                step = FrequencyAt(pitch, (float)i / Tape.Rate) / Tape.Rate;
            wave[i] = form(phase, step);
            phase += step;
            phase -= (int)phase;
        }
    }

    /// <summary>The PolyBLEP correction: it smooths the jump of a saw or square wave, which would otherwise alias.</summary>
    static float Corner(float phase, float step)
    {
        // Acts only within one step of the jump. A saw at phase 0 becomes -1 + 1 = 0, the middle
        // of its jump.
        if (phase < step)
        {
            float t = phase / step;
            return t + t - t * t - 1;
        }
        if (phase > 1 - step)
        {
            float t = (phase - 1) / step;
            return t * t + t + t + 1;
        }
        return 0;
    }

    /// <summary>A sine wave, optionally modulated by a second one: bells, coins, marimbas.</summary>
    void Sine(float[] wave, float pitch, float length, uint seed)
    {
        float phase = 0, ring = 0, step = 0, depth = 0;
        for (int i = 0; i < wave.Length; i++)
        {
            if (i % Block == 0)
            {
                float time = (float)i / Tape.Rate;
                step = FrequencyAt(pitch, time) / Tape.Rate;
                depth = modulatorRatio > 0 ? modulation.At(time) : 0;
            }
            float turn = phase * 2 * MathF.PI;
            // The second wave shifts the phase of the first by up to depth radians, which adds
            // overtones that vanish as depth glides to 0.
            wave[i] = MathF.Sin(depth > 0 ? turn + depth * MathF.Sin(ring * 2 * MathF.PI) : turn);
            phase = (phase + step) % 1;
            ring = (ring + step * modulatorRatio) % 1;
        }
    }

    /// <summary>
    /// Spreads random numbers evenly from -1 to 1; pitch and length are there only to fit fill.
    /// </summary>
    static void Noise(float[] wave, float pitch, float length, uint seed)
    {
        var random = new RandomSource(seed);
        for (int i = 0; i < wave.Length; i++)
            wave[i] = random.Next() / (float)uint.MaxValue * 2 - 1;
    }

    /// <summary>
    /// A plucked string (Karplus-Strong): a burst of noise in a delay loop of one period, filtered on each pass.
    /// </summary>
    void Pluck(float[] wave, float pitch, float length, uint seed)
    {
        // The averaging in the loop delays by half a sample, which is taken off here. At 44100
        // samples a second, 440 Hz leaves 99.73: 99 cells, and the rest is interpolated through
        // part.
        float period = Tape.Rate / Note.Frequency(pitch) - 0.5f;
        int size = (int)period;
        float part = period - size;
        float[] line = new float[size];
        Noise(line, 0, 0, seed);
        float softness = 0;
        // Softens the burst before it enters the loop: bright 0 follows it by 0.15 a sample,
        // bright 1 by 0.95.
        for (int i = 0; i < line.Length; i++)
            line[i] = softness += (line[i] - softness) * (0.15f + 0.8f * bright);
        // The loss of one pass is the fade over size / Rate seconds, so low and high strings die
        // away in the same decay time. The mean is removed because averaging would not damp a
        // constant offset.
        float middle = line.Average(), loss = MathF.Pow(Fading.At(1, decay), (float)size / Tape.Rate), before = 0, last = 0;
        for (int i = 0; i < line.Length; i++)
            line[i] -= middle;
        for (int i = 0; i < wave.Length; i++)
        {
            int at = i % line.Length;
            float now = line[at];
            wave[i] = now * 2;
            float tuned = now * (1 - part) + before * part;
            line[at] = (tuned + last) / 2 * loss;
            (before, last) = (now, tuned);
        }
    }

    /// <summary>A low-pass or high-pass filter whose cutoff may glide.</summary>
    static void Filter(float[] wave, Glide edge, bool passesHigh)
    {
        // A state-variable filter: first and second are its two integrators and carry over from
        // sample to sample, so the samples must be taken in order.
        float g = 0, first = 0, second = 0;
        const float damping = 1.2f;
        for (int i = 0; i < wave.Length; i++)
        {
            // The limit of 0.45 of the rate keeps the tangent away from its pole at half the rate.
            if (i % Block == 0)
                g = MathF.Tan(MathF.PI * Math.Clamp(edge.At((float)i / Tape.Rate), 20, Tape.Rate * 0.45f) / Tape.Rate);
            float high = (wave[i] - (damping + g) * first - second) / (1 + g * (g + damping));
            float band = g * high + first, low = g * band + second;
            first = g * high + band;
            second = g * band + low;
            wave[i] = passesHigh ? high : low;
        }
    }
}
