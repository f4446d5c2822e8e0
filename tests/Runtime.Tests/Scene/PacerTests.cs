/*
 * Checks that a Pacer moves what lies below its object by Advance and not by the stage's frames,
 * so that a simulation in fixed steps finds the same state at any frame rate. Run builds an object
 * with spinning, swinging, animated and particle parts, lets Owner advance it in each step, and
 * returns Owner's notes for comparison. The other tests cover objects that join and leave, the
 * seed, and parts that cannot be paced.
 */
using System.Numerics;

namespace Orvo.Runtime.Tests;

public sealed class PacerTests
{
    const string Hop = """
        <motion>
          <state name="Hop" loops="true">
            <place keys="0:0,0,0 0.3:0,1,0 0.7:0,0,0" ease="smooth"/>
            <active of="puff" keys="0:0 0.1:1 0.6:0"/>
          </state>
        </motion>
        """;

    /// <summary>Moves its object's parts in every step, and notes the state that a simulation could read from them.</summary>
    sealed class Owner : Component
    {
        public List<string> Seen { get; } = [];
        public int AsksEvery = 1;
        int steps;

        protected override void OnEachStep()
        {
            var pacer = Object.Get<Pacer>()!;
            pacer.Advance(Clock.Step);
            if (++steps % AsksEvery != 0)
                return;
            // Posing brings the objects to the time advanced to before they are read. Steps that
            // nobody reads skip it, which must not change later notes.
            pacer.Pose();
            Seen.Add($"{steps} {Object.Find("body/wheel/tip")!.Position} {Object.GetInChildren<ParticleSystem>(true)!.IsAlive}");
        }
    }

    sealed class Forgotten : Component
    {
        protected override void OnAnimate() { }
    }

    static SceneObject Smoke(string settings) => TemplateReader.Read($"<template><particles {settings}/></template>")!.Clone();

    static List<string> Run(float frame, bool isSeen, int asksEvery = 1)
    {
        using var stage = new Stage(new PretendedClock(frame)) { HasPicture = isSeen, IsSeen = isSeen };
        var thing = new SceneObject("thing");
        var owner = thing.Add(new Owner { AsksEvery = asksEvery });
        thing.Add<Pacer>();
        var body = new SceneObject("body", thing);
        var wheel = new SceneObject("wheel", body);
        _ = new SceneObject("tip", wheel) { LocalPosition = Vector3.UnitX };
        wheel.Add(new Spinning { Speed = new Vector3(0, 90, 0) });
        wheel.Add(new Swinging { Swing = new Rocking(2, 30, 1.3f) });
        var puff = Smoke("""loops="no" duration="0.05" bursts="0,4" life="0.1 0.3" """);
        puff.Name = "puff";
        puff.SetParent(body);
        body.Add(new Animator { Motion = Motion.Read("hop", Hop) });
        // A long frame runs several steps, 15 at 0.3 seconds, so the list can overshoot and is cut
        // below. 140 steps are 2.8 seconds, four rounds of the 0.7 second hop.
        while (owner.Seen.Count < 140 / asksEvery)
            stage.RunFrame();
        return owner.Seen[..(140 / asksEvery)];
    }

    [Theory]
    [InlineData(1 / 144f, true)]
    [InlineData(1 / 23f, true)]
    [InlineData(0.3f, false)]
    public void Steps_find_the_same_at_any_frame_rate_seen_or_not(float frame, bool isSeen)
    {
        var wanted = Run(Clock.Step, isSeen: true);
        // Both particle states must occur, or the comparisons below would prove nothing about
        // them.
        Assert.Contains(wanted, line => line.EndsWith("True"));
        Assert.Contains(wanted, line => line.EndsWith("False"));
        Assert.Equal(wanted, Run(frame, isSeen));
        // Notes are taken at steps 7, 14 and so on, which are indices 6, 13 and so on of the full
        // list.
        Assert.Equal(wanted.Where((_, i) => i % 7 == 6), Run(frame, isSeen, asksEvery: 7));
    }

    [Fact]
    public void What_comes_below_it_follows_it_and_what_leaves_follows_the_frames_again()
    {
        using var stage = new Stage();
        var pacer = new SceneObject("thing").Add<Pacer>();
        var smoke = Smoke("""rate="100" life="100" """);
        var system = smoke.GetInChildren<ParticleSystem>()!;
        smoke.SetParent(pacer.Object);
        stage.RunFrames(30);
        Assert.Equal(0, system.Count);
        // At 100 a second, 0.105 seconds give 10 particles and half an interval to spare, so
        // rounding cannot tip the count.
        pacer.Advance(0.105f);
        Assert.Equal(10, system.Count);

        smoke.SetParent(null);
        // Had this second still reached the smoke, 100 more would have come; the ten more counted
        // below come from the six frames alone.
        pacer.Advance(1);
        stage.RunFrames(6);
        Assert.Equal(20, system.Count);
    }

    [Fact]
    public void The_seed_decides_where_particles_fly()
    {
        using var stage = new Stage();
        Assert.Equal(FirstOf(7), FirstOf(7));
        Assert.NotEqual(FirstOf(7), FirstOf(8));

        static Vector3 FirstOf(uint seed)
        {
            var pacer = new SceneObject("thing").Add(new Pacer { Seed = seed });
            var smoke = Smoke("""rate="100" speed="1 5" """).Clone(pacer.Object);
            pacer.Advance(0.1f);
            return smoke.GetInChildren<ParticleSystem>()!.Particles[0].Position;
        }
    }

    [Fact]
    public void A_part_that_can_only_follow_frames_is_named()
    {
        using var stage = new Stage();
        List<string> log = [];
        stage.Log.Listener = log.Add;
        // The line is logged as soon as the component is added, for no frame runs here.
        new SceneObject("flag", new SceneObject("thing").Add<Pacer>().Object).Add<Forgotten>();
        Assert.Contains("/thing/flag: Forgotten moves by the frame", Assert.Single(log));
    }
}
