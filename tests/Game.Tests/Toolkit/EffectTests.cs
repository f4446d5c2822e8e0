using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game.Tests;

public sealed class EffectTests : IDisposable
{
    readonly Stage stage = new();
    readonly GameContext context = new();
    readonly ObjectPoolManager pools = new(null);
    readonly FxManager effects;

    public EffectTests()
    {
        Assets.Current.AddTypes(typeof(FxObject).Assembly, "Orvo.Game");
        var folder = stage.Parts.Get<UserFolder>();
        folder.Write("effects/Puff.xml",
            """<template><particles loops="no" duration="0.1" bursts="0,3" life="0.2"/></template>"""u8.ToArray());
        folder.Write("effects/Smoke.xml", """
            <template><FxController aniName="engine"/><particles rate="60"/><node name="tail">
              <TrailRenderer time="0.5"/></node></template>
            """u8.ToArray());
        folder.Write("effects/Coins.xml", """
            <template><FxObject mainParticleSystem="coins" autoDestructable="no"/><particles name="coins"
              space="World" life="9"/></template>
            """u8.ToArray());
        var packages = new PackageManager(new SceneObject("kernel"), null);
        packages.AddPackage("packages/Effects.qzp", AssetPackage.Open(folder.PathOf("effects"))!);
        effects = new FxManager(packages);
    }

    public void Dispose()
    {
        context.Dispose();
        stage.Dispose();
    }

    [Fact]
    public void An_effect_plays_at_its_place_and_returns_to_its_pool()
    {
        var puff = effects.Play("Puff", new Vector3(4, 0, 2))!;
        bool hasTold = false;
        puff.Object.Get<AutoDestructionFx>()!.onDespawned = _ => hasTold = true;
        Assert.Equal(("puff", new Vector3(4, 0, 2)), (puff.key, puff.Object.Position));
        Assert.Equal("Actor", puff.Object.GetAllInChildren<Renderer>()[0].SortingLayer);
        stage.RunFrames(5);
        Assert.Single(pools.activeTM.Children);
        Assert.False(hasTold);
        stage.RunFrames(20);
        Assert.Empty(pools.activeTM.Children);
        Assert.True(hasTold);

        Assert.Same(puff, effects.Play("PUFF"));
        stage.RunFrame();
        Assert.Equal(3, puff.Object.GetAllInChildren<ParticleSystem>()[0].Count);

        var log = new List<string>();
        stage.Log.Listener = log.Add;
        for (int i = 0; i < 2; i++)
            Assert.Null(effects.Play("Nothing"));
        Assert.Equal("There is no effect \"Nothing\".", Assert.Single(log));
    }

    [Fact]
    public void Battles_hurry_all_effects_and_end_them()
    {
        var first = effects.Play("Smoke")!;
        effects.timeScale = 2;
        var second = effects.Play("Smoke")!;
        foreach (var effect in (FxObject[])[first, second])
        {
            Assert.Equal(2, effect.Object.GetAllInChildren<ParticleSystem>()[0].SimulationSpeed);
            Assert.Equal(1, effect.Object.GetAllInChildren<TrailRenderer>()[0].Time);
        }
        effects.Release();
        Assert.Empty(pools.activeTM.Children);
    }

    [Fact]
    public void Parts_are_played_and_stopped_by_their_name()
    {
        var smoke = effects.Play("Smoke")!;
        var engine = smoke.Object.Get<FxController>()!;
        smoke.StopFx("wing");
        Assert.True(engine.IsPlaying("engine"));
        smoke.StopFx("engine");
        Assert.Equal((false, 0f), (engine.IsPlaying(), engine.trailRenderers[0].Time));
        smoke.PlayFx("engine");
        Assert.Equal((true, 0.5f), (engine.IsPlaying(), engine.trailRenderers[0].Time));
    }

    [Fact]
    public void Code_feeds_an_effect_that_stays()
    {
        var coins = effects.Play("Coins")!;
        coins.PlayEmit(new Vector3(1, 2, 3), 7);
        coins.PlayEmit(new Vector3(5, 0, 0), 2);
        stage.RunFrames(10);
        Assert.Equal(9, coins.mainParticleSystem!.Count);
        Assert.Equal(new Vector3(5, 0, 0), coins.mainParticleSystem.Particles[8].Position);
    }

    [Fact]
    public void Scenes_get_theirs_ready_one_a_frame()
    {
        var table = EffectDataCollection.inst;
        EffectData[] rows =
            [new() { name = "Puff", town = true }, new() { name = "Smoke", battle = true }, new() { name = "Coins" }];
        table.Load(table.Save("", rows));
        int frames = 0;
        for (IEnumerator loading = effects.Initialize(false, true, false); loading.MoveNext();)
            frames++;
        Assert.Equal(4, frames);
        Assert.Equal(["Smoke"], pools.originalTM.Children.Select(template => template.Name));
    }
}
