using Orvo.Runtime;

namespace Orvo.ContentBuilder;

/// <summary>The buffer that a sound is mixed into: the left and right channels, and the signal for the reverb.</summary>
sealed class Tape(float seconds)
{
    public const int Rate = SoundMixer.Rate;

    /// <summary>
    /// The most decibels by which the peaks of a short sound may exceed its loudness. Some sounds are all peak: a battle full of
    /// them would have the mixer turn the music down all the time.
    /// </summary>
    const float Headroom = 12;

    public float[] Left { get; private set; } = new float[(int)(seconds * Rate)];
    public float[] Right { get; private set; } = new float[(int)(seconds * Rate)];
    public float[] Room { get; } = new float[(int)(seconds * Rate)];
    public int Length => Left.Length;

    /// <summary>Adds reverb, from eight delay lines that feed each other.</summary>
    /// <param name="size">The seconds that it takes to fade.</param>
    public void AddRoom(float size)
    {
        int[] delays = [1021, 1213, 1423, 1621, 1823, 2039, 2239, 2441]; // primes, so that no tone builds up
        float[][] lines = Array.ConvertAll(delays, delay => new float[delay]);
        float[] losses = Array.ConvertAll(delays, delay => MathF.Pow(10, -3f * delay / Rate / size));
        float[] soft = new float[8], now = new float[8];
        for (int i = 0; i < Length; i++)
        {
            float sum = 0;
            for (int k = 0; k < 8; k++)
            {
                float back = lines[k][i % delays[k]];
                soft[k] += (back - soft[k]) * 0.55f; // air swallows the high tones first
                now[k] = soft[k] * losses[k];
                sum += now[k];
            }
            for (int k = 0; k < 8; k++)
                lines[k][i % delays[k]] = Room[i] + now[k] - sum / 4;
            Left[i] += (now[0] + now[2] - now[4] + now[6]) * 0.35f;
            Right[i] += (now[1] - now[3] + now[5] + now[7]) * 0.35f;
        }
    }

    /// <summary>Cuts the recording to a loop: whatever still rings at its end goes on at its beginning.</summary>
    public void FoldInto(int length)
    {
        Left = Fold(Left);
        Right = Fold(Right);

        float[] Fold(float[] channel)
        {
            for (int i = length; i < channel.Length; i++)
                channel[i % length] += channel[i];
            return channel[..length];
        }
    }

    /// <summary>Cuts the recording of something that never pauses to a loop, by blending its end into its beginning.</summary>
    public void BlendInto(int length)
    {
        Left = Blend(Left);
        Right = Blend(Right);

        float[] Blend(float[] channel)
        {
            int overlap = channel.Length - length;
            for (int i = 0; i < overlap; i++)
            {
                float part = (float)i / overlap;
                channel[i] = channel[i] * MathF.Sqrt(part) + channel[length + i] * MathF.Sqrt(1 - part);
            }
            return channel[..length];
        }
    }

    /// <summary>Cuts off the silence at the end, without a click.</summary>
    public void Trim()
    {
        int end = Length;
        float least = Left.Max(MathF.Abs) * 0.001f;
        while (end > 1 && MathF.Abs(Left[end - 1]) < least && MathF.Abs(Right[end - 1]) < least)
            end--;
        Left = Left[..end];
        Right = Right[..end];
        int fade = int.Min(end, Rate / 200);
        for (int i = 0; i < fade; i++)
        {
            Left[end - 1 - i] *= (float)i / fade;
            Right[end - 1 - i] *= (float)i / fade;
        }
    }

    /// <summary>
    /// Normalises the recording to a loudness in decibels, so that all sounds fit each other. Peaks are rounded off, and the rest
    /// makes up for what they lose.
    /// </summary>
    public Sound Develop(float loudness, bool stereo)
    {
        float most = MathF.Min(SoundMixer.MostSample, stereo ? 1 : Factor(loudness + Headroom));
        for (int pass = 0; pass < 3; pass++)
        {
            float gain = Factor(loudness - Loudness.Of(Left, Right));
            for (int i = 0; i < Length; i++)
            {
                Left[i] = SoundMixer.RoundOff(Left[i] * gain, most);
                Right[i] = SoundMixer.RoundOff(Right[i] * gain, most);
            }
        }
        int channels = stereo ? 2 : 1;
        short[] samples = new short[Length * channels];
        for (int i = 0; i < Length; i++)
        {
            if (stereo)
                (samples[i * 2], samples[i * 2 + 1]) = (Sample(Left[i]), Sample(Right[i]));
            else
                samples[i] = Sample((Left[i] + Right[i]) / 2);
        }
        return new Sound(samples, Rate, channels);

        static short Sample(float value) => (short)MathF.Round(value * 32767);
    }

    static float Factor(float decibels) => MathF.Pow(10, decibels / 20);
}

/// <summary>Measures the loudness that people perceive.</summary>
static class Loudness
{
    /// <summary>
    /// The loudness in decibels: that of the loudest fifth of a second, with deep tones counting less, as in an ear. Shorter
    /// sounds count less too.
    /// </summary>
    public static float Of(float[] left, float[] right)
    {
        const int window = Tape.Rate / 5;
        const int steps = 8;
        const float share = 0.035f; // a high-pass of about 180 Hz
        double[] energy = new double[left.Length / (window / steps) + 1];
        float lowLeft = 0, lowRight = 0;
        for (int i = 0; i < left.Length; i++)
        {
            lowLeft += (left[i] - lowLeft) * share;
            lowRight += (right[i] - lowRight) * share;
            float l = left[i] - lowLeft * 0.8f, r = right[i] - lowRight * 0.8f;
            energy[i / (window / steps)] += (l * l + r * r) / 2;
        }
        double loudest = 1e-12;
        for (int at = 0; at < energy.Length; at++)
        {
            double sum = 0;
            for (int i = at; i < int.Min(at + steps, energy.Length); i++)
                sum += energy[i];
            loudest = Math.Max(loudest, sum / window);
        }
        return (float)(10 * Math.Log10(loudest));
    }
}
