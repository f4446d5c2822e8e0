using System.Numerics;

namespace Orvo.Runtime.Tests;

public sealed class ParticleTests : IDisposable
{
    readonly Stage stage = new();

    public void Dispose() => stage.Dispose();

    ParticleSystem Make(string settings)
    {
        var template = TemplateReader.Read($"<template><particles name=\"it\" {settings}/></template>")!;
        return template.Clone().Children[0].Get<ParticleSystem>()!;
    }

    [Fact]
    public void A_burst_lives_and_dies()
    {
        var system = Make("""loops="no" duration="0.1" bursts="0,5 0.05,3" life="0.5" speed="1" shape="Cone" angle="0" gravity="0" """);
        Assert.True(system.IsPlaying, "It begins when it is switched on.");
        Assert.Equal(0, system.Count);
        stage.RunFrame();
        Assert.Equal(5, system.Count);
        stage.RunFrames(6);
        Assert.Equal(8, system.Count);
        Assert.False(system.IsEmitting);
        Assert.True(system.IsPlaying && system.IsAlive);
        Assert.Equal(7 / 60f, system.Particles[0].Position.Y, 0.001f);
        stage.RunFrames(35);
        Assert.Equal((0, false, false), (system.Count, system.IsPlaying, system.IsAlive));

        system.Play();
        stage.RunFrame();
        Assert.Equal(5, system.Count);
    }
}
