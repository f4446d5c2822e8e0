using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// Simulates particles, such as smoke and sparks. The <see cref="ParticleRenderer"/> on the same object draws them. An idle
/// system costs nothing.
/// </summary>
public sealed partial class ParticleSystem : Component, IAdvancing
{
    const int WarmSteps = 24;
    const float LongestWarmUp = 120;

    readonly RandomSource chance = new();
    Particle[] items = [];
    ParticleRenderer? shown;
    Vector3 lastOrigin;
    Vector3 low, high;
    float time;
    float owed; // the part of a particle that the rate has not given yet
    float afterglow; // below a pacer: how long the last one that was born can still live
    bool isPlaying;
    bool knowsOrigin;

    public int Count { get; private set; }

    /// <summary>The living particles, the oldest first. They can be changed, but not their number.</summary>
    public Span<Particle> Particles => items.AsSpan(0, Count);

    /// <summary>Whether the system is playing: it was started, and particles still exist or are still to come.</summary>
    public bool IsPlaying => isPlaying;

    public bool IsEmitting => isPlaying && (loops || time < duration);

    /// <summary>Whether any particle exists or is still to come, here or in the systems below.</summary>
    public bool IsAlive => HasLife || HasLifeBelow(Object);

    /// <summary>
    /// Whether this system has particles or will have some. Below a pacer this depends on time alone, so that it is the same
    /// whether anybody sees the particles or not.
    /// </summary>
    bool HasLife => isPlaying || (Pacer is null ? Count > 0 : afterglow > 0);

    /// <summary>Starts emission, here and in the systems below. A system that is already emitting does not change.</summary>
    public void Play()
    {
        if (!IsEmitting && IsOn)
            Begin();
        foreach (var child in Object.Children)
            ForAll(child, static system => system.Play(), stopsAtFirst: true);
    }

    /// <summary>Stops emission, here and below. Existing particles live on.</summary>
    public void Stop() => ForAll(Object, static system => system.isPlaying = false);

    /// <summary>Removes all particles, here and below.</summary>
    public void Clear() => ForAll(Object, static system =>
    {
        (system.Count, system.afterglow) = (0, 0);
        system.shown?.Follow();
    });

    /// <summary>Emits particles now, whether the system is playing or not.</summary>
    public void Emit(int count)
    {
        for (int i = 0; i < count; i++)
            Bear(null, 0);
        shown?.Follow();
    }

    /// <summary>Emits particles at a place of the world.</summary>
    public void Emit(in ParticleBirth birth, int count)
    {
        for (int i = 0; i < count; i++)
            Bear(birth, 0);
        shown?.Follow();
    }

    /// <summary>Advances the system by some seconds.</summary>
    public void Advance(float seconds)
    {
        if (Pacer is not null)
            AdvanceInStep(seconds);
        else if (simulationSpeed * seconds > 0 && HasLife)
            MoveAndBear(simulationSpeed * seconds);
    }

    /// <summary>
    /// Advances the system below a pacer, whose steps already contain the speed. Without a picture no particles are created.
    /// </summary>
    void AdvanceInStep(float seconds)
    {
        afterglow = IsEmitting ? life.Y : afterglow - seconds;
        if (Stage.HasPicture && (isPlaying || Count > 0))
        {
            MoveAndBear(seconds);
        }
        else if (isPlaying)
        {
            PassTime(seconds);
            knowsOrigin = false;
        }
        if (!IsEmitting && afterglow <= 0)
            isPlaying = false;
    }

    void MoveAndBear(float seconds)
    {
        if (isWarm && isPlaying && !knowsOrigin && (loops || Pacer is null))
            WarmUp();
        Move(seconds);
        if (isPlaying)
            BearAll(seconds);
        if (Count == 0 && !IsEmitting && Pacer is null)
            isPlaying = false;
        shown?.Follow();
    }

    /// <summary>The current size of a particle.</summary>
    public Vector3 SizeOf(in Particle particle) => LookOf(particle).Size;

    /// <summary>The current colour of a particle.</summary>
    public Colour ColourOf(in Particle particle) => Colour.FromParts(LookOf(particle).Colour);

    /// <summary>The current size and colour of a particle, for drawing.</summary>
    internal (Vector3 Size, Vector4 Colour) LookOf(in Particle particle)
    {
        float age = particle.Age;
        var size = particle.StartSize;
        var tint = particle.StartColour.Parts;
        return (growth is null ? size : size * growth.AtShare(age), colours is null ? tint : tint * colours.PartsAt(age));
    }

    protected internal override void OnEnabled()
    {
        shown = Object.Get<ParticleRenderer>();
        if (items.Length == 0 && Stage.HasPicture)
            items = new Particle[int.Min(FirstRoom, most)]; // else its first particle would allocate in some later frame
        if (playsAtOnce && !isPlaying)
            Begin();
    }

    protected internal override void OnDisabled()
    {
        (isPlaying, Count, afterglow) = (false, 0, 0);
        shown?.Follow();
    }

    /// <summary>The bounding sphere of all particles: its centre and radius.</summary>
    internal Vector4 Sphere
    {
        get
        {
            var middle = (low + high) / 2;
            float scale = ScaleOf(Object), spread = SimMath.Distance(low, high) / 2, size = width.Y * 1.5f * scale;
            return space == ParticleSpace.World
                ? new Vector4(middle, spread + size)
                : new Vector4(Object.ToWorld(middle), spread * scale + size);
        }
    }

    internal static float ScaleOf(SceneObject thing)
    {
        ref readonly var m = ref thing.LocalToWorld;
        return new Vector3(m.M11, m.M12, m.M13).Length();
    }

    void Begin()
    {
        isPlaying = true;
        knowsOrigin = false;
        (time, owed) = (-delay, 0);
        if (seed != 0 || Pacer is not null)
            chance.Restart(seed != 0 ? seed : Pacer!.NextSeed());
    }

    /// <summary>
    /// Simulates the life of one particle in advance. That happens only now, because the object is at its final place.
    /// </summary>
    void WarmUp()
    {
        float step = MathF.Min(life.Y, LongestWarmUp) / WarmSteps;
        for (int i = 0; i < WarmSteps; i++)
        {
            Move(step);
            BearAll(step);
        }
    }

    /// <summary>
    /// Moves all particles and removes those whose life is over. The others keep their order, so that none jumps in front of
    /// another.
    /// </summary>
    void Move(float seconds)
    {
        var forces = new Forces(this, seconds);
        (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        int kept = 0;
        for (int i = 0; i < Count; i++)
        {
            ref var particle = ref items[i];
            if (particle.RemainingLifetime <= seconds)
                continue;
            MoveOne(ref particle, seconds, forces);
            if (kept < i)
                items[kept] = particle;
            kept++;
        }
        Count = kept;
    }

    void MoveOne(ref Particle particle, float seconds, in Forces forces)
    {
        particle.RemainingLifetime -= seconds;
        particle.Velocity += forces.Pull;
        particle.Velocity += (forces.Wind - particle.Velocity) * forces.Slowing;
        var way = particle.Velocity;
        float turned = particle.Turning;
        if (forces.HasCurves)
        {
            way += DriftAt(particle.Age);
            turned *= turningOverLife?.AtShare(particle.Age) ?? 1;
        }
        particle.Position += way * seconds;
        if (turned != 0)
            particle.Rotation += tumbles ? new Vector3(turned * seconds) : new Vector3(0, 0, turned * seconds);
        if (bounce >= 0 && space == ParticleSpace.World)
            MeetGround(ref particle);
        low = Vector3.Min(low, particle.Position);
        high = Vector3.Max(high, particle.Position);
    }

    /// <summary>Lets a particle bounce off the ground, which is at height 0.</summary>
    void MeetGround(ref Particle particle)
    {
        float height = particle.StartSize.Y * 0.3f;
        if (particle.Position.Y >= height || particle.Velocity.Y >= 0)
            return;
        particle.Position.Y = height;
        particle.Velocity = new Vector3(particle.Velocity.X * 0.6f, -particle.Velocity.Y * bounce, particle.Velocity.Z * 0.6f);
        particle.Turning *= 0.5f;
    }

    /// <summary>The forces that act on all particles alike in one step.</summary>
    readonly struct Forces
    {
        public readonly Vector3 Pull, Wind;
        public readonly float Slowing;
        public readonly bool HasCurves;

        public Forces(ParticleSystem system, float seconds)
        {
            Pull = new Vector3(0, -system.gravity * seconds, 0);
            Wind = system.wind == 0 ? default : system.Stage.Parts.Get<ScenePicture>().Wind * system.wind;
            if (system.space == ParticleSpace.Local && (system.gravity != 0 || system.wind != 0))
            {
                var back = Quaternion.Conjugate(system.Object.Rotation);
                (Pull, Wind) = (SimMath.Rotate(back, Pull), SimMath.Rotate(back, Wind));
            }
            Slowing = system.drag * seconds / (1 + system.drag * seconds);
            HasCurves = (system.driftX ?? system.driftY ?? system.driftZ ?? system.turningOverLife) is not null;
        }
    }

    static bool HasLifeBelow(SceneObject thing)
    {
        foreach (var child in thing.Children)
        {
            if (child.Get<ParticleSystem>() is { HasLife: true } || HasLifeBelow(child))
                return true;
        }
        return false;
    }

    /// <summary>Calls an action for all systems of a tree, or only for the first one on each branch.</summary>
    static void ForAll(SceneObject thing, Action<ParticleSystem> call, bool stopsAtFirst = false)
    {
        if (thing.Get<ParticleSystem>() is { } system)
        {
            call(system);
            if (stopsAtFirst)
                return;
        }
        foreach (var child in thing.Children)
            ForAll(child, call, stopsAtFirst);
    }
}
