namespace Orvo.Runtime;

enum VoiceState { Plays, Pauses, Stops }

/// <summary>
/// Plays one sound at a time. The stage can set its volume and state at any time; the mixing thread reads them and does the rest.
/// Every change is spread over a few milliseconds, because sudden ones are heard as clicks.
/// </summary>
sealed class Voice
{
    const int Piece = 256; // sample frames that are read at once

    readonly SoundReader reader = new();
    Sound sound = null!;
    SoundGroup group = null!;
    bool isLoop;
    float step;
    int position;
    float part; // of the way to the next sample frame
    float leftNow;
    float rightNow;
    volatile VoiceState state;
    volatile bool isMixed;
    volatile float left;
    volatile float right;

    public VoiceState State { get => state; set => state = value; }

    /// <summary>Whether the mixing thread may still read this voice.</summary>
    public bool IsMixed { get => isMixed; set => isMixed = value; }

    /// <summary>Whether a source still controls this voice.</summary>
    public bool IsHeld { get; set; }

    /// <summary>The seconds until the sound ends, by the stage's clock; infinite for a loop.</summary>
    public double Left { get; set; }

    /// <summary>Begins a sound. The voice must be neither held nor mixed.</summary>
    public void Begin(Sound next, SoundGroup nextGroup, bool loops, float speed)
    {
        (sound, group, isLoop, step) = (next, nextGroup, loops, speed * next.Rate / SoundMixer.Rate);
        (position, part, leftNow, state, IsHeld) = (0, 0, -1, VoiceState.Plays, true);
        Left = loops ? double.PositiveInfinity : next.Length / speed;
        reader.Open(next);
    }

    /// <summary>Goes to where the sound is by the stage's clock. A loop goes on from where it was last heard.</summary>
    public void CatchUp()
    {
        if (!isLoop)
            position = Math.Clamp(sound.Frames - (int)(Left * step * SoundMixer.Rate), 0, sound.Frames);
    }

    public void SetLoudness(float left, float right) => (this.left, this.right) = (left, right);

    /// <summary>Mixes the next sample frames into a block. Returns false once the sound has ended.</summary>
    public bool AddTo(Span<float> block)
    {
        var asked = state;
        float factor = asked == VoiceState.Plays ? group.Factor : 0;
        var (leftEnd, rightEnd) = (left * factor, right * factor);
        if (leftNow < 0) // its own beginning is not smoothed
            (leftNow, rightNow) = (leftEnd, rightEnd);
        if (asked != VoiceState.Plays && leftNow == 0 && rightNow == 0)
            return asked == VoiceState.Pauses;
        float leftStep = (leftEnd - leftNow) / (block.Length / 2), rightStep = (rightEnd - rightNow) / (block.Length / 2);
        for (; block.Length > 0; block = block[int.Min(Piece * 2, block.Length)..])
        {
            if (!AddPiece(block[..int.Min(Piece * 2, block.Length)], leftStep, rightStep))
                return false;
        }
        (leftNow, rightNow) = (leftEnd, rightEnd);
        return asked != VoiceState.Stops;
    }

    bool AddPiece(Span<float> to, float leftStep, float rightStep)
    {
        const float scale = 1 / 32768f;
        int channels = sound.Channels, second = channels - 1;
        int needed = (int)(part + step * to.Length / 2) + 2;
        Span<short> samples = stackalloc short[needed * channels];
        Read(samples);
        for (int i = 0; i < to.Length; i += 2)
        {
            int at = (int)part * channels, next = at + channels;
            float between = part - (int)part;
            leftNow += leftStep;
            rightNow += rightStep;
            to[i] += (samples[at] + (samples[next] - samples[at]) * between) * scale * leftNow;
            to[i + 1] += (samples[at + second] + (samples[next + second] - samples[at + second]) * between) * scale * rightNow;
            part += step;
        }
        position += (int)part;
        part -= (int)part;
        if (!isLoop)
            return position < sound.Frames;
        position %= sound.Frames;
        return true;
    }

    /// <summary>
    /// Reads the next samples of the sound. After its end, a looping sound continues from its beginning, and any other one with
    /// silence.
    /// </summary>
    void Read(Span<short> to)
    {
        for (int from = position; to.Length > 0; from = 0)
        {
            int count = int.Clamp(sound.Frames - from, 0, to.Length / sound.Channels);
            reader.Read(from, to[..(count * sound.Channels)]);
            to = to[(count * sound.Channels)..];
            if (isLoop || to.Length == 0)
                continue;
            to.Clear();
            return;
        }
    }
}
