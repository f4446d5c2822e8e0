using Orvo.App;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.Benchmarks;

/// <summary>
/// Measures the loudness of the whole mix at the default volumes, in decibels below full scale. Nobody should have to turn the
/// volume down for a battle.
/// </summary>
static class LoudnessFigures
{
    const int Seconds = 60, FramesASecond = 60;

    public static void Run(Bench bench)
    {
        if (!bench.Wants("loudness:"))
            return;
        using var host = new GameHost(new HostSettings { Screen = Screen.Hidden, IsPretended = true, Begin = FirstScene.Begin });
        var (pilot, mixer) = (new Pilot(host), host.Stage.Parts.Get<SoundMixer>());
        mixer.IsHeard = true;
        pilot.SetWorld(null, "town=Nerea", "fuel=200");
        pilot.SettleInTown();
        Director.audio.PlayBGM("BGM_town", loop: true);
        double[] town = Listen(static () => { });
        Director.audio.StopBGM();
        double[] steps = Listen(static () => { }); // somebody walks in most seconds, and little else is heard

        pilot.SetOut(Sortie.Raid);
        pilot.AwaitBattle();
        var captain = new Captain(Director.battle);
        double[] battle = Listen(captain.Act);
        bench.Print("loudness: the town", Decibels(town.Average()), "dB", -20);
        bench.Print("loudness: steps above the town", Decibels(Bench.Median(steps) / town.Average()), "dB", -12);
        bench.Print("loudness: a battle", Decibels(battle.Average()), "dB", -20);
        bench.Print("loudness: a battle above the town", Decibels(battle.Average() / town.Average()), "dB", 6);
        bench.Print("loudness: its loudest second above the town", Decibels(battle.Max() / town.Average()), "dB", 10);

        // Returns the mean power of each second.
        double[] Listen(Action eachFrame)
        {
            var (power, heard) = (new double[Seconds], new float[SoundMixer.Rate / FramesASecond * 2]);
            for (int i = 0; i < 10 * FramesASecond; i++) // what began while nobody mixed would all sound at once
                mixer.Mix(heard);
            for (int frame = 0; frame < Seconds * FramesASecond; frame++)
            {
                eachFrame();
                Director.ResetKickOut();
                host.RunFrame();
                mixer.Mix(heard);
                power[frame / FramesASecond] += heard.Average(sample => sample * sample) / FramesASecond;
            }
            return power;
        }
    }

    static double Decibels(double power) => 10 * System.Math.Log10(power);
}
