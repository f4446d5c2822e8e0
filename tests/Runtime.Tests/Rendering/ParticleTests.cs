using System.Numerics;

namespace Orvo.Runtime.Tests;

public sealed class ParticleTests : IDisposable
{
    readonly Stage stage = new();

    public void Dispose() => stage.Dispose();

    static ParticleSystem Make(string settings, string inner = "") =>
        TemplateReader.Read($"<template><particles name=\"it\" {settings}>{inner}</particles></template>")!
            .Clone().Children[0].Get<ParticleSystem>()!;

    [Fact]
    public void A_burst_lives_and_dies_and_can_come_again()
    {
        var system = Make("""loops="no" duration="0.1" bursts="0,5 0.05,3" life="0.5" speed="1" shape="Cone" angle="0" """);
        Assert.True(system.IsPlaying, "It begins when it is switched on.");
        stage.RunFrame();
        Assert.Equal(5, system.Count);
        stage.RunFrames(6);
        Assert.Equal((8, false, true), (system.Count, system.IsEmitting, system.IsPlaying));
        Assert.Equal(7 / 60f, system.Particles[0].Position.Y, 0.001f);
        stage.RunFrames(35);
        Assert.Equal((0, false, false), (system.Count, system.IsPlaying, system.IsAlive));

        system.Play();
        stage.RunFrame();
        Assert.Equal(5, system.Count);
    }

    [Fact]
    public void A_rate_gives_as_many_however_long_the_steps_are()
    {
        foreach (float step in (float[])[0.004f, 0.02f, 0.5f])
        {
            var system = Make("""rate="40" life="100" most="1000" duration="0.3" bursts="0.1,2" playsAtOnce="no" """);
            system.Play();
            for (float time = 0; time < 2.9999f; time += step)
                system.Advance(step);
            Assert.InRange(system.Count, 138, 142); // 120, and two in each of ten rounds
        }
    }

    [Fact]
    public void Stopping_and_clearing_reach_the_systems_below()
    {
        var system = Make("""rate="60" life="0.2" """, """<particles rate="60" life="1"/>""");
        var below = system.Object.Children[0].Get<ParticleSystem>()!;
        stage.RunFrames(10);
        Assert.True(below.Count > 0);
        system.Stop();
        Assert.False(below.IsPlaying);
        stage.RunFrames(20);
        Assert.Equal((0, true), (system.Count, system.IsAlive));
        system.Clear();
        Assert.False(system.IsAlive);
    }

    [Fact]
    public void The_same_seed_and_steps_give_the_same_particles()
    {
        const string settings = """
            seed="7" rate="50" life="0.4 1" speed="1 3" shape="Ball" radius="1" gravity="9" drag="1"
              wind="1" turning="-90 90" space="World" bounce="0.4"
            """;
        var (one, other) = (Make(settings), Make(settings));
        stage.RunFrames(90);
        Assert.True(one.Count > 20);
        Assert.True(one.Particles.SequenceEqual(other.Particles, EqualityComparer<Particle>.Default));
    }

    [Fact]
    public void Code_can_let_them_appear_at_a_place_of_the_world()
    {
        foreach (string space in (string[])["Local", "World"])
        {
            var system = Make($"""space="{space}" playsAtOnce="no" shape="Ball" radius="0.5" """);
            system.Object.Position = new Vector3(3, 0, 0);
            system.Object.LocalEulerAngles = new Vector3(0, 90, 0);
            var place = new Vector3(10, 1, 4);
            system.Emit(new ParticleBirth(place), 1);
            system.Emit(new ParticleBirth(place, AppliesShape: true), 20);
            var seen = system.Particles.ToArray()
                .Select(particle => space == "World" ? particle.Position : system.Object.ToWorld(particle.Position))
                .Select(position => Vector3.Distance(position, place)).ToArray();
            Assert.Equal(0, seen[0], 0.001f);
            Assert.All(seen, distance => Assert.InRange(distance, 0, 0.501f));
            Assert.Contains(seen, distance => distance > 0.1f);
        }
    }

    [Fact]
    public void What_flies_in_the_world_stays_behind_its_object()
    {
        var system = Make("""rateByWay="4" life="10" space="World" """);
        stage.RunFrame();
        system.Object.Position = new Vector3(2, 0, 0);
        stage.RunFrame();
        Assert.Equal(8, system.Count);
        Assert.Equal([0.125f, 0.375f, 0.625f], system.Particles[..3].ToArray().Select(particle => particle.Position.X));
    }

    [Theory]
    [InlineData("rows=\"All\"", 0.5f, 4)]
    [InlineData("rows=\"One\" sheetRow=\"1\"", 0.99f, 7)]
    [InlineData("rows=\"All\" cycles=\"2\"", 0.75f, 4)]
    public void A_sheet_shows_one_picture_after_the_other(string settings, float age, int frame)
    {
        var system = Make($"tiles=\"4 2\" {settings}");
        var particle = new Particle { StartLifetime = 2, RemainingLifetime = 2 * (1 - age) };
        Assert.Equal(frame, ParticleSheet.FrameOf(system, particle));
    }

    [Fact]
    public void A_flash_goes_out_and_flares_up_again_when_it_is_switched_on()
    {
        var lamp = TemplateReader.Read("""<template><PointLight/><Flare seconds="0.1" strength="0,2 1,0"/></template>""")!.Clone()
        .Get<PointLight>()!;
        Assert.Equal((2, true), (lamp.Strength, lamp.Enabled));
        stage.RunFrames(10);
        Assert.Equal((0, false), (lamp.Strength, lamp.Enabled));
        lamp.Object.SetActive(false);
        lamp.Object.SetActive(true);
        Assert.Equal((2, true), (lamp.Strength, lamp.Enabled));
    }
}
