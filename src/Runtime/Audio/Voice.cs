namespace Orvo.Runtime;

enum VoiceState { Plays, Pauses, Stops }

/// <summary>
/// One play of a sound. The stage sets its loudness and state at any time; the mixing thread reads them and does the rest.
/// Every change is spread over a few milliseconds, because jumps are heard as clicks.
/// </summary>
sealed class Voice(Sound sound, SoundGroup group, bool isLoop)
{
    readonly double step = (double)sound.Rate / SoundMixer.Rate;
    double position;
    float leftNow = -1;
    float rightNow;
    volatile VoiceState state;
    volatile float left;
    volatile float right;

    public VoiceState State { get => state; set => state = value; }

    public void SetLoudness(float left, float right) => (this.left, this.right) = (left, right);

    /// <summary>Adds the next moments to a block. False once it has ended.</summary>
    public bool AddTo(Span<float> block)
    {
        var asked = state;
        float factor = asked == VoiceState.Plays ? group.Factor : 0;
        var (leftEnd, rightEnd) = (left * factor, right * factor);
        if (leftNow < 0) // its own beginning is not smoothed
            (leftNow, rightNow) = (leftEnd, rightEnd);
        if (asked != VoiceState.Plays && leftNow == 0 && rightNow == 0)
            return asked == VoiceState.Pauses;
        bool goesOn = Add(block, (leftEnd - leftNow) / (block.Length / 2), (rightEnd - rightNow) / (block.Length / 2));
        (leftNow, rightNow) = (leftEnd, rightEnd);
        return goesOn && asked != VoiceState.Stops;
    }

    bool Add(Span<float> block, float leftStep, float rightStep)
    {
        const float scale = 1 / 32768f;
        short[] samples = sound.Samples;
        int frames = sound.Frames, second = sound.Channels - 1;
        if (frames == 0)
            return false;
        for (int i = 0; i < block.Length; i += 2)
        {
            int at = (int)position;
            if (at >= frames)
            {
                if (!isLoop)
                    return false;
                position -= frames;
                at = (int)position;
            }
            int next = at + 1 < frames ? at + 1 : isLoop ? 0 : at;
            float part = (float)(position - at);
            int a = at * (second + 1), b = next * (second + 1);
            leftNow += leftStep;
            rightNow += rightStep;
            block[i] += (samples[a] + (samples[b] - samples[a]) * part) * scale * leftNow;
            block[i + 1] += (samples[a + second] + (samples[b + second] - samples[a + second]) * part) * scale * rightNow;
            position += step;
        }
        return true;
    }
}
