using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Benchmarks;

/// <summary>
/// Measures the sound of a loud battle: the stage's part in a frame, and the mixing thread's for the same time.
/// </summary>
static class SoundFigures
{
    public static void Run(Bench bench)
    {
        using var stage = new Stage();
        var mixer = stage.Parts.Get<SoundMixer>();
        mixer.IsHeard = true;
        new SceneObject("ear").Add<SoundListener>();
        var sound = new Sound(new short[SoundMixer.Rate * 10], SoundMixer.Rate, 1);
        for (int i = 0; i < 32; i++)
        {
            var source = new SceneObject("source") { LocalPosition = new Vector3(i, 0, 5) }.Add<SoundSource>();
            (source.Sound, source.SpatialBlend, source.IsLoop) = (sound, 1, true);
            source.Play();
        }
        bench.Time("sound: frame with 32 sources", 0.02, 300, stage.RunFrame, mayAllocate: false);
        float[] heard = new float[SoundMixer.Rate / 60 * 2];
        bench.Time("sound: 1/60 s of 32 voices mixed", 0.16, 300, () => mixer.Mix(heard), mayAllocate: false);
    }
}
