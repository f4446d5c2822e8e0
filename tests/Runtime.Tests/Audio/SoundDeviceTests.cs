namespace Orvo.Runtime.Tests;

/// <summary>Plays on a real sound server that comes and goes.</summary>
public class SoundDeviceTests
{
    [Fact]
    public Task Sound_comes_back_after_the_server_or_the_game_was_away() =>
        SoundServer.Run(nameof(HalfBesideSoundServers));

    [Fact(Explicit = true)]
    public void HalfBesideSoundServers()
    {
        using var stage = new Stage();
        var lines = new List<string>();
        stage.Log.Listener = lines.Add;
        stage.Parts.Get<SoundMixer>().Open(stage.Log);
        var source = new SceneObject("source").Add<SoundSource>();
        source.Sound = new Sound([.. Enumerable.Range(0, 3200).Select(i => (short)(i % 64 * 256))], SoundMixer.Rate, 1);
        source.IsLoop = true;
        source.Play();
        for (int start = 0; start < 2; start++)
        {
            using var server = new SoundServer();
            Assert.True(server.IsHeard(), $"Start {start}");
            stage.Parts.Get<SoundMixer>().IsAway = true;
            Assert.True(server.IsUnused(), $"Start {start}, hidden");
            stage.Parts.Get<SoundMixer>().IsAway = false;
            Assert.True(server.IsHeard(), $"Start {start}, shown again");
        }
        Assert.StartsWith("No sound: ", Assert.Single(lines));
    }
}
