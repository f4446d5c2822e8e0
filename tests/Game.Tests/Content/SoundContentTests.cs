/*
 * Checks the finished sounds for loudness and clean loops, and the score reader for its messages.
 * The first test opens the built packages beside the test program and measures the samples of each
 * sound. The second writes a small band and a tune into the user folder of the stage and expects
 * Score.Make to fail.
 */
using Orvo.ContentBuilder;
using Orvo.Runtime;

namespace Orvo.Game.Tests;

public sealed class SoundContentTests : IDisposable
{
    readonly Stage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void No_sound_clicks_or_drowns_the_others()
    {
        string folder = Path.Combine(AppContext.BaseDirectory, "content");
        var sounds = AssetPackage.Open(Path.Combine(folder, "packages", "sound.qzp"))!;
        var builtIn = AssetPackage.Open(Path.Combine(folder, "builtin.qzp"))!;
        foreach (string name in sounds.Names.Append("bgm_title.wav"))
        {
            // The title music is not among the names of the sound package, so it is appended by
            // hand and looked up in the built-in package.
            var sound = sounds.Find<Sound>(name) ?? builtIn.Find<Sound>(name)!;
            short[] samples = sound.ToSamples();
            int peak = 0, step = 0;
            // Samples of the channels alternate, so the previous sample of the same channel lies
            // Channels places back. In stereo, sample 6 is compared with sample 4.
            for (int i = sound.Channels; i < samples.Length; i++)
            {
                peak = int.Max(peak, int.Abs(samples[i]));
                step = int.Max(step, int.Abs(samples[i] - samples[i - sound.Channels]));
            }
            Assert.True(peak is > 1500 and < 31500, $"{name} has its peak at {peak}");

            // The step from the end to the beginning must not be larger than those within the sound. Otherwise a loop would
            // click.
            int seam = int.Abs(samples[^sound.Channels] - samples[0]);
            Assert.True(seam <= step, $"{name} jumps by {seam} where it goes round");
        }
    }

    [Theory]
    [InlineData("C4 E4 G4 | C4 |", "a bar ends after 3 of 4 beats, 1 bars in")]
    [InlineData("C4:2 H4", "\"H4\" is no note such as \"F#4\"")]
    [InlineData("[verse]", "there is no phrase \"verse\"")]
    [InlineData("C4:x", "\"C4:x\" has no length after its colon")]
    public void A_wrong_score_is_told_by_its_line(string notes, string expected)
    {
        var folder = stage.Parts.Get<UserFolder>();
        File.WriteAllText(folder.PathOf("band.xml"), "<band><player name=\"harp\"><pluck/></player></band>");
        File.WriteAllText(folder.PathOf("tune.xml"), $"<music tempo=\"100\">\n  <part by=\"harp\" notes=\"{notes}\"/>\n</music>");
        var fault = Assert.Throws<FaultException>(() => Score.Make(folder.PathOf("tune.xml"), folder.PathOf("band.xml")));
        Assert.Equal((2, expected), (fault.Line, fault.Message));
    }
}
